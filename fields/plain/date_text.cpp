/*
 * Writes dates by a format and reads typed ones back. Both directions step through the format with
 * CFormatReader, which finds the items of kItems and the separators in front of them. Format turns
 * each item into a number with GetPart and then into digits or a name. Parse cuts the typed text
 * into groups, drops a time behind the date, fits the items to what was typed and reads them pair
 * by pair before Set gets the numbers. In between, zero stands for an unknown day or month.
 */
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "fields/plain/calendar_names.h"
#include "fields/plain/date.h"
#include "platform/data/base/code_page.h"

#include <algorithm>
#include <array>
#include <vector>

namespace {

constexpr std::string_view kSeparators = "!\"\xA3$%^&*()_-+=}]{[~#@':;/>.<,|\\ ";

// Indexed by BYTE, because a char such as \xA3 can be negative and would otherwise point in front
// of the table.
constexpr auto kIsSeparator = [] {
    std::array<bool, 256> table{};
    for (char separator : kSeparators)
        table[BYTE(separator)] = true;
    return table;
}();
bool IsSeparator(char character) { return kIsSeparator[BYTE(character)]; }

// The order matters: IsAge and IsRead compare with it, LeaveOutUnknown drops all up to a part, and
// PutYearFirst sorts by it downwards.
enum class Part { Days, Months, Years, AndMonths, Weekday, Day, Month, Year };

struct CItem {
    std::string_view text;
    Part part;
    // Names are counted from 1, so the value 3 is names[2].
    const CStringArray *names = nullptr;
    bool twoDigits = false;

    bool IsAge() const { return part <= Part::AndMonths; }
    bool IsRead() const { return part >= Part::Day; }
};

// The first that fits counts.
const CItem kItems[] = {
    {"days", Part::Days},
    {"months", Part::Months},
    {"years", Part::Years},
    {"andmonths", Part::AndMonths},
    {"dddd", Part::Weekday, &g_calendarNames.weekdays},
    {"ddd", Part::Weekday, &g_calendarNames.shortWeekdays},
    {"dd", Part::Day, nullptr, true},
    {"d", Part::Day},
    {"mmmm", Part::Month, &g_calendarNames.months},
    {"mmm", Part::Month, &g_calendarNames.shortMonths},
    {"mm", Part::Month, nullptr, true},
    {"m", Part::Month},
    {"yyyy", Part::Year},
    {"yy", Part::Year, nullptr, true},
};

// Only the text is lowered, so the start has to be in lower case already.
bool StartsWithNoCase(std::string_view text, std::string_view start) {
    return text.size() >= start.size() &&
           std::equal(start.begin(), start.end(), text.begin(), [](char a, char b) { return a == LowerChar(b); });
}

// Steps through the items of a format, each with the separators in front of it.
class CFormatReader {
public:
    explicit CFormatReader(std::string_view format) : m_rest(format) {}

    // Null at the end of the format, but also at text that is no item, so nothing behind such text
    // is looked at. The separators are a view into the format, which must outlive the reader.
    const CItem *Next() {
        std::size_t length = 0;
        while (length < m_rest.size() && IsSeparator(m_rest[length]))
            ++length;
        separators = m_rest.substr(0, length);
        m_rest.remove_prefix(length);
        // Longer items stand before those they begin with. Otherwise "mmmm" would be taken as "m"
        // four times, and "days" as "d" with unknown text behind it.
        for (const CItem &item : kItems)
            if (StartsWithNoCase(m_rest, item.text)) {
                m_rest.remove_prefix(item.text.size());
                return &item;
            }
        return nullptr;
    }

