#pragma once

#include "core/files/file_kinds.h"
#include "platform/window/dialogs/system_dialogs.h"

// Asks for a file of certain kinds. While it is open, the program's modeless windows take no input.
class CMyFileDialog : public CFileDialog {
public:
    using CFileDialog::CFileDialog;

    // "Pictures (*.jpg;*.jpe)". The first extension of the first one is added to names typed without any.
    void AddFilterEntry(const CString &entry);
    void AddFilter(int kind); // and one for each kind below it
    void AddFilters(const CUIntArray &kinds);

    int DoModal() override;
};

// What fields for file names open.
class CPreviewFileDialog : public CMyFileDialog {
public:
    // Opens where the file is or, without one, in the folder. Title and button have a text of their own if none is
    // given.
    CPreviewFileDialog(BOOL open, const CString &title, const CString &fileName, const CString &initialFolder,
                       const CUIntArray &kinds, const CString &okText = {}, UINT flags = 0, CWnd *parent = nullptr);
};
