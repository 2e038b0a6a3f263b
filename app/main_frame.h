#pragma once

#include "app/main_pane.h"
#include "core/terms/terms.h"
#include "platform/window/frames/frame_wnd.h"
#include "platform/window/frames/status_bar.h"
#include "ui/controls/menus/icon_menu.h"
#include "ui/controls/menus/my_tool_bar.h"

#include <deque>

// A wheel turned over its bars does nothing.
class CMainSplitterWnd : public CSplitterWnd {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

private:
    BOOL OnMouseWheel(UINT, short, CPoint) { return TRUE; }
};

// The main window: the records above, what shows one of them below. Its state is kept under "FrameState_2.07".
class CMainFrame : public CFrameWnd {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    BOOL LoadFrame(UINT id, CCreateContext *context) override;
    BOOL OnCreateClient(CREATESTRUCT *create, CCreateContext *context) override;
    void ActivateFrame(int show = -1) override;
    BOOL OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) override;

    void RebuildMainMenu(); // once all commands are known
    void FollowWords();     // builds it anew when the words have changed since
    virtual BOOL CanCloseMainFrame();
    CMainPane *GetRecordListPane() const { return m_recordPane; }
    CMyToolBar &GetToolBar() { return m_toolBar; }

    // The height of the upper row, for each kind of record. A window too small for it shows less, and forgets nothing.
    void RestoreSplitterPosition(int kind);
    void SaveSplitterPosition(int kind);

    // A message that comes while a form is prepared waits until the loop is free; they are shown one after the other.
    void QueueFrameMessage(const CString &promptKey, const CString &text);
    // Drops a menu below the toolbar button that was pressed; the position of the chosen item, or -1.
    int TrackDropDownMenu(CIconPopupMenu &menu);

private:
    int OnCreate(CREATESTRUCT *create);
    BOOL CreateBars();
    void AddDebugMenu();
    void OnDestroy();
    void OnClose();
    void OnSysColorChange();
    LRESULT OnQueryEndSession(WPARAM wParam, LPARAM lParam);
    LRESULT OnEndSession(WPARAM wParam, LPARAM lParam);
    LRESULT OnCommandHelp(WPARAM wParam, LPARAM lParam);
    void OnSize(UINT how, int cx, int cy);
    void OnTimer(UINT) { ShowNextFrameMessage(); } // and each tick lets idle work run
    void ExchangeFramePlacement(BOOL save, int *show = nullptr);
    void ShowNextFrameMessage();
    void OnUpdateClockPane(CCmdUI *ui);
    void OnUpdateLockPane(CCmdUI *ui);
    void OnToolbarDropDown(NMHDR *notice, LRESULT *result);

    CMainSplitterWnd m_splitter;
    CStatusBar m_statusBar;
    CMyToolBar m_toolBar;
    CIconMenu m_mainMenu;
    std::vector<CUserTerm> m_menuWords;
    CMainPane *m_recordPane = nullptr; // deletes itself
    CRect m_dropDownButton;
    UINT m_firstDropped = 1, m_lastDropped = 0; // commands of its menu, which nobody else knows
    struct CQueuedMessage {
        CString promptKey, text;
    };
    std::deque<CQueuedMessage> m_messages;
    bool m_wasActivated = false;
    bool m_savesAtEnd = false;      // of the session: what was entered since it was agreed to
    bool m_hasDefaultSplit = false; // until the user moves the bar
    int m_restoredHeight = 0;
};
