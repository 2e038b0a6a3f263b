/*
 * Takes the questions of a window through their life. CreateControls copies prototype controls for
 * the items, Layout places them and then hooks the host window, and DestroyControls undoes this
 * but keeps the items, so that the round can begin again on another host. While the hook is in
 * place, it paints the items and separators and hands a command to the item that owns the control.
 * Layout relies on the host and the controls that CreateControls has set up.
 */
#include "forms/prompts/dynamic_layout.h"

#include "forms/prompts/flow_layout.h"
#include "platform/data/resources/ids.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"
#include "ui/framework/dialogs/control_metrics.h"
#include "ui/framework/drawing/scaling.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>
#include <ranges>
#include <utility>

namespace {

// The ids run on from here across those of the prototypes: the second control gets 39353, which is
// also kButton. That is why CreateControls first removes the prototypes that the host itself
// contains.
constexpr UINT kFirstControlId = 39352;
constexpr UINT WM_PROMPTCHANGED = WM_USER + 27;

using CItems = std::span<const std::unique_ptr<CPromptItem>>;

// The first item and those that belong to it: up to one that ends a group, and before one with any of these flags.
CItems TakeRun(CItems items, DWORD beginsAnother) {
    // The first item is taken whatever its flags, so a run is never empty and Layout always moves
    // on past a group. There must be at least one item.
    std::size_t count = 1;
    while (count < items.size() && !items[count - 1]->Has(CPromptItem::kEndsGroup) && !items[count]->Has(beginsAnother))
        ++count;
    return items.first(count);
}

// The item at the index; when it begins a line, the labels of that line are made equally wide first.
CPoint PlaceItem(CItems items, std::size_t index, bool align, CFlowLayout &flow) {
    constexpr DWORD kBeginsLine = CPromptItem::kNewLine | CPromptItem::kNewColumn;
    const CPromptItem &item = *items[index];
    if (align && (index == 0 || item.Has(kBeginsLine))) {
        // A group stops the run too, so that a line outside it isn't measured together with the
        // group's items.
        const CItems run = TakeRun(items.subspan(index), kBeginsLine | CPromptItem::kBeginsGroup);
        int label = 0, rest = 0;
        for (const auto &each : run) {
            label = std::max(label, each->m_labelWidth);
            // Labels and the parts beside them are measured separately: items of 40 + 100 and 60 +
            // 80 both get AlignTo(60, 100).
            rest = std::max(rest, each->GetRect().Width() - each->m_labelWidth);
        }
        for (const auto &each : run)
            each->AlignTo(label, rest);
    }
    // The size is read only now because AlignTo may have changed it.
    return flow.Place(item.GetRect().Size(), item.Has(CPromptItem::kNewLine), item.Has(CPromptItem::kNewColumn),
                      item.Has(CPromptItem::kSeparator));
}

} // namespace

// --- Controls

BOOL CDynamicLayout::CreateControls(CWnd *host) {
    m_host = host;
    if (m_items.empty() || !m_prototypes.Load(host, kPrototypes))
        return FALSE;
    // Off the list, OK and Cancel escape the loop below, and a host that has them keeps them.
    m_prototypes.RemoveItems({IDOK, IDCANCEL});
    for (const CDialogItem &prototype : m_prototypes.m_items)
        if (CWnd *own = host->GetDlgItem(prototype.source.id))
            own->DestroyWindow();

    m_nextId = kFirstControlId;
    m_lastControl = {};
    // The first failure ends the walk, and the controls made up to then are destroyed again.
    if (std::ranges::all_of(m_items, [this](const auto &item) { return item->CreateControls(*this); }))
        return TRUE;
    DestroyControls();
    return FALSE;
}

CWnd *CDynamicLayout::CopyPrototype(EPrototype prototype, const CString &text, HWND after) {
    const HWND control = m_prototypes.CreateItemWindow(m_prototypes.FindItem(prototype), m_host, m_host->GetFont(),
                                                       CWnd::FromHandle(after), m_nextId++);
    CWnd *window = CWnd::FromHandle(control);
    if (window)
        window->SetWindowText(text);
    return window;
}

