#pragma once

#include "core/texts/compare.h"
#include "fields/base/field_match_data.h"

// Tests a text against a pattern, accents aside.
//
//     BYTE 89, BYTE 1, DWORD mode, text pattern
//     version 0: case is always ignored
class CTextFieldMatchData : public CFieldMatchData {
public:
    explicit CTextFieldMatchData(int fieldId = 0, int kind = NoValue) : CFieldMatchData(fieldId, kind) {}
    FieldClass GetClass() const override { return FieldClass::Text; }
    CTextFieldMatchData *Clone() const override { return new CTextFieldMatchData(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    void Serialize(CArchive &archive) override;
    void SetFromValue(const CFieldValue &value) override;
    BOOL GetIndexRange(CIndexRange &range) const override;

    CString m_pattern;
    int m_mode = kMatchStart | kMatchIgnoreCase; // of MatchText

protected:
    void DescribeValue(CString &out, CFieldRegister &reg) const override;
};
