#pragma once

#include "fields/base/field_class.h"
#include "fields/base/field_register.h"
#include "persist/persistent_object.h"

// Which values of a field are to be found, and what they become. Rules are not stored.
class CFieldReplace : public CPersistentObject {
public:
    enum FindKind { FindSpecificValue, FindAnyValue, FindNoValue };

    explicit CFieldReplace(int fieldId = 0) : m_fieldId(fieldId) {}
    CFieldReplace *Clone() const override = 0;
    BOOL IsEqual(const CPersistentObject &other) const override;

    virtual void SetFromValue(const CFieldValue &value) = 0; // finds what equals the value
    virtual BOOL Finds(const CFieldValue &value) const;
    // Writes the new value, whatever was found; TRUE when that changed the value.
    virtual BOOL WriteNewValue(CFieldValue &value) const = 0;

    int m_fieldId;
    int m_findKind = FindNoValue;
    BOOL m_replaceWithNoValue = FALSE;

protected:
    virtual BOOL FindsContent(const CFieldValue &value) const = 0; // a value that has one, against the one to find
};
