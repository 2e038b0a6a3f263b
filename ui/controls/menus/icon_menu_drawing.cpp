// An item, from the left: the picture of its command in a frame, or a check box; its text; the name of its key.

#include "platform/window/desktop/system_metrics.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/marked_text.h"
#include "platform/window/drawing/picture_source.h"
#include "ui/controls/menus/icon_menu.h"
#include "ui/framework/drawing/scaling.h"
#include "ui/framework/drawing/shared_drawing.h"

#include <algorithm>

namespace {

constexpr int kImageWidth = kPictureSize.cx, kImageHeight = kPictureSize.cy;
// The frame around a picture is kImageWidth + 4 wide, so the highlight bar that begins here leaves
// one pixel free beside it.
constexpr int kImageColumn = kImageWidth + 5;
constexpr int kTextLeft = kImageWidth + 9;

void DrawFrame3d(CDC *dc, const CRect &rect, int topLeft, int bottomRight) {
    dc->Draw3dRect(rect, GetSysColor(topLeft), GetSysColor(bottomRight));
}

void DrawMenuCheckMark(CDC *dc, const CRect &rect, bool selected, bool isRadio) {
    dc->FillRect(rect, GetSharedBrush(selected ? COLOR_MENU : COLOR_3DLIGHT));
    CRect edge(rect);
    dc->DrawEdge(edge, BDR_SUNKENOUTER, BF_RECT);
    if (isRadio) {
        const CPen *oldPen = dc->SelectObject(GetSharedPen(COLOR_MENUTEXT));
        const CBrush *oldBrush = dc->SelectObject(GetSharedBrush(COLOR_MENUTEXT));
        dc->Ellipse(CRect(rect.left + 5, rect.top + 4, rect.left + 11, rect.top + 10));
        dc->SelectObject(oldBrush);
        dc->SelectObject(oldPen);
        return;
    }
    // Each column is one pixel wide and three high. The first begins at top + 6, the third is the
    // lowest at top + 8, and the last ends the long stroke at top + 4.
    static constexpr int kRows[] = {2, 3, 4, 3, 2, 1, 0}; // where each column of the tick begins
    for (int column = 0; column < int(std::size(kRows)); ++column)
        dc->FillRect(CRect(CPoint(rect.left + 4 + column, rect.top + 4 + kRows[column]), CSize(1, 3)),
                     GetSharedBrush(COLOR_MENUTEXT));
}

} // namespace

// Titles of a menu bar are as wide as their text.
void CIconMenu::MeasureItem(MEASUREITEMSTRUCT *measured) {
    const auto &item = *reinterpret_cast<const CIconMenuItem *>(measured->itemData);
    const int position = item.owner->GetPosition(item);
    if (item.owner->GetMenuState(position, MF_BYPOSITION) & MF_SEPARATOR) {
        measured->itemWidth = 0;
        measured->itemHeight = GetSystemMetrics(SM_CYMENU) / 2;
        return;
    }
    const CString text = RemoveMarks(item.owner->GetItemText(position, MF_BYPOSITION));
    measured->itemWidth = GetMenuFont().GetMetrics().GetPixelWidth(text);
    // DrawItem puts a picture column left of the text and, where there is a key, keeps one more
    // picture width free at the right.
    if (!item.owner->m_isMenuBar)
        measured->itemWidth += 2 * kImageWidth + 1;
    measured->itemHeight = std::max(GetSystemMetrics(SM_CYMENU), kImageHeight + 4);
}

