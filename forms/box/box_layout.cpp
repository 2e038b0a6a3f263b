// How one box finds its place. The form repeats these steps over all boxes until none gets any further.

#include "forms/form/form.h"

#include <algorithm>

namespace {

// What differs between across and down.
struct CAxis {
    UINT hasPosition, hasSize;
    int CPoint::*position;
    int CSize::*size;
    BOOL (CBoxMeasure::*isResolvable)(const CForm &) const;
    int (CBoxMeasure::*toDevice)(const CForm &) const;
};
constexpr CAxis kAcross{
    CBox::kHasX, CBox::kHasWidth, &CPoint::x, &CSize::cx, &CBoxMeasure::IsWidthResolvable, &CBoxMeasure::ToDeviceWidth};
constexpr CAxis kDown{CBox::kHasY,
                      CBox::kHasHeight,
                      &CPoint::y,
                      &CSize::cy,
                      &CBoxMeasure::IsHeightResolvable,
                      &CBoxMeasure::ToDeviceHeight};

// A box keeps its distance from one end of the printable page or of another box. Backwards, it is its own end that
// does.
struct CAnchorRule {
    // fromEnd measures from the right or bottom side of the reference, not its left or top;
    // backwards puts the box's own far side there and subtracts the distance.
    bool fromEnd, backwards;
};
// Indexed by CBoxPosition::EAnchor, so the rows must keep the order of that enum.
constexpr CAnchorRule kAnchorRules[] = {
    {false, false}, // kFromStartMargin
    {true, true},   // kFromEndMargin
    {false, true},  // kBeforeBox
    {false, false}, // kAtBoxStart
    {true, true},   // kAtBoxEnd
    {true, false},  // kAfterBox
};

// The offset may itself be a percentage of another box's size, so it must be resolvable too. A
// backwards rule also waits for the box's own size, which Place subtracts.
bool CanPlace(const CBoxPosition &position, const CAxis &axis, const CForm &form, UINT ownState) {
    const CAnchorRule rule = kAnchorRules[position.m_anchor];
    if (!(position.m_offset.*axis.isResolvable)(form) || (rule.backwards && !(ownState & axis.hasSize)))
        return false;
    if (!position.IsAtBox())
        return true;
    // Across, kAfterBox waits for the other box's kHasX and kHasWidth, but kBeforeBox for kHasX
    // alone.
    const UINT needed = axis.hasPosition | (rule.fromEnd ? axis.hasSize : 0);
    const CBox *other = form.FindBoxByNumber(position.m_referenceNumber);
    return other && (other->m_layoutState & needed) == needed;
}

// With the other box at x 1000 and 300 wide, an own width of 100 and an offset of 20, kAtBoxEnd
// gives 1000 + 300 - 100 - 20 = 1180 and kAfterBox 1000 + 300 + 20 = 1320. For margin anchors, the
// printable area of the first page takes the place of the other box.
int Place(const CBoxPosition &position, const CAxis &axis, const CForm &form, int ownSize) {
    const CBox *other = position.IsAtBox() ? form.FindBoxByNumber(position.m_referenceNumber) : nullptr;
    const CPoint origin = other ? other->m_layoutOrigin : form.m_layout.pageMargins.TopLeft();
    const CSize size = other ? other->m_layoutSize : form.m_layout.printableSize;

    const CAnchorRule rule = kAnchorRules[position.m_anchor];
    const int anchor = origin.*axis.position + (rule.fromEnd ? size.*axis.size : 0);
    const int offset = (position.m_offset.*axis.toDevice)(form);
    return std::clamp(rule.backwards ? anchor - ownSize - offset : anchor + offset, -kFarthestInLayout,
                      kFarthestInLayout);
}

} // namespace

// FindResolvable passes over whatever has its bit set, so nothing is worked out anew until the
// bits are cleared.
void CBox::ClearLayout() {
    m_layoutState = 0;
    m_layoutOrigin = {};
    m_layoutSize = m_resolution = {};
    m_frameInsets = {};
}

// What can be settled now, and has not been: sizes first, since positions may need them.
UINT CBox::FindResolvable(const CForm &form) const {
    UINT state = m_layoutState;
    if (m_settings.m_width.IsWidthResolvable(form))
        state |= kHasWidth;
    // Stretched contents are measured for a width and for the space left on the page, so this
    // height waits for both. The top is only looked for below, so it is settled in an earlier step
    // than the height.
    if (m_settings.m_height.IsHeightResolvable(form) &&
        (!m_settings.m_stretchHeight || (state & kHasY && state & kHasWidth)))
        state |= kHasHeight;
    if (CanPlace(m_settings.m_horizontalPosition, kAcross, form, state))
        state |= kHasX;
    if (CanPlace(m_settings.m_verticalPosition, kDown, form, state))
        state |= kHasY;
    return state & ~m_layoutState;
}

// Sets the bits but no numbers; ClearLayout has to follow before ResolveLayoutStep can fill those
// in.
BOOL CBox::MarkResolvable(const CForm &form) {
    const UINT resolvable = FindResolvable(form);
    m_layoutState |= resolvable;
    return resolvable != 0;
}

