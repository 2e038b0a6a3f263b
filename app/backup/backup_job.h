#pragma once

#include "platform/data/base/collections.h"
#include "platform/data/objects/object.h"

#include <cstdint>
#include <vector>

class CWnd;

// Copies files with their time stamps. A destination is replaced only by a complete copy, and every failure is told to
// the user.
class CBackupJob : public CObject {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    void AddFile(const CString &source, const CString &destination);
    // TRUE when all were copied. Without an owner no progress is shown.
    BOOL CopyFileWithPrompt(CWnd *owner, const CString &caption, UINT iconId);

    BOOL m_warnBeforeOverwrite = TRUE;
    BOOL m_deleteCopiesOnFailure = FALSE;
    std::vector<CString> m_backups; // what a replaced file becomes; none: it goes

private:
    bool CheckPair(const CString &source, const CString &destination, std::int64_t &size) const;

    CStringArray m_sources, m_destinations;
};

// Says so when both paths lead to one file.
bool RefuseCopyOntoItself(const CString &source, const CString &destination);
