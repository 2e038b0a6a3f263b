#pragma once

#include "platform/data/base/string.h"

class CWnd;

// Asks for a folder, and names the one that is selected in a status line.
class CFolderChooser {
public:
    CFolderChooser(const CString &initialFolder, CWnd *owner) : m_folder(initialFolder), m_owner(owner) {}
    virtual ~CFolderChooser() = default;

    [[gnu::format(printf, 2, 3)]] void SetTitle(const char *format, ...);
    virtual int Browse(); // IDOK or IDCANCEL
    const CString &GetFolder() const { return m_folder; }

    virtual CString OnSelChanged(const CString &folder); // the status text; asked for the initial folder too

private:
    CString m_folder, m_title = "Please select a folder";
    CWnd *m_owner;
};
