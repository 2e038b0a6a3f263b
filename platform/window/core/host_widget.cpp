/*
 * Shows a top-level window of the layer as a Qt widget, backed by a pixel surface that the widget
 * shares with its node. Drawing ends up in that surface, MarkDirty collects the regions that
 * changed, and ShowDirtyPixels asks Qt for a repaint, in which paintEvent copies the surface to
 * the screen. In the other direction, moves, size changes and close requests are queued as host
 * events instead of being handled inside Qt's event. After Retire the widget has no window any
 * more and leaves its events to QWidget.
 */
#include "platform/window/core/host_widget.h"

#include "platform/data/base/code_page.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/drawing/dc_target.h"

#include <QPaintEvent>
#include <QPainter>
#include <QWindow>

#include <QScreen>
#include <cmath>

// Only dialogs and tools are kept above their owners.
static Qt::WindowFlags GetWindowFlags(const CNode &node) {
    const DWORD style = node.style, exStyle = node.exStyle;
    // WS_CAPTION consists of two bits, one of them WS_BORDER, so a plain test for non-zero would
    // take a window with just a border for a titled one.
    const bool titled = (style & WS_CAPTION) == WS_CAPTION;
    Qt::WindowFlags flags = exStyle & WS_EX_TOOLWINDOW ? Qt::Tool : node.owner ? Qt::Dialog : Qt::Window;
    if (!titled)
        flags |= Qt::FramelessWindowHint;
    else {
        // CustomizeWindowHint switches off Qt's default title bar buttons, so each one wanted has
        // to be named.
        flags |= Qt::CustomizeWindowHint | Qt::WindowTitleHint;
        if (style & WS_SYSMENU)
            flags |= Qt::WindowSystemMenuHint | Qt::WindowCloseButtonHint;
        if (style & WS_MINIMIZEBOX)
            flags |= Qt::WindowMinimizeButtonHint;
        if (style & WS_MAXIMIZEBOX)
            flags |= Qt::WindowMaximizeButtonHint;
    }
    if (exStyle & WS_EX_TOPMOST)
        flags |= Qt::WindowStaysOnTopHint;
    return flags;
}

QImage CSurface::GetImage() {
    // The image uses the surface's memory without copying it, so the surface must outlive it. With
    // a ratio of 1.5, 300 pixels across are drawn 200 units wide.
    QImage image(reinterpret_cast<uchar *>(pixels.data()), width, height, width * int(sizeof(DWORD)),
                 QImage::Format_RGB32);
    image.setDevicePixelRatio(ratio);
    return image;
}

CHostWidget::CHostWidget(CNode &node, bool popup)
    : QWidget(nullptr, popup ? Qt::Popup | Qt::FramelessWindowHint : GetWindowFlags(node)), m_window(node.handle) {
    setAttribute(Qt::WA_OpaquePaintEvent);
    setAttribute(Qt::WA_NoSystemBackground);
    setAttribute(Qt::WA_QuitOnClose, false);
    setFocusPolicy(Qt::StrongFocus);
    setMouseTracking(true);
    setWindowTitle(TextToUnicode(node.text));
    // The geometry must be set before ApplyStyle, which may freeze the size the widget has at that
    // moment.
    setGeometry(ToQt(node.rect));
    node.host = this;
    ApplyStyle(node);
    ResizeSurface();
    if (const auto owner = FindNode(node.owner)) {
        // windowHandle() is null until winId() has created the native window, so both are created
        // first.
        winId();
        owner->host->winId();
        windowHandle()->setTransientParent(owner->host->windowHandle());
    }
}

void CHostWidget::ApplyStyle(const CNode &node) {
    if (IsPopup())
        return;
    // Done even when the flags turn out equal, because WS_THICKFRAME has no flag of its own in
    // GetWindowFlags.
    SetFixed(!(node.style & (WS_THICKFRAME | WS_MAXIMIZEBOX)));
    const Qt::WindowFlags flags = GetWindowFlags(node);
    if (flags == windowFlags())
        return;
    const bool wasVisible = isVisible();
    setWindowFlags(flags); // hides it
    if (wasVisible)
        show();
}

void CHostWidget::SetFixed(bool fixed) {
    m_fixedSize = fixed;
    if (fixed)
        setFixedSize(size());
    else
        SetLimits({}, {QWIDGETSIZE_MAX, QWIDGETSIZE_MAX});
}

void CHostWidget::SetIcon(HICON icon) { setWindowIcon(QPixmap::fromImage(GetIconImage(icon))); }

