// Saved searches have no check value of their own: only what they name can tell that they are damaged.

#include "fields/base/field_value_ptr.h"
#include "fields/text/text_compare_data.h"
#include "fields/text/text_match_data.h"
#include "tests/core/stored_bytes.h"
#include "tests/records/kennel.h"

#include <algorithm>

namespace {

class CSavedSearchTest : public CKennelTest {
protected:
    static CSavedSearch MakeSearch(int textField, const CCustomColumnArray &columns) {
        CSavedSearch search;
        search.m_name = "Mine";
        search.m_filter.Add(std::make_unique<CTextFieldMatchData>(textField, CFieldMatchData::AnyValue));
        search.m_sortOrder.Add(std::make_unique<CTextFieldCompareData>(textField));
        search.m_columns = columns;
        return search;
    }

    // Runs it, and reads every column for every record as a list does.
    static void Show(CRegister &reg, const CSavedSearch &search) {
        CRegisterIndex(reg, {.name = {}, .sortOrder = search.m_sortOrder, .filter = search.m_filter}).Rebuild();
        for (const CCustomColumn &column : search.m_columns) {
            column.GetHeading(reg);
            if (column.m_fieldId == 0)
                continue;
            ASSERT_FALSE(reg.Schema().m_pseudoFields.Contains(column.m_fieldId));
            reg.ForEachRecordNo([&](int recordNo) {
                CString cell;
                if (CFieldValuePtr value; value.Load(reg, recordNo, column.m_fieldId)->HasValue())
                    value->FormatText(cell, reg);
            });
        }
    }

    void ChangeEachBit(CRegister &reg, CSavedSearch search) {
        reg.m_savedSearches.Add(std::unique_ptr<CSavedSearch>(search.Clone()));
        std::vector<BYTE> file = Store([this](CArchive &archive) { m_document.Serialize(archive); });
        const auto place = std::ranges::search(file, Store([&](CArchive &archive) { search.Serialize(archive); }));
        CKennelDocument opened;
        CRegister &openedReg = opened.GetRegister(reg.GetId());
        int shown = 0, refused = 0;
        for (BYTE &byte : place)
            for (int bit = 0; bit < 8; ++bit) {
                byte ^= 1 << bit;
                if (Load(file, [&](CArchive &archive) { opened.Serialize(archive); }).empty()) {
                    Show(openedReg, *openedReg.m_savedSearches[0]);
                    ++shown;
                } else {
                    ++refused;
                }
                byte ^= 1 << bit;
            }
        EXPECT_GT(shown, 0);
        EXPECT_GT(refused, 0);
    }
};

// OffspringCount is one bit away from SexAndStatus; PrefixNo and BredCount are one from FullContactName.
TEST_F(CSavedSearchTest, WithAnyBitChangedItIsRefusedOrShown) {
    const int smith = AddContact("Smith", "Foo");
    AddDog({.name = "Rex", .father = AddDog({.name = "Max", .isMale = TRUE}), .breeder = smith});
    ChangeEachBit(m_dogs, MakeSearch(field::Name, {field::Name, field::Father, field::OffspringCount}));
    ChangeEachBit(m_contacts, MakeSearch(field::PrefixNo, {field::PrefixNo, field::BredCount}));
}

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
