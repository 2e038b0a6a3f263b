#pragma once

#include "platform/window/dialogs/dialog.h"
#include "platform/window/drawing/tools.h"
#include "ui/framework/dialogs/control_anchors.h"
#include "ui/framework/dialogs/dialog_support.h"
#include "ui/framework/windows/hint_tool_tip.h"

// What dialogs and the pages of sheets share: hints, help, controls that follow the size or a command, and the face.
template <class Base> class TDialogBase : public Base {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    using Base::Base;

    CHintToolTipCtrl m_hints{this};
    CControlAnchors m_anchors{this}; // filled in OnInitDialog, after the base's
    CWndBackground m_background{this};
    CDialogIconHelper m_icon{this};
    UINT m_helpContextId = 0;
    BOOL m_helpDisabled = FALSE;

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG *message) override;
    // When the user pauses: each control that has a command is enabled and checked as the command says.
    virtual void UpdateControlStates() { this->UpdateDialogControls(this, FALSE); }
    // The tip of a tool that was added without a text.
    virtual CString GetHintText(UINT /*id*/, const CWnd * /*control*/) const { return {}; }

protected:
    // Edit boxes that look like the dialog's face, or as the override says.
    struct CColours {
        COLORREF text, background;
        const CBrush *brush;
    };
    std::vector<UINT> m_colouredControls;
    virtual void GetControlColours(UINT /*id*/, CColours & /*colours*/) const {}

private:
    void OnSize(UINT how, int cx, int cy);
    void OnShowWindow(BOOL show, UINT status);
    BOOL OnEraseBkgnd(CDC *dc) { return m_background.Paint(dc); }
    const CBrush *OnCtlColor(CDC *dc, CWnd *control, UINT message);
    LRESULT OnKickIdle(WPARAM wParam, LPARAM lParam);
    LRESULT OnCommandHelp(WPARAM wParam, LPARAM lParam);
    LRESULT OnHelpInfo(WPARAM wParam, LPARAM lParam);
    void OnNeedText(NMHDR *header, LRESULT *result);
};
