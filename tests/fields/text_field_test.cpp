#include "fields/text/text_field_value.h"

#include "fields/base/sort_key_context.h"
#include "fields/base/text_conversion.h"
#include "fields/text/text_compare_data.h"
#include "fields/text/text_match_data.h"
#include "fields/text/text_replace.h"
#include "persist/flex_buffer.h"
#include "tests/core/stored_bytes.h"
#include "tests/fields/fake_registers.h"

#include <gtest/gtest.h>

namespace {

class TextField : public testing::Test {
protected:
    std::string Pack(const CTextFieldValue &value) {
        CFlexBuffer packed;
        value.Pack(m_dogs, packed);
        const int size = int(packed.GetSize());
        EXPECT_EQ(CTextFieldValue::Skip(m_dogs, packed.GetData(), size + 3, value.m_fieldId), size);
        EXPECT_EQ(CTextFieldValue::Skip(m_dogs, packed.GetData(), size - 1, value.m_fieldId), 0);
        CTextFieldValue unpacked(value.m_fieldId);
        EXPECT_EQ(unpacked.Unpack(m_dogs, packed.GetData(), size + 3), size);
        EXPECT_TRUE(unpacked.IsEqual(value) || m_dogs.TokenStore(value.m_fieldId));
        EXPECT_EQ(unpacked.Unpack(m_dogs, packed.GetData(), size - 1), 0);
        return Hex({packed.GetData(), packed.GetData() + size});
    }
    template <class Write> std::string Format(Write format) {
        CString text;
        format(text);
        return text.GetString();
    }

