#include "platform/window/list_view/header_ctrl.h"

#include "platform/window/controls/control.h"
#include "platform/window/core/message_map.h"

#include <QStyleOption>

namespace {

constexpr const char *kWindowClass = "Header";
constexpr int kDividerReach = 4, kRoomAroundText = 6;

const CFont &GetFontOf(const CWnd &window) { return window.GetFont() ? *window.GetFont() : GetDefaultGuiFont(); }

} // namespace

const CMessageMap CHeaderCtrl::messageMap{&CWnd::messageMap,
                                          {
                                              on::Message<&CHeaderCtrl::OnLayout>(HDM_LAYOUT),
                                              on::Paint<&CHeaderCtrl::OnPaint>(),
                                              on::SetCursor<&CHeaderCtrl::OnSetCursor>(),
                                              on::LButtonDown<&CHeaderCtrl::OnLButtonDown>(),
                                              on::LButtonDblClk<&CHeaderCtrl::OnLButtonDblClk>(),
                                              on::MouseMove<&CHeaderCtrl::OnMouseMove>(),
                                              on::Message<&CHeaderCtrl::OnTrackingEnded>(WM_LBUTTONUP),
                                              on::Message<&CHeaderCtrl::OnTrackingEnded>(WM_CAPTURECHANGED),
                                          }};

BOOL CHeaderCtrl::Create(CWnd *parent, UINT id) {
    RegisterWindowClass(kWindowClass, {.redrawOnResize = true, .doubleClicks = true});
    m_columns.clear();
    m_tracked.reset();
    return CWnd::Create(kWindowClass, "", WS_CHILD | WS_VISIBLE, CRect(), parent, id);
}

int CHeaderCtrl::InsertItem(int column, const CString &title, int width) {
    column = std::clamp(column, 0, GetItemCount());
    m_columns.insert(m_columns.begin() + column, {title, std::max(width, 0)});
    Invalidate();
    return column;
}

BOOL CHeaderCtrl::SetItemWidth(int column, int width) {
    if (!Has(column))
        return FALSE;
    m_columns[column].width = std::max(width, 0);
    Invalidate();
    Notify(HDN_ITEMCHANGED, column);
    return TRUE;
}

int CHeaderCtrl::GetItemLeft(int column) const {
    int left = 0;
    for (int before = 0; before < std::min(column, GetItemCount()); ++before)
        left += m_columns[before].width;
    return left;
}

int CHeaderCtrl::GetTitleWidth(int column) const {
    if (!Has(column) || m_columns[column].title.IsEmpty())
        return 0;
    return GetFontOf(*this).GetMetrics().GetPixelWidth(m_columns[column].title) + 2 * kTextMargin;
}

// Of dividers in one place the last, so that a column without width can be pulled out again.
std::optional<int> CHeaderCtrl::FindDivider(int x) const {
    for (int column = GetItemCount() - 1; column >= 0; --column)
        if (std::abs(GetItemLeft(column + 1) - x) <= kDividerReach)
            return column;
    return std::nullopt;
}

void CHeaderCtrl::Notify(int code, int column) const {
    NMHEADER notice{{m_hWnd, UINT(GetDlgCtrlID()), code}, column};
    GetParent()->SendMessage(WM_NOTIFY, notice.idFrom, LPARAM(&notice));
}

LRESULT CHeaderCtrl::OnLayout(WPARAM, LPARAM lParam) {
    HDLAYOUT &layout = *reinterpret_cast<HDLAYOUT *>(lParam);
    layout.header = layout.room;
    layout.room.top = layout.header.bottom =
        layout.room.top + GetFontOf(*this).GetMetrics().GetTextMetric().tmHeight + kRoomAroundText;
    return 0;
}

void CHeaderCtrl::OnPaint() {
    CPaintDC dc(this);
    const CRect client = GetClientRect();
    dc.SelectObject(&GetFontOf(*this));
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(GetSysColor(IsWindowEnabled() ? COLOR_BTNTEXT : COLOR_GRAYTEXT));
    for (int column = 0; column <= GetItemCount(); ++column) { // the last is the room that is left
        CRect rect(GetItemLeft(column), 0, Has(column) ? GetItemLeft(column + 1) : client.right + 1, client.bottom);
        if (rect.IsRectEmpty())
            continue;
        QStyleOptionHeader option;
        PrepareOption(option, rect.Size(), IsWindowEnabled(), QStyle::State_Horizontal);
        DrawStyled(dc, rect.TopLeft(), QStyle::CE_HeaderSection, option);
        rect.DeflateRect(kTextMargin, 0);
        if (Has(column) && !rect.IsRectEmpty())
            dc.DrawText(m_columns[column].title, &rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    }
}

BOOL CHeaderCtrl::OnSetCursor(CWnd *, UINT, UINT) {
    CPoint at = GetCursorPos();
    ScreenToClient(&at);
    SetCursor(LoadStandardCursor(FindDivider(at.x) ? EStandardCursor::splitH : EStandardCursor::arrow));
    return TRUE;
}

void CHeaderCtrl::OnLButtonDown(UINT, CPoint at) {
    const std::optional<int> column = FindDivider(at.x);
    if (!column)
        return;
    SetCapture();
    m_tracked = column;
    m_grip = at.x - GetItemLeft(*column + 1);
}

void CHeaderCtrl::OnLButtonDblClk(UINT, CPoint at) {
    if (const std::optional<int> column = FindDivider(at.x))
        Notify(HDN_DIVIDERDBLCLICK, *column);
}

void CHeaderCtrl::OnMouseMove(UINT, CPoint at) {
    if (m_tracked)
        SetItemWidth(*m_tracked, at.x - m_grip - GetItemLeft(*m_tracked));
}

LRESULT CHeaderCtrl::OnTrackingEnded(WPARAM, LPARAM) {
    if (const std::optional<int> column = std::exchange(m_tracked, std::nullopt)) {
        if (GetCapture() == this)
            ReleaseCapture();
        Notify(HDN_ENDTRACK, *column);
    }
    return 0;
}
