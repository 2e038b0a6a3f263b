/*
 * Lets messages be switched off and shows message boxes accordingly. Prompts are registered with a
 * key and a text, and the user's choices live in one map from key to code, which the settings
 * exchange loads and saves. ShowMessageBox asks that map first and opens a box only if the key is
 * not switched off. A ticked box or the dialog, when accepted, writes new codes back.
 */
#include "ui/framework/messages/message_prompts.h"

#include "core/terms/terms.h"
#include "persist/settings.h"
#include "platform/window/frames/win_app.h"
#include "ui/framework/messages/message_box_dlg.h"
#include "ui/framework/messages/message_prompts_dlg.h"

static std::vector<CMessagePrompt> g_prompts;
static CStringIntMap g_answers;

// "Ask before saving\nSave" gives the description "Ask before saving" and the title "Save";
// without a line feed the description serves as both. The prompts dialog holds pointers into
// g_prompts, so nothing may be registered while it is open.
void RegisterMessagePrompt(const char *key, const char *text, UINT type, DWORD extendedFlags) {
    const CString expanded = ExpandTerms(text);
    const CString description = expanded.SpanExcluding("\n");
    const CString title = expanded.Mid(description.GetLength() + 1);
    g_prompts.push_back({key, title.IsEmpty() ? description : title, description, type, extendedFlags});
}

const std::vector<CMessagePrompt> &GetMessagePrompts() { return g_prompts; }

BOOL ExchangeMessagePromptSettings(CObject *holder, BOOL load) {
    CProfileExchange exchange{load, "MessageBoxes"};
    if (!holder)
        ExchangeProfileStringIntMap(exchange, "Settings", g_answers);
    return FALSE;
}

static int FindCode(const CStringIntMap &answers, const CString &key) {
    const int *code = answers.Find(key);
    return code ? *code : 0;
}

// The sign tells whether to show, the rest is the id plus one: -7 means hidden with button 6
// (IDYES). Code 0 must be kept out by the caller, as it would wrap around.
static CPromptAnswer Decode(int code) { return {code >= 0, UINT(std::abs(code)) - 1}; }

CPromptAnswer LookupMessagePrompt(const CStringIntMap &answers, const CMessagePrompt &prompt) {
    const int code = FindCode(answers, prompt.key);
    return code ? Decode(code) : CPromptAnswer{true, GetMessageBoxButtons(prompt.type, prompt.extendedFlags).defaultId};
}

void RememberMessagePrompt(CStringIntMap &answers, const CString &key, CPromptAnswer answer) {
    answers[key] = answer.show ? int(answer.button) + 1 : -int(answer.button) - 1;
}

BOOL CheckMessagePrompt(const CString &key, UINT *answer) {
    const int code = FindCode(g_answers, key);
    if (answer)
        *answer = code < 0 ? Decode(code).button : 0;
    return code >= 0;
}

// The dialog edits a copy, so Cancel leaves g_answers as it was.
int ShowMessagePromptsDialog(CWnd *parent) {
    if (!HasMessagePrompts())
        return IDCANCEL;
    CMessagePromptsDlg dialog(parent, g_answers);
    const int result = dialog.DoModal();
    if (result == IDOK)
        UpdateSettingStringIntMap(g_answers, dialog.GetAnswers(), TRUE);
    return result;
}

// The box to tick never remembers the button pressed, but the one that the box proposes. Another one is chosen in the
// dialog above.
static int ShowMessageBoxDialog(const CAppMessage &message) {
    CMyMessageBoxDlg dialog(nullptr, message, !message.promptKey.IsEmpty());
    const int button = dialog.DoModal();
    if (dialog.IsSwitchedOff() && button != IDCANCEL) {
        const UINT assumed = GetMessageBoxButtons(message.type, message.extendedFlags).defaultId;
        RememberMessagePrompt(g_answers, message.promptKey, {false, assumed});
        g_bSettingsChanged = TRUE;
    }
    return button;
}

// MB_YESNO (0x04) becomes 0x34, while MB_YESNO | MB_ICONQUESTION (0x24) stays.
UINT AddDefaultIcon(UINT type) {
    constexpr UINT kIconMask = 0xF0;
    const UINT buttons = type & 0xF;
    const bool isPlain = buttons == MB_OK || buttons == MB_OKCANCEL || buttons == MB_YESNOCANCEL || buttons == MB_YESNO;
    return isPlain && !(type & kIconMask) ? type | MB_ICONEXCLAMATION : type;
}

int ShowMessageBox(const CAppMessage &message) {
    UINT assumed = 0;
    if (!message.promptKey.IsEmpty() && !CheckMessagePrompt(message.promptKey, &assumed))
        return int(assumed);

    CAppMessage shown = message;
    shown.type = AddDefaultIcon(message.type);

    CWinApp *application = AfxGetApp();
    if (application)
        application->EnableModeless(FALSE);
    DestroyWndsToDestroy();
    const int button = ShowMessageBoxDialog(shown);
    if (application)
        application->EnableModeless(TRUE);
    return button;
}
