/*
 * Ties a context to what it draws on and keeps the painter in step with the context's state. A
 * device or a selected bitmap becomes a target with a size and a visible region; BeginDrawing
 * opens a painter on it, and PlacePainter gives that painter its clip and scale. Changes of map
 * mode, extents or clip go through PlacePainter again, while pens, brushes, fonts and colours just
 * wait in m_state until something is drawn. Without a target the clip is empty and the size is the
 * screen's.
 */
#include "platform/window/core/convert.h"
#include "platform/window/desktop/system_metrics.h"
#include "platform/window/drawing/dc_target.h"
#include "platform/window/drawing/whole_pixels.h"

#include <QGuiApplication>
#include <QPainter>

#include <cmath>

const CRuntimeClass CDC::kClass{"CDC", &CObject::kClass};

CDC::CDC() = default;

CDC::CDC(QPaintDevice *device, CSize dotsPerInch) : m_dotsPerInch(dotsPerInch) {
    auto target = std::make_unique<CTarget>();
    const double ratio = device->devicePixelRatioF();
    target->size = CSize(int(std::lround(device->width() / ratio)), int(std::lround(device->height() / ratio)));
    target->visible = QRect(QPoint(), ToQt(target->size));
    if (device->devType() == QInternal::Image) {
        target->image = ShareImage(*static_cast<QImage *>(device));
        // The painter must work on the target's own image, which stays at the same address when
        // the target's pointer is moved.
        device = &target->image;
    }
    BeginDrawing(std::move(target), device);
}

CDC::~CDC() { EndDrawing(); }

void CDC::BeginDrawing(std::unique_ptr<CTarget> target, QPaintDevice *device) {
    EndDrawing();
    m_target = std::move(target);
    m_painter = std::make_unique<QPainter>(device);
    PlacePainter();
}

void CDC::EndDrawing() {
    // The painter goes first, because a QPainter must end before the device it paints on is
    // destroyed.
    m_painter.reset();
    m_target.reset();
}

double CDC::GetPixelRatio() const {
    return m_painter ? m_painter->device()->devicePixelRatioF() : qGuiApp->devicePixelRatio();
}

const CPen *CDC::SelectObject(const CPen *pen) { return std::exchange(m_state.pen, pen ? pen : &kBlackPen); }

const CBrush *CDC::SelectObject(const CBrush *brush) {
    return std::exchange(m_state.brush, brush ? brush : &kWhiteBrush);
}

const CFont *CDC::SelectObject(const CFont *font) {
    return std::exchange(m_state.font, font ? font : &GetDefaultGuiFont());
}

CBitmap *CDC::SelectObject(CBitmap *bitmap) {
    CBitmap *old = std::exchange(m_bitmap, bitmap);
    // Drawing on the old bitmap ends even if the new one is null or not created; the context then
    // draws nowhere. Pens, colours and clip stay as they were.
    EndDrawing();
    if (!bitmap || !bitmap->IsCreated())
        return old;
    auto target = std::make_unique<CTarget>();
    target->keep = bitmap->GetImage();
    target->image = ShareImage(*bitmap->GetImage());
    target->size = bitmap->GetSize();
    target->visible = QRect(QPoint(), ToQt(target->size));
    QImage *image = &target->image;
    BeginDrawing(std::move(target), image);
    return old;
}

int CDC::SaveDC() {
    m_saved.push_back(m_state);
    return int(m_saved.size());
}

BOOL CDC::RestoreDC(int saved) {
    // Counts from 1, or back from the end: with three states saved, 3 and -1 both give index 2. 0
    // gives index -1 and fails. The restored state and those saved after it are dropped.
    const int index = saved < 0 ? int(m_saved.size()) + saved : saved - 1;
    if (index < 0 || index >= int(m_saved.size()))
        return FALSE;
    m_state = m_saved[index];
    m_saved.resize(index);
    PlacePainter();
    return TRUE;
}

