/*
 * Builds the values of the two fields made of others. Each gets a table of its part fields and a
 * function that splits a text into values for them, added in the table's order.
 */
#include "db/schema/composite_fields.h"

#include "core/texts/texts.h"
#include "db/schema/field_catalogue.h"
#include "fields/boolean/boolean_field_value.h"
#include "fields/text/composite_field_value.h"
#include "platform/data/base/code_page.h"

namespace {

// "MN" is a neutered male, "F" an entire female, "-" of unknown sex.
bool SplitSexAndStatus(const CString &text, CFieldValueArray &out) {
    // A place behind the end reads as a blank, so empty and one-letter texts need no checks.
    const auto getLetter = [&](int place) { return place < text.GetLength() ? UpperChar(text[place]) : ' '; };
    auto sex = std::make_unique<CBooleanFieldValue>(field::Sex);
    // "-" or an empty text leaves the sex unset; another letter or a digit, as in "X", refuses the
    // text before anything is added.
    if (getLetter(0) == 'M' || getLetter(0) == 'F')
        sex->SetFlag(getLetter(0) == 'M');
    else if (IsLetterChar(getLetter(0)) || IsDigitChar(getLetter(0)))
        return false;
    out.Add(std::move(sex));
    // Only N makes a neuter: "M" alone gives an entire male.
    out.Add(std::make_unique<CBooleanFieldValue>(field::Status, getLetter(1) != 'N'));
    return true;
}

bool SplitFullName(const CString &text, CFieldValueArray &out) {
    CString surname, title, forenames;
    // A failed split is refused only if it produced a title; otherwise the parts are taken as they
    // are.
    if (!SplitPersonName(text, surname, title, forenames) && !title.IsEmpty())
        return false;
    out.Add(MakeTextValue(field::ContactTitle, title));
    out.Add(MakeTextValue(field::Forenames, forenames));
    out.Add(MakeTextValue(field::Surname, surname));
    return true;
}

constexpr int kSexAndStatusFields[] = {field::Sex, field::Status};
constexpr int kFullNameFields[] = {field::ContactTitle, field::Forenames, field::Surname};
constexpr CCompositeFieldValue::CParts kSexAndStatus{kSexAndStatusFields, SplitSexAndStatus};
constexpr CCompositeFieldValue::CParts kFullName{kFullNameFields, SplitFullName};

} // namespace

std::unique_ptr<CFieldValue> CreateCompositeValue(int fieldId) {
    if (fieldId != field::SexAndStatus && fieldId != field::FullContactName)
        return nullptr;
    return std::make_unique<CCompositeFieldValue>(fieldId, fieldId == field::SexAndStatus ? kSexAndStatus : kFullName);
}
