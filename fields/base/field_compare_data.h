#pragma once

#include "fields/base/field_class.h"
#include "fields/base/field_register.h"
#include "fields/base/key_cache.h"
#include "persist/persistent_object.h"

class CArchive;

// One component of a sort order: a field, a direction and what the type adds to them.
//
//     BYTE 83, BYTE 0, WORD field, BYTE ascending; the type's own block follows
class CFieldCompareData : public CPersistentObject {
public:
    explicit CFieldCompareData(int fieldId = 0, BOOL ascending = TRUE) : m_fieldId(fieldId), m_ascending(ascending) {}
    virtual FieldClass GetClass() const = 0;
    CFieldCompareData *Clone() const override = 0;
    BOOL IsEqual(const CPersistentObject &other) const override;
    void Serialize(CArchive &archive) override;

    virtual void SetAscending(BOOL ascending) { m_ascending = ascending; }
    virtual BOOL HasSameOptions(const CFieldCompareData &other) const; // direction included, the field not
    virtual void Describe(CString &out, CFieldRegister &reg) const;
    // Does the register have the field, and is it of this type? An order from a file is asked before it is used.
    virtual BOOL FitsRegister(CFieldRegister &reg) const;

    // The keys of many records, read once before sorting. CSortKeyContext drives these.
    virtual std::unique_ptr<CKeyCache> AllocKeyCache(int recordCount) const = 0;
    virtual void FillKeyCache(CKeyCache &cache, int recordNo, const CFieldValue &value) const = 0;
    virtual void FinishKeyCache(CKeyCache &, CFieldRegister &, ValueVersion) const {}

    int m_fieldId;
    BOOL m_ascending;
};

//     BYTE 87, BYTE 0, WORD count, then each component with its class in front
class CFieldCompareDataArray : public CPersistentObjectArray<CFieldCompareData> {
public:
    void Serialize(CArchive &archive);
    BOOL FitsRegister(CFieldRegister &reg) const;
};

//     BYTE 90, BYTE 0, BYTE class, then the object
void StoreFieldCompareData(CArchive &archive, CFieldCompareData &object);
// Inside a link there are no further links.
std::unique_ptr<CFieldCompareData> LoadFieldCompareData(CArchive &archive, BOOL insideLink = FALSE);
