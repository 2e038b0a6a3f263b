#pragma once

class CRegisterIndex;
class CString;

// The first position of an index whose first sort field begins with a text, whatever its case; -1 for none. "smith, jo"
// finds by the first two when nobody's first begins so.
int FindByBeginning(const CRegisterIndex &index, const CString &typed);

// "smith, jo" is a whole surname and the beginning of the forenames, which may be empty. False without a comma.
bool SplitTypedName(const CString &typed, CString &surname, CString &forenames);
