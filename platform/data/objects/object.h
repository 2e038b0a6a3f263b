#pragma once

#include "platform/data/base/types.h"

class CArchive;
class CObject;

// The record of a class. Each class that is told apart, made by record or stored holds one and hands it out:
//
//     class CDog : public CObject {
//     public:
//         static const CRuntimeClass kClass;
//         const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
//     };
//     const CRuntimeClass CDog::kClass{"CDog", &CObject::kClass, 1, &CreateObjectOf<CDog>};
struct CRuntimeClass {
    static constexpr WORD kNeverStored = 0xFFFF;

    const char *name;
    const CRuntimeClass *base;
    WORD schema = kNeverStored;
    CObject *(*create)() = nullptr;
    bool versionable = false; // older schemas can be read

    CObject *CreateObject() const { return create ? create() : nullptr; }
    bool IsDerivedFrom(const CRuntimeClass &other) const;
    friend bool operator==(const CRuntimeClass &a, const CRuntimeClass &b) { return &a == &b; }

    // Classes made by their stored name stand in one table, which the program sets at its start; it ends with null.
    static void SetStoredClasses(const CRuntimeClass *const *classes);
    static const CRuntimeClass *FromName(const char *name);
};

template <class T> CObject *CreateObjectOf() { return new T; }

class CObject {
public:
    static const CRuntimeClass kClass;

    virtual ~CObject() = default;
    virtual const CRuntimeClass &GetRuntimeClass() const { return kClass; }
    virtual void Serialize(CArchive &archive);
    // Adds the bytes that Serialize will write to the counting pass of a save (CArchive::AddProgress).
    virtual void CountArchiveSize(CArchive &archive);

    bool IsKindOf(const CRuntimeClass &type) const { return GetRuntimeClass().IsDerivedFrom(type); }

protected:
    CObject() = default;
    CObject(const CObject &) = default;
    CObject &operator=(const CObject &) = default;
};

// The object as that class, or null.
template <class T> T *DynamicDownCast(CObject *object) {
    return object && object->IsKindOf(T::kClass) ? static_cast<T *>(object) : nullptr;
}
template <class T> const T *DynamicDownCast(const CObject *object) {
    return object && object->IsKindOf(T::kClass) ? static_cast<const T *>(object) : nullptr;
}
