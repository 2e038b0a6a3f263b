/*
 * Implements the edit box on top of a Qt text widget that is hosted in the top window. Window
 * messages are turned into calls or Qt events for that widget, and what the user changed is read
 * back. The node keeps the text in the program's bytes while the widget has it in shown form, so
 * positions are converted at each crossing. Edits by the user end in ReportEdits, which brings the
 * node's text up to date and then tells the parent. The widget can be gone before the window is,
 * so messages check for it first.
 */
#include "platform/window/controls/edit.h"

#include "platform/data/base/code_page.h"
#include "platform/data/system/system.h"
#include "platform/window/controls/control.h"
#include "platform/window/controls/edit_text.h"
#include "platform/window/controls/hosted_text.h"
#include "platform/window/core/behaviours.h"
#include "platform/window/core/host_widget.h"
#include "platform/window/core/key_codes.h"
#include "platform/window/desktop/desktop.h"
#include "platform/window/desktop/shared_text.h"
#include "platform/window/desktop/system_metrics.h"
#include "platform/window/frames/menu.h"

#include <QApplication>
#include <QClipboard>
#include <QKeyEvent>
#include <QPointingDevice>

const CRuntimeClass CEdit::kClass{"CEdit", &CWnd::kClass};

void CEdit::GetSel(int &start, int &end) const {
    DWORD first = 0, last = 0;
    SendMessage(EM_GETSEL, WPARAM(&first), LPARAM(&last));
    start = int(first);
    end = int(last);
}

// The selection is set without scrolling; bringing the caret into view is a step of its own, which
// noScroll leaves out.
void CEdit::SetSel(int start, int end, BOOL noScroll) {
    SendMessage(EM_SETSEL, WPARAM(start), end);
    if (!noScroll)
        ScrollCaret();
}

CString CEdit::GetSelText() const {
    int start = 0, end = 0;
    GetSel(start, end);
    // Works because EM_GETSEL answers in bytes of the window's text, not in positions of the shown
    // one.
    return GetWindowText().Mid(start, end - start);
}

namespace {

// Characters that keys with Ctrl mean.
enum : char {
    kSelectAll = 1,
    kCopy = 3,
    kBackspace = 8,
    kPaste = 22,
    kCut = 24,
    kRedo = 25,
    kUndo = 26,
    kDeleteWord = 127
};

class CEditBehaviour : public CControl {
public:
    explicit CEditBehaviour(CNode &node);
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;
    void OnPlaceChanged() override;
    bool TakeQtFocus() override;
    CHostedText *GetHostedText() const override { return m_text.get(); }

private:
    bool IsMultiLine() const { return HasStyle(ES_MULTILINE); }
    bool IsReadOnly() const { return HasStyle(ES_READONLY); }
    LRESULT GetDialogCode(const MSG *message) const;

    // by the program
    void SetText();
    LRESULT GetSelection(DWORD *start, DWORD *end) const;
    void SetSelection(int start, int end);

    // by the user
    void OnKey(UINT key);
    void OnChar(char character);
    void OnMouse(QEvent::Type type, WPARAM keys, CPoint client);
    bool Type(std::string_view text); // FALSE = refused
    void Copy();
    void Cut();
    void Paste(QClipboard::Mode mode = QClipboard::Clipboard);
    void PasteSelected(CPoint client);
    void Clear();
    void Redo();
    void ShowMenu(LPARAM place);

    void SendKey(int qtKey);
    void ReportEdits();
    void Paint() override { // the hosted text draws itself
        CPaintDC dc(m_node.handle);
        UpdateColours(dc);
    }
    void UpdateColours(CDC &dc);
    void UpdateScrollBar();
    void OnScroll(UINT code, int position);

