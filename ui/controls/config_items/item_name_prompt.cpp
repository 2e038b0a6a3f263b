/*
 * Asks for an item name until the user enters one that isn't taken or cancels. The caller decides
 * through isTaken what counts as taken; PromptNewItemName is the ready-made question for a new
 * item.
 */
#include "ui/controls/config_items/item_name_prompt.h"

#include "core/program/messages.h"
#include "core/texts/compare.h"
#include "persist/config_item.h"
#include "ui/controls/edits/input_text_dlg.h"

CString InSmallLetters(CString kindName) {
    kindName.MakeLower();
    return kindName;
}

// The proposal may come from the name of a kind, such as "Printer/Paper Configuration".
static CString MakeAllowed(CString name, const CString &allowedCharacters) {
    // Each character that isn't allowed becomes a "-", so the length stays the same: without "/"
    // among the allowed ones, "A/B" becomes "A-B".
    for (int i = 0; i < name.GetLength(); ++i)
        if (allowedCharacters.Find(name[i]) < 0)
            name.SetAt(i, '-');
    return name;
}

BOOL CItemNamePrompt::Ask(CString &name, CWnd *parent) const {
    constexpr UINT kLongPrompt = 498;
    const CString firstProposal = MakeAllowed(name, allowedCharacters);
    // The proposal itself isn't checked beforehand; if it is taken, the user learns so after OK.
    for (CString proposed = firstProposal;;) {
        CInputTextDlg dialog(kLongPrompt, parent);
        dialog.SetTitle("%s", title.GetString());
        dialog.m_prompt = prompt;
        dialog.m_text = proposed;
        dialog.m_emptyAllowed = FALSE;
        dialog.m_allowedCharacters = allowedCharacters;
        if (dialog.DoModal() != IDOK)
            return FALSE;
        // The caller's name is written only here, which keeps it unchanged on cancelling.
        if (!isTaken(dialog.m_text)) {
            name = dialog.m_text;
            return TRUE;
        }
        proposed = proposesAgain ? firstProposal : dialog.m_text;
        WarningBox(nullptr, 0, "There is already a %s with the name '%s'.\n\nPlease choose a different name.",
                   InSmallLetters(kindName).GetString(), dialog.m_text.GetString());
    }
}

BOOL PromptNewItemName(CString &name, CWnd *parent, const CString &kindName, const CStringArray &takenNames) {
    const CItemNamePrompt question{
        .title = "New " + kindName,
        .prompt = "Enter a name for the new " + InSmallLetters(kindName) + ":",
        .kindName = kindName,
        .allowedCharacters = kBasicItemNameCharacters,
        .isTaken = [&](const CString &entered) { return FindInStringArray(takenNames, entered, true) >= 0; },
    };
    return question.Ask(name, parent);
}
