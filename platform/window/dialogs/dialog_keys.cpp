#include "platform/window/dialogs/dialog_keys.h"

#include "platform/data/base/code_page.h"
#include "platform/data/resources/ids.h"
#include "platform/data/system/system.h"
#include "platform/window/controls/tab.h"
#include "platform/window/core/message_loop.h"
#include "platform/window/dialogs/dialog_window.h"
#include "platform/window/drawing/marked_text.h"

#include <algorithm>

static constexpr LRESULT kPushButton = DLGC_DEFPUSHBUTTON | DLGC_UNDEFPUSHBUTTON;

static LRESULT GetCode(const CNode &control, const MSG *message = nullptr) {
    return SendMessage(control.handle, WM_GETDLGCODE, message ? message->wParam : 0, LPARAM(message));
}

static bool IsDialog(const CNode &node) { return node.className == kDialogClass; }
bool IsPage(const CNode &node) { return IsDialog(node) && (node.style & DS_CONTROL); }

// Once its top-level window is shown and enabled.
static bool CanTakeFocus(const CNode &control) {
    for (const CNode *node = &control; node->parent; node = node->parent)
        if (!node->visible || !node->enabled)
            return false;
    return true;
}

static void AddControls(const CNode &parent, std::vector<CNode *> &controls) {
    for (const auto &child : parent.children)
        if ((IsPage(*child) || child->className == "Splitter") && child->visible)
            AddControls(*child, controls);
        else
            controls.push_back(child.get());
}

std::vector<CNode *> ListControls(const CNode &dialog) {
    std::vector<CNode *> controls;
    AddControls(dialog, controls);
    return controls;
}

static bool IsRadio(const CNode &control) { return GetCode(control) & DLGC_RADIOBUTTON; }

// From the control that begins the group to the one before the next that does.
static std::vector<CNode *> ListGroup(const CNode &member) {
    const auto &siblings = member.parent->children;
    std::size_t first = const_cast<CNode &>(member).GetIndex();
    while (first > 0 && !(siblings[first]->style & WS_GROUP))
        --first;
    std::vector<CNode *> group{siblings[first].get()};
    for (std::size_t i = first + 1; i < siblings.size() && !(siblings[i]->style & WS_GROUP); ++i)
        group.push_back(siblings[i].get());
    return group;
}

// A group of radio buttons is one stop: its checked button, else its first.
static bool IsTabStop(const CNode &control) {
    if (!CanTakeFocus(control))
        return false;
    if (!IsRadio(control))
        return control.style & WS_TABSTOP;
    const CNode *stop = nullptr;
    bool hasStop = false;
    for (const CNode *member : ListGroup(control)) {
        if (!IsRadio(*member))
            continue;
        hasStop |= bool(member->style & WS_TABSTOP);
        if (!CanTakeFocus(*member))
            continue;
        if (!stop || SendMessage(member->handle, BM_GETCHECK))
            stop = member;
    }
    return hasStop && stop == &control;
}

// The first that fits after a place in a ring, or before it; the place itself comes last. A part of a control, such as
// the edit box of a combo box, stands for the whole.
template <class Fits>
static CNode *FindAround(const std::vector<CNode *> &ring, const CNode *from, bool back, Fits fits) {
    const std::size_t count = ring.size();
    auto place = std::ranges::find(ring, from);
    while (place == ring.end() && from && from->parent)
        place = std::ranges::find(ring, from = from->parent);
    std::size_t index = place != ring.end() ? std::size_t(place - ring.begin()) : back ? 0 : count - 1;
    for (std::size_t step = 0; step < count; ++step) {
        index = (index + (back ? count - 1 : 1)) % count;
        if (fits(*ring[index]))
            return ring[index];
    }
    return nullptr;
}

CNode *FindTabStop(CNode &dialog, CNode *from, bool back) {
    return FindAround(ListControls(dialog), from, back, &IsTabStop);
}

