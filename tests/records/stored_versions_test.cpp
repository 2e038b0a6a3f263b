// Databases as they were stored since the first version, each beside a list of its values: stored/1.kennel and 1.txt.

#include "db/record/packed_record.h"
#include "fields/base/field_value_ptr.h"
#include "fields/text/text_field_value.h"
#include "persist/flex_buffer.h"
#include "tests/core/stored_bytes.h"
#include "tests/records/kennel.h"

#include <filesystem>
#include <fstream>

namespace {

namespace fs = std::filesystem;

// Shown with each failure, since a changed set of stored fields is the likely cause and needs more
// than a new expected value.
constexpr char kRecipe[] = "The stored fields of a kind have changed, so every user's database would be read wrongly. "
                           "Follow \"Adding a field\" in docs/engine.md.";

fs::path GetStoredFile(int number, const char *extension) {
    return fs::path(SOURCE_DIR "/tests/records/stored") / (std::to_string(number) + extension);
}

std::string ReadFile(const fs::path &path) {
    std::ifstream stream(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

// A line for each value: "Animal 0 a_str_name: 34".
std::string ListValues(CKennelDocument &document) {
    // Contacts come before animals and fields go by number, so equal databases give equal texts.
    std::string lines;
    CFieldValuePtr value;
    for (CRegister *reg : {&document.m_contacts, &document.m_animals})
        reg->ForEachRecordNo([&](int recordNo) {
            for (int fieldId = 0; fieldId < field::Last; ++fieldId) {
                if (!reg->Schema().m_storedFields.Contains(fieldId))
                    continue;
                value.Load(*reg, recordNo, fieldId);
                // A field without a value gets no line, so a value lost in loading shows as a
                // missing line.
                if (!value.HasValue())
                    continue;
                CString text;
                value->GetCanonicalText(text);
                // Values without a canonical text are listed by their number.
                lines += std::string(reg->Schema().m_kindName) + " " + std::to_string(recordNo) + " " +
                         GetFieldInternalName(fieldId) + ": " +
                         (text.IsEmpty() ? std::to_string(value->GetNumber()) : std::string(text)) + "\n";
            }
        });
    return lines;
}

class StoredVersions : public CKennelTest {
protected:
    // Every stored field has a value of its own in the first of each kind; flags have states of their own in all four.
    void AddRecordsWithEveryField() {
        InTransaction([this] {
            for (CRegister *reg : {&m_contacts, &m_dogs})
                for (int i = 0; i < 4; ++i)
                    AddRecord(*reg, [i](CRecord &record) { FillRecord(record, i); });
        });
        // Links come last because their targets, records 1 and 2 of either kind, must exist first.
        EditRecord(m_dogs, 0, [](CRecord &dog) {
            dog.SetReference(field::Father, 1);
            dog.SetReference(field::Mother, 2);
            dog.SetReference(field::Breeder, 1);
            dog.SetReference(field::Owner, 2);
        });
    }

private:
    static void FillRecord(CRecord &record, int number) {
        const CRecordSchema &schema = record.GetSchema();
        for (int fieldId : schema.m_storedFields) {
            const FieldGroup group = schema.GetField(fieldId).group;
            // Records 1 to 3 get flags and a title field alone; the first record is enough to tell
            // the other fields apart.
            if (number > 0 && group != FieldGroup::Boolean && fieldId != schema.m_titleField)
                continue;
            switch (group) {
            case FieldGroup::Boolean:
                // Takes one bit of fieldId % 11 for each of the four records. Field 20 leaves 9,
                // binary 1001, and so is set in records 0 and 3. The remainder is at most 10 and
                // fits into four bits, so flags with different remainders cannot be mistaken for
                // each other.
                record.SetFlag(fieldId, fieldId % 11 >> number & 1);
                break;
            case FieldGroup::Text:
                // The text names its field and record: field 34 gives "34", "134", "234" and
                // "334". The title field thus differs in all four records.
                record.SetText(fieldId, std::to_string(100 * number + fieldId).c_str());
                break;
            case FieldGroup::Date:
                // The year carries the field number, so two dates that changed places would be
                // noticed.
                record.SetDate(fieldId, {1900 + fieldId, 1 + number, 1});
                break;
            case FieldGroup::TimeOfDay:
                record.SetTimeOfDay(fieldId, CTimeOfDay(fieldId));
                break;
            case FieldGroup::Currency:
                record.SetCurrency(fieldId, CCurrency(CMoney(fieldId)));
                break;
            case FieldGroup::Integer:
                record.SetInt(fieldId, fieldId);
                break;
            // Links are not filled here; AddRecordsWithEveryField sets them for the first dog.
            default:
                break;
            }
        }
    }
};

TEST_F(StoredVersions, OpenWithEveryValueInItsPlace) {
    int number = 0;
    std::string listed;
    // Files are numbered from 1 without gaps: the loop ends at the first number that is missing.
    while (fs::exists(GetStoredFile(number + 1, ".kennel"))) {
        const std::string bytes = ReadFile(GetStoredFile(++number, ".kennel"));
        CKennelDocument document;
        ASSERT_EQ(Load({bytes.begin(), bytes.end()}, [&](CArchive &archive) { document.Serialize(archive); }), "")
            << kRecipe;
        // Kept beyond the loop, so that afterwards it holds the list of the newest stored version.
        listed = ReadFile(GetStoredFile(number, ".txt"));
        EXPECT_EQ(ListValues(document), listed) << kRecipe;
    }

    // Now a database made by the present code is compared with that newest list. If they are
    // equal, the stored files already cover the present fields.
    AddRecordsWithEveryField();
    const std::string today = ListValues(m_document);
    // After a failure no new files are written, because a database that is read wrongly must not
    // become the next expected result.
    if (today == listed || HasFailure())
        return;
    m_document.m_flags = CRegistersDocument::WithoutLists;
    const auto bytes = Store([this](CArchive &archive) { m_document.Serialize(archive); });
    // Writes the next pair into the working directory and fails on purpose, so that the test stays
    // red until the files are put beside the others.
    const std::string name = std::to_string(number + 1);
    std::ofstream(name + ".kennel", std::ios::binary).write(reinterpret_cast<const char *>(bytes.data()), bytes.size());
    std::ofstream(name + ".txt") << today;
    ADD_FAILURE() << kRecipe << " Its last step needs the files " << fs::absolute(name).string() << ".*";
}

// What the recipe does, with a kind made for it.
TEST_F(StoredVersions, ANewFieldLeavesOldRecordsReadable) {
    constexpr CFieldDeclaration kFields[] = {
        {FieldGroup::Text, field::Name, 0, "Name\nName\nName\nName\n10"},
        {FieldGroup::Text, field::Tattoo, 0, "Chip\nChip\nChip\nChip\n10"}, // the new one
        {FieldGroup::Text, field::OfaNumber, 0, "OFA\nOFA\nOFA\nOFA\n10"},
    };
    // The fields of the old version in the order in which they were packed.
    constexpr int kFieldsOfVersion1[] = {field::Name, field::OfaNumber};
    CRecordSchema before, after;
    for (CRecordSchema *schema : {&before, &after}) {
        schema->m_makeRecord = AnimalSchema().m_makeRecord;
        schema->m_titleField = field::Name;
    }
    before.AddField(kFields[0]);
    before.AddField(kFields[2]);
    after.AddFields(kFields);
    // The old version is declared before Finish, as are the fields themselves.
    after.AddOldVersion(kFieldsOfVersion1);
    before.Finish();
    after.Finish();
    CRegistersDocument document;
    CRegister oldDogs(document, before), dogs(document, after);

    // Made straight from the schema and never stored: packing needs the record alone.
    const std::unique_ptr<CRecord> rex = before.m_makeRecord(oldDogs);
    rex->SetText(field::Name, "Rex");
    rex->SetText(field::OfaNumber, "LR-1");
    CFlexBuffer packed, packedAgain;
    PackRecord(*rex, packed);
    // Points into the buffer and does not copy it, so packed must stay unchanged while bytes is in
    // use.
    const std::span bytes(packed.GetData(), packed.GetSize());
    const std::unique_ptr<CRecord> opened = after.m_makeRecord(dogs);
    CPackedLinks links;
    ASSERT_TRUE(CheckPackedRecord(dogs, bytes, links));
    ASSERT_TRUE(UnpackRecord(*opened, bytes));
    // Reads the old bytes in two ways, one field at a time and as a whole record; both must agree,
    // with the new field empty.
    for (const auto &[fieldId, text] :
         {std::pair(field::Name, "Rex"), {field::Tattoo, ""}, {field::OfaNumber, "LR-1"}}) {
        CTextFieldValue value(fieldId);
        ASSERT_TRUE(ExtractField(dogs, bytes, fieldId, value));
        EXPECT_STREQ(value.HasValue() ? value.m_text : CString(), text);
        EXPECT_STREQ(opened->GetText(fieldId), text);
    }
    PackRecord(*opened, packedAgain);
    // Packed again, the record takes the present version: one old version was declared, so this is
    // number 2.
    EXPECT_EQ(packedAgain.GetData()[1], 2);
}

} // namespace
