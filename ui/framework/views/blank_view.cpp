/*
 * Fills the client area with the dialog face colour when the background is erased and returns
 * TRUE, so the empty OnDraw has nothing left to paint.
 */
#include "ui/framework/views/blank_view.h"

#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "ui/framework/drawing/shared_drawing.h"

const CRuntimeClass CBlankView::kClass{"CBlankView", &CView::kClass, CRuntimeClass::kNeverStored,
                                       &CreateObjectOf<CBlankView>};
const CMessageMap CBlankView::messageMap{&CView::messageMap, {on::EraseBkgnd<&CBlankView::OnEraseBkgnd>()}};

BOOL CBlankView::OnEraseBkgnd(CDC *dc) {
    dc->FillRect(GetClientRect(), GetSharedBrush(COLOR_BTNFACE));
    return TRUE;
}
