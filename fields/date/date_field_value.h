#pragma once

#include "fields/base/field_value.h"
#include "fields/plain/date.h"

// The format text of an imported date is "A:" and a format of dates; any other text stands for the preference.
CString ParseDateImportFormat(std::string_view text);
CString MakeDateImportFormat(const CString &format);
BOOL MayDateBePartial(const CFieldRegister &reg, int fieldId);

// A date, perhaps known only to the month or the year.
class CDateFieldValue : public CFieldValue {
public:
    explicit CDateFieldValue(int fieldId = 0) : CFieldValue(fieldId) {}
    CDateFieldValue(int fieldId, const CDate &date) : CFieldValue(fieldId) { SetDate(date); }
    FieldClass GetClass() const override { return FieldClass::Date; }
    CDateFieldValue *Clone() const override { return new CDateFieldValue(*this); }
    void Assign(const CFieldValue &other) override { *this = checked_cast<const CDateFieldValue &>(other); }
    void SetDate(const CDate &date) {
        m_value = date;
        m_noValue = date.IsEmpty();
    }
    int CompareTo(const CDate &date) const; // as far as both are known

    std::unique_ptr<CFieldCompareData> CreateCompareData(int fieldId, CFieldRegister &reg, BOOL dynamic) const override;
    std::unique_ptr<CFieldMatchData> CreateMatchData(int fieldId, CFieldRegister &reg, BOOL dynamic) const override;
    std::unique_ptr<CFieldReplace> CreateReplace(int fieldId) const override;

    void FormatText(CString &out, CFieldRegister &reg) const override;
    void GetDefaultText(CString &out, CFieldRegister &reg) const override;
    // "fmt=years", "rel=31/12/2004" and "relfmt=dd/mm/yyyy" tell the age at the end of 2004.
    void FormatWithOptions(CString &out, CFieldRegister &reg, const CStringArray &options, int flags) const override;
    void GetCanonicalText(CString &out) const override;

    void GetDefaultImportFormat(CString &out, CFieldRegister &reg) const override;
    void DescribeImportFormat(CString &out, const char *format, CFieldRegister &reg) const override;
    int ParseText(CFieldRegister &reg, const char *text, const char *format, CFieldValueArray &out) const override;
    void GetXmlType(CString &out, CString &attributes) const override;
    void GetXmlValue(CString &out, CString &attributes) const override;

    CDate m_value;

protected:
    BOOL HasSameContent(const CFieldValue &other) const override;
    int CompareContent(const CFieldValue &other, const CFieldCompareData &order) const override;
    BOOL MatchesContent(const CFieldMatchData &condition) const override;
};

// As a template prints it: "fmt=" is another format, "rel=" and "relfmt=" the day on which ages are told.
CString FormatOutputDate(const CDate &date, const CStringArray &options);
