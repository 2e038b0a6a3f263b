#pragma once

class CRegisterIndex;
class CString;

// The first position of an index whose first sort field begins with a text, whatever its case; -1 for none.
int FindByBeginning(const CRegisterIndex &index, const CString &typed);
