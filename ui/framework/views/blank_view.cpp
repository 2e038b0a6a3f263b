#include "ui/framework/blank_view.h"

#include "platform/window/dc.h"
#include "platform/window/message_map.h"
#include "ui/framework/shared_drawing.h"

const CRuntimeClass CBlankView::kClass{"CBlankView", &CView::kClass, CRuntimeClass::kNeverStored,
                                       &CreateObjectOf<CBlankView>};
const CMessageMap CBlankView::messageMap{&CView::messageMap, {on::EraseBkgnd<&CBlankView::OnEraseBkgnd>()}};

BOOL CBlankView::OnEraseBkgnd(CDC *dc) {
    dc->FillRect(GetClientRect(), GetSharedBrush(COLOR_BTNFACE));
    return TRUE;
}
