/*
 * Draws two kinds of status bar through the same DrawParts. The control is driven by messages:
 * they store right edges, texts and the simple mode, and painting uses them as they are. The bar
 * of a frame keeps panes with widths instead, asks the command handlers for their texts in
 * UpdateState, and works out the edges from the right each time it paints. In both, a change only
 * stores and invalidates, and OnPaint does the drawing.
 */
#include "platform/window/frames/status_bar.h"

#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"

namespace {

constexpr int kGap = 2;      // between parts
constexpr int kTextRoom = 6; // above and below a text, with the border

int GetDefaultHeight() { return GetDefaultGuiFont().GetMetrics().GetTextMetric().tmHeight + kTextRoom; }

// Each part begins where the one before it ended plus the gap: after an edge of 100 the next
// starts at 102. An edge of -1 therefore belongs to the last part.
void DrawParts(CDC &dc, const CRect &client, const std::vector<CStatusPart> &parts) {
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(GetSysColor(COLOR_BTNTEXT));
    int left = client.left;
    for (const CStatusPart &part : parts) {
        CRect rect(left, client.top + kGap, part.right < 0 ? client.right : part.right, client.bottom);
        // BF_ADJUST shrinks the rectangle to the inside of the border, so the text does not cover
        // it.
        if (part.border)
            dc.DrawEdge(rect, BDR_SUNKENOUTER, BF_RECT | BF_ADJUST);
        rect.DeflateRect(2, 0);
        dc.DrawText(part.text, &rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
        left = part.right + kGap;
    }
}

class CPaneUI : public CCmdUI {
public:
    CPaneUI(CStatusBar &bar, int index, UINT id) : m_bar(bar) {
        m_nIndex = index;
        m_nID = id;
        m_pOther = &bar;
    }
    // Switching off empties the pane; switching on leaves the text to SetText.
    void Enable(BOOL on) override {
        m_bEnableChanged = true;
        if (!on)
            m_bar.SetPaneText(m_nIndex, "");
    }
    void SetText(const CString &text) override { m_bar.SetPaneText(m_nIndex, text); }

private:
    CStatusBar &m_bar;
};

} // namespace

const CRuntimeClass CStatusBarCtrl::kClass{"CStatusBarCtrl", &CWnd::kClass};
const CMessageMap CStatusBarCtrl::messageMap{&CWnd::messageMap,
                                             {
                                                 on::Paint<&CStatusBarCtrl::OnPaint>(),
                                                 on::Message<&CStatusBarCtrl::OnSetParts>(SB_SETPARTS),
                                                 on::Message<&CStatusBarCtrl::OnSetText>(SB_SETTEXT),
                                                 on::Message<&CStatusBarCtrl::OnSimple>(SB_SIMPLE),
                                             }};

BOOL CStatusBarCtrl::Create(DWORD style, const RECT &rect, CWnd *parent, UINT id) {
    static const BOOL registered =
        RegisterWindowClass("StatusBar", {.backgroundColour = COLOR_BTNFACE, .redrawOnResize = true});
    if (!registered || !CWnd::Create("StatusBar", nullptr, style | WS_CHILD, rect, parent, id))
        return FALSE;
    const CRect room = parent->GetClientRect();
    // The given rectangle serves only for creation; this puts the bar across the foot of the
    // parent.
    MoveWindow(0, room.bottom - GetDefaultHeight(), room.right, GetDefaultHeight());
    return TRUE;
}

CStatusPart *CStatusBarCtrl::FindPart(int part) {
    // The number of the simple part is taken, so ordinary parts run from 0 to 254 and OnSetParts
    // refuses more than 255.
    if (part == kSimplePart)
        return &m_simplePart;
    return part >= 0 && part < int(m_parts.size()) ? &m_parts[part] : nullptr;
}

CString CStatusBarCtrl::GetText(int part) const {
    const CStatusPart *found = const_cast<CStatusBarCtrl *>(this)->FindPart(part);
    return found ? found->text : CString();
}

LRESULT CStatusBarCtrl::OnSetParts(WPARAM count, LPARAM rightEdges) {
    if (count == 0 || count > kSimplePart || !rightEdges)
        return FALSE;
    // Parts that remain keep their text and border. The edges are copied, so the sender's array is
    // needed only during the call.
    m_parts.resize(count);
    for (std::size_t i = 0; i < count; ++i)
        m_parts[i].right = reinterpret_cast<const int *>(rightEdges)[i];
    Invalidate();
    return TRUE;
}

LRESULT CStatusBarCtrl::OnSetText(WPARAM part, LPARAM text) {
    // The low byte is the part, the bits above it the style: 0x101 sets part 1 without a border.
    CStatusPart *found = FindPart(int(part & 0xFF));
    if (!found)
        return FALSE;
    found->text = reinterpret_cast<const char *>(text);
    found->border = !(part & SBT_NOBORDERS);
    SetWindowText(found->text); // for a screen reader
    Invalidate();
    return TRUE;
}

LRESULT CStatusBarCtrl::OnSimple(WPARAM simple, LPARAM) {
    // The ordinary parts stay stored and come back when the simple mode ends.
    m_isSimple = simple;
    Invalidate();
    return 0;
}

void CStatusBarCtrl::OnPaint() {
    CPaintDC dc(this);
    if (GetFont())
        dc.SelectObject(GetFont());
    DrawParts(dc, GetClientRect(), m_isSimple ? std::vector{m_simplePart} : m_parts);
}

const CRuntimeClass CStatusBar::kClass{"CStatusBar", &CControlBar::kClass};
const CMessageMap CStatusBar::messageMap{&CControlBar::messageMap, {on::Paint<&CStatusBar::OnPaint>()}};

BOOL CStatusBar::Create(CWnd *parent, DWORD style, UINT id) { return CreateBar(parent, style, id); }

BOOL CStatusBar::SetIndicators(const UINT *ids, int count) {
    if (!ids || count < 1)
        return FALSE;
    m_panes.clear();
    for (int i = 0; i < count; ++i) {
        CString widest;
        // The first pane needs no string, as it takes the width left over, so its id may be 0. A
        // missing string for a later one ends the call.
        if (i > 0 && !widest.LoadString(ids[i]))
            return FALSE;
        m_panes.push_back({ids[i], GetDefaultGuiFont().GetMetrics().GetPixelWidth(widest) + kTextRoom, {}});
    }
    Invalidate();
    return TRUE;
}

BOOL CStatusBar::SetPaneText(int index, const char *text, BOOL update) {
    if (index < 0 || index >= int(m_panes.size()))
        return FALSE;
    // Updates repeat the same text over and over; leaving here avoids painting each time.
    if (m_panes[index].text == text)
        return TRUE;
    m_panes[index].text = text;
    Invalidate();
    if (update)
        UpdateWindow();
    return TRUE;
}

CString CStatusBar::GetPaneText(int index) const {
    return index >= 0 && index < int(m_panes.size()) ? m_panes[index].text : CString();
}

// The gap is added because DrawParts starts that much below the top.
CSize CStatusBar::GetBarSize(bool) const { return {0, GetDefaultHeight() + kGap}; }

void CStatusBar::UpdateState(CCmdTarget &target, BOOL) {
    for (int i = 0; i < int(m_panes.size()); ++i)
        if (m_panes[i].id != 0)
            CPaneUI(*this, i, m_panes[i].id).DoUpdate(&target, FALSE);
}

void CStatusBar::OnPaint() {
    CPaintDC dc(this);
    const CRect client = GetClientRect();
    int right = client.right;
    std::vector<CStatusPart> parts;
    // From right to left: in a width of 400, with later panes of 60 and 40, the edges are 400,
    // then 400 - 42 = 358, then 358 - 62 = 296 for the first. Only the first has no border.
    for (std::size_t i = m_panes.size(); i-- > 0;) {
        parts.insert(parts.begin(), {m_panes[i].text, right, i > 0});
        right -= m_panes[i].width + kGap;
    }
    DrawParts(dc, client, parts);
}
