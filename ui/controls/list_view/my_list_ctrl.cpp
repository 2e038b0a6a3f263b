/*
 * Adds to the list control nested suspension of drawing, columns that fit their contents, heights
 * measured from the font, and dragging. The constructor supplies a header that reports its layout,
 * resizing and divider clicks to the list, which it finds as its parent. Both text heights are
 * cached, with 0 meaning not yet measured; a new font clears the header's, and renews the rows'
 * only if the list is set to follow it. The state of a drag is kept by the drop handler, which
 * learns of mouse moves and the end of a press from here.
 */
#include "ui/controls/list_view/my_list_ctrl.h"

#include "platform/data/base/checked_cast.h"
#include "platform/window/drawing/tools.h"
#include "ui/framework/windows/window_functions.h"

namespace {

constexpr UINT WM_COLUMNRESIZED = WM_USER + 13;
constexpr int kRoomAroundTitles = 2, kLeastAutomaticWidth = 10;

int GetTextHeight(const CFont *font) { return GetTextHeightOfFont(font ? *font : GetDefaultGuiFont()); }

} // namespace

const CRuntimeClass CMyListCtrl::kClass{"CMyListCtrl", &CListCtrl::kClass, CRuntimeClass::kNeverStored,
                                        &CreateObjectOf<CMyListCtrl>};
const CMessageMap CMyListCtrl::messageMap{&CListCtrl::messageMap,
                                          {
                                              on::Create<&CMyListCtrl::OnCreate>(),
                                              on::Message<&CMyListCtrl::OnSetFont>(WM_SETFONT),
                                              on::ReflectMessage<&CMyListCtrl::OnMeasureItem>(WM_MEASUREITEM),
                                              on::SetFocus<&CMyListCtrl::OnFocusChanged>(),
                                              on::KillFocus<&CMyListCtrl::OnFocusChanged>(),
                                              on::ReflectNotify<&CMyListCtrl::OnBeginDrag>(LVN_BEGINDRAG),
                                              on::MouseMove<&CMyListCtrl::OnMouseMove>(),
                                              on::Message<&CMyListCtrl::OnPressEnded>(WM_LBUTTONUP),
                                              on::Message<&CMyListCtrl::OnPressEnded>(WM_CANCELMODE),
                                          }};

CMyListCtrl::CMyListCtrl() : CListCtrl(std::make_unique<CListHeaderCtrl>()) {}

int CMyListCtrl::OnCreate(CREATESTRUCT *create) {
    m_updateDepth = m_textHeight = m_headerTextHeight = 0;
    // If the drop handler cannot be registered, -1 makes the creation of the window fail.
    return CListCtrl::OnCreate(create) != -1 && m_dropHandler->Register(this) ? 0 : -1;
}

void CMyListCtrl::PostNcDestroy() {
    // This comes after the window's last message, so nothing may use the object afterwards.
    if (m_autoDelete)
        delete this;
}

void CMyListCtrl::BeginUpdate() {
    // Pairs may nest, and only the outermost one switches drawing off and on: after two calls, the
    // first EndUpdate merely lowers the depth to 1.
    if (m_updateDepth++ == 0)
        SetRedraw(FALSE);
}

void CMyListCtrl::EndUpdate() {
    // A surplus EndUpdate leaves the depth at 0 instead of -1, so the next BeginUpdate still
    // switches drawing off.
    m_updateDepth = std::max(m_updateDepth - 1, 0);
    if (m_updateDepth > 0)
        return;
    SetRedraw(TRUE);
    // Switching drawing on again does not repaint what changed meanwhile. The header is a window
    // of its own and has to be invalidated separately.
    RedrawAll();
}

void CMyListCtrl::RedrawAll() {
    Invalidate();
    GetHeader().Invalidate();
}

// --- Widths and heights

void CMyListCtrl::AutoSizeColumns(int only, int leastWidth) {
    // Both measurements really change the column's width, and the update pair hides these steps.
    // Content of 40, a title of 55 and a least width of 10 give 55. A negative number in place of
    // the column means all of them.
    BeginUpdate();
    for (int column = 0; column < GetColumnCount(); ++column)
        if (only < 0 || column == only)
            SetColumnWidth(column,
                           std::max({AutoSizeColumnToContent(column), AutoSizeColumnToHeader(column), leastWidth}));
    EndUpdate();
}

int CMyListCtrl::AutoSizeColumnToContent(int column) {
    // The control works out the fitting width only by setting it, so it is set and then read back.
    SetColumnWidth(column, LVSCW_AUTOSIZE);
    return GetColumnWidth(column);
}

int CMyListCtrl::AutoSizeColumnToHeader(int column) {
    SetColumnWidth(column, LVSCW_AUTOSIZE_USEHEADER);
    return GetColumnWidth(column);
}

