#pragma once

#include "platform/data/files/archive.h"

class CProgress;

// Shows how far a large file is. Saving knows no total, so it shows nothing.
class CProgressArchive : public CArchive {
public:
    CProgressArchive(CFile *file, UINT mode, const CString &status, BOOL isQuiet = FALSE);
    ~CProgressArchive() override;

    void SetStatus(UINT textId) override;
    void SetStatus(const CString &text) override;
    void OnBeginProgress(int done, int total) override;
    void OnProgress(int done, int total) override;
    void OnEndProgress() override;

    UINT m_icon = 0; // of the window; 0: that of loading or saving

private:
    CString m_status;
    BOOL m_isQuiet;
    std::unique_ptr<CProgress> m_progress;
};

// Write an object to a file, or read it. A failure is told to the user here and gives FALSE; the file may then hold the
// beginning of what was to be saved. Status line ("Saving %s") and messages speak of the name.
BOOL SaveWithProgress(const CString &name, const CString &path, CObject &object, BOOL isQuiet = FALSE);
BOOL SaveWithProgress(const CString &name, CFile &file, CObject &object, BOOL isQuiet = FALSE); // which stays open
BOOL LoadWithProgress(const CString &name, const CString &path, CObject &object, const char *statusFormat = nullptr,
                      BOOL isQuiet = FALSE, UINT icon = 0);
