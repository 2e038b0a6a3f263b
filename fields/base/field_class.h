#pragma once

#include "platform/data/base/checked_cast.h"
#include "platform/data/base/types.h"

#include <memory>

class CFieldCompareData;
class CFieldMatchData;

// The types of field, by the numbers that stored sort orders and conditions name them with. Each value, each component
// of a sort order and each condition tells its own.
enum class FieldClass : BYTE { None, Text, Boolean, Reference, Currency, Date, TimeOfDay, DynamicReference, Int };
constexpr bool IsLinkClass(FieldClass type) {
    return type == FieldClass::Reference || type == FieldClass::DynamicReference;
}

// An empty object, made for loading; null for a type that has none.
std::unique_ptr<CFieldCompareData> CreateFieldCompareData(FieldClass type);
std::unique_ptr<CFieldMatchData> CreateFieldMatchData(FieldClass type);
