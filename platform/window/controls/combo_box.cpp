/*
 * Runs a combo box as one control made of up to three windows: the field itself, an edit box
 * inside it when text may be typed, and a popup list that exists only while it is open. CB_
 * messages are shifted to their LB_ counterparts and answered from one item store, which the open
 * list shares. The selection is an index, with -1 for none or for typed text that is no item. What
 * the program sets goes through SetCurrent and stays silent, while what the user picks goes
 * through Choose, which tells the parent. Handlers called on the way may destroy the control, so
 * notifications come last or have their answer checked.
 */
#include "platform/window/controls/combo_box.h"

#include "platform/data/system/system.h"
#include "platform/window/controls/drop_list.h"
#include "platform/window/core/behaviours.h"
#include "platform/window/drawing/system_colours.h"

#include <QApplication>
#include <QStyleOption>

const CRuntimeClass CComboBox::kClass{"CComboBox", &CWnd::kClass};

// The length is asked first, so that the buffer fits the item exactly. A length of zero or less
// leaves the text empty, whatever it held before.
void CComboBox::GetLBText(int index, CString &text) const {
    const int length = GetLBTextLen(index);
    text.Empty();
    if (length > 0) {
        GetLBText(index, text.GetBufferSetLength(length));
        text.ReleaseBuffer(length);
    }
}

// Gives a derived class the first chance at owner-draw messages. FALSE from DrawItem or
// MeasureItem, or kAskParent from CompareItem, means that it did not answer.
BOOL CComboBox::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT *result) {
    switch (message) {
    case WM_DRAWITEM:
        return DrawItem(reinterpret_cast<DRAWITEMSTRUCT *>(lParam));
    case WM_MEASUREITEM:
        return MeasureItem(reinterpret_cast<MEASUREITEMSTRUCT *>(lParam));
    case WM_COMPAREITEM:
        *result = CompareItem(reinterpret_cast<COMPAREITEMSTRUCT *>(lParam));
        return *result != kAskParent;
    }
    return CWnd::OnChildNotify(message, wParam, lParam, result);
}

namespace {

constexpr UINT kFirstListMessage = LB_ADDSTRING, kLastListMessage = LB_SETHORIZONTALEXTENT;
// The distance between a CB_ message and its LB_ counterpart. It is unsigned, so adding and taking
// it away again stays exact even where the difference wraps around.
constexpr UINT kToListMessage = CB_ADDSTRING - LB_ADDSTRING;
// The shift holds only while both ranges run in step; this checks their far end at build time.
static_assert(CB_SETHORIZONTALEXTENT - kToListMessage == kLastListMessage);

class CComboBehaviour : public CControl {
public:
    explicit CComboBehaviour(CNode &node)
        : CControl(node), m_items(std::make_shared<CItems>(node, ODT_COMBOBOX)), m_hook(*this) {
        // Has to be read before the bits are cleared below, since Open adds them to the style of
        // the popup.
        m_listStyle = node.style & (WS_VSCROLL | WS_HSCROLL); // bars of the list, not of the field
        node.style &= ~(WS_VSCROLL | WS_HSCROLL);
    }
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    // The edit box passes on the keys that belong to the list.
    class CEditHook : public CWindowHook {
    public:
        explicit CEditHook(CComboBehaviour &combo) : m_combo(combo) {}
        // A key that the combo box takes answers 0 and never reaches the edit box. Everything else
        // goes on as if there were no hook.
        LRESULT OnHookedMessage(UINT message, WPARAM wParam, LPARAM lParam) override {
            return m_combo.OnEditMessage(message, wParam) ? 0 : CallNext(message, wParam, lParam);
        }

    private:
        CComboBehaviour &m_combo;
    };

    bool IsEditable() const { return (m_node.style & CBS_TYPEMASK) == CBS_DROPDOWN; }
    // Looks the handle up instead of trusting a flag, so a list that was destroyed in another way
    // counts as closed.
    bool IsOpen() const { return bool(FindNode(m_list)); }
    bool IsFocusInside() const { return HasFocus() || (m_edit && GetFocusWindow() == m_edit); }