int CMyListCtrl::MeasureRowHeight(const CFont *font) { return m_textHeight = GetTextHeight(font); }
int CMyListCtrl::MeasureHeaderHeight(const CFont *font) { return m_headerTextHeight = GetTextHeight(font); }

void CMyListCtrl::LayoutHeader(HDLAYOUT &layout) {
    // True at the first layout, and again after OnSetFont has cleared the height.
    if (m_headerTextHeight <= 0)
        MeasureHeaderHeight(GetHeader().GetFont());
    // The header's bottom and the top of the remaining room are the same line: a text height of 16
    // puts both at 18.
    layout.room.top = layout.header.bottom = m_headerTextHeight + kRoomAroundTitles;
}

LRESULT CMyListCtrl::OnSetFont(WPARAM wParam, LPARAM lParam) {
    // Cleared before the base class takes the font, so that a layout during that call measures
    // anew.
    m_headerTextHeight = 0;
    CListCtrl::OnSetFont(wParam, lParam);
    if (m_rowHeightFromFont) {
        // The new height has to be stored first, because OnMeasureItem answers with the stored
        // one.
        MeasureRowHeight(GetFont());
        RemeasureItems();
    }
    return 0;
}

BOOL CMyListCtrl::OnMeasureItem(WPARAM, LPARAM lParam, LRESULT *) {
    reinterpret_cast<MEASUREITEMSTRUCT *>(lParam)->itemHeight =
        m_textHeight > 0 ? m_textHeight : MeasureRowHeight(GetFont());
    return TRUE;
}

void CMyListCtrl::OnFocusChanged(CWnd *other) {
    // A list that draws its own rows repaints just the focused one, over the whole width of the
    // window.
    if (!IsOwnerDrawFixed())
        return CListCtrl::OnFocusChanged(other);
    CRect row = GetItemRect(GetFocusedItem());
    row.left = 0, row.right = GetWindowSize(this).cx;
    // Without a focused item the index is negative, and the rectangle from above is not used.
    if (GetFocusedItem() >= 0)
        InvalidateRect(&row);
}

// --- Dragging

BOOL CMyListCtrl::OnBeginDrag(NMHDR *notice, LRESULT *) {
    // The list has already recognised this drag, so it starts at once instead of waiting for
    // OnMouseMove to check the distance.
    m_dropHandler->SetDragCandidate(static_cast<NMLISTVIEW *>(notice)->point);
    m_dropHandler->StartDrag(this);
    return TRUE;
}

void CMyListCtrl::OnMouseMove(UINT keys, CPoint at) {
    // A move that starts a drag is kept from the list control.
    if (!m_dropHandler->CheckDragStart(this, at))
        CListCtrl::OnMouseMove(keys, at);
}

LRESULT CMyListCtrl::OnPressEnded(WPARAM, LPARAM) {
    // Releasing the button and a cancelled mode both end the press, so that later moves start no
    // drag. The control still gets the message.
    m_dropHandler->ClearDragCandidate();
    return Default();
}

// --- The header

const CMessageMap CListHeaderCtrl::messageMap{
    &CMyHeaderCtrl::messageMap,
    {
        on::Message<&CListHeaderCtrl::OnLayout>(HDM_LAYOUT),
        on::ReflectNotify<&CListHeaderCtrl::OnEndTrack>(HDN_ENDTRACK),
        on::Message<&CListHeaderCtrl::OnResized>(WM_COLUMNRESIZED),
        on::ReflectNotify<&CListHeaderCtrl::OnDividerDblClick>(HDN_DIVIDERDBLCLICK),
    }};

// The header must be a direct child of a CMyListCtrl.
CMyListCtrl &CListHeaderCtrl::GetList() const { return checked_cast<CMyListCtrl &>(*GetParent()); }

LRESULT CListHeaderCtrl::OnLayout(WPARAM wParam, LPARAM lParam) {
    // The base class fills in the layout first; the list then replaces the header's bottom and the
    // top of the room.
    CMyHeaderCtrl::OnLayout(wParam, lParam);
    GetList().LayoutHeader(*reinterpret_cast<HDLAYOUT *>(lParam));
    return 0;
}

// The list is told once the dragging is wholly over.
BOOL CListHeaderCtrl::OnEndTrack(NMHDR *, LRESULT *) { return PostMessage(WM_COLUMNRESIZED); }

LRESULT CListHeaderCtrl::OnResized(WPARAM, LPARAM) {
    GetList().OnColumnResized();
    return 0;
}

BOOL CListHeaderCtrl::OnDividerDblClick(NMHDR *notice, LRESULT *) {
    const int column = static_cast<NMHEADER *>(notice)->column;
    // The list may refuse this for a column; otherwise the column is fitted, but never below the
    // least automatic width.
    if (GetList().CanAutoSizeOnDividerDblClk(column))
        GetList().AutoSizeColumns(column, kLeastAutomaticWidth);
    return TRUE;
}
