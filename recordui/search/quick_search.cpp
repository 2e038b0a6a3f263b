#include "recordui/search/quick_search.h"

#include "core/texts/compare.h"
#include "db/register.h"
#include "fields/links/reference_compare_data.h"
#include "fields/text/text_compare_data.h"
#include "platform/data/base/checked_cast.h"

// Dates, times and numbers do not stand in the order of their texts.
static bool IsInTextOrder(const CFieldCompareData &order) {
    if (order.GetClass() == FieldClass::Reference)
        return IsInTextOrder(*checked_cast<const CReferenceFieldCompareData &>(order).GetNested());
    return order.GetClass() == FieldClass::Text &&
           !(checked_cast<const CTextFieldCompareData &>(order).m_options & kFromEnd);
}

int FindByBeginning(const CRegisterIndex &index, const CString &typed) {
    CRegister &reg = index.GetRegister();
    const CFieldCompareData &order = *index.m_sortOrder.m_components[0];
    CFieldValuePtr value;
    // Below 0 when what is sought stands in front of the record. Those without a value are last in both directions.
    const auto compare = [&](int position) {
        CString text;
        value.Load(reg, index.m_entries[position], order.m_fieldId);
        if (value.HasValue())
            value->FormatSortText(text, reg, &order);
        if (text.IsEmpty())
            return -1;
        return CompareTexts(typed, text, kIgnoreCase | kFirstLengthOnly) * (order.m_ascending ? 1 : -1);
    };

    const int count = index.m_entries.GetSize();
    if (!IsInTextOrder(order)) {
        for (int position = 0; position < count; ++position)
            if (compare(position) == 0)
                return position;
        return -1;
    }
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
