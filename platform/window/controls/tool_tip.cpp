/*
 * Shows a small text beside the pointer once it has rested on a registered window. Mouse messages
 * arrive through TTM_RELAYEVENT; OnRelayed works out the tool and starts the show timer, and
 * OnTimer calls Show, which fetches the text, places the window and starts two more timers. One of
 * these ends the tip after its time, the other when the pointer has left the tool. m_current and
 * m_quiet carry the state between these steps, while Pop just stops the timers and hides the
 * window.
 */
#include "platform/window/controls/tool_tip.h"

#include "platform/data/system/system.h"
#include "platform/window/accessibility/spoken_names.h"
#include "platform/window/controls/control.h"
#include "platform/window/core/behaviours.h"

#include <map>
#include <optional>

const CRuntimeClass CToolTipCtrl::kClass{"CToolTipCtrl", &CWnd::kClass};

BOOL CToolTipCtrl::Create(CWnd *owner, DWORD style) {
    // The empty rectangle will do, since Show sets size and position before the window is seen.
    return CreateEx(WS_EX_TOOLWINDOW | WS_EX_TOPMOST, "ToolTip", "", WS_POPUP | WS_BORDER | style, RECT{}, owner, 0);
}

// The result holds the bare text pointer, so it is meant for the one SendMessage that follows.
static TOOLINFO MakeToolInfo(const CWnd *tool, const char *text = nullptr) {
    return {tool ? tool->m_hWnd : HWND(), text};
}

BOOL CToolTipCtrl::AddTool(CWnd *tool, const char *text) {
    const TOOLINFO info = MakeToolInfo(tool, text);
    return BOOL(SendMessage(TTM_ADDTOOL, 0, LPARAM(&info)));
}

void CToolTipCtrl::DelTool(CWnd *tool) {
    const TOOLINFO info = MakeToolInfo(tool);
    SendMessage(TTM_DELTOOL, 0, LPARAM(&info));
}

namespace {

class CToolTipBehaviour : public CControl {
public:
    using CControl::CControl;
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    void OnRelayed(const MSG &message);
    void OnTimer(UINT id);
    HWND FindToolAt(POINT screen) const; // or what else is there
    CString FindText(HWND tool) const;
    void Show();
    void Pop();
    void Paint() override;
    UINT GetFormat() const { return DT_WORDBREAK | DT_EXPANDTABS | (HasStyle(TTS_NOPREFIX) ? UINT(DT_NOPREFIX) : 0); }
    CWnd &GetWindow() const { return *CWnd::FromHandle(m_node.handle); }

    enum : UINT { kShowTimer = 1, kHideTimer, kWatchTimer };
    static constexpr UINT kWatchPeriod = 100;
    static constexpr int kMarginX = 3, kMarginY = 1;

    // A tool without a value has its text asked for at each showing; one with an empty text gets
    // no tip.
    std::map<HWND, std::optional<CString>> m_tools;
    HWND m_current;       // the tool under the pointer
    // Set by a press or when the show time is over, so that the tip does not come back while the
    // pointer stays on the same tool.
    bool m_quiet = false; // until the pointer reaches another tool
    bool m_active = true;
    // Zero or less: lines may be as wide as the work area.
    int m_mostWidth = -1;
    int m_initialDelay = 500, m_showTime = 5000;
};

LRESULT CToolTipBehaviour::OnMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    const auto *info = reinterpret_cast<const TOOLINFO *>(lParam); // of the two messages that change tools
    switch (message) {
    case TTM_ADDTOOL:
        if (!FindNode(info->tool))
            return FALSE;
        m_tools[info->tool] = info->text ? std::optional(CString(info->text)) : std::nullopt;
        return TRUE;
    case TTM_DELTOOL:
        if (info->tool == m_current)
            Pop();
        return LRESULT(m_tools.erase(info->tool));
    case TTM_ACTIVATE:
        m_active = wParam;
        if (!m_active)
            Pop();
        return 0;
    case TTM_RELAYEVENT:
        OnRelayed(*reinterpret_cast<const MSG *>(lParam));
        return 0;
    case TTM_WINDOWFROMPOINT:
        return LRESULT(FindToolAt(*reinterpret_cast<const POINT *>(lParam)));
    case TTM_SETMAXTIPWIDTH:
        m_mostWidth = int(lParam);
        return 0;
    case TTM_SETDELAYTIME:
        (wParam == TTDT_AUTOPOP ? m_showTime : m_initialDelay) = int(lParam);
        return 0;
    case TTM_POP:
        Pop();
        return 0;
    case TTM_GETTEXT:
        *reinterpret_cast<CString *>(lParam) = FindText(HWND(wParam));
        return 0;
    case WM_TIMER:
        OnTimer(UINT(wParam));
        return 0;
    case WM_NCHITTEST:
        return HTTRANSPARENT;
    }
    return CControl::OnMessage(message, wParam, lParam);
}

void CToolTipBehaviour::Paint() {
    CPaintDC dc(m_node.handle);
    CRect client = GetClient();
    dc.FillSolidRect(client, GetSysColor(COLOR_INFOBK));
    dc.SetTextColor(GetSysColor(COLOR_INFOTEXT));
    dc.SelectObject(&GetFont());
    client.DeflateRect(kMarginX, kMarginY);
    dc.DrawText(m_node.text, &client, GetFormat());
}

