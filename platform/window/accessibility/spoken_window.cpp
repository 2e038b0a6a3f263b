/*
 * Presents windows and the items inside them to Qt's accessibility layer as a tree. GetSpoken is
 * the way in: a node with a Qt object goes through queryAccessibleInterface, which turns to
 * MakeSpoken, and the rest are registered under ids that GivenIds keeps until ForgetSpoken removes
 * them. The interfaces hold a handle and look the node up again when asked, so they can outlive
 * the window. Children are numbered with items first and then the windows from ListInside; child,
 * childCount and indexOfChild must agree on that order. StartSpeaking installs the factory on
 * which the Qt route depends.
 */
#include "platform/window/accessibility/spoken_window.h"

#include "platform/data/base/exceptions.h"
#include "platform/window/accessibility/control_items.h"
#include "platform/window/accessibility/spoken_names.h"
#include "platform/window/accessibility/spoken_text.h"
#include "platform/window/controls/hosted_text.h"
#include "platform/window/core/host_widget.h"

#include <QCoreApplication>
#include <QPointer>

#include <map>

using Role = QAccessible::Role;

namespace {

struct CSpokenKind {
    const char *className;
    Role role, itemRole;
};
constexpr CSpokenKind kKinds[] = {
    {"Dialog", Role::Dialog, Role::MenuItem},         {"Button", Role::Button, Role::NoRole},
    {"Static", Role::StaticText, Role::NoRole},       {"Edit", Role::EditableText, Role::NoRole},
    {"ListBox", Role::List, Role::ListItem},          {"ComboBox", Role::ComboBox, Role::ListItem},
    {"SpinButton", Role::SpinBox, Role::NoRole},      {"ScrollBar", Role::ScrollBar, Role::NoRole},
    {"Progress", Role::ProgressBar, Role::NoRole},    {"TreeView", Role::Tree, Role::TreeItem},
    {"TabControl", Role::PageTabList, Role::PageTab}, {"ToolTip", Role::ToolTip, Role::NoRole},
    {"Menu", Role::PopupMenu, Role::MenuItem},        {"ControlBar", Role::ToolBar, Role::Button},
    {"StatusBar", Role::StatusBar, Role::NoRole},
};
constexpr CSpokenKind kOtherTop{"", Role::Window, Role::MenuItem}, kOtherList{"", Role::List, Role::ListItem},
    kOther{"", Role::Pane, Role::NoRole};

// By the low bits of their styles.
constexpr Role kButtonRoles[] = {Role::Button,      Role::Button,   Role::CheckBox, Role::CheckBox,
                                 Role::RadioButton, Role::Grouping, Role::Button};
constexpr Role kStaticRoles[] = {Role::StaticText, Role::StaticText, Role::StaticText, Role::StaticText, Role::Graphic,
                                 Role::Separator,  Role::Separator,  Role::Separator,  Role::Graphic};

// The class name decides, whatever its case. For an unknown class, an object that offers spoken
// items makes it a list; failing that, a window with a parent is a pane and one without is a top
// window.
const CSpokenKind &FindKind(const CNode &node) {
    for (const CSpokenKind &kind : kKinds)
        if (node.className.CompareNoCase(kind.className) == 0)
            return kind;
    return dynamic_cast<const CSpokenItems *>(node.object) ? kOtherList : node.parent ? kOther : kOtherTop;
}

// A type beyond the table becomes a pane instead of reading past the end: the button table has
// seven entries, so type 7 already falls outside.
template <std::size_t Count> Role FindByStyle(const Role (&roles)[Count], DWORD type) {
    return type < Count ? roles[type] : Role::Pane;
}

Role FindRole(const CNode &node) {
    const Role role = FindKind(node).role;
    // Buttons and statics are told apart further by their style bits. A dialog placed inside
    // another window is a mere pane, so that it isn't announced as a dialog of its own.
    return role == Role::Button                  ? FindByStyle(kButtonRoles, node.style & BS_TYPEMASK)
           : role == Role::StaticText            ? FindByStyle(kStaticRoles, node.style & SS_TYPEMASK)
           : role == Role::Dialog && node.parent ? Role::Pane
                                                 : role;
}

bool HasText(const CNode &node) {
    const Role role = FindRole(node);
    return role == Role::EditableText || role == Role::ComboBox;
}

// Windows in sight inside another, and the menus that it has opened.
std::vector<HWND> ListInside(const CNode &node) {
    std::vector<HWND> inside;
    for (const auto &child : node.children)
        if (child->visible)
            inside.push_back(child->handle);
    // An open menu is a top-level window and not among the children, so it is found by its owner.
    // CSpokenWindow::parent goes the same way back, and the two must stay in step.
    for (HWND window : GetTopLevelWindows())
        if (const auto top = FindNode(window);
            top->owner == node.handle && top->visible && FindRole(*top) == Role::PopupMenu)
            inside.push_back(window);
    return inside;
}

class CSpoken : public QAccessibleInterface {
public:
    explicit CSpoken(HWND window) : m_window(window) {}

