#pragma once

#include "fields/base/field_value.h"

// One of two states, such as Female and Male. The schema has the words for FALSE, TRUE and perhaps "not set".
class CBooleanFieldValue : public CFieldValue {
public:
    explicit CBooleanFieldValue(int fieldId = 0) : CFieldValue(fieldId) {}
    CBooleanFieldValue(int fieldId, BOOL flag) : CFieldValue(fieldId) { SetFlag(flag); }
    FieldClass GetClass() const override { return FieldClass::Boolean; }
    CBooleanFieldValue *Clone() const override { return new CBooleanFieldValue(*this); }
    void Assign(const CFieldValue &other) override { *this = checked_cast<const CBooleanFieldValue &>(other); }
    void SetFlag(BOOL flag) {
        m_value = flag != FALSE;
        m_noValue = FALSE;
    }
    bool IsTrue() const { return HasValue() && m_value; }
    static CString GetChoiceText(const CFieldRegister &reg, int fieldId, bool flag);

    std::unique_ptr<CFieldCompareData> CreateCompareData(int fieldId, CFieldRegister &reg, BOOL dynamic) const override;
    std::unique_ptr<CFieldMatchData> CreateMatchData(int fieldId, CFieldRegister &reg, BOOL dynamic) const override;
    std::unique_ptr<CFieldReplace> CreateReplace(int fieldId) const override;

    void FormatText(CString &out, CFieldRegister &reg) const override;
    void GetDefaultText(CString &out, CFieldRegister &reg) const override;
    // The options are other words for the two states.
    void FormatWithOptions(CString &out, CFieldRegister &reg, const CStringArray &options, int flags) const override;
    void GetCanonicalText(CString &out) const override; // "t", "f"

    // "No,N:Yes,Y": the words that mean FALSE, those that mean TRUE, and perhaps those that mean "not set".
    void GetDefaultImportFormat(CString &out, CFieldRegister &reg) const override;
    void DescribeImportFormat(CString &out, const char *format, CFieldRegister &reg) const override;
    int ParseText(CFieldRegister &reg, const char *text, const char *format, CFieldValueArray &out) const override;
    void GetXmlType(CString &out, CString &attributes) const override;
    void GetXmlValue(CString &out, CString &attributes) const override;

    BOOL m_value = FALSE;

protected:
    BOOL HasSameContent(const CFieldValue &other) const override;
    int CompareContent(const CFieldValue &other, const CFieldCompareData &order) const override; // FALSE comes first
    BOOL MatchesContent(const CFieldMatchData &condition) const override;
};