void CToolTipBehaviour::OnRelayed(const MSG &message) {
    if (message.message != WM_MOUSEMOVE) { // a press: the user knows what to do
        Pop();
        m_quiet = true;
        return;
    }
    // Only the window that got the message is looked up here, not its parents as in FindToolAt.
    const HWND tool = m_tools.count(message.hwnd) ? message.hwnd : HWND();
    if (tool != m_current) {
        Pop();
        m_current = tool;
        m_quiet = false;
    }
    // Setting a running timer starts it again, so the tip appears after the pointer has been still
    // for the whole delay.
    if (m_current && m_active && !m_quiet && !m_node.visible)
        GetWindow().SetTimer(kShowTimer, UINT(m_initialDelay)); // anew with each move
}

void CToolTipBehaviour::OnTimer(UINT id) {
    if (id == kShowTimer) {
        GetWindow().KillTimer(kShowTimer);
        Show();
        return;
    }
    // A pointer that leaves for a window whose messages are not relayed would go unnoticed, so its
    // position is checked every 100 milliseconds while the tip is shown.
    if (id == kWatchTimer && FindToolAt(GetCursorPos()) == m_current)
        return;
    Pop();
    // After the show time the tool stays current but quiet. After the pointer has left, m_current
    // is cleared, so coming back counts as reaching a new tool.
    m_quiet = id == kHideTimer;
    if (!m_quiet)
        m_current = HWND();
}

HWND CToolTipBehaviour::FindToolAt(POINT screen) const {
    const HWND window = ::WindowFromPoint(screen);
    for (auto node = FindNode(window); node; node = node->parent ? FindNode(node->parent->handle) : nullptr)
        if (m_tools.count(node->handle)) // its parts, such as the edit of a combo box, belong to it
            return node->handle;
    // Not a registered tool, so comparing it with the current tool fails and the tip goes away.
    return window;
}

CString CToolTipBehaviour::FindText(HWND window) const {
    const auto found = m_tools.find(window);
    const auto tool = FindNode(window);
    if (found == m_tools.end() || !tool)
        return {};
    if (found->second)
        return *found->second;
    TOOLTIPTEXT notice;
    notice.hwndFrom = m_node.handle;
    notice.idFrom = tool->id;
    notice.code = TTN_NEEDTEXT;
    notice.tool = window;
    // The parent's handler fills in notice.text before SendMessage returns; if there is no parent
    // or no answer, it stays empty and Show gives up.
    if (tool->parent)
        SendMessage(tool->parent->handle, WM_NOTIFY, tool->id, LPARAM(&notice));
    return notice.text;
}

void CToolTipBehaviour::Show() {
    constexpr int kBelowPointer = 20, kBorders = 2;
    // Asking for the text can run the parent's code, so whether the tip may still be shown is
    // tested afterwards.
    const CString text = FindText(m_current);
    if (m_node.IsGone() || !m_active || text.IsEmpty() || FindToolAt(GetCursorPos()) != m_current)
        return;
    m_node.text = text;
    const CRect area = System().workArea();
    CRect size(0, 0, m_mostWidth > 0 ? m_mostWidth : area.Width(), 0);
    CDC dc;
    dc.SelectObject(&GetFont());
    dc.DrawText(text, &size, GetFormat() | DT_CALCRECT);
    // Grows to the right and below by the margins Paint takes off again and the border: a text of
    // 100 by 16 needs a window of 108 by 20.
    size.InflateRect(0, 0, 2 * kMarginX + kBorders, 2 * kMarginY + kBorders);

    const CPoint pointer = GetCursorPos();
    // Goes above the pointer if it would pass the lower edge: with the pointer at 1000, a height
    // of 20 and an area ending at 1030, 1040 is too far and the tip starts at 978.
    const bool above = pointer.y + kBelowPointer + size.Height() > area.bottom;
    // Pushed left to fit, but the left edge wins if the tip is wider than the area.
    const int x = std::max(area.left, std::min(pointer.x, area.right - size.Width()));
    const int y = above ? pointer.y - size.Height() - kBorders : pointer.y + kBelowPointer;
    SetNodeRect(m_node, CRect({x, y}, size.Size()), 0);
    // Shown without being activated, so the user's window keeps the focus.
    ShowNode(m_node, SW_SHOWNA);
    Redraw();
    GetWindow().SetTimer(kHideTimer, UINT(m_showTime));
    GetWindow().SetTimer(kWatchTimer, kWatchPeriod);
}

// Also stops a tip that is still waiting to appear. m_current and m_quiet are left for the callers
// to set.
void CToolTipBehaviour::Pop() {
    for (UINT timer : {kShowTimer, kHideTimer, kWatchTimer})
        GetWindow().KillTimer(timer);
    ShowNode(m_node, SW_HIDE);
}

} // namespace

std::unique_ptr<CBehaviour> MakeToolTip(CNode &node) { return std::make_unique<CToolTipBehaviour>(node); }