    bool isValid() const override { return FindNode(m_window) != nullptr; }
    QObject *object() const override { return nullptr; }
    QWindow *window() const override {
        const auto node = FindNode(m_window);
        // A child window is shown through the host widget of its topmost window, so that is where
        // the native window comes from; null while there is no host.
        const CHostWidget *host = node ? node->GetTop().host : nullptr;
        return host ? host->windowHandle() : nullptr;
    }
    void setText(QAccessible::Text, const QString &) override {}

protected:
    const HWND m_window;
};

// One item of a window, known by its index alone. Its text, place and state are read anew when
// asked for, so the index speaks for whatever item stands there now.
class CSpokenItemOf : public CSpoken {
public:
    CSpokenItemOf(HWND window, int index) : CSpoken(window), m_index(index) {}
    int GetIndex() const { return m_index; }

    // The window is tested first because Find dereferences its node. The index is tested on each
    // call since items may have been removed: with three left, 2 is valid and 3 is not.
    bool isValid() const override { return CSpoken::isValid() && m_index < Find()->GetSpokenCount(); }
    QAccessibleInterface *parent() const override { return GetSpoken(m_window); }
    QAccessibleInterface *child(int) const override { return nullptr; }
    QAccessibleInterface *childAt(int, int) const override { return nullptr; }
    int childCount() const override { return 0; }
    int indexOfChild(const QAccessibleInterface *) const override { return -1; }

    QString text(QAccessible::Text kind) const override {
        // The flag tells ToSpoken whether the text can hold a mnemonic; it is set for menu items
        // and page tabs and left off for the rest, list items among them.
        const bool hasMnemonic = role() == Role::MenuItem || role() == Role::PageTab;
        return kind == QAccessible::Name ? ToSpoken(Read().text, hasMnemonic) : QString();
    }
    QRect rect() const override {
        const auto node = FindNode(m_window);
        // Item rectangles count from the client area, so both offsets are added: an item at (5,
        // 10) in a client area at (2, 20) of a window at (100, 100) on screen lies at (107, 130).
        return node ? ToQt(Read().rect + node->GetOriginOnScreen() + node->GetClientInWindow().TopLeft()) : QRect();
    }
    Role role() const override {
        const auto node = FindNode(m_window);
        const Role role = node ? FindKind(*node).itemRole : Role::NoRole;
        const bool mayDivide = role == Role::MenuItem || role == Role::Button;
        // A menu item or bar button without text is told as a separator. A failed read gives an
        // empty text too, and so ends here as well.
        return mayDivide && Read().text.IsEmpty() ? Role::Separator : role;
    }
    QAccessible::State state() const override;

private:
    // The window must still exist; callers go through isValid first.
    std::shared_ptr<const CSpokenItems> Find() const { return FindSpokenItems(*FindNode(m_window)); }
    CSpokenItem Read() const;

