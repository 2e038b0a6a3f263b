#pragma once

#include "platform/data/base/collections.h"
#include "platform/window/accessibility/spoken_items.h"
#include "ui/framework/windows/my_wnd.h"

#include <optional>
#include <vector>

class CPicture;

// The pictures of one folder, in cells of equal size. Dragging the corner of one changes them all.
class CThumbnailGrid : public CMyWnd, public CSpokenItems {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CThumbnailGrid();
    BOOL Create(const char *className, const char *text, DWORD style, const RECT &rect, CWnd *parent, UINT id,
                void *createParams = nullptr) override;

    void SetSettingsKey(const CString &section, const CString &entry); // where the size of the cells is kept
    void SetFolder(const CString &path);
    int GetCount() const { return m_names.GetSize(); }
    CRect GetCellRect(int index) const;
    int GetSpokenCount() const override { return GetCount(); }
    int GetSpokenCurrent() const override { return m_selection; }
    CSpokenItem GetSpokenItem(int index) const override {
        return {.text = m_names[index], .rect = GetCellRect(index), .selected = index == m_selection};
    }

    int GetSelection() const { return m_selection; } // -1 for none
    void SetSelection(int index);
    void SelectByName(const CString &name);
    CString GetSelectedName() const { return m_selection < 0 ? CString() : m_names[m_selection]; }
    CString GetSelectedPath() const;

    HWND m_ownerDialog; // a double click on a picture presses its OK

private:
    void Layout();
    int GetLastFirstRow() const;
    void ScrollToRow(int row);
    int FindCell(CPoint at) const;   // -1 for none
    int FindCorner(CPoint at) const; // the cell that has it
    int GetKeyTarget(UINT key) const;
    void InvalidateCell(int index);

    void DrawContents(CDC &dc, int index) const;
    void InvertTracker();
    void EndResize(bool apply);

    void OnPaint();
    void OnTimer(UINT id);
    void OnSize(UINT, int, int) { Layout(); }
    void OnVScroll(UINT code, int position, CWnd *bar);
    BOOL OnMouseWheel(UINT keys, short turn, CPoint screen);
    void OnKeyDown(UINT key, UINT repeat, UINT flags);
    UINT OnGetDlgCode() { return DLGC_WANTARROWS; }
    void OnLButtonDown(UINT keys, CPoint at);
    void OnRButtonDown(UINT keys, CPoint at);
    void OnLButtonDblClk(UINT keys, CPoint at);
    void OnMouseMove(UINT keys, CPoint at);
    void OnLButtonUp(UINT, CPoint) { EndResize(true); }
    LRESULT OnCaptureChanged(WPARAM, LPARAM) { return EndResize(false), 0; }
    BOOL OnSetCursor(CWnd *window, UINT hitTest, UINT message);

    CString m_section, m_entry;
    CString m_folder;
    CStringArray m_names;
    int m_selection = -1;
    CSize m_cell;
    int m_columns = 1, m_fullRows = 1, m_firstRow = 0;
    std::vector<int> m_lateCells;   // painted empty
    std::optional<CRect> m_tracker; // while a corner is dragged
    CPoint m_grab;                  // from the pointer to that corner
};
