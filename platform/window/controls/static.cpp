/*
 * Paints a label whose style picks an icon, an etched edge or text, and answers the few messages
 * that concern it. Without the notify style it lets the mouse through to what lies beneath; with
 * it, a press is reported to the parent as a click. The icon is held here, while the text is read
 * from the node at each paint.
 */
#include "platform/window/controls/static.h"

#include "platform/window/controls/control.h"
#include "platform/window/core/behaviours.h"

const CRuntimeClass CStatic::kClass{"CStatic", &CWnd::kClass};

namespace {

class CStaticBehaviour : public CControl {
public:
    using CControl::CControl;

    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override {
        switch (message) {
        case WM_GETDLGCODE:
            return DLGC_STATIC;
        case WM_NCHITTEST:
            return HasStyle(SS_NOTIFY) ? HTCLIENT : HTTRANSPARENT;
        case STM_SETICON: {
            // Neither icon is destroyed here; the caller gets the old one back.
            const HICON old = std::exchange(m_icon, HICON(wParam));
            Redraw();
            return LRESULT(old);
        }
        case WM_LBUTTONDOWN: // reaches only those that report clicks
            NotifyParent(m_node, BN_CLICKED);
            return 0;
        }
        return CControl::OnMessage(message, wParam, lParam);
    }

private:
    void Paint() override {
        CPaintDC dc(m_node.handle);
        if (!dc.GetPainter())
            return;
        BeginText(dc, WM_CTLCOLORSTATIC);
        // The type is a number in the masked bits and not a set of flags, so it is compared as a
        // whole.
        const DWORD type = m_node.style & SS_TYPEMASK;
        CRect client = GetClient();
        switch (type) {
        case SS_ICON:
            DrawIcon(dc);
            break;
        case SS_ETCHEDHORZ:
            dc.DrawEdge(client, EDGE_ETCHED, BF_TOP);
            break;
        case SS_ETCHEDVERT:
            dc.DrawEdge(client, EDGE_ETCHED, BF_LEFT);
            break;
        case SS_ETCHEDFRAME:
            dc.DrawEdge(client, EDGE_ETCHED, BF_RECT);
            break;
        default:
            DrawText(dc, type);
        }
    }

    void DrawIcon(CDC &dc) {
        if (!m_icon)
            return;
        const CSize size = GetIconSize(m_icon), room = GetClient().Size();
        const bool centred = HasStyle(SS_CENTERIMAGE);
        // An icon of 32 in a room of 50 starts at 9. A larger icon gets a negative start and
        // sticks out on both sides.
        dc.DrawIcon(centred ? (room.cx - size.cx) / 2 : 0, centred ? (room.cy - size.cy) / 2 : 0, m_icon);
    }

    void DrawText(CDC &dc, DWORD type) {
        UINT format = type == SS_CENTER ? DT_CENTER : type == SS_RIGHT ? DT_RIGHT : DT_LEFT;
        // Vertical centring forces a single line and skips the choice below. Otherwise the height
        // decides: with lines of 16, a control 30 high ends its text in an ellipsis, and one 32
        // high wraps it.
        if (HasStyle(SS_CENTERIMAGE))
            format |= DT_SINGLELINE | DT_VCENTER;
        else if (type != SS_LEFTNOWORDWRAP) // without a second line, what is broken would be out of sight
            format |= GetClient().Height() < 2 * GetTextHeight() ? DT_END_ELLIPSIS : DT_WORDBREAK | DT_EDITCONTROL;
        if (HasStyle(SS_NOPREFIX))
            format |= DT_NOPREFIX;
        CRect client = GetClient();
        if (m_node.exStyle & WS_EX_CLIENTEDGE)
            client.DeflateRect(3, 1);
        dc.DrawText(m_node.text, &client, format | DT_EXPANDTABS);
    }

    HICON m_icon;
};

} // namespace

std::unique_ptr<CBehaviour> MakeStatic(CNode &node) { return std::make_unique<CStaticBehaviour>(node); }
