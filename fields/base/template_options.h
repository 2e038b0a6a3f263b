#pragma once

#include "platform/data/base/collections.h"

// The options of a field in a text template are like "fmt=years". What stands behind the name, of several the last;
// without one, the value stays.
inline void ReadTemplateOption(const CStringArray &options, const CString &name, CString &value) {
    for (int i = 0; i < options.GetSize(); ++i)
        if (options[i].Left(name.GetLength()).CompareNoCase(name) == 0)
            value = options[i].Mid(name.GetLength());
}