    std::unique_ptr<CHostedText> m_text;
    // What the scroll bar was last told, so that UpdateScrollBar can skip calls that change
    // nothing.
    CHostedText::CScrollState m_shownScroll;
    int m_limit = 0; // bytes that the user may fill; 0 = none
    bool m_dragging = false;
};

CEditBehaviour::CEditBehaviour(CNode &node) : CControl(node) {
    CHostedText::COptions options;
    options.window = node.handle;
    options.multiLine = IsMultiLine();
    // Either style is enough to switch wrapping off.
    options.wrap = !HasStyle(ES_AUTOHSCROLL | WS_HSCROLL);
    options.password = HasStyle(ES_PASSWORD);
    options.alignment = HasStyle(ES_CENTER) ? Qt::AlignHCenter : HasStyle(ES_RIGHT) ? Qt::AlignRight : Qt::AlignLeft;
    m_text = CHostedText::Make(node.GetTop().host, options);
    // Holds the handle and not the object, as the count may arrive late. SB_ENDSCROLL scrolls
    // nowhere; going through OnScroll merely refreshes the bar for the new number of lines.
    m_text->m_onLinesCounted = [window = node.handle] { PostMessage(window, WM_VSCROLL, SB_ENDSCROLL); };
    m_text->GetWidget()->setFont(GetFont().GetMetrics().GetQFont());
    m_text->GetWidget()->setEnabled(node.enabled);
    m_text->SetReadOnly(IsReadOnly());
    SetText();
}

LRESULT CEditBehaviour::OnMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    // True while the constructor runs, after WM_NCDESTROY, or when Qt has deleted the widget. The
    // base class is enough for what still arrives then.
    if (!m_text || !m_text->GetWidget())
        return CControl::OnMessage(message, wParam, lParam);
    const CPoint point(SignedLow(lParam), SignedHigh(lParam));
    switch (message) {
    case WM_GETDLGCODE:
        return GetDialogCode(reinterpret_cast<const MSG *>(lParam));
    case WM_SETTEXT:
        // The base class has to store the text first, since SetText shows what the node holds.
        CControl::OnMessage(message, wParam, lParam);
        SetText();
        // A single line reports changes by the program too. A combo box, whose edit box is one,
        // has to tell these from typing by itself.
        if (!IsMultiLine())
            NotifyParent(m_node, EN_CHANGE);
        return TRUE;
    case WM_SETFONT:
        CControl::OnMessage(message, wParam, lParam);
        m_text->GetWidget()->setFont(GetFont().GetMetrics().GetQFont());
        return 0;
    case WM_ENABLE:
        m_text->GetWidget()->setEnabled(wParam);
        break;
    case WM_STYLECHANGED:
        m_text->SetReadOnly(IsReadOnly());
        RedrawFieldFrame(m_node.handle);
        Redraw();
        break;
    case EM_SETREADONLY:
        m_node.style = (m_node.style & ~ES_READONLY) | (wParam ? ES_READONLY : 0);
        m_text->SetReadOnly(IsReadOnly());
        RedrawFieldFrame(m_node.handle);
        Redraw();
        return TRUE;
    case EM_LIMITTEXT:
        // Checked in Type alone, so texts set or inserted by the program may be longer.
        m_limit = int(wParam);
        return 0;
    case EM_GETSEL:
        return GetSelection(reinterpret_cast<DWORD *>(wParam), reinterpret_cast<DWORD *>(lParam));
    case EM_SETSEL:
        SetSelection(int(wParam), int(lParam));
        return 0;
    case EM_REPLACESEL:
        // Replaces the selection even in a read-only field, as this comes from the program.
        m_text->Insert(ShowEditText(CString(reinterpret_cast<const char *>(lParam)), IsMultiLine()));
        ReportEdits();
        return 0;
    case EM_SCROLLCARET:
        m_text->ShowCaret();
        UpdateScrollBar();
        return 0;

    case WM_KEYDOWN:
        OnKey(UINT(wParam));
        break;
    case WM_CHAR:
        OnChar(char(wParam));
        return 0;
    case WM_LBUTTONDOWN:
        // A handler of the focus change may have destroyed the control, and then the press has no
        // target.
        if (!TakeFocus())
            return 0;
        OnMouse(QEvent::MouseButtonPress, wParam, point);
        return 0;
    case WM_RBUTTONDOWN:
        if (!TakeFocus())
            return 0;
        break;
    case WM_MBUTTONDOWN:
        PasteSelected(point);
        return 0;
    case WM_LBUTTONDBLCLK:
        OnMouse(QEvent::MouseButtonDblClick, wParam, point);
        return 0;
    case WM_MOUSEMOVE:
        // Moves without a pressed button are of no use to the text.
        if (m_dragging)
            OnMouse(QEvent::MouseMove, wParam, point);
        return 0;
    case WM_LBUTTONUP:
        if (m_dragging)
            OnMouse(QEvent::MouseButtonRelease, wParam, point);
        return 0;
    case WM_CAPTURECHANGED:
        m_dragging = false;
        return 0;
    case WM_CONTEXTMENU:
        ShowMenu(lParam);
        return 0;
    case WM_COPY:
        Copy();
        return 0;
    case WM_CUT:
        Cut();
        return 0;
    case WM_PASTE:
        Paste();
        return 0;
    case WM_CLEAR:
        Clear();
        return 0;
    case WM_UNDO:
        if (!IsReadOnly())
            m_text->Undo();
        ReportEdits();
        return 0;

    case WM_VSCROLL:
        OnScroll(GetScrollCode(wParam), GetScrollPosition(wParam));
        return 0;
    case WM_MOUSEWHEEL:
        if (!IsMultiLine())
            break;
        m_text->ScrollTo(m_text->GetScrollState().top - std::int16_t(HIWORD(wParam)) / WHEEL_DELTA * GetWheelLines());
        UpdateScrollBar();
        return TRUE;
    case WM_NCDESTROY:
        // The widget goes now; messages that come later stop at the check on top.
        m_text.reset();
        return 0;
    }
    return CControl::OnMessage(message, wParam, lParam);
}

