#pragma once

#include "platform/window/core/wnd.h"

#include <optional>
#include <vector>

enum : UINT { HDM_LAYOUT = 0x1205 }; // lParam: HDLAYOUT *
// To the parent, with NMHEADER. A divider belongs to the column at its left.
enum : int { HDN_DIVIDERDBLCLICK = -305, HDN_ENDTRACK = -307, HDN_ITEMCHANGED = -301 };

struct NMHEADER : NMHDR {
    int column = 0;
};
struct HDLAYOUT {
    CRect room;   // the header takes its top
    CRect header; // and answers this
};

// The titles of columns, with dividers that are dragged.
class CHeaderCtrl : public CWnd {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    static constexpr int kTextMargin = 6; // at each side, of a title and of the cells below it

    BOOL Create(CWnd *parent, UINT id); // without columns; its parent lays it out

    int InsertItem(int column, const CString &title, int width);
    int GetItemCount() const { return int(m_columns.size()); }
    int GetItemWidth(int column) const { return Has(column) ? m_columns[column].width : -1; }
    BOOL SetItemWidth(int column, int width);
    int GetItemLeft(int column) const; // that of the count is the width of all
    int GetTitleWidth(int column) const;

protected:
    LRESULT OnLayout(WPARAM wParam, LPARAM lParam);

private:
    struct CColumn {
        CString title;
        int width;
    };
    bool Has(int column) const { return column >= 0 && column < GetItemCount(); }
    std::optional<int> FindDivider(int x) const;
    void Notify(int code, int column) const;

    void OnPaint();
    BOOL OnSetCursor(CWnd *window, UINT hitTest, UINT message);
    void OnLButtonDown(UINT keys, CPoint at);
    void OnLButtonDblClk(UINT keys, CPoint at);
    void OnMouseMove(UINT keys, CPoint at);
    LRESULT OnTrackingEnded(WPARAM wParam, LPARAM lParam);

    std::vector<CColumn> m_columns;
    std::optional<int> m_tracked;
    int m_grip = 0; // from the tracked divider to the pointer
};
