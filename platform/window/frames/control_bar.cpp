/*
 * Keeps a bar either docked at a side of its owner or in a small floating window. Dock moves it
 * between the two and Show hides or shows it; both end in LayOutOwner, which asks the owner for a
 * new layout with WM_LAYOUTBARS. RepositionBars passes one SIZEPARENTPARAMS from child to child,
 * and each docked bar that is shown cuts its strip off the rectangle in OnSizeParent; the
 * remaining window gets what is left.
 */
#include "platform/window/frames/control_bar.h"

#include "platform/data/system/settings_store.h"
#include "platform/data/system/system.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/system_colours.h"
#include "platform/window/frames/win_app.h"

#include <cstdio>

const CRuntimeClass CControlBar::kClass{"CControlBar", &CWnd::kClass};
const CMessageMap CControlBar::messageMap{&CWnd::messageMap,
                                          {
                                              on::Message<&CControlBar::OnSizeParent>(WM_SIZEPARENT),
                                              on::Message<&CControlBar::OnIdleUpdate>(WM_IDLEUPDATECMDUI),
                                          }};

namespace {

// The small window around a floating bar. Closing it docks the bar where it was before. The keyboard stays with the
// owner.
class CFloatingFrame : public CWnd {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    explicit CFloatingFrame(CControlBar &bar) : m_bar(bar) {}

private:
    void OnClose() { m_bar.Dock(m_bar.GetDockingSide()); }
    void OnActivate(UINT state, CWnd *, BOOL) {
        if (state != WA_INACTIVE)
            m_bar.GetDockOwner()->SetActiveWindow();
    }
    CControlBar &m_bar;
};

const CMessageMap CFloatingFrame::messageMap{
    &CWnd::messageMap, {on::Close<&CFloatingFrame::OnClose>(), on::Activate<&CFloatingFrame::OnActivate>()}};

// The screen may have been larger when the place was stored.
CPoint KeepInWorkArea(CPoint place, CSize size) {
    const CRect area = System().workArea();
    // The minimum comes first, so a bar larger than the area keeps its top left corner in view.
    // With an area from 0 to 1920, a bar 200 wide stored at 2500 lands at 1720.
    return {std::max(area.left, std::min(place.x, area.right - size.cx)),
            std::max(area.top, std::min(place.y, area.bottom - size.cy))};
}

} // namespace

BOOL CControlBar::CreateBar(CWnd *parent, DWORD style, UINT id) {
    static const BOOL registered =
        RegisterWindowClass("ControlBar", {.backgroundColour = COLOR_BTNFACE, .redrawOnResize = true});
    // Left wins over right and right over bottom when several bits are set; none of them means
    // top.
    m_side = m_dockingSide = style & CBRS_LEFT     ? EBarSide::left
                             : style & CBRS_RIGHT  ? EBarSide::right
                             : style & CBRS_BOTTOM ? EBarSide::bottom
                                                   : EBarSide::top;
    m_dockOwner = parent->m_hWnd;
    m_shown = style & WS_VISIBLE;
    // Only the upper 16 bits of the style, the general window styles, reach the window.
    return registered && Create("ControlBar", nullptr, (style & 0xFFFF0000) | WS_CHILD, {}, parent, id);
}

void CControlBar::Dock(EBarSide side, CPoint floatingPlace) {
    if (!IsWindow(m_hWnd) || !IsWindow(m_dockOwner))
        return;
    // Destroying a parent window destroys its children, so the old frame must outlive the
    // SetParent below. The move also leaves m_floatingFrame null, by which LayOutOwner knows that
    // there is no frame to fit.
    const std::unique_ptr<CWnd> before = std::move(m_floatingFrame); // goes when the bar has left it
    m_side = side;
    if (IsFloating()) {
        const CSize size = GetBarSize(false);
        m_floatingFrame = std::make_unique<CFloatingFrame>(*this);
        const CWinApp *application = AfxGetApp();
        m_floatingFrame->CreateEx(WS_EX_TOOLWINDOW, "ControlBar",
                                  application ? application->GetAppName().GetString() : nullptr,
                                  WS_POPUP | WS_CAPTION | WS_SYSMENU, CRect(floatingPlace, size), GetDockOwner(), 0);
        SetParent(m_floatingFrame.get());
        MoveWindow(CRect({}, m_floatingFrame->GetClientRect().Size()));
        ShowFloatingFrame();
    } else {
        // Left alone while floating, so that closing the frame finds the last docked side here.
        m_dockingSide = side;
        SetParent(GetDockOwner());
    }
    LayOutOwner();
}

CPoint CControlBar::GetFloatingPlace() const {
    return m_floatingFrame ? m_floatingFrame->GetWindowRect().TopLeft() : CPoint();
}

