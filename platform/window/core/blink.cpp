/*
 * Lights up a window for a moment by laying a translucent child widget over it. BeepAndBlink picks
 * the place, and Blink removes the former light before it makes the next, so there is at most one.
 */
#include "platform/window/core/blink.h"

#include "platform/window/core/host_widget.h"

#include <QApplication>
#include <QPainter>
#include <QPointer>
#include <QTimer>

namespace {

// Milliseconds, and an alpha out of 255: 110 lets a little more than half of what lies below show
// through.
constexpr int kDuration = 200, kStrength = 110;

class CBlink : public QWidget {
public:
    CBlink(QWidget *host, const QRect &place) : QWidget(host) {
        setAttribute(Qt::WA_TransparentForMouseEvents);
        setGeometry(place);
        show();
        // Only hides it; the next Blink or the end of the host deletes it. The timer is bound to
        // this object and does not fire once it is gone.
        QTimer::singleShot(kDuration, this, &QWidget::hide);
    }

protected:
    void paintEvent(QPaintEvent *) override {
        QColor colour = palette().color(QPalette::Highlight);
        colour.setAlpha(kStrength);
        QPainter(this).fillRect(rect(), colour);
    }
};

void Blink(QWidget *host, const QRect &place) {
    // The host deletes its children, and QPointer then turns null, so the delete below cannot hit
    // a widget that is already gone.
    static QPointer<CBlink> last;
    delete last;
    last = new CBlink(host, place);
}

} // namespace

void BlinkWindow(HWND window) {
    if (const auto node = FindNode(window); node && node->IsShown() && node->GetTop().host)
        Blink(node->GetTop().host, ToQt(CRect(node->GetOriginOnSurface(), node->rect.Size())));
}

void BeepAndBlink() {
    QApplication::beep();
    if (QWidget *menu = QApplication::activePopupWidget()) // it has the keys, not the focus
        Blink(menu, menu->rect());
    else
        BlinkWindow(GetFocusWindow() ? GetFocusWindow() : GetActiveTop());
}
