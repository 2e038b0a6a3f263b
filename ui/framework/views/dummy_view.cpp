/*
 * Placeholder views that draw a text, for places in a window that have no content of their own
 * yet. CDummyView adds an ellipse and its size in tenths of a millimetre: OnPrepareDC sets the
 * scale and OnDraw relies on it. CGenericTextView draws in the units it is given and can be
 * printed.
 */
#include "ui/framework/views/dummy_view.h"

#include "core/program/commands.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/printing/print_info.h"

const CRuntimeClass CDummyView::kClass{"CDummyView", &CView::kClass, CRuntimeClass::kNeverStored,
                                       &CreateObjectOf<CDummyView>};
const CRuntimeClass CDummyView1::kClass{"CDummyView1", &CDummyView::kClass, CRuntimeClass::kNeverStored,
                                        &CreateObjectOf<CDummyView1>};
const CMessageMap CDummyView1::messageMap{&CDummyView::messageMap,
                                          {on::Command<&CDummyView1::OnNothing>(command::DoNothing)}};

// The name is also what the view shows, as the constructor of TDummyView passes kClass.name on as
// the text.
template <>
const CRuntimeClass CDummyView2::kClass{"CDummyView2", &CDummyView::kClass, CRuntimeClass::kNeverStored,
                                        &CreateObjectOf<CDummyView2>};
template <>
const CRuntimeClass CDummyView3::kClass{"CDummyView3", &CDummyView::kClass, CRuntimeClass::kNeverStored,
                                        &CreateObjectOf<CDummyView3>};
template <>
const CRuntimeClass CDummyView4::kClass{"CDummyView4", &CDummyView::kClass, CRuntimeClass::kNeverStored,
                                        &CreateObjectOf<CDummyView4>};
const CRuntimeClass CGenericTextView::kClass{"CGenericTextView", &CView::kClass, CRuntimeClass::kNeverStored,
                                             &CreateObjectOf<CGenericTextView>};

void CGenericTextView::OnDraw(CDC *dc) { dc->TextOut(0, 0, m_text); }
BOOL CGenericTextView::OnPreparePrinting(CPrintInfo *info) { return DoPreparePrinting(*this, *info); }

void CDummyView::OnPrepareDC(CDC *dc) {
    constexpr int kTenthsOfMillimetre = 254; // to the inch
    // Must come first, as the fixed mapping modes ignore the extents. 254 units then cover one
    // inch of pixels: at 96 dpi, 480 pixels become 1270 units, or 127 mm.
    dc->SetMapMode(MM_ANISOTROPIC);
    dc->SetWindowExt(kTenthsOfMillimetre, kTenthsOfMillimetre);
    dc->SetViewportExt(dc->GetDeviceCaps(LOGPIXELSX), dc->GetDeviceCaps(LOGPIXELSY));
    CView::OnPrepareDC(dc);
}

void CDummyView::OnDraw(CDC *dc) {
    constexpr int kLine = 500;
    CPoint corner = GetClientRect().BottomRight();
    dc->DPtoLP(&corner);
    const CFont font({.lfHeight = -kLine, .lfFaceName = "Arial"});
    const CFont *before = dc->SelectObject(&font);
    dc->Ellipse({0, 0, corner.x, corner.y});
    dc->TextOut(0, 0, m_text);
    CString size;
    size.Format("Rect: %4.4d,%4.4d", corner.x, corner.y - kLine);
    dc->TextOut(0, kLine, size);
    // The font is destroyed on return and must not be selected in the device context by then.
    dc->SelectObject(before);
}
