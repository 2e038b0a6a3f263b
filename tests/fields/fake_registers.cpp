/*
 * Provides two registers held in memory, people and dogs, in which a list of fields takes the
 * place of a real record layout. Each field names a function that makes a random value, and
 * AddRandom uses it to fill records. Loading a field lends out the stored value or makes an empty
 * one. ListOrders and ListConditions then ask the field values for what they can be sorted and
 * searched by, going one step through links to the other register.
 */
#include "tests/fields/fake_registers.h"

#include "fields/boolean/boolean_field_value.h"
#include "fields/date/date_field_value.h"
#include "fields/links/reference_compare_data.h"
#include "fields/links/reference_field_value.h"
#include "fields/links/reference_match_data.h"
#include "fields/money/currency_field_value.h"
#include "fields/number/back_ref_count.h"
#include "fields/number/int_field_value.h"
#include "fields/text/text_field_value.h"
#include "fields/time/time_field_value.h"

namespace {

// Both bounds are included: Between(0, 2) takes the remainder by 3 and gives 0, 1 or 2. most must
// not be less than least, or the remainder may be by zero.
int Between(int least, int most, std::mt19937 &random) { return least + int(random() % unsigned(most - least + 1)); }

std::unique_ptr<CFieldValue> RandomText(int fieldId, std::mt19937 &random) {
    std::string text;
    // The length is drawn once, and 0 gives an empty text. 13 is the number of characters to
    // choose from and must change with them.
    for (int length = Between(0, 12, random); length > 0; --length)
        text += "aAbBzZ\xE9\xC9\xC6\xDF .9"[random() % 13];
    return std::make_unique<CTextFieldValue>(fieldId, CString(text));
}

// Links are drawn from 0 to 99, whatever the size of the register they lead to, so that register
// should hold at least this many records.
constexpr int kMostLinked = 100;
std::unique_ptr<CFieldValue> RandomLink(int fieldId, std::mt19937 &random) {
    return std::make_unique<CReferenceFieldValue>(fieldId, Between(0, kMostLinked - 1, random));
}

// Few of each, so that many are equal or equal in part.

template <int firstYear, int lastYear> std::unique_ptr<CFieldValue> RandomDate(int fieldId, std::mt19937 &random) {
    // The month is 0, 6 or 12 and the day 0, 15 or 30. Month 0 forces day 0, so a date may lack
    // its day or both, but never the month alone.
    const int month = Between(0, 2, random) * 6, day = month ? Between(0, 2, random) * 15 : 0;
    return std::make_unique<CDateFieldValue>(fieldId, CDate(Between(firstYear, lastYear, random), month, day));
}

std::unique_ptr<CFieldValue> RandomFlag(int fieldId, std::mt19937 &random) {
    return std::make_unique<CBooleanFieldValue>(fieldId, random() % 2);
}

std::unique_ptr<CFieldValue> RandomAmount(int fieldId, std::mt19937 &random) {
    // One time in eight the largest number of units, otherwise 0 to 2, with 0, 49 or 98
    // hundredths. So the upper limit turns up among many small amounts that are often equal.
    const int units = random() % 8 ? Between(0, 2, random) : CMoney::kMaximumUnits;
    const CMoney amount(units, Between(0, 2, random) * 49, random() % 2);
    return std::make_unique<CCurrencyFieldValue>(fieldId, CCurrency(amount));
}

std::unique_ptr<CFieldValue> RandomTime(int fieldId, std::mt19937 &random) {
    // Dividing and multiplying by 60 cuts to the full hour: 754 minutes become 720. That leaves
    // only 24 different times.
    return std::make_unique<CTimeOfDayFieldValue>(fieldId, CTimeOfDay(Between(0, 1439, random) / 60 * 60));
}

std::unique_ptr<CFieldValue> RandomNumber(int fieldId, std::mt19937 &random) {
    // The ends and 70000 do not fit into 16 bits, so a key or a stored form that is too narrow
    // would show.
    static constexpr int kNumbers[] = {-999999999, -70000, -1, 0, 1, 2, 70000, 999999999};
    return std::make_unique<CIntFieldValue>(fieldId, kNumbers[random() % 8]);
}

std::unique_ptr<CFieldValue> RandomCount(int fieldId, std::mt19937 &random) {
    return std::make_unique<CBackRefCountFieldValue>(fieldId, Between(0, 5, random));
}

constexpr std::uint32_t kMultiline = 0x10000, kPartialDate = 0x80000;

} // namespace

// The links keep the addresses of the two registers, so they are good only while this database
// stays where it was built. Father leads back to dogs itself, whose address may be taken before it
// is finished.
CFakeDatabase::CFakeDatabase()
    : people(kSurname,
             {
                 {kForenames, "Forenames", RandomText},
                 {kSurname, "Surname", RandomText},
             }),
      dogs(kName, {
                      {kNotes, "Notes", RandomText, nullptr, kMultiline},
                      {kName, "Name", RandomText},
                      {kPicture, "Picture", RandomText},
                      {kOwner, "Owner", RandomLink, &people},
                      {kFather, "Father", RandomLink, &dogs},
                      {kBirth, "Birth", RandomDate<2000, 2003>, nullptr, kPartialDate},
                      {kRegistered, "Registered", RandomDate<1600, 2200>},
                      {kSex, "Sex", RandomFlag, nullptr, 0, {"&Female", "&Male"}, {"F,B", "M,D"}},
                      {kPrice, "Price", RandomAmount},
                      {kMealTime, "Meal time", RandomTime},
                      {kPoints, "Points", RandomNumber},
                      {kOffspring, "Offspring", RandomCount},
                  }) {}