int CDC::SetMapMode(int mode) {
    const int old = std::exchange(m_state.mapMode, mode);
    PlacePainter();
    return old;
}

CSize CDC::SetWindowExt(int cx, int cy) {
    const CSize old = std::exchange(m_state.windowExt, CSize(cx, cy));
    PlacePainter();
    return old;
}

CSize CDC::SetViewportExt(int cx, int cy) {
    const CSize old = std::exchange(m_state.viewportExt, CSize(cx, cy));
    PlacePainter();
    return old;
}

QTransform CDC::GetMapping() const {
    const CState &s = m_state;
    // A window extent of 0 would divide by zero, so it counts as no scaling. Otherwise a window of
    // 100 on a viewport of 200 takes logical 10 to device 20.
    if (s.mapMode == MM_TEXT || s.windowExt.cx == 0 || s.windowExt.cy == 0)
        return {};
    return QTransform::fromScale(double(s.viewportExt.cx) / s.windowExt.cx, double(s.viewportExt.cy) / s.windowExt.cy);
}

void CDC::PlacePainter() {
    if (!m_painter)
        return;
    const QTransform toImage = QTransform::fromTranslate(m_target->origin.x, m_target->origin.y);
    m_painter->setWorldTransform(toImage);
    // The clip is in device units, so it is set while the painter has only the shift to the
    // target's origin. The scale comes after; set earlier, it would stretch the clip too.
    SetWholePixelClip(*m_painter, GetClip());
    m_painter->setWorldTransform(GetMapping() * toImage);
}

// Rounds to whole units: at a scale of 2, device 25 becomes 12.5 and then 13.
void CDC::DPtoLP(POINT *points, int count) const {
    const QTransform mapping = GetMapping().inverted();
    for (POINT *point = points; point != points + count; ++point)
        *point = FromQt(mapping.map(QPointF(point->x, point->y)).toPoint());
}

int CDC::GetDeviceCaps(int index) const {
    const CSize size = m_target ? m_target->size : CSize(GetSystemMetrics(SM_CXSCREEN), GetSystemMetrics(SM_CYSCREEN));
    switch (index) {
    case HORZRES:
        return size.cx;
    case VERTRES:
        return size.cy;
    case LOGPIXELSX:
        return m_dotsPerInch.cx;
    case LOGPIXELSY:
        return m_dotsPerInch.cy;
    case BITSPIXEL:
        return 24;
    case PLANES:
        return 1;
    case TECHNOLOGY:
        return m_printing ? DT_RASPRINTER : DT_RASDISPLAY;
    }
    return 0;
}

QRegion CDC::GetClip() const {
    if (!m_target)
        return {};
    return m_state.clip ? m_target->visible & m_state.clip->Get() : m_target->visible;
}

void CDC::SelectClip(std::shared_ptr<const CRgn> clip) {
    m_state.clip = std::move(clip);
    PlacePainter();
}

void CDC::SelectClipRgn(const CRgn *region) { SelectClip(region ? std::make_shared<const CRgn>(*region) : nullptr); }

CRgn CDC::GetClipRgn() const {
    CRgn region;
    region.Get() = GetClip();
    return region;
}

// The rectangle is mapped to device units before it meets the region. The result is a new region,
// so states saved earlier keep the clip they share.
void CDC::IntersectClipRect(const RECT &rect) {
    CRgn region = GetClipRgn();
    region.Get() &= GetMapping().mapRect(ToQt(rect));
    SelectClipRgn(&region);
}

void CDC::ExcludeClipRect(const RECT &rect) {
    CRgn region = GetClipRgn();
    region.Get() -= GetMapping().mapRect(ToQt(rect));
    SelectClipRgn(&region);
}

CRect CDC::GetClipBox() const { return FromQt(GetMapping().inverted().mapRect(GetClip().boundingRect())); }

BOOL CDC::RectVisible(const RECT &rect) const { return GetClip().intersects(GetMapping().mapRect(ToQt(rect))); }
