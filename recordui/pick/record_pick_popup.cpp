/*
 * Drops the pick list down as a popup, where a click, an activated row or a first typed key leads
 * to a choice. Open sizes and creates the window before it fills the list; CloseChosen reports the
 * record to the owner.
 */
#include "recordui/pick/record_pick_popup.h"

#include "db/index/register_index.h"
#include "platform/window/core/message_map.h"
#include "ui/framework/drawing/shared_drawing.h"

#include <algorithm>

const CMessageMap CRecordPickPopup::messageMap{&CRecordPickList::messageMap,
                                               {
                                                   on::KeyDown<&CRecordPickPopup::OnKeyDown>(),
                                                   on::LButtonDown<&CRecordPickPopup::OnLButtonDown>(),
                                                   on::LButtonUp<&CRecordPickPopup::OnLButtonUp>(),
                                                   on::KillFocus<&CRecordPickPopup::OnKillFocus>(),
                                               }};

void CRecordPickPopup::Open(CWnd *owner, CPoint origin, CPoint above, CSize largest, char typedKey) {
    const int rowHeight = GetDialogFontMetrics().tmHeight;
    // With 100 pixels allowed and rows of 16, at most 6 rows or 96 pixels are used; 4 entries need
    // only 64. The border is added afterwards.
    CRect rect(0, 0, 0, std::min(largest.cy / rowHeight, GetIndex()->m_entries.GetSize()) * rowHeight);
    AdjustWindowRectEx(&rect, WS_POPUP | WS_BORDER, FALSE, 0);
    if (!CreatePopup(owner, FitPopupRect(origin, above, CSize(largest.cx, rect.Height()))))
        return;
    // The caret must stand on the initial record before the typed key moves it.
    ShowRecords();
    if (typedKey)
        TypeAhead(typedKey);
}

void CRecordPickPopup::CloseChosen() {
    // The owner is told first, since closing can end in PostNcDestroy, which deletes this object.
    NotifySelect(GetPopupOwner(), 0, GetSelectedRecord());
    CPopupPart::CloseChosen();
}

void CRecordPickPopup::OnKeyDown(UINT key, UINT repeat, UINT flags) {
    if (key == VK_ESCAPE)
        HandlePopupKey(key);
    else
        CRecordPickList::OnKeyDown(key, repeat, flags);
}

void CRecordPickPopup::OnLButtonDown(UINT, CPoint at) { m_pressedRow = ClickAt(at); }

void CRecordPickPopup::OnLButtonUp(UINT, CPoint at) {
    // A row is chosen only if the button is released over the row where it was pressed. The
    // exchange clears it, so one press counts once.
    if (const int row = std::exchange(m_pressedRow, -1); row >= 0 && GetItemRect(row).PtInRect(at))
        CloseChosen();
}
