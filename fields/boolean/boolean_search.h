/*
 * Declares the sort order, the search condition and the replace rule for yes-or-no fields. Each
 * can be cloned, and the order and the condition also state the bytes they are stored as. The
 * condition and the rule can be filled from an existing value with SetFromValue, which picks
 * between a specific flag and "no value".
 */
#pragma once

#include "fields/base/field_compare_data.h"
#include "fields/base/field_match_data.h"
#include "fields/base/field_replace.h"

//     BYTE 86, BYTE 0
class CBooleanFieldCompareData : public CFieldCompareData {
public:
    using CFieldCompareData::CFieldCompareData;
    FieldClass GetClass() const override { return FieldClass::Boolean; }
    CBooleanFieldCompareData *Clone() const override { return new CBooleanFieldCompareData(*this); }
    void Serialize(CArchive &archive) override;
    std::unique_ptr<CKeyCache> AllocKeyCache(int recordCount) const override;
    void FillKeyCache(CKeyCache &cache, int recordNo, const CFieldValue &value) const override;
};

//     BYTE 8B, BYTE 0, BYTE value
class CBooleanFieldMatchData : public CFieldMatchData {
public:
    using CFieldMatchData::CFieldMatchData;
    FieldClass GetClass() const override { return FieldClass::Boolean; }
    CBooleanFieldMatchData *Clone() const override { return new CBooleanFieldMatchData(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    void Serialize(CArchive &archive) override;
    void SetFromValue(const CFieldValue &value) override;
    BOOL GetIndexRange(CIndexRange &range) const override;

    // Counts only while m_kind is SpecificValue.
    BOOL m_value = FALSE;

protected:
    void DescribeValue(CString &out, CFieldRegister &reg) const override;
};

// A rule that looks for FALSE also finds what is not set.
class CBooleanFieldReplace : public CFieldReplace {
public:
    explicit CBooleanFieldReplace(int fieldId = 0) : CFieldReplace(fieldId) {}
    CBooleanFieldReplace *Clone() const override { return new CBooleanFieldReplace(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    void SetFromValue(const CFieldValue &value) override;
    BOOL Finds(const CFieldValue &value) const override;
    BOOL WriteNewValue(CFieldValue &value) const override;

    // Counts only while m_findKind is FindSpecificValue.
    BOOL m_valueToFind = FALSE;
    // SetFromValue does not touch this, so a rule made from a value writes FALSE until it is set.
    BOOL m_newValue = FALSE;

protected:
    BOOL FindsContent(const CFieldValue &value) const override;
};