    // place
    void CreateEdit();
    void KeepFieldHeight();
    CRect GetField() const;

    // items
    LRESULT OnListMessage(UINT message, WPARAM wParam, LPARAM lParam);
    int OnInserted(int index);
    int Delete(int index);
    int SetCurrent(int index);
    int SetTop(int index);
    void SetEditText(const CString &text);

    // the user
    void Open();
    void Close();
    void Choose(int index);
    void TakeBackChoice();
    bool OnEditMessage(UINT message, WPARAM wParam); // TRUE = taken
    bool OnKey(UINT key, bool alt);                  // TRUE = it belongs to the list
    CRect GetListPlace();
    void FitOpenList(); // its items have changed

    void Paint() override;
    void DrawFace(CDC &dc) const;

    static constexpr int kButtonWidth = 19;

    // Shared with the open list, which therefore shows later insertions and deletions without a
    // copy of its own.
    std::shared_ptr<CItems> m_items;
    CEditHook m_hook;
    HWND m_edit, m_list;
    DWORD m_listStyle;
    // m_current is -1 without a selection. m_top remembers the first visible item for the time
    // when no list exists, and m_extent waits here for the next opening.
    int m_current = -1, m_top = 0, m_extent = 0;
    // What Escape returns to; both values are taken anew at each opening.
    int m_beforeOpening = -1;
    CString m_textBeforeOpening;
    int m_openHeight = 0;       // of the list; 0 = not given
    bool m_settingText = false; // the program does, and nobody is told
};

LRESULT CComboBehaviour::OnMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    // CB_ADDSTRING becomes LB_ADDSTRING here, and so on to the end of the range. A message that
    // lands outside it is an ordinary one for the switch below.
    if (const UINT list = message - kToListMessage; list >= kFirstListMessage && list <= kLastListMessage)
        return OnListMessage(list, wParam, lParam);
    switch (message) {
    case WM_CREATE:
        if (IsEditable())
            CreateEdit();
        // Comes after CreateEdit because it also gives the edit box its place, which the creation
        // leaves open.
        KeepFieldHeight();
        return 0;
    case WM_SIZE:
        KeepFieldHeight();
        return 0;
    case WM_SETFONT:
        CControl::OnMessage(message, wParam, lParam);
        SendMessage(m_edit, message, wParam, lParam);
        // The remembered height belongs to the old font and has to go before KeepFieldHeight asks
        // for the new one.
        m_items->ForgetHeight();
        KeepFieldHeight();
        return 0;
    case WM_ENABLE:
        if (const auto edit = FindNode(m_edit))
            CWnd::FromHandle(m_edit)->EnableWindow(BOOL(wParam));
        Close();
        break;
    case WM_SETTEXT:
        if (IsEditable()) {
            // A text set by the program selects no item, even if one reads the same. Open looks
            // for a match later. Without an edit box the text is refused with FALSE.
            m_current = -1;
            SetEditText(reinterpret_cast<const char *>(lParam));
        }
        return IsEditable();
    case WM_GETTEXT:
    case WM_GETTEXTLENGTH:
    case EM_SETSEL:
    case EM_GETSEL:
        // The edit box holds the current text and its selection. A combo box without one falls
        // through to its own text, which SetCurrent keeps.
        if (IsEditable())
            return SendMessage(m_edit, message, wParam, lParam);
        break;
    case WM_COMMAND: // of the edit box
        Redraw();
        // Setting the edit box's text also raises EN_CHANGE. Without the flag, SetCurrent(2) would
        // store 2, fill the edit box and find its selection reset to -1 on the way.
        if (HIWORD(wParam) == EN_CHANGE && !m_settingText) {
            m_current = -1; // what is typed is no item
            NotifyParent(m_node, CBN_EDITCHANGE);
        }
        return 0;
    case WM_CTLCOLOREDIT:
    case WM_CTLCOLORSTATIC: {
        LRESULT brush = 0;
        // The edit box asks its parent, which is this control, for colours. Passing the question
        // up lets the owner of the combo box answer as for a child of its own.
        SendToParent(message, wParam, lParam, &brush);
        return brush;
    }

    case CB_SHOWDROPDOWN:
        wParam ? Open() : Close();
        return TRUE;
    case CB_GETDROPPEDSTATE:
        return IsOpen();

    case WM_GETDLGCODE:
        return DLGC_WANTARROWS | DLGC_WANTCHARS | (IsEditable() ? LRESULT(DLGC_HASSETSEL) : 0);
    case WM_SETFOCUS:
        if (IsEditable())
            SetFocusTo(m_edit);
        break;
    case WM_KILLFOCUS:
        Close();
        break;
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
        // Focus comes first, since losing it closes the list. A FALSE answer means that a handler
        // destroyed the control, and nothing may be opened for it.
        if (TakeFocus())
            Open();
        return 0;
    case WM_KEYDOWN:
    case WM_SYSKEYDOWN:
        if (OnKey(UINT(wParam), message == WM_SYSKEYDOWN))
            return 0;
        break;
    case WM_CHAR:
        // Looks for an item by the typed letter, seen from the current one. The cast to BYTE keeps
        // letters above 127 from being negative and so from being taken for control characters.
        if (const int index = m_items->FindLetter(m_current, char(wParam)); BYTE(wParam) >= ' ' && index >= 0)
            Choose(index);
        return 0;

    case WM_DESTROY:
        // The popup is not part of the field's own area and has to be taken down while m_list
        // still leads to it.
        Close();
        break;
    }
    return CControl::OnMessage(message, wParam, lParam);
}

