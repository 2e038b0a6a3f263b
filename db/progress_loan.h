#pragma once

#include <utility>

class CProgress;

// Lends a progress window to the long steps that end a work on many records and that nobody can cancel: links leave a
// deleted record, indexes are built anew. The bar goes on where it is.
class CProgressLoan {
public:
    explicit CProgressLoan(CProgress &progress) : m_before(std::exchange(s_progress, &progress)) {}
    ~CProgressLoan() { s_progress = m_before; }
    CProgressLoan(const CProgressLoan &) = delete;
    CProgressLoan &operator=(const CProgressLoan &) = delete;

    static constexpr int kCommitSteps = 4; // for each changed record, before indexes are built (index_builder.h)
    static CProgress *Get() { return s_progress; } // null: nothing is shown

private:
    static inline CProgress *s_progress = nullptr;
    CProgress *m_before;
};
