/*
 * Holds the windows as a tree of nodes and carries out what changes it: creating, destroying,
 * moving, showing, reordering and restyling. A handle is an index into the table of nodes, and
 * top-level windows also stand in a list and have a host widget, while children live in their
 * parent's list, front to back. Changes update the node first, then mark what must be drawn again
 * and send the messages that tell of it. A handler may destroy the window during such a message,
 * so the code holds nodes by shared pointer and checks dead afterwards.
 */
#include "platform/window/core/window_tree.h"

#include "platform/data/base/code_page.h"
#include "platform/window/accessibility/spoken_window.h"
#include "platform/window/core/behaviours.h"
#include "platform/window/core/host_widget.h"
#include "platform/window/core/message_queue.h"

#include <algorithm>
#include <map>

// Never freed: when the display goes away, the program ends with its windows open.
static std::vector<std::shared_ptr<CNode>> &Nodes() {
    static auto &nodes = *new std::vector<std::shared_ptr<CNode>>(1); // 0 is no window
    return nodes;
}

static std::vector<HWND> topLevels; // topmost first
// Set when a place, a size, the visibility or the order changes; PlaceHostedWidgets clears it and
// does the work once for all changes so far.
static bool hostedWidgetsMoved = false;

// Gives null for the empty handle, for one beyond the table and for a destroyed window. Slots are
// not used again, so an old handle can't reach a newer window.
std::shared_ptr<CNode> FindNode(HWND window) {
    const auto &nodes = Nodes();
    return window.value < nodes.size() ? nodes[window.value] : nullptr;
}

const std::vector<HWND> &GetTopLevelWindows() { return topLevels; }

CNode &CNode::GetTop() {
    CNode *top = this;
    while (top->parent)
        top = top->parent;
    return *top;
}

// The stored index is only a guess that is checked against the list, so code that inserts, erases
// or rotates siblings need not correct it. After the first of A, B, C is erased, C still holds 2,
// which is past the end, and all siblings are numbered anew. The node must have a parent.
std::size_t CNode::GetIndex() {
    const auto &siblings = parent->children;
    if (siblings.front().get() == this)
        return index = 0;
    if (index >= siblings.size() || siblings[index].get() != this)
        for (std::size_t i = 0; i < siblings.size(); ++i)
            siblings[i]->index = i;
    return index;
}

CNode *CNode::GetNext() {
    if (!parent || GetIndex() + 1 >= parent->children.size())
        return nullptr;
    // GetIndex in the condition has just corrected index, so it can be used directly.
    return parent->children[index + 1].get();
}

CNode *CNode::GetPrevious() { return parent && GetIndex() > 0 ? parent->children[index - 1].get() : nullptr; }

bool CNode::IsShown() const {
    for (const CNode *node = this; node; node = node->parent)
        if (!node->visible)
            return false;
    return true;
}

bool CNode::IsUsable() const {
    for (const CNode *node = this; node; node = node->parent)
        if (!node->enabled)
            return false;
    return true;
}

// A node counts as below itself, which ReparentNode relies on to refuse a child as its own parent.
bool CNode::IsBelow(const CNode &ancestor) const {
    const CNode *node = this;
    while (node && node != &ancestor)
        node = node->parent;
    return node;
}

// The result is relative to the window's own corner. A window of 200 by 100 with a border of 2 and
// a menu height of 20 has its client area from 2, 22 to 198, 98, less any scroll bars.
CRect CNode::GetClientInWindow() const {
    CRect client({0, 0}, rect.Size());
    const int border = GetBorderWidth(style, exStyle);
    client.DeflateRect(border, border);
    client.top += menuHeight;
    if (style & WS_VSCROLL)
        client.right -= kScrollBarWidth;
    if (style & WS_HSCROLL)
        client.bottom -= kScrollBarWidth;
    // A window smaller than its frame gets an empty client area, not a negative one.
    client.right = std::max(client.left, client.right);
    client.bottom = std::max(client.top, client.bottom);
    return client;
}

CRect CBehaviour::GetRoomOf(const CNode &) const { return {POINT{}, m_node.GetClientSize()}; }

// The surface is that of the top-level window, whose own corner is 0, 0. If that window has a
// border of 2 and no menu, its child at 10, 10 starts at 12, 12, and a child of that one at 5, 5
// starts at 17, 17 if there is no border between.
CPoint CNode::GetOriginOnSurface() const {
    if (!parent)
        return {};
    return parent->GetOriginOnSurface() + parent->GetClientInWindow().TopLeft() + rect.TopLeft();
}