BOOL CBox::ResolveLayoutStep(CRegister *reg, const CForm &form, CDC *dc, UINT layoutFlags) {
    const UINT resolvable = FindResolvable(form);
    m_layoutState |= resolvable;
    // StretchToContents derives the frame insets from this, so it is set before any size.
    m_resolution = form.m_layout.resolution;

    // The width comes first because stretching measures at that width; both sizes precede the
    // positions because backwards anchors subtract them.
    if (resolvable & kHasWidth)
        m_layoutSize.cx = m_settings.m_width.ToDeviceWidth(form);
    if (resolvable & kHasHeight) {
        m_layoutSize.cy = m_settings.m_height.ToDeviceHeight(form);
        if (m_settings.m_stretchHeight && !(layoutFlags & kNoStretching) && m_layoutSize.cx > 0)
            StretchToContents(reg, form, dc);
    }
    if (resolvable & kHasX)
        m_layoutOrigin.x = Place(m_settings.m_horizontalPosition, kAcross, form, m_layoutSize.cx);
    if (resolvable & kHasY) {
        m_layoutOrigin.y = Place(m_settings.m_verticalPosition, kDown, form, m_layoutSize.cy);
        if (m_layoutState & kHasHeight && !m_settings.m_allowPageSpanning)
            KeepOnOnePage(form);
    }
    return resolvable != 0;
}

void CBox::KeepOnOnePage(const CForm &form) {
    const int pageHeight = form.m_layout.pageSize.cy, topMargin = form.m_layout.pageMargins.top;
    const int top = m_layoutOrigin.y, lastRow = top + m_layoutSize.cy - 1;
    const int page = top / pageHeight;
    const bool fits =
        page >= lastRow / pageHeight && lastRow % pageHeight <= topMargin + form.m_layout.printableSize.cy;
    // A box that starts right at the top margin stays there even when it is too tall, since a
    // further page would offer no more room.
    const bool beginsPage = (top - topMargin) % pageHeight == 0;
    if (!fits && !beginsPage)
        m_layoutOrigin.y = (page + 1) * pageHeight;
}

void CBox::SetFrameInsets() { m_frameInsets = HasBorder() ? m_settings.m_frameStyle.GetInsets(m_resolution) : CRect(); }

CContentRoom CBox::GetContentRoom(const CForm &form) const {
    const CFormLayout &page = form.m_layout;
    const int frameHeight = m_frameInsets.top + m_frameInsets.bottom;
    const int onEachPage = page.printableSize.cy - frameHeight;
    // With a page of 1000, a bottom margin of 50, a printable height of 900, a frame of 20 and the
    // box at y 300, pageSpace is 1000 - 300 - 50 - 20 = 630, pageHeight 880 and pageGap 120. The
    // insets must be set before.
    return {.width = m_layoutSize.cx - m_frameInsets.left - m_frameInsets.right,
            .height = std::max(m_layoutSize.cy - frameHeight, 0),
            .pageSpace = page.pageSize.cy - m_layoutOrigin.y % page.pageSize.cy - page.pageMargins.bottom - frameHeight,
            .pageHeight = onEachPage,
            .pageGap = page.pageSize.cy - onEachPage,
            .maySpanPages = bool(m_settings.m_allowPageSpanning)};
}

// Without a last page of four lines or less, which fit before it when all are set a little smaller. On many pages that
// little would empty another one.
static int DropShortPage(int height, const CContentRoom &room, int dotsPerInch) {
    constexpr int kMostPages = 10;
    // For a pageSpace of 630, pageHeight 880, pageGap 120 and 300 dots per inch, a height of 800
    // leaves 50 on the second page. That is within both limits, 210 and 315, so the result is 630.
    const int behindFirst = height - room.pageSpace - room.pageGap, pitch = std::max(room.pageHeight + room.pageGap, 1);
    if (behindFirst <= 0)
        return height;
    const int onLast = (behindFirst - 1) % pitch + 1, before = height - onLast - room.pageGap;
    const bool isShort = onLast <= std::min(dotsPerInch * 7 / 10, before / 2);
    return isShort && before / pitch < kMostPages ? before : height;
}

void CBox::StretchToContents(CRegister *reg, const CForm &form, CDC *dc) {
    SetFrameInsets();
    CContentRoom room = GetContentRoom(form);
    room.height = -1;
    int needed = std::min(MeasureContent(reg, form, dc, room).cy, kFarthestInLayout);
    if (m_settings.m_allowPageSpanning)
        needed = DropShortPage(needed, room, m_resolution.cy);
    // The stated height is a minimum: contents can make the box taller, never lower.
    m_layoutSize.cy = std::max(m_layoutSize.cy, needed + m_frameInsets.top + m_frameInsets.bottom);
}

// The height is settled by now and may be less than the contents asked for, when DropShortPage has
// cut it, so they are measured again for this room.
void CBox::MeasureInPlace(CRegister *reg, const CForm &form, CDC *dc) {
    SetFrameInsets();
    CContentRoom room = GetContentRoom(form);
    if (room.height <= room.pageSpace)
        room.pageHeight = -1; // no page ends within it
    MeasureContent(reg, form, dc, room);
}
