/*
 * Runs the page for text fields, where a match may replace the whole text or only the part that
 * matched. DoDataExchange moves the match mode, pattern and replacement into m_rule and checks
 * just what the chosen kinds use. EnableControls greys whatever the current choice leaves without
 * effect. OnDialogMessage asks for that again whenever a deciding button is used.
 */
#include "recordui/replace/text_replace_page.h"

#include "core/program/messages.h"
#include "recordui/conditions/value_exchange.h"
#include "ui/framework/messages/message_prompts.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>
#include <climits>

namespace {

// The ids count up from kExact, so kPattern is 40168 and kReplacement 40173. A name put in between
// would shift all later ones away from their controls.
enum : int {
    kExact = 40163,
    kLeftEnd,
    kIgnoresCase,
    kRightEnd,
    kAnywhere,
    kPattern,
    kAllOccurrences,
    kOverwrite,
    kNewText,
    kReplaceMatch,
    kReplacement,
};

// Nobody sees a blank at the end of what he has typed.
void ConfirmWhiteSpace(CDataExchange *exchange, const CString &text, const char *what) {
    constexpr char kPromptKey[] = "WarnOnFindReplaceWhitespace";
    // Blanks at either end make the two texts differ: "ab " is trimmed to "ab" and leads to the
    // question. Answering No fails the exchange and keeps the dialog open.
    CString trimmed = text;
    trimmed.Trim();
    if (trimmed != text && CheckMessagePrompt(kPromptKey) &&
        !AskYesNoDefaultNo(kPromptKey, 0,
                           "The %s text contains leading/trailing space(s).\n\nAre you sure you intended this?", what))
        exchange->Fail();
}

} // namespace

void CTextFieldReplacePage::DoDataExchange(CDataExchange *exchange, CSides validate) {
    DDX_MatchMode(exchange, kExact, kIgnoresCase, m_rule.m_mode);
    DDX_Text(exchange, kPattern, m_rule.m_pattern);
    // The test must follow DDX_Text, which has just read the pattern and made its control the one
    // that Fail returns to.
    if (validate.find && m_rule.m_pattern.IsEmpty()) {
        WarningBox(nullptr, 0, "Match pattern must be supplied");
        exchange->Fail();
    }
    if (validate.find)
        ConfirmWhiteSpace(exchange, m_rule.m_pattern, "match");

    DDX_Radio(exchange, kOverwrite, m_rule.m_replaceMatch);
    DDX_Text(exchange, kReplacement, m_rule.m_replacement);
    // An empty replacement is accepted, and so a match can be cut out of the text.
    if (validate.replace && m_rule.m_replaceMatch)
        ConfirmWhiteSpace(exchange, m_rule.m_replacement, "replacement");
    DDX_Check(exchange, kAllOccurrences, m_rule.m_allOccurrences);

    constexpr int kLongestText = 255;
    // The new text must have 1 to 255 characters, but only if it is going to be used. Otherwise
    // the limits are 0 and INT_MAX, so that a text left in a disabled box does not hold up the
    // dialog.
    const bool needsText = validate.replace && !m_rule.m_replaceMatch;
    DDX_TextLength(exchange, kNewText, m_rule.m_newText, needsText ? 1 : 0, needsText ? kLongestText : INT_MAX);
}

void CTextFieldReplacePage::EnableControls(CMyDialog &dialog, CSides enable) {
    // Has to happen before kReplaceMatch is read below, or the replacement controls would stay
    // enabled with nothing to match.
    if (!enable.find) { // no part matches
        dialog.CheckDlgButton(kReplaceMatch, FALSE);
        dialog.CheckDlgButton(kOverwrite, TRUE);
    }
    const bool replacesMatch = enable.replace && dialog.IsDlgButtonChecked(kReplaceMatch);
    // With both sides enabled and kReplaceMatch and kAnywhere checked, kReplacement and
    // kAllOccurrences are enabled and kNewText is not. Only a match anywhere can occur more than
    // once in a text.
    const std::pair<int, bool> states[] = {
        {kPattern, enable.find},
        {kIgnoresCase, enable.find},
        {kOverwrite, enable.replace},
        {kNewText, enable.replace && !replacesMatch},
        {kReplaceMatch, enable.replace && enable.find},
        {kReplacement, replacesMatch},
        {kAllOccurrences, replacesMatch && dialog.IsDlgButtonChecked(kAnywhere)},
    };
    for (const auto &[id, enabled] : states)
        EnableDlgItemOf(&dialog, id, enabled);
    EnableRadioGroup(&dialog, kExact, enable.find);
}

// The message is posted, not sent, so the page is updated after the click has been dealt with.
// FALSE is returned even then, as the command itself is not used up here.
BOOL CTextFieldReplacePage::OnDialogMessage(CMyDialog &dialog, UINT message, WPARAM wParam, LPARAM, LRESULT *) {
    constexpr int kDeciding[] = {kExact, kLeftEnd, kRightEnd, kAnywhere, kOverwrite, kReplaceMatch};
    if (message == WM_COMMAND && std::ranges::count(kDeciding, LOWORD(wParam)))
        dialog.PostMessage(WM_ENABLEPAGE);
    return FALSE;
}
