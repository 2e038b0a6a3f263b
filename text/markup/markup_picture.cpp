/*
 * Turns the argument of a tag into a picture with a size, and paints it. FromTag loads the file
 * and notes the sides that are given; the others stay open until FitInto settles them for the line
 * at hand, which has to happen before GetSize is of use. Draw then fits the picture once more into
 * the rect it gets, or writes an error there if nothing was loaded.
 */
#include "text/markup/markup_picture.h"

#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "persist/decimal.h"
#include "pictures/picture.h"
#include "text/aligned_text.h"
#include "ui/framework/drawing/scaling.h"
#include "ui/framework/drawing/shared_drawing.h"

namespace {

constexpr double kMostInches = 1000;

void ReadLength(const CString &text, int dotsPerInch, int &dots) {
    CDecimal inches;
    // An empty, unreadable or negative length leaves dots as it is, so that side stays open. 1.5
    // inches at 300 dots give 450.
    if (!text.IsEmpty() && (inches.ParseTypedMeasurement(text) || inches.ParseMeasurement(text)) &&
        inches.GetDouble() >= 0)
        dots = int(std::min(inches.GetDouble(), kMostInches) * dotsPerInch + 0.5);
}

} // namespace

std::shared_ptr<CMarkupPicture> CMarkupPicture::FromTag(const CString &argument, const CDC &dc) {
    enum { kFile, kWidth, kHeight, kPlace, kItemCount };
    CStringArray items;
    const int count = SplitText(argument, items, "|", kKeepEmptyItems | kTrimItems, -1, '(', ')');
    if (count < 1 || count > kItemCount)
        return nullptr;
    // Items that the tag leaves out are then there, but empty.
    items.SetSize(kItemCount);

    auto picture = std::make_shared<CMarkupPicture>();
    picture->m_path = items[kFile];
    picture->m_picture.Load(picture->m_path, {.resolution = {300, 300}, .colourDepth = 1});
    ReadLength(items[kWidth], dc.GetDeviceCaps(LOGPIXELSX), picture->m_size.cx);
    ReadLength(items[kHeight], dc.GetDeviceCaps(LOGPIXELSY), picture->m_size.cy);
    ParseCompassPosition(items[kPlace], picture->m_position);
    return picture;
}

CSize CMarkupPicture::Fit(const CDC &dc, CSize box) const {
    const CPicture &picture = *m_picture.GetPicture();
    return FitSizeToDCFloat(&dc, box, picture.GetScaleX(), picture.GetScaleY());
}

void CMarkupPicture::FitInto(const CDC &dc, int width, int heightLimit, int lineWidth) {
    const bool hasWidth = m_size.cx != kOpen, hasHeight = m_size.cy != kOpen;
    CSize size(width, heightLimit == -1 ? width : heightLimit);
    if (IsLoaded()) {
        const int unbounded = int(kMostInches) * dc.GetDeviceCaps(LOGPIXELSX);
        if (hasWidth || hasHeight) // the other side follows from the one that is given
            size = {hasWidth ? m_size.cx : std::max(lineWidth, 1), hasHeight ? m_size.cy : unbounded};
        size = Fit(dc, size);
        // The line may have made the picture lower than the tag asked for; its room then shrinks
        // with it.
        if (!hasWidth)
            m_size.cy = size.cy;
    } else if (hasWidth && heightLimit == -1) {
        // Nothing to take proportions from, so it becomes a square.
        size.cy = m_size.cx;
    }
    // Both sides are set from here on, so a later call, as when the picture moves to another line,
    // changes nothing.
    m_size = {hasWidth ? m_size.cx : size.cx, hasHeight ? m_size.cy : size.cy};
}

void CMarkupPicture::Draw(CDC &dc, const CRect &rect, const CRect &clip) const {
    if (rect.IsRectEmpty())
        return;
    if (!IsLoaded())
        return DrawError(dc, rect);
    const CSize size = Fit(dc, rect.Size());
    m_picture.GetPicture()->Draw(&dc, AlignRectInRect(size.cx, size.cy, rect, 0, 0, m_position), clip);
}

// As large on paper as on the screen.
void CMarkupPicture::DrawError(CDC &dc, const CRect &rect) const {
    LOGFONT logFont = SmallInterfaceFont().GetLogFont();
    logFont.lfHeight = MulDiv(logFont.lfHeight, dc.GetDeviceCaps(LOGPIXELSY), ScreenPixelsPerInch().cy);
    const CFont font(logFont);
    const int saved = dc.SaveDC();
    dc.SelectObject(&font);
    dc.SetTextColor(RGB(0, 0, 0));
    dc.SetBkColor(RGB(255, 0, 0));
    dc.SetBkMode(OPAQUE);
    DrawTextAligned(&dc, rect, "** error: unable to display " + m_path, DT_CENTER | DT_WORDBREAK | DT_NOPREFIX);
    dc.RestoreDC(saved);
}
