/*
 * Finds the page at an index by taking the length of each range from the index until it falls
 * inside one: for "2-3,7-" index 2 passes the two pages of the first range and gives 7 + 0 - 1 =
 * 6.
 */
#include "core/texts/page_ranges.h"

#include "core/texts/numbers.h"
#include "core/texts/texts.h"

#include <algorithm>
#include <climits>

int PageFromPageRanges(int index, std::string_view ranges) {
    CStringArray items;
    if (SplitText(ranges, items, ",", kTrimItems, -1, '(', ')') == 0)
        return index;
    std::int64_t rest = index;
    for (const CString &item : items) {
        const int dash = item.Find('-');
        int first = 0, last = INT_MAX;
        if (!ParseIntText(dash < 0 ? item : item.Left(dash), first))
            return -1;
        if (dash < 0)
            last = first;
        else if (dash + 1 < item.GetLength() && !ParseIntText(item.Mid(dash + 1), last))
            return -1;
        // Needs 64 bits, as an open range from 0 would count 2,147,483,648 pages.
        const std::int64_t count = std::int64_t(last) - first + 1;
        if (count < 1)
            return -1;
        if (rest < count)
            return int(std::max<std::int64_t>(first + rest - 1, -1));
        rest -= count;
    }
    return -1;
}
