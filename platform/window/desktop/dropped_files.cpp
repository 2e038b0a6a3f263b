/*
 * Turns drags of files over a window into calls with the program's own form of the path. A filter
 * on the host widget accepts drags with URLs while they enter and move, and reports the local
 * files among them at the drop.
 */
#include "platform/window/desktop/dropped_files.h"

#include "platform/data/base/code_page.h"
#include "platform/window/core/host_widget.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/core/wnd.h"

#include <QDropEvent>
#include <QFile>
#include <QMimeData>
#include <QUrl>

namespace {

class CDropFilter : public QObject {
public:
    CDropFilter(QObject *host, std::function<void(const CString &path)> drop)
        : QObject(host), m_drop(std::move(drop)) {}

    bool eventFilter(QObject *, QEvent *event) override {
        // Enter and move must be accepted too, or Qt would send no drop.
        if (event->type() != QEvent::DragEnter && event->type() != QEvent::DragMove && event->type() != QEvent::Drop)
            return false;
        // Qt's enter and move events derive from QDropEvent, so one cast serves all three types.
        auto &drag = *static_cast<QDropEvent *>(event);
        if (!drag.mimeData()->hasUrls())
            return false;
        drag.setDropAction(Qt::CopyAction); // after a move the other program could delete the file
        drag.accept();
        if (event->type() == QEvent::Drop)
            GuardCallFromQt([&] { Report(drag.mimeData()->urls()); });
        return true;
    }

private:
    // URLs of other places are skipped, so a drop may report nothing.
    void Report(const QList<QUrl> &urls) {
        for (const QUrl &url : urls)
            if (url.isLocalFile())
                m_drop(PathFromDisk(QFile::encodeName(url.toLocalFile()).toStdString()));
    }

    std::function<void(const CString &path)> m_drop;
};

} // namespace

// The window must exist and have its host by now. The host owns the filter and so the callback,
// whose captures must live as long as the host does.
void AcceptDroppedFiles(const CWnd &window, std::function<void(const CString &path)> drop) {
    CHostWidget *host = FindNode(window.m_hWnd)->host;
    host->setAcceptDrops(true);
    host->installEventFilter(new CDropFilter(host, std::move(drop)));
}