LRESULT CEditBehaviour::GetDialogCode(const MSG *message) const {
    const bool isEnter =
        message && (message->message == WM_KEYDOWN || message->message == WM_CHAR) && message->wParam == VK_RETURN;
    LRESULT code = DLGC_HASSETSEL | DLGC_WANTCHARS | DLGC_WANTARROWS;
    // Enter is claimed only by a field with several lines, so in a single line it still presses
    // the default button. Tab is not claimed in either and moves on to the next control.
    if (IsMultiLine() && isEnter)
        code |= DLGC_WANTALLKEYS;
    return code;
}

void CEditBehaviour::OnPlaceChanged() {
    QWidget *widget = m_text ? m_text->GetWidget() : nullptr;
    if (!widget)
        return;
    // The widget is a direct child of the top window's host, however deep the edit box lies. If
    // the box comes under another top window, the widget has to follow.
    if (QWidget *host = m_node.GetTop().host; widget->parentWidget() != host)
        widget->setParent(host);
    const QRect place = ToQt(m_node.GetClientInWindow() + m_node.GetOriginOnSurface());
    // Qt knows nothing of the windows that cover or clip this one, so their effect is passed on as
    // a mask. A fully visible widget needs none, a partly visible one gets the region counted from
    // its own corner, and one with nothing visible is hidden.
    const QRegion visible = m_node.IsShown() ? m_node.GetVisibleRegion(true) : QRegion();
    widget->setGeometry(place);
    if (visible == QRegion(place))
        widget->clearMask();
    else if (!visible.isEmpty())
        widget->setMask(visible.translated(-place.topLeft()));
    widget->setVisible(!visible.isEmpty());
    UpdateScrollBar();
}

bool CEditBehaviour::TakeQtFocus() {
    if (!m_text || !m_text->GetWidget())
        return false;
    m_text->GetWidget()->setFocus(Qt::OtherFocusReason);
    return true;
}

void CEditBehaviour::SetText() {
    m_text->SetText(ShowEditText(m_node.text, IsMultiLine()));
    // Drops the mark of an edit. Otherwise the next ReportEdits would take the program's text for
    // the user's work.
    m_text->TakeEdited();
    UpdateScrollBar();
}

LRESULT CEditBehaviour::GetSelection(DWORD *start, DWORD *end) const {
    const CTextSelection selection = m_text->GetSelection();
    const int first = GetBytePosition(m_node.text, selection.GetStart(), IsMultiLine());
    const int last = GetBytePosition(m_node.text, selection.GetEnd(), IsMultiLine());
    if (start)
        *start = first;
    if (end)
        *end = last;
    // Each end has just 16 bits here; callers with longer texts need the pointers.
    return MAKELONG(first, last);
}

void CEditBehaviour::SetSelection(int start, int end) {
    const auto shown = [this](int byte) {
        // A negative byte stands for the end of the text, so (0, -1) selects everything.
        return GetShownPosition(m_node.text, byte < 0 ? m_node.text.GetLength() : byte, IsMultiLine());
    };
    const int caret = m_text->GetSelection().caret;
    // A negative start takes the selection away and leaves the caret where it is.
    m_text->Select(start < 0 ? CTextSelection{caret, caret} : CTextSelection{shown(start), shown(end)});
}

