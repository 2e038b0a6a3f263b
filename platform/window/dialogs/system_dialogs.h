#pragma once

#include "platform/data/base/string.h"

#include <array>
#include <functional>
#include <vector>

class CWnd;

// The desktop's own dialogs. Without a parent they belong to the topmost modal window, else to the main window.
// Messages are handled while they are open.

enum : UINT {
    OFN_FILEMUSTEXIST = 0x1000,
    OFN_PATHMUSTEXIST = 0x800,
    OFN_OVERWRITEPROMPT = 0x2,
};

struct CFileFilter {
    CString description; // "Pictures (*.jpg;*.png)"
    CString patterns;    // "*.jpg;*.png"
};

// Opens where its file is, in the initial folder, or where one of its kind was last chosen.
class CFileDialog {
public:
    CFileDialog(BOOL open, const CString &defaultExtension = {}, const CString &fileName = {}, UINT flags = 0,
                CWnd *parent = nullptr);
    virtual ~CFileDialog() = default;
    virtual int DoModal(); // IDOK or IDCANCEL
    const CString &GetPathName() const { return m_fileName; }

    CString m_title, m_okText; // empty: the desktop's own
    CString m_initialFolder;
    std::vector<CFileFilter> m_filters;

protected:
    CString GetKind() const;

    const BOOL m_bOpenFileDialog;
    CString m_defaultExtension;
    CString m_fileName; // full after OK
    UINT m_flags;
    CWnd *m_pParentWnd;
};

// The custom colours are read back after Cancel as well.
BOOL ChooseColour(COLORREF &colour, std::array<COLORREF, 16> &customColours, CWnd *parent = nullptr);
// Opens on the folder given; FALSE leaves it as it is. A status line shows what is said of the selected folder.
BOOL ChooseFolder(CString &folder, const CString &title, CWnd *parent,
                  const std::function<CString(const CString &selected)> &describe);

// They leave their owner enabled.
bool IsSystemDialogOpen();
