#pragma once

#include "platform/window/frames/control_bar.h"
#include "platform/window/frames/menu.h"
#include "platform/window/frames/view.h"

struct CAccelerator;

// The main window: a menu, bars along its sides, and views in the middle. Commands go to the active view, its document,
// the frame, and then to the application. Deletes itself with its window.
class CFrameWnd : public CWnd {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    BOOL IsFrameWnd() const override { return TRUE; }

    // Menu, keys and title have the resource id of the document's template.
    virtual BOOL LoadFrame(UINT id, CCreateContext *context);
    BOOL PreCreateWindow(CREATESTRUCT &create) override;
    virtual BOOL OnCreateClient(CREATESTRUCT *create, CCreateContext *context);
    virtual void ActivateFrame(int show = -1); // as it is
    virtual void RecalcLayout();
    virtual void UpdateTitle(); // "application - document"

    CView *GetActiveView() const { return m_activeView; }
    void SetActiveView(CView *view, BOOL notify = TRUE);
    CDocument *GetActiveDocument() const; // the active view's, else the program's
    // The views see the document for the first time.
    void InitialUpdateFrame(BOOL makeVisible);

    // While it lasts, the program's modeless windows take no input.
    void BeginModalState();
    void EndModalState();

    void SetMessageText(const char *text); // in pane 0 of the status bar
    virtual CString GetMessageString(UINT id) const;

    BOOL OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) override;
    BOOL PreTranslateMessage(MSG *message) override;
    void PostNcDestroy() override { delete this; }

protected:
    int OnCreate(CREATESTRUCT *create);
    void OnDestroy();
    void OnClose();
    void OnSize(UINT how, int cx, int cy);
    void OnSetFocus(CWnd *from);
    void OnActivate(UINT state, CWnd *other, BOOL minimised);
    void OnEnable(BOOL enabled);
    void OnSysColorChange();
    LRESULT OnQueryEndSession(WPARAM wParam, LPARAM lParam);
    LRESULT OnEndSession(WPARAM wParam, LPARAM lParam);
    LRESULT OnInitMenuPopup(WPARAM wParam, LPARAM lParam);
    LRESULT OnMenuSelect(WPARAM wParam, LPARAM lParam);
    LRESULT OnSetMessageString(WPARAM wParam, LPARAM lParam);
    LRESULT OnPopMessageString(WPARAM wParam, LPARAM lParam);
    LRESULT OnLayoutBars(WPARAM wParam, LPARAM lParam);
    LRESULT OnIdleUpdate(WPARAM wParam, LPARAM lParam);

private:
    std::vector<CWnd *> ListFloatingFrames() const;

    CMenu m_menu; // of the resources
    const std::vector<CAccelerator> *m_accelerators = nullptr;
    UINT m_id = 0;
    CView *m_activeView = nullptr;
    int m_modalStates = 0;
    std::vector<HWND> m_disabled; // by the modal state
};
