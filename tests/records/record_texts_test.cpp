/*
 * Checks the texts a register makes about a record: expanded templates, titles, labels, help texts
 * and the codes that find a field. The fixture stores a contact and two dogs linked in a chain,
 * from Rex to his father Max to Max's owner Smith, so that a template can follow one link or two.
 * Tests then read through the dogs' register, some after changing a label, the prototype or the
 * cache limits.
 */
#include "fields/base/field_value_ptr.h"
#include "tests/records/kennel.h"

namespace {

class RecordTexts : public CKennelTest {
protected:
    // The order matters: a link is stored as the number that the earlier call returned. Max
    // becomes record 0 and Rex record 1, which the "<recordid>" case relies on.
    RecordTexts() {
        const int smith = AddContact("Smith");
        const int father = AddDog({.name = "Max", .isMale = TRUE, .owner = smith});
        // With month and day zero just the year is known, so titles say "born 2003". Breed, mother
        // and breeder stay unset for the cases that expect empty texts.
        m_rex = AddDog({.name = "Rex", .father = father, .isMale = TRUE, .title = "Ch", .born = {2003, 0, 0}});
    }
    int m_rex;
};

TEST_F(RecordTexts, FieldsAreNamedByRoleAndByNumber) {
    EXPECT_STREQ(m_dogs.Schema().GetLinkFieldTerm(field::Mother), "mother");
    EXPECT_STREQ(m_dogs.Schema().GetLinkFieldTerm(field::Name), "");
    EXPECT_STREQ(CRecordSchema::GetFieldIdText(field::Name), "34");
}

TEST_F(RecordTexts, TemplatesNameFieldsAndLinkedRecords) {
    // An unset value or a missing linked record expands to nothing, but an unknown code is shown
    // after an exclamation mark. Case is ignored in codes, and ".." steps back over a link, so
    // "<Father..Name>" is Rex again. A bare "<" without its ">" swallows the rest.
    constexpr struct {
        const char *text, *result;
    } kCases[] = {
        {"a\\<b", "a<b"},
        {"a>b", "a>b"},
        {"<Name", ""},
        {"<Name> (<Breed>)", "Rex ()"},
        {"<fathername>", "Max"},
        {"<Father..Name>", "Rex"},
        {"<FatherOwnerFullName>", "Smith"},
        {"<MotherName>", ""},
        {"<Father>", ""},
        {"<Nonsense>", "!Nonsense"},
        {"<Name,cnv=1>", "REX"},
        {"<Name, name>", "Name"},
        {"<Sex,bitch,dog (male)>", "dog <male>"},
        {"<^Name>", "Max"},
        {"<$PrintDate>", "***"},
        {"<recordid>", "1"},
        {"<<SexAndStatus,Father>Name>", "Max"},
        {"<SexAndStatus>", "M"},
        {"<GenderAsAncestor>", "Father"},
        {"<UserAttributes>", ""},
    };
    // "Father" as last argument sets where "^" reads: "<^Name>" gives Max while "<Name>" still
    // gives Rex.
    for (const auto &[text, result] : kCases)
        EXPECT_STREQ(m_dogs.ExpandRecordTemplate(m_rex, text, {}, "Father"), result) << text;
    // The third argument moves the starting point itself, so here the plain "<Name>" is already
    // the father's.
    EXPECT_STREQ(m_dogs.ExpandRecordTemplate(m_rex, "<Name> <$Name>", "Father"), "Max ");
    // Without a record even the unknown code leaves no trace, unlike "!Nonsense" above.
    EXPECT_STREQ(m_dogs.ExpandRecordTemplate(kNoRecord, "<Name><FatherName><Nonsense>"), "");
    EXPECT_STREQ(m_dogs.ExpandRecordTemplate(17, "<Name><FatherName><Nonsense>"), ""); // nobody's number
    m_dogs.GetPrototype().SetText(field::Name, "Sample");
    // "@" reads from the prototype, so it works without a record.
    EXPECT_STREQ(m_dogs.ExpandRecordTemplate(kNoRecord, "<@Name>, <@TitledName>"), "Sample, Sample");
    // The result is not looked at: the call just has to come back from brackets nested 100000
    // deep.
    m_dogs.ExpandRecordTemplate(m_rex, CString('<', 100000) + "Name" + CString('>', 100000));
    // A path given in brackets leads to no record, and then the plain "Ch " is dropped as well.
    EXPECT_STREQ(m_dogs.ExpandRecordTemplate(m_rex, "Ch <Name>", "<Father>"), "");
    EXPECT_STREQ(m_dogs.ExpandRecordTemplate(m_rex, "Ch <^Name>", {}, "<^Father>"), "");
}

TEST_F(RecordTexts, Titles) {
    EXPECT_STREQ(m_dogs.GetRecordTitle(m_rex), "Ch Rex");
    EXPECT_STREQ(m_dogs.GetRecordLongTitle(m_rex), "Ch Rex, born 2003");
    EditRecord(m_dogs, m_rex, [this](CRecord &dog) { dog.SetReference(field::Breeder, AddContact("Jones")); });
    EXPECT_STREQ(m_dogs.GetRecordLongTitle(m_rex), "Ch Rex, born 2003, bred by Jones");
    // These characters have a meaning in templates, so the title must take the name over as plain
    // text and not expand it again.
    const int odd = AddDog({.name = "50% ~Max~ [x_y] <Name>\\", .born = {2003, 0, 0}});
    EXPECT_STREQ(m_dogs.GetRecordTitle(odd), "50% ~Max~ [x_y] <Name>\\");
    EXPECT_STREQ(m_dogs.GetRecordLongTitle(odd), "50% ~Max~ [x_y] <Name>\\, born 2003");
}

TEST_F(RecordTexts, LabelsOfTheDatabaseWin) {
    EXPECT_STREQ(m_dogs.GetFieldFullLabel(field::DateOfBirth), "Date of Birth");
    EXPECT_STREQ(m_dogs.GetFieldShortLabel(field::DateOfBirth), "DOB");
    EXPECT_EQ(m_dogs.GetFieldColumnWidth(field::Name), 28);
    // The entry holds five lines; GetFieldLabel takes the second, "Eyes".
    m_dogs.m_labelMap.SetAt("g_str_u1", "Colour of eyes\nEyes\nE\nUser1\n5");
    EXPECT_STREQ(m_dogs.GetFieldLabel(field::UserText1), "Eyes");
    EXPECT_STREQ(m_dogs.DescribeFieldList({field::UserText1, field::Name, field::Sex}), "Eyes, Name and Sex fields");
    EXPECT_STREQ(m_dogs.DescribeFieldList({field::Name}), "Name field");
    EXPECT_EQ(m_dogs.FindFieldByCode("regno"), field::RegistrationNo);
    // Templates know OffspringCount, yet it cannot be found by its code here.
    EXPECT_EQ(m_dogs.FindFieldByCode("OffspringCount"), field::None);
}

TEST_F(RecordTexts, FieldsAreFoundByTheirStoredNames) {
    EXPECT_EQ(FindFieldIdByName("A_STR_NAME"), field::Name);
    EXPECT_EQ(FindFieldIdByName("invalid"), field::None);
    EXPECT_EQ(FindFieldIdByName(""), field::None);
    EXPECT_STREQ(GetFieldHelpText(field::Title), "Enter the dog's title here.");
    // The fifth user count shares its help text with its neighbours, with its own label put in.
    EXPECT_GE(GetFieldHelpText(field::UserCount1 + 4).Find("other than User Count 5, select"), 0);
}

TEST_F(RecordTexts, CodesOfLinkedKindsAreOffered) {
    const CNamedStringMap &codes = AnimalSchema().m_codes;
    EXPECT_STREQ(*codes.Find("FatherName"), "Father, Name");
    EXPECT_TRUE(codes.Find("OwnerFullName") && codes.Find("FatherInbreedingCoefficient") && codes.Find("User1"));
    // Not being offered does not make a code unusable: templates still expand "<BreederFullName>".
    for (const char *code : {"Father", "BreederFullName", "OwnerUser1", "FatherGenderAsAncestor"})
        EXPECT_FALSE(codes.Find(code)) << code;
    EXPECT_FALSE(ContactSchema().m_codes.Find("HasEmail"));
}

TEST_F(RecordTexts, CountsOfLinksNeedNoRecordInMemory) {
    // Read before the trim, because fetching the record would bring it back into memory.
    const int father = m_dogs.GetRecord(m_rex).GetReference(field::Father);
    EXPECT_STREQ(m_dogs.ExpandRecordTemplate(father, "<OffspringCount>"), "1");
    // A count of zero shows as empty text, not as "0".
    EXPECT_STREQ(m_dogs.ExpandRecordTemplate(m_rex, "<OffspringCount>"), "");
    m_dogs.m_records.SetLimits(0, 0);
    m_dogs.TrimUnpackedRecords(TRUE);
    ASSERT_EQ(m_dogs.m_records.GetLoadedCount(), 0);
    CFieldValuePtr count;
    EXPECT_EQ(count.Load(m_dogs, father, field::OffspringCount)->GetNumber(), 1);
    EXPECT_STREQ(m_dogs.GetRecordTitle(m_rex), "Ch Rex");
    // Neither the count nor the title may have loaded a record on the way.
    EXPECT_EQ(m_dogs.m_records.GetLoadedCount(), 0);
}

} // namespace
