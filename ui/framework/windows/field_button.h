#pragma once

#include "platform/window/controls/button.h"
#include "ui/framework/drawing/item_face.h"

#include <functional>

class CDataExchange;
class CHintToolTipCtrl;

// The small button right behind an edit box, which opens a chooser for it; also a button that acts on a list. In a
// dialog source it is an owner-drawn button without an id.
class CFieldButton : public CButton {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    enum EGlyph { kNoGlyph, kDownArrow, kRightArrow, kEllipsis, kAsterisk, kCross };

    // The look; Redraw shows a change.
    int m_glyph = kNoGlyph;                   // in place of the face; popups open beside a button with a right arrow
    CItemFace m_face;                         // with the window's text as its caption
    COLORREF m_cornerMark = kAutomaticColour; // of a small triangle on the face; automatic: none
    BOOL m_outline = FALSE;                   // black, around the button
    BOOL m_hotTracking = FALSE;               // flat until the pointer comes
    BOOL m_autoDelete = FALSE;                // with its window
    void Redraw();

    // In place of telling the dialog.
    void SetClickAction(std::function<void()> action) { m_clickAction = std::move(action); }
    // With its edit box and the label before that.
    void Enable(BOOL enable);
    // Adds them to those of the edit box and the button, or removes both.
    void SetHintTexts(CHintToolTipCtrl *hints, BOOL set, const CString &editHint, const CString &buttonHint);

    // Where a popup hangs from, and where it stands when there is no room below (FitPopupRect).
    CPoint GetPopupOrigin() const;
    CPoint GetPopupOriginAbove() const;
    // What its popup reports once it has gone; the button is then enabled again and has the focus.
    virtual void OnPopupSelect(WPARAM /*wParam*/, LPARAM /*lParam*/) {}
    virtual void OnPopupClose() {}

    BOOL DrawItem(DRAWITEMSTRUCT *item) override;
    void PostNcDestroy() override;

protected:
    virtual BOOL OnClicked(); // TRUE keeps it from the dialog

private:
    void DrawFrame(CDC &dc, CRect &rect, bool pressed, bool disabled) const;
    void DrawGlyph(CDC &dc, const CRect &rect, int colour) const;
    void DrawCornerMark(CDC &dc, CPoint at) const;

    void OnMouseMove(UINT keys, CPoint at);
    LRESULT OnMouseLeave(WPARAM wParam, LPARAM lParam);
    LRESULT OnPopupSelected(WPARAM wParam, LPARAM lParam);
    LRESULT OnPopupClosed(WPARAM wParam, LPARAM lParam);
    LRESULT TakeBack();

    std::function<void()> m_clickAction;
    bool m_underPointer = false;
};

// The window behind an edit box, for a button that attaches itself; null once the button has one.
HWND FindFreeFieldButton(CDataExchange *exchange, int editId, const CFieldButton &button);
