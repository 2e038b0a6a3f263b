/*
 * Draws and runs a small button that works together with the edit box before it in window order.
 * DrawItem paints the frame, then either a glyph or the face with its corner mark. A click runs
 * the stored action, or goes on to the dialog if there is none. A popup reports back with
 * WM_POPUPSELECT or WM_POPUPCLOSE; the matching virtual handler runs first, then TakeBack decides
 * where the focus goes. Neighbours are found by position and window class, so the order of the
 * controls in the dialog matters.
 */
#include "ui/framework/windows/field_button.h"

#include "platform/data/system/system.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "ui/framework/drawing/shared_drawing.h"
#include "ui/framework/windows/hint_tool_tip.h"
#include "ui/framework/windows/popup_wnd.h"
#include "ui/framework/windows/window_functions.h"

const CRuntimeClass CFieldButton::kClass{"CFieldButton", &CButton::kClass, CRuntimeClass::kNeverStored,
                                         &CreateObjectOf<CFieldButton>};
const CMessageMap CFieldButton::messageMap{&CButton::messageMap,
                                           {
                                               on::MouseMove<&CFieldButton::OnMouseMove>(),
                                               on::Message<&CFieldButton::OnMouseLeave>(WM_MOUSELEAVE),
                                               on::ReflectCommand<&CFieldButton::OnClicked>(BN_CLICKED),
                                               on::Message<&CFieldButton::OnPopupSelected>(WM_POPUPSELECT),
                                               on::Message<&CFieldButton::OnPopupClosed>(WM_POPUPCLOSE),
                                           }};

void CFieldButton::PostNcDestroy() {
    if (m_autoDelete)
        delete this;
}

void CFieldButton::Redraw() {
    if (m_hWnd)
        Invalidate();
}

static bool IsOfClass(const CWnd *window, const char *name) { return window && GetWindowClassName(window) == name; }

static bool TouchesEdit(const CWnd &button) {
    const CWnd *edit = button.GetPreviousWindow();
    // A gap or overlap of one pixel still counts: with the edit box ending at 200, the button may
    // start at 199, 200 or 201.
    return IsOfClass(edit, "Edit") && std::abs(edit->GetWindowRect().right - button.GetWindowRect().left) <= 1;
}

// --- Drawing

BOOL CFieldButton::DrawItem(DRAWITEMSTRUCT *item) {
    CDC &dc = *item->dc;
    const bool pressed = item->itemState & ODS_SELECTED;
    const bool disabled = !IsWindowEnabled() || (item->itemState & ODS_DISABLED);
    const int colour = disabled ? COLOR_GRAYTEXT : COLOR_BTNTEXT;
    // A pressed button shifts its content one pixel right and down.
    const CPoint offset(pressed, pressed);

    CRect rect = item->rcItem;
    // May shrink rect by the outline, so that the content and the focus rectangle stay inside it.
    DrawFrame(dc, rect, pressed, disabled);
    CRect inner = rect;
    inner.DeflateRect(2, 2);
    if (m_glyph != kNoGlyph) {
        DrawGlyph(dc, inner + offset, colour);
    } else {
        m_face.Draw(&dc, inner, offset, disabled ? UINT(CItemFace::disabled) : 0, GetWindowText(), GetSysColor(colour),
                    kAutomaticColour);
        if (m_cornerMark != kAutomaticColour)
            DrawCornerMark(dc, inner.TopLeft() + offset + CPoint(1, 1));
    }
    if (!disabled && (item->itemState & ODS_FOCUS)) {
        rect.DeflateRect(1, 1);
        dc.DrawFocusRect(rect);
    }
    return TRUE;
}