CNode *FindInGroup(CNode &, CNode &from, bool back) {
    return FindAround(ListGroup(from), &from, back,
                      [](const CNode &control) { return CanTakeFocus(control) && !(GetCode(control) & DLGC_STATIC); });
}

void FocusControl(CNode &control) {
    if (GetCode(control) & DLGC_HASSETSEL)
        SendMessage(control.handle, EM_SETSEL, 0, -1); // first: the edit may want to begin otherwise
    SetFocusTo(control.handle);
    if (const CNode *dialog = control.dead ? nullptr : FindDialog(control))
        static_cast<CDialogBehaviour &>(*dialog->behaviour).ShowControl(control);
}

static CNode *FindControl(const CNode &dialog, UINT id) {
    for (CNode *control : ListControls(dialog))
        if (control->id == id && !control->destroying)
            return control;
    return nullptr;
}

static UINT GetDefaultId(const CNode &dialog) {
    const LRESULT answer = SendMessage(dialog.handle, DM_GETDEFID);
    return HIWORD(answer) == DC_HASDEFID ? LOWORD(answer) : UINT(IDOK);
}

CNode *FindDialog(CNode &node) {
    CNode *dialog = nullptr;
    for (CNode *above = &node; above; above = above->parent) {
        if (!IsDialog(*above))
            continue;
        dialog = above;
        if (!IsPage(*above))
            break;
    }
    return dialog;
}

static void LookDefault(const CNode &button, bool isDefault) {
    const LRESULT now = GetCode(button) & kPushButton;
    if (now && now != (isDefault ? DLGC_DEFPUSHBUTTON : DLGC_UNDEFPUSHBUTTON))
        SendMessage(button.handle, BM_SETSTYLE, isDefault ? BS_DEFPUSHBUTTON : BS_PUSHBUTTON, TRUE);
}

void ShowDefaultButton(HWND before, HWND now) {
    const auto focused = FindNode(now), left = FindNode(before);
    CNode *dialog = focused ? FindDialog(*focused) : nullptr;
    if (!dialog)
        return;
    const bool onButton = GetCode(*focused) & kPushButton;
    if (left && left != focused)
        LookDefault(*left, false);
    if (CNode *standard = FindControl(*dialog, GetDefaultId(*dialog)); standard && standard != focused.get())
        LookDefault(*standard, !onButton);
    if (onButton)
        LookDefault(*focused, true);
}

// As the button itself would, or from the dialog when it has none.
static void SendCommand(const CNode &dialog, UINT id, const CNode *button) {
    const HWND owner = button ? button->parent->handle : dialog.handle;
    SendMessage(owner, WM_COMMAND, MAKELONG(int(id), BN_CLICKED), button ? LPARAM(button->handle) : 0);
}

static void SendCommand(const CNode &dialog, UINT id) { SendCommand(dialog, id, FindControl(dialog, id)); }

void CancelDialog(const CNode &dialog) {
    if (const CNode *cancel = FindControl(dialog, IDCANCEL); cancel && !cancel->enabled)
        System().beep();
    else
        SendCommand(dialog, IDCANCEL);
}

static char GetMnemonic(const CNode &control) {
    const LRESULT code = GetCode(control);
    const bool isPlainStatic = (code & DLGC_STATIC) && (control.style & SS_NOPREFIX) && control.className == "Static";
    return (code & (DLGC_STATIC | DLGC_BUTTON)) && !isPlainStatic ? GetMnemonic(control.text) : 0;
}

// How many things there are for a letter: tabs have one each.
static int CountMnemonics(const CNode &control, char letter) {
    if (!control.IsShown())
        return 0;
    if (control.className != "TabControl")
        return (GetCode(control) & DLGC_STATIC || control.IsUsable()) && GetMnemonic(control) == letter;
    int count = 0;
    TCITEM tab;
    for (int i = 0; SendMessage(control.handle, TCM_GETITEM, i, LPARAM(&tab)); ++i)
        count += GetMnemonic(tab.text) == letter;
    return control.IsUsable() ? count : 0;
}

