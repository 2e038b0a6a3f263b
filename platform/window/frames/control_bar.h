#pragma once

#include "platform/window/core/wnd.h"

enum : UINT {
    AFX_IDW_CONTROLBAR_FIRST = 0xE800,
    AFX_IDW_TOOLBAR = 0xE800,
    AFX_IDW_STATUS_BAR = 0xE801,
    AFX_IDW_CONTROLBAR_LAST = 0xE8FF,
    AFX_IDW_PANE_FIRST = 0xE900, // what the bars leave
};

enum class EBarSide { left, top, right, bottom, floating }; // stored as numbers

// A bar at one side of a window, or floating in a small window of its own. Its owner is asked for the state of what it
// shows, and gets its commands.
class CControlBar : public CWnd {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    // The side comes from the CBRS_ word of the style.
    BOOL CreateBar(CWnd *parent, DWORD style, UINT id);

    EBarSide GetSide() const { return m_side; }
    EBarSide GetDockingSide() const { return m_dockingSide; } // where it is, or was before it floated
    bool IsVertical() const { return m_side == EBarSide::left || m_side == EBarSide::right; }
    bool IsFloating() const { return m_side == EBarSide::floating; }
    // The place on the screen counts for a floating bar only.
    void Dock(EBarSide side, CPoint floatingPlace = {});
    CPoint GetFloatingPlace() const;
    void Show(BOOL show);
    bool IsShown() const { return m_shown; }
    // Side and visibility, as "Toolbar..." values under that key of the settings store. FALSE when nothing is stored.
    BOOL LoadState(const CString &key, const CString &name);
    BOOL SaveState(const CString &key, const CString &name);
    CWnd *GetDockOwner() const { return FromHandle(m_dockOwner); }

    // Docked: its length along the side doesn't count.
    virtual CSize GetBarSize(bool vertical) const = 0;
    virtual void UpdateState(CCmdTarget & /*target*/, BOOL /*disableIfNoHandler*/) {}

protected:
    void LayOutOwner();

private:
    void ShowFloatingFrame();
    LRESULT OnSizeParent(WPARAM wParam, LPARAM lParam);
    LRESULT OnIdleUpdate(WPARAM wParam, LPARAM lParam);

    EBarSide m_side = EBarSide::top, m_dockingSide = EBarSide::top;
    bool m_shown = false;
    HWND m_dockOwner;
    std::unique_ptr<CWnd> m_floatingFrame;
};

// Lets the bars among the children with those ids take their share of the client area, or only asks what they would
// take. The child with the last id gets the rest, which is returned.
CRect RepositionBars(CWnd &parent, UINT firstId, UINT lastId, UINT restId = 0, bool move = true);