    const int m_index;
};

// The program reads it from where it keeps it, which may fail.
CSpokenItem CSpokenItemOf::Read() const {
    try {
        return isValid() ? Find()->GetSpokenItem(m_index) : CSpokenItem();
    } catch (const CException &) {
        // An exception must not travel up into Qt, so a failed read passes for an empty item.
        return {};
    }
}

QAccessible::State CSpokenItemOf::state() const {
    QAccessible::State state;
    if (!isValid())
        return state;
    // A menu's current item counts as focused even when the menu's window doesn't have the
    // keyboard focus.
    const bool isInUse = GetFocusWindow() == m_window || role() == Role::MenuItem;
    const CSpokenItem item = Read();
    state.selectable = state.focusable = true;
    // An empty rectangle is how an item says that it isn't in sight, for instance when scrolled
    // away or unread.
    state.invisible = item.rect.IsRectEmpty();
    state.selected = item.selected;
    state.focused = isInUse && Find()->GetSpokenCurrent() == m_index;
    state.disabled = item.disabled;
    // An item tells just whether it is checked, so an unchecked one isn't reported as checkable
    // either.
    state.checkable = state.checked = item.checked;
    state.expandable = item.canOpen;
    state.expanded = item.open;
    state.collapsed = state.expandable && !state.expanded;
    return state;
}

class CSpokenWindow : public CSpoken {
public:
    explicit CSpokenWindow(HWND window, QObject *object = nullptr)
        : CSpoken(window), m_object(object), m_text(window) {}

    QObject *object() const override { return m_object; }
    QAccessibleInterface *parent() const override;
    QAccessibleInterface *child(int index) const override;
    QAccessibleInterface *childAt(int x, int y) const override;
    int childCount() const override;
    int indexOfChild(const QAccessibleInterface *child) const override;
    QList<QPair<QAccessibleInterface *, QAccessible::Relation>> relations(QAccessible::Relation match) const override;