CPoint CNode::GetOriginOnScreen() const { return GetTop().rect.TopLeft() + GetOriginOnSurface(); }

// Takes from the region what the children cover, up to but not including end. As the list runs
// from front to back, passing a node as end removes just the siblings in front of it, and null
// removes all children. The region and clientOrigin are in surface coordinates.
static void RemoveChildren(QRegion &region, const CNode &parent, CPoint clientOrigin, const CNode *end) {
    // Measured once: the region only shrinks in the loop, so these bounds still contain it.
    const QRect bounds = region.boundingRect();
    for (const auto &child : parent.children) {
        if (child.get() == end)
            break;
        const QRect covered = ToQt(child->rect + clientOrigin);
        if (child->visible && covered.intersects(bounds) && !child->seeThrough)
            region -= covered & ToQt(parent.behaviour->GetRoomOf(*child) + clientOrigin);
    }
}

// Climbs to the top-level window and cuts the region at each step to the room that the parent
// gives. One hidden node on the way, or one with redraw off, leaves nothing.
QRegion CNode::ClipToSurroundings(const CRect &onSurface) const {
    QRegion region = ToQt(onSurface);
    CPoint origin = GetOriginOnSurface();
    for (const CNode *node = this; node; node = node->parent) {
        if (!node->visible || !node->redraw)
            return {};
        if (!node->parent)
            break;
        // This is the corner of the parent's client area: a node at 17, 17 on the surface with its
        // rect at 5, 5 gives 12, 12. Taking off the parent's frame below then gives the parent's
        // own corner for the next step.
        const CPoint client = origin - node->rect.TopLeft();
        region &= ToQt(node->parent->behaviour->GetRoomOf(*node) + client);
        if (node->style & WS_CLIPSIBLINGS)
            RemoveChildren(region, *node->parent, client, node);
        origin = client - node->parent->GetClientInWindow().TopLeft();
    }
    return region;
}

QRegion CNode::GetVisibleRegion(bool clientOnly) const {
    const CPoint origin = GetOriginOnSurface();
    if (!clientOnly)
        return ClipToSurroundings(CRect(origin, rect.Size()));
    const CRect client = GetClientInWindow() + origin;
    QRegion region = ClipToSurroundings(client);
    if (style & WS_CLIPCHILDREN)
        RemoveChildren(region, *this, client.TopLeft(), nullptr);
    return region;
}

int GetBorderWidth(DWORD style, DWORD exStyle) {
    int width = exStyle & WS_EX_CLIENTEDGE ? 2 : 0;
    // WS_CAPTION consists of the bits of WS_BORDER and WS_DLGFRAME, so the whole mask is compared;
    // a plain border alone must not pass for a caption.
    if (!(style & WS_CHILD) && (style & WS_CAPTION) == WS_CAPTION)
        return width; // the window manager frames it
    if (style & WS_BORDER)
        return width + 1;
    return style & WS_DLGFRAME ? width + 3 : width;
}

// Kept apart: visible and enabled.
static constexpr DWORD kStateStyles = WS_VISIBLE | WS_DISABLED;

// Asks the window for its limits and passes them on to the host, so the node must be a top-level
// one. The handler may destroy the window; the size then comes back unchanged and the caller has
// to check dead.
static CSize ApplyTrackLimits(CNode &node, CSize size) {
    MINMAXINFO limits;
    limits.ptMinTrackSize = {0, 0};
    limits.ptMaxTrackSize = {QWIDGETSIZE_MAX, QWIDGETSIZE_MAX};
    SendMessage(node.handle, WM_GETMINMAXINFO, 0, LPARAM(&limits));
    if (node.dead)
        return size;
    const CSize least(limits.ptMinTrackSize.x, limits.ptMinTrackSize.y);
    // The minimum wins over a smaller maximum: 300 and 200 give 300 for both. std::clamp requires
    // that the lower bound is not above the upper one.
    const CSize most(std::max(least.cx, limits.ptMaxTrackSize.x), std::max(least.cy, limits.ptMaxTrackSize.y));
    node.host->SetLimits(least, most);
    return {std::clamp(size.cx, least.cx, most.cx), std::clamp(size.cy, least.cy, most.cy)};
}

static void SendSize(CNode &node) {
    const CSize client = node.GetClientSize();
    const WPARAM how = node.showState == SW_SHOWMAXIMIZED   ? SIZE_MAXIMIZED
                       : node.showState == SW_SHOWMINIMIZED ? SIZE_MINIMIZED
                                                            : SIZE_RESTORED;
    SendMessage(node.handle, WM_SIZE, how, MAKELONG(client.cx, client.cy));
}

