#pragma once

#include "platform/data/base/string.h"

#include <vector>

// What a new pedigree may have above and below its chart: "Logo+Details+Signature".
struct CHeaderLayout {
    CString name, formText;
    bool isListed;       // templates may be made of it
    bool isInEveryStyle; // and are, in each style
};
std::vector<CHeaderLayout> MakeHeaderLayouts(); // the default first
