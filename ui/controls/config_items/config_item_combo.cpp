/*
 * Connects one combo box or list box of a dialog with a list of configuration items, both ways,
 * and runs the button that edits the chosen item. Exchange comes first: it remembers the list,
 * context and option that the other methods use, and attaches the controls when they have no
 * window yet. Names go to and from the control through ExchangeName, whichever of the two kinds it
 * is. A change of the list made here ends in OnListChanged.
 */
#include "ui/controls/config_items/config_item_combo.h"

#include "core/program/messages.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/controls/config_items/item_name_prompt.h"
#include "ui/framework/windows/hint_tool_tip.h"
#include "ui/framework/windows/window_functions.h"

// The window class decides between the two exchange functions, so callers needn't know which
// control the dialog template has.
static void ExchangeName(CDataExchange *exchange, const CWnd &control, CString &name, int initial) {
    const auto exchangeText = GetWindowClassName(&control) == "ComboBox" ? DDX_ComboText : DDX_ListText;
    exchangeText(exchange, control.GetDlgCtrlID(), name, initial);
}

void FillWithItems(const CWnd &control, const CConfigItemListBase &list, CString selected) {
    const CStringArray names = list.GetNames();
    // A name without an entry in m_ids goes to the adapter with -1 as its picture.
    std::vector<int> pictures(names.GetSize(), -1);
    for (int i = 0; i < names.GetSize(); ++i)
        list.m_ids.Lookup(names[i], pictures[i]);
    const CListComboAdapter items(control);
    items.Fill(names, pictures);
    items.SetColumnTabs();
    // FALSE makes this exchange write to the control, so the selection is set by the same code as
    // in a dialog's own exchange.
    CDataExchange exchange(control.GetParent(), FALSE);
    ExchangeName(&exchange, control, selected, -1);
}

// --- Exchange

void CConfigItemCombo::Exchange(CConfigItemListBase &list, CDataExchange *exchange, int controlId, int buttonId,
                                CString &name, CObject *context, LPARAM option, int flags) {
    m_list = &list;
    m_context = context;
    m_option = option;
    // The window handle is gone after the dialog was closed, so a chooser that outlives one run is
    // attached and filled again in the next. Attach reads m_list, which must be set by then.
    if (!IsAttached())
        Attach(exchange, controlId, !(flags & kNoPictures));
    if (!IsAttached())
        return;
    if (buttonId && !m_button.m_hWnd)
        AttachButton(exchange, buttonId);

    exchange->PrepareCtrl(controlId);
    // Only a combo box that may be empty passes -1; a list box passes 0 even with kMayBeEmpty.
    ExchangeName(exchange, *m_control, name, flags & kMayBeEmpty && m_control == &m_combo ? -1 : 0);
    if (!exchange->m_bSaveAndValidate)
        return;
    if (name.IsEmpty() && !(flags & kMayBeEmpty)) {
        WarningBox(nullptr, 0, "You need to enter or select the %s here", InSmallLetters(list.m_kindName).GetString());
        exchange->Fail();
    }
    // With kAnyName an unknown name is accepted as it stands. Otherwise TRUE from the list means
    // that the name was new and has been added.
    if (!name.IsEmpty() && !(flags & kAnyName) &&
        list.ValidateNameFieldById(name, exchange, controlId, context, option))
        OnListChanged();
}

void CConfigItemCombo::Attach(CDataExchange *exchange, int controlId, bool hasPictures) {
    const CWnd *control = exchange->m_pDlgWnd->GetDlgItem(controlId);
    if (!control)
        return;
    const bool isCombo = GetWindowClassName(control) == "ComboBox";
    // Both controls get the setting before DDX_Control attaches one of them, since filling follows
    // at once.
    m_combo.m_pictureItems = m_listBox.m_pictureItems = hasPictures;
    m_control = isCombo ? static_cast<CWnd *>(&m_combo) : &m_listBox;
    DDX_Control(exchange, controlId, *m_control);
    FillWithItems(*m_control, *m_list, {});

    CString hint = m_list->m_hint;
    if (hint.IsEmpty() || !GetHints(exchange))
        return;
    if (isCombo)
        hint += "\r\n\r\nTo select a different " + InSmallLetters(m_list->m_kindName) +
                ", click the arrow at the right hand side.";
    GetHints(exchange)->AddHint(m_control, hint);
}

// A button that the dialog lacks leaves m_button without a window, which the other methods test
// for.
void CConfigItemCombo::AttachButton(CDataExchange *exchange, int buttonId) {
    DDX_Control(exchange, buttonId, m_button);
    if (!m_button.m_hWnd)
        return;
    m_button.m_glyph = CFieldButton::kEllipsis;
    m_button.SetClickAction([this] { OnButton(); });
    if (m_control == &m_combo) {
        // The button takes over the height of the combo box but keeps its own left and right: with
        // a combo box from 10 to 31 and a button from 12 to 26, the button then reaches from 10 to
        // 31.
        const CRect combo = GetWindowRectInParent(m_control), button = GetWindowRectInParent(&m_button);
        m_button.MoveWindow(CRect(button.left, combo.top, button.right, combo.bottom));
    }
    // This item exists only to be asked for the hint about its properties.
    const std::unique_ptr<CObject> item(m_list->m_itemClass.CreateObject());
    if (GetHints(exchange) && item)
        GetHints(exchange)->AddHint(&m_button,
                                    static_cast<CConfigItem &>(*item).GetPropertiesHint(m_list->m_kindName, m_option));
}

// --- The chosen item

CString CConfigItemCombo::GetSelectedName() const {
    CString name;
    if (IsAttached()) {
        CDataExchange exchange(m_control->GetParent(), TRUE);
        ExchangeName(&exchange, *m_control, name, -1);
    }
    return name;
}

void CConfigItemCombo::SelectName(const char *name) {
    // The search starts at the first line and ignores case; when nothing matches, the selection
    // stays.
    if (m_control == &m_combo)
        m_combo.SelectString(-1, name);
    else if (m_control)
        m_listBox.SelectString(-1, name);
}

void CConfigItemCombo::Refill(const CString &name) {
    // The selected name is read before the control is filled again, which would lose it.
    if (IsAttached())
        FillWithItems(*m_control, *m_list, name.IsEmpty() ? GetSelectedName() : name);
}

BOOL CConfigItemCombo::EditSelected() {
    const CString name = GetSelectedName();
    if (name.IsEmpty()) {
        Beep();
        return FALSE;
    }
    CWnd *parent = FindOwningDialog(m_control);
    // A name that the list doesn't have can only have been typed, so it is offered for adding
    // instead of being edited.
    const BOOL changed = m_list->m_texts.Find(name) ? m_list->EditItem(name, parent, m_context, m_option)
                                                    : m_list->ValidateNameField(name, parent, m_context, m_option);
    if (changed)
        OnListChanged();
    return changed;
}

void CConfigItemCombo::OnButton() {
    if (!EditSelected())
        return;
    // The chooser is refilled before the message is posted, so the dialog finds the new state when
    // it handles it.
    Refill();
    m_button.GetParent()->PostMessage(WM_ITEMSCHANGED, m_button.GetDlgCtrlID());
}

void CConfigItemCombo::Enable(BOOL enable) {
    if (IsAttached())
        m_control->EnableWindow(enable);
    if (m_button.m_hWnd)
        m_button.EnableWindow(enable);
}
