#include "platform/window/frames/doc_template.h"

#include "platform/data/base/code_page.h"
#include "platform/window/desktop/desktop.h"
#include "platform/window/frames/frame_wnd.h"
#include "platform/window/frames/win_app.h"

#include <filesystem>

CSingleDocTemplate::~CSingleDocTemplate() = default;

CString CSingleDocTemplate::GetLine(ELine line) const {
    CString text;
    text.LoadString(m_id);
    for (int i = 0; i < line; ++i) {
        const int end = text.Find('\n');
        text = end < 0 ? CString() : text.Mid(end + 1);
    }
    return text.SpanExcluding("\n");
}

BOOL CSingleDocTemplate::CreateDocumentAndFrame() {
    m_document.reset(DynamicDownCast<CDocument>(m_documentClass.CreateObject()));
    auto *frame = DynamicDownCast<CFrameWnd>(m_frameClass.CreateObject());
    CCreateContext context{m_viewClass, m_document.get(), this};
    if (!m_document || !frame || !frame->LoadFrame(m_id, &context)) // a frame without window has deleted itself
        return FALSE;
    m_frame = frame->m_hWnd;
    if (AfxGetThread() && !AfxGetThread()->m_pMainWnd)
        AfxGetThread()->m_pMainWnd = frame;
    return TRUE;
}

// Path and title change last: until then the document may still store what belongs to the old ones.
BOOL CSingleDocTemplate::FillDocument(const CString &path) {
    const CWaitCursor wait;
    if (!path.IsEmpty() && m_document->OnOpenDocument(path)) {
        m_document->SetPathName(path);
        return TRUE;
    }
    if (path.IsEmpty() && !m_document->OnNewDocument())
        return FALSE;      // the user goes on with the one that is open
    std::error_code error; // a file that is only out of reach, on a stick, will be wanted again
    if (AfxGetApp() && !path.IsEmpty() && std::filesystem::exists(PathToDisk(path), error))
        AfxGetApp()->GetRecentFiles().Remove(path);
    m_document->SetPathName({}, FALSE);
    m_document->SetTitle(GetLine(documentName).IsEmpty() ? GetLine(newFileName) : GetLine(documentName));
    return path.IsEmpty();
}

CDocument *CSingleDocTemplate::OpenDocumentFile(const CString &path, BOOL makeVisible) {
    const bool isFirst = !IsWindow(m_frame);
    if (isFirst ? !CreateDocumentAndFrame() : !m_document->SaveModified())
        return nullptr;
    const BOOL filled = FillDocument(path);
    // Otherwise it stays as it is: hidden, for another attempt, or with what the user goes on with.
    if (filled || (!isFirst && !path.IsEmpty()))
        static_cast<CFrameWnd *>(CWnd::FromHandle(m_frame))->InitialUpdateFrame(makeVisible);
    return filled ? m_document.get() : nullptr;
}
