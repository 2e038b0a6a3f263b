/*
 * Turns what a walk through a dog's ancestors found into the text of a field. InbreedingFieldText
 * reads the options, gets the result from the register's transient state, and returns the report
 * or one item formatted by FormatInbreedingItem.
 */
#include "records/inbreeding.h"

#include "core/program/preferences.h"
#include "core/texts/numbers.h"
#include "db/register.h"
#include "platform/data/base/checked_cast.h"
#include "records/animal_transient_state.h"

#include <algorithm>

static int GetInbreedingGenerations(const CStringArray &options) {
    int generations;
    return options.GetSize() >= 2 && ParseIntText(options[1], generations) ? generations : g_nInbreedingGens;
}

static CString FormatInbreedingItem(const CInbreedingResult &result, int item) {
    CString text;
    // The order sets the option numbers: 1 to 7 stand here and 8 is the time, where 2345
    // milliseconds give "2.34s".
    const int numbers[] = {result.generationsReached, result.completeGenerations, int(result.possibleAncestors),
                           result.ancestorsFound,     result.distinctAncestors,   result.commonAncestors,
                           result.repeatedAncestors};
    // A loop comes before the other cases, so its mark replaces whichever item was asked for.
    if (result.loopEnd > 0)
        text.Format("!G%d-%d", result.loopStart, result.loopEnd);
    else if (result.isTooLarge)
        text = "!E";
    else if (item == 0)
        text = FormatInbreedingPercent(result.coefficient);
    else if (item <= int(std::size(numbers)))
        text = FormatIntText(numbers[item - 1]);
    else
        text.Format("%d.%02ds", result.milliseconds / 1000, result.milliseconds / 10 % 100);
    return text;
}

CString InbreedingFieldText(CRegister &animals, int recordNo, const CStringArray &options) {
    constexpr int kLastItem = 8; // the report follows
    auto &state = checked_cast<CAnimalTransientState &>(animals.GetTransientState());
    const CInbreedingResult result = state.GetInbreeding(recordNo, GetInbreedingGenerations(options));
    // Without options this stays 0, the coefficient; negative numbers are raised to it below.
    int item = 0;
    if (!options.IsEmpty())
        ParseIntText(options[0], item);
    return item > kLastItem ? result.report : FormatInbreedingItem(result, std::max(item, 0));
}

CString FormatInbreedingPercent(double coefficient) {
    // The coefficient is a fraction: 0.0625 becomes 6.25 before rounding.
    return FormatFixed(coefficient * 100, -g_nInbreedingPrecision) + "%";
}
