#pragma once

#include "core/texts/compare.h"
#include "fields/base/field_replace.h"
#include "platform/data/base/string.h"

// Finds texts by a pattern, and overwrites them or only the part that matches.
class CTextFieldReplace : public CFieldReplace {
public:
    explicit CTextFieldReplace(int fieldId = 0) : CFieldReplace(fieldId) {}
    CTextFieldReplace *Clone() const override { return new CTextFieldReplace(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    void SetFromValue(const CFieldValue &value) override;
    BOOL WriteNewValue(CFieldValue &value) const override; // an empty text is no value

    int m_mode = kMatchWhole | kMatchIgnoreCase; // of MatchText
    CString m_pattern;
    BOOL m_replaceMatch = FALSE;
    CString m_replacement; // of the part that matches
    BOOL m_allOccurrences = FALSE;
    CString m_newText; // of all

protected:
    BOOL FindsContent(const CFieldValue &value) const override;

private:
    CString ReplaceMatch(const CString &text) const;
};