    std::string_view separators;

private:
    std::string_view m_rest;
};

// --- Writing

void AppendNumber(CString &text, int number, bool twoDigits) {
    char digits[12];
    char *first = digits + sizeof digits;
    // The digits are filled in from the back. The first condition lets the loop run once for zero,
    // which gives "0" and not an empty text.
    for (unsigned rest = unsigned(number); first == digits + sizeof digits || rest != 0; rest /= 10)
        *--first = char('0' + rest % 10);
    if (twoDigits && first == digits + sizeof digits - 1)
        *--first = '0';
    text += std::string_view(first, digits + sizeof digits - first);
}

// Whole units from one date to the other, as if one after the other was added to the earlier.
int GetAge(Part unit, const CDate &a, const CDate &b) {
    const bool inOrder = a.GetDayNumber() <= b.GetDayNumber();
    const CDate &from = inOrder ? a : b, &to = inOrder ? b : a;
    if (unit == Part::Days)
        return to.GetDayNumber() - from.GetDayNumber();
    if (unit == Part::Years) {
        // With the same year in both, only month and day are compared: from 5 June 1990 to 4 June
        // 2003 is 13 years less one, so 12.
        const bool notYet = CDate(0, from.m_month, from.m_day) > CDate(0, to.m_month, to.m_day);
        return std::max(to.m_year - from.m_year - notYet, 0);
    }
    // From 15 January 2002 to 14 March 2003 is 12 + 3 - 1 = 14 months, less one because day 15 has
    // not come yet: 13, or 1 for AndMonths. An unknown month in the earlier date counts as
    // January.
    const int months = (to.m_year - from.m_year) * 12 + to.m_month - std::max(from.m_month, 1);
    // A year alone stands after every day of the December before it.
    const bool notYet = to.m_month != 0 && from.m_day > to.m_day;
    const int whole = std::max(months - notYet, 0);
    return unit == Part::AndMonths ? whole % 12 : whole;
}

int GetPart(const CItem &item, const CDate &date, const CDate &reference) {
    switch (item.part) {
    case Part::Weekday:
        // An unknown month or day counts as the first, so a year alone has the weekday of its 1
        // January.
        return DayOfWeek(date.m_year, std::max(date.m_month, 1), std::max(date.m_day, 1));
    case Part::Day:
        return date.m_day;
    case Part::Month:
        return date.m_month;
    case Part::Year:
        return date.m_year;
    default:
        return GetAge(item.part, date, reference);
    }
}

// --- Reading

using CGroups = std::vector<std::string_view>;

// Separators in a row leave no empty group, so "5 / 6" gives "5" and "6", and later code may look
// at the first character of a group. The groups are views into the text.
CGroups SplitAtSeparators(std::string_view text) {
    CGroups groups;
    for (std::size_t start = 0, end; start < text.size(); start = end + 1) {
        for (end = start; end < text.size() && !IsSeparator(text[end]);)
            ++end;
        if (end > start)
            groups.push_back(text.substr(start, end - start));
    }
    return groups;
}

// 12:00, 0:00:00 a. m., 12:00:00.000+01:00; behind a whole date also 0.00.00, 14.30 Uhr or 14 h 30
bool IsTime(std::string_view text, bool isBehindWholeDate) {
    constexpr std::string_view kSigns[] = {":", ".", "h", " h "};
    // Takes one or two digits off the front and tells whether they are a number within the limit.
    const auto takeNumber = [&](std::size_t leastDigits, int most) {
        const std::size_t count = std::find_if_not(text.begin(), text.end(), IsDigitChar) - text.begin();
        int number = 0;
        ParseIntText(text.substr(0, count), number);
        text.remove_prefix(count);
        return count >= leastDigits && count <= 2 && number <= most;
    };
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    if (!takeNumber(1, 24))
        return false;
    const auto sign = std::ranges::find_if(kSigns, [&](std::string_view each) { return text.starts_with(each); });
    // Without a whole date in front, 5.06 or the like may itself be part of a date, so only the
    // colon counts there.
    if (sign == std::end(kSigns) || (*sign != ":" && !isBehindWholeDate))
        return false;
    // The sign behind the hour must also separate what follows: 12:00:00 goes round twice, 14.30
    // once.
    while (text.starts_with(*sign)) {
        text.remove_prefix(sign->size());
        if (!takeNumber(2, 59))
            return false;
        if (*sign == "." && text.starts_with('.') && !text.starts_with(".00"))
            return false; // 05.06.03 is another date
    }
    // What is left may only be made of the characters of fractions, time zones, am or pm and
    // "Uhr".
    return text.find_first_not_of("0123456789.,:+- AaPpMmZGTUChr\xA0") == text.npos;
}

// Other programs write one behind each date: 2003-06-05T12:00:00
std::string_view WithoutTime(std::string_view text) {
    const auto isBehindWholeDate = [text](std::size_t end) {
        // At the start of the text there are no groups, so the character before it is not asked
        // for.
        return SplitAtSeparators(text.substr(0, end)).size() == 3 && !IsSeparator(text[end - 1]);
    };
    std::size_t end = 0;
    // A "T" within a name does no harm: in "5 OCT 2003" four digits follow it, too many for an
    // hour, and the text stays whole.
    while (end < text.size() &&
           !((text[end] == ' ' || text[end] == 'T') && IsTime(text.substr(end + 1), isBehindWholeDate(end))))
        ++end;
    return text.substr(0, end);
}

bool HasDigits(std::string_view group, std::size_t count) {
    return group.size() == count && std::all_of(group.begin(), group.end(), IsDigitChar);
}
bool IsLongYear(std::string_view group) { return HasDigits(group, 4); }

using CItems = std::vector<const CItem *>;

// Weekdays and ages are left out, as the date does not need them: "dddd d mmmm yyyy" leaves day,
// month and year.
CItems ListReadItems(std::string_view format) {
    CItems items;
    CFormatReader reader(format);
    while (const CItem *item = reader.Next())
        if (item->IsRead())
            items.push_back(item);
    return items;
}

// 31122010 or 311210
void SplitWholeDate(const CItems &items, CGroups &groups) {
    // There must be at least one group, which Parse checks before the call.
    const std::string_view digits = groups.front();
    if (groups.size() != 1 || items.size() != 3 || !(HasDigits(digits, 8) || HasDigits(digits, 6)))
        return;
    groups.clear();
    for (std::size_t start = 0; const CItem *item : items) {
        // Day and month take two digits each and the year what remains: 8 - 4 = 4 or 6 - 4 = 2. By
        // dd/mm/yyyy, 31122010 becomes 31, 12 and 2010.
        groups.push_back(digits.substr(start, item->part == Part::Year ? digits.size() - 4 : 2));
        start += groups.back().size();
    }
}

// Mar 1934 or 1934
void LeaveOutUnknown(CItems &items, const CGroups &groups) {
    // Goes by a year of four digits, since in "5/03" it would be open which part is missing.
    if (groups.size() > 2 || std::none_of(groups.begin(), groups.end(), IsLongYear))
        return;
    // Two groups drop the day, one drops the day and the month. The parts dropped stay zero in
    // Parse.
    const Part last = groups.size() == 2 ? Part::Day : Part::Month;
    std::erase_if(items, [last](const CItem *item) { return item->part <= last; });
}

// 2010-12-31, whatever the format; but one with the year in front has an order of its own.
void PutYearFirst(CItems &items, const CGroups &groups) {
    if (!items.empty() && IsLongYear(groups.front()) && items.front()->part != Part::Year)
        std::sort(items.begin(), items.end(), [](const CItem *a, const CItem *b) { return a->part > b->part; });
}

// The latest year with these two digits that has come; those below 20 are always of this century.
int CompleteYear(int year) { return year < 20 || 2000 + year <= CDate::Today().m_year ? 2000 + year : 1900 + year; }

// A whole name goes before one that merely begins with the text; among several beginnings the
// first in the list counts. The result is -1 if there is none.
int FindName(const CStringArray &names, std::string_view text) {
    const CString name(text);
    for (int i = 0; i < names.GetSize(); ++i)
        if (names[i].CompareNoCase(name) == 0)
            return i;
    for (int i = 0; i < names.GetSize(); ++i)
        if (names[i].Left(name.GetLength()).CompareNoCase(name) == 0)
            return i;
    return -1;
}

// The fault, or an empty text.
CString ReadItem(const CItem &item, std::string_view typed, int &value) {
    value = 0;
    // An unknown day or month is no fault and stays zero. A year "0" goes on and becomes 2000.
    if (typed == "?" || (typed == "0" && item.part != Part::Year))
        return "";
    // A month typed as a number is taken even where the format wants a name.
    if (item.names && !IsDigitChar(typed.front())) {
        // FindName gives -1 for no match, so adding one makes that zero and the first month 1.
        value = FindName(*item.names, typed) + 1;
        return value ? "" : "Invalid month";
    }
    if (!ParseIntText(typed, value))
        return "Date error, '" + CString(typed) + "' seen but a number was expected";
    if (typed.size() > (item.part == Part::Year ? 4 : 2))
        return "Date error, '" + CString(typed) + "' has too many digits";
    // A year of three or four digits stands as typed.
    if (item.part == Part::Year && typed.size() <= 2)
        value = CompleteYear(value);
    return "";
}

} // namespace

