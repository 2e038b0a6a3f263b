/*
 * Holds one optional amount for a field and offers it to the general field code through the
 * overrides of CFieldValue. The amount has its own mark for being empty, and the base class has
 * another, so both must change together. Comparison, matching and replacement are handed to
 * objects that the Create methods make for a field.
 */
#pragma once

#include "fields/base/field_value.h"
#include "fields/plain/money.h"

// An amount of money. The preferences have patterns for typing, lists, print, export and import.
class CCurrencyFieldValue : public CFieldValue {
public:
    explicit CCurrencyFieldValue(int fieldId = 0) : CFieldValue(fieldId) {}
    // Goes through SetCurrency, not an initialiser, so that m_noValue is set from the currency
    // too.
    CCurrencyFieldValue(int fieldId, const CCurrency &currency) : CFieldValue(fieldId) { SetCurrency(currency); }
    FieldClass GetClass() const override { return FieldClass::Currency; }
    CCurrencyFieldValue *Clone() const override { return new CCurrencyFieldValue(*this); }
    void Assign(const CFieldValue &other) override { *this = checked_cast<const CCurrencyFieldValue &>(other); }
    // Keeps the base class's m_noValue the opposite of m_hasValue.
    void SetCurrency(const CCurrency &currency) {
        m_value = currency;
        m_noValue = !currency.m_hasValue;
    }
    // Compares the amounts alone; whether either side has a value plays no part.
    int CompareTo(const CCurrency &currency) const { return m_value.m_amount.Compare(currency.m_amount); }

    std::unique_ptr<CFieldCompareData> CreateCompareData(int fieldId, CFieldRegister &reg, BOOL dynamic) const override;
    std::unique_ptr<CFieldMatchData> CreateMatchData(int fieldId, CFieldRegister &reg, BOOL dynamic) const override;
    std::unique_ptr<CFieldReplace> CreateReplace(int fieldId) const override;

    void FormatText(CString &out, CFieldRegister &reg) const override;
    void GetDefaultText(CString &out, CFieldRegister &reg) const override;
    // "posfmt=X.y" and "negfmt=(X.Y)" take the place of the patterns for print.
    void FormatWithOptions(CString &out, CFieldRegister &reg, const CStringArray &options, int flags) const override;
    void GetCanonicalText(CString &out) const override; // "-1,234.50"
    int ParseText(CFieldRegister &reg, const char *text, const char *format, CFieldValueArray &out) const override;
    void GetXmlType(CString &out, CString &attributes) const override;
    void GetXmlValue(CString &out, CString &attributes) const override;

    // Code that writes here directly must set m_noValue as well, or call SetCurrency.
    CCurrency m_value;

protected:
    BOOL HasSameContent(const CFieldValue &other) const override;
    int CompareContent(const CFieldValue &other, const CFieldCompareData &order) const override;
    BOOL MatchesContent(const CFieldMatchData &condition) const override;
};
