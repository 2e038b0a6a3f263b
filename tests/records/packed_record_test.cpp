/*
 * Checks the packed form of a record and the three ways to read it: unpacking the whole record,
 * checking the bytes while collecting the links, and extracting a single field. The tests go from
 * exact bytes through random values to bytes that are cut short, lengthened or altered. They
 * compare the readers with each other as well as with the record that was packed.
 */
#include "db/record/packed_record.h"

#include "persist/flex_buffer.h"
#include "tests/core/stored_bytes.h"
#include "tests/records/kennel.h"

#include <algorithm>
#include <random>

namespace {

class PackedRecord : public CKennelTest {
protected:
    static std::vector<BYTE> Pack(const CRecord &record) {
        CFlexBuffer packed;
        PackRecord(record, packed);
        // The bytes are copied out, because the buffer ends with this function.
        return {packed.GetData(), packed.GetData() + packed.GetSize()};
    }
    std::unique_ptr<CRecord> MakeDog() { return AnimalSchema().m_makeRecord(m_dogs); }
};

TEST_F(PackedRecord, HasTheStoredForm) {
    const std::unique_ptr<CRecord> dog = MakeDog();
    EXPECT_EQ(Hex(Pack(*dog)), "81 01 01 00 00 00 00 00 00 00 00 00 00");
    dog->SetFlag(field::Sex, TRUE);
    for (int i = 0; i < 5; ++i)
        dog->SetFlag(field::UserFlag1 + i, FALSE);
    dog->SetText(field::Breed, "Retriever");
    dog->SetText(field::Title, "Ch");
    dog->SetDate(field::DateOfBirth, {2003, 7, 4});
    dog->SetReference(field::Father, 5);
    dog->SetReference(field::Owner, 2);
    dog->SetInt(field::UserCount1, -8192);
    EXPECT_EQ(Hex(Pack(*dog)), "81 01 01 85 54 06 00 00 0A A4 55 12 24 55 85 48 82 43 68 80 D3 07 04 07 00 00 80 00 29 "
                               "00 00 20 80 E0 00 20 00 00");
}

TEST_F(PackedRecord, KeepsEveryValue) {
    // The fixed seed gives the same numbers on every run, so that a failure can be repeated.
    std::mt19937 random(7);
    for (CRegister *reg : {&m_dogs, &m_contacts})
        for (int round = 0; round < 200; ++round) {
            const CRecordSchema &schema = reg->Schema();
            const std::unique_ptr<CRecord> record = schema.m_makeRecord(*reg);
            // 32 and 8192 are powers of two: 31 fits in 5 bits and 32 needs 6, 8191 fits in 13 and
            // 8192 needs 14. Negative and nine-digit values are drawn as well.
            const int numbers[] = {0, 31, 32, -1, 8191, 8192, -8191, 999999999, -999999999, int(random() % 1000000)};
            for (int fieldId : schema.m_storedFields) {
                // About a third of the fields stay unset, so that gaps between stored values are
                // covered too.
                if (random() % 3 == 0)
                    continue;
                const int number = numbers[random() % std::size(numbers)];
                switch (schema.GetField(fieldId).group) {
                case FieldGroup::Boolean:
                    record->SetFlag(fieldId, random() % 2);
                    break;
                case FieldGroup::Text:
                    // Up to 23 characters with an umlaut, a line break, digits and punctuation,
                    // then up to 199 times "a". Where both counts are 0 the text is empty.
                    record->SetText(fieldId, CString("Rex of the \xC4hill\r\nx, 5+y").Left(int(random() % 24)) +
                                                 CString('a', int(random() % 200)));
                    break;
                case FieldGroup::Date:
                    // Days run from 0 to 28, so the date exists in February of any year; day 0 is
                    // a date without a day.
                    record->SetDate(fieldId, {1 + int(random() % 3000), 2, int(random() % 29)});
                    break;
                case FieldGroup::TimeOfDay:
                    record->SetTimeOfDay(fieldId, CTimeOfDay(int(random() % 1440)));
                    break;
                case FieldGroup::Currency:
                    record->SetCurrency(fieldId, CCurrency(CMoney(number / 100.0)));
                    break;
                case FieldGroup::Reference:
                    record->SetReference(fieldId, int(random() % kRecordLimit));
                    break;
                default:
                    record->SetInt(fieldId, number);
                }
            }
            const std::vector<BYTE> packed = Pack(*record);
            const std::unique_ptr<CRecord> copy = schema.m_makeRecord(*reg);
            CPackedLinks links;
            ASSERT_TRUE(UnpackRecord(*copy, packed));
            ASSERT_TRUE(CheckPackedRecord(*reg, packed, links));
            // Goes over all the stored fields, including those skipped above, which must come back
            // as unset as they were.
            for (int fieldId : schema.m_storedFields) {
                const std::unique_ptr<CFieldValue> value = schema.CreateFieldValue(fieldId);
                ASSERT_TRUE(ExtractField(*reg, packed, fieldId, *value)) << fieldId;
                EXPECT_TRUE(value->IsEqual(record->GetFieldValue(fieldId))) << fieldId;
                EXPECT_TRUE(copy->GetFieldValue(fieldId).IsEqual(record->GetFieldValue(fieldId))) << fieldId;
                // The links are indexed by role rather than by field, and must agree with the
                // record without its being unpacked.
                if (const CLinkDeclaration *link = schema.GetField(fieldId).link) {
                    EXPECT_EQ(links[link->role], record->GetReference(fieldId));
                }
            }
        }
}

TEST_F(PackedRecord, RefusesDamage) {
    const std::unique_ptr<CRecord> dog = MakeDog();
    dog->SetText(field::Name, "Rex of the Hill");
    dog->SetText(field::Breed, "Retriever");
    dog->SetDate(field::DateOfBirth, {2003, 7, 4});
    dog->SetTimeOfDay(field::TimeCreated, CTimeOfDay(1439));
    dog->SetCurrency(field::UserCurrency1, CCurrency(CMoney(5)));
    dog->SetReference(field::Father, 5);
    dog->SetInt(field::UserCount1, 8192);
    const std::vector<BYTE> packed = Pack(*dog);
    // The bytes come by value, so that shrinking leaves the caller's vector alone. With no spare
    // room behind the last byte, a memory checker can notice a read beyond the end.
    const auto isSound = [&](std::vector<BYTE> bytes) { // for each way to read it; none may read beyond the end
        bytes.shrink_to_fit();
        CPackedLinks links;
        const BOOL passes = CheckPackedRecord(m_dogs, bytes, links);
        EXPECT_EQ(UnpackRecord(*MakeDog(), bytes), passes) << Hex(bytes);
        for (int fieldId : AnimalSchema().m_storedFields) {
            const BOOL isRead = ExtractField(m_dogs, bytes, fieldId, *AnimalSchema().CreateFieldValue(fieldId));
            // Extraction may succeed on bytes that the full check refuses, as it wants just one
            // field. The reverse is not allowed: what passes the check must give every field.
            EXPECT_TRUE(isRead || !passes) << Hex(bytes);
        }
        return passes;
    };
    EXPECT_TRUE(isSound(packed));
    // Tries each shorter length from 0 up to one byte less than the whole; none of them may pass.
    for (std::size_t size = 0; size < packed.size(); ++size)
        EXPECT_FALSE(isSound({packed.begin(), packed.begin() + size})) << size;
    std::vector<BYTE> longer = packed;
    longer.push_back(0);
    EXPECT_FALSE(isSound(longer));
    // Puts all 256 values in each position. The result is not looked at, since some changes still
    // give a sound record, the original value among them; what counts are the checks inside
    // isSound.
    for (std::size_t i = 0; i < packed.size(); ++i)
        for (int value = 0; value < 256; ++value) {
            std::vector<BYTE> damaged = packed;
            damaged[i] = BYTE(value);
            isSound(damaged);
        }
    EXPECT_TRUE(isSound({0x81, 0})); // of an older version
    EXPECT_FALSE(isSound({0x81, 2, 1}));
}

// Months index the names of months.
TEST_F(PackedRecord, DatesThatCannotBeAreNotGiven) {
    const std::unique_ptr<CRecord> dog = MakeDog();
    dog->SetDate(field::DateOfBirth, {2003, 7, 4});
    std::vector<BYTE> packed = Pack(*dog);
    // 2003 is 0x07D3 and is stored with its low byte first, so D3 marks the start of the date. The
    // day and the month follow two and three bytes on. The iterator stays valid because the vector
    // is changed but never resized.
    const auto place = std::find(packed.begin(), packed.end(), 0xD3);
    const auto read = [&](BYTE day, BYTE month) {
        place[2] = day;
        place[3] = month;
        const std::unique_ptr<CRecord> copy = MakeDog();
        EXPECT_TRUE(UnpackRecord(*copy, packed));
        return copy->GetDate(field::DateOfBirth);
    };
    EXPECT_EQ(read(31, 12), CDate(2003, 12, 31));
    // 2003 is no leap year, so 29 February loses its day and keeps the month. A month of 13 leaves
    // the year alone. In both cases the record is still unpacked.
    EXPECT_EQ(read(29, 2), CDate(2003, 2, 0));
    EXPECT_EQ(read(4, 13), CDate(2003, 0, 0));
}

} // namespace
