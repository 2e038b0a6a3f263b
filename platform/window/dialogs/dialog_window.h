#pragma once

// Private to the layer.

#include "platform/window/core/window_tree.h"

// How a dialog treats what its program leaves to it. One that is higher than its screen gives way: the buttons at its
// bottom move up, over whatever is empty, and what no longer fits above them scrolls.
class CDialogBehaviour : public CBehaviour {
public:
    using CBehaviour::CBehaviour;
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;
    CRect GetRoomOf(const CNode &child) const override;

    void FitHeight(int most);
    void ShowControl(const CNode &control); // scrolls it into sight

private:
    void GoToControl(WPARAM wParam, LPARAM isWindow);
    std::vector<HWND> FindButtonRow() const;
    bool IsInButtonRow(const CNode &child) const;
    void UpdateBar();
    void ScrollTo(int position);

    UINT m_defaultId = 0;
    int m_wantedHeight = 0, m_fittedHeight = 0;
    int m_scrollEdge = 0; // the lower end of what scrolls
    std::vector<HWND> m_buttonRow;
};
