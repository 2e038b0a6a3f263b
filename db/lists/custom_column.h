#pragma once

#include "persist/persistent_object.h"
#include "platform/data/files/archive.h"

#include <span>

class CRegister;

// A column of a record list: a field, or a text made from a template.
//
//   WORD FD17 | WORD 0 | DWORD field | text label | text template
class CCustomColumn : public CPersistentObject {
public:
    CCustomColumn() = default;
    explicit CCustomColumn(int fieldId) : m_fieldId(fieldId) {}
    CCustomColumn(CString label, CString string) : m_label(std::move(label)), m_string(std::move(string)) {}
    CCustomColumn *Clone() const override { return new CCustomColumn(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    void Serialize(CArchive &archive) override;

    CString GetHeading(const CRegister &reg) const;
    CString GetCaption(const CRegister &reg, BOOL isShort) const; // in lists of columns
    BOOL FitsRegister(const CRegister &reg) const;                // a column from a file is asked before it is used

    int m_fieldId = 0; // 0: a template
    CString m_label;   // empty: the field's own heading
    CString m_string;
};

//   DWORD count | the columns
class CCustomColumnArray : public CArray<CCustomColumn> {
public:
    CCustomColumnArray() = default;
    CCustomColumnArray(std::initializer_list<int> fieldIds) : CCustomColumnArray(std::span(fieldIds)) {}
    explicit CCustomColumnArray(std::span<const int> fieldIds) {
        for (int fieldId : fieldIds)
            Add(CCustomColumn(fieldId));
    }
    BOOL IsEqual(const CCustomColumnArray &other) const;
    BOOL FitsRegister(const CRegister &reg) const;
    void Serialize(CArchive &archive);
    void LoadFieldIds(CArchive &archive); // the form of older blocks: a CFieldIdArray
};
