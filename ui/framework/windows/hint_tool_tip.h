#pragma once

#include "platform/window/controls/tool_tip.h"
#include "platform/window/dialogs/data_exchange.h"

#include <map>

// The hints of the controls of one dialog, page or view: shown while the pointer rests on a control and, as a note, by
// context help. A tip shows the first line, and how to get the rest. The preference "ToolTipsEnabled" rules them all.
class CHintToolTipCtrl : public CToolTipCtrl {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    explicit CHintToolTipCtrl(CWnd *owner) : m_owner(owner) {}

    // Terms are expanded. An empty text, or no control, changes nothing.
    void SetHint(CWnd *control, const CString &text);
    void SetHint(const CWnd *dialog, int id, const CString &text) { SetHint(dialog->GetDlgItem(id), text); }
    void AddHint(CWnd *control, const CString &text); // as a further paragraph
    void AddHint(const CWnd *dialog, int id, const CString &text) { AddHint(dialog->GetDlgItem(id), text); }
    void SetRadioGroupHint(const CWnd *dialog, int firstId); // that of the first button, for all
    void RemoveHint(CWnd *control);
    CString GetHint(const CWnd *control) const;
    CString GetHint(const CWnd *dialog, int id) const { return GetHint(dialog->GetDlgItem(id)); }
    BOOL HasHints() const { return !m_hints.empty(); }

    BOOL EnsureCreated();
    void RelayEvent(const MSG &message); // from the owner's PreTranslateMessage
    void ShowHelpPopup(const HELPINFO &help);

private:
    CWnd *m_owner;
    std::map<HWND, CString> m_hints;
};

CString FormatHintText(const CString &hint); // as the tip shows it

// Those of the dialog whose data is exchanged; null when it has none.
inline CHintToolTipCtrl *GetHints(const CDataExchange *exchange) {
    return DynamicDownCast<CHintToolTipCtrl>(exchange->m_pHintToolTip);
}
