/*
 * Checks the text table that the tags OwnedBy and BredBy in a contact's template expand to, and
 * the default texts of contacts and dogs. The fixture links three dogs to Smith as owner, one of
 * them also as breeder, and adds a sire without an owner, who stays out of the list. The tests
 * expand a tag for a contact and compare either the table itself or the beginnings of its rows.
 */
#include "records/animals_list.h"

#include "core/texts/texts.h"
#include "tests/records/kennel.h"

namespace {

class AnimalsList : public CKennelTest {
protected:
    AnimalsList() {
        const int sire = AddDog({.name = "Zeus", .isMale = TRUE, .title = "Ch"});
        AddDog({.name = "Rex", .father = sire, .isMale = TRUE, .owner = m_smith, .breed = "Pug", .born = {2001, 3, 4}});
        AddDog({.name = "{b+}Bella", .breeder = m_smith, .owner = m_smith, .breed = "Whippet", .born = {2001, 0, 0}});
        AddDog({.name = "Tom", .owner = m_smith, .breed = "Boxer", .born = {2003, 1, 1}});
    }
    CString List(const char *tag) { return m_contacts.ExpandRecordTemplate(m_smith, tag); }
    // The first three letters of each dog's line.
    CString Beginnings(const char *tag) {
        CStringArray lines;
        SplitLines(List(tag), lines);
        CString beginnings;
        // Skips the count, the empty line and the column headings.
        for (int i = 3; i < lines.GetSize(); ++i)
            AppendWithComma(beginnings, lines[i].Left(3));
        return beginnings;
    }

    // Initialised before the constructor's body runs, which needs it as owner and breeder.
    const int m_smith = AddContact("Smith");
};

TEST_F(AnimalsList, IsATableOfStraightColumnsWithoutMarkup) {
    // The sort field becomes the first column, whatever case the tag is written in. The 122
    // characters are 16 for the count, two lines of 52, and two spaces that begin the row of a dog
    // without a father.
    EXPECT_EQ(List("<ownedby,FATHER>").Left(122), "3 dogs found\r\n\r\n"
                                                  "Father   Name   Sex  DOB         Breed    Mother  \r\n"
                                                  "Ch Zeus  Rex    M    04/03/2001  Pug              \r\n"
                                                  "  ");
    EXPECT_EQ(List("<BredBy>").Left(11), "1 dog found");
    EXPECT_EQ(m_contacts.ExpandRecordTemplate(AddContact("Lee"), "<BredBy>"),
              "0 dogs found\r\n\r\nName  Sex  DOB  Breed  Father  Mother  \r\n");
}

TEST_F(AnimalsList, IsSortedAsTheTagSays) {
    // The brace in Bella's name sorts after the letters, so she comes last although her row does
    // not show it.
    EXPECT_EQ(Beginnings("<OwnedBy,Name>"), "Rex, Tom, Bel"); // by byte, markup and all
    // A field that does not exist gives the order by name.
    EXPECT_EQ(Beginnings("<OwnedBy,Shoe>"), "Rex, Tom, Bel");
    // Newest first: Tom of 2003, Bella with only the year 2001, then Rex of March 2001.
    EXPECT_EQ(Beginnings("<OwnedBy,DateOfBirth>"), "01/, 200, 04/");
    EXPECT_EQ(Beginnings("<OwnedBy,Breed>"), "Box, Pug, Whi");
    EXPECT_EQ(Beginnings("<OwnedBy,~Breed~>"), "Box, Pug, Whi");
}

TEST_F(AnimalsList, EachStyleHasItsText) {
    const CRecord &contact = m_contacts.GetPrototype();
    EXPECT_EQ(contact.GetDefaultText3(3),
              "Dogs Bred By <FullName>, sorted by date of birth\r\n\r\n{fDocument Table}<BredBy,DateOfBirth>");
    EXPECT_EQ(contact.GetDefaultText3(8).Right(15), "<OwnedBy,Breed>");
    // Numbers outside the range fall back to text 1.
    for (int unknown : {-1, 10})
        EXPECT_EQ(contact.GetDefaultText3(unknown), contact.GetDefaultText3(1));
}

TEST_F(AnimalsList, ADogHasFivePagesOfDetails) {
    const CRecord &dog = m_dogs.GetPrototype();
    // The sixth entry is one page too many and gives an empty text.
    const char *const beginnings[] = {"{T34}", "{T35}", "{T36}", "{T17}", "{T36}", ""};
    for (int page = 0; page < 6; ++page)
        EXPECT_EQ(dog.GetDefaultDetailsText(FALSE, page).Left(5), beginnings[page]);
    EXPECT_EQ(dog.GetDefaultDetailsText(FALSE, 3), "{T17}[e,{b+}[mName]:{b-}{t}{L17}%{L0},[m<Name>]]\r\n\r\n"
                                                   "[e,{b+}[mNotes]:{b-}{t}%,[m[e,\r\n%\r\n\r\n,[m<Notes>]]]]\r\n");
    EXPECT_EQ(dog.GetDefaultDetailsText(TRUE, 0), "");
}

} // namespace
