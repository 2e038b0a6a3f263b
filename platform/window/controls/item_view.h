#pragma once

// Private to the layer: items one below the other in a window that scrolls, as list boxes and the open lists of combo
// boxes show them.

#include "platform/window/controls/items.h"

class CItemView : public CControl {
public:
    CItemView(CNode &node, std::shared_ptr<CItems> items);
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

protected:
    virtual bool IsSelected(int index) const = 0;
    virtual bool IsFocused(int /*index*/) const { return false; }

    CItems &Items() const { return *m_items; }
    void ShowItems(std::shared_ptr<CItems> items) { m_items = std::move(items), OnItemsChanged(); }
    void OnItemsChanged(); // more, fewer, higher
    int SetTop(int index); // where it came to stand
    int GetTop() const { return m_top; }
    void EnsureVisible(int index);
    int GetPageSize(int first) const; // how many whole items fit from that one on, at least 1
    CRect GetItemRect(int index) const;
    int HitTest(CPoint client) const; // beyond the last item its count; above the client area the one before the top
    void RedrawItem(int index) { Redraw(GetItemRect(index)); }

private:
    int GetLastTop() const;
    void OnScroll(int bar, UINT code, int position);
    void Paint() override;

    std::shared_ptr<CItems> m_items;
    bool m_hasBar[2]; // by style; shown only while there is more than fits
    int m_top = 0;    // the first visible item
    int m_left = 0;   // pixels scrolled off
    int m_extent = 0;
    std::vector<int> m_tabStops; // pixels
};
