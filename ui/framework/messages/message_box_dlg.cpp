/*
 * Shows a message box whose buttons, icon and size follow from the message. The constructor turns
 * the type and the extended flags into a list of buttons. OnInitDialog creates these in place of
 * two buttons of the template, then enlarges the window to fit the text and the row, and only then
 * centres it. The box ends through OnAnswer with the id of the button, or through OnCancel with
 * the id that the set names for it.
 */
#include "ui/framework/messages/message_box_dlg.h"

#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/picture_source.h"
#include "platform/window/frames/win_app.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>

// --- Buttons

namespace {

// A cancelId of 0 means that the box cannot be cancelled. Unused places in ids stay 0 and are left
// out when the list is made.
struct CButtonSet {
    UINT cancelId;
    UINT ids[6];
};
constexpr CButtonSet kStandardSets[] = {
    // MB_OK to MB_RETRYCANCEL
    {IDOK, {IDOK}},
    {IDCANCEL, {IDOK, IDCANCEL}},
    {0, {IDABORT, IDRETRY, IDIGNORE}},
    {IDCANCEL, {IDYES, IDNO, IDCANCEL}},
    {0, {IDYES, IDNO}},
    {IDCANCEL, {IDRETRY, IDCANCEL}},
};
constexpr CButtonSet kExtendedSets[] = {
    // MBX_OKTOALLCANCEL to MBX_YESTOALLNO
    {IDCANCEL, {IDOK, IDOKTOALL, IDCANCEL}},
    {0, {IDABORT, IDABORTALL, IDRETRY, IDRETRYALL, IDIGNORE, IDIGNOREALL}},
    {IDCANCEL, {IDYES, IDYESTOALL, IDNO, IDNOTOALL, IDCANCEL}},
    {0, {IDYES, IDYESTOALL, IDNO, IDNOTOALL}},
    {IDCANCEL, {IDRETRY, IDRETRYALL, IDCANCEL}},
    {0, {IDYES, IDYESTOALL, IDNO}},
};

struct CButtonLabel {
    UINT id;
    const char *text;
};
constexpr CButtonLabel kLabels[] = {
    {IDCANCEL, "Cancel"},         {IDOK, "OK"},
    {IDOKTOALL, "OK to all"},     {IDYES, "&Yes"},
    {IDYESTOALL, "&Yes to all"},  {IDNO, "&No"},
    {IDNOTOALL, "&No to all"},    {IDRETRY, "&Retry"},
    {IDRETRYALL, "&Retry all"},   {IDABORT, "&Abort"},
    {IDABORTALL, "&Abort all"},   {IDIGNORE, "&Ignore"},
    {IDIGNOREALL, "&Ignore all"}, {IDPRINTINFO, "Print Info"},
};

const CButtonSet &FindButtonSet(UINT type, DWORD extendedFlags) {
    // A standard set other than MB_OK wins over an extended one. MB_OK is 0 and so cannot be told
    // from no choice; it applies when there is no known extended set either. Extended sets count
    // from 1, hence the index less one.
    const UINT standard = type & 0xF, extended = extendedFlags & MBX_BUTTONSETMASK;
    if (standard > 0 && standard < std::size(kStandardSets))
        return kStandardSets[standard];
    return extended > 0 && extended <= std::size(kExtendedSets) ? kExtendedSets[extended - 1] : kStandardSets[MB_OK];
}

} // namespace

CMessageBoxButtons GetMessageBoxButtons(UINT type, DWORD extendedFlags) {
    const CButtonSet &set = FindButtonSet(type, extendedFlags);
    CMessageBoxButtons buttons;
    buttons.cancelId = set.cancelId;
    std::ranges::copy_if(set.ids, std::back_inserter(buttons.ids), [](UINT id) { return id != 0; });
    // Any extended flag at all, even MBX_PRINTINFO alone, makes the extended flags decide the
    // default button. The shift turns MB_DEFBUTTON2, which is 0x100, into place 1, the second
    // button. A place beyond the set falls back to the first.
    const std::size_t place = (extendedFlags ? extendedFlags & MBX_DEFBUTTONMASK : type & MB_DEFBUTTON4) >> 8;
    buttons.defaultId = buttons.ids[place < buttons.ids.size() ? place : 0];
    // Added after the default was chosen, so it can never become the default itself.
    if (extendedFlags & MBX_PRINTINFO)
        buttons.ids.push_back(IDPRINTINFO);
    return buttons;
}

