#pragma once

class CRegistersDocument;

// A transaction of a database. Left without Commit, by a return or an exception, it leaves everything as it was.
// Transactions don't nest: a second one throws CNotSupportedException and the first goes on.
class CTransaction {
public:
    enum Mode { Interactive = 0, Bulk = 1 }; // bulk work asks nothing

    explicit CTransaction(CRegistersDocument &document, Mode mode = Interactive);
    ~CTransaction() { RollBack(); }
    CTransaction(const CTransaction &) = delete;
    CTransaction &operator=(const CTransaction &) = delete;

    void Commit(bool forceTrim = false) { End(true, forceTrim); }
    void RollBack() { End(false); }
    void End(bool commit, bool forceTrim = false); // only the first end counts

private:
    CRegistersDocument *m_document;
};