CString CDate::Format(std::string_view format, const CDate &reference) const {
    CString text;
    if (IsEmpty())
        return text;
    CFormatReader reader(format);
    while (const CItem *item = reader.Next()) {
        // One age without a date to count from makes the whole text "?", whatever was written
        // before it.
        if (item->IsAge() && reference.IsEmpty())
            return "?";
        const int value = GetPart(*item, *this, reference);
        std::string_view separators = reader.separators;
        while (!separators.empty() && separators.front() == '\'')
            separators.remove_prefix(1);
        // Leaves out an item without a value together with its separators. With "(dd(/mm/yyyy" and
        // no day, the month comes first and its "/" is dropped too: 06/2003.
        if (!separators.empty() && separators.front() == '(') {
            if (value == 0)
                continue;
            separators.remove_prefix(1);
        }
        if (!text.IsEmpty())
            for (char separator : separators)
                if (separator != '\'')
                    text += separator;
        // Zero means unknown for the parts of a date and shows as "?", as zero days of age do;
        // zero months or years of age are written as 0.
        if (value == 0 && (!item->IsAge() || item->part == Part::Days))
            text += '?';
        else if (item->names)
            text += (*item->names)[value - 1];
        else
            AppendNumber(text, item->text == "yy" ? value % 100 : value, item->twoDigits);
    }
    return text;
}