// The edit box has no border, as DrawFace paints the frame around it. It starts with the text and
// the enabled state that the combo box was created with.
void CComboBehaviour::CreateEdit() {
    CREATESTRUCT create;
    create.hwndParent = m_node.handle;
    create.style = WS_CHILD | WS_VISIBLE | ES_AUTOHSCROLL | (m_node.enabled ? 0 : WS_DISABLED);
    create.lpszClass = "Edit";
    create.lpszName = m_node.text;
    m_edit = CreateNode(create, CComboBox::kEditId, nullptr);
    m_hook.Hook(m_edit);
}

// The height that a combo box is given is that of its open list; the field has its own.
void CComboBehaviour::KeepFieldHeight() {
    constexpr int kFrame = 6; // both edges, and what keeps the item off them
    const int height = m_items->GetHeight(-1) + kFrame;
    // With an item height of 16 the field is 22 high. A given height of 200 is more than 44, so it
    // is kept for the list before the field shrinks to 22. A given height of 30 is merely
    // corrected. Once the height fits, a repeated call changes no size, which ends any round of
    // WM_SIZE.
    if (m_node.rect.Height() != height) {
        if (m_node.rect.Height() > 2 * height) // else it is meant for the field
            m_openHeight = m_node.rect.Height();
        SetNodeRect(m_node, CRect(m_node.rect.TopLeft(), CSize(m_node.rect.Width(), height)), SWP_NOMOVE);
    }
    // Done even when the height was right, because the width may have changed.
    if (const auto edit = FindNode(m_edit))
        SetNodeRect(*edit, GetField(), 0);
    Redraw();
}

CRect CComboBehaviour::GetField() const {
    // A client area of 100 by 22 gives a field from (3, 3) to (79, 19), which is 16 high. The 3
    // above and the 3 below are the kFrame of KeepFieldHeight, so the two have to change together.
    const CRect client = GetClient();
    return CRect(3, 3, client.right - kButtonWidth - 2, client.bottom - 3);
}

LRESULT CComboBehaviour::OnListMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    LRESULT result = 0;
    // Questions about the items alone are answered here. What is left concerns the selection or
    // the open list as well.
    if (AnswerItemMessage(*m_items, message, wParam, lParam, result))
        return result;
    const int index = int(wParam);
    switch (message) {
    case LB_ADDSTRING:
        return OnInserted(m_items->Add(lParam));
    case LB_INSERTSTRING:
        return OnInserted(m_items->Insert(index, lParam));
    case LB_DELETESTRING:
        return Delete(index);
    case LB_RESETCONTENT:
        m_items->Clear();
        // Clears the text of the field too, not just the index.
        SetCurrent(-1);
        FitOpenList();
        return 0;
    case LB_GETCURSEL:
        return m_current;
    case LB_SETCURSEL:
        return SetCurrent(index);
    case LB_SELECTSTRING: {
        const int found = m_items->Find(index, reinterpret_cast<const char *>(lParam), false);
        // When nothing matches, the selection and the text stay as they were.
        return found < 0 ? -1 : SetCurrent(found);
    }
    case LB_GETTOPINDEX:
        return IsOpen() ? SendMessage(m_list, message) : m_top;
    case LB_SETTOPINDEX:
        return SetTop(index);
    case LB_SETHORIZONTALEXTENT:
        m_extent = index;
        return 0;
    }
    return 0;
}

