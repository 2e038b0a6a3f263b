#pragma once

#include "platform/window/list_view/list_ctrl.h"
#include "ui/controls/creation/own_controls.h"
#include "ui/controls/dragging/drop_handler.h"

using CMyHeaderCtrl = TOwnControl<CHeaderCtrl>;

// The program's list with columns.
class CMyListCtrl : public CListCtrl {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CMyListCtrl();

    // Nothing is drawn until the outermost pair has ended.
    void BeginUpdate();
    void EndUpdate();
    void RedrawAll();

    // To the widest of content, title and the least width: one column, or with -1 all.
    virtual void AutoSizeColumns(int column, int leastWidth);
    virtual int AutoSizeColumnToContent(int column);
    virtual int AutoSizeColumnToHeader(int column);

    BOOL IsOwnerDrawFixed() const { return (GetStyle() & LVS_OWNERDRAWFIXED) != 0; }
    int MeasureRowHeight(const CFont *font);
    int MeasureHeaderHeight(const CFont *font);
    virtual void RemeasureItems() { MeasureRows(); }

    // --- Asked by its header
    virtual void LayoutHeader(HDLAYOUT &layout);
    virtual void OnColumnResized() { RedrawAll(); }
    virtual BOOL CanAutoSizeOnDividerDblClk(int /*column*/) const { return m_autoSizeOnDividerDblClk; }

    // It gives and takes nothing; a kind of list that does puts its own in its place before it has a window.
    std::unique_ptr<CDropHandler> m_dropHandler = std::make_unique<CDropHandler>();
    BOOL m_rowHeightFromFont = TRUE; // a new font changes the height of owner-drawn rows
    BOOL m_autoSizeOnDividerDblClk = TRUE;
    BOOL m_autoDelete = FALSE; // with its window

    void PostNcDestroy() override;

private:
    int OnCreate(CREATESTRUCT *create);
    LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    BOOL OnMeasureItem(WPARAM wParam, LPARAM lParam, LRESULT *result);
    void OnFocusChanged(CWnd *other);
    BOOL OnBeginDrag(NMHDR *notice, LRESULT *result);
    void OnMouseMove(UINT keys, CPoint at);
    LRESULT OnPressEnded(WPARAM wParam, LPARAM lParam);

    int m_updateDepth = 0;
    int m_textHeight = 0, m_headerTextHeight = 0; // 0 until they are measured
};

// Leaves its height and what happens to its columns to the list.
class CListHeaderCtrl : public CMyHeaderCtrl {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

private:
    CMyListCtrl &GetList() const;
    LRESULT OnLayout(WPARAM wParam, LPARAM lParam);
    BOOL OnEndTrack(NMHDR *notice, LRESULT *result);
    LRESULT OnResized(WPARAM wParam, LPARAM lParam);
    BOOL OnDividerDblClick(NMHDR *notice, LRESULT *result);
};