void CFieldButton::DrawFrame(CDC &dc, CRect &rect, bool pressed, bool disabled) const {
    dc.FillRect(rect, GetSharedBrush(COLOR_3DFACE));
    if (m_hotTracking) {
        // Shadow at the top left looks sunken, highlight there looks raised. In any other state
        // just the plain background is left, which makes the button flat.
        if (pressed)
            dc.Draw3dRect(rect, GetSysColor(COLOR_3DSHADOW), GetSysColor(COLOR_3DHILIGHT));
        else if (m_underPointer && !disabled)
            dc.Draw3dRect(rect, GetSysColor(COLOR_3DHILIGHT), GetSysColor(COLOR_3DSHADOW));
        return;
    }
    if (m_outline) {
        dc.FrameRect(rect, GetSharedBrush(COLOR_BTNTEXT));
        rect.DeflateRect(1, 1);
    }
    // Behind an edit box it ends the frame of that: its round left corners lie outside.
    const bool endsEdit = !m_outline && TouchesEdit(*this);
    const CRect face = endsEdit ? CRect(rect.left - 3, rect.top, rect.right, rect.bottom) : rect;
    dc.DrawFrameControl(face, DFC_BUTTON,
                        DFCS_BUTTONPUSH | (pressed ? UINT(DFCS_PUSHED) : 0) | (disabled ? UINT(DFCS_INACTIVE) : 0));
    // Replaces the left side that was pushed out of the button with the sunken edge of the edit
    // box.
    if (endsEdit)
        dc.DrawEdge(rect, BDR_SUNKENOUTER, BF_LEFT);
}

static void DrawLine(CDC &dc, CPoint from, CPoint to) { // without its end point
    dc.MoveTo(from.x, from.y);
    dc.LineTo(to.x, to.y);
}

// Rows that get shorter by both ends, from an odd length down to 1.
static void DrawArrow(CDC &dc, CPoint centre, int length, bool down, const CBrush *brush) {
    // An odd length lets the arrow end in a single pixel. For 8 it becomes 7: from is -3 and
    // across -2, and the rows are 7, 5, 3 and 1 pixels long at -2 to 1 around the centre. For a
    // right arrow the rows become columns.
    length -= length % 2 == 0;
    int from = -(length / 2), across = -((length / 2 + 1) / 2);
    for (int to = from + length; from < to; ++from, --to, ++across)
        dc.FillRect((down ? CRect(from, across, to, across + 1) : CRect(across, from, across + 1, to)) + centre, brush);
}

void CFieldButton::DrawGlyph(CDC &dc, const CRect &rect, int colour) const {
    const int side = std::min(rect.Width(), rect.Height());
    // The glyph gets a square of the shorter side, less 2 pixels all round: an area of 12 by 17
    // leaves a box of 8.
    CRect box = AlignRectInRect(side, side, rect, 0, 0, kCentre);
    box.DeflateRect(2, 2);
    const CPoint centre = rect.CenterPoint(), middle = box.CenterPoint();
    const CPen *before = dc.SelectObject(GetSharedPen(colour));
    switch (m_glyph) {
    case kDownArrow:
    case kRightArrow:
        DrawArrow(dc, centre, box.Width(), m_glyph == kDownArrow, GetSharedBrush(colour));
        break;
    case kEllipsis:
        // Three dots of 2 by 2 pixels with gaps of 2, ten pixels in all, on the bottom of the box.
        for (int x : {0, 4, 8})
            dc.FillRect(CRect(CPoint(box.left + x, box.bottom - 2), CSize(2, 2)), GetSharedBrush(colour));
        break;
    case kAsterisk:
        // LineTo leaves out the end point, hence the uneven offsets. In a box of 8 from 0, both
        // diagonals run over columns 2 to 6 and cross at 4,4, where the straight lines meet as
        // well.
        DrawLine(dc, {box.left + 2, box.top + 2}, {box.right - 1, box.bottom - 1});
        DrawLine(dc, {box.left + 2, box.bottom - 2}, {box.right - 1, box.top + 1});
        DrawLine(dc, {box.left, middle.y}, {box.right, middle.y});
        DrawLine(dc, {middle.x, box.top}, {middle.x, box.bottom});
        break;
    case kCross:
        // Each diagonal is drawn twice, one pixel apart in height, to make it thicker.
        for (int y : {0, 1}) {
            DrawLine(dc, {box.left, box.top + y}, {box.right, box.bottom + y});
            DrawLine(dc, {box.left, box.bottom - y}, {box.right, box.top - y});
        }
        break;
    }
    // The pen is a shared one and must not stay selected in the caller's device context.
    dc.SelectObject(before);
}