int CComboBehaviour::OnInserted(int index) {
    // The selection stays with its item: if item 2 is selected, an insertion at 1 or 2 makes it 3,
    // and one at 3 changes nothing. A negative index is a failed insertion and is handed back as
    // it is.
    if (index >= 0 && index <= m_current)
        ++m_current;
    FitOpenList();
    return index;
}

int CComboBehaviour::Delete(int index) {
    if (!m_items->Has(index))
        return -1;
    m_items->Delete(index);
    // Deleting the selected item clears the selection and the text. Deleting item 1 while 3 is
    // selected makes that 2. The answer is the number of items left.
    if (index == m_current)
        SetCurrent(-1);
    else if (index < m_current)
        --m_current;
    FitOpenList();
    return m_items->GetCount();
}

int CComboBehaviour::SetCurrent(int index) {
    // Refused before anything has changed. Since -1 is also a valid request for no selection, an
    // answer of -1 does not tell a refusal from a clearing. The parent hears nothing from here;
    // callers that act for the user notify it themselves.
    if (index != -1 && !m_items->Has(index))
        return -1;
    m_current = index;
    const CString text = index == -1 ? CString() : m_items->GetText(index);
    if (IsEditable())
        SetEditText(text);
    else
        m_node.text = text;
    if (const auto list = FindNode(m_list))
        static_cast<CDropList &>(*list->behaviour).Highlight(index);
    Redraw();
    return index;
}

int CComboBehaviour::SetTop(int index) {
    // With 5 items, 9 becomes 4. The inner maximum keeps the upper bound at 0 when there are no
    // items, as clamp needs bounds in order.
    m_top = std::clamp(index, 0, std::max(0, m_items->GetCount() - 1));
    return IsOpen() ? int(SendMessage(m_list, LB_SETTOPINDEX, index)) : m_top;
}

void CComboBehaviour::SetEditText(const CString &text) {
    // Raised just for the time of the SendMessage, during which the edit box reports its change.
    m_settingText = true;
    SendMessage(m_edit, WM_SETTEXT, 0, LPARAM(text.GetString()));
    m_settingText = false;
}

CRect CComboBehaviour::GetListPlace() {
    constexpr int kBorders = 2;
    const CRect field(m_node.GetOriginOnScreen(), m_node.rect.Size()), area = System().workArea();
    // Without a given height there is room for eight lines. A given height below one line is
    // raised to one.
    const int line = m_items->GetHeight(0), room = m_openHeight > 0 ? std::max(m_openHeight, line) : 8 * line;
    int height = 0;
    // Adds up whole items only, so that none is cut off. With items of 16 and a given height of
    // 100, six fit, and the list is 96 plus 2 for the borders.
    for (int i = 0; i < m_items->GetCount() && height + m_items->GetHeight(i) <= room; ++i)
        height += m_items->GetHeight(i);
    // An empty list still shows the height of one line.
    height = std::max(height, m_items->GetHeight(0)) + kBorders;
    // The list goes above the field only if it does not fit below and does fit above. With a work
    // area from 0 to 1000, a field from 960 to 982 and a list of 130, it starts at 830.
    const bool above = field.bottom + height > area.bottom && field.top - height >= area.top;
    return CRect({field.left, above ? field.top - height : field.bottom}, CSize(field.Width(), height));
}