// Tells the corner of the client area, not of the window, in the same coordinates as rect.
static void SendMove(CNode &node) {
    const CPoint client = node.rect.TopLeft() + node.GetClientInWindow().TopLeft();
    SendMessage(node.handle, WM_MOVE, 0, MAKELONG(client.x, client.y));
}

// Returns the empty handle if the class is unknown, the parent is missing or being destroyed, or
// the window does not survive its first messages. The node is in the table and the tree before its
// behaviour and object are attached, so that both can already find it by its handle. WM_CREATE,
// WM_SIZE, WM_MOVE and showing follow in this order, each only if the window still lives.
HWND CreateNode(const CREATESTRUCT &create, UINT id, CWnd *object) {
    const CString className = create.lpszClass ? create.lpszClass : "Window";
    const CBehaviourType *known = FindBehaviourType(className);
    const CWindowClass *type = known ? &known->type : FindWindowClass(className);
    const std::shared_ptr<CNode> parent = FindNode(create.hwndParent);
    const bool isChild = create.style & WS_CHILD;
    if (!type || (isChild && !parent) || (parent && parent->destroying)) {
        // The object gets the same last call as after a destroyed window, so cleanup done there
        // also happens when creation is refused.
        if (object)
            object->PostNcDestroy();
        return {};
    }

    const auto node = std::make_shared<CNode>();
    // Taken before the node is added, so the size of the table is the index it will get.
    node->handle = HWND(Nodes().size());
    Nodes().push_back(node);
    node->className = className;
    node->type = type;
    node->style = create.style & ~kStateStyles;
    node->exStyle = create.dwExStyle;
    node->id = id;
    node->text = create.lpszName;
    node->enabled = !(create.style & WS_DISABLED);
    node->rect = CRect({create.x, create.y}, SIZE{std::max(0, create.cx), std::max(0, create.cy)});
    if (isChild) {
        node->parent = parent.get();
        node->index = parent->children.size();
        parent->children.push_back(node);
    } else {
        // A top-level window is owned by a top-level window, even if a control was named as its
        // parent.
        node->owner = parent ? parent->GetTop().handle : HWND();
        node->menu = create.hMenu;
        node->restored = node->rect;
        topLevels.insert(topLevels.begin(), node->handle);
        node->host = new CHostWidget(*node, known && known->popup);
    }
    if (known)
        node->behaviour = known->make(*node);
    else
        node->behaviour = std::make_unique<CBehaviour>(*node);
    if (!object && type->takeWaitingObject)
        object = type->takeWaitingObject(id);
    if (object)
        object->SubclassWindow(node->handle);

    // A copy, because the handler gets a writable pointer and the caller's structure is const.
    CREATESTRUCT told = create;
    if (SendMessage(node->handle, WM_CREATE, 0, LPARAM(&told)) == -1)
        DestroyNode(node->handle);
    if (!node->dead)
        SendSize(*node);
    if (!node->dead)
        SendMove(*node);
    if (!node->dead && (create.style & WS_VISIBLE))
        ShowNode(*node, create.style & WS_CHILD ? SW_SHOWNA : SW_SHOW);
    return node->dead ? HWND() : node->handle;
}

// Works on a copy, since DestroyNode changes topLevels. Each handle is looked up again because
// destroying one window may have taken others with it.
static void DestroyOwned(HWND owner) {
    const std::vector<HWND> windows = topLevels;
    for (HWND window : windows)
        if (const auto node = FindNode(window); node && node->owner == owner)
            DestroyNode(window);
}

// Skips children whose destruction has already begun. DestroyNode returns at once for them, so the
// loop in DestroyNode would otherwise never end.
static CNode *FindLastLivingChild(const CNode &node) {
    for (std::size_t i = node.children.size(); i-- > 0;)
        if (!node.children[i]->destroying)
            return node.children[i].get();
    return nullptr;
}

static void LeaveTree(CNode &node) {
    // Without this, such a child would later reach for a parent that may be freed. With a null
    // parent its own LeaveTree finds nothing to erase in topLevels.
    for (const auto &child : node.children) // one that is being destroyed further up the stack
        child->parent = nullptr;
    if (node.parent) {
        auto &siblings = node.parent->children;
        const std::size_t index = node.GetIndex();
        node.parent->firstInvalid = std::min(node.parent->firstInvalid, index);
        siblings.erase(siblings.begin() + index);
    } else {
        std::erase(topLevels, node.handle);
    }
}

