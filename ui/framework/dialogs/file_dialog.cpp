/*
 * Turns file kinds into the filter entries of a file dialog and runs the dialog while the main
 * frame is in its modal state. Kinds become texts, and each text is taken apart again to find its
 * patterns and a default extension.
 */
#include "ui/framework/dialogs/file_dialog.h"

#include "core/texts/texts.h"
#include "platform/data/base/code_page.h"
#include "platform/window/core/message_loop.h"
#include "platform/window/frames/frame_wnd.h"

// The entry "Pictures (*.jpg;*.jpe)" gives the patterns "*.jpg;*.jpe" and, from the first of them
// without its "*.", the extension "jpg". Without a closed pair of parentheses the patterns stay
// empty. "*.*" yields "*", which leaves the default extension open for a later entry.
void CMyFileDialog::AddFilterEntry(const CString &entry) {
    const int open = entry.ReverseFind('('), close = entry.Find(')', open + 1);
    const CString patterns = close < 0 ? CString() : entry.Mid(open + 1, close - open - 1);
    m_filters.push_back({entry, patterns});
    if (const CString extension = patterns.SpanExcluding(";").Mid(2); m_defaultExtension.IsEmpty() && extension != "*")
        m_defaultExtension = extension;
}

void CMyFileDialog::AddFilter(int kind) {
    CString description = "All", patterns = "*.*";
    if (kind != kAnyFile) {
        description = GetFileKindDescription(kind);
        description.SetAt(0, UpperChar(description[0]));
        // Extensions listed as "jpg,jpe" become "*.jpg;*.jpe".
        patterns = "*." + ReplaceAll(GetFileKindExtensions(kind, FALSE).View(), ",", ";*.");
    }
    AddFilterEntry(description + " files (" + patterns + ")");
    AddFilters(GetFileSubKinds(kind));
}

void CMyFileDialog::AddFilters(const CUIntArray &kinds) {
    for (UINT kind : kinds)
        AddFilter(int(kind));
}

int CMyFileDialog::DoModal() {
    CWnd *window = AfxGetMainWnd();
    // A main window that is not a frame has no such state, so the dialog then runs without it.
    auto *frame = window && window->IsFrameWnd() ? static_cast<CFrameWnd *>(window) : nullptr;
    if (frame)
        frame->BeginModalState();
    const int result = CFileDialog::DoModal();
    if (frame)
        frame->EndModalState();
    return result;
}

CPreviewFileDialog::CPreviewFileDialog(BOOL open, const CString &title, const CString &fileName,
                                       const CString &initialFolder, const CUIntArray &kinds, const CString &okText,
                                       UINT flags, CWnd *parent)
    : CMyFileDialog(open, {}, fileName, flags, parent) {
    m_title = title.IsEmpty() ? CString("Select File") : title;
    m_okText = okText.IsEmpty() ? CString("Select") : okText;
    if (fileName.IsEmpty())
        m_initialFolder = initialFolder;
    AddFilters(kinds);
}
