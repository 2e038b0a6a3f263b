#pragma once

#include "fields/base/field_value.h"

class CFlexBuffer;

// How an imported text becomes the text of a field: "case,split,lookup file".
struct CTextImportOptions {
    int caseMode = 0;
    CString split;      // stands for a line end; multi-line fields only
    CString lookupFile; // translates the text; other fields only
};

// The text of a plain, multi-line, telephone, e-mail, web site or path field. Lines end with CR LF.
class CTextFieldValue : public CFieldValue {
public:
    explicit CTextFieldValue(int fieldId = 0) : CFieldValue(fieldId) {}
    CTextFieldValue(int fieldId, CString text) : CFieldValue(fieldId) { SetText(std::move(text)); }
    FieldClass GetClass() const override { return FieldClass::Text; }
    CTextFieldValue *Clone() const override { return new CTextFieldValue(*this); }
    void Assign(const CFieldValue &other) override { *this = checked_cast<const CTextFieldValue &>(other); }
    void SetText(CString text) {
        m_text = std::move(text);
        m_noValue = FALSE;
    }
    void SetTextOrNull(CString text) { // an empty one is no value
        m_text = std::move(text);
        m_noValue = m_text.IsEmpty();
    }

    std::unique_ptr<CFieldCompareData> CreateCompareData(int fieldId, CFieldRegister &reg, BOOL dynamic) const override;
    std::unique_ptr<CFieldMatchData> CreateMatchData(int fieldId, CFieldRegister &reg, BOOL dynamic) const override;
    std::unique_ptr<CFieldReplace> CreateReplace(int fieldId) const override;

    void FormatText(CString &out, CFieldRegister &reg) const override;     // in one line
    void GetDefaultText(CString &out, CFieldRegister &reg) const override; // the first line
    void FormatWithOptions(CString &out, CFieldRegister &reg, const CStringArray &options, int flags) const override;
    void GetCanonicalText(CString &out) const override { out = m_text; }
    const CString &GetText() const override { return m_text; }

    void GetDefaultImportFormat(CString &out, CFieldRegister &reg) const override;
    void DescribeImportFormat(CString &out, const char *format, CFieldRegister &reg) const override;
    int ParseText(CFieldRegister &reg, const char *text, const char *format, CFieldValueArray &out) const override;
    void GetXmlType(CString &out, CString &attributes) const override;
    void GetXmlValue(CString &out, CString &attributes) const override;

    static CTextImportOptions ParseImportOptions(std::string_view text);
    static CString BuildImportOptions(const CTextImportOptions &options);
    static BOOL IsMultilineField(const CFieldRegister &reg, int fieldId);

    // The form in packed records; text_codec.cpp draws it. Reading returns the bytes used, 0 when they are cut short.
    void Pack(CFieldRegister &reg, CFlexBuffer &packed) const;
    int Unpack(CFieldRegister &reg, const BYTE *packed, int available);
    static int Skip(CFieldRegister &reg, const BYTE *packed, int available, int fieldId);

    CString m_text;

protected:
    BOOL HasSameContent(const CFieldValue &other) const override;
    int CompareContent(const CFieldValue &other, const CFieldCompareData &order) const override;
    BOOL MatchesContent(const CFieldMatchData &condition) const override;
};

inline std::unique_ptr<CTextFieldValue> MakeTextValue(int fieldId, CString text) {
    auto value = std::make_unique<CTextFieldValue>(fieldId);
    value->SetTextOrNull(std::move(text));
    return value;
}