// WM_DESTROY comes while the children still exist, and WM_NCDESTROY after they are gone and the
// node has left the tree. Owned windows go first. The handle works until WM_NCDESTROY has been
// handled; after that FindNode gives null and messages to it return 0.
void DestroyNode(HWND window) {
    const std::shared_ptr<CNode> node = FindNode(window);
    if (!node || node->destroying)
        return;
    // Set first, so that a handler which destroys the window again is ignored and CreateNode
    // refuses new children.
    node->destroying = true;
    DestroyOwned(window);
    ShowNode(*node, SW_HIDE);
    SendMessage(window, WM_DESTROY);
    while (const CNode *child = FindLastLivingChild(*node)) // the others then keep their places
        DestroyNode(child->handle);
    OnNodeUnusable(*node);
    LeaveTree(*node);
    KillTimers(window);

    SendMessage(window, WM_NCDESTROY);
    node->dead = true; // the behaviour stays, since one of its functions may be on the stack
    if (node->host)
        node->host->Retire();
    node->host = nullptr;
    Nodes()[window.value] = nullptr;
    ForgetSpoken(window);
    // Both links are cut before PostNcDestroy, in which the object may delete itself.
    if (CWnd *object = std::exchange(node->object, nullptr)) {
        object->m_hWnd = {};
        object->PostNcDestroy();
    }
}

static QRegion WindowRegion(const CNode &node) { return QRect(QPoint(), ToQt(node.rect.Size())); }

// What a child has left shows its parent and the siblings behind.
static void InvalidateBehind(CNode &child, const CRect &rect) {
    if (!child.parent || !child.parent->IsShown())
        return;
    const QRegion region = ToQt(rect + child.parent->GetClientInWindow().TopLeft());
    InvalidateNode(*child.parent, &region, true, EChildren::all);
}

// Pixels that the window keeps are not drawn again, unless its class asks for that.
static void InvalidateAfterResize(CNode &node, CSize before, bool moved) {
    // Growing from 100 by 50 to 120 by 50 leaves a strip of 20 by 50 in added; shrinking leaves it
    // empty.
    const QRegion kept = QRect(QPoint(), ToQt(before)), added = WindowRegion(node) - kept;
    InvalidateNode(node, &added, true, EChildren::all); // children may have been cut off there
    if (node.type->redrawOnResize || (moved && node.parent)) {
        InvalidateNode(node, nullptr, true, moved ? EChildren::all : EChildren::unlessClipped);
        return;
    }
    const int border = GetBorderWidth(node.style, node.exStyle);
    QRegion changed;
    // The new frame and scroll bars lie elsewhere than before, so all of the window outside its
    // client area is drawn.
    if (border > 0 || (node.style & (WS_HSCROLL | WS_VSCROLL)))
        changed += WindowRegion(node) - ToQt(node.GetClientInWindow());
    if (border > 0) // the old frame now lies in the client area
        changed += kept - kept.boundingRect().adjusted(border, border, -border, -border);
    InvalidateNode(node, &changed, true);
}

// Does the work common to all changes of place and size. The rect is stored before any message
// goes out, so handlers already see the new one. The caller must keep the node alive, because
// WM_MOVE may destroy it before WM_SIZE is due.
static void ChangeRect(CNode &node, const CRect &rect, UINT swpFlags) {
    const CRect before = std::exchange(node.rect, rect);
    const bool moved = rect.TopLeft() != before.TopLeft(), resized = rect.Size() != before.Size();
    if (!moved && !resized)
        return;
    if (node.host) {
        node.host->ResizeSurface();
        // Only the normal state is remembered, so that the place of a maximized window does not
        // overwrite it.
        if (node.showState == SW_RESTORE)
            node.restored = rect;
    }
    hostedWidgetsMoved = true;
    if (!(swpFlags & SWP_NOREDRAW) && node.IsShown()) {
        InvalidateBehind(node, before);
        // A top-level window that only moved keeps its surface and needs no drawing.
        if (resized || node.parent)
            InvalidateAfterResize(node, before.Size(), moved);
    }
    if (moved)
        SendMove(node);
    if (resized && !node.dead)
        SendSize(node);
}

