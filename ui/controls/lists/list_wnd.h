#pragma once

#include "platform/window/accessibility/spoken_items.h"
#include "platform/window/core/wnd.h"

struct CListColours {
    COLORREF text, background;
};

// What a list tells its parent, by WM_NOTIFY.
enum : int {
    LWN_ACTIVATE = 1, // by double click or Enter
    LWN_CARETCHANGE,
    LWN_CONTEXTMENU,
};
struct NMLISTITEM : NMHDR {
    int index = -1;       // -1 = none
    UINT keys = 0;        // MK_SHIFT, MK_CONTROL
    CPoint point{-1, -1}; // of the mouse, in the list; -1 from the keyboard
};

// A list of any length, which holds no items: a subclass draws the rows in sight. All are of one height. One row, the
// caret, is the selected one.
class CListWnd : public CWnd, public CSpokenItems {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    ~CListWnd() override;

    // In a dialog source the control is a "LISTWND". Its object waits for it from before the dialog is made.
    void RegisterInstance(UINT controlId);
    BOOL Create(DWORD style, const RECT &rect, CWnd *parent, UINT id);

    // --- Rows
    void SetItemCount(int count); // also when only their contents have changed
    void SetExtents(int width, int rowHeight);
    int GetItemCount() const { return m_count; }
    int GetRowHeight() const { return m_rowHeight; }
    // What of a row is in sight. That of row -1 is where the focus is shown without a caret.
    CRect GetItemRect(int index) const;
    void InvalidateItem(int index);
    CListColours GetItemColours(bool selected, int index) const;

    // --- The caret, -1 for none
    int GetCaretIndex() const { return m_caretIndex; }
    void SetCaretIndex(int index); // neither scrolls nor notifies
    void EnsureCaretVisible(BOOL centre);
    int FindSelectable(int index) const; // that row, else the next below, else the next above; -1 for none
    bool IsInteractive() const;          // may the user move it? He is told why not

    // --- Place
    int GetTopIndex() const { return m_topIndex; }
    int GetFullRows() const { return m_fullRows; }       // wholly in sight
    int GetVisibleRows() const { return m_visibleRows; } // the same, with one that is cut off
    int GetHorizontalOffset() const { return m_hOffset; }
    virtual void ScrollTo(int x, int topIndex);

    // --- For a screen reader
    virtual CString GetRowText(int /*row*/) const { return {}; }
    int GetSpokenCount() const override { return m_count; }
    int GetSpokenCurrent() const override { return m_caretIndex; }
    CSpokenItem GetSpokenItem(int row) const override;

    BOOL m_systemColours = TRUE; // else those that the user has chosen for lists
    BOOL m_stripes = TRUE;       // with the latter
    BOOL m_paintBottomUp = FALSE;

protected:
    virtual void OnBeginPaint(CDC * /*dc*/) {}
    virtual void DrawItem(CDC *dc, const CRect &rect, int index, bool isCaret) = 0;
    virtual void DrawBackground(CDC *dc, const CRect &rect); // below the last row
    virtual void DrawFocus(CDC *dc, const CRect &rect);
    virtual void OnEndPaint(CDC * /*dc*/) {}

    virtual void OnItemActivate(UINT keys, int index);
    virtual void OnItemContextMenu(UINT keys, int index, CPoint at);
    virtual void OnCaretChange();
    virtual void OnItemClick(CPoint at, int index); // before the caret moves there
    virtual void OnHorzKey(UINT key);               // VK_LEFT, VK_RIGHT
    virtual void OnEditItem() {}

    virtual BOOL IsItemSelectable(int /*index*/) const { return TRUE; }
    // May the caret move? The user is told the reason, if there is one.
    virtual BOOL CanInteract(CString & /*reason*/) const { return TRUE; }

    void Notify(NMHDR &notice, int code);
    int ClickAt(CPoint at); // the row that is then the caret; -1 when there was none to click on
    void OnScroll(int bar, UINT code, int position);
    CRect GetRowsRect() const;

    void OnKeyDown(UINT key, UINT repeat, UINT flags);
    void OnLButtonDown(UINT, CPoint at) { ClickAt(at); }
    void OnLButtonDblClk(UINT keys, CPoint at);

    int m_headerHeight = 0, m_footerHeight = 0; // kept clear for the subclass

private:
    bool IsValid(int index) const { return index >= 0 && index < m_count; }
    bool IsSelectable(int index) const { return IsValid(index) && IsItemSelectable(index); }
    int FindSelectableForward(int index) const;
    int FindSelectableBackward(int index) const;
    void RecalcLayout();
    void SetBar(int bar, int limit, int page);
    enum EEdge { atTop, atBottom };
    void ShowCaretAt(EEdge edge);
    void MoveCaretTo(int index, EEdge edge);
    void MoveCaretBy(int rows);

    void OnSize(UINT how, int cx, int cy);
    void OnPaint();
    void OnHScroll(UINT code, int position, CWnd *) { OnScroll(SB_HORZ, code, position); }
    void OnVScroll(UINT code, int position, CWnd *) { OnScroll(SB_VERT, code, position); }
    void OnRButtonDown(UINT keys, CPoint at);
    BOOL OnMouseWheel(UINT keys, short turn, CPoint at);
    void OnContextMenu(CWnd *window, CPoint screen);
    void OnFocusChange(CWnd *) { InvalidateItem(m_caretIndex); }
    void OnEnable(BOOL) { Invalidate(); }
    UINT OnGetDlgCode() { return DLGC_WANTARROWS | DLGC_WANTCHARS; }

    int m_count = 0, m_contentWidth = 0, m_rowHeight = 0;
    int m_caretIndex = -1;
    int m_topIndex = 0, m_hOffset = 0;
    int m_fullRows = 0, m_visibleRows = 0;
    int m_vMax = 0, m_hMax = 0; // the largest of the two places
    bool m_inLayout = false;
};