const char *GetMessageBoxButtonLabel(UINT id) {
    const auto label = std::ranges::find(kLabels, id, &CButtonLabel::id);
    return label != std::end(kLabels) ? label->text : "???";
}

// --- The dialog

enum : int {
    kButtonPlace = 39916, // two buttons of the source, which show the place of the real ones
    kLastButtonPlace = 39917,
    kIcon = 39918,
    kLine = 39919,
    kSwitchOff = 39921,
    kText = 40454,
};
static constexpr UINT kPlainBox = 570, kBoxWithSwitch = 571;

// IDOK and IDCANCEL lie below IDABORT, outside the first range, and are left to the base class's
// map.
const CMessageMap CMyMessageBoxDlg::messageMap{
    &CMyDialog::messageMap,
    {
        on::Command<&CMyMessageBoxDlg::OnPrintInfo>(IDPRINTINFO), // before the range in which it lies
        on::CommandRange<&CMyMessageBoxDlg::OnAnswer>(IDABORT, IDNO),
        on::CommandRange<&CMyMessageBoxDlg::OnAnswer>(IDABORTALL, IDYESTOALL),
    }};

static HICON GetMessageBoxIcon(UINT type, UINT iconId) {
    if (iconId)
        return LoadIcon(iconId);
    switch (type & 0xF0) {
    case MB_ICONHAND:
        return LoadStandardIcon(EStandardIcon::hand);
    case MB_ICONQUESTION:
        return LoadStandardIcon(EStandardIcon::question);
    case MB_ICONEXCLAMATION:
        return LoadStandardIcon(EStandardIcon::exclamation);
    }
    return LoadStandardIcon(EStandardIcon::information);
}

CMyMessageBoxDlg::CMyMessageBoxDlg(CWnd *parent, const CAppMessage &message, bool canBeSwitchedOff)
    : CMyDialog(canBeSwitchedOff ? kBoxWithSwitch : kPlainBox, parent), m_message(message),
      m_buttons(GetMessageBoxButtons(message.type, message.extendedFlags)) {
    const CWinApp *application = AfxGetApp();
    // The caption goes through "%s" so that a percent sign in it is not taken for a format.
    SetTitle("%s",
             (message.caption.IsEmpty() && application ? application->GetAppName() : message.caption).GetString());
    m_icon.SetIconFrom(kIcon, GetMessageBoxIcon(message.type, message.iconId));
    m_helpDisabled = TRUE;
}

void CMyMessageBoxDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_Check(exchange, kSwitchOff, m_switchedOff);
}

static UINT GetDontShowAgainTextId(UINT type, DWORD extendedFlags) {
    constexpr UINT kNoError = 2010, kNoMessage = 2011, kNoQuestion = 2012;
    // A box that offers a choice counts as a question whatever its icon: MB_YESNO with MB_ICONHAND
    // gives kNoQuestion.
    if ((type & 0xF) || (extendedFlags & MBX_BUTTONSETMASK))
        return kNoQuestion;
    const UINT icon = type & 0xF0;
    return icon == MB_ICONHAND || icon == MB_ICONEXCLAMATION ? kNoError : kNoMessage;
}

BOOL CMyMessageBoxDlg::OnInitDialog() {
    CMyDialog::OnInitDialog();
    SetDlgItemText(kText, m_message.text);
    // Only the template with the switch has this control.
    if (CWnd *switchOff = GetDlgItem(kSwitchOff)) {
        CString text;
        text.LoadString(GetDontShowAgainTextId(m_message.type, m_message.extendedFlags));
        switchOff->SetWindowText(text);
    }
    // The buttons must exist first: their row sets a least width, and Grow moves them along with
    // the window.
    FitText(MakeButtons());
    CenterWindow();
    SetDefID(m_buttons.defaultId);
    GetDlgItem(int(m_buttons.defaultId))->SetFocus();
    // FALSE keeps the focus on the default button, where it was just put.
    return FALSE;
}