void CIconMenu::DrawItem(DRAWITEMSTRUCT *drawn) {
    auto &item = *reinterpret_cast<CIconMenuItem *>(drawn->itemData);
    const CIconMenu &menu = *item.owner;
    const int position = menu.GetPosition(item);
    const UINT state = menu.GetMenuState(position, MF_BYPOSITION);
    CDC *dc = drawn->dc;
    CRect rect = drawn->rcItem;
    const int background = menu.m_isMenuBar ? COLOR_MENUBAR : COLOR_MENU;
    if (state & MF_SEPARATOR) {
        dc->FillRect(rect, GetSharedBrush(background));
        // Only the top edge is drawn, so moving it to the middle puts the line there: for an item
        // 10 high, 5 below its top.
        rect.top += rect.Height() / 2;
        dc->DrawEdge(rect, EDGE_ETCHED, BF_TOP);
        return;
    }
    // Looked up at the first drawing and kept in the item; a negative number means that there is
    // none, and is kept too. An explicit image command goes first. A sub-menu has no id of its
    // own, so 0 is asked for it.
    if (!item.picture)
        item.picture = FindCommandPicture(item.imageCommand != kNoCommand ? UINT(item.imageCommand)
                                          : item.subMenu                  ? 0
                                                                          : menu.GetMenuItemID(position));

    const bool selected = drawn->itemState & ODS_SELECTED, greyed = drawn->itemState & ODS_GRAYED,
               checked = drawn->itemState & ODS_CHECKED, hasPicture = *item.picture >= 0;
    // The whole item is painted first, since the bar may leave out the picture column and a greyed
    // bar is only an outline.
    dc->FillRect(rect, GetSharedBrush(background));
    if (selected) {
        CRect bar(rect);
        if (hasPicture || checked)
            bar.left += kImageColumn;
        if (greyed)
            DrawFrame3d(dc, bar, COLOR_HIGHLIGHT, COLOR_HIGHLIGHT);
        else
            dc->FillRect(bar, GetSharedBrush(COLOR_HIGHLIGHT));
    }

    // Centres the frame: if the picture were 16 high and the item 24, it would begin 2 below the
    // top. In a lower item it would begin above the item, which the 0 prevents.
    const int top = rect.top + std::max(0, (rect.Height() - 4 - kImageHeight) / 2);
    if (hasPicture) {
        const CRect frame(CPoint(rect.left, top), CSize(kImageWidth + 4, kImageHeight + 4));
        // A tick wins over the selection: a checked picture looks pressed even while selected, a
        // merely selected one raised. Greyed ones get no frame.
        if (checked && !greyed) {
            if (!selected)
                dc->FillRect(frame, GetSharedBrush(COLOR_3DLIGHT));
            DrawFrame3d(dc, frame, COLOR_BTNSHADOW, COLOR_BTNHIGHLIGHT);
        } else if (selected && !greyed) {
            DrawFrame3d(dc, frame, COLOR_BTNHIGHLIGHT, COLOR_BTNSHADOW);
        }
        SharedImageList().Draw(dc, *item.picture, CPoint(rect.left + 2, top + 2), greyed);
    } else if (checked) {
        DrawMenuCheckMark(dc, CRect(CPoint(rect.left + 1, top + 2), CSize(kImageWidth, kImageHeight)), selected,
                          state & MF_RADIOMARK);
    }

    const CString text = menu.GetItemText(position, MF_BYPOSITION);
    // For "Save", a tab and "Ctrl+S", the label has 4 characters and the key begins at 5, past the
    // tab. Without a tab the label is the whole text and the key is empty.
    const CString label = text.SpanExcluding("\t"), key = text.Mid(label.GetLength() + 1);
    CRect area(rect.left + (menu.m_isMenuBar ? 0 : kTextLeft), rect.top - 1, rect.right, rect.bottom - 1);
    if (label.GetLength() < text.GetLength())
        area.right -= kImageWidth;
    const auto drawTexts = [&](int colour, CPoint by) {
        CRect at = area + by;
        dc->SetTextColor(GetSysColor(colour));
        dc->DrawText(label, &at, DT_SINGLELINE | DT_VCENTER | (menu.m_isMenuBar ? DT_CENTER : DT_LEFT));
        dc->DrawText(key, &at, DT_SINGLELINE | DT_VCENTER | DT_RIGHT);
    };
    // Opaque text would paint its own background over the bar, and over the light copy beneath
    // greyed text.
    dc->SetBkMode(TRANSPARENT);
    dc->SelectObject(&GetMenuFont());
    // The light copy, one pixel right and below, must come first; the grey text then covers all
    // but its edge and looks engraved.
    if (greyed)
        drawTexts(COLOR_BTNHIGHLIGHT, CPoint(1, 1));
    drawTexts(greyed ? COLOR_GRAYTEXT : selected ? COLOR_HIGHLIGHTTEXT : COLOR_MENUTEXT, CPoint());
}
