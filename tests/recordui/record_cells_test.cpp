/*
 * Checks that square brackets within a dog's name are not taken for a function of the column
 * template.
 */
#include "recordui/record_cells.h"
#include "tests/records/kennel.h"

namespace {

class CRecordCells : public CKennelTest {};

TEST_F(CRecordCells, BracketsInNamesAreNoFunctions) {
    const int rex = AddDog({.name = "Rex [cua]", .title = "Ch"});
    EXPECT_STREQ(GetCellText({"Name", "[cu<Name>], <Title>"}, m_dogs, rex), "REX [CUA], Ch");
}

} // namespace
