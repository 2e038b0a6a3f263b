/*
 * Adds to the shared item behaviour a matching background for a disabled list, a search by first
 * letter among items with pictures, and the exchange of the selected text.
 */
#include "ui/controls/choices/my_list_box.h"

#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/framework/drawing/shared_drawing.h"

const CRuntimeClass CMyListBox::kClass{"CMyListBox", &CListBox::kClass, CRuntimeClass::kNeverStored,
                                       &CreateObjectOf<CMyListBox>};
const CMessageMap CMyListBox::messageMap{&TItemControl::messageMap,
                                         {
                                             on::ReflectMessage<&CMyListBox::OnCtlColour>(WM_CTLCOLORLISTBOX),
                                         }};

// The room below the last item looks like the items.
BOOL CMyListBox::OnCtlColour(WPARAM, LPARAM, LRESULT *brush) {
    // DrawItem paints disabled items on COLOR_BTNFACE, so the empty room needs the same brush; in
    // the other cases the default brush fits.
    if (!m_pictureItems || IsWindowEnabled())
        return FALSE;
    *brush = LRESULT(GetSharedBrush(COLOR_BTNFACE));
    return TRUE;
}

void CMyListBox::PreSubclassWindow() {
    TItemControl::PreSubclassWindow();
    // A list box sends WM_CHARTOITEM, the question that CharToItem answers, only with this style.
    if (m_pictureItems)
        ModifyStyle(0, LBS_WANTKEYBOARDINPUT);
}

// Among pictures a letter leads further down, never round to the top.
int CMyListBox::CharToItem(UINT character, UINT index) {
    // Tells the list box that the key is dealt with and the selection stays; -1 would ask for its
    // default search.
    constexpr int kNothing = -2;
    if (!m_pictureItems)
        return TItemControl::CharToItem(character, index);
    const CString letter(char(character), 1);
    // The caret index may arrive as the 16-bit value 0xFFFF when there is none; as a short it is
    // -1, so the search starts at 0. With the caret on 3 it starts at 4.
    for (int i = short(index) + 1; i < GetCount(); ++i)
        if (Items().GetText(i).Left(1).CompareNoCase(letter) == 0)
            return i;
    return kNothing;
}

void DDX_ListText(CDataExchange *exchange, int id, CString &value, int initial) {
    const CWnd *control = exchange->PrepareCtrl(id);
    if (!control)
        return;
    const CListComboAdapter items(*control);
    if (exchange->m_bSaveAndValidate)
        value = items.GetText(items.GetCurSel());
    // When showing, this comes before the search, so blanks around the value don't prevent a
    // match.
    value.Trim();
    if (exchange->m_bSaveAndValidate)
        return;
    const int index = items.FindText(value);
    // A matching text wins over the initial index, and an initial index past the end is ignored,
    // such as 5 in a list of 5 items.
    if (index >= 0 || (initial >= 0 && initial < items.GetCount()))
        items.SetCurSel(index >= 0 ? index : initial);
}
