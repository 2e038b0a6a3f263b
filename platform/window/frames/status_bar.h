#pragma once

#include "platform/window/drawing/tools.h"
#include "platform/window/frames/control_bar.h"

// One part of a status bar, up to that x; -1 = the right edge.
struct CStatusPart {
    CString text;
    int right = -1;
    bool border = true;
};

constexpr int kSimplePart = 255; // the only one of a simple bar
constexpr UINT SBT_NOBORDERS = 0x100;

// The control at the foot of a window: parts that the program sets by message or member.
class CStatusBarCtrl : public CWnd {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    // As high as its texts need, at the bottom of the parent.
    BOOL Create(DWORD style, const RECT &rect, CWnd *parent, UINT id);
    BOOL SetParts(const std::vector<int> &rightEdges) {
        return BOOL(SendMessage(SB_SETPARTS, rightEdges.size(), LPARAM(rightEdges.data())));
    }
    BOOL SetText(const char *text, int part, UINT style = 0) {
        return BOOL(SendMessage(SB_SETTEXT, part | style, LPARAM(text)));
    }
    CString GetText(int part) const;
    void SetSimple(BOOL simple) { SendMessage(SB_SIMPLE, simple); }

private:
    void OnPaint();
    LRESULT OnSetParts(WPARAM count, LPARAM rightEdges);
    LRESULT OnSetText(WPARAM part, LPARAM text);
    LRESULT OnSimple(WPARAM simple, LPARAM);
    CStatusPart *FindPart(int part);

    std::vector<CStatusPart> m_parts{1};
    CStatusPart m_simplePart;
    bool m_isSimple = false;
};

// The status bar of a frame or dialog. Its first pane takes what the others leave; they are as wide as the text of the
// string table with their id, and are kept up to date by the handlers of that id.
class CStatusBar : public CControlBar {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    BOOL Create(CWnd *parent, DWORD style = WS_CHILD | WS_VISIBLE | CBRS_BOTTOM, UINT id = AFX_IDW_STATUS_BAR);
    BOOL SetIndicators(const UINT *ids, int count);
    BOOL SetPaneText(int index, const char *text, BOOL update = TRUE);
    CString GetPaneText(int index) const;

    CSize GetBarSize(bool vertical) const override;
    void UpdateState(CCmdTarget &target, BOOL disableIfNoHandler) override;

private:
    struct CPane {
        UINT id = 0;
        int width = 0;
        CString text;
    };
    void OnPaint();
    std::vector<CPane> m_panes;
};
