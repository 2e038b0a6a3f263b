// The desktop's file dialog for the program's documents.

#include "platform/data/code_page.h"
#include "platform/window/host_widget.h"
#include "platform/window/win_app.h"

#include <QFileDialog>

// Null for no window or one without a node; the dialog then opens without a parent.
static QWidget *GetHost(const CWnd *window) {
    const auto node = window ? FindNode(window->m_hWnd) : nullptr;
    return node ? node->GetTop().host : nullptr;
}

// path is both the suggestion and the answer: it is written only after a file has been accepted
// and stays as it was on FALSE.
BOOL CWinApp::DoPromptFileName(CString &path, UINT titleId, BOOL open) {
    CString title;
    title.LoadString(titleId);
    QFileDialog dialog(GetHost(m_pMainWnd), TextToUnicode(title));
    dialog.setAcceptMode(open ? QFileDialog::AcceptOpen : QFileDialog::AcceptSave);
    dialog.setFileMode(open ? QFileDialog::ExistingFile : QFileDialog::AnyFile);
    if (m_template) {
        dialog.setNameFilter(TextToUnicode(m_template->GetLine(CSingleDocTemplate::filterName)));
        // Mid(1) drops the first character, so ".abc" gives the suffix "abc".
        dialog.setDefaultSuffix(TextToUnicode(m_template->GetLine(CSingleDocTemplate::extension).Mid(1)));
    }
    if (!path.IsEmpty())
        dialog.selectFile(PathToUnicode(path));
    if (!dialog.exec() || dialog.selectedFiles().isEmpty())
        return FALSE;
    path = PathFromDisk(QFile::encodeName(dialog.selectedFiles().front()).toStdString());
    return TRUE;
}