// Callers correct m_current first, since the list highlights it here. The size is set before
// FollowItems, so that scrolling the item into view reckons with the new page.
void CComboBehaviour::FitOpenList() {
    const auto node = FindNode(m_list);
    if (!node)
        return;
    SetNodeRect(*node, GetListPlace(), SWP_NOACTIVATE);
    static_cast<CDropList &>(*node->behaviour).FollowItems(m_current);
}

void CComboBehaviour::Open() {
    // The handler of CBN_DROPDOWN may open the list itself or end the control, hence the second
    // look and the check of the answer. It may also fill the list, so the place is worked out
    // afterwards.
    if (IsOpen() || !NotifyParent(m_node, CBN_DROPDOWN) || IsOpen())
        return;
    const CRect place = GetListPlace();
    CREATESTRUCT create;
    create.hwndParent = m_node.handle;
    create.x = place.left;
    create.y = place.top;
    create.cx = place.Width();
    create.cy = place.Height();
    create.style = WS_POPUP | WS_BORDER | WS_VSCROLL | m_listStyle;
    create.lpszClass = "ComboList";
    m_list = CreateNode(create, 0, nullptr);
    const auto node = FindNode(m_list);
    if (!node)
        return;
    node->font = m_node.font;
    m_textBeforeOpening = CWnd::FromHandle(m_node.handle)->GetWindowText();
    // If "Red" was typed and is an item, the list opens with it highlighted. The parent is not
    // told, and Escape will return to this item.
    if (m_current < 0 && IsEditable()) // what was typed, or set as a text, may be an item
        m_current = m_items->Find(-1, m_textBeforeOpening, true);
    m_beforeOpening = m_current;
    auto &list = static_cast<CDropList &>(*node->behaviour);
    SendMessage(m_list, LB_SETHORIZONTALEXTENT, m_extent);
    // Closing comes first, so that a handler of CBN_SELCHANGE finds the list closed. It destroys
    // the window that is calling, which works because CDropList::Report holds this function in a
    // local variable. An index of -1 only closes.
    list.Open(m_items, m_current, [this](int index) {
        Close();
        if (index >= 0)
            Choose(index);
    });
    Redraw();
}

void CComboBehaviour::Close() {
    if (!IsOpen())
        return;
    // The list has to be asked while it still exists.
    m_top = int(SendMessage(m_list, LB_GETTOPINDEX));
    // The handle is emptied before the window goes. Its loss of the capture may report -1 and lead
    // back into Close, which then finds no open list.
    DestroyNode(std::exchange(m_list, HWND()));
    Redraw();
}

void CComboBehaviour::Choose(int index) {
    // Compared before SetCurrent overwrites the old index. Choosing the same item again selects
    // the text anew but does not notify the parent.
    const bool changed = index != m_current;
    SetCurrent(index);
    SendMessage(m_edit, EM_SETSEL, 0, -1);
    if (changed)
        NotifyParent(m_node, CBN_SELCHANGE);
}

// As it was before the list opened.
void CComboBehaviour::TakeBackChoice() {
    // Arrow keys in an open list have already changed the selection and told the parent, so taking
    // it back has to notify again. If so many items were deleted that the old index is gone, the
    // present choice stays.
    if (m_current == m_beforeOpening || m_beforeOpening >= m_items->GetCount())
        return;
    SetCurrent(m_beforeOpening);
    // SetCurrent(-1) has just emptied the edit box; text that was no item has to be put back by
    // hand.
    if (IsEditable() && m_beforeOpening == -1)
        SetEditText(m_textBeforeOpening);
    NotifyParent(m_node, CBN_SELCHANGE);
}

bool CComboBehaviour::OnEditMessage(UINT message, WPARAM wParam) {
    switch (message) {
    case WM_KEYDOWN:
    case WM_SYSKEYDOWN:
        // Home and End stay with the caret of the text. The other keys are offered to the list
        // first.
        return wParam != VK_HOME && wParam != VK_END && OnKey(UINT(wParam), message == WM_SYSKEYDOWN);
    case WM_KILLFOCUS:
        // Focus that moves to the combo box itself has not left it.
        if (HWND(wParam) != m_node.handle)
            Close();
        Redraw();
        return false;
    case WM_SETFOCUS:
        Redraw();
        return false;
    }
    return false;
}

