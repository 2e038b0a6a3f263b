/*
 * Checks the cell texts of columns made from one field and of columns made from a template with
 * field names in angle brackets.
 */
#include "recordui/list/record_cells.h"
#include "tests/records/kennel.h"

namespace {

class CRecordCells : public CKennelTest {};

TEST_F(CRecordCells, BracketsInNamesAreNoFunctions) {
    const int rex = AddDog({.name = "Rex [cua]", .title = "Ch"});
    // The name is put in whole and its own brackets are kept as text. The capitals end with the
    // template's bracket, so the title stays "Ch".
    EXPECT_STREQ(GetCellText({"Name", "[cu<Name>], <Title>"}, m_dogs, rex), "REX [CUA], Ch");
}

TEST_F(CRecordCells, ShowWhatTheRecordHas) {
    const int smith = AddContact("Smith");
    const int max = AddDog({.name = "Max", .isMale = TRUE, .title = "Ch"});
    const int rex = AddDog({.name = "Rex", .father = max, .isMale = TRUE, .owner = smith, .born = {2003, 4, 5}});
    // Max has no father, so the template leaves "Max, " with its comma. The Father column shows
    // the title too, "Ch Max", where <FatherName> gives "Max".
    const struct {
        CCustomColumn column;
        const char *ofRex, *ofMax;
    } cases[] = {
        {CCustomColumn(field::Name), "Rex", "Max"},  {CCustomColumn(field::DateOfBirth), "05/04/2003", ""},
        {CCustomColumn(field::Sex), "Male", "Male"}, {CCustomColumn(field::Father), "Ch Max", ""},
        {CCustomColumn(field::Owner), "Smith", ""},  {{"Dog", "<Name>, <FatherName>"}, "Rex, Max", "Max, "},
    };
    for (const auto &[column, ofRex, ofMax] : cases) {
        EXPECT_STREQ(GetCellText(column, m_dogs, rex), ofRex);
        EXPECT_STREQ(GetCellText(column, m_dogs, max), ofMax);
    }
}

} // namespace
