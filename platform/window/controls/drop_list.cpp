/*
 * Runs the popup list of a combo box from its opening to a single report. Open shows the items and
 * captures the mouse, so that presses anywhere arrive here and one outside can close the list. The
 * result goes back through the report function, which is used up by the first call. Keys are not
 * handled here: HandleOpenList sends them on to the focus window before others can claim them.
 */
#include "platform/window/controls/drop_list.h"

#include "platform/window/core/behaviours.h"
#include "platform/window/core/message_loop.h"

LRESULT CDropList::OnMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    const CPoint client(SignedLow(lParam), SignedHigh(lParam));
    switch (message) {
    case WM_MOUSEMOVE:
        if (!GetClient().PtInRect(client))
            return 0;
        m_entered = true;
        // The highlight follows the mouse but stays where it is below the last item.
        if (const int index = HitTest(client); index != m_highlighted && Items().Has(index))
            Highlight(index);
        return 0;
    case WM_LBUTTONDOWN:
    case WM_RBUTTONDOWN:
        OnPress(message, client);
        return 0;
    case WM_LBUTTONUP:
        // The click that opened the list may be released over it at once. That release chooses
        // nothing until the mouse has moved or been pressed inside.
        if (m_entered && GetClient().PtInRect(client) && Items().Has(HitTest(client)))
            Report(HitTest(client));
        return 0;
    case WM_CAPTURECHANGED:
    // Without the capture a press outside would go unnoticed, so the list cannot stay open.
    case WM_CLOSE:
        Report(-1);
        return 0;
    }
    return CItemView::OnMessage(message, wParam, lParam);
}

void CDropList::Open(std::shared_ptr<CItems> items, int current, std::function<void(int index)> report) {
    ShowItems(std::move(items));
    Highlight(current);
    m_report = std::move(report);
    ShowNode(m_node, SW_SHOWNA);
    // Comes last, when the report is in place: losing the capture already needs it.
    SetCaptureTo(m_node.handle);
}

void CDropList::Highlight(int index) {
    m_highlighted = index;
    EnsureVisible(index);
    Redraw();
}

// A text box that is clicked gets the keyboard as well, or what is typed next would go into the combo box.
static void PassPressToEdit(UINT message, CPoint screen) {
    const auto met = FindNode(WindowFromPoint(screen));
    if (!met || met->className != "Edit" || !met->IsUsable())
        return;
    const CPoint client = screen - met->GetOriginOnScreen() - met->GetClientInWindow().TopLeft();
    PostMessage(met->handle, message, message == WM_LBUTTONDOWN ? MK_LBUTTON : MK_RBUTTON,
                MAKELONG(client.x, client.y));
}

void CDropList::OnPress(UINT message, CPoint client) {
    const CPoint inWindow = client + m_node.GetClientInWindow().TopLeft();
    const CPoint screen = m_node.GetOriginOnScreen() + inWindow;
    // The capture also brings presses from elsewhere. The frame is tested only within the window's
    // own rectangle.
    const int part = CRect(POINT{}, m_node.rect.Size()).PtInRect(inWindow) ? HitTestFrame(m_node, inWindow) : HTNOWHERE;
    if (part == HTNOWHERE) {
        // This may destroy the list's window. The call after it uses nothing but its own copies.
        Report(-1);
        PassPressToEdit(message, screen);
    } else if (part == HTCLIENT)
        m_entered = true;
    else // the capture keeps it from the scroll bar
        OnFramePressed(m_node, part, screen);
}

void CDropList::Report(int index) {
    // Emptied before the call, because the report destroys the window and the lost capture leads
    // back here. The local variable also keeps the function alive while it runs.
    if (const auto report = std::exchange(m_report, nullptr)) // once: closing also takes the capture away
        report(index);
}

std::unique_ptr<CBehaviour> MakeDropList(CNode &node) { return std::make_unique<CDropList>(node); }

bool HandleOpenList(const MSG &message) {
    const bool isKey = message.message >= WM_KEYDOWN && message.message <= WM_CHAR && message.wParam != VK_TAB;
    // An open list is known by holding the mouse capture.
    const auto list = isKey ? FindNode(GetCaptureWindow()) : nullptr;
    if (!list || !dynamic_cast<const CDropList *>(list->behaviour.get()))
        return false;
    TranslateMessage(message);
    DispatchMessage(message);
    return true;
}
