/*
 * Checks how records lead to related ones: searches for descendants and siblings, the menus of
 * linked records, and the sample rows that build contacts and a pedigree. The first fixture stores
 * one small family and turns a search into a line of text, so that its description, matches and
 * order are compared at once. The second feeds rows of cells through a map of terms inside a
 * transaction, and the resulting records are read back through titles and templates.
 */
#include "records/sample_records.h"
#include "tests/records/kennel.h"
#include "tests/records/menu_text.h"

namespace {

class Relatives : public CKennelTest {
protected:
    // Numbers follow the order of these calls: Max 0, Zoe 1, Ada 2, Rex 3, Bob 4, Cid 5, Dan 6.
    // Tests reach Bob as m_rex + 1 and Cid as m_rex + 2, so a dog added in between would break
    // them.
    Relatives() {
        m_max = AddDog({.name = "Max", .isMale = TRUE});
        m_zoe = AddDog({.name = "Zoe", .isMale = FALSE});
        const int ada = AddDog({.name = "Ada", .isMale = FALSE});
        m_rex = AddDog({.name = "Rex", .father = m_max, .mother = m_zoe, .born = {2003, 7, 4}});
        AddDog({.name = "Bob", .father = m_max, .mother = m_zoe, .born = {2003, 7, 4}});
        AddDog({.name = "Cid", .father = m_max, .mother = m_zoe, .born = {2004, 7, 4}});
        // Dan shares just the father, which tells half siblings from full ones.
        AddDog({.name = "Dan", .father = m_max, .mother = ada});
    }
    // Gives the description of the search, then the titles of its matches in index order. A "-" at
    // the end means that HasAssociatedRecords denies the kind, so the two answers are checked
    // against each other.
    CString Search(int dog, int kind) {
        CEntryMatchData filter;
        CRegisterIndex *index = nullptr;
        CString text;
        CRecord &record = m_dogs.GetRecord(dog);
        // FindMatch gets the position to start from and returns a negative one when nothing is
        // left. Starting at -1 makes the first call look from 0.
        if (record.GetAssociatedSearch(kind, filter, index, &text))
            for (int i = -1; (i = index->FindMatch(filter, i + 1)) >= 0;)
                text += "," + m_dogs.GetRecordTitle(index->m_entries[i]);
        return text + (record.HasAssociatedRecords(kind) ? "" : "-");
    }
    int m_max, m_zoe, m_rex;
};

TEST_F(Relatives, AreFoundByTheNamesOfParents) {
    using Dog = CAnimalRecord;
    // Dan comes first because his mother Ada sorts before Zoe; the other three share both parents
    // and follow by their own names.
    EXPECT_STREQ(Search(m_max, Dog::Descendants), "Direct descendants of Max,Dan,Bob,Cid,Rex");
    EXPECT_STREQ(Search(m_rex, Dog::Descendants), "-"); // neither father nor mother
    EXPECT_STREQ(Search(m_rex, Dog::FatherSideSiblings), "Father sibs of Rex,Dan,Bob,Cid,Rex");
    EXPECT_STREQ(Search(m_rex, Dog::MotherSideSiblings), "Mother sibs of Rex,Bob,Cid,Rex");
    EXPECT_STREQ(Search(m_rex, Dog::FullSiblings), "Full sibs of Rex,Bob,Cid,Rex");
    // Cid has the same parents but was born in 2004, so he drops out of the litter of 2003.
    EXPECT_STREQ(Search(m_rex, Dog::LitterSiblings), "Litter sibs of Rex,Bob,Rex");
    // A dog matches its own sibling search, but does not count as its own associated record, hence
    // both the match and the "-".
    EXPECT_STREQ(Search(m_rex + 2, Dog::LitterSiblings), "Litter sibs of Cid,Cid-"); // nobody but itself
    // Max has no parents, so there is nothing to search by.
    EXPECT_STREQ(Search(m_max, Dog::FullSiblings), "-");

    CRegisterIndex *source = nullptr;
    // The call sets source to the index that Rebuild then reads from, so it has to come first. The
    // littermates are Bob and Rex, numbers 4 and 3, in order of name.
    const auto litter = CreateLittermatesIndex(m_dogs, m_max, m_zoe, {2003, 7, 4}, source);
    litter->Rebuild(source);
    EXPECT_EQ(litter->m_entries.GetNumbers(), (std::vector{m_rex + 1, m_rex}));
    // A birth date without its day is not enough to tell a litter, and no index is made.
    EXPECT_FALSE(CreateLittermatesIndex(m_dogs, m_max, m_zoe, {2003, 7, 0}, source));
}

TEST_F(Relatives, MenusLeadToLinkedRecords) {
    // In a menu a single "&" marks the access key, so the expected texts show it doubled.
    const int smith = AddContact("Smith & Son");
    const int dog = AddDog({.name = "Ace", .father = m_max, .owner = smith});
    // Max gets an owner as well, so that the menu of linked records also has a filled entry two
    // links away.
    EditRecord(m_dogs, m_max, [=](CRecord &copy) { copy.SetReference(field::Owner, smith); });
    CMenuText menu;
    m_dogs.BuildRecordMenu(&m_dogs.GetRecord(dog), menu);
    // Numbers are commands, "|" is a separator and "[]" follows the title of a submenu.
    EXPECT_STREQ(menu.m_text, "35334 | Search For Associated Records[] Linked Records[] | 33210 33229 33215 | 33211 ");
    EXPECT_STREQ(menu.m_subMenus[0]->m_text, "35012 | 35014 35018 35013 35016 ");
    EXPECT_STREQ(menu.m_subMenus[1]->m_text,
                 "Breeder[] Owner (Smith && Son)[] | Father (Max)[] Father Breeder[] Father Owner (Smith && Son)[] | "
                 "Mother[] Mother Breeder[] Mother Owner[] ");
    // Positions in m_subMenus count submenus alone: in the list above, 0 is Breeder, 1 the owner
    // Smith and 2 the father Max.
    EXPECT_STREQ(menu.m_subMenus[1]->m_subMenus[1]->m_text,
                 "33230:0 | 33135:0 33132:0 | Add Associated Record[] Search For Associated Records[] ");
    EXPECT_STREQ(menu.m_subMenus[1]->m_subMenus[1]->m_subMenus[0]->m_text, "35204:0 33128:0 ");
    EXPECT_STREQ(menu.m_subMenus[1]->m_subMenus[2]->m_text, "33220:0 33230:0 | 35334 ");

    CMenuText ofDog, ofContact;
    m_dogs.GetRecord(dog).AddRelatedRecordMenusFirst(ofDog);
    EXPECT_STREQ(ofDog.m_text, "Search For Associated Records[] Linked Records[] | ");
    CRecord &owner = m_dogs.LinkedRegister(field::Owner)->GetRecord(smith);
    owner.AddKindCommands(ofContact);
    owner.AddRelatedRecordMenusFirst(ofContact);
    // A contact offers to add associated records but has no menu of linked ones; for the dog above
    // it is the other way round.
    EXPECT_STREQ(ofContact.m_text, "33132 33135 | Add Associated Record[] Search For Associated Records[] | ");
}

// Rows of texts.

class SampleRecords : public CKennelTest {
protected:
    void AddContactRow(const char *name, const char *address, const char *website) {
        // field::None ends the list, so the fourth cell is not read.
        static constexpr int kFields[] = {field::FullContactName, field::Address, field::Website, field::None};
        const char *const cells[] = {name, address, website, "ignored"};
        InTransaction([&] { AddRecordsFromTable(m_contacts, m_terms, kFields, cells); });
    }
    CTermMap m_terms;
};

TEST_F(SampleRecords, ARowAddsOrChangesARecord) {
    // Terms may contain terms: "~smith~" becomes "Mr^John^~surname~" and then "Mr^John^Smith",
    // where "^" separates the parts of the name.
    m_terms.SetAt("smith", "Mr^John^~surname~");
    m_terms.SetAt("surname", "Smith");
    AddContactRow("~smith~", "1 High St, Hill\\, North (left, up)", "www.foo.uk/~smith");
    // The name matches the first contact in spite of its case, so that record is changed and the
    // count stays at one.
    AddContactRow("mr^john^smith", "", "www.bar.uk");
    ASSERT_EQ(m_contacts.GetRecordCount(), 1);
    const CRecord &contact = m_contacts.GetRecord(0);
    EXPECT_STREQ(contact.GetTitle(), "mr john smith");
    EXPECT_STREQ(contact.GetText(field::Website), "www.bar.uk");
    AddContactRow("Jones^^", "1 High St, Hill\\, North (left, up)", "www.foo.uk/~smith");
    // A comma with a space starts a new line of the address, unless a backslash stands before it
    // or it lies within parentheses.
    EXPECT_STREQ(m_contacts.GetRecord(1).GetText(field::Address), "1 High St\r\nHill, North (left, up)");
    // A lone "~" without a partner begins no term and stays as it is.
    EXPECT_STREQ(m_contacts.GetRecord(1).GetText(field::Website), "www.foo.uk/~smith");
}

TEST_F(SampleRecords, TheHerd) {
    // Gives each person a term such as "Vet1Name" with the value "Ms^^Vet1": a title, an empty
    // middle part and a surname.
    for (const char *person : {"DomesticBreeder1", "DomesticBreeder2", "DomesticBreeder3", "DomesticBreeder4",
                               "DomesticBreeder5", "ForeignBreeder1", "ForeignBreeder2", "Vet1", "Vet2", "StudOwner1"})
        m_terms.SetAt(CString(person) + "Name", CString("Ms^^") + person);
    InTransaction([&] {
        m_contacts.GetPrototype().AddSampleRecords(m_terms);
        m_dogs.GetPrototype().AddSampleRecords(m_terms);
    });
    // Still ten after the dogs' rows, so these have brought in no further contacts.
    EXPECT_EQ(m_contacts.GetRecordCount(), 10);
    ASSERT_EQ(m_dogs.GetRecordCount(), 30);
    const auto inbreeding = [&](int row) { // of ten generations
        // No terms were set for the animals, so they go by names such as "animal8name". A wrong
        // name would add a new dog here instead of failing.
        const int dog = FindOrAddAnimalByName(m_dogs, CString("animal") + CString(std::to_string(row)) + "name");
        // The first number picks the figure, where 0 is the percentage and the others are whole
        // numbers; the second is the depth in generations.
        return m_dogs.ExpandRecordTemplate(
            dog, "<InbreedingCoefficient,0,10>: <InbreedingCoefficient,1,10>, <InbreedingCoefficient,2,10>, "
                 "<InbreedingCoefficient,4,10>, <InbreedingCoefficient,5,10>, <InbreedingCoefficient,6,10>, "
                 "<InbreedingCoefficient,7,10>");
    };
    EXPECT_STREQ(inbreeding(8), "1.6%: 5, 4, 50, 29, 3, 21");
    EXPECT_STREQ(inbreeding(11), "17.2%: 4, 4, 30, 19, 9, 11");
    EXPECT_STREQ(inbreeding(17), "18.8%: 4, 3, 18, 11, 6, 7");
    const CRecord &first = m_dogs.GetRecord(0);
    EXPECT_STREQ(first.GetTitle(), "animal1title animal1name");
    EXPECT_STREQ(m_dogs.ExpandRecordTemplate(0, "<Sex> <BreederFullName> <FatherName> <MotherName>"),
                 "Female Ms DomesticBreeder1 animal2name animal30name");
}

} // namespace
