#pragma once

#include "platform/data/base/string.h"

#include <vector>

class CRegisterIndex;

// The first position of an index whose first sort field begins with a text, whatever its case; -1 for none. When
// nobody's does, "smith, jo" goes by the first two.
int FindByBeginning(const CRegisterIndex &index, const CString &typed);

// "smith, jo" is a whole surname and the beginning of the forenames: a part for each sort field, none without a comma.
struct CTypedPart {
    CString text;
    bool isWhole;
};
std::vector<CTypedPart> SplitTypedName(const CString &typed);
