/*
 * Checks which kinds of field an order, a condition and a custom column accept for a register. One
 * table pairs fields with their kinds, and the loop asks the schema and then all three users of a
 * field.
 */
#include "fields/text/text_compare_data.h"
#include "fields/text/text_match_data.h"
#include "tests/records/kennel.h"

namespace {

class CSavedSearchTest : public CKennelTest {};

TEST_F(CSavedSearchTest, OrdersAndConditionsNeedStoredFieldsAndColumnsMayCount) {
    const struct {
        CRegister &reg;
        int fieldId;
        FieldKind kind;
    } cases[] = {
        {m_dogs, field::Name, FieldKind::Stored},
        {m_dogs, field::OffspringCount, FieldKind::Count},
        {m_dogs, field::SexAndStatus, FieldKind::Pseudo},
        {m_contacts, field::FullContactName, FieldKind::Pseudo},
        {m_dogs, field::Surname, FieldKind::Unknown},
        {m_dogs, field::Last + 1, FieldKind::Unknown},
        {m_dogs, -1, FieldKind::Unknown},
    };
    for (const auto &[reg, fieldId, kind] : cases) {
        SCOPED_TRACE(fieldId);
        const bool isStored = kind == FieldKind::Stored;
        EXPECT_EQ(reg.Schema().GetFieldKind(fieldId), kind);
        EXPECT_EQ(bool(CTextFieldCompareData(fieldId).FitsRegister(reg)), isStored);
        EXPECT_EQ(bool(CTextFieldMatchData(fieldId, CFieldMatchData::AnyValue).FitsRegister(reg)), isStored);
        EXPECT_EQ(bool(CCustomColumn(fieldId).FitsRegister(reg)), isStored || kind == FieldKind::Count);
    }
}

} // namespace