const CFakeRegister::Field *CFakeRegister::Find(int fieldId) const {
    for (const Field &field : m_fields)
        if (field.id == fieldId)
            return &field;
    return nullptr;
}

// About one field in eight is left out of a record, which gives the tests records without a value.
// The values go into the record just added, the one with the highest number.
void CFakeRegister::AddRandom(int count, std::mt19937 &random) {
    while (count-- > 0) {
        Add();
        for (const Field &field : m_fields)
            if (random() % 8 != 0)
                Set(GetCount() - 1, *field.makeRandom(field.id, random));
    }
}

// Null for an unknown field. The maker is called just to get an object of the right class; its
// random content is then marked as no value.
std::unique_ptr<CFieldValue> CFakeRegister::CreateFieldValue(int fieldId) const {
    std::mt19937 random;
    const Field *field = Find(fieldId);
    if (!field)
        return nullptr;
    std::unique_ptr<CFieldValue> value = field->makeRandom(fieldId, random);
    value->m_noValue = TRUE;
    return value;
}

void CFakeRegister::GetRecordTitle(CString &out, int recordNo) {
    CFieldValuePtr value;
    value.Load(*this, recordNo, m_mainField);
    value.GetText(out);
}

// A stored value is only lent, so out must not be used after the record changes. For a field that
// was left out a new empty value is made, which out then owns. A record number out of range throws
// from at().
void CFakeRegister::LoadFieldValue(CFieldValuePtr &out, int recordNo, int fieldId, ValueVersion) {
    ++m_valuesLoaded;
    const auto &values = m_records.at(recordNo);
    const auto found = values.find(fieldId);
    if (found == values.end())
        out.Own(CreateFieldValue(fieldId));
    else
        out.Borrow(found->second.get());
}

// Null for a field without a store.
CTokenStore *CFakeRegister::TokenStore(int fieldId) {
    const auto found = m_tokenStores.find(fieldId);
    return found == m_tokenStores.end() ? nullptr : &found->second;
}

// Lists an order for each field that can make one, and for a link also orders by the fields of the
// linked record. Owner thus adds orders by forenames and by surname.
std::vector<std::unique_ptr<CFieldCompareData>> CFakeRegister::ListOrders() {
    std::vector<std::unique_ptr<CFieldCompareData>> orders;
    for (const Field &field : m_fields) {
        const std::unique_ptr<CFieldValue> value = CreateFieldValue(field.id);
        if (auto order = value->CreateCompareData(field.id, *this, TRUE))
            orders.push_back(std::move(order));
        if (!field.linked)
            continue;
        // Links within the linked record are left out, so Father does not lead on to the father's
        // own Father and the nesting ends after one step.
        for (const Field &linked : field.linked->m_fields)
            if (auto nested =
                    field.linked->CreateFieldValue(linked.id)->CreateCompareData(linked.id, *field.linked, FALSE);
                nested && !IsLinkClass(nested->GetClass()))
                orders.push_back(std::make_unique<CReferenceFieldCompareData>(field.id, std::move(nested)));
    }
    return orders;
}

// The counterpart to ListOrders for searching: the conditions look for values that do occur in the
// records, so they have something to find.
std::vector<std::unique_ptr<CFieldMatchData>> CFakeRegister::ListConditions(std::mt19937 &random) {
    std::vector<std::unique_ptr<CFieldMatchData>> conditions;
    const auto makeEqual = [&random](CFakeRegister &reg, int fieldId) {
        std::unique_ptr<CFieldMatchData> condition = reg.CreateFieldValue(fieldId)->CreateMatchData(fieldId, reg, TRUE);
        CFieldValuePtr value;
        // Draws records until one has a value in this field. The register must already be filled,
        // with at least one value in the field: otherwise the loop does not end, and with no
        // records Between would divide by zero.
        do
            value.Load(reg, Between(0, reg.GetCount() - 1, random), fieldId);
        while (!value.HasValue());
        if (condition)
            condition->SetFromValue(*value);
        return condition;
    };
    for (const Field &field : m_fields) {
        if (auto condition = makeEqual(*this, field.id))
            conditions.push_back(std::move(condition));
        if (!field.linked)
            continue;
        for (const Field &linked : field.linked->m_fields)
            if (auto nested = makeEqual(*field.linked, linked.id); nested && !IsLinkClass(nested->GetClass())) {
                // The nested condition is set from a value of the linked register and then handed
                // over to the condition on the link.
                auto condition = std::make_unique<CReferenceFieldMatchData>(field.id, CFieldMatchData::SpecificValue);
                condition->SetNested(std::move(nested));
                conditions.push_back(std::move(condition));
            }
    }
    return conditions;
}
