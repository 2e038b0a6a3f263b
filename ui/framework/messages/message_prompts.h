#pragma once

#include "core/containers/string_maps.h"
#include "core/program/messages.h"

class CWnd;

// Messages with a prompt key can be switched off; the answer that is then assumed is remembered with the settings:
//
//   MessageBoxes \ Settings   key = answer + 1 while the message is shown, -(answer + 1) when it is not
//
// An answer is the id of a button. A key without an entry is shown.

struct CMessagePrompt {
    CString key;
    CString title, description; // terms expanded
    UINT type;                  // of the message that has the key, with its buttons
    DWORD extendedFlags;
};
// Offers a message in the dialog below. The text is its description and, after a line feed, its title.
void RegisterMessagePrompt(const char *key, const char *text, UINT type, DWORD extendedFlags = 0);
const std::vector<CMessagePrompt> &GetMessagePrompts();
inline bool HasMessagePrompts() { return !GetMessagePrompts().empty(); }
BOOL ExchangeMessagePromptSettings(CObject *holder, BOOL load); // a SettingsExchanger

struct CPromptAnswer {
    bool show = true;
    UINT button = 0;
};
CPromptAnswer LookupMessagePrompt(const CStringIntMap &answers, const CMessagePrompt &prompt);
void RememberMessagePrompt(CStringIntMap &answers, const CString &key, CPromptAnswer answer);
// TRUE when the message is to be shown; otherwise the answer to assume.
BOOL CheckMessagePrompt(const CString &key, UINT *answer = nullptr);

// "Message Prompts...": which messages are shown, and what is assumed for the others. IDCANCEL without any prompt.
int ShowMessagePromptsDialog(CWnd *parent);

// Shows every message of the program, unless it was switched off; the id of the button.
int ShowMessageBox(const CAppMessage &message);
// The type of a box that names no icon: plain ones have the exclamation mark.
UINT AddDefaultIcon(UINT type);