    QString text(QAccessible::Text kind) const override;
    QRect rect() const override;
    Role role() const override;
    QAccessible::State state() const override;
    void *interface_cast(QAccessible::InterfaceType type) override;

private:
    // Turns null by itself when the Qt object is destroyed, so object() can't return a dangling
    // pointer.
    QPointer<QObject> m_object; // of the toolkit, which tells by it what is typed
    CSpokenText m_text;
};

QAccessibleInterface *CSpokenWindow::parent() const {
    const auto node = FindNode(m_window);
    // A child window answers with its parent and a popup menu with its owner. The other top-level
    // windows hang below the application's own interface, which is the root of the tree.
    if (node && node->parent)
        return GetSpoken(node->parent->handle);
    if (node && role() == Role::PopupMenu)
        return GetSpoken(node->owner);
    return QAccessible::queryAccessibleInterface(qApp);
}

int CSpokenWindow::childCount() const {
    const auto node = FindNode(m_window);
    return node ? FindSpokenItems(*node)->GetSpokenCount() + int(ListInside(*node).size()) : 0;
}

QAccessibleInterface *CSpokenWindow::child(int index) const {
    const auto node = FindNode(m_window);
    if (!node || index < 0)
        return nullptr;
    // With three items and two windows inside, 0 to 2 are the items, 3 and 4 the windows, and 5
    // gives null.
    const int items = FindSpokenItems(*node)->GetSpokenCount();
    if (index < items)
        return GetSpoken(m_window, index);
    const std::vector<HWND> inside = ListInside(*node);
    return index - items < int(inside.size()) ? GetSpoken(inside[index - items]) : nullptr;
}

int CSpokenWindow::indexOfChild(const QAccessibleInterface *child) const {
    if (const auto *item = dynamic_cast<const CSpokenItemOf *>(child))
        return item->GetIndex();
    const auto node = FindNode(m_window);
    const auto *window = dynamic_cast<const CSpokenWindow *>(child);
    if (!node || !window)
        return -1;
    const std::vector<HWND> inside = ListInside(*node);
    const auto found = std::ranges::find(inside, window->m_window);
    // The reverse of child(): the second window inside, after three items, has index 4. Hidden
    // windows aren't in the list and give -1.
    return found == inside.end() ? -1 : FindSpokenItems(*node)->GetSpokenCount() + int(found - inside.begin());
}

QAccessibleInterface *CSpokenWindow::childAt(int x, int y) const {
    // The first child that contains the point wins, so an item is preferred to a window lying over
    // it. The coordinates are on screen, as rect() gives them.
    for (int i = 0, count = childCount(); i < count; ++i)
        if (QAccessibleInterface *inside = child(i); inside->rect().contains(x, y))
            return inside;
    return nullptr;
}

QList<QPair<QAccessibleInterface *, QAccessible::Relation>>
CSpokenWindow::relations(QAccessible::Relation match) const {
    QList<QPair<QAccessibleInterface *, QAccessible::Relation>> found;
    const auto node = FindNode(m_window);
    // Drops a missing partner and the relations that weren't asked for; match is a mask and may
    // name several at once.
    const auto add = [&](const CNode *other, QAccessible::Relation relation) {
        if (other && (match & relation))
            found.append({GetSpoken(other->handle), relation});
    };
    if (node) {
        add(FindLabel(*node), QAccessible::Label);
        add(FindLabelled(*node), QAccessible::Labelled);
    }
    return found;
}

QString CSpokenWindow::text(QAccessible::Text kind) const {
    const auto node = FindNode(m_window);
    if (!node)
        return {};
    switch (kind) {
    case QAccessible::Name:
        return GetSpokenName(*node);
    case QAccessible::Description: {
        const QString hint = GetSpokenHint(*node);
        // A hint that equals the name is left out, or the same words would be read twice.
        return hint == GetSpokenName(*node) ? QString() : hint;
    }
    case QAccessible::Value:
        return HasText(*node) ? m_text.GetText() : QString();
    default:
        return {};
    }
}

QRect CSpokenWindow::rect() const {
    const auto node = FindNode(m_window);
    // The size comes from the node and the place from its origin on screen, as node->rect alone
    // isn't in screen coordinates.
    return node ? ToQt(CRect(node->GetOriginOnScreen(), node->rect.Size())) : QRect();
}

Role CSpokenWindow::role() const {
    const auto node = FindNode(m_window);
    return node ? FindRole(*node) : Role::NoRole;
}

QAccessible::State CSpokenWindow::state() const {
    QAccessible::State state;
    const auto node = FindNode(m_window);
    if (!node)
        return state;
    const Role kind = FindRole(*node);
    const DWORD style = node->style;
    state.invisible = !node->IsShown();
    state.disabled = !node->IsUsable();
    state.focused = GetFocusWindow() == m_window;
    // A radio button counts as focusable without WS_TABSTOP, because usually just one of a group
    // has that style.
    state.focusable = state.focused || (style & WS_TABSTOP) || kind == Role::RadioButton;
    state.active = GetActiveTop() == m_window;
    const auto owner = FindNode(node->owner);
    // A disabled owner is taken as the sign that this window is modal.
    state.modal = owner && !owner->enabled;

    // Other kinds aren't asked and get -1, which makes them uncheckable. For the rest 0 is off, 1
    // is on and 2 is undecided.
    const LRESULT check = kind == Role::CheckBox || kind == Role::RadioButton ? SendMessage(m_window, BM_GETCHECK) : -1;
    state.checkable = check >= 0;
    state.checked = check == 1;
    state.checkStateMixed = check == 2;
    state.defaultButton = kind == Role::Button && (style & BS_TYPEMASK) == BS_DEFPUSHBUTTON;

    // The ES_ bits mean something else in other classes' styles, so they are looked at for edit
    // boxes only.
    const bool isEdit = kind == Role::EditableText;
    state.readOnly = isEdit && (style & ES_READONLY);
    state.editable = isEdit && !state.readOnly;
    state.multiLine = isEdit && (style & ES_MULTILINE);
    state.passwordEdit = isEdit && (style & ES_PASSWORD);
    state.selectableText = isEdit;

    state.expandable = kind == Role::ComboBox;
    // The message goes to combo boxes alone, thanks to the short circuit.
    state.expanded = state.expandable && SendMessage(m_window, CB_GETDROPPEDSTATE);
    state.collapsed = state.expandable && !state.expanded;
    return state;
}

void *CSpokenWindow::interface_cast(QAccessible::InterfaceType type) {
    const auto node = FindNode(m_window);
    // The cast comes before the change to void*, since Qt will read the address as that very base
    // class. The text part stays a member of this interface and lives no longer than it does.
    return node && type == QAccessible::TextInterface && HasText(*node)
               ? static_cast<QAccessibleTextInterface *>(&m_text)
               : nullptr;
}

// --- The interfaces that the toolkit holds

QObject *FindToolkitObject(const CNode &node) {
    const CHostedText *text = node.behaviour->GetHostedText();
    // The host widget comes before the text control. Null sends GetSpoken to its own registration
    // instead of Qt's lookup by object.
    return node.host ? node.host : text ? text->GetWidget() : nullptr;
}

// Keyed by window value and item number, with kWholeWindow for the window itself. Being a local
// static, it is built on first use.
std::map<std::pair<std::uintptr_t, int>, QAccessible::Id> &GivenIds() {
    static std::map<std::pair<std::uintptr_t, int>, QAccessible::Id> ids;
    return ids;
}

// The toolkit asks for those of its own objects.
QAccessibleInterface *MakeSpoken(const QString &, QObject *object) {
    // A host widget knows its window; for other objects FindTextHost tells whether they are the
    // typing part of one. Null means that the object isn't ours, and Qt goes on looking elsewhere.
    if (const auto *host = dynamic_cast<const CHostWidget *>(object))
        return new CSpokenWindow(host->GetWindow(), object);
    const HWND edit = FindTextHost(*object);
    return edit ? new CSpokenWindow(edit, object) : nullptr;
}

} // namespace

