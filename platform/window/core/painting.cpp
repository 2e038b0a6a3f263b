/*
 * Keeps for each window the region that has to be painted, and turns it into WM_NCPAINT and
 * WM_PAINT, one window at a time. InvalidateNode adds to a node and the children it covers, then
 * marks the path up to the top-level window, so that the search for painting work descends only
 * where some is due. ScrollNode moves pixels that are already drawn and invalidates just the rest.
 * The last functions let a parent choose the colours of a control, or make it see-through.
 */
#include "platform/window/core/host_widget.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/drawing/system_colours.h"

#include <QPainter>

#include <algorithm>
#include <cstring>

// Each ancestor keeps the lowest child index at which the search must begin. If child 5 is marked
// and then child 2, firstInvalid becomes 2. While invalidBelow is false the old index means
// nothing and is overwritten.
static void MarkInvalid(CNode &node) {
    for (CNode *below = &node; below->parent; below = below->parent) {
        CNode &parent = *below->parent;
        parent.firstInvalid =
            parent.invalidBelow ? std::min(parent.firstInvalid, below->GetIndex()) : below->GetIndex();
        parent.invalidBelow = true;
    }
    WakeForeignLoop();
}

static void AddInvalid(CNode &node, const QRegion &region, bool erase, EChildren children) {
    constexpr int kMostRects = 32;
    node.invalid = node.invalid.isEmpty() ? region : node.invalid + region;
    // Beyond 32 rectangles the bounding box takes over: more is painted than needed, but the
    // region stays simple.
    if (node.invalid.rectCount() > kMostRects)
        node.invalid = node.invalid.boundingRect();
    node.erase |= erase;
    // What lies outside the client area is left to WM_NCPAINT; BeginPaint hands out only the
    // client part.
    node.frameInvalid |= !QRegion(region).subtracted(ToQt(node.GetClientInWindow())).isEmpty();
    if (children == EChildren::none)
        return;
    // Without WS_CLIPCHILDREN the parent draws over its children, so they have to follow. With it,
    // only see-through children do, as they show what the parent draws.
    const bool all = children == EChildren::all || !(node.style & WS_CLIPCHILDREN);
    const CPoint client = node.GetClientInWindow().TopLeft();
    const QRect bounds = region.boundingRect();
    for (std::size_t i = 0; i < node.children.size(); ++i) {
        CNode &child = *node.children[i];
        const QRect covered = ToQt(child.rect + client);
        if (!child.visible || !covered.intersects(bounds) || !(all || child.seeThrough))
            continue;
        const QRegion below = region & covered;
        if (below.isEmpty())
            continue;
        // From the parent's window coordinates to the child's. With the client area at (2, 20) and
        // the child at (10, 10) in it, the child begins at (12, 30), so the point (15, 35) becomes
        // (3, 5).
        AddInvalid(child, below.translated(-covered.topLeft()), erase, EChildren::all);
        node.firstInvalid = node.invalidBelow ? std::min(node.firstInvalid, i) : i;
        node.invalidBelow = true;
    }
}

void InvalidateNode(CNode &node, const QRegion *region, bool erase, EChildren children) {
    if (!node.IsShown() || !node.redraw)
        return;
    const QRect window(QPoint(), ToQt(node.rect.Size()));
    const QRegion invalid = region ? *region & window : window;
    if (invalid.isEmpty())
        return;
    CNode *parent = node.parent;
    // A see-through window has no background of its own, so the request climbs until it meets an
    // opaque window or the top, and comes back down to the children from there.
    if (node.seeThrough && parent) {
        const QRegion behind = invalid.translated(ToQt(node.rect.TopLeft() + parent->GetClientInWindow().TopLeft()));
        return InvalidateNode(*parent, &behind, true, EChildren::all);
    }
    AddInvalid(node, invalid, erase, children);
    MarkInvalid(node);
}

QRegion BeginPaint(CNode &node, bool &erase) {
    // Tells PaintOne that the region was taken. It is emptied before any drawing, so what is
    // invalidated meanwhile stays for another round.
    node.paintBegun = true;
    erase = std::exchange(node.erase, false);
    return std::exchange(node.invalid, {}) & ToQt(node.GetClientInWindow());
}

// A window comes before its children, which are drawn on top of it. The index moves past children
// with nothing to paint, and the mark goes once none is left, so later searches skip this branch.
static CNode *FindInvalid(CNode &node) {
    if (!node.visible || !node.redraw)
        return nullptr;
    if (!node.invalid.isEmpty() || node.frameInvalid)
        return &node;
    if (!node.invalidBelow)
        return nullptr;
    for (; node.firstInvalid < node.children.size(); ++node.firstInvalid)
        if (CNode *found = FindInvalid(*node.children[node.firstInvalid]))
            return found;
    node.invalidBelow = false;
    return nullptr;
}

static void PaintOne(CNode &found) {
    // Holds the node while the handlers run, since they may destroy the window; dead then tells.
    const std::shared_ptr<CNode> node = FindNode(found.handle);
    if (std::exchange(node->frameInvalid, false))
        SendMessage(node->handle, WM_NCPAINT);
    if (node->dead)
        return;
    node->invalid &= node->GetVisibleRegion(true).translated(-ToQt(node->GetOriginOnSurface()));
    if (node->invalid.isEmpty())
        return;
    node->paintBegun = false;
    SendMessage(node->handle, WM_PAINT);
    // Otherwise the same region would be found again at once, and the loop in PaintNode would not
    // end.
    if (!node->paintBegun) // it drew without a paint context, or not at all
        node->invalid = {};
}

bool PaintNextWindow() {
    for (HWND window : GetTopLevelWindows())
        if (CNode *found = FindInvalid(*FindNode(window)))
            return PaintOne(*found), true;
    return false;
}

