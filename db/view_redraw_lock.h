#pragma once

#include "db/registers_document.h"

// Whoever changes records holds one of these. Meanwhile the record lists draw no rows; the last one draws the list that
// is shown anew.
class CViewRedrawLock {
public:
    explicit CViewRedrawLock(CRegistersDocument *document);
    ~CViewRedrawLock();
    CViewRedrawLock(const CViewRedrawLock &) = delete;
    CViewRedrawLock &operator=(const CViewRedrawLock &) = delete;

    static bool IsLocked(const CRegistersDocument &document) { return document.m_redrawLocks > 0; }

private:
    CRegistersDocument *m_document;
};
