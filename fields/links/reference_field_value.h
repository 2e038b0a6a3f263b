#pragma once

#include "fields/base/field_value.h"

// A link to a record, of this register or of another (CFieldRegister::LinkedRegister).
//
// Links are sorted and searched through a field of the linked record, or dynamically: by the link itself, without
// reading that record.
class CReferenceFieldValue : public CFieldValue {
public:
    static constexpr int kNoRecord = 0x100000; // where no flag tells that there is none

    explicit CReferenceFieldValue(int fieldId = 0) : CFieldValue(fieldId) {}
    CReferenceFieldValue(int fieldId, int recordNo) : CFieldValue(fieldId) { SetRecordNo(recordNo); }
    FieldClass GetClass() const override { return FieldClass::Reference; }
    CReferenceFieldValue *Clone() const override { return new CReferenceFieldValue(*this); }
    void Assign(const CFieldValue &other) override { *this = checked_cast<const CReferenceFieldValue &>(other); }
    int GetNumber() const override { return m_recordNo; }
    void SetRecordNo(int recordNo) {
        m_recordNo = recordNo;
        m_noValue = FALSE;
    }

    int Compare(const CFieldValue &other, CFieldRegister &reg, const CFieldCompareData &order,
                ValueVersion version) const override;
    int CompareToKey(const CFieldValue &key, CFieldRegister &reg, const CFieldCompareData &order,
                     ValueVersion version) const override;
    BOOL Matches(CFieldRegister &reg, const CFieldMatchData &condition, ValueVersion version) const override;
    std::unique_ptr<CFieldCompareData> CreateCompareData(int fieldId, CFieldRegister &reg, BOOL dynamic) const override;
    std::unique_ptr<CFieldMatchData> CreateMatchData(int fieldId, CFieldRegister &reg, BOOL dynamic) const override;
    std::unique_ptr<CFieldReplace> CreateReplace(int fieldId) const override;

    // The title of the linked record; for finding by typing, its text in the field that the list is sorted by.
    void FormatText(CString &out, CFieldRegister &reg) const override;
    void FormatSortText(CString &out, CFieldRegister &reg, const CFieldCompareData *order) const override;
    void FormatWithOptions(CString &out, CFieldRegister &reg, const CStringArray &options, int flags) const override;

    int m_recordNo = 0;

protected:
    BOOL HasSameContent(const CFieldValue &other) const override;
    int CompareContent(const CFieldValue &other, const CFieldCompareData &order) const override; // by the link
    BOOL MatchesContent(const CFieldMatchData &condition) const override;                        // the link
};
