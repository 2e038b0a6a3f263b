#pragma once

#include "fields/base/field_value_ptr.h"

#include <optional>

class CRegister;

// A code that names a field, of the record itself or along its links ("FatherName"), looked up once for many records.
class CFieldPath {
public:
    static std::optional<CFieldPath> Find(CRegister &reg, CString code); // none for computed texts and unknown codes

    const CFieldValue *Load(int recordNo); // null where a link or the field is empty; valid until the next call
    CRegister &GetLastRegister() const { return *m_steps.back().reg; }

private:
    struct CStep {
        CRegister *reg;
        int fieldId;
        CFieldValuePtr value = {};
    };
    std::vector<CStep> m_steps; // the links, then the field
};
