#pragma once

#include "platform/data/objects/document.h"
#include "platform/window/core/wnd.h"

class CFrameWnd;
class CSingleDocTemplate;

// What a new view is told of its surroundings.
struct CCreateContext {
    const CRuntimeClass *newViewClass = nullptr;
    CDocument *document = nullptr;
    CSingleDocTemplate *docTemplate = nullptr;
};

// A window that shows a document. Deletes itself with its window. The creation parameter is its CCreateContext.
class CView : public CWnd, public CDocumentView {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    ~CView() override;

    CDocument *GetDocument() const { return m_pDocument; }

    virtual void OnInitialUpdate() { OnUpdate(nullptr, 0, nullptr); } // once, when the document has contents
    void OnUpdate(CDocumentView *sender, LPARAM hint, CObject *object) override;
    virtual void OnActivateView(BOOL activate, CView *activated, CView *deactivated);
    virtual void OnActivateFrame(UINT /*state*/, CFrameWnd * /*frame*/) {}
    virtual void OnPrepareDC(CDC * /*dc*/) {}
    virtual void OnDraw(CDC *dc) = 0;

    BOOL PreCreateWindow(CREATESTRUCT &create) override;
    // Then the document.
    BOOL OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) override;
    BOOL PreTranslateMessage(MSG *message) override;
    void PostNcDestroy() override { delete this; }

protected:
    void OnSetFocus(CWnd *from);

private:
    int OnCreate(CREATESTRUCT *create);
    void OnDestroy();
    void OnPaint();
    LRESULT OnInitialUpdateMessage(WPARAM wParam, LPARAM lParam);
    void Activate();

    bool m_hasInitialUpdate = false;
};

// Makes a child window of that class, a view or another one.
CWnd *CreateViewWindow(const CRuntimeClass &type, CWnd *parent, UINT id, const RECT &rect, CCreateContext *context);