void CHostWidget::Place(const CRect &rect) {
    // Qt keeps setGeometry within the size limits, so the fixed size has to move to the new one
    // first.
    if (m_fixedSize)
        setFixedSize(ToQt(rect.Size()));
    if (GetPlace() != rect)
        setGeometry(ToQt(rect));
}

CRect CHostWidget::GetPlace() const { return FromQt(geometry()); }

void CHostWidget::SetLimits(CSize least, CSize most) {
    setMinimumSize(ToQt(least));
    setMaximumSize(ToQt(most));
}

void CHostWidget::Show(int show, bool activate) {
    setAttribute(Qt::WA_ShowWithoutActivating, !activate);
    if (show == SW_SHOWMAXIMIZED)
        showMaximized();
    else if (show == SW_SHOWMINIMIZED)
        showMinimized();
    else if (show == SW_RESTORE || show == SW_SHOWNORMAL)
        showNormal();
    else
        QWidget::show();
}

int CHostWidget::GetShowState() const {
    return isMinimized() ? SW_SHOWMINIMIZED : isMaximized() ? SW_SHOWMAXIMIZED : SW_RESTORE;
}

static int DeviceSize(int size, double ratio) { return int(std::ceil(size * ratio)); }

bool CHostWidget::ResizeSurface() {
    const auto node = FindNode(m_window);
    const double ratio = devicePixelRatioF();
    const int width = DeviceSize(node->rect.Width(), ratio), height = DeviceSize(node->rect.Height(), ratio);
    if (m_surface && m_surface->width == width && m_surface->height == height && m_surface->ratio == ratio)
        return false;
    const auto surface = std::make_shared<CSurface>();
    surface->width = width;
    surface->height = height;
    surface->ratio = ratio;
    surface->pixels.assign(std::size_t(width) * height, 0xFFF0F0F0);
    // Pixels drawn for another ratio have the wrong scale and are dropped; the result then says
    // that everything must be drawn again.
    const bool keepsPixels = m_surface && m_surface->ratio == ratio;
    if (keepsPixels) {
        const int rows = std::min(height, m_surface->height), columns = std::min(width, m_surface->width);
        // Goes row by row, because a new width changes where each row starts.
        for (int y = 0; y < rows; ++y)
            std::copy_n(m_surface->pixels.begin() + std::size_t(y) * m_surface->width, columns,
                        surface->pixels.begin() + std::size_t(y) * width);
    }
    m_surface = node->surface = surface;
    return !keepsPixels;
}

void CHostWidget::MarkDirty(const QRegion &region) {
    constexpr int kMostRects = 64;
    m_dirty += region;
    // Past 64 rectangles one bounding rectangle is simpler to handle, at the price of repainting
    // some unchanged pixels.
    if (m_dirty.rectCount() > kMostRects)
        m_dirty = m_dirty.boundingRect();
}

void CHostWidget::ShowDirtyPixels() {
    if (!m_dirty.isEmpty())
        update(std::exchange(m_dirty, {}));
}

void CHostWidget::Retire() {
    // Cleared first, so that events caused by hiding are no longer queued for the lost window.
    m_window = {};
    hide();
    deleteLater(); // one of its events may be on the stack
}

void CHostWidget::paintEvent(QPaintEvent *) {
    QPainter(this).drawImage(QPoint(), m_surface->GetImage());
    if (std::exchange(m_isNewOnScreen, false))
        QMetaObject::invokeMethod(this, &CHostWidget::KeepTitleInSight, Qt::QueuedConnection);
}

// The program places the inside of a window. How much the window manager puts around it is known only once it shows.
void CHostWidget::KeepTitleInSight() {
    // With the work area starting at 0 and the frame at -20, 20 units of the title are out of
    // sight and the window moves down by 20.
    const int hidden = screen()->availableGeometry().top() - frameGeometry().top();
    if (hidden > 0 && isVisible() && !IsPopup() && GetShowState() == SW_RESTORE)
        setGeometry(geometry().translated(0, hidden));
}

bool CHostWidget::event(QEvent *event) {
    if (!m_window)
        return QWidget::event(event);
    switch (event->type()) {
    case QEvent::Show:
        m_isNewOnScreen = true;
        break;
    case QEvent::WindowStateChange:
        m_isNewOnScreen = true;
        [[fallthrough]];
    case QEvent::Resize:
    case QEvent::Move:
        QueueHostEvent(m_window, EHostEvent::placed);
        break;
    case QEvent::Close:
        // Ignoring the event keeps Qt from hiding the widget; the queued event leaves the decision
        // to the window.
        event->ignore();
        QueueHostEvent(m_window, EHostEvent::closed);
        return true;
    default:
        break;
    }
    return QWidget::event(event);
}
