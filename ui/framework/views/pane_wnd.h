#pragma once

#include "platform/window/frames/splitter_wnd.h"
#include "ui/framework/windows/hint_tool_tip.h"

#include <deque>

struct CPaneRecord {
    CWnd *window; // a view, a splitter window or another CPaneWnd
    CString title;
    int userValue = -1;
    CString tip;
    std::unique_ptr<CWnd> owned; // a splitter window; the others delete themselves
};

// Several windows in one place, of which one is shown; the view in it is the frame's active one. A window of this kind
// adds its panes in CreatePanes.
class CPaneWnd : public CWnd {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    BOOL Create(const char *className, const char *text, DWORD style, const RECT &rect, CWnd *parent, UINT id,
                void *createContext = nullptr) override;

    // The first one added is shown. Null when its window could not be made.
    CPaneRecord *AddPane(int userValue, const char *title, const CRuntimeClass &type, CCreateContext *context);
    BOOL ActivatePane(int index);
    int GetActivePane() const { return m_activePane; } // -1 without any
    CWnd *GetActivePaneWindow() const { return GetPaneWindow(m_activePane); }
    CWnd *GetPaneWindow(int index) const; // null for an index without a pane
    int GetPaneCount() const { return int(m_panes.size()); }
    int FindPane(const CWnd *window) const; // the number of panes when it is none of them
    CSplitterWnd *GetParentSplitter() const { return DynamicDownCast<CSplitterWnd>(GetParent()); }

    virtual CRect GetPaneArea() const { return GetClientRect(); }
    virtual BOOL CreateControls() { return TRUE; } // those around the panes
    virtual void LayoutPanes();
    virtual void CreatePanes(CCreateContext * /*context*/) {}
    virtual void OnPaneAdded(const CPaneRecord & /*pane*/) {}
    virtual BOOL CanActivatePane(int /*now*/, int /*next*/) { return TRUE; }
    virtual void OnPaneActivated(int /*before*/, int /*now*/) {}

    BOOL OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) override; // the shown pane comes first
    BOOL PreTranslateMessage(MSG *message) override;
    void PostNcDestroy() override;

    CHintToolTipCtrl m_hints{this};
    BOOL m_autoDelete = TRUE; // with its window

protected:
    std::deque<CPaneRecord> m_panes;

private:
    void OnDestroy();
    void OnSize(UINT how, int cx, int cy);
    void OnSetFocus(CWnd *from);

    int m_activePane = -1;
};

// Holds the place until there is something to show.
class CBlankPaneWnd : public CPaneWnd {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    void CreatePanes(CCreateContext *context) override;
};
