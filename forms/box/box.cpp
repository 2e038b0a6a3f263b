/*
 * Draws a laid-out box at any size by scaling its layout to the target rectangle, and leaves the
 * contents to DrawContent. Draw records the target, the insets and the resolution in members,
 * which the contents, ScaleSizeToDevice and HitTest use afterwards.
 */
#include "forms/box/box.h"

#include "platform/window/drawing/system_colours.h"
#include "ui/framework/drawing/scaling.h"

const CRuntimeClass CBox::kClass{"CBox", &CPersistentObject::kClass};

void CBox::SetDefaults() {
    m_settings.Reset();
    ClearLayout();
    m_designNotification = nullptr;
    m_designWindow = nullptr;
}

// What Draw records is not copied, nor are the design window and its notification; a copy has to
// be drawn before its drawing state means anything.
void CBox::CopyFrom(const CBox &other) {
    m_settings = other.m_settings;
    m_layoutState = other.m_layoutState;
    m_layoutOrigin = other.m_layoutOrigin;
    m_layoutSize = other.m_layoutSize;
    m_resolution = other.m_resolution;
    m_frameInsets = other.m_frameInsets;
}

void CBox::Draw(const CBoxDrawing &drawing, const CRect &target, const CRect &clip) {
    CRect visible;
    // The layout size is a divisor below, so a box without one is not drawn.
    if (m_layoutSize.cx <= 0 || m_layoutSize.cy <= 0 || !visible.IntersectRect(target, clip))
        return;
    m_drawRect = target;
    m_drawInsets = ScaleRect(m_frameInsets, target.Size(), m_layoutSize);
    m_drawResolution = drawing.resolution;
    // Without a given resolution it follows from the scale: 600 across a layout 1000 wide, drawn
    // 200 wide, gives 120.
    if (m_drawResolution.x <= 0)
        m_drawResolution = {double(m_resolution.cx) * target.Width() / m_layoutSize.cx,
                            double(m_resolution.cy) * target.Height() / m_layoutSize.cy};

    // Placeholders appear only when the paper flag is off; with both flags the real contents are
    // drawn.
    if ((drawing.flags & (kDrawPlaceholders | kDrawForPaper)) == kDrawPlaceholders)
        return DrawPlaceholder(drawing, target, visible);

    if (HasBorder())
        m_settings.m_frameStyle.Draw(drawing.dc, target, visible, m_drawResolution);
    const CRect content = InsideInsets(target, m_drawInsets);
    // The clip may touch nothing but the frame, and then the contents are spared.
    if (!visible.IntersectRect(content, clip))
        return;
    if (m_settings.m_backgroundColour != kAutomaticColour)
        FillRectSolid(drawing.dc, visible, m_settings.m_backgroundColour);
    DrawContent(drawing, content, visible);
}

void CBox::DrawPlaceholder(const CBoxDrawing &drawing, const CRect &target, const CRect &clip) {
    constexpr int kPoints = 8;
    constexpr COLORREF kGrey = RGB(0x7F, 0x7F, 0x7F), kPaper = RGB(0xFF, 0xFF, 0xFF), kBlue = RGB(0, 0, 0xFF);
    // Saved so that the narrower clip region does not outlast this call.
    const int saved = drawing.dc->SaveDC();
    drawing.dc->IntersectClipRect(clip);
    DrawTextInEllipse(drawing.dc, target, GetName(), kPoints, false, kGrey, kPaper, kBlue);
    drawing.dc->RestoreDC(saved);
}

CSize CBox::ScaleSizeToDevice(CSize size) const { return ScaleSize(size, m_drawRect.Size(), m_layoutSize); }

void CBox::HitTest(CPoint point, UINT keys, CHit &hit) const {
    // The insets are those of the last Draw, so the hit agrees with what is on the screen.
    HitTestContent(point - m_drawInsets.TopLeft(), keys, hit);
}