int CMyMessageBoxDlg::MakeButtons() {
    const CRect first = GetWindowRectInParent(GetDlgItem(kButtonPlace));
    const CRect last = GetWindowRectInParent(GetDlgItem(kLastButtonPlace));
    GetDlgItem(kButtonPlace)->DestroyWindow();
    GetDlgItem(kLastButtonPlace)->DestroyWindow();

    const int step = last.left - first.left, count = int(m_buttons.ids.size());
    CRect rect = first;
    // The last button takes the last place and the others line up to its left. With places at 100
    // and 180, three buttons start at 20, 100 and 180, and a single one at 180. A long row may
    // begin left of the window until Grow moves it.
    rect.OffsetRect(last.left - first.left - (count - 1) * step, 0);
    const int rowWidth = last.right - rect.left;
    const CWnd *before = GetDlgItem(kText);
    for (UINT id : m_buttons.ids) {
        const DWORD look = id == m_buttons.defaultId ? BS_DEFPUSHBUTTON : BS_PUSHBUTTON;
        const DWORD state = id == IDPRINTINFO && !g_messageHost.print ? WS_DISABLED : 0;
        CWnd button;
        button.Create("Button", GetMessageBoxButtonLabel(id),
                      WS_CHILD | WS_VISIBLE | WS_GROUP | WS_TABSTOP | look | state, rect, this, id);
        // The tab key follows the order of the windows, so each button goes behind the one before
        // it, and the first behind the text.
        button.SetWindowPos(before, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
        // Without this the local object would destroy the window when it ends.
        button.Detach();
        before = GetDlgItem(int(id));
        rect.OffsetRect(step, 0);
    }
    return rowWidth;
}

// The box grows in width until its text is more than three times as wide as high, and then in height.
void CMyMessageBoxDlg::FitText(int rowWidth) {
    CWnd *text = GetDlgItem(kText);
    const CSize room = GetWindowClientSize(text);
    const int widest = GetWorkArea().Width() * 9 / 10;
    const auto measure = [&](int width) {
        CRect rect(0, 0, width, 0);
        CDC().DrawText(m_message.text, &rect, DT_CALCRECT | DT_WORDBREAK | DT_NOPREFIX | DT_EXPANDTABS);
        return rect.Size();
    };
    int width = std::max(rowWidth, room.cx);
    width = std::max(width, measure(width).cx); // a long path does not wrap
    // With a widest of 900 the steps are 90: a text 300 wide and 150 high is too tall, as 300 is
    // within 450, but at 390 wide and 120 high the loop ends. A height of 0, from an empty text,
    // ends it too.
    for (int height; width < widest && (height = measure(width).cy) > 0 && width <= 3 * height;)
        width += widest / 10;
    // The last step may have gone past the limit. The width never falls below that of the
    // template, so the box does not shrink.
    width = std::max(std::min(width, widest), room.cx);
    const int height = measure(width).cy;
    Grow(width - room.cx, std::max(0, height - room.cy));

    if (height < room.cy) { // beside the middle of the icon
        CRect rect = GetWindowRectInParent(text);
        // Only the top edge moves: a text 16 high in a room of 40 starts 12 lower.
        rect.top += (room.cy - height) / 2;
        text->MoveWindow(rect);
    }
}

void CMyMessageBoxDlg::Grow(int dx, int dy) {
    const auto change = [this](int id, const CRect &by) { // each edge
        CWnd *control = GetDlgItem(id);
        // The plain box has no switch, so a control that is not there is passed over.
        if (!control)
            return;
        const CRect rect = GetWindowRectInParent(control);
        control->MoveWindow(
            CRect(rect.left + by.left, rect.top + by.top, rect.right + by.right, rect.bottom + by.bottom));
    };
    CRect outer = GetWindowRect();
    outer.InflateRect(0, 0, dx, dy);
    MoveWindow(outer);
    // The text grows both ways, the line moves down and widens, the switch only moves down, and
    // the buttons keep their size and follow the lower right corner.
    change(kText, {0, 0, dx, dy});
    change(kLine, {0, dy, dx, dy});
    change(kSwitchOff, {0, dy, 0, dy});
    for (UINT id : m_buttons.ids)
        change(int(id), {dx, dy, dx, dy});
}

void CMyMessageBoxDlg::OnAnswer(UINT id) {
    // Reads the check box into m_switchedOff before the dialog ends; if that fails, the box stays
    // open.
    if (UpdateData())
        EndDialog(int(id));
}

void CMyMessageBoxDlg::OnCancel() {
    // A cancelled box does not count as switched off, even if the check box was ticked. Where the
    // box cannot be cancelled it stays open, and OnAnswer reads the check box afresh.
    m_switchedOff = FALSE;
    if (m_buttons.cancelId)
        EndDialog(int(m_buttons.cancelId));
}