void MoveChildren(CNode &node, int dx, int dy) {
    // The copy holds the children and their order while the handlers of WM_MOVE may change the
    // list.
    const auto children = node.children;
    for (const auto &child : children)
        if (!child->dead)
            ChangeRect(*child, child->rect + CPoint(dx, dy), SWP_NOREDRAW);
}

// The flags choose which half of the rect counts: SWP_NOMOVE keeps the old corner and SWP_NOSIZE
// the old size. Negative sizes become 0. The track limits are asked for only if a top-level window
// with a sizing frame really changes its size.
void SetNodeRect(CNode &node, const CRect &rect, UINT swpFlags) {
    const CPoint place = swpFlags & SWP_NOMOVE ? node.rect.TopLeft() : rect.TopLeft();
    CSize size =
        swpFlags & SWP_NOSIZE ? node.rect.Size() : CSize(std::max(0, rect.Width()), std::max(0, rect.Height()));
    if (!node.parent && (node.style & WS_THICKFRAME) && size != node.rect.Size())
        size = ApplyTrackLimits(node, size);
    if (node.dead)
        return;
    if (node.host)
        node.host->Place(CRect(place, size));
    ChangeRect(node, CRect(place, size), swpFlags);
}

// The opposite way to SetNodeRect: the host has already changed and the node takes over its state
// and place. The state comes first, because ChangeRect and SendSize decide by it. Host Place is
// not called, which would send the change back.
void FollowHost(CNode &node) {
    node.showState = node.host->GetShowState();
    if (node.host->ResizeSurface()) // it may be on another screen
        InvalidateNode(node, nullptr, true, EChildren::all);
    ChangeRect(node, node.host->GetPlace(), 0);
}

// Expects the client size from before the change, so the caller must measure it before touching
// the style or whatever else alters the frame.
void UpdateClientSize(CNode &node, CSize before) {
    hostedWidgetsMoved = true;
    InvalidateNode(node, nullptr, true);
    if (node.GetClientSize() != before)
        SendSize(node);
}

void SetNodeStyle(CNode &node, DWORD style, DWORD exStyle) {
    const CSize before = node.GetClientSize();
    const DWORD oldStyle = node.style, oldExStyle = node.exStyle;
    // Visibility and enabling don't change through the style; that is left to ShowNode and
    // EnableNode.
    node.style = style & ~kStateStyles;
    node.exStyle = exStyle;
    if (node.host)
        node.host->ApplyStyle(node);
    SendMessage(node.handle, WM_STYLECHANGED, oldStyle, LPARAM(style));
    if (node.dead)
        return;
    if (GetBorderWidth(style, exStyle) != GetBorderWidth(oldStyle, oldExStyle) ||
        ((style ^ oldStyle) & (WS_HSCROLL | WS_VSCROLL)))
        UpdateClientSize(node, before);
}

static void ShowChild(CNode &node, bool show) {
    if (!show) {
        // Asked before visible is cleared, since IsShown would then be false and the gap would not
        // be drawn.
        const bool wasShown = node.IsShown();
        node.visible = false;
        if (wasShown)
            InvalidateBehind(node, node.rect);
        return;
    }
    node.visible = true;
    InvalidateNode(node, nullptr, true, EChildren::all);
}

static void ShowTopLevel(CNode &node, int show) {
    if (show == SW_HIDE) {
        node.visible = false;
        OnNodeUnusable(node); // the next window is active before this one goes, or another program would be
        if (!node.dead)
            node.host->hide();
        return;
    }
    // The limits may have been unknown until now. The empty corner does not matter because of
    // SWP_NOMOVE.
    if (node.style & WS_THICKFRAME)
        SetNodeRect(node, CRect({}, ApplyTrackLimits(node, node.rect.Size())), SWP_NOMOVE);
    if (node.dead)
        return;
    node.visible = true;
    InvalidateNode(node, nullptr, true, EChildren::all);
    PaintNode(node); // it appears complete
    if (node.dead)
        return;
    PlaceHostedWidgets();
    const bool activates =
        show != SW_SHOWNA && show != SW_SHOWNOACTIVATE && show != SW_SHOWMINIMIZED && !node.host->IsPopup();
    node.host->Show(show, activates);
    if (activates)
        ActivateWindow(node.handle);
}