void PaintNode(CNode &node) {
    if (!node.IsShown())
        return;
    if (node.seeThrough && node.parent)
        return PaintNode(*node.parent);
    const std::shared_ptr<CNode> keep = FindNode(node.handle);
    while (CNode *found = node.dead ? nullptr : FindInvalid(node))
        PaintOne(*found);
}

void MarkDirty(CNode &node, const QRegion &onSurface) {
    if (CHostWidget *host = node.GetTop().host)
        host->MarkDirty(onSurface);
}

void ShowDirtyPixels() {
    for (HWND window : GetTopLevelWindows())
        if (const auto node = FindNode(window); node->host)
            node->host->ShowDirtyPixels();
}

// In place, in an order in which no pixel is covered before it has been moved.
static void CopyPixels(CSurface &surface, const QRegion &to, CPoint by) {
    const int ratio = int(surface.ratio);
    QImage image = surface.GetImage();
    // Regions count in the surface's logical units, the image in device pixels, hence the ratio.
    // Targets whose source would lie outside the image are cut off.
    const QRect source = image.rect().translated(ToQt(by) * ratio);
    std::vector<QRect> rects;
    for (const QRect &rect : to)
        rects.push_back(QRect(rect.topLeft() * ratio, rect.size() * ratio) & image.rect() & source);
    // A region lists the rectangles of a row from left to right. When moving right, the rightmost
    // must go first, or its source would be overwritten. Within one rectangle memmove copes with
    // the overlap.
    if (by.x > 0)
        std::reverse(rects.begin(), rects.end());
    const auto pixelAt = [&](int x, int y) { return reinterpret_cast<QRgb *>(image.scanLine(y)) + x; };
    for (int row = 0; row < image.height(); ++row) {
        // When moving down by 10 in an image of 100 rows, row 99 is filled from row 89 before row
        // 89 itself is written.
        const int y = by.y > 0 ? image.height() - 1 - row : row;
        for (const QRect &rect : rects)
            if (y >= rect.top() && y <= rect.bottom())
                std::memmove(pixelAt(rect.left(), y), pixelAt(rect.left() - by.x * ratio, y - by.y * ratio),
                             rect.width() * sizeof(QRgb));
    }
}

static QRegion RegionOfChildren(const CNode &node, CPoint clientOnSurface) {
    QRegion region;
    for (const auto &child : node.children)
        if (child->visible)
            region += ToQt(child->rect + clientOnSurface);
    return region;
}

void ScrollNode(CNode &node, int dx, int dy, const RECT *rect, const RECT *clip) {
    const auto surface = node.GetTop().surface;
    if ((dx == 0 && dy == 0) || !surface)
        return;
    const CPoint origin = node.GetOriginOnSurface();
    const CRect client = node.GetClientInWindow() + origin;
    QRegion area = node.ClipToSurroundings(client);
    if (rect)
        area &= ToQt(CRect(*rect) + client.TopLeft());
    if (clip)
        area &= ToQt(CRect(*clip) + client.TopLeft());
    if (rect) // the children stay, and what they cover is not the window's own
        area -= RegionOfChildren(node, client.TopLeft());

    // Only pixels that come from the area and stay in it can be moved. With an area from x 0 to 99
    // and dx 10, these are 10 to 99; 0 to 9 must be painted.
    QRegion moved = area & area.translated(dx, dy);
    if (surface->ratio != int(surface->ratio)) // pixels would fall between pixels
        moved = {};
    // Not yet painted, so wrong pixels get copied from here. The mark has to travel with them to
    // where they end up.
    const QRegion stale = node.invalid.translated(ToQt(origin)) & area;
    if (!moved.isEmpty())
        CopyPixels(*surface, moved, {dx, dy});
    MarkDirty(node, moved);
    node.invalid -= stale.translated(-ToQt(origin));
    if (!rect)
        MoveChildren(node, dx, dy);
    const QRegion fresh = ((area - moved) + (stale.translated(dx, dy) & area)).translated(-ToQt(origin));
    InvalidateNode(node, &fresh, true, rect ? EChildren::none : EChildren::all);
}

static CBrush GetDefaultColours(UINT message, CDC &dc) {
    const bool isField = message == WM_CTLCOLOREDIT || message == WM_CTLCOLORLISTBOX;
    const COLORREF back = GetSysColor(isField ? COLOR_WINDOW : COLOR_BTNFACE);
    dc.SetTextColor(GetSysColor(isField ? COLOR_WINDOWTEXT : COLOR_BTNTEXT));
    dc.SetBkColor(back);
    return CBrush(back);
}

CBrush AskControlColours(CNode &control, UINT message, CDC &dc) {
    // The standard colours are set in the DC before the question, so a handler may change them and
    // still answer null to keep the standard brush.
    const CBrush standard = GetDefaultColours(message, dc);
    const CNode *asked = message == WM_CTLCOLORDLG ? &control : control.parent;
    if (!asked)
        return standard;
    const LRESULT answer = SendMessage(asked->handle, message, WPARAM(&dc), LPARAM(control.handle));
    return answer ? *reinterpret_cast<const CBrush *>(answer) : standard;
}

CBrush EraseControl(CNode &control, UINT message, CDC &dc) {
    const CBrush brush = AskControlColours(control, message, dc);
    // The flag must change before InvalidateNode is called, which then passes the request on to
    // the parent.
    const bool wasSeeThrough = std::exchange(control.seeThrough, brush.m_kind == CBrush::hollow);
    if (!control.seeThrough)
        dc.FillRect(CRect(POINT{}, control.GetClientSize()), &brush);
    else if (!wasSeeThrough) // until now its parent left this place out
        InvalidateNode(control, nullptr, true);
    return brush;
}
