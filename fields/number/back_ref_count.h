#pragma once

#include "fields/base/field_value.h"

// How many records link to this one, counted by the engine: offspring, dogs owned, dogs bred. Only to be shown.
class CBackRefCountFieldValue : public CFieldValue {
public:
    explicit CBackRefCountFieldValue(int fieldId = 0) : CFieldValue(fieldId) {}
    CBackRefCountFieldValue(int fieldId, int count) : CFieldValue(fieldId), m_count(count) { m_noValue = FALSE; }
    FieldClass GetClass() const override { return FieldClass::None; }
    CBackRefCountFieldValue *Clone() const override { return new CBackRefCountFieldValue(*this); }
    void Assign(const CFieldValue &other) override { *this = checked_cast<const CBackRefCountFieldValue &>(other); }
    int GetNumber() const override { return m_count; }
    void FormatText(CString &out, CFieldRegister &reg) const override; // empty for none

    int m_count = 0;
};
