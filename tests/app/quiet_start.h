#pragma once

#include "app/help/tip_of_the_day_dlg.h"
#include "core/program/registry_key.h"
#include "ui/framework/messages/message_prompts.h"

// Stores the settings of a user who has seen enough of the tutorial question and the tips, or of a newcomer. A process
// loads its settings only once, so they are taken over at once too.
inline void SetWelcome(bool isWanted) {
    SetRegistryRoot("Stirpex for Dogs");
    CStringIntMap answers;
    RememberMessagePrompt(answers, "RunTutorialPrompt", {.show = isWanted, .button = IDNO});
    WriteProfileStringMap("MessageBoxes", "Settings", answers);
    ExchangeMessagePromptSettings(nullptr, TRUE);
    g_bShowTipsAtStartup = isWanted;
    g_nLastTip = 0;
    ExchangeTipOfTheDaySettings(nullptr, FALSE);
}
