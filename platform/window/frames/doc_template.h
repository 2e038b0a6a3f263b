#pragma once

#include "platform/data/objects/document.h"

#include <memory>

class CFrameWnd;

// The one document of the program and the window around it. Their names are lines of the string with the resource id:
// title, document name, name of a new file, filter of file dialogs, extension.
class CSingleDocTemplate {
public:
    enum ELine { documentName = 1, newFileName, filterName, extension };

    // Without a view, the frame fills its client area itself.
    CSingleDocTemplate(UINT id, const CRuntimeClass &document, const CRuntimeClass &frame,
                       const CRuntimeClass *view = nullptr)
        : m_id(id), m_documentClass(document), m_frameClass(frame), m_viewClass(view) {}
    ~CSingleDocTemplate();

    UINT GetId() const { return m_id; }
    CDocument *GetDocument() const { return m_document.get(); }
    CString GetLine(ELine line) const;

    // An empty path makes a new document. Asks first whether to save the old one; null when that, or opening, failed.
    // Frame and views exist before the document gets its contents.
    CDocument *OpenDocumentFile(const CString &path, BOOL makeVisible = TRUE);

private:
    BOOL CreateDocumentAndFrame();
    BOOL FillDocument(const CString &path);

    UINT m_id;
    const CRuntimeClass &m_documentClass, &m_frameClass;
    const CRuntimeClass *m_viewClass;
    std::unique_ptr<CDocument> m_document;
    HWND m_frame;
};