// A window already in the wanted visibility gets no message; a visible top-level one may still
// change its state, for instance from normal to maximized. WM_SHOWWINDOW goes out before visible
// changes, and not at all during destruction.
void ShowNode(CNode &node, int show) {
    const bool visible = show != SW_HIDE;
    if (node.visible == visible) {
        if (node.host && visible && show != SW_SHOWNA)
            node.host->Show(show, show != SW_SHOWNOACTIVATE);
        return;
    }
    if (!node.destroying)
        SendMessage(node.handle, WM_SHOWWINDOW, visible);
    if (node.dead)
        return;
    hostedWidgetsMoved = true;
    if (node.host) {
        ShowTopLevel(node, show);
        return;
    }
    ShowChild(node, visible);
    if (!visible)
        OnNodeUnusable(node);
}

void EnableNode(CNode &node, bool enable) {
    node.enabled = enable;
    if (!enable)
        OnNodeUnusable(node);
    RedrawFieldFrame(node.handle);
    if (!node.dead)
        SendMessage(node.handle, WM_ENABLE, enable);
}

// Moves a child to the end of another parent's list, behind its new siblings. It does nothing for
// top-level windows, for the same parent, or when the new parent lies below the child, which would
// close a ring. The rect keeps its numbers, now counted from the new parent's client area.
void ReparentNode(CNode &child, CNode &parent) {
    if (!child.parent || child.parent == &parent || parent.IsBelow(child))
        return;
    const std::shared_ptr<CNode> keep = FindNode(child.handle);
    const bool wasVisible = child.visible;
    // Hiding it first has the old parent draw the gap, while showing it again below draws it in
    // the new place.
    ShowNode(child, SW_HIDE);
    auto &siblings = child.parent->children;
    siblings.erase(siblings.begin() + child.GetIndex());
    child.parent->firstInvalid = 0;
    child.parent = &parent;
    parent.children.push_back(keep);
    if (wasVisible)
        ShowNode(child, SW_SHOWNA);
}

void PutOnTop(HWND topLevel) {
    std::erase(topLevels, topLevel);
    topLevels.insert(topLevels.begin(), topLevel);
}

// Puts a child right behind insertAfter, or in front of all siblings if that is empty or no
// sibling. For a top-level window only the request to go to the top has an effect.
void ReorderNode(CNode &node, HWND insertAfter) {
    if (!node.parent) { // among these the window manager has the last word
        if (!insertAfter && topLevels.front() != node.handle) {
            PutOnTop(node.handle);
            node.host->raise();
        }
        return;
    }
    auto &siblings = node.parent->children;
    const std::size_t from = node.GetIndex();
    std::size_t to = 0;
    if (const auto before = FindNode(insertAfter); before && before->parent == node.parent)
        to = before->GetIndex() + (before->GetIndex() < from ? 1 : 0);
    if (to == from)
        return;
    const auto begin = siblings.begin();
    if (to < from)
        std::rotate(begin + to, begin + from, begin + from + 1);
    else
        std::rotate(begin + from, begin + from + 1, begin + to + 1);
    node.parent->firstInvalid = 0;
    hostedWidgetsMoved = true;
    InvalidateBehind(node, node.rect);
}

static void PlaceWidgetsBelow(CNode &node) {
    node.behaviour->OnPlaceChanged();
    for (const auto &child : node.children)
        PlaceWidgetsBelow(*child);
}

void PlaceHostedWidgets() {
    // The flag is cleared before the walk, so a change made during it counts for the next call.
    if (!std::exchange(hostedWidgetsMoved, false))
        return;
    for (HWND window : topLevels)
        if (const auto node = FindNode(window))
            PlaceWidgetsBelow(*node);
}

// Returns false if the handler destroyed the control, and the caller must then not touch it again.
// The id goes into the low word and the code into the high one: id 7 with code 1 gives 0x00010007.
// A control without a parent reports to its owner.
bool NotifyParent(CNode &control, int code) {
    const std::shared_ptr<CNode> keep = FindNode(control.handle);
    const HWND parent = control.parent ? control.parent->handle : control.owner;
    SendMessage(parent, WM_COMMAND, MAKELONG(int(control.id), code), LPARAM(control.handle));
    return keep && !keep->dead;
}

// Fills in the sender itself, so the caller only sets the code and its own data. The answer is
// stored even if the control is gone by then, so result must not point into the control.
bool NotifyParent(CNode &control, NMHDR &header, LRESULT *result) {
    const std::shared_ptr<CNode> keep = FindNode(control.handle);
    const HWND parent = control.parent ? control.parent->handle : control.owner;
    header.hwndFrom = control.handle;
    header.idFrom = control.id;
    const LRESULT answer = SendMessage(parent, WM_NOTIFY, control.id, LPARAM(&header));
    if (result)
        *result = answer;
    return keep && !keep->dead;
}
