// Border and scroll bars of windows, and the mouse on them.

#include "platform/window/controls/control.h"
#include "platform/window/controls/scroll_bar_part.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/core/window_tree.h"
#include "platform/window/drawing/system_colours.h"
#include "platform/window/drawing/whole_pixels.h"

#include <QApplication>
#include <QPainter>
#include <QStyleOptionFrame>

namespace {

// The bar that the mouse holds, in one record for all windows. The window is kept as a handle and
// looked up at each use, since the program may destroy it during the drag. It stays set after the
// release, which does no harm to painting: the tracker then has no pressed part.
struct CFrameTracking {
    HWND window;
    int bar = SB_VERT;
    CScrollTracker tracker;
};
CFrameTracking tracking;

} // namespace

static bool HasBar(const CNode &node, int bar) { return node.style & (bar == SB_VERT ? WS_VSCROLL : WS_HSCROLL); }

// Both bars lie outside the client area, the vertical one to its right and the horizontal one
// below. The square where they would meet belongs to neither.
static CRect GetBarRect(const CNode &node, int bar) {
    const CRect client = node.GetClientInWindow();
    return bar == SB_VERT ? CRect(client.right, client.top, client.right + kScrollBarWidth, client.bottom)
                          : CRect(client.left, client.bottom, client.right, client.bottom + kScrollBarWidth);
}

static CScrollBarPart MakeBar(const CNode &node, int bar) {
    CScrollBarPart part;
    part.vertical = bar == SB_VERT;
    part.size = GetBarRect(node, bar).Size();
    part.info = node.scroll[bar];
    part.enabled = node.enabled && part.GetLimit() > part.info.nMin;
    // Only the bar being tracked looks pressed. While its thumb is dragged, the position of the
    // mouse stands in for nPos, which the program may not have updated yet.
    if (tracking.window == node.handle && tracking.bar == bar) {
        part.pressed = tracking.tracker.GetPressed();
        if (part.pressed == QStyle::SC_ScrollBarSlider)
            part.info.nPos = tracking.tracker.GetTrackPosition();
    }
    return part;
}

// A field button or a pair of arrows that touches an edit box ends its frame.
static bool HasButtonBehind(CNode &node) {
    // Only the node directly after the edit counts, and its left edge and top must lie within a
    // pixel of the edit's right edge and top.
    const CNode *next = node.className == "Edit" ? node.GetNext() : nullptr;
    return next && next->visible && (next->className == "Button" || next->className == "SpinButton") &&
           std::abs(next->rect.left - node.rect.right) <= 1 && std::abs(next->rect.top - node.rect.top) <= 1;
}

// The style's frame of a field, in two pixels.
static void DrawFieldFrame(CNode &node, QPainter &painter) {
    constexpr int kCorner = 4;
    const bool isEdit = node.className == "Edit", hasFocus = GetFocusWindow() == node.handle;
    const bool isGrey = node.className == "Static" || (isEdit && (!node.enabled || node.style & ES_READONLY));
    QStyleOptionFrame option;
    PrepareOption(option, node.rect.Size(), node.enabled, hasFocus ? QStyle::State_HasFocus : QStyle::State_None);
    const CWholePixels pixels(painter, option.rect);
    option.rect = pixels.GetRect();
    painter.fillRect(option.rect, ToQt(GetSysColor(COLOR_BTNFACE)));
    // Moves the right side of the frame 4 pixels beyond the edit, where the clip set by PaintFrame
    // cuts it off. The frame then runs open into the button.
    if (HasButtonBehind(node))
        option.rect.adjust(0, 0, kCorner, 0);
    painter.fillRect(option.rect.adjusted(1, 1, -1, -1), ToQt(GetSysColor(isGrey ? COLOR_BTNFACE : COLOR_WINDOW)));
    QApplication::style()->drawPrimitive(QStyle::PE_FrameLineEdit, &option, &painter);
}

static void DrawBorder(CNode &node, QPainter &painter) {
    const bool isField = node.exStyle & WS_EX_CLIENTEDGE;
    // A window with both styles gets its plain border inside the two pixels of the field frame.
    const int inset = isField ? 2 : 0;
    if (isField)
        DrawFieldFrame(node, painter);
    if (GetBorderWidth(node.style, 0) == 0)
        return;
    const CWholePixels pixels(painter, QRect(QPoint(), ToQt(node.rect.Size())).adjusted(inset, inset, -inset, -inset));
    const QRect outer = pixels.GetRect();
    painter.fillRect(outer, ToQt(GetSysColor(COLOR_OUTLINE)));
    // The second fill is a pixel smaller on each side and leaves a line one pixel wide from the
    // first.
    painter.fillRect(outer.adjusted(1, 1, -1, -1), ToQt(GetSysColor(COLOR_BTNFACE)));
}

