#pragma once

#include "platform/window/drawing/tools.h"
#include "platform/window/frames/control_bar.h"

struct CToolBarButton {
    UINT id = 0; // of its command; 0 = a separator
    DWORD style = TBSTYLE_BUTTON;
    UINT data = 0;  // the program's own, such as the command of the arrow
    int image = -1; // among the pictures of the bar
    BOOL enabled = TRUE;
    int check = 0;
    friend bool operator==(const CToolBarButton &, const CToolBarButton &) = default;
};

// A row or column of buttons with pictures. A button with TBSTYLE_DROPDOWN has an arrow, which sends TBN_DROPDOWN. The
// bar is dragged by the grip in front of the buttons: to any side of its owner, or away from it.
class CToolBar : public CControlBar {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    BOOL Create(CWnd *parent, DWORD style = WS_CHILD | WS_VISIBLE | CBRS_TOP, UINT id = AFX_IDW_TOOLBAR);
    BOOL LoadToolBar(UINT id); // commands of the resources, with pictures in the same order
    void SetImageList(std::shared_ptr<const CImageList> images);
    void EnableDocking(BOOL enable) { m_canBeDragged = enable; }

    int GetButtonCount() const { return int(m_buttons.size()); }
    const CToolBarButton *GetButton(int index) const;
    BOOL InsertButton(int index, const CToolBarButton &button); // -1 = at the end
    BOOL DeleteButton(int index);
    int CommandToIndex(UINT id) const;
    CRect GetItemRect(int index) const;

    CSize GetBarSize(bool vertical) const override;
    void UpdateState(CCmdTarget &target, BOOL disableIfNoHandler) override;

private:
    struct CHit {
        int index = -1;
        bool onArrow = false;
        friend bool operator==(const CHit &, const CHit &) = default;
    };

    void Changed(); // the buttons take another room
    CSize GetButtonSize(const CToolBarButton &button, bool vertical) const;
    CHit HitTest(CPoint client) const;
    bool IsOnGrip(CPoint client) const;
    void Highlight(CHit hit);
    void DrawButton(CDC &dc, int index) const;
    void DockAt(CPoint screen);

    void OnPaint();
    void OnMouseMove(UINT keys, CPoint client);
    void OnLButtonDown(UINT keys, CPoint client);
    void OnLButtonUp(UINT keys, CPoint client);
    LRESULT OnMouseLeave(WPARAM wParam, LPARAM lParam);
    LRESULT OnCaptureChanged(WPARAM wParam, LPARAM lParam);
    LRESULT OnAutoSize(WPARAM wParam, LPARAM lParam);

    std::vector<CToolBarButton> m_buttons;
    std::shared_ptr<const CImageList> m_images;
    CSize m_imageSize{16, 15};
    bool m_canBeDragged = false, m_dragged = false;
    CHit m_hot, m_pressed;
};
