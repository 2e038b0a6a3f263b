/*
 * Lists font faces in a combo box and draws each name in its own face. Every item carries as its
 * data an index into m_fonts, through which selection and drawing reach the LOGFONT. DDX_FontName
 * fills an empty list, then selects on loading and reads the face name on saving.
 */
#include "ui/controls/looks/font_combo_box.h"

#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "platform/window/drawing/character_sets.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"
#include "ui/framework/drawing/shared_drawing.h"

const CMessageMap CFontComboBox::messageMap{&CMyComboBox::messageMap, {on::Create<&CFontComboBox::OnCreate>()}};

// Runs only for a box created as a window of its own. One taken over from a dialog template
// already exists, so DDX_FontName fills it instead.
int CFontComboBox::OnCreate(CREATESTRUCT *) {
    const int result = int(Default());
    Fill();
    return result;
}

void CFontComboBox::PreSubclassWindow() {
    CMyComboBox::PreSubclassWindow();
    // CBS_HASSTRINGS makes the box keep the names although it is owner-drawn; the searches in
    // SelectFace need them.
    ModifyStyle(0, CBS_OWNERDRAWFIXED | CBS_HASSTRINGS);
    SetFont(&GetDefaultGuiFont()); // the items are measured anew
}

// The data is an index, not a pointer, because m_fonts may move as it grows. An item's position
// need not match that index.
int CFontComboBox::AddFont(const LOGFONT &font) {
    m_fonts.push_back(font);
    return Items().AddItemWithData(font.lfFaceName, -1, std::intptr_t(m_fonts.size()) - 1);
}

void CFontComboBox::Fill() {
    ResetContent();
    // Cleared together with the items, whose data would otherwise point to the wrong fonts.
    m_fonts.clear();
    EnumFonts([this](const LOGFONT &font, bool scalable, bool fixedPitch) {
        if (scalable && font.lfCharSet == ANSI_CHARSET && (fixedPitch || !m_fixedPitchOnly))
            AddFont(font);
        return TRUE;
    });
}

int CFontComboBox::GetFontIndex(int item) const {
    // Drawing an empty box passes -1 as the item, which ends as "none" here.
    const std::intptr_t index = item >= 0 && item < GetCount() ? GetItemData(item) : -1;
    return index >= 0 && index < std::ssize(m_fonts) ? int(index) : -1;
}

const LOGFONT *CFontComboBox::GetSelectedLogFont() const {
    const int index = GetFontIndex(GetCurSel());
    // The pointer goes into m_fonts, so it is valid only until the next Fill or a SelectFace that
    // adds a face.
    return index < 0 ? nullptr : &m_fonts[index];
}

CString CFontComboBox::GetSelectedFaceName() const {
    const LOGFONT *font = GetSelectedLogFont();
    return font ? font->lfFaceName : CString();
}

void CFontComboBox::SelectFace(const CString &faceName) {
    // An empty name selects the first item.
    int item = faceName.IsEmpty() ? 0 : FindStringExact(-1, faceName);
    if (item < 0)
        item = FindString(-1, faceName);
    if (item < 0) {
        LOGFONT missing;
        missing.lfFaceName = faceName;
        item = AddFont(missing);
    }
    SetCurSel(item);
}

BOOL CFontComboBox::DrawItem(DRAWITEMSTRUCT *item) {
    constexpr int kTenthsOfPoint = 90, kMargin = 2;
    CDC &dc = *item->dc;
    const bool disabled = item->itemState & ODS_DISABLED, selected = !disabled && item->itemState & ODS_SELECTED;
    dc.FillRect(item->rcItem, GetSharedBrush(disabled ? COLOR_BTNFACE : selected ? COLOR_HIGHLIGHT : COLOR_WINDOW));
    const int index = GetFontIndex(item->itemID);
    if (index < 0)
        return TRUE;

    CFont font;
    // The size is in tenths of a point, so 90 is 9 points.
    font.CreatePointFont(kTenthsOfPoint, m_fonts[index].lfFaceName, &dc);
    const CFont *before = dc.SelectObject(&font);
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(GetSysColor(disabled ? COLOR_GRAYTEXT : selected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT));
    CRect rect = item->rcItem;
    rect.left += kMargin;
    dc.DrawText(m_fonts[index].lfFaceName, &rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
    // The font must be out of the context before its destructor runs at the end of this method.
    dc.SelectObject(before);
    return TRUE;
}

void DDX_FontName(CDataExchange *exchange, int id, CFontComboBox &combo, CString &faceName, BOOL fixedPitchOnly) {
    DDX_Control(exchange, id, combo);
    if (exchange->m_bSaveAndValidate) {
        faceName = combo.GetSelectedFaceName();
        return;
    }
    // A list that already has items is kept, so fixedPitchOnly takes effect only on the first
    // filling.
    if (combo.GetCount() == 0) {
        combo.m_fixedPitchOnly = fixedPitchOnly;
        combo.Fill();
    }
    combo.SelectFace(faceName);
}
