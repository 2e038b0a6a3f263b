/*
 * Shows a longer text under an optional heading, to be read, copied, printed or answered, and
 * offers a way to print a text without such a window. CTextMessageDlg holds text and heading
 * itself, so both can be set before the window exists; the data exchange then puts them into the
 * controls. PrintInfo uses a small dialog that sends itself the print command and closes
 * afterwards.
 */
#include "formview/reports/text_message_dlg.h"

#include "core/texts/texts.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/framework/commands/member_command.h"
#include "ui/framework/drawing/shared_drawing.h"
#include "ui/framework/windows/window_functions.h"

namespace {

enum : int { kCopyButton = 40187, kHeading, kTextBox, kNoButton, kPrintButton, kYesButton };

// Either button flag makes it a plain message; otherwise it asks. The wide templates lie 13
// further on, so a wide question is 642 + 13 = 655.
UINT GetSource(UINT flags) {
    constexpr UINT kOkSource = 641, kQuestionSource = 642, kToWide = 13;
    const bool asks = !(flags & (CTextMessageDlg::kOkButton | CTextMessageDlg::kCloseButton));
    return (asks ? kQuestionSource : kOkSource) + (flags & CTextMessageDlg::kWide ? kToWide : 0);
}

// Needs no user to start it: opening it posts the command, and OnPrint prints and ends it.
class CPrintInfoDlg : public CTextReportDlg {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CPrintInfoDlg(CRegistersDocument *document, const CString &text, CWnd *parent)
        : CTextReportDlg(document, kSource, parent), m_text(ToCrLf(text)) {
        m_printButtonId = 0;
    }

    BOOL OnInitDialog() override {
        const BOOL result = CTextReportDlg::OnInitDialog();
        // Posted, not sent, so that printing starts from the message loop once the initialisation
        // has returned.
        PostMessage(WM_COMMAND, kPrintCommand);
        return result;
    }

private:
    static constexpr UINT kSource = 643, kPrintCommand = 40199;

    CString GetPrintText() override { return m_text; }
    CString GetHeaderText1() override { return GetTitle(); }
    void OnPrint() {
        // An empty text prints nothing, but the dialog must still end, or DoModal would not
        // return.
        if (!m_text.IsEmpty())
            Print();
        EndDialog(IDOK);
    }

    const CString m_text;
};

const CMessageMap CPrintInfoDlg::messageMap{&CTextReportDlg::messageMap,
                                            {on::Command<&CPrintInfoDlg::OnPrint>(kPrintCommand)}};

} // namespace

const CMessageMap CTextMessageDlg::messageMap =
    CCommandMap{&CTextReportDlg::messageMap,
                {
                    on::Run<TMemberCommand<&CTextMessageDlg::OnPrint, &CTextMessageDlg::CanPrintText>>(kPrintButton),
                    on::Run<TMemberCommand<&CTextMessageDlg::OnCopy, &CTextMessageDlg::CanCopy>>(kCopyButton),
                    on::Command<&CTextMessageDlg::OnYes>(kYesButton),
                    on::Command<&CTextMessageDlg::OnCancel>(kNoButton),
                }};

// A template number other than 0 replaces the choice by flags; the flags still govern buttons,
// font and default answer.
CTextMessageDlg::CTextMessageDlg(CRegistersDocument *document, UINT flags, CWnd *parent, UINT templateId)
    : CTextReportDlg(document, templateId ? templateId : GetSource(flags), parent), m_flags(flags) {
    m_printButtonId = kPrintButton;
    m_textBox.m_deselectOnFocus = TRUE;
}

// Without a window the text is only kept, and DoDataExchange shows it later. The same goes for the
// heading.
void CTextMessageDlg::SetText(const CString &text) {
    m_text = text;
    if (m_hWnd)
        SetDlgItemText(kTextBox, text);
}

void CTextMessageDlg::SetHeading(const CString &heading) {
    m_heading = heading;
    if (m_hWnd)
        SetDlgItemText(kHeading, heading);
}

BOOL CTextMessageDlg::OnInitDialog() {
    if (m_flags & kNoCopyButton)
        GetDlgItem(kCopyButton)->ShowWindow(SW_HIDE);
    // Must come before any use of m_textBox, which the data exchange attaches to its control
    // during this call.
    CTextReportDlg::OnInitDialog();
    if (m_heading.IsEmpty()) {
        CWnd *heading = GetDlgItem(kHeading);
        CRect place = GetWindowRectInParent(&m_textBox);
        // Without a heading the text box takes over its room: if the heading begins at 10 and the
        // box spans 40 to 200, the box then spans 10 to 200.
        place.top = GetWindowRectInParent(heading).top;
        heading->ShowWindow(SW_HIDE);
        m_textBox.MoveWindow(place);
    }
    if (m_flags & kFixedWidth)
        m_textBox.SetFont(&FixedPitchFont());
    if (m_flags & kCloseButton)
        SetDlgItemText(IDOK, "&Close");

    // The template decides first: without a Yes button the answer is OK, whatever the flags say.
    // With one, it is No unless kYesByDefault is set.
    const int answer = !GetDlgItem(kYesButton) ? int(IDOK) : m_flags & kYesByDefault ? kYesButton : kNoButton;
    SetDefID(UINT(answer));
    GotoDlgCtrl(GetDlgItem(answer));
    // The focus has been set by hand, and TRUE would let the dialog manager move it.
    return FALSE;
}

void CTextMessageDlg::DoDataExchange(CDataExchange *exchange) {
    CTextReportDlg::DoDataExchange(exchange);
    DDX_Control(exchange, kTextBox, m_textBox);
    // Goes only towards the window. The box is never read back into m_text, so copying takes the
    // text as it was set.
    if (!exchange->m_bSaveAndValidate) {
        SetText(m_text);
        SetHeading(m_heading);
    }
}

void CTextMessageDlg::OnCopy() { CopyTextToClipboard(m_text); }

void PrintInfo(CRegistersDocument *document, const CString &title, const CString &text, CWnd *parent) {
    CPrintInfoDlg dialog(document, text, parent);
    dialog.SetTitle("%s", title.GetString());
    // Returns only after the dialog has printed and closed; the caller isn't told how the printing
    // went.
    dialog.DoModal();
}
