/*
 * Carries text between windows and other programs by clipboard and by drag. DoDragDrop wraps a
 * source's text for Qt and waits for the outcome. For drags that come in, the first Register puts
 * one filter on the application; it finds the window under the pointer, looks up its target in a
 * shared map and calls that target's methods. m_entered remembers the window that the drag is
 * over, so that its target hears of the leave before another one hears of the enter.
 */
#include "platform/window/desktop/text_drag.h"

#include "platform/data/base/code_page.h"
#include "platform/window/controls/edit.h"
#include "platform/window/core/host_widget.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/core/wnd.h"
#include "platform/window/desktop/desktop.h"
#include "platform/window/desktop/shared_text.h"

#include <QApplication>
#include <QDrag>
#include <QDropEvent>
#include <QMimeData>
#include <QUrl>
#include <QWindow>

#include <algorithm>
#include <map>

// --- Data

BOOL COleDataObject::AttachClipboard() {
    // Old text goes first, as nothing replaces it when the clipboard has none.
    m_text.reset();
    if (CString text; GetClipboardText(text))
        m_text = text;
    return IsDataAvailable();
}

BOOL COleDataSource::SetClipboard() const { return SetClipboardText(m_text); }

static Qt::DropActions ToActions(UINT effects) {
    Qt::DropActions actions;
    return actions.setFlag(Qt::CopyAction, effects & DROPEFFECT_COPY)
        .setFlag(Qt::MoveAction, effects & DROPEFFECT_MOVE);
}

static UINT ToEffects(Qt::DropActions actions) {
    return (actions & Qt::CopyAction ? DROPEFFECT_COPY : DROPEFFECT_NONE) |
           (actions & Qt::MoveAction ? DROPEFFECT_MOVE : DROPEFFECT_NONE);
}

// Returns when the drag has ended. The result is cut down to the effects that the caller offered.
DROPEFFECT COleDataSource::DoDragDrop(const CWnd &from, UINT effects) const {
    const auto node = FindNode(from.m_hWnd);
    if (!node)
        return DROPEFFECT_NONE;
    auto *data = new QMimeData;
    data->setText(ShareText(m_text));
    auto *drag = new QDrag(node->GetTop().host); // which Qt deletes
    drag->setMimeData(data);
    return DROPEFFECT(ToEffects(drag->exec(ToActions(effects))) & effects);
}

// --- Targets

namespace {

// One target at most for each window; the map does not own them.
std::map<HWND, COleDropTarget *> &GetTargets() {
    static auto &targets = *new std::map<HWND, COleDropTarget *>; // windows may outlive everything else
    return targets;
}

// Takes drags of text at Qt's native windows, and hands them to the target under the pointer.
class CDragFilter : public QObject {
public:
    using QObject::QObject;

    bool eventFilter(QObject *object, QEvent *event) override {
        const QEvent::Type type = event->type();
        // The four drag events have consecutive numbers, 60 to 63, with DragLeave at 62. An
        // application's filter sees them at the native window and again at the widgets, so only
        // the first are taken.
        if (!object->isWindowType() || type < QEvent::DragEnter || type > QEvent::Drop)
            return false;
        // A leave event is no QDropEvent and must be dealt with before the cast below.
        if (type == QEvent::DragLeave) {
            GuardCallFromQt([this] { Leave(); });
            return false;
        }
        auto &drag = *static_cast<QDropEvent *>(event);
        const CNode *top = FindTop(object);
        if (!top || std::ranges::any_of(drag.mimeData()->urls(), &QUrl::isLocalFile))
            return false; // files go to the top-level window

        DROPEFFECT effect = DROPEFFECT_NONE;
        GuardCallFromQt([&] { effect = Pass(*top, drag); });
        drag.setDropAction(Qt::DropAction(ToActions(effect).toInt()));
        // A drag that is refused as it enters is never heard of again.
        drag.setAccepted(effect != DROPEFFECT_NONE || type == QEvent::DragEnter);
        return true;
    }

private:
    static const CNode *FindTop(const QObject *window) {
        for (HWND top : GetTopLevelWindows())
            if (const auto node = FindNode(top); node && node->host && node->host->windowHandle() == window)
                return node.get();
        return nullptr;
    }

