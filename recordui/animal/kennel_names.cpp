/*
 * Tries ever longer runs of words from one end of a name against the known kennel names, up to the
 * word count of the longest one.
 */
#include "recordui/animal/kennel_names.h"

#include "db/record_numbers.h"
#include "records/contact_transient_state.h"

static constexpr auto npos = std::string_view::npos;

int FindContactByPrefix(CContactTransientState &contacts, std::string_view name) {
    std::size_t word = 0;
    for (int blanks = 0; blanks <= contacts.GetLongestPrefixSpaces(); ++blanks) {
        const std::size_t blank = name.find(' ', word);
        if (blank == npos)
            break;
        // A possessive ending is cut off: "Rose Hill's Daisy" is tried as "Rose", then as "Rose
        // Hill", since the apostrophe at 9 comes before the blank at 11.
        const CString candidate(name.substr(0, std::min(blank, name.find('\'', word))));
        if (const int contact = contacts.LookUpPrefix(candidate); contact != kNoRecord)
            return contact;
        word = blank + 1;
    }
    return kNoRecord;
}

int FindContactByAffix(CContactTransientState &contacts, std::string_view name) {
    std::size_t blank = name.size();
    for (int blanks = 0; blanks <= contacts.GetLongestPrefixSpaces(); ++blanks) {
        blank = name.substr(0, blank).rfind(' ');
        if (blank == npos)
            break;
        if (const int contact = contacts.LookUpPrefix(CString(name.substr(blank + 1))); contact != kNoRecord)
            return contact;
    }
    return kNoRecord;
}
