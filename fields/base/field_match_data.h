#pragma once

#include "fields/base/field_class.h"
#include "fields/base/field_register.h"
#include "persist/persistent_object.h"

class CArchive;
class CFieldCompareData;

// The records that can match a condition lie between these values (null: open) in an index that is sorted like this.
struct CIndexRange {
    CIndexRange();
    ~CIndexRange();
    std::unique_ptr<CFieldCompareData> order;
    std::unique_ptr<CFieldValue> low, high;
    BOOL isExact = FALSE; // every record that lies there matches
};

// One search condition on one field.
//
//     BYTE 88, BYTE 1, WORD field, BYTE kind; the type's own block follows
//     version 0: instead of the kind, BYTE "no value"
class CFieldMatchData : public CPersistentObject {
public:
    enum Kind { SpecificValue, AnyValue, NoValue };

    explicit CFieldMatchData(int fieldId = 0, int kind = NoValue) : m_fieldId(fieldId), m_kind(kind) {}
    virtual FieldClass GetClass() const = 0;
    CFieldMatchData *Clone() const override = 0;
    BOOL IsEqual(const CPersistentObject &other) const override;
    void Serialize(CArchive &archive) override;

    virtual void SetFromValue(const CFieldValue &value) = 0; // finds what equals the value
    // May this condition cut an index whose order begins with that component? Then ask for the range, and compare its
    // order with the component (HasSameOptions).
    virtual BOOL CanNarrowIndex(const CFieldCompareData &component) const;
    virtual BOOL GetIndexRange(CIndexRange &range) const;
    void Describe(CString &out, CFieldRegister &reg) const;
    void GetKindText(CString &out) const; // empty for a specific value
    virtual BOOL FitsRegister(CFieldRegister &reg) const;

    int m_fieldId;
    int m_kind;

protected:
    virtual void DescribeValue(CString &out, CFieldRegister &reg) const = 0;
};

//     BYTE 8C, BYTE 0, WORD count, then each condition with its class in front
class CFieldMatchDataArray : public CPersistentObjectArray<CFieldMatchData> {
public:
    void Serialize(CArchive &archive);
    int IndexOfField(int fieldId) const; // -1: none
    BOOL FitsRegister(CFieldRegister &reg) const;
};

//     BYTE 8F, BYTE 0, BYTE class, then the object
void StoreFieldMatchData(CArchive &archive, CFieldMatchData &object);
// Inside a link there are no further links.
std::unique_ptr<CFieldMatchData> LoadFieldMatchData(CArchive &archive, BOOL insideLink = FALSE);
// Where a condition may be missing, class 0 stands for none.
void StoreOptionalFieldMatchData(CArchive &archive, CFieldMatchData *object);
std::unique_ptr<CFieldMatchData> LoadOptionalFieldMatchData(CArchive &archive);