CWnd *CDynamicLayout::CreateControl(CPromptItem &item, EPrototype prototype, const CString &text) {
    CWnd *control = CopyPrototype(prototype, text, m_lastControl);
    // Each new control goes behind the previous one, and as Tab follows that order, it visits the
    // controls in the order in which the items make them.
    if (control)
        item.m_controls.push_back(m_lastControl = control->m_hWnd);
    return control;
}

void CDynamicLayout::DestroyControls() {
    // The hook goes first, so that messages sent during the destruction no longer reach the items.
    Unhook();
    for (const auto &item : m_items | std::views::reverse)
        item->DestroyControls();
    m_groupBoxes.DestroyAll();
    // Layout only appends to this list; lines left here would be painted again after the next
    // round.
    m_separators.clear();
}

void CDynamicLayout::DoDataExchange(CDataExchange *exchange) {
    for (const auto &item : m_items)
        item->DoDataExchange(exchange);
}

void CDynamicLayout::UpdateControlStates() {
    for (const auto &item : m_items)
        item->Update();
}

// --- Places

CSize CDynamicLayout::GetGap() const {
    const int across = GetDialogBaseUnits(m_host).cx;
    return {across, across / 2};
}

CSize CDynamicLayout::Layout() {
    const CSize gap = GetGap();
    const CRect margins(gap.cx, gap.cy, gap.cx, gap.cy);
    CFlowLayout flow(margins, gap);
    const CItems items = m_items;
    // The step is inside the loop, since a group uses up several items at once.
    for (std::size_t i = 0; i < items.size();) {
        if (items[i]->Has(CPromptItem::kBeginsGroup)) {
            const CItems group = TakeRun(items.subspan(i), CPromptItem::kBeginsGroup);
            PlaceGroup(group, flow);
            i += group.size();
        } else {
            items[i]->MoveTo(PlaceItem(items, i, !items[0]->Has(CPromptItem::kNoAlignment), flow));
            ++i;
        }
    }
    // The right edge to stretch to is known only when all items have been moved, and the length of
    // the separators only when the flow is complete.
    StretchItems();
    AddSeparators(flow, {}, margins);

    for (const auto &item : m_items) {
        item->OnLaidOut(*this);
        // This follows OnLaidOut, so that the flag has the last word on whether the item is
        // enabled.
        if (item->Has(CPromptItem::kDisabled))
            item->Enable(FALSE);
    }
    // Hooked last, so that commands sent while the controls are made and moved don't count as the
    // user's.
    Hook(m_host->m_hWnd);
    return flow.Extent();
}

void CDynamicLayout::FocusFirstItem() {
    for (const auto &item : m_items)
        if (!item->Has(CPromptItem::kDisabled))
            return item->SetFocus();
}

// Lays the group out in a flow of its own to learn its size, places it in the outer flow as one
// rectangle, and then moves the items by the origin found there: a place of (10, 20) in a group at
// (200, 50) becomes (210, 70). The first item's line, column and separator flags act on the whole
// group, because the inner flow ignores them for its first rectangle.
void CDynamicLayout::PlaceGroup(CItems group, CFlowLayout &outer) {
    const CPromptItem &first = *group.front();
    const CRect margins(GetGroupBoxLeftMargin(), GetGroupBoxTopMargin(), GetGroupBoxRightMargin(),
                        GetGroupBoxBottomMargin());
    CFlowLayout inner(margins, GetGap());
    std::vector<CPoint> places;
    for (std::size_t i = 0; i < group.size(); ++i)
        places.push_back(PlaceItem(group, i, !first.Has(CPromptItem::kNoAlignmentInGroup), inner));
    const CPoint origin = outer.Place(inner.Extent(), first.Has(CPromptItem::kNewLine),
                                      first.Has(CPromptItem::kNewColumn), first.Has(CPromptItem::kSeparator));
    HWND last;
    for (std::size_t i = 0; i < group.size(); ++i) {
        group[i]->MoveTo(origin + places[i]);
        if (!group[i]->m_controls.empty())
            last = group[i]->m_controls.back();
    }
    if (CWnd *box = CopyPrototype(kGroupBox, first.m_text, last)) {
        box->MoveWindow(CRect(origin, inner.Extent()));
        // The box belongs to no item, so the layout has to keep it for DestroyControls.
        m_groupBoxes.Add(box->m_hWnd);
    }
    AddSeparators(inner, origin, margins);
}

