/*
 * Holds one whole number for a field, with the limits of its range doubling as the mark for no
 * value. Numbers enter through SetNumber, which sets the base class's flag. Comparison with other
 * values goes through GetNumber, and the canonical digits serve as default text and XML value too.
 */
#pragma once

#include "fields/base/field_value.h"

// A whole number of at most nine digits.
class CIntFieldValue : public CFieldValue {
public:
    explicit CIntFieldValue(int fieldId = 0) : CFieldValue(fieldId) {}
    CIntFieldValue(int fieldId, int number) : CFieldValue(fieldId) { SetNumber(number); }
    FieldClass GetClass() const override { return FieldClass::Int; }
    CIntFieldValue *Clone() const override { return new CIntFieldValue(*this); }
    void Assign(const CFieldValue &other) override { *this = checked_cast<const CIntFieldValue &>(other); }
    int GetNumber() const override { return m_value; }
    void SetNumber(int number) { // one that is too large is no value
        m_value = number;
        // Both limits are themselves excluded, so kNoNumber and its negative mean no value. The
        // number is kept in m_value even then.
        m_noValue = number <= -kNoNumber || number >= kNoNumber;
    }
    // Compares instead of subtracting, so no difference can overflow; the second test yields 1 or
    // 0.
    int CompareTo(int number) const { return m_value < number ? -1 : m_value > number; }

    std::unique_ptr<CFieldCompareData> CreateCompareData(int fieldId, CFieldRegister &reg, BOOL dynamic) const override;
    std::unique_ptr<CFieldMatchData> CreateMatchData(int fieldId, CFieldRegister &reg, BOOL dynamic) const override;
    std::unique_ptr<CFieldReplace> CreateReplace(int fieldId) const override;

    void FormatText(CString &out, CFieldRegister &reg) const override;
    void GetDefaultText(CString &out, CFieldRegister &) const override { GetCanonicalText(out); }
    void FormatWithOptions(CString &out, CFieldRegister &reg, const CStringArray &options, int flags) const override;
    void GetCanonicalText(CString &out) const override;
    int ParseText(CFieldRegister &reg, const char *text, const char *format, CFieldValueArray &out) const override;
    void GetXmlType(CString &out, CString &attributes) const override;
    void GetXmlValue(CString &out, CString &) const override { GetCanonicalText(out); }

    // Writing here directly leaves m_noValue as it was; SetNumber changes both.
    int m_value = 0;

protected:
    BOOL HasSameContent(const CFieldValue &other) const override { return other.GetNumber() == m_value; }
    int CompareContent(const CFieldValue &other, const CFieldCompareData &order) const override;
    BOOL MatchesContent(const CFieldMatchData &condition) const override;
};
