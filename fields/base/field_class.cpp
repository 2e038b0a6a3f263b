#include "fields/base/field_class.h"

#include "fields/links/dynamic_reference.h"
#include "fields/links/reference_compare_data.h"
#include "fields/links/reference_match_data.h"
#include "fields/text/text_compare_data.h"
#include "fields/text/text_match_data.h"

template <class Base, class T> static std::unique_ptr<Base> Make() { return std::make_unique<T>(); }

static constexpr struct {
    FieldClass type;
    std::unique_ptr<CFieldCompareData> (*makeCompareData)();
    std::unique_ptr<CFieldMatchData> (*makeMatchData)();
} kClasses[] = {
    {FieldClass::Text, Make<CFieldCompareData, CTextFieldCompareData>, Make<CFieldMatchData, CTextFieldMatchData>},
    {FieldClass::Reference, Make<CFieldCompareData, CReferenceFieldCompareData>,
     Make<CFieldMatchData, CReferenceFieldMatchData>},
    {FieldClass::DynamicReference, Make<CFieldCompareData, CDynamicReferenceFieldCompareData>,
     Make<CFieldMatchData, CDynamicReferenceFieldMatchData>},
};

std::unique_ptr<CFieldCompareData> CreateFieldCompareData(FieldClass type) {
    for (const auto &row : kClasses)
        if (row.type == type)
            return row.makeCompareData();
    return nullptr;
}

std::unique_ptr<CFieldMatchData> CreateFieldMatchData(FieldClass type) {
    for (const auto &row : kClasses)
        if (row.type == type)
            return row.makeMatchData();
    return nullptr;
}
