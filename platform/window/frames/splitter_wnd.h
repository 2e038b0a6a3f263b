#pragma once

#include "platform/window/frames/view.h"

// Divides its parent into rows and columns of panes, with bars between them that can be dragged.
class CSplitterWnd : public CWnd {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    BOOL CreateStatic(CWnd *parent, int rows, int columns, DWORD style = WS_CHILD | WS_VISIBLE, UINT id = 0);
    BOOL CreateView(int row, int column, const CRuntimeClass &type, CSize size, CCreateContext *context);

    int GetRowCount() const { return int(m_rows.size()); }
    int GetColumnCount() const { return int(m_columns.size()); }
    UINT IdFromRowCol(int row, int column) const;
    CWnd *GetPane(int row, int column) const { return GetDlgItem(int(IdFromRowCol(row, column))); }
    BOOL IsChildPane(const CWnd *window, int *row = nullptr, int *column = nullptr) const;

    // The last row and column take what is left.
    void SetRowInfo(int row, int idealHeight, int minimumHeight) { SetInfo(m_rows, row, idealHeight, minimumHeight); }
    void GetRowInfo(int row, int &height, int &minimumHeight) const { GetInfo(m_rows, row, height, minimumHeight); }
    int GetIdealRowHeight(int row) const { return m_rows.at(row).ideal; } // as it was set or dragged
    void SetColumnInfo(int column, int idealWidth, int minimumWidth) {
        SetInfo(m_columns, column, idealWidth, minimumWidth);
    }
    void GetColumnInfo(int column, int &width, int &minimumWidth) const {
        GetInfo(m_columns, column, width, minimumWidth);
    }
    virtual void RecalcLayout();

    // The pane that the frame's active view lies in.
    virtual CWnd *GetActivePane(int *row = nullptr, int *column = nullptr) const;
    virtual void SetActivePane(int row, int column, CWnd *window = nullptr);
    virtual void OnDrawSplitter(CDC *dc, const RECT &bar);

    // What the panes do not take goes to the parent.
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT *result) override;

private:
    struct CStrip { // a row or column
        int ideal = 0, minimum = 0, current = 0;
    };
    struct CHit { // the bars after that row and column
        int row = -1, column = -1;
    };
    static void SetInfo(std::vector<CStrip> &strips, int index, int ideal, int minimum);
    static void GetInfo(const std::vector<CStrip> &strips, int index, int &current, int &minimum);
    static void LayOut(std::vector<CStrip> &strips, int room);
    CHit HitTest(CPoint client) const;

    void OnPaint();
    void OnSize(UINT how, int cx, int cy);
    void OnSetFocus(CWnd *from);
    BOOL OnSetCursor(CWnd *window, UINT hitTest, UINT message);
    void OnLButtonDown(UINT keys, CPoint client);
    void OnMouseMove(UINT keys, CPoint client);
    void OnLButtonUp(UINT keys, CPoint client);

    std::vector<CStrip> m_rows, m_columns;
    CHit m_tracked;
    CPoint m_grab; // where inside the bar it was taken
};
