#pragma once

#include "platform/window/frames/view.h"
#include "ui/framework/windows/hint_tool_tip.h"

// A view full of controls, laid out by a dialog source that is marked "child".
class CDialogView : public CView {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CDialogView(UINT templateId) : m_templateId(templateId) { m_pHintToolTip = &m_hints; }

    BOOL Create(const char *className, const char *text, DWORD style, const RECT &rect, CWnd *parent, UINT id,
                void *createParams = nullptr) override;
    BOOL PreCreateWindow(CREATESTRUCT &create) override;
    // The keys of the frame and of panes come first, then those of dialogs.
    BOOL PreTranslateMessage(MSG *message) override;

    void OnUpdate(CDocumentView *sender, LPARAM hint, CObject *object) override;
    void OnActivateView(BOOL activate, CView *activated, CView *deactivated) override;
    void OnActivateFrame(UINT state, CFrameWnd *frame) override;
    void OnDraw(CDC *) override {} // its controls do

    CHintToolTipCtrl m_hints{this};

protected:
    BOOL m_needsDataLoad = TRUE; // the next update fills the controls

private:
    bool RememberFocus(); // FALSE when no control has it
    LRESULT OnInitDialog(WPARAM wParam, LPARAM lParam);
    void OnShowWindow(BOOL show, UINT status);
    void OnSetFocus(CWnd *from);

    const UINT m_templateId;
    void *m_createParams = nullptr; // while its window is made
    HWND m_lastFocus;
};