// An empty text clears the date and counts as read. A fault found here returns before Set, so the
// date keeps its value.
BOOL CDate::Parse(std::string_view text, std::string_view format, BOOL allowPartial, CString *error) {
    if (text.empty()) {
        Clear();
        return TRUE;
    }
    CGroups groups = SplitAtSeparators(WithoutTime(text));
    CItems items = ListReadItems(format);
    if (!groups.empty()) {
        SplitWholeDate(items, groups);
        if (allowPartial)
            LeaveOutUnknown(items, groups);
        PutYearFirst(items, groups);
    }
    int year = 0, month = 0, day = 0;
    // Too few groups are refused before the loop, which keeps groups[i] within range. Too many are
    // reported only after it, so that a fault within the date comes first.
    CString fault = groups.size() < items.size() ? "Date is incomplete" : "";
    for (std::size_t i = 0; fault.IsEmpty() && i < items.size(); ++i) {
        const Part part = items[i]->part;
        // ListReadItems lets through only day, month and year, so what is neither year nor month
        // is the day.
        fault = ReadItem(*items[i], groups[i], part == Part::Year ? year : part == Part::Month ? month : day);
    }
    if (fault.IsEmpty() && groups.size() > items.size())
        fault = "Date error, '" + CString(groups[items.size()]) + "' seen after the date";
    if (!fault.IsEmpty()) {
        if (error)
            *error = fault + "\n\nExpected date format is " + ReplaceAll(format, "mmm", "mon") + ".";
        return FALSE;
    }
    // ReadItem looks at the digits but not at the range, so 45 as a day gets as far as this call.
    return Set(year, month, day, allowPartial, error);
}