    CFakeDatabase m_database;
    CFakeRegister &m_dogs = m_database.dogs;
};

TEST_F(TextField, PackedForm) {
    const struct {
        const char *text, *bytes;
    } cases[] = {
        {"Ch. Rose, 7", "0C 6C 8E C0 A4 F4 C5 E8 0D C0"},
        {"Hello", "06 80 53 0C 3C"},
        {"Quinn", "85 51 75 69 6E 6E"},
        {"Jos\xE9", "84 4A 6F 73 E9"},
        {"abcd", "84 61 62 63 64"},
        {"a, b\r\n", "86 61 2C 20 62 0D 0A"},
        {"", "80"},
    };
    for (const auto &[text, bytes] : cases)
        EXPECT_EQ(Pack({kName, text}), bytes) << text;
    EXPECT_EQ(Pack(CTextFieldValue(kName)), "00");
    EXPECT_EQ(Pack({kName, CString('a', 126)}).size(), 96 * 3 - 1u);
    EXPECT_EQ(Pack({kName, CString('a', 127)}).substr(0, 17), "FF 7F 00 00 00 61");
    EXPECT_EQ(Pack({kName, CString('a', 70000)}).substr(0, 17), "FF 70 11 01 00 61");
}

TEST_F(TextField, DamagedPackedForm) {
    CTextFieldValue value(kName, "old");
    const BYTE cut[] = {6, 0x80, 0x53}, none[] = {0}, tooLong[] = {0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 'a'};
    EXPECT_EQ(value.Unpack(m_dogs, cut, 3), 0);
    EXPECT_EQ(value.m_text, "He");
    EXPECT_EQ(value.Unpack(m_dogs, tooLong, 6), 0);
    EXPECT_EQ(value.Unpack(m_dogs, tooLong, 4), 0);
    EXPECT_EQ(value.Unpack(m_dogs, none, 0), 0);
    EXPECT_TRUE(value.HasValue());
    EXPECT_EQ(value.Unpack(m_dogs, none, 1), 1);
    EXPECT_FALSE(value.HasValue());
    EXPECT_EQ(value.m_text, "He");
}

TEST_F(TextField, WithATokenStoreAnEmptyTextIsNoValue) {
    m_dogs.m_tokenStores[kName];
    EXPECT_EQ(Pack({kName, "Rex of Hill"}), "03 00 01 02");
    for (const CTextFieldValue &value : {CTextFieldValue(kName, ""), CTextFieldValue(kName)})
        EXPECT_EQ(Pack(value), "00");
    CTextFieldValue value(kName, "old");
    const BYTE none[] = {0}, unknownWord[] = {1, 9};
    EXPECT_EQ(value.Unpack(m_dogs, unknownWord, 2), 0);
    EXPECT_EQ(value.Unpack(m_dogs, none, 1), 1);
    EXPECT_FALSE(value.HasValue());
}

TEST_F(TextField, Texts) {
    const CTextFieldValue address(kNotes, "12 High St\r\n\r\nTown & Co"), none(kNotes);
    CString attributes;
    EXPECT_EQ(Format([&](CString &out) { address.FormatText(out, m_dogs); }), "12 High St, Town & Co");
    EXPECT_EQ(Format([&](CString &out) { address.GetDefaultText(out, m_dogs); }), "12 High St...");
    EXPECT_EQ(Format([&](CString &out) { address.GetXmlValue(out, attributes); }),
              "12 High St&#013;&#013;Town &#038; Co");
    EXPECT_EQ(Format([&](CString &out) { none.FormatText(out, m_dogs); }), "");
    for (const char *path : {"C:\\pics/x\\rex.jpg", "pics/rex.jpg", "rex.jpg"}) {
        const CTextFieldValue picture(kPicture, path);
        EXPECT_EQ(Format([&](CString &out) { picture.FormatWithOptions(out, m_dogs, {"FileName"}, 0); }), "rex.jpg");
        EXPECT_EQ(Format([&](CString &out) { picture.FormatWithOptions(out, m_dogs, {}, 0); }), path);
    }
}

TEST_F(TextField, Import) {
    const struct {
        int fieldId;
        const char *text, *format, *value; // null: no value
    } cases[] = {
        {kNotes, " a | b|c ", "0,|,", "a\r\nb\r\nc"},
        {kNotes, "a||b (c|d)", "0,|,", "a\r\nb (c\r\nd)"},
        {kNotes, "a\nb\r\nc", "0,,", "a\r\nb\r\nc"},
        {kNotes, "", "0,|,", nullptr},
        {kName, "rex", "1,|,", "REX"},
        {kName, "rex|", "7", "rex|"},
    };
    for (const auto &[fieldId, text, format, expected] : cases) {
        CFieldValueArray values;
        values.Add(std::make_unique<CTextFieldValue>(kName, "old"));
        ASSERT_EQ(CTextFieldValue(fieldId).ParseText(m_dogs, text, format, values), 1) << text;
        EXPECT_EQ(values[0]->HasValue(), expected != nullptr) << text;
        EXPECT_EQ(values[0]->GetText(), expected) << text;
        EXPECT_EQ(values[0]->m_fieldId, fieldId);
    }
    const CTextImportOptions options = CTextFieldValue::ParseImportOptions("3,|,/lists/breeds,2.txt");
    EXPECT_EQ(CTextFieldValue::BuildImportOptions(options), "3,|,/lists/breeds,2.txt");
    EXPECT_EQ(options.lookupFile, "/lists/breeds,2.txt");
    const auto describe = [&](int fieldId) {
        return Format(
            [&](CString &out) { CTextFieldValue(fieldId).DescribeImportFormat(out, "1,|,breeds.txt", m_dogs); });
    };
    EXPECT_EQ(describe(kNotes), "make UPPER CASE, multiline split at |");
    EXPECT_EQ(describe(kName), "make UPPER CASE, lookup via breeds.txt");
}

TEST_F(TextField, EmptyTextsFollowTheDirectionMissingOnesDoNot) {
    const int b = m_dogs.Add(CTextFieldValue(kName, "b")), a = m_dogs.Add(CTextFieldValue(kName, "A"));
    const int empty = m_dogs.Add(CTextFieldValue(kName, "")), none = m_dogs.Add();
    CSortKeyContext keys(CTextFieldCompareData(kName), m_dogs, m_dogs.GetCount());
    CFieldValuePtr value;
    for (int i = 0; i < m_dogs.GetCount(); ++i)
        keys.Fill(i, value.Load(m_dogs, i, kName));
    keys.Finish();
    const auto sort = [&](BOOL ascending) {
        std::vector<int> records{0, 1, 2, 3};
        const CSortKey key{&keys, ascending};
        SortRecords(records, {&key, 1});
        return records;
    };
    EXPECT_EQ(sort(TRUE), (std::vector{a, b, empty, none}));
    EXPECT_EQ(sort(FALSE), (std::vector{empty, b, a, none}));
}

// Texts are collected in blocks of a megabyte; the first one here leaves a single byte of it.
TEST_F(TextField, SortKeysOutgrowABlock) {
    const CString texts[] = {CString(std::string((1 << 20) - 2, 'c')), "", "b", "a"};
    const CTextFieldCompareData order(kName);
    const std::unique_ptr<CKeyCache> keys = order.AllocKeyCache(4);
    for (int i = 0; i < 4; ++i)
        order.FillKeyCache(*keys, i, CTextFieldValue(kName, texts[i]));
    order.FinishKeyCache(*keys, m_dogs, CurrentValue);
    EXPECT_EQ((std::vector{keys->Get(0), keys->Get(1), keys->Get(2), keys->Get(3)}), (std::vector{2, 3, 1, 0}));
}

TEST_F(TextField, Conditions) {
    const struct {
        const char *text, *pattern;
        int mode;
        BOOL matches;
    } cases[] = {
        {"SMITHSON", "Smith", 5, TRUE},
        {"Smit", "Smith", 5, FALSE},
        {"Mrs Smith", "Smith", 5, FALSE},
        {"Jackson", "son", 6, TRUE},
        {"JACKSON", "son", 2, FALSE},
        {"Ren\xE9", "rene", 4, TRUE},
        {"", "", 7, TRUE},
        {"a", "", 7, FALSE},
    };
    CTextFieldMatchData condition(kName, CFieldMatchData::SpecificValue);
    for (const auto &[text, pattern, mode, matches] : cases) {
        condition.m_pattern = pattern;
        condition.m_mode = mode;
        EXPECT_EQ(CTextFieldValue(kName, text).Matches(m_dogs, condition, CurrentValue), matches) << text;
        EXPECT_FALSE(CTextFieldValue(kName).Matches(m_dogs, condition, CurrentValue));
    }
    CIndexRange range;
    for (int mode : {0, 1, 2, 3, 7}) {
        condition.m_mode = mode;
        EXPECT_FALSE(condition.GetIndexRange(range)) << mode;
    }
    EXPECT_EQ(Format([&](CString &out) { condition.Describe(out, m_dogs); }), "'', match anywhere, ignore case");
    condition.m_kind = CFieldMatchData::NoValue;
    EXPECT_EQ(Format([&](CString &out) { condition.Describe(out, m_dogs); }), "No Value");
    EXPECT_TRUE(CTextFieldValue(kName).Matches(m_dogs, condition, CurrentValue));
    EXPECT_FALSE(CTextFieldValue(kName, "").Matches(m_dogs, condition, CurrentValue));
}

TEST_F(TextField, StoredForms) {
    CFieldMatchDataArray filter;
    auto condition = std::make_unique<CTextFieldMatchData>(kName, CFieldMatchData::SpecificValue);
    condition->m_pattern = "Rex";
    filter.Add(std::move(condition));
    EXPECT_EQ(filter.IndexOfField(kName), 0);
    EXPECT_EQ(filter.IndexOfField(kName + 1), -1);
    EXPECT_EQ(Hex(Store([&](CArchive &archive) { filter.Serialize(archive); })),
              "8C 00 01 00 8F 00 01 88 01 22 00 00 89 01 05 00 00 00 03 52 65 78");
    CFieldCompareDataArray order;
    order.Add(std::make_unique<CTextFieldCompareData>(kName));
    EXPECT_EQ(Hex(Store([&](CArchive &archive) { order.Serialize(archive); })),
              "87 00 01 00 90 00 01 83 00 22 00 01 84 00 00 00 00 00");

    // Older versions: a flag for "no value", and case always ignored.
    for (BYTE noValue : {0, 9}) {
        ASSERT_EQ(Load({0x8C, 0, 1, 0, 0x8F, 0, 1, 0x88, 0, 34, 0, noValue, 0x89, 0, 1, 0, 0, 0, 1, 'R'},
                       [&](CArchive &archive) { filter.Serialize(archive); }),
                  "");
        EXPECT_EQ(filter[0]->m_kind, noValue ? CFieldMatchData::NoValue : CFieldMatchData::SpecificValue);
        EXPECT_EQ(static_cast<CTextFieldMatchData *>(filter[0])->m_mode, kMatchStart | kMatchIgnoreCase);
    }
}

TEST_F(TextField, DamagedStoredForms) {
    CFieldCompareDataArray order;
    CFieldMatchDataArray filter;
    const auto loadOrder = [&](CArchive &archive) { order.Serialize(archive); };
    const auto loadFilter = [&](CArchive &archive) { filter.Serialize(archive); };
    EXPECT_EQ(Load({0x86, 0}, loadOrder), "8043/1");
    EXPECT_EQ(Load({0x87, 1}, loadOrder), "8086/2");
    EXPECT_EQ(Load({0x87, 0, 1, 0, 0x91, 0}, loadOrder), "8044/1");
    EXPECT_EQ(Load({0x87, 0, 1, 0, 0x90, 0, 0}, loadOrder), "8010/1");
    EXPECT_EQ(Load({0x87, 0, 1, 0, 0x90, 0, 9}, loadOrder), "8010/2");
    EXPECT_EQ(Load({0x87, 0, 1, 0, 0x90, 0, 1, 0x84}, loadOrder), "8042/1");
    EXPECT_EQ(Load({0x87, 0, 1, 0, 0x90, 0, 1, 0x83, 0, 34, 0, 1, 0x83}, loadOrder), "8063/1");
    EXPECT_EQ(Load({0x87, 0, 1, 0, 0x90, 0, 1, 0x83, 0, 34, 0, 1, 0x84, 1}, loadOrder), "8107/2");
    EXPECT_EQ(Load({0x8C, 0, 1, 0, 0x8F, 0, 0}, loadFilter), "8012/2");
    EXPECT_EQ(Load({0x8C, 0, 1, 0, 0x8F, 0, 9}, loadFilter), "8012/2");
    EXPECT_EQ(Load({0x8C, 0, 1, 0, 0x8F, 0, 1, 0x88, 2}, loadFilter), "8088/2");

    // A text pattern longer than what is left of the file.
    EXPECT_EQ(Load({0x8C, 0, 1, 0, 0x8F, 0,    1,    0x88, 1,    34,   0,    0,   0x89,
                    1,    5, 0, 0, 0,    0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0x7F},
                   loadFilter),
              "archive 3");
}

TEST_F(TextField, ReplaceRules) {
    const struct {
        const char *text, *pattern;
        int mode;
        const char *replacement;
        BOOL allOccurrences;
        const char *result; // null: not changed
    } cases[] = {
        {"aaa", "aa", 3, "b", TRUE, "ba"},
        {"ch", "Ch", 4, "Ch. ", FALSE, "Ch."},
        {"ch Rex", "Ch", 5, "Champion", FALSE, "Champion Rex"},
        {"Rex ch", "Ch", 6, "Champion", FALSE, "Rex Champion"},
        {"Banana", "a", 7, "o", TRUE, "Bonono"},
        {"Banana", "a", 7, "o", FALSE, "Bonana"},
        {"Banana", "x", 7, "o", TRUE, nullptr},
        {"Rex", "rex", 4, "Rex ", FALSE, nullptr},
        {"Rex", "rex", 4, "", FALSE, ""},
        {"", "", 7, "x", TRUE, "x"},
    };
    for (const auto &[text, pattern, mode, replacement, allOccurrences, result] : cases) {
        CTextFieldReplace rule(kName);
        rule.m_findKind = CFieldReplace::FindSpecificValue;
        rule.m_mode = mode;
        rule.m_pattern = pattern;
        rule.m_replaceMatch = TRUE;
        rule.m_replacement = replacement;
        rule.m_allOccurrences = allOccurrences;
        CTextFieldValue value(kName, text);
        EXPECT_EQ(value.ApplyReplace(rule), result != nullptr) << text;
        EXPECT_EQ(value.m_text, result ? result : text);
        EXPECT_EQ(value.HasValue(), !result || *result) << text;
    }
    CTextFieldReplace rule(kName); // finds no value
    CTextFieldValue none(kName), some(kName, "Rex");
    rule.m_newText = " None ";
    EXPECT_FALSE(some.ApplyReplace(rule));
    EXPECT_TRUE(none.ApplyReplace(rule));
    EXPECT_TRUE(none.IsEqual(CTextFieldValue(0, "None")));
}

TEST(TextConversion, OfATemplateField) {
    const struct {
        const char *option;
        BOOL valid;
        const char *text;
    } cases[] = {
        {"", TRUE, "High St,\r\n Town"}, {"2", TRUE, "high st,\r\n town"},
        {"0;t", TRUE, "High St, Town"},  {"1;T", TRUE, "HIGH ST, TOWN"},
        {"6", FALSE, nullptr},           {"t", FALSE, nullptr},
        {"1;x", FALSE, nullptr},
    };
    for (const auto &[option, valid, expected] : cases) {
        CFieldTextConversion conversion;
        EXPECT_EQ(conversion.Parse(option), valid) << option;
        CString text = "High St,\r\n Town";
        conversion.Apply(text);
        EXPECT_EQ(text, expected ? expected : "High St,\r\n Town") << option;
    }
}

} // namespace