    // The map may still hold a window that was destroyed without Revoke.
    static COleDropTarget *FindTarget(HWND window) {
        const auto found = GetTargets().find(window);
        return found != GetTargets().end() && IsWindow(window) ? found->second : nullptr;
    }

    // Text that cannot be held whole is not taken: a move would lose the rest.
    static COleDataObject ReadData(const QMimeData &dragged, const CWnd &target) {
        COleDataObject data;
        // A path field takes text even when TakeSharedText returns FALSE, as TextFromShown works
        // on the full Unicode lines; elsewhere the data then stays empty.
        const bool isPath = dynamic_cast<const CEdit *>(&target) && target.GetStyle() & ES_PATH;
        if (CString text; dragged.hasText() && (TakeSharedText(dragged.text(), text) || isPath))
            data.m_text = isPath ? TextFromShown(TakeSharedLines(dragged.text())) : text;
        return data;
    }

    void Leave() {
        // Cleared before the call, so that coming back here meanwhile brings no second leave.
        const HWND window = std::exchange(m_entered, {});
        if (COleDropTarget *target = FindTarget(window))
            target->OnDragLeave(CWnd::FromHandle(window));
    }

    DROPEFFECT Pass(const CNode &top, const QDropEvent &drag) {
        // From the window's corner to the screen: a window at (100, 50) and a pointer at (20, 10)
        // in it give (120, 60).
        CPoint at = top.rect.TopLeft() + FromQt(drag.position().toPoint());
        // A disabled window, such as one behind a modal dialog, takes no drags.
        const HWND under = top.enabled ? WindowFromPoint(at) : HWND();
        const bool enters = under != m_entered;
        if (enters)
            Leave();
        COleDropTarget *target = FindTarget(under);
        if (!target)
            return DROPEFFECT_NONE;

        // Set only when there is a target, so each leave follows an enter.
        m_entered = under;
        CWnd *window = CWnd::FromHandle(under);
        window->ScreenToClient(&at);
        const COleDataObject data = ReadData(*drag.mimeData(), *window);
        const UINT keys = (drag.modifiers() & Qt::ShiftModifier ? UINT(MK_SHIFT) : 0) |
                          (drag.modifiers() & Qt::ControlModifier ? UINT(MK_CONTROL) : 0);
        const UINT allowed = ToEffects(drag.possibleActions());
        DROPEFFECT effect =
            enters ? target->OnDragEnter(window, &data, keys, at) : target->OnDragOver(window, &data, keys, at);
        // If the target wants a move but the source offers only a copy, the two share no bit and
        // the effect becomes a copy; if nothing is offered, it becomes none.
        if (effect != DROPEFFECT_NONE && !(effect & allowed))
            effect = DROPEFFECT(allowed); // the other one, if any
        if (drag.type() != QEvent::Drop)
            return effect;
        // A refused drop ends as a leave, so the target still hears that the drag is over.
        if (effect == DROPEFFECT_NONE)
            return Leave(), effect;
        // A drop takes the place of the leave, and the drag must count as over before the target
        // runs its own code.
        m_entered = {};
        return target->OnDropEx(window, &data, effect, allowed, at);
    }

    HWND m_entered;
};

} // namespace

BOOL COleDropTarget::Register(CWnd *window) {
    // The static makes this happen once, however many targets register; the application owns the
    // filter.
    [[maybe_unused]] static const bool isFiltering = (qApp->installEventFilter(new CDragFilter(qApp)), true);
    // An object serves one window at a time. Giving up the old one first also lets it register the
    // same window again.
    Revoke();
    // emplace does not replace: a window that has another target keeps it, and this object stays
    // unregistered.
    if (!IsWindow(window->m_hWnd) || !GetTargets().emplace(window->m_hWnd, this).second)
        return FALSE;
    m_window = window->m_hWnd;
    return TRUE;
}

// The handle is emptied as it is used, so a second call finds nothing to erase.
void COleDropTarget::Revoke() { GetTargets().erase(std::exchange(m_window, {})); }