void RedrawFieldFrame(HWND window) {
    if (const auto node = FindNode(window); node && node->exStyle & WS_EX_CLIENTEDGE && node->IsShown())
        PaintFrame(*node);
}

// Paints straight onto the surface of the top window, without a paint message to the window
// itself. With no surface, or with no part of the frame in view, it does nothing.
void PaintFrame(CNode &node) {
    const auto surface = node.GetTop().surface;
    const CPoint origin = node.GetOriginOnSurface();
    const QRegion frame =
        node.GetVisibleRegion(false) - ToQt(node.GetClientInWindow() + origin + CPoint(0, -node.menuHeight));
    if (!surface || frame.isEmpty())
        return;
    QImage image = surface->GetImage();
    QPainter painter(&image);
    // The clip is in surface coordinates, so it is set before the translation; what is drawn after
    // that is in window coordinates.
    SetWholePixelClip(painter, frame);
    painter.translate(origin.x, origin.y);
    DrawBorder(node, painter);
    for (int bar : {SB_HORZ, SB_VERT})
        if (HasBar(node, bar))
            MakeBar(node, bar).Draw(painter, GetBarRect(node, bar).TopLeft());
    // Fills the corner square that neither bar covers.
    if (HasBar(node, SB_HORZ) && HasBar(node, SB_VERT))
        painter.fillRect(QRect(ToQt(node.GetClientInWindow().BottomRight()), QSize(kScrollBarWidth, kScrollBarWidth)),
                         ToQt(GetSysColor(COLOR_BTNFACE)));
    MarkDirty(node, frame);
}

// The areas are tried from the inside out, and what is left counts as border, including the corner
// between two bars. With the client top at 30 and a menu height of 20, rows 10 to 29 are the menu.
int HitTestFrame(const CNode &node, CPoint inWindow) {
    const CRect client = node.GetClientInWindow();
    if (client.PtInRect(inWindow))
        return HTCLIENT;
    for (int bar : {SB_HORZ, SB_VERT})
        if (HasBar(node, bar) && GetBarRect(node, bar).PtInRect(inWindow))
            return bar == SB_VERT ? HTVSCROLL : HTHSCROLL;
    if (inWindow.y < client.top && inWindow.y >= client.top - node.menuHeight)
        return HTMENU;
    return HTBORDER;
}

// Unlike PaintFrame this only invalidates, and just the rectangle of the one bar.
void RedrawBar(CNode &node, int bar) {
    if (!HasBar(node, bar) || !node.IsShown())
        return;
    const QRegion region = ToQt(GetBarRect(node, bar));
    InvalidateNode(node, &region, false, EChildren::none);
}

// Takes the bar from the tracking record, so that must be set first. Screen point 510, 240 with
// the window at 300, 200 and its bar at 200, 20 becomes 10, 20.
static CPoint ToBar(const CNode &node, CPoint screen) {
    return screen - node.GetOriginOnScreen() - GetBarRect(node, tracking.bar).TopLeft();
}

static void RepeatTracking() {
    if (const auto node = FindNode(tracking.window))
        tracking.tracker.Repeat(MakeBar(*node, tracking.bar));
}

void OnFramePressed(CNode &node, int part, CPoint screen) {
    if (part != HTVSCROLL && part != HTHSCROLL)
        return;
    // Set before MakeBar and ToBar, which both read this record.
    tracking.window = node.handle;
    tracking.bar = part == HTVSCROLL ? SB_VERT : SB_HORZ;
    const UINT message = tracking.bar == SB_VERT ? WM_VSCROLL : WM_HSCROLL;
    const CScrollBarPart bar = MakeBar(node, tracking.bar);
    if (!bar.enabled)
        return;
    // Comes before Begin, which reports the first step at once and so may run any code of the
    // program; the mouse is already being followed by then.
    TrackMouse(
        [](CPoint moved, bool released) {
            const auto tracked = FindNode(tracking.window);
            if (!tracked)
                return;
            // The bar is built anew for each move, so a range or size that the program changes
            // during the drag is respected.
            if (!released)
                tracking.tracker.Move(MakeBar(*tracked, tracking.bar), ToBar(*tracked, moved));
            else
                tracking.tracker.End();
            RedrawBar(*tracked, tracking.bar);
        },
        &RepeatTracking);
    const HWND window = node.handle;
    // Captures the handle and not the node, which may be gone at a later report. The position is
    // stored before the message is sent, so the handler can read it from nTrackPos; for steps
    // other than the thumb's it is 0.
    tracking.tracker.Begin(bar, ToBar(node, screen), [window, message](UINT code, int position) {
        if (const auto tracked = FindNode(window))
            tracked->scroll[tracking.bar].nTrackPos = position;
        SendMessage(window, message, MakeScroll(code, position));
    });
    // The first report may have destroyed the window, so the node is used again only if its handle
    // is still found.
    if (FindNode(window))
        RedrawBar(node, tracking.bar);
}
