#include "platform/window/desktop/session_end.h"

#include "platform/data/base/scopes.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/core/window_tree.h"

#include <QApplication>
#include <QDialog>
#include <QEvent>
#include <QSessionManager>

#include <algorithm>

namespace {

// They would let nobody answer a question of the program's, and its loops not end.
void CancelQtDialogs() {
    while (auto *dialog = qobject_cast<QDialog *>(QApplication::activeModalWidget()))
        dialog->reject();
}

class CSessionEnd : public QObject {
public:
    using QObject::QObject;

    void Ask(QSessionManager &session) {
        m_hasAgreed = false;
        if (!session.allowsInteraction()) // what is not saved can't be asked about
            return;
        const CAtScopeEnd answered([&] { session.release(); });
        CancelQtDialogs();
        const std::vector<HWND> windows = GetTopLevelWindows();
        m_hasAgreed = std::all_of(windows.begin(), windows.end(), [](HWND window) {
            return !IsWindow(window) || SendMessage(window, WM_QUERYENDSESSION);
        });
        if (!m_hasAgreed)
            session.cancel();
    }

    // The end itself arrives as an event that would close the windows, which would ask again.
    bool eventFilter(QObject *, QEvent *event) override {
        if (event->type() != QEvent::Quit || !m_hasAgreed)
            return false;
        CancelQtDialogs();
        for (HWND window : std::vector(GetTopLevelWindows()))
            PostMessage(window, WM_ENDSESSION);
        return true;
    }

private:
    bool m_hasAgreed = false;
};

} // namespace

void WatchSessionEnd() {
    auto *end = new CSessionEnd(qApp);
    qApp->installEventFilter(end);
    const auto ask = [end](QSessionManager &session) { GuardCallFromQt([&] { end->Ask(session); }); };
    QObject::connect(qApp, &QGuiApplication::commitDataRequest, end, ask, Qt::DirectConnection);
}