void CEditBehaviour::OnKey(UINT key) {
    const bool shift = System().isKeyDown(VK_SHIFT), control = System().isKeyDown(VK_CONTROL);
    switch (key) {
    case VK_INSERT:
        // The older clipboard keys: Shift+Insert pastes, Ctrl+Insert copies, and Shift+Delete
        // below cuts. Insert alone does nothing.
        return shift ? Paste() : control ? Copy() : void();
    case VK_DELETE:
        if (shift)
            return Cut();
        if (IsReadOnly())
            return;
        // A plain Delete is left to the widget, like the keys that move the caret.
        [[fallthrough]];
    case VK_LEFT:
    case VK_RIGHT:
    case VK_UP:
    case VK_DOWN:
    case VK_HOME:
    case VK_END:
    case VK_PRIOR:
    case VK_NEXT:
        SendKey(KeyToQt(key));
    }
}

void CEditBehaviour::OnChar(char character) {
    switch (character) {
    case kSelectAll:
        return SetSelection(0, -1);
    case kCopy:
        return Copy();
    case kPaste:
        return Paste();
    case kCut:
        return Cut();
    case kRedo:
        return Redo();
    case kUndo:
        if (System().isKeyDown(VK_SHIFT))
            return Redo();
        SendMessage(m_node.handle, WM_UNDO);
        return;
    case kBackspace:
    case kDeleteWord:
        // Ctrl+Backspace differs only in its character. SendKey adds the held modifiers, from
        // which Qt knows to delete a word.
        if (!IsReadOnly())
            SendKey(Qt::Key_Backspace);
        return;
    case '\r':
    case '\n':
        // Either character stores a full line break. In a single line it is dropped without a
        // beep.
        if (IsMultiLine())
            Type("\r\n");
        return;
    case '\t':
        if (!IsMultiLine())
            return;
        break;
    default:
        if (BYTE(character) < ' ')
            return;
    }
    if (!Type({&character, 1}))
        System().beep();
}

void CEditBehaviour::SendKey(int qtKey) {
    // Shift and Ctrl as they are held now go along, so that the arrows can select or jump by
    // words.
    QKeyEvent press(QEvent::KeyPress, qtKey, GetHeldModifiers());
    QApplication::sendEvent(m_text->GetWidget(), &press);
    UpdateScrollBar();
    // Harmless after a mere move of the caret, as nothing is then marked as edited.
    ReportEdits();
}

// With the mouse's own device, Qt would take the next real press for the first one, never for a double click.
static const QPointingDevice *GetHandedOnMouse() {
    static const auto *mouse =
        new QPointingDevice("handed on", 0, QInputDevice::DeviceType::Mouse, QPointingDevice::PointerType::Generic,
                            QInputDevice::Capability::Position, 1, 3, {}, {}, qApp);
    return mouse;
}

void CEditBehaviour::OnMouse(QEvent::Type type, WPARAM keys, CPoint client) {
    const bool isPress = type == QEvent::MouseButtonPress || type == QEvent::MouseButtonDblClick;
    if (isPress) {
        m_dragging = true;
        // Keeps the moves and the release coming when the mouse leaves the field.
        // WM_CAPTURECHANGED ends the dragging if the capture is lost.
        SetCaptureTo(m_node.handle);
    }
    // With Shift the old anchor has to stay, since the press then extends the selection.
    if (type == QEvent::MouseButtonPress && !(keys & MK_SHIFT)) { // on selected text it would begin to drag that
        const int place = m_text->GetPlaceAt(ToQt(client));
        m_text->Select({place, place});
    }
    QWidget *widget = m_text->GetMouseWidget();
    const QPoint point = ToQt(client);
    // Qt wants the button that caused the event and, after it, those still held. A move has no
    // cause but the left one held; a release is caused by the left one, with none held any more.
    QMouseEvent event(
        type, point, widget->mapToGlobal(point), type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton,
        type == QEvent::MouseButtonRelease ? Qt::NoButton : Qt::LeftButton, GetHeldModifiers(), GetHandedOnMouse());
    QApplication::sendEvent(widget, &event);
    if (type == QEvent::MouseButtonRelease) {
        m_dragging = false;
        SetCaptureTo(HWND());
    }
    UpdateScrollBar();
}

