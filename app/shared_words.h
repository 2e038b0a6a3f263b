#pragma once

// Names of days and months, and the words of choices such as Male and Female, as the user's terms have them. Before the
// record kinds are defined.
void SetSharedWords();
