#pragma once

#include "fields/text/text_field_value.h"

#include <span>

// A text that stands for several fields, such as a person's full name. No record stores it: it is taken apart when it
// is imported, and can be neither searched nor replaced.
class CCompositeFieldValue : public CTextFieldValue {
public:
    // Given by the kind of record, which knows the fields.
    struct CParts {
        std::span<const int> fieldIds;
        bool (*split)(const CString &text, CFieldValueArray &out); // false for a text that it doesn't know
    };

    CCompositeFieldValue(int fieldId, const CParts &parts) : CTextFieldValue(fieldId), m_parts(&parts) {}

    CCompositeFieldValue *Clone() const override { return new CCompositeFieldValue(*this); }

    std::unique_ptr<CFieldMatchData> CreateMatchData(int fieldId, CFieldRegister &reg, BOOL dynamic) const override;
    std::unique_ptr<CFieldReplace> CreateReplace(int fieldId) const override;

    void GetFieldIds(CFieldIdArray &out) const override;
    int ParseText(CFieldRegister &reg, const char *text, const char *format, CFieldValueArray &out) const override;

private:
    const CParts *m_parts;
};
