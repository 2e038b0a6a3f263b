#pragma once

#include <utility>

class CProgress;

// Lends a progress window to the long steps that end a work on many records and that nobody can cancel: links leave a
// deleted record, indexes are built anew. The bar goes on where it is.
//
// Each move of the bar handles messages, in the middle of a deletion and between and inside the phases of a commit
// (register_transaction.h). The user's windows take no input then, but the desktop can end its session, a timer can
// come, a window is painted, and finds records, links and lists that don't agree. CRegistersDocument::IsBusy tells.
class CProgressLoan {
public:
    explicit CProgressLoan(CProgress &progress) : m_before(std::exchange(s_progress, &progress)) {}
    ~CProgressLoan() { s_progress = m_before; }
    CProgressLoan(const CProgressLoan &) = delete;
    CProgressLoan &operator=(const CProgressLoan &) = delete;

    static CProgress *Get() { return s_progress; } // null: nothing is shown

    // What moves the bar how far, as measured. A record that is merely read and packed again is one step.
    enum Steps {
        kLinkSteps = 1,     // for each link that leaves its target
        kCommitSteps = 4,   // for each changed record, and half as many for an added one, before indexes are built
        kReplaceSteps = 12, // for each record that Find + Replace looks at
        kDeleteSteps = 20,  // for each deleted record
        kKeySteps = 3,      // for so many entries of an index that is built anew: reading their keys
        kSortSteps = 1,     // and sorting them
        kEntriesInAStep = 32,
    };

private:
    static inline CProgress *s_progress = nullptr;
    CProgress *m_before;
};
