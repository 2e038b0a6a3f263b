#pragma once

#include "fields/base/field_value.h"

#include <memory>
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
    bool HasGivenValue() const;
    CRegister &GetRegisterOf(int link) const; // of the record itself, or of a linked one
    CString GetName(int link) const;          // all parts of it, as people write them
    void Clear();

    CRegister *m_register = nullptr; // null without values
    std::vector<CImportValue> m_values;
};