// Only a button whose letter nothing else has is pressed. Of several things, each press goes to the next.
static bool GoToMnemonic(CNode &dialog, CNode *from, char letter) {
    int count = 0;
    const std::vector<CNode *> controls = ListControls(dialog);
    for (const CNode *control : controls)
        count += CountMnemonics(*control, letter);
    if (count == 0)
        return false;
    CNode &found = *FindAround(controls, from, false,
                               [letter](const CNode &control) { return CountMnemonics(control, letter) > 0; });
    const HWND window = found.handle;
    if (found.className == "TabControl") {
        SendMessage(window, WM_SYSCHAR, BYTE(letter));
    } else if (GetCode(found) & DLGC_STATIC) {
        if (CNode *next = FindTabStop(dialog, &found, false))
            FocusControl(*next);
    } else {
        SetFocusTo(window);
        if (count == 1)
            SendMessage(window, BM_CLICK);
    }
    return true;
}

static void MoveInGroup(CNode &dialog, CNode &from, bool back) {
    CNode *next = FindInGroup(dialog, from, back);
    if (!next || next == &from)
        return;
    const HWND window = next->handle;
    const bool isRadio = IsRadio(*next);
    FocusControl(*next);
    if (isRadio)
        SendMessage(window, BM_CLICK);
}

static bool HandleKeyDown(CNode &dialog, CNode &focused, const MSG &message) {
    const LRESULT code = &focused == &dialog ? 0 : GetCode(focused, &message);
    if (code & DLGC_WANTALLKEYS)
        return false;
    const bool hasControl = &focused != &dialog;
    switch (message.wParam) {
    case VK_TAB:
        if ((code & DLGC_WANTTAB) || System().isKeyDown(VK_CONTROL))
            return false;
        if (CNode *next = FindTabStop(dialog, hasControl ? &focused : nullptr, System().isKeyDown(VK_SHIFT)))
            FocusControl(*next);
        return true;
    case VK_RETURN:
        if (code & kPushButton)
            SendCommand(dialog, focused.id, &focused);
        else
            SendCommand(dialog, GetDefaultId(dialog));
        return true;
    case VK_ESCAPE:
        return CancelDialog(dialog), true;
    case VK_PRIOR:
    case VK_NEXT:
        if (!(dialog.style & WS_VSCROLL) || (code & DLGC_WANTARROWS))
            return false;
        SendMessage(dialog.handle, WM_VSCROLL, message.wParam == VK_PRIOR ? SB_PAGEUP : SB_PAGEDOWN);
        return true;
    case VK_LEFT:
    case VK_UP:
    case VK_RIGHT:
    case VK_DOWN:
        if (code & DLGC_WANTARROWS)
            return false;
        if (hasControl)
            MoveInGroup(dialog, focused, message.wParam == VK_LEFT || message.wParam == VK_UP);
        return true;
    }
    return false;
}

static bool HandleDialogKey(CNode &dialog, const MSG &message) {
    const auto focused = FindNode(message.hwnd);
    if (message.message == WM_KEYDOWN)
        return HandleKeyDown(dialog, *focused, message);
    return message.message == WM_SYSCHAR && GoToMnemonic(dialog, focused.get(), LowerChar(char(message.wParam)));
}

BOOL CWnd::PreTranslateInput(MSG *message) {
    const bool isKey = message->message >= WM_KEYDOWN && message->message <= WM_SYSCHAR;
    return isKey && IsDialogMessage(message);
}

BOOL CWnd::IsDialogMessage(MSG *message) {
    const auto dialog = FindNode(m_hWnd), target = FindNode(message->hwnd);
    if (!dialog || !target || !target->IsBelow(*dialog))
        return FALSE;
    if (!HandleDialogKey(*dialog, *message)) {
        TranslateMessage(*message);
        DispatchMessage(*message);
    }
    return TRUE;
}
