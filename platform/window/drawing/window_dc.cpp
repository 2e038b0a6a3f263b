/*
 * Opens device contexts that draw straight into the surface of a window's top window. AttachWindow
 * puts the origin at the window or its client area, clips to what is visible and hands a target to
 * BeginDrawing; when that target is destroyed, it marks the area dirty. For a missing window or an
 * empty surface the context gets no target.
 */
#include "platform/window/core/convert.h"
#include "platform/window/core/window_tree.h"
#include "platform/window/desktop/system_metrics.h"
#include "platform/window/drawing/dc_target.h"

#include <QPainter>

const CRuntimeClass CClientDC::kClass{"CClientDC", &CDC::kClass};
const CRuntimeClass CWindowDC::kClass{"CWindowDC", &CDC::kClass};
const CRuntimeClass CPaintDC::kClass{"CPaintDC", &CDC::kClass};

void CDC::AttachWindow(HWND window, bool wholeWindow, const QRegion *clip) {
    struct CWindowTarget : CTarget {
        ~CWindowTarget() override {
            // Looked up again by its handle, since the window may be gone by now.
            if (const auto node = FindNode(window))
                MarkDirty(*node, visible.translated(ToQt(origin)));
        }
        HWND window;
    };
    const auto node = FindNode(window);
    const auto surface = node ? node->GetTop().surface : nullptr;
    if (!surface || surface->pixels.empty())
        return;

    auto target = std::make_unique<CWindowTarget>();
    target->window = window;
    target->keep = surface; // a resize may replace it meanwhile
    target->image = surface->GetImage();
    const CPoint inWindow = wholeWindow ? CPoint() : node->GetClientInWindow().TopLeft();
    // With the window at (100, 50) on the surface and its client area at (4, 24) in the window,
    // the origin is (104, 74).
    target->origin = node->GetOriginOnSurface() + inWindow;
    target->visible = node->GetVisibleRegion(!wholeWindow).translated(-ToQt(target->origin));
    // The clip is in window coordinates, so only the offset within the window comes off.
    if (clip)
        target->visible &= clip->translated(-ToQt(inWindow));
    target->size = CSize(GetSystemMetrics(SM_CXSCREEN), GetSystemMetrics(SM_CYSCREEN));
    // Taken before the move; the target keeps its address when its ownership passes on.
    QImage *image = &target->image;
    BeginDrawing(std::move(target), image);
}

CClientDC::CClientDC(const CWnd *window) {
    if (window)
        AttachWindow(window->m_hWnd, false, nullptr);
}

CWindowDC::CWindowDC(HWND window) { AttachWindow(window, true, nullptr); }

CPaintDC::CPaintDC(CWnd *window) : CPaintDC(window->m_hWnd) {}

CPaintDC::CPaintDC(HWND window) {
    const auto node = FindNode(window);
    if (!node)
        return;
    bool erase = false;
    const QRegion invalid = BeginPaint(*node, erase);
    m_paintRect = FromQt(invalid.boundingRect()) - node->GetClientInWindow().TopLeft();
    AttachWindow(window, false, &invalid);
    // After attaching, as the handler is given this very context to draw through.
    if (erase)
        SendMessage(window, WM_ERASEBKGND, WPARAM(static_cast<CDC *>(this)));
}
