#pragma once

// Private to the layer. The tree of windows is the only truth about place, order, visibility, enabling, focus, capture
// and clipping. Qt shows the pixels of each top-level window and feeds raw input.

#include "platform/window/dc.h"
#include "platform/window/wnd.h"

#include <QImage>
#include <QRegion>

class CHostWidget;
struct CNode;

// What a control of the layer does with a message after the program's own objects have passed it on.
class CBehaviour {
public:
    explicit CBehaviour(CNode &node) : m_node(node) {}
    virtual ~CBehaviour() = default;
    virtual LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam); // the base treats it as any window does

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
    std::unique_ptr<CBehaviour> behaviour;
    std::vector<CWindowHook *> hooks; // newest last
    CString className;
    DWORD style = 0, exStyle = 0;
    UINT id = 0;
    CString text;
    CRect rect; // in the parent's client area; a top-level window's on the screen
    CNode *parent = nullptr;
    HWND owner;
    HWND lastFocus;                               // of a top-level window
    std::vector<std::shared_ptr<CNode>> children; // first = on top = first in tab order
    bool visible = false, enabled = true, destroying = false, dead = false, redraw = true;
    CFont *font = nullptr;
    HMENU menu;
    SCROLLINFO scroll[2];
    bool scrollShown[2] = {false, false};

    QRegion invalid;                   // in window coordinates; kept small
    bool erase = false;                // the invalid region is erased first
    CHostWidget *host = nullptr;       // of a top-level window
    std::shared_ptr<CSurface> surface; // of a top-level window

    CNode &GetTop();
    bool IsShown() const;              // with all its parents
    CRect GetClientInWindow() const;   // without border and scroll bars
    CPoint GetOriginOnSurface() const; // of the window rectangle
    // What can be seen of it on the surface, siblings in front and (with WS_CLIPCHILDREN) children taken off.
    QRegion GetVisibleRegion(bool clientOnly) const;
};

std::shared_ptr<CNode> FindNode(HWND window); // null when it is gone
const std::vector<HWND> &GetTopLevelWindows();
HWND CreateNode(const CREATESTRUCT &create, UINT id, CWnd *object);
void DestroyNode(HWND window);
// By class name; a plain one for registered classes.
std::unique_ptr<CBehaviour> MakeBehaviour(const CString &className, CNode &node);
void MarkDirty(CNode &node, const QRegion &onSurface); // pixels to be shown again
