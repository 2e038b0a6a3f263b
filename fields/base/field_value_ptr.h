#pragma once

#include "fields/base/field_register.h"
#include "fields/base/field_value.h"

// One field of one record, to be read at once: the value is borrowed from a record in memory, which may be trimmed, or
// was unpacked for this holder.
class CFieldValuePtr {
public:
    const CFieldValue *Load(CFieldRegister &reg, int recordNo, int fieldId, ValueVersion version = CurrentValue) {
        reg.LoadFieldValue(*this, recordNo, fieldId, version);
        return m_value;
    }
    void Own(std::unique_ptr<CFieldValue> value) {
        m_owned = std::move(value);
        m_value = m_owned.get();
    }
    void Borrow(const CFieldValue *value) { m_value = value; }
    // For whoever fills the holder: the value that it owned last, when that was one of this field, to be filled anew.
    CFieldValue *Reuse(int fieldId) {
        const bool fits = m_owned && m_owned->m_fieldId == fieldId;
        m_value = fits ? m_owned.get() : nullptr;
        return fits ? m_owned.get() : nullptr;
    }
    void Release() { Borrow(nullptr); }

    const CFieldValue *Get() const { return m_value; }
    const CFieldValue *operator->() const { return m_value; }
    const CFieldValue &operator*() const { return *m_value; }
    explicit operator bool() const { return m_value; }
    bool HasValue() const { return m_value && m_value->HasValue(); }

    void GetText(CString &out, const char *defaultText = nullptr) const {
        out = HasValue() ? m_value->GetText() : CString(defaultText);
    }
    int GetInt(int defaultNumber) const { return HasValue() ? m_value->GetNumber() : defaultNumber; }

private:
    const CFieldValue *m_value = nullptr;
    std::unique_ptr<CFieldValue> m_owned;
};