void StartSpeaking() { QAccessible::installFactory(&MakeSpoken); }

QAccessibleInterface *GetSpoken(HWND window, int item) {
    const auto node = FindNode(window);
    if (!node)
        return nullptr;
    // Qt keeps one interface per object and drops it along with the object, so these get no entry
    // in GivenIds.
    if (QObject *object = item == kWholeWindow ? FindToolkitObject(*node) : nullptr)
        return QAccessible::queryAccessibleInterface(object);
    // A new entry starts at 0, which means not registered yet. Through the reference the id is
    // stored in the map, so the next call finds the same interface instead of making a second one.
    QAccessible::Id &id = GivenIds()[{window.value, item}];
    if (!id)
        id = QAccessible::registerAccessibleInterface(
            item == kWholeWindow ? static_cast<QAccessibleInterface *>(new CSpokenWindow(window))
                                 : new CSpokenItemOf(window, item));
    return QAccessible::accessibleInterface(id);
}

void ForgetSpoken(HWND window) {
    auto &ids = GivenIds();
    // Pairs sort by window and then by item, and -1 is the lowest item. For window 7 the range
    // runs from (7, -1) up to, but not including, (8, -1), which takes in the window and its
    // items.
    const auto first = ids.lower_bound({window.value, kWholeWindow}),
               last = ids.lower_bound({window.value + 1, kWholeWindow});
    for (auto given = first; given != last; ++given) // one of its functions may be running
        QMetaObject::invokeMethod(
            qApp, [id = given->second] { QAccessible::deleteAccessibleInterface(id); }, Qt::QueuedConnection);
    ids.erase(first, last);
}
