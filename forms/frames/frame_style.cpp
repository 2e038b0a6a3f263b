/*
 * Turns a frame style into list text and back. Writer and reader run through the same exchange
 * templates, so the order of the calls there is the stored format, and moving one makes existing
 * texts unreadable. Fields added by later versions are guarded by Since, and two standard frames
 * are stored as a single digit.
 */
#include "forms/frames/frame_style.h"

#include "core/texts/numbers.h"
#include "forms/frames/standard_frame_styles.h"
#include "forms/storage/stored_items.h"
#include "ui/framework/drawing/item_face.h"

namespace {

// 4 edges, 2 pads, 9 lines of 9 fields and 4 corners of 10 fields: 6 + 81 + 40 = 127. A field
// added to an exchange function changes this.
constexpr int kItemsOfStyle = 127;

template <class Items, class Line> void ExchangeLine(Items &items, Line &line) {
    items.Length(line.size);
    items.Code(line.tiling, {NwtName, ParseNwt});
    items.Colour(line.colour);
    items.Text(line.pictureStyle);
    items.TriState(line.stretch);
    if (items.Since('b')) {
        items.Percentage(line.magnification);
        items.Number(line.dpi);
        items.Percentage(line.fade);
    }
    if (items.Since('c'))
        items.TriState(line.transparent);
}

template <class Items, class Corner> void ExchangeCorner(Items &items, Corner &corner) {
    items.Text(corner.pictureStyle);
    items.Length(corner.size);
    items.Colour(corner.colour);
    for (auto *length : {&corner.gapX, &corner.gapY, &corner.padX, &corner.padY})
        items.Length(*length);
    if (items.Since('b')) {
        items.Percentage(corner.magnification);
        items.Percentage(corner.fade);
    }
    if (items.Since('c'))
        items.TriState(corner.transparent);
}

template <class Items, class Style> void ExchangeItems(Items &items, Style &style) {
    for (auto *edge : {&style.m_top, &style.m_right, &style.m_bottom, &style.m_left})
        items.TriState(*edge);
    items.Length(style.m_padX);
    items.Length(style.m_padY);
    for (auto &line : style.m_lines)
        ExchangeLine(items, line);
    for (auto &corner : style.m_corners)
        ExchangeCorner(items, corner);
}

} // namespace

int CornerFromPlacement(int placement) {
    return placement == kTopRight ? 1 : placement == kBottomLeft ? 2 : placement == kBottomRight ? 3 : 0;
}

// The style is built apart, so the arguments may refer to members of this one. Without a line size
// the edges stay off, but the pads are kept.
void CFrameStyle::SetPlainFrame(const CDecimal &lineSize, const CDecimal &pad, COLORREF colour) {
    CFrameStyle plain;
    plain.m_padX = plain.m_padY = pad;
    if (IsAboveZero(lineSize)) {
        plain.m_top = plain.m_right = plain.m_bottom = plain.m_left = TRUE;
        plain.m_lines[0].size = lineSize;
        plain.m_lines[0].colour = colour;
    }
    *this = plain;
}

CString CFrameStyle::ToText() const {
    CItemWriter items('d');
    // The constant itself is written, so these two must stay 0 and 1, the digits that FromText
    // looks for.
    for (const int standard : {kNoFrame, kSingleLineFrame})
        if (IsEqual(GetStandardFrameStyle(standard))) {
            items.Number(standard);
            return items.GetText();
        }
    items.Text("2");
    ExchangeItems(items, *this);
    return items.GetText();
}

BOOL CFrameStyle::FromText(const CString &text) {
    // Fields that an older version lacks keep these defaults, such as 72 DPI from an "a" text.
    SetDefaults();
    CItemReader items(text, {{'a', 80}, {'b', 115}, {'c', 1 + kItemsOfStyle}, {'d', 2, true}});
    if (items.Since('d')) {
        CString kind;
        items.Text(kind);
        if (kind == "0" || kind == "1") {
            *this = GetStandardFrameStyle(kind == "0" ? kNoFrame : kSingleLineFrame);
            return TRUE;
        }
        items.Require(kind == "2" && items.CountLeft() == kItemsOfStyle);
    }
    ExchangeItems(items, *this);
    return items.IsGood();
}