bool CEditBehaviour::Type(std::string_view text) {
    // Counts as done, so that a read-only field swallows letters without a beep.
    if (IsReadOnly())
        return true;
    if (HasStyle(ES_NUMBER) && !std::all_of(text.begin(), text.end(), IsDigitChar))
        return false;
    DWORD start = 0, end = 0;
    GetSelection(&start, &end);
    // Selected bytes will be replaced and count as free. With a limit of 10, a text of 8 and 3 of
    // it selected, there is room for 5; of 7 new bytes the first 5 go in, and the answer is FALSE.
    const int room = m_limit - m_node.text.GetLength() + int(end - start);
    const bool fits = m_limit == 0 || int(text.size()) <= room;
    if (!fits) { // a line break is not cut in two
        // Going to a shown position and back ends the cut at a whole character.
        const int shown = GetShownPosition(text, std::max(0, room), IsMultiLine());
        text = text.substr(0, GetBytePosition(text, shown, IsMultiLine()));
    }
    if (!text.empty())
        m_text->Insert(ShowEditText(text, IsMultiLine()));
    UpdateScrollBar();
    ReportEdits();
    return fits;
}

void CEditBehaviour::ReportEdits() {
    // Asking also clears the mark, so that one edit is reported once.
    if (!m_text->TakeEdited())
        return;
    m_node.text = ReadEditText(m_text->GetText(), IsMultiLine());
    UpdateScrollBar();
    // Comes last: the node's text is already new when the handler reads it, and the handler may
    // destroy the control.
    NotifyParent(m_node, EN_CHANGE);
}

void CEditBehaviour::Copy() {
    DWORD start = 0, end = 0;
    GetSelection(&start, &end);
    // A password never reaches the clipboard, and an empty selection leaves the old content there.
    if (start < end && !HasStyle(ES_PASSWORD))
        SetClipboardText(m_node.text.Mid(int(start), int(end - start)));
}

void CEditBehaviour::Cut() {
    Copy();
    // A password is not deleted either, since the user could not paste it back. In a read-only
    // field Cut amounts to Copy, as Clear refuses.
    if (!HasStyle(ES_PASSWORD))
        Clear();
}

void CEditBehaviour::Clear() {
    const CTextSelection selection = m_text->GetSelection();
    if (!IsReadOnly() && selection.anchor != selection.caret)
        m_text->Insert(QString());
    ReportEdits();
}

void CEditBehaviour::Redo() {
    if (!IsReadOnly())
        m_text->Redo();
    ReportEdits();
}

static CString JoinLines(CString text) {
    // Outer line breaks go without a trace, inner ones become blanks: two lines "one" and "two"
    // with a break after each give "one two".
    text.TrimLeft("\r\n");
    text.TrimRight("\r\n");
    text.Replace("\r\n", " ");
    return text;
}

void CEditBehaviour::Paste(QClipboard::Mode mode) {
    const QString shared = QGuiApplication::clipboard()->text(mode);
    CString text;
    bool complete = true;
    // A field for paths takes the shared content line by line and in the form for paths; others
    // take it as text, which may not convert completely.
    if (HasStyle(ES_PATH))
        text = TextFromShown(TakeSharedLines(shared));
    else
        complete = TakeSharedText(shared, text);
    if (!IsMultiLine())
        text = JoinLines(text);
    if (!text.IsEmpty())
        complete = Type(text) && complete;
    if (!complete)
        System().beep();
}

// Whatever is selected on the desktop at the moment, without being copied.
void CEditBehaviour::PasteSelected(CPoint client) {
    if (!TakeFocus())
        return;
    const int place = m_text->GetPlaceAt(ToQt(client));
    // Puts the caret under the mouse and drops the selection, so that the paste inserts there and
    // replaces nothing.
    m_text->Select({place, place});
    Paste(QClipboard::Selection);
}