bool CComboBehaviour::OnKey(UINT key, bool alt) {
    const int last = m_items->GetCount() - 1, page = 8;
    int index = m_current;
    switch (key) {
    case VK_F4:
    case VK_UP:
    case VK_DOWN:
        // Alt+Down and F4 alone make the two sides differ and toggle the list. Alt+F4 makes them
        // equal and is then left to others, while a plain arrow goes on to move the selection.
        if (alt != (key == VK_F4)) { // Alt with an arrow, or F4 alone
            IsOpen() ? Close() : Open();
            return true;
        }
        if (key == VK_F4)
            return false;
        index += key == VK_DOWN ? 1 : -1;
        break;
    case VK_PRIOR:
        index -= page;
        break;
    case VK_NEXT:
        index += page;
        break;
    case VK_HOME:
        index = 0;
        break;
    case VK_END:
        index = last;
        break;
    case VK_RETURN:
    case VK_ESCAPE:
        // With no list open, Enter and Escape keep their meaning for the dialog.
        if (!IsOpen())
            return false;
        Close();
        if (key == VK_ESCAPE)
            TakeBackChoice();
        return true;
    default:
        return false;
    }
    // Starting from -1, Down leads to 0, and Up leads to -2, which is clamped to 0 as well. At
    // either end nothing changes and nobody is told, but the key still counts as taken. Without
    // items there is nothing to clamp to.
    if (last >= 0 && std::clamp(index, 0, last) != m_current)
        Choose(std::clamp(index, 0, last));
    return true;
}

// A button as a whole, or a field that a button ends, as it ends an edit box.
void CComboBehaviour::DrawFace(CDC &dc) const {
    const CRect client = GetClient();
    CRect button(client.right - kButtonWidth, 0, client.right, client.bottom);
    const QStyle::State focus = IsFocusInside() ? QStyle::State_HasFocus : QStyle::State_None;
    QStyleOptionButton face;
    PrepareOption(face, client.Size(), m_node.enabled, focus | (IsOpen() ? QStyle::State_On : QStyle::State_Raised));
    DrawStyled(dc, {}, QStyle::PE_PanelButtonCommand, face);

    if (IsEditable() || m_items->IsOwnerDrawn()) {
        const int saved = dc.SaveDC();
        // The button drawn above has to survive the field that is now painted over the rest.
        dc.ExcludeClipRect(button);
        const CBrush inside(GetSysColor(m_node.enabled ? COLOR_WINDOW : COLOR_BTNFACE));
        dc.FillRect(CRect(1, 1, client.right, client.bottom - 1), &inside);
        QStyleOptionFrame frame;
        PrepareOption(frame, client.Size(), m_node.enabled, focus);
        DrawStyled(dc, {}, QStyle::PE_FrameLineEdit, frame);
        // The edge lies inside the excluded strip, so the clipping has to be lifted first.
        dc.RestoreDC(saved);
        dc.DrawEdge(button, BDR_SUNKENOUTER, BF_LEFT);
    }
    QStyleOption arrow;
    PrepareOption(arrow, button.Size(), m_node.enabled);
    DrawStyled(dc, button.TopLeft(), QStyle::PE_IndicatorArrowDown, arrow);
}

void CComboBehaviour::Paint() {
    CPaintDC dc(m_node.handle);
    if (!dc.GetPainter())
        return;
    BeginText(dc, WM_CTLCOLORSTATIC);
    DrawFace(dc);
    // The edit box paints its own text.
    if (IsEditable())
        return;
    CRect field = GetField();
    if (m_items->IsOwnerDrawn()) {
        UINT itemState = ODS_COMBOBOXEDIT;
        // While the list is open, its highlight shows the selection, and the field does not repeat
        // it.
        if (HasFocus() && !IsOpen())
            itemState |= ODS_SELECTED | ODS_FOCUS;
        m_items->Draw(dc, m_current, field, itemState, {});
        return;
    }
    field.left += 2;
    dc.DrawText(m_node.text, &field, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
}

} // namespace

std::unique_ptr<CBehaviour> MakeComboBox(CNode &node) { return std::make_unique<CComboBehaviour>(node); }
