#pragma once

#include "fields/base/field_compare_data.h"

// Sorts by a text, without regard to case and accents; empty texts come after the others.
//
//     BYTE 84, BYTE 0, DWORD options
class CTextFieldCompareData : public CFieldCompareData {
public:
    explicit CTextFieldCompareData(int fieldId = 0, int options = 0) : CFieldCompareData(fieldId), m_options(options) {}
    FieldClass GetClass() const override { return FieldClass::Text; }
    CTextFieldCompareData *Clone() const override { return new CTextFieldCompareData(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    void Serialize(CArchive &archive) override;
    BOOL HasSameOptions(const CFieldCompareData &other) const override;

    int CompareTexts(const CString &first, const CString &second) const; // ascending

    std::unique_ptr<CKeyCache> AllocKeyCache(int recordCount) const override;
    void FillKeyCache(CKeyCache &cache, int recordNo, const CFieldValue &value) const override;
    void FinishKeyCache(CKeyCache &cache, CFieldRegister &reg, ValueVersion version) const override;

    int m_options; // kSecondLengthOnly, to look a beginning or an end up, and kFromEnd
};
