#pragma once

#include "platform/data/base/collections.h"

class CRegister;

// One column of an export: a field by its code, or a template of the user's own, perhaps under a label of his choice.
//
//   list text: "b" | code | list text of the options | label | template      "a" ends after the options
struct CAdornedOutputField {
    CString GetText() const;
    BOOL SetText(const CString &text);
    friend bool operator==(const CAdornedOutputField &, const CAdornedOutputField &) = default;

    bool IsCustom() const { return m_fieldName.IsEmpty(); }
    CString GetReferenceText() const; // "DateOfBirth,a,b"
    CString GetOutputString() const;  // the template that makes its text
    bool CanBeResolved(CRegister &reg) const;

    CString GetDefaultLabel(CRegister &reg) const; // "Custom" for what the kind does not know
    CString GetLabel(CRegister &reg) const { return m_customLabel.IsEmpty() ? GetDefaultLabel(reg) : m_customLabel; }
    CString GetDescription(CRegister &reg) const; // "Date of Birth ('Born')"

    CString m_fieldName = {};
    CStringArray m_options = {};
    CString m_customLabel = {};
    CString m_customText = {}; // counts only without a code
};
