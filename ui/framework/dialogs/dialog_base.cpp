#include "ui/framework/dialogs/dialog_base.h"

#include "core/program/preferences.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/property_sheet.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"
#include "ui/framework/drawing/shared_drawing.h"

#include <algorithm>

template <class Base>
const CMessageMap TDialogBase<Base>::messageMap{&Base::messageMap,
                                                {
                                                    on::Size<&TDialogBase::OnSize>(),
                                                    on::ShowWindow<&TDialogBase::OnShowWindow>(),
                                                    on::EraseBkgnd<&TDialogBase::OnEraseBkgnd>(),
                                                    on::CtlColor<&TDialogBase::OnCtlColor, WM_CTLCOLOREDIT>(),
                                                    on::Message<&TDialogBase::OnKickIdle>(WM_KICKIDLE),
                                                    {DM_SETDEFID, 0, 0, 0, &OnSetDefaultButton},
                                                    on::Message<&TDialogBase::OnCommandHelp>(WM_COMMANDHELP),
                                                    on::Message<&TDialogBase::OnHelpInfo>(WM_HELP),
                                                    on::Notify<&TDialogBase::OnNeedText>(TTN_NEEDTEXT, 0, 0xFFFF),
                                                }};

template <class Base> BOOL TDialogBase<Base>::OnInitDialog() {
    this->m_pHintToolTip = &m_hints;
    const BOOL result = Base::OnInitDialog();
    m_anchors.RecordInitialSize();
    m_icon.ShowIcon();
    for (int tip : {39933, 39934, 39935})
        if (CWnd *control = this->GetDlgItem(tip))
            control->SetFont(&SmallInterfaceFont());
    return result;
}

template <class Base> BOOL TDialogBase<Base>::PreTranslateMessage(MSG *message) {
    m_hints.RelayEvent(*message);
    return Base::PreTranslateMessage(message);
}

template <class Base> void TDialogBase<Base>::OnSize(UINT, int, int) {
    this->Default();
    m_anchors.Layout();
}

// It may have been given another size before its controls were anchored.
template <class Base> void TDialogBase<Base>::OnShowWindow(BOOL show, UINT) {
    this->Default();
    if (show)
        m_anchors.Layout();
}

template <class Base> const CBrush *TDialogBase<Base>::OnCtlColor(CDC *dc, CWnd *control, UINT) {
    const UINT id = UINT(control->GetDlgCtrlID());
    if (!std::ranges::count(m_colouredControls, id))
        return reinterpret_cast<const CBrush *>(this->Default());
    CColours colours{GetSysColor(COLOR_WINDOWTEXT), GetSysColor(COLOR_BTNFACE), GetSharedBrush(COLOR_BTNFACE)};
    GetControlColours(id, colours);
    dc->SetTextColor(colours.text);
    dc->SetBkColor(colours.background);
    return colours.brush;
}

template <class Base> LRESULT TDialogBase<Base>::OnKickIdle(WPARAM, LPARAM) {
    UpdateControlStates();
    return 0;
}

template <class Base> LRESULT TDialogBase<Base>::OnCommandHelp(WPARAM, LPARAM) {
    // A panel inside a dialog is explained with it.
    const bool isPanel = std::is_same_v<Base, CDialog> && this->GetStyle() & WS_CHILD;
    const UINT source = this->GetTemplateId();
    const UINT ownId = isPanel || source == kNoId ? 0 : kDialogHelpBase + source;
    return ShowContextHelp(m_helpContextId ? m_helpContextId : ownId, m_helpDisabled) || this->Default();
}

template <class Base> LRESULT TDialogBase<Base>::OnHelpInfo(WPARAM, LPARAM help) {
    m_hints.ShowHelpPopup(*reinterpret_cast<const HELPINFO *>(help));
    return TRUE;
}

template <class Base> void TDialogBase<Base>::OnNeedText(NMHDR *header, LRESULT *) {
    auto &tip = *static_cast<TOOLTIPTEXT *>(header);
    if (g_bToolTipsEnabled)
        tip.text = GetHintText(UINT(header->idFrom), CWnd::FromHandle(tip.tool));
}

template class TDialogBase<CDialog>;
template class TDialogBase<CPropertyPage>;
