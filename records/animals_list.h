#pragma once

#include "db/schema/field_declaration.h"
#include "fields/plain/date.h"

#include <vector>

class CRegister;

// The dogs that a contact owns or has bred, as a table in a form: <OwnedBy,Name>, <BredBy,DateOfBirth>.
struct CAnimalsListRequest {
    enum Mode { OwnedBy, BredBy, kModes };
    enum Sort { ByName, ByDateOfBirth, ByFather, ByMother, ByBreed, kSorts };

    // As the style of a form. A number that is none stands for the default request.
    static CAnimalsListRequest FromStyle(int style);
    int GetStyle() const { return mode + int(kModes) * sort; }
    CString GetStyleName() const; // "Owned By - By ~Father~"
    LinkRole GetRole() const { return mode == OwnedBy ? kOwnerRole : kBreederRole; }

    Mode mode = BredBy;
    Sort sort = ByName;
};

// The text of a form that shows such a list: a heading and the tag.
CString BuildAnimalsListText(const CString &contactNameTemplate, int style);
BOOL ParseAnimalsListRequest(CAnimalsListRequest &request, const CString &tagName, const CStringArray &arguments);
// "2 dogs found" and the table, for a font of fixed pitch. Lines end with a line feed.
CString BuildAnimalsFoundText(const CAnimalsListRequest &request, CRegister &contacts, int contactNo);

struct CAnimalListRow {
    CAnimalListRow(CRegister &animals, int recordNo);

    CString name, fatherName, motherName; // to sort by
    CDate dateOfBirth;
    CString titledName, sexLetter, dateText, breed, fatherTitledName, motherTitledName;
};
void SortAnimalRows(std::vector<CAnimalListRow> &rows, CAnimalsListRequest::Sort sort);
