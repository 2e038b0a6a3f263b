#pragma once

#include "ui/framework/windows/popup_wnd.h"

#include <array>
#include <vector>

using CCustomColours = std::array<COLORREF, 16>;

// The named colours in a grid. Above it may stand a cell for the automatic colour, below it one that opens the
// desktop's colour dialog. The owner is told the colour as the second value.
class CColourPopup : public CPopupWnd {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    // Without custom colours or a top text, their cell is left out.
    CColourPopup(CPoint origin, CPoint above, CWnd *owner, COLORREF colour, CCustomColours *customColours,
                 const CString &topText);

    enum ECell : int { kTopCell = -3, kOtherCell = -2, kNoCell = -1 }; // colours count from 0
    CRect GetCellRect(int cell) const;

    void CloseChosen() override;
    void CloseCancelled() override;

private:
    CSize Layout();
    std::vector<int> GetCells() const; // from the top
    int FindCell(COLORREF colour) const;
    int HitTest(CPoint at) const;
    int GetNeighbour(UINT key) const;
    void SetHotCell(int cell);
    bool ChooseOtherColour();

    void DrawTextCell(CDC &dc, int cell) const;
    void DrawColourCell(CDC &dc, int cell) const;

    void OnPaint();
    void OnMouseMove(UINT keys, CPoint at);
    void OnLButtonUp(UINT keys, CPoint at);
    void OnKeyDown(UINT key, UINT repeat, UINT flags);

    const HWND m_owner;
    const COLORREF m_initialColour;
    COLORREF m_colour;
    CCustomColours *const m_customColours;
    const CString m_topText, m_otherText;
    CRect m_topRect, m_otherRect;
    CPoint m_gridOrigin;
    int m_hotCell = kNoCell, m_chosenCell = kNoCell;
};
