/*
 * Shows one picture, or a bitmap in its place, centred in a child window of a dialog. A successful
 * load replaces the picture and has UpdateLayout fit it to the client area. AllowShow shows the
 * window only when the caller allows it and a layout exists. Painting uses the stored size, so
 * UpdateLayout must run again when the client area changes.
 */
#include "pictures/preview/picture_wnd.h"

#include "platform/window/core/message_map.h"
#include "platform/window/drawing/system_colours.h"
#include "platform/window/pictures/artwork.h"
#include "ui/framework/drawing/dark_desktop.h"
#include "ui/framework/drawing/item_face.h"
#include "ui/framework/drawing/scaling.h"
#include "ui/framework/windows/window_functions.h"

namespace {

constexpr const char *kWindowClass = "PictureWnd";

// Limits each side by itself, without keeping proportions: 300 x 200 within 0 x 150 gives 300 x
// 150.
CSize Limit(CSize size, CSize largest) {
    return {largest.cx > 0 ? std::min(size.cx, largest.cx) : size.cx,
            largest.cy > 0 ? std::min(size.cy, largest.cy) : size.cy};
}

} // namespace

const CMessageMap CPictureWnd::messageMap{&CMyWnd::messageMap, {on::Paint<&CPictureWnd::OnPaint>()}};

BOOL CPictureWnd::CreateOverControl(CWnd *dialog, int controlId, const char *text, CSize largest) {
    const CWnd *control = dialog->GetDlgItem(controlId);
    if (!control)
        return FALSE;
    const CRect room = DeflateByDialogFrame(GetWindowRectInParent(control));
    RegisterWindowClass(kWindowClass, {.backgroundColour = COLOR_BTNFACE, .redrawOnResize = true});
    // A new window starts hidden, and AllowShow keeps it so until UpdateLayout has succeeded.
    m_laidOut = false;
    return Create(kWindowClass, text, WS_CHILD | WS_DISABLED, CRect(room.TopLeft(), Limit(room.Size(), largest)),
                  dialog, 0);
}

BOOL CPictureWnd::LoadPicture(const CString &name, const CPictureOptions &options, BOOL eraseFirst) {
    // Goes even if the load fails, and then the old picture can be seen again.
    m_shownBitmap.DeleteObject();
    // Loaded into a local object, so that a failure can leave m_picture untouched.
    CPicture picture;
    const BOOL loaded = picture.LoadFile(name, options);
    if (!loaded && !eraseFirst)
        return FALSE;
    m_picture = picture;
    if (IsWindow(m_hWnd))
        Invalidate();
    if (loaded)
        UpdateLayout();
    return loaded;
}

void CPictureWnd::ClearPicture() {
    m_picture.Clear();
    m_laidOut = false;
    AllowShow(m_allowed);
}

void CPictureWnd::AllowShow(BOOL allow) {
    m_allowed = allow;
    if (IsWindow(m_hWnd))
        ShowWindow(m_allowed && m_laidOut ? SW_SHOW : SW_HIDE);
}

void CPictureWnd::UpdateLayout() {
    // With no room to fit into, the earlier size and m_laidOut stay as they are.
    if (!IsWindow(m_hWnd) || GetClientRect().IsRectEmpty())
        return;
    const CClientDC dc(this);
    m_displaySize = FitSizeToDCFloat(&dc, GetWindowClientSize(this), m_picture.GetScaleX(), m_picture.GetScaleY());
    m_laidOut = true;
    AllowShow(m_allowed);
}

CRect CPictureWnd::GetPictureRect() const {
    // m_largestPicture limits only the picture; a bitmap keeps its own size.
    const CSize size =
        m_shownBitmap.IsCreated() ? GetBitmapSize(m_shownBitmap) : Limit(m_displaySize, m_largestPicture);
    return AlignRectInRect(size.cx, size.cy, GetClientRect(), 0, 0, kCentre);
}

void CPictureWnd::OnPaint() {
    CPaintDC dc(this);
    const CRect rect = GetPictureRect();
    if (m_backgroundColour != kAutomaticColour)
        dc.FillSolidRect(GetClientRect(), m_backgroundColour);
    else if (m_picture.IsLoaded() && IsDarkDesktop()) // black lines need paper
        dc.FillSolidRect(rect, RGB(255, 255, 255));

    const CRect whole({}, rect.Size());
    if (!DrawBitmap(&dc, m_shownBitmap, &rect, &whole))
        m_picture.Draw(&dc, rect, dc.GetClipBox());
}
