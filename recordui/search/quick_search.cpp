/*
 * Finds the first record of an index that matches a typed name. FindByBeginning tries the whole
 * text on the first sort field, and only when that fails splits it at the commas and matches one
 * part to each sort field. Both attempts go through FindFirst, which bisects an index that stands
 * in text order and scans any other from the top.
 */
#include "recordui/search/quick_search.h"

#include "core/texts/compare.h"
#include "core/texts/texts.h"
#include "db/register.h"
#include "fields/links/reference_compare_data.h"
#include "fields/text/text_compare_data.h"
#include "platform/data/base/checked_cast.h"

#include <algorithm>

// Dates, times and numbers do not stand in the order of their texts.
static bool IsInTextOrder(const CFieldCompareData &order) {
    // A reference is sorted by what it refers to, so its nested order decides.
    if (order.GetClass() == FieldClass::Reference)
        return IsInTextOrder(*checked_cast<const CReferenceFieldCompareData &>(order).GetNested());
    return order.GetClass() == FieldClass::Text &&
           !(checked_cast<const CTextFieldCompareData &>(order).m_options & kFromEnd);
}

// What is sought in one of the fields that an index is sorted by.
struct CSoughtText {
    const CFieldCompareData &order;
    CString text;
    int compareFlags;
};

// The sought parts must follow the index's sort fields from the first one on, or bisecting would
// go astray.
static int FindFirst(const CRegisterIndex &index, const std::vector<CSoughtText> &sought) {
    CRegister &reg = index.GetRegister();
    CFieldValuePtr value;
    // Below 0 when what is sought stands in front of the record. Those without a value are last in both directions.
    const auto compare = [&](int position) {
        for (const auto &[order, typed, flags] : sought) {
            CString text;
            value.Load(reg, index.m_entries[position], order.m_fieldId);
            if (value.HasValue())
                value->FormatSortText(text, reg, &order);
            if (text.IsEmpty())
                return -1;
            // The first field that differs decides. In a descending index the side is turned: "b"
            // sought at a record "m" compares below it but stands behind it, so the result is
            // above 0.
            if (const int side = CompareTexts(typed, text, kIgnoreCase | flags))
                return order.m_ascending ? side : -side;
        }
        return 0;
    };

    const int count = index.m_entries.GetSize();
    if (!std::ranges::all_of(sought, [](const CSoughtText &each) { return IsInTextOrder(each.order); })) {
        for (int position = 0; position < count; ++position)
            if (compare(position) == 0)
                return position;
        return -1;
    }
    // A hit does not end the search, since an earlier one may exist. With 8 records and hits at 2
    // to 5, the middles are 3 (hit), 1 (too early) and 2 (hit), and 2 is returned.
    int found = -1;
    for (int low = 0, high = count - 1; low <= high;) {
        const int middle = (low + high) / 2, side = compare(middle);
        if (side == 0)
            found = middle;
        if (side > 0)
            low = middle + 1;
        else
            high = middle - 1;
    }
    return found;
}

int FindByBeginning(const CRegisterIndex &index, const CString &typed) {
    const auto &order = index.m_sortOrder.m_components;
    const int found = FindFirst(index, {{*order[0], typed, kFirstLengthOnly}});
    const std::vector<CTypedPart> parts = SplitTypedName(typed);
    if (found >= 0 || parts.empty() || std::ssize(parts) > order.GetSize())
        return found;
    std::vector<CSoughtText> sought;
    // The size before the push is the number of the part's sort field.
    for (const CTypedPart &part : parts)
        sought.push_back({*order[int(sought.size())], part.text, part.isWhole ? 0 : int(kFirstLengthOnly)});
    return FindFirst(index, sought);
}

std::vector<CTypedPart> SplitTypedName(const CString &typed) {
    CStringArray texts;
    std::vector<CTypedPart> parts;
    if (SplitText(typed.View(), texts, ",", kKeepEmptyItems | kTrimItems) < 2)
        return parts;
    for (const CString &text : texts)
        parts.push_back({text, true});
    // Marked before an empty last part is dropped, so that "smith," leaves "smith" as a whole
    // name, which does not find Smithson.
    parts.back().isWhole = false;
    if (parts.back().text.IsEmpty())
        parts.pop_back();
    return parts;
}