void CEditBehaviour::ShowMenu(LPARAM place) {
    const CTextSelection selection = m_text->GetSelection();
    const bool selected = selection.anchor != selection.caret, writable = !IsReadOnly();
    const bool secret = HasStyle(ES_PASSWORD);
    // Each entry carries the message that carries it out, so the menu takes the same way as a
    // program that sends it. Select All is EM_SETSEL with 0 and -1.
    const struct {
        const char *text; // null = a line
        bool enabled;
        UINT message;
        LPARAM lParam = 0;
    } items[] = {
        {"&Undo", writable && m_text->CanUndo(), WM_UNDO},
        {nullptr, false, 0},
        {"Cu&t", writable && selected && !secret, WM_CUT},
        {"&Copy", selected && !secret, WM_COPY},
        {"&Paste", writable, WM_PASTE},
        {"&Delete", writable && selected, WM_CLEAR},
        {nullptr, false, 0},
        {"Select &All", !m_node.text.IsEmpty(), EM_SETSEL, -1},
    };
    CMenu menu;
    menu.CreatePopupMenu();
    for (UINT i = 0; i < std::size(items); ++i)
        menu.AppendMenu(!items[i].text ? MF_SEPARATOR : items[i].enabled ? MF_STRING : MF_GRAYED, i + 1, items[i].text);

    CPoint at(SignedLow(place), SignedHigh(place));
    if (place == -1) { // asked for by a key
        QWidget *widget = m_text->GetWidget();
        // No mouse position is known, so the menu opens just below the caret.
        at = FromQt(widget->mapToGlobal(widget->inputMethodQuery(Qt::ImCursorRectangle).toRect().bottomLeft()));
    }
    CWnd *window = CWnd::FromHandle(m_node.handle);
    if (const int chosen = menu.TrackPopupMenu(TPM_RETURNCMD | TPM_RIGHTBUTTON, at.x, at.y, window))
        SendMessage(m_node.handle, items[chosen - 1].message, 0, items[chosen - 1].lParam);
}

// A value that cannot be changed must still be read, which the grey of labels is too faint for.
static QColor GetDisabledColour() {
    const QColor grey = ToQt(GetSysColor(COLOR_GRAYTEXT)), text = ToQt(GetSysColor(COLOR_BTNTEXT));
    // Three parts grey to two parts text: a grey of 160 and a black text give 96.
    const auto mix = [](int greyPart, int textPart) { return (3 * greyPart + 2 * textPart) / 5; };
    return {mix(grey.red(), text.red()), mix(grey.green(), text.green()), mix(grey.blue(), text.blue())};
}

void CEditBehaviour::UpdateColours(CDC &dc) {
    const bool writable = m_node.enabled && !IsReadOnly();
    const CBrush brush = EraseControl(m_node, writable ? WM_CTLCOLOREDIT : WM_CTLCOLORSTATIC, dc);
    // A hollow brush leaves the parent's background visible.
    const QColor back = brush.m_kind == CBrush::hollow ? QColor(Qt::transparent) : ToQt(brush.m_colour);
    const QColor text = m_node.enabled ? ToQt(dc.GetTextColor()) : GetDisabledColour();
    const bool focused = HasFocus(); // without it the selection stays, but does not show

    QPalette palette = QApplication::palette();
    palette.setColor(QPalette::Base, back);
    palette.setColor(QPalette::Text, text);
    palette.setColor(QPalette::Highlight, focused ? ToQt(GetSysColor(COLOR_HIGHLIGHT)) : back);
    palette.setColor(QPalette::HighlightedText, focused ? ToQt(GetSysColor(COLOR_HIGHLIGHTTEXT)) : text);
    // A new palette makes the widget repaint. As this runs while painting, setting an equal one
    // each time would never come to rest.
    if (QWidget *widget = m_text->GetWidget(); widget->palette() != palette)
        widget->setPalette(palette);
}

void CEditBehaviour::UpdateScrollBar() {
    if (!HasStyle(WS_VSCROLL) || m_text->GetScrollState() == m_shownScroll)
        return;
    m_shownScroll = m_text->GetScrollState();
    SCROLLINFO info;
    // The range ends at the last line, counted from 0; an empty state gives 0 and not -1.
    info.nMax = std::max(0, m_shownScroll.count - 1);
    info.nPage = m_shownScroll.page;
    info.nPos = m_shownScroll.top;
    CWnd::FromHandle(m_node.handle)->SetScrollInfo(SB_VERT, info);
}

void CEditBehaviour::OnScroll(UINT code, int position) {
    const CHostedText::CScrollState state = m_text->GetScrollState();
    // The last top line is the one that still fills a page. With fewer lines than that the
    // difference is negative, and GetScrollTarget turns it into 0.
    m_text->ScrollTo(GetScrollTarget(code, position, state.top, 1, state.page, state.count - state.page));
    UpdateScrollBar();
}

} // namespace

std::unique_ptr<CBehaviour> MakeEdit(CNode &node) { return std::make_unique<CEditBehaviour>(node); }
