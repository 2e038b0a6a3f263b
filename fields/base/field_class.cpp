/*
 * Makes an empty sort component or search condition for a field type, by a lookup in one table.
 * The loading functions read a type's number from the archive, ask here for the object and then
 * let it load itself.
 */
#include "fields/base/field_class.h"

#include "fields/boolean/boolean_search.h"
#include "fields/date/date_search.h"
#include "fields/links/dynamic_reference.h"
#include "fields/links/reference_compare_data.h"
#include "fields/links/reference_match_data.h"
#include "fields/money/currency_search.h"
#include "fields/number/int_search.h"
#include "fields/text/text_compare_data.h"
#include "fields/text/text_match_data.h"
#include "fields/time/time_search.h"

// Makes a T but returns it as its base, so the functions for different classes have one signature
// and fit the same column of the table.
template <class Base, class T> static std::unique_ptr<Base> Make() { return std::make_unique<T>(); }

// Rows are found by their type, so their order is free. A type without a row can't be loaded: its
// stored sort orders and conditions are refused as a format error.
static constexpr struct {
    FieldClass type;
    std::unique_ptr<CFieldCompareData> (*makeCompareData)();
    std::unique_ptr<CFieldMatchData> (*makeMatchData)();
} kClasses[] = {
    {FieldClass::Text, Make<CFieldCompareData, CTextFieldCompareData>, Make<CFieldMatchData, CTextFieldMatchData>},
    {FieldClass::Boolean, Make<CFieldCompareData, CBooleanFieldCompareData>,
     Make<CFieldMatchData, CBooleanFieldMatchData>},
    {FieldClass::Reference, Make<CFieldCompareData, CReferenceFieldCompareData>,
     Make<CFieldMatchData, CReferenceFieldMatchData>},
    {FieldClass::Currency, Make<CFieldCompareData, CCurrencyFieldCompareData>,
     Make<CFieldMatchData, CCurrencyFieldMatchData>},
    {FieldClass::Date, Make<CFieldCompareData, CDateFieldCompareData>, Make<CFieldMatchData, CDateFieldMatchData>},
    {FieldClass::TimeOfDay, Make<CFieldCompareData, CTimeOfDayFieldCompareData>,
     Make<CFieldMatchData, CTimeOfDayFieldMatchData>},
    {FieldClass::DynamicReference, Make<CFieldCompareData, CDynamicReferenceFieldCompareData>,
     Make<CFieldMatchData, CDynamicReferenceFieldMatchData>},
    {FieldClass::Int, Make<CFieldCompareData, CIntFieldCompareData>, Make<CFieldMatchData, CIntFieldMatchData>},
};

std::unique_ptr<CFieldCompareData> CreateFieldCompareData(FieldClass type) {
    for (const auto &row : kClasses)
        if (row.type == type)
            return row.makeCompareData();
    // Reached for None and for a stored number outside the enum, such as 9, so a caller that loads
    // must test for null.
    return nullptr;
}

std::unique_ptr<CFieldMatchData> CreateFieldMatchData(FieldClass type) {
    for (const auto &row : kClasses)
        if (row.type == type)
            return row.makeMatchData();
    return nullptr;
}
