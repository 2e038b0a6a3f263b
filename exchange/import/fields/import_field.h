#pragma once

#include "core/containers/vectors.h"
#include "db/layouts/import_layout.h"
#include "db/schema/field_catalogue.h"
#include "fields/base/field_value.h"

#include <memory>
#include <optional>
#include <span>

class CRegister;

// The type of a column that is skipped. Like the base of all values, it decodes nothing and offers nothing.
class CIgnoreFieldValue : public CFieldValue {
public:
    CIgnoreFieldValue() : CFieldValue(field::Ignored) {}

    FieldClass GetClass() const override { return FieldClass::None; }
    CIgnoreFieldValue *Clone() const override { return new CIgnoreFieldValue(*this); }
    BOOL IsEqual(const CPersistentObject &) const override { return FALSE; }
    void Assign(const CFieldValue &other) override { m_noValue = other.m_noValue; }
};

// A column of an import together with the field of a register that it fills.
class CImportField : public CImportColumn {
public:
    // How a source tells where a value lies, besides by its place in the list.
    enum Flags { ByOrder = 0, ByColumns = 1, ByTag = 2 };

    // With the default format of its type. The fields are among those that the register can import.
    CImportField(CRegister &reg, int fieldId, int linkedFieldId = 0);
    // None when the text is damaged or names a field that is not allowed.
    static std::optional<CImportField> CreateFromText(const CString &text, CRegister &reg,
                                                      const CFieldIdArray &allowed);

    bool IsIgnored() const { return m_fieldId == field::Ignored; }
    int GetLink() const { return m_linkedFieldId ? m_fieldId : 0; }
    CRegister &GetValueRegister() const;                   // the linked one for a link
    const CFieldValue &GetType() const { return *m_type; } // a value that is not given

    CString GetName(const char *separator = ", ") const; // "Father, Name"
    CString GetDescription(Flags flags) const;           // with its place and its format
    CString DescribeFormat() const;                      // "dd/mm/yyyy, e.g. 05/06/2003"

    BOOL Edit(Flags flags, CWnd *parent); // TRUE after OK, and when there is nothing to edit

private:
    CRegister *m_register;
    std::shared_ptr<const CFieldValue> m_type;
};

// The fields that an import may fill, and those of them that it may fill in a linked record.
CFieldIdArray BuildImportTargetFields(const CRegister &reg);
CFieldIdArray BuildLinkedTargetFields(const CRegister &linked);

// Empty when the list is usable, otherwise the message for the user.
CString CheckImportFields(std::span<const CImportField> fields, const CRegister &reg);
