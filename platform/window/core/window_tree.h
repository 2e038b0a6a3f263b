#pragma once

// Private to the layer. The tree of windows is the only truth about place, order, visibility, enabling, focus, capture
// and clipping. Qt shows the pixels of each top-level window and feeds raw input.
//
// A node stays alive while someone holds it, but a handler may destroy any window: after each message sent, look it up
// again or ask IsGone.

#include "platform/window/core/convert.h"
#include "platform/window/core/wnd.h"
#include "platform/window/drawing/dc.h"

#include <QImage>
#include <QRegion>

class CHostedText;
class CHostWidget;
struct CNode;

// What a control of the layer does with a message after the program's own objects have passed it on.
class CBehaviour {
public:
    explicit CBehaviour(CNode &node) : m_node(node) {}
    virtual ~CBehaviour() = default;
    virtual LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam); // the base treats it as any window does

    // For those that host a widget of Qt: its place or its visible part may have changed; the window has the focus, and
    // the widget takes Qt's (TRUE).
    virtual void OnPlaceChanged() {}
    virtual bool TakeQtFocus() { return false; }
    virtual CHostedText *GetHostedText() const { return nullptr; }

    // The part of the client area in which a child can be seen.
    virtual CRect GetRoomOf(const CNode &child) const;

protected:
    CNode &m_node;
};

// The pixels of one top-level window. Contexts hold it while they draw, since a resize may replace it.
struct CSurface {
    std::vector<DWORD> pixels;
    int width = 0, height = 0; // device pixels
    double ratio = 1;
    QImage GetImage(); // over the same memory
};

struct CNode {
    HWND handle;
    CWnd *object = nullptr;
    std::unique_ptr<CBehaviour> behaviour; // lives as long as the node: one of its functions may be running
    std::vector<CWindowHook *> hooks;      // newest last; one that left while a message passes is null until that ends
    int hooksRunning = 0;
    CString className;
    const CWindowClass *type = nullptr;
    DWORD style = 0, exStyle = 0;
    UINT id = 0;
    CString text;
    CRect rect; // in the parent's client area; a top-level window's on the screen
    CNode *parent = nullptr;
    std::vector<std::shared_ptr<CNode>> children; // first = on top = first in tab order
    std::size_t index = 0;                        // where it was last found among its siblings
    bool visible = false, enabled = true, destroying = false, dead = false, redraw = true;
    CFont *font = nullptr; // null = the default one
    HICON icon;
    SCROLLINFO scroll[2]{}; // the bars are there while the style has WS_HSCROLL and WS_VSCROLL

    // of a top-level window
    HWND owner;
    HWND lastFocus;
    HMENU menu;
    int menuHeight = 0;         // of the menu bar, above the client area
    int showState = SW_RESTORE; // or SW_SHOWMINIMIZED, SW_SHOWMAXIMIZED
    CRect restored;             // the place it returns to
    CHostWidget *host = nullptr;
    std::shared_ptr<CSurface> surface;

    QRegion invalid;              // in window coordinates; kept small
    bool paintBegun = false;      // by a paint context, since the paint message was sent
    bool seeThrough = false;      // it leaves its parent to be seen behind its texts
    bool erase = false;           // the invalid region is erased first
    bool frameInvalid = false;    // border and scroll bars
    bool invalidBelow = false;    // some descendant may have something to paint
    std::size_t firstInvalid = 0; // no child before that one has

    bool IsGone() const { return dead; }
    CNode &GetTop();
    const CNode &GetTop() const { return const_cast<CNode *>(this)->GetTop(); }
    std::size_t GetIndex(); // among its siblings
    CNode *GetNext();
    CNode *GetPrevious();
    bool IsShown() const;                      // with all its parents
    bool IsUsable() const;                     // enabled with all its parents
    bool IsBelow(const CNode &ancestor) const; // or the same
    CRect GetClientInWindow() const;           // without border, menu bar and scroll bars
    CSize GetClientSize() const { return GetClientInWindow().Size(); }
    CPoint GetOriginOnSurface() const;                        // of the window rectangle
    CPoint GetOriginOnScreen() const;                         // the same
    QRegion ClipToSurroundings(const CRect &onSurface) const; // what its parents and siblings leave of it
    // What can be seen of it on the surface; with WS_CLIPSIBLINGS the siblings in front are taken off, with
    // WS_CLIPCHILDREN (in the client area) the children.
    QRegion GetVisibleRegion(bool clientOnly) const;
};

