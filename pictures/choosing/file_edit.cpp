/*
 * Puts a browse button behind an edit box and writes the chosen file name into that box. The DDX
 * functions find the button's window and call Create, which sets the face and the hints; a click
 * then asks with the thumbnail dialog or the file dialog. m_request and m_kinds are read at each
 * click, so changes made after Create count.
 */
#include "pictures/choosing/file_edit.h"

#include "core/files/file_kinds.h"
#include "pictures/choosing/select_picture_dlg.h"
#include "platform/data/resources/ids.h"
#include "ui/framework/dialogs/file_dialog.h"
#include "ui/framework/windows/hint_tool_tip.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>

const CRuntimeClass CFileEdit::kClass{"CFileEdit", &CFieldButton::kClass};

constexpr int kOpenFolderCell = 13, kPictureCell = 120;
// These get the picture on the button; thumbnails come only with kPictureFiles.
constexpr int kPictureKinds[] = {kEnhancedMetafile,      kMetafile,   kJpegFile,
                                 kProtectedGraphicsFile, kBitmapFile, kPictureFiles};

BOOL CFileEdit::Create(CHintToolTipCtrl *hints, const CString &hint, HWND window, const CUIntArray &kinds,
                       const CFileRequest &request) {
    if (!SubclassWindow(window))
        return FALSE;
    m_kinds = kinds;
    m_request = request;
    m_face.SetImage(kOpenFolderCell);
    const CString what = hint.IsEmpty() ? CString("This is the name of a file on your hard drive.") : hint;
    // The hint must be a whole sentence, since more sentences follow it.
    SetHintTexts(hints, TRUE,
                 what + " To change it, either type in the required file name or click the button on the right to "
                        "browse for a file.",
                 "Click this button to browse for a file.");
    return TRUE;
}

BOOL CFileEdit::Create(CHintToolTipCtrl *hints, const CString &hint, HWND window, int kind,
                       const CFileRequest &request) {
    // The other Create sets the folder image, which is replaced below for kinds of pictures.
    if (!Create(hints, hint, window, CUIntArray{UINT(kind)}, request))
        return FALSE;
    m_showsThumbnails = kind == kPictureFiles;
    if (std::ranges::count(kPictureKinds, kind))
        m_face.SetImage(kPictureCell);
    return TRUE;
}

// Of m_request only the title counts here. The name is where the dialog starts and is left alone
// when it is cancelled.
bool CFileEdit::AskForPicture(CString &name) {
    CSelectPictureDlg dialog(this);
    dialog.SetTitle("Select %s", m_request.title.IsEmpty() ? "Picture" : m_request.title.GetString());
    dialog.SetInitialFile(name);
    if (dialog.DoModal() != IDOK)
        return false;
    name = dialog.m_chosenFile;
    return true;
}

bool CFileEdit::AskForFile(CString &name) {
    CPreviewFileDialog dialog(m_request.open, m_request.title, name, m_request.initialFolder, m_kinds, m_request.okText,
                              m_request.flags, this);
    if (dialog.DoModal() != IDOK)
        return false;
    name = dialog.GetPathName();
    return true;
}

BOOL CFileEdit::OnClicked() {
    // The edit box must come right before the button in the order of windows. The default name
    // stands in only for the dialog; the box stays empty when that is cancelled.
    CString name = GetWindowTextTrimmed(GetPreviousWindow());
    if (name.IsEmpty())
        name = m_request.defaultFileName;
    if (m_showsThumbnails ? AskForPicture(name) : AskForFile(name))
        GetPreviousWindow()->SetWindowText(name);
    return TRUE;
}

void DDX_FileEditCreate(CDataExchange *exchange, int editId, CFileEdit &button, const CString &hint, int kind,
                        const CFileRequest &request) {
    if (const HWND window = FindFreeFieldButton(exchange, editId, button))
        button.Create(GetHints(exchange), hint, window, kind, request);
}

void DDX_FileEditCreate(CDataExchange *exchange, int editId, CFileEdit &button, const CString &hint,
                        const CUIntArray &kinds, const CFileRequest &request) {
    if (const HWND window = FindFreeFieldButton(exchange, editId, button))
        button.Create(GetHints(exchange), hint, window, kinds, request);
}
