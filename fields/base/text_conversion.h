#pragma once

#include "platform/data/base/string.h"

// What the "cnv=" option of a field in a text template does to the text: "case[;join]", a case mode from 0 to 5 and a
// three-state letter.
class CFieldTextConversion {
public:
    BOOL Parse(const CString &text); // FALSE when it is no such option; an empty one does nothing
    void Apply(CString &text) const;

    int m_caseMode = 0;
    int m_joinLines = 0;
};