// window_tree.cpp
std::shared_ptr<CNode> FindNode(HWND window);  // null when it is gone
const std::vector<HWND> &GetTopLevelWindows(); // topmost first
HWND CreateNode(const CREATESTRUCT &create, UINT id, CWnd *object);
void DestroyNode(HWND window);
void SetNodeRect(CNode &node, const CRect &rect, UINT swpFlags); // and tells it, when size or place change
void SetNodeStyle(CNode &node, DWORD style, DWORD exStyle);
void MoveChildren(CNode &node, int dx, int dy); // their pixels have moved already
void FollowHost(CNode &node);                   // the window manager has placed it
void ShowNode(CNode &node, int show);
void EnableNode(CNode &node, bool enable);
void ReparentNode(CNode &child, CNode &parent);
void PutOnTop(HWND topLevel);                    // in the layer's own order
void ReorderNode(CNode &node, HWND insertAfter); // null = on top
// Its client area may have changed without its rectangle: scroll bars, menu bar, border.
void UpdateClientSize(CNode &node, CSize before);
void PlaceHostedWidgets(); // of all that moved since the last call

constexpr int kScrollBarWidth = 17;
int GetBorderWidth(DWORD style, DWORD exStyle);           // without the window manager's frame
const CWindowClass *FindWindowClass(const CString &name); // of the program's own; null when there is none

// painting.cpp
// In window coordinates; null = all of it. Children are repainted as well, unless the window leaves them out
// (WS_CLIPCHILDREN) and they are not asked for.
enum class EChildren { unlessClipped, all, none };
void InvalidateNode(CNode &node, const QRegion *region, bool erase, EChildren children = EChildren::unlessClipped);
// What a paint message covers, in window coordinates; it is valid from then on.
QRegion BeginPaint(CNode &node, bool &erase);
void PaintNode(CNode &node); // now, with all below it
bool PaintNextWindow();      // FALSE when nothing is invalid
void ScrollNode(CNode &node, int dx, int dy, const RECT *rect, const RECT *clip);
void MarkDirty(CNode &node, const QRegion &onSurface); // pixels to be shown again
void ShowDirtyPixels();                                // hands them to Qt

// What the parent answers to one of WM_CTLCOLOR...; the default for that message when it does not.
CBrush AskControlColours(CNode &control, UINT message, CDC &dc);
// Erases the client area with it; a hollow brush lets the parent's background show.
CBrush EraseControl(CNode &control, UINT message, CDC &dc);

// focus.cpp
void SetFocusTo(HWND window);
HWND GetFocusWindow();
void ActivateWindow(HWND topLevel, WPARAM how = WA_ACTIVE);
HWND GetActiveTop();
HWND GetLastActivePopup(HWND owner); // the window itself when it owns none that is open
void SetCaptureTo(HWND window);
HWND GetCaptureWindow();
void OnNodeUnusable(CNode &node); // hidden, disabled or destroyed: focus, capture and activation leave it

// scroll_bars.cpp: border and scroll bars
void PaintFrame(CNode &node);
void RedrawFieldFrame(HWND window); // it shows the focus, and whether the field can be written to
void RedrawBar(CNode &node, int bar);
int HitTestFrame(const CNode &node, CPoint inWindow); // HT...
void OnFramePressed(CNode &node, int part, CPoint screen);

HWND GetExchangingWindow(); // its controls are being filled and report nothing

// Sends what a control has to say to its parent. FALSE when the control is gone afterwards: touch nothing of it.
bool NotifyParent(CNode &control, int code);
bool NotifyParent(CNode &control, NMHDR &header, LRESULT *result = nullptr); // fills the header in