void CFieldButton::DrawCornerMark(CDC &dc, CPoint at) const {
    const CBrush brush(m_cornerMark);
    // The rows shrink from 7 pixels to 1, which gives a triangle with its right angle at the top
    // left.
    for (int row = 0; row < 7; ++row)
        dc.FillRect(CRect(0, row, 7 - row, row + 1) + at, &brush);
}

void CFieldButton::OnMouseMove(UINT, CPoint) {
    // Only the first move over the button redraws it; the flag then holds until WM_MOUSELEAVE
    // clears it.
    if (m_hotTracking && !m_underPointer) {
        m_underPointer = true;
        Redraw();
    }
    Default();
}

LRESULT CFieldButton::OnMouseLeave(WPARAM, LPARAM) {
    if (m_underPointer) {
        m_underPointer = false;
        Redraw();
    }
    return Default();
}

// --- The edit box beside it

void CFieldButton::Enable(BOOL enable) {
    EnableWindow(enable);
    CWnd *edit = GetPreviousWindow();
    // Another kind of neighbour is left alone, and so is whatever lies before it.
    if (!IsOfClass(edit, "Edit"))
        return;
    edit->EnableWindow(enable);
    if (CWnd *label = edit->GetPreviousWindow(); IsOfClass(label, "Static"))
        label->EnableWindow(enable);
}

void CFieldButton::SetHintTexts(CHintToolTipCtrl *hints, BOOL set, const CString &editHint, const CString &buttonHint) {
    CWnd *edit = m_hWnd ? GetPreviousWindow() : nullptr;
    if (!hints || !edit)
        return;
    if (set) {
        hints->AddHint(edit, editHint);
        hints->AddHint(this, buttonHint);
    } else {
        hints->RemoveHint(edit);
        hints->RemoveHint(this);
    }
}

HWND FindFreeFieldButton(CDataExchange *exchange, int editId, const CFieldButton &button) {
    const CWnd *edit = button.m_hWnd ? nullptr : exchange->m_pDlgWnd->GetDlgItem(editId);
    const CWnd *next = edit ? edit->GetNextWindow() : nullptr;
    return next ? next->m_hWnd : HWND();
}

// --- Clicks and popups

BOOL CFieldButton::OnClicked() {
    // FALSE lets the click go on to the dialog.
    if (!m_clickAction)
        return FALSE;
    m_clickAction();
    return TRUE;
}

CPoint CFieldButton::GetPopupOrigin() const {
    const CRect rect = GetWindowRect();
    // For a button from 100,50 to 116,70 this is 116,50 with a right arrow, and 100,70 otherwise.
    return m_glyph == kRightArrow ? CPoint(rect.right, rect.top) : CPoint(rect.left, rect.bottom);
}

CPoint CFieldButton::GetPopupOriginAbove() const {
    const CRect rect = GetWindowRect();
    return {m_glyph == kRightArrow ? rect.right : rect.left, rect.top};
}

LRESULT CFieldButton::OnPopupSelected(WPARAM wParam, LPARAM lParam) {
    // Runs while the button may still be disabled and without the focus, since TakeBack comes
    // after it.
    OnPopupSelect(wParam, lParam);
    return TakeBack();
}

LRESULT CFieldButton::OnPopupClosed(WPARAM, LPARAM) {
    OnPopupClose();
    return TakeBack();
}

// A click into another control closes the popup too, and that control keeps the focus. The edit box beside the button
// was disabled when such a click reached it.
LRESULT CFieldButton::TakeBack() {
    // The handler that ran before may have destroyed the window.
    if (!m_hWnd)
        return 0;
    // Needed before SetFocus below, which has no effect on a disabled window.
    EnableWindow();
    const CWnd *focus = GetFocus();
    // A focused child window is a control the user has gone to. With no focus at all, or with it
    // on a top-level window such as the dialog, the button takes it.
    if (focus && (focus->GetStyle() & WS_CHILD))
        return 0;
    CWnd *edit = GetPreviousWindow();
    // A mouse button still held down over the edit box means that the click which closed the popup
    // was meant for it, so it gets the focus instead of the button.
    const bool isEditPressed =
        System().isKeyDown(VK_LBUTTON) && IsOfClass(edit, "Edit") && edit->m_hWnd == WindowFromPoint(GetCursorPos());
    isEditPressed ? edit->SetFocus() : SetFocus();
    return 0;
}
