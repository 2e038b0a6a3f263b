/*
 * Tells a screen reader what has changed in the active window, by comparing it with what was told
 * before. TellScreenReader walks the visible windows into a new map, sends the differences, puts
 * the new map in place of the old one and then tells the focus. Events made here go through Tell
 * to the hook or, without one, to Qt. The filter that StartScreenReader installs holds back Qt's
 * own focus events for the layer's widgets.
 */
#include "platform/window/accessibility/screen_reader.h"

#include "platform/window/accessibility/control_items.h"
#include "platform/window/accessibility/spoken_window.h"
#include "platform/window/controls/hosted_text.h"
#include "platform/window/core/host_widget.h"
#include "platform/window/frames/menu_view.h"

#include <bit>
#include <map>

namespace {

struct CPlace {
    HWND window;
    int item = kWholeWindow;
    friend bool operator==(const CPlace &, const CPlace &) = default;
};

struct CTold {
    QString name, value;
    QAccessible::State state;
};

CPlace toldFocus;
QString toldItem;
std::map<HWND, CTold> told; // of the active window and all inside it

// The handler is taken out meanwhile, because updateAccessibility would hand the event to
// FilterToolkit again: a focus event would be dropped, and others would come back here without
// end.
void PassOn(QAccessibleEvent *event) {
    const auto handler = QAccessible::installUpdateHandler(nullptr);
    QAccessible::updateAccessibility(event);
    QAccessible::installUpdateHandler(handler);
}

void Tell(QAccessibleEvent &&event) { ReaderHook() ? ReaderHook()(event) : PassOn(&event); }

// For the toolkit a window is one widget, so it would name the window each time the focus moves inside.
void FilterToolkit(QAccessibleEvent *event) {
    const QObject *object = event->object();
    const bool isOurs = object && (dynamic_cast<const CHostWidget *>(object) || FindTextHost(*object));
    if (event->type() != QAccessible::Focus || !isOurs)
        PassOn(event);
}

CPlace FindFocus() {
    // An open menu goes before the window that has the keyboard focus.
    if (const CMenuView *menu = GetInnermostOpenMenu())
        return {menu->GetWindow(), menu->GetSelected()};
    const auto node = FindNode(GetFocusWindow());
    return node ? CPlace{node->handle, FindSpokenItems(*node)->GetSpokenCurrent()} : CPlace();
}

void TellFocus() {
    // Stored even when the window turns out to have nothing to speak, so that coming back from
    // there counts as a move.
    const CPlace place = FindFocus(), before = std::exchange(toldFocus, place);
    QAccessibleInterface *window = GetSpoken(place.window);
    if (!window)
        return;
    QAccessibleInterface *item = place.item == kWholeWindow ? nullptr : GetSpoken(place.window, place.item);
    const QString name = item ? item->text(QAccessible::Name) : QString(), oldName = std::exchange(toldItem, name);
    if (item && (place != before || name != oldName)) // the reader may remember what stood there before
        Tell({item, QAccessible::NameChanged});
    // If only the text at this place has changed, the change of name above is enough.
    if (place == before)
        return;
    // A combo box is told with its value, and then what else is chosen.
    const bool isWhole = place.window != before.window && window->role() == QAccessible::ComboBox;
    Tell({isWhole || !item ? window : item, QAccessible::Focus});
}

void TellChange(QAccessibleInterface *window, const CTold &before, const CTold &now) {
    if (now.name != before.name)
        Tell({window, QAccessible::NameChanged});
    if (now.value != before.value)
        Tell(QAccessibleValueChangeEvent(window, now.value));
    // Exclusive or leaves the bits that differ, and the event wants just these: if a box gets
    // checked and stays enabled, only the checked bit is set.
    const auto bits = [](const QAccessible::State &state) { return std::bit_cast<quint64>(state); };
    if (const quint64 changed = bits(now.state) ^ bits(before.state))
        Tell(QAccessibleStateChangeEvent(window, std::bit_cast<QAccessible::State>(changed)));
}

void TellChanges(const CNode &node, std::map<HWND, CTold> &now) {
    QAccessibleInterface *window = GetSpoken(node.handle);
    const bool isCombo = window->role() == QAccessible::ComboBox;
    CTold &entry = now[node.handle];
    entry = {window->text(QAccessible::Name), isCombo ? window->text(QAccessible::Value) : QString(), window->state()};
    entry.state.focused = entry.state.focusable = false; // told by the focus
    entry.state.active = false;                          // and this by the toolkit
    // A window seen for the first time is only recorded, since there is nothing to compare it
    // with.
    if (const auto before = told.find(node.handle); before != told.end())
        TellChange(window, before->second, entry);
    // A hidden child is left out with all inside it, and so counts as new when it is shown again.
    for (const auto &child : node.children)
        if (child->visible)
            TellChanges(*child, now);
}

} // namespace

std::function<void(QAccessibleEvent &)> &ReaderHook() {
    static std::function<void(QAccessibleEvent &)> hook;
    return hook;
}

void StartScreenReader() {
    StartSpeaking();
    QAccessible::installUpdateHandler(&FilterToolkit);
}

void TellScreenReader() {
    if (!QAccessible::isActive() && !ReaderHook())
        return;
    std::map<HWND, CTold> now;
    if (const auto top = FindNode(GetActiveTop()))
        TellChanges(*top, now);
    // Only after the walk, which compares with the old map. Windows that are gone drop out here,
    // and without an active window the map becomes empty.
    told = std::move(now);
    TellFocus();
}
