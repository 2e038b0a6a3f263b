/*
 * Sizes the open list of a combo box with pictures, proposes a default text when the list is
 * opened over an empty edit box, and exchanges the text with a variable. The proposal takes two
 * steps: OnDropDown posts a message, and OnProposeDefault selects the item later.
 */
#include "ui/controls/choices/my_combo_box.h"

#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/controls/choices/my_list_box.h"
#include "ui/framework/windows/window_functions.h"

constexpr UINT WM_PROPOSEDEFAULT = WM_USER + 25;

const CRuntimeClass CMyComboBox::kClass{"CMyComboBox", &CComboBox::kClass, CRuntimeClass::kNeverStored,
                                        &CreateObjectOf<CMyComboBox>};
const CMessageMap CMyComboBox::messageMap{&TItemControl::messageMap,
                                          {
                                              on::ReflectCommand<&CMyComboBox::OnDropDown>(CBN_DROPDOWN),
                                              on::Message<&CMyComboBox::OnProposeDefault>(WM_PROPOSEDEFAULT),
                                          }};

// The whole type is compared, because CBS_DROPDOWNLIST (3) contains the bit of CBS_DROPDOWN (2)
// and a test of that bit would accept both.
BOOL IsDropDownCombo(const CWnd &combo) { return (combo.GetStyle() & CBS_TYPEMASK) == CBS_DROPDOWN; }
BOOL IsDropDownListCombo(const CWnd &combo) { return (combo.GetStyle() & CBS_TYPEMASK) == CBS_DROPDOWNLIST; }

void CMyComboBox::PreSubclassWindow() {
    TItemControl::PreSubclassWindow();
    if (!m_pictureItems)
        return;
    // The window height of a combo box sets the size of its open list: 15 items of 18 pixels make
    // 270, at most the height of the work area. The base class comes first, as it sets the font on
    // which the item height depends.
    const int height = std::min(m_dropDownItems * GetItemHeight(0), GetWorkArea().Height());
    SetWindowPos(nullptr, 0, 0, GetWindowSize(this).cx, height, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

BOOL CMyComboBox::OnDropDown() {
    CString text = GetWindowText();
    text.Trim();
    if (IsDropDownCombo(*this) && text.IsEmpty() && !m_defaultText.IsEmpty())
        PostMessage(WM_PROPOSEDEFAULT); // once the list is open
    return TRUE;
}

// The search begins at the top and accepts an item that starts with the text; without a match the
// edit box stays as it is.
LRESULT CMyComboBox::OnProposeDefault(WPARAM, LPARAM) { return SelectString(-1, m_defaultText); }

void DDX_ComboText(CDataExchange *exchange, int id, CString &value, int initial) {
    CWnd *control = exchange->PrepareCtrl(id);
    if (!control || !IsDropDownCombo(*control))
        return DDX_ListText(exchange, id, value, initial);
    if (exchange->m_bSaveAndValidate)
        value = control->GetWindowText();
    // Runs in both directions, so showing also trims the caller's variable.
    value.Trim();
    if (exchange->m_bSaveAndValidate)
        return;
    const CListComboAdapter items(*control);
    if (const int index = items.FindText(value); index >= 0)
        items.SetCurSel(index);
    else
        control->SetWindowText(value);
}
