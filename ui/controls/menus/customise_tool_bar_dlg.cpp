/*
 * Edits a toolbar through two lists, one of buttons to be had and one of those shown. The toolbar
 * itself holds the state: a handler changes it, then calls Fill, which rebuilds both lists from it
 * and sets the selections and buttons anew. The index given to Fill is the row of the shown list
 * to be selected afterwards.
 */
#include "ui/controls/menus/customise_tool_bar_dlg.h"

#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/picture_source.h"
#include "ui/framework/drawing/item_face.h"
#include "ui/framework/drawing/shared_drawing.h"
#include "ui/framework/windows/window_functions.h"

const CMessageMap CCustomiseToolBarDlg::messageMap{
    &CMyDialog::messageMap,
    {
        on::Command<&CCustomiseToolBarDlg::OnAdd>(kAdd),
        on::Command<&CCustomiseToolBarDlg::OnRemove>(kRemove),
        on::Command<&CCustomiseToolBarDlg::OnReset>(kReset),
        on::Command<&CCustomiseToolBarDlg::OnUp>(kUp),
        on::Command<&CCustomiseToolBarDlg::OnDown>(kDown),
        on::Control<&CCustomiseToolBarDlg::OnAdd>(LBN_DBLCLK, kAvailable),
        on::Control<&CCustomiseToolBarDlg::OnRemove>(LBN_DBLCLK, kShown),
        on::Control<&CCustomiseToolBarDlg::EnableButtons>(LBN_SELCHANGE, kAvailable, kShown),
    }};

// The command goes with the row that AddString returns; GetSelected and DrawItem read it from
// there.
void CCustomiseToolBarDlg::CButtonList::Add(UINT id) { SetItemData(AddString(CMyToolBar::GetButtonText(id)), id); }

BOOL CCustomiseToolBarDlg::CButtonList::MeasureItem(MEASUREITEMSTRUCT *item) {
    item->itemHeight = kPictureSize.cy + 3;
    return TRUE;
}

BOOL CCustomiseToolBarDlg::CButtonList::DrawItem(DRAWITEMSTRUCT *item) {
    if (item->itemID < 0)
        return TRUE;
    const bool selected = item->itemState & ODS_SELECTED;
    CItemFace face;
    face.m_captionAlignment = kLeft;
    face.m_imageMargin.cx = 4;
    face.SetImage(FindCommandPicture(UINT(item->itemData)));
    CString text;
    GetText(item->itemID, text);
    face.Draw(item->dc, item->rcItem, {}, CItemFace::noPrefix, text,
              GetSysColor(selected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT),
              GetSysColor(selected ? COLOR_HIGHLIGHT : COLOR_WINDOW));
    if (item->itemState & ODS_FOCUS)
        item->dc->DrawFocusRect(item->rcItem);
    return TRUE;
}

void CCustomiseToolBarDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_Control(exchange, kAvailable, m_available);
    DDX_Control(exchange, kShown, m_shown);
}

BOOL CCustomiseToolBarDlg::OnInitDialog() {
    // The base class comes first, as its data exchange ties the two list boxes to their members,
    // which Fill needs.
    CMyDialog::OnInitDialog();
    Fill(0);
    return TRUE;
}

void CCustomiseToolBarDlg::Fill(int selected) {
    // Read before ResetContent, which drops the selection. No selection (-1) becomes the first
    // row.
    const int selectedAvailable = std::max(0, m_available.GetCurSel());
    m_available.ResetContent();
    // Command 0 is offered whatever the bar holds, and the loop skips it, so it can be added many
    // times. Other commands leave this list while they are shown.
    m_available.Add(0);
    for (const CToolBarButton &button : m_toolBar.GetAllButtons())
        if (button.id != 0 && m_toolBar.CommandToIndex(button.id) < 0)
            m_available.Add(button.id);
    // If the last of 5 rows was just added to the bar, index 4 becomes 3 here. Row 0 is there in
    // any case, so the list isn't empty.
    m_available.SetCurSel(std::min(selectedAvailable, m_available.GetCount() - 1));
    m_shown.ResetContent();
    for (int i = 0; i < m_toolBar.GetButtonCount(); ++i)
        m_shown.Add(m_toolBar.GetButton(i)->id);
    // With no buttons shown this is SetCurSel(-1), which selects nothing.
    m_shown.SetCurSel(std::min(selected, m_shown.GetCount() - 1));
    // Selecting from code sends no LBN_SELCHANGE, so this has to be called by hand.
    EnableButtons();
}

void CCustomiseToolBarDlg::EnableButtons() {
    const int selected = m_shown.GetCurSel();
    const bool mayChange = m_toolBar.MayChange();
    EnableDlgItemOf(this, kAdd, mayChange && m_available.GetCurSel() >= 0);
    EnableDlgItemOf(this, kRemove, mayChange && selected >= 0);
    EnableDlgItemOf(this, kUp, mayChange && selected > 0);
    EnableDlgItemOf(this, kDown, mayChange && selected >= 0 && selected < m_shown.GetCount() - 1);
}

// A double click in the list gets here even while the Add button is disabled, hence the test.
void CCustomiseToolBarDlg::OnAdd() {
    if (!m_toolBar.MayChange() || m_available.GetCurSel() < 0)
        return Beep();
    // Behind the selected button, or at the front if none is selected (-1 + 1 = 0). The new button
    // is then selected, so several added in turn stand in that order.
    const int place = m_shown.GetCurSel() + 1;
    m_toolBar.InsertButton(place, m_toolBar.FindButton(m_available.GetSelected()));
    Fill(place);
}

void CCustomiseToolBarDlg::OnRemove() {
    if (!m_toolBar.MayChange() || !m_toolBar.DeleteButton(m_shown.GetCurSel()))
        return Beep();
    // The list has not been refilled yet and still gives the old index, where the next button now
    // stands. After the last of 4 is removed, Fill brings 3 down to 2.
    Fill(m_shown.GetCurSel());
}

void CCustomiseToolBarDlg::OnReset() {
    m_toolBar.Reset();
    Fill(0);
}

// Relies on EnableButtons, which disables Up on the first row and Down on the last; it checks no
// range itself.
void CCustomiseToolBarDlg::Move(int by) {
    const int from = m_shown.GetCurSel();
    // A copy, since the button in the toolbar is deleted before it is inserted again.
    const CToolBarButton button = *m_toolBar.GetButton(from);
    m_toolBar.DeleteButton(from);
    // The place counts in the bar without the button: moving A in A B C by 1 leaves B C, and
    // inserting at 1 gives B A C.
    m_toolBar.InsertButton(from + by, button);
    Fill(from + by);
}
