#pragma once

#include "fields/base/field_value.h"

#include <memory>
#include <set>
#include <vector>

class CRegister;

struct CImportValue {
    std::unique_ptr<CFieldValue> value;
    int link = 0; // a link field: the value describes the record that it leads to, such as the father's name
};

// One record of a source, as values in the order in which they were read.
class CImportRecord {
public:
    // In place of an earlier value of that field and link.
    void AddValue(CRegister &reg, std::unique_ptr<CFieldValue> value, int link);
    const CFieldValue *FindValue(int fieldId, int link) const;
    CString GetText(int fieldId, int link) const; // empty when it is not given
    bool HasGivenValue() const;
    CRegister &GetRegisterOf(int link) const; // of the record itself, or of a linked one
    CString GetName(int link) const;          // all parts of it, as people write them
    void Clear();

    CRegister *m_register = nullptr; // null without values
    std::vector<CImportValue> m_values;
    std::set<int> m_wholeNames; // links to people whose names came in one piece; 0 for the record itself
};
