#pragma once

class CProgress;
class CRegister;
class CRegistersDocument;

// While records are deleted, the touched ones have left the deferred indexes. When they are many, all records have, and
// these indexes are built anew at the end. Left without End, by an exception, it brings back what still exists.
class CIndexSuspension {
public:
    explicit CIndexSuspension(CRegistersDocument &document);
    ~CIndexSuspension() { End(); }
    CIndexSuspension(const CIndexSuspension &) = delete;
    CIndexSuspension &operator=(const CIndexSuspension &) = delete;

    void End(); // only the first counts, and of several suspensions the outermost

private:
    CRegistersDocument *m_document;
};

void SuspendTouched(CRegister &reg); // what has been touched since the last time
void EndSuspension(CRegister &reg, CProgress *progress);
int GetSuspensionSteps(CRegister &reg); // of that progress (db/progress_loan.h)