void CControlBar::Show(BOOL show) {
    // Set first, as ShowFloatingFrame and OnSizeParent go by it.
    m_shown = show;
    ShowWindow(show ? SW_SHOWNA : SW_HIDE);
    ShowFloatingFrame();
    LayOutOwner();
}

// Not before its owner, or it would lie behind it.
void CControlBar::ShowFloatingFrame() {
    const CWnd *owner = GetDockOwner();
    if (m_floatingFrame)
        m_floatingFrame->ShowWindow(m_shown && owner && owner->IsWindowVisible() ? SW_SHOWNA : SW_HIDE);
}

BOOL CControlBar::LoadState(const CString &key, const CString &name) {
    CSettingsStore &store = CSettingsStore::Get();
    // A value that is not stored leaves the present state in force.
    DWORD visible = m_shown, side = DWORD(m_side);
    CString place;
    CPoint floating;
    const BOOL found = store.ReadNumber(key, name + "Visible", visible);
    // A number beyond the known sides is ignored, and the stored place is read only when the side
    // changes.
    if (store.ReadNumber(key, name + "Dock", side) && side <= DWORD(EBarSide::floating) && EBarSide(side) != m_side) {
        store.ReadText(key, name + "Pos", place);
        std::sscanf(place, "%d %d", &floating.x, &floating.y);
        Dock(EBarSide(side), KeepInWorkArea(floating, GetBarSize(false)));
    }
    if (bool(visible) != m_shown)
        Show(BOOL(visible));
    // Tells only whether the visibility was stored, even if a side was applied.
    return found;
}

BOOL CControlBar::SaveState(const CString &key, const CString &name) {
    CSettingsStore &store = CSettingsStore::Get();
    CString place;
    place.Format("%d %d", GetFloatingPlace().x, GetFloatingPlace().y);
    return store.WriteNumber(key, name + "Visible", m_shown) && store.WriteNumber(key, name + "Dock", DWORD(m_side)) &&
           store.WriteText(key, name + "Pos", place);
}

void CControlBar::LayOutOwner() {
    if (m_floatingFrame) {
        const CRect place = m_floatingFrame->GetWindowRect();
        m_floatingFrame->MoveWindow(CRect(place.TopLeft(), GetBarSize(false)));
        MoveWindow(CRect({}, m_floatingFrame->GetClientRect().Size()));
    }
    if (IsWindow(m_dockOwner))
        ::SendMessage(m_dockOwner, WM_LAYOUTBARS);
}

LRESULT CControlBar::OnSizeParent(WPARAM, LPARAM lParam) {
    auto &layout = *reinterpret_cast<SIZEPARENTPARAMS *>(lParam);
    if (!m_shown || IsFloating())
        return 0;
    // In a rectangle of 800 by 600 a top bar 30 high takes 0 to 30 and leaves 30 to 600; a left
    // bar 50 wide that comes next starts at 30. The min and max below stop a bar at the far edge
    // when too little is left.
    const CSize size = GetBarSize(IsVertical());
    CRect own = layout.rect;
    switch (m_side) {
    case EBarSide::left:
        layout.rect.left = own.right = std::min(own.right, own.left + size.cx);
        break;
    case EBarSide::right:
        layout.rect.right = own.left = std::max(own.left, own.right - size.cx);
        break;
    case EBarSide::bottom:
        layout.rect.bottom = own.top = std::max(own.top, own.bottom - size.cy);
        break;
    default:
        layout.rect.top = own.bottom = std::min(own.bottom, own.top + size.cy);
    }
    if (layout.move)
        MoveWindow(own);
    return 0;
}

LRESULT CControlBar::OnIdleUpdate(WPARAM wParam, LPARAM) {
    // Repeated when idle, so the floating frame follows an owner that is shown or hidden later.
    ShowFloatingFrame();
    if (CWnd *owner = GetDockOwner(); owner && m_shown)
        UpdateState(*owner, BOOL(wParam));
    return 0;
}

CRect RepositionBars(CWnd &parent, UINT firstId, UINT lastId, UINT restId, bool move) {
    SIZEPARENTPARAMS layout;
    layout.rect = parent.GetClientRect();
    layout.move = move;
    CWnd *rest = nullptr;
    // The order of the children matters: an earlier bar takes the full length of its side, a later
    // one what remains.
    for (CWnd *child = parent.GetTopWindow(), *next; child; child = next) {
        next = child->GetNextWindow();
        const UINT id = child->GetDlgCtrlID();
        // Tested first, so the remaining window is not treated as a bar even if its id lies in the
        // range.
        if (id == restId && restId != 0)
            rest = child;
        else if (id >= firstId && id <= lastId)
            child->SendMessage(WM_SIZEPARENT, 0, LPARAM(&layout));
    }
    // Only now is the rectangle final, wherever this window stood among the children.
    if (rest && move)
        rest->MoveWindow(layout.rect);
    return layout.rect;
}