void CDynamicLayout::AddSeparators(const CFlowLayout &flow, CPoint origin, const CRect &margins) {
    const CSize extent = flow.Extent();
    // Flow positions count from the flow's own corner, so a group's lines are shifted by its
    // origin; the outer flow passes none.
    for (const int x : flow.GetVerticalSeparators())
        m_separators.push_back(CRect(x, margins.top, x + 1, extent.cy - margins.bottom) + origin);
    for (const int y : flow.GetHorizontalSeparators())
        m_separators.push_back(CRect(margins.left, y, extent.cx - margins.right, y + 1) + origin);
}

void CDynamicLayout::StretchItems() {
    int right = 0;
    for (const auto &item : m_items)
        right = std::max(right, item->GetRect().right);
    for (const auto &item : m_items) {
        if (!item->Has(CPromptItem::kStretched))
            continue;
        for (const HWND control : item->m_controls) {
            CWnd *window = CWnd::FromHandle(control);
            CRect rect = GetWindowRectInParent(window);
            // Only the right edge moves: a control from 50 to 180 reaches from 50 to 300 when the
            // furthest item ends at 300.
            rect.right = right;
            window->MoveWindow(rect);
        }
    }
}

// --- Messages of the window

LRESULT CDynamicLayout::OnHookedMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    if (message == WM_PAINT) {
        CPaintDC dc(m_host);
        for (const auto &item : m_items)
            item->Paint(&dc);
        PaintSeparators(&dc);
        // The message isn't passed on, because CPaintDC has already validated the window and a
        // second painter would find nothing to draw.
        return 0;
    }
    // Commands from menus and accelerators have no control handle in lParam and go straight on to
    // the host.
    if (message == WM_COMMAND && lParam)
        OnCommand(HIWORD(wParam), HWND(lParam));
    if (message == WM_PROMPTCHANGED)
        for (const auto &item : m_items)
            item->m_isChanged = false;
    return CallNext(message, wParam, lParam);
}

// What an item does to its own controls in answer to a command does not come back to it.
void CDynamicLayout::OnCommand(int code, HWND control) {
    for (const auto &item : m_items) {
        if (std::ranges::count(item->m_controls, control) == 0)
            continue;
        const UINT id = CWnd::FromHandle(control)->GetDlgCtrlID();
        // The flag is set only for a command that the item takes, and it stays set until the
        // posted message arrives. Notifications that the item's own changes send meanwhile find it
        // set and are dropped.
        if (item->TakesCommand(code, id) && !std::exchange(item->m_isChanged, true)) {
            m_host->PostMessage(WM_PROMPTCHANGED);
            item->OnCommand(code, id);
        }
        return;
    }
}

void CDynamicLayout::PaintSeparators(CDC *dc) const {
    for (const CRect &line : m_separators) {
        FillRectSolid(dc, line, GetSysColor(COLOR_3DSHADOW));
        // The light half lies right of a vertical line and below a horizontal one: dark at x =
        // 100, light at 101.
        FillRectSolid(dc, line + (line.Width() == 1 ? CPoint(1, 0) : CPoint(0, 1)), GetSysColor(COLOR_3DHILIGHT));
    }
}
