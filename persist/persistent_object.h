#pragma once

#include "core/program/errors.h"
#include "platform/data/objects/command.h"

#include <memory>
#include <vector>

// What the program stores as an object: it can be copied and compared without knowing its class.
class CPersistentObject : public CCmdTarget {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    virtual CPersistentObject *Clone() const { return nullptr; }
    virtual BOOL IsEqual(const CPersistentObject & /*other*/) const { return FALSE; }
};

// Owns its objects; a copy holds clones. Entries may be null.
template <class T = CPersistentObject> class CPersistentObjectArray {
public:
    CPersistentObjectArray() = default;
    CPersistentObjectArray(const CPersistentObjectArray &other) { CopyFrom(other); }
    CPersistentObjectArray(CPersistentObjectArray &&) noexcept = default;
    CPersistentObjectArray &operator=(const CPersistentObjectArray &other) { return CopyFrom(other), *this; }
    CPersistentObjectArray &operator=(CPersistentObjectArray &&) noexcept = default;

    int GetSize() const { return int(m_objects.size()); }
    bool IsEmpty() const { return m_objects.empty(); }
    T *operator[](int index) { return m_objects[index].get(); }
    const T *operator[](int index) const { return m_objects[index].get(); }

    void SetSize(int size) { m_objects.resize(size); } // new entries are null
    int Add(std::unique_ptr<T> object) { return m_objects.push_back(std::move(object)), GetSize() - 1; }
    void InsertAt(int index, std::unique_ptr<T> object) {
        m_objects.insert(m_objects.begin() + index, std::move(object));
    }
    void SetAt(int index, std::unique_ptr<T> object) { m_objects[index] = std::move(object); }
    std::unique_ptr<T> Detach(int index) { return std::move(m_objects[index]); } // leaves null
    void RemoveAt(int index) { m_objects.erase(m_objects.begin() + index); }
    void DeleteAll() { m_objects.clear(); }

    void CopyFrom(const CPersistentObjectArray &other) {
        std::vector<std::unique_ptr<T>> copies;
        copies.reserve(other.m_objects.size());
        for (const std::unique_ptr<T> &object : other.m_objects)
            copies.emplace_back(object ? static_cast<T *>(object->Clone()) : nullptr);
        m_objects = std::move(copies);
    }
    BOOL IsEqual(const CPersistentObjectArray &other) const {
        if (GetSize() != other.GetSize())
            return FALSE;
        for (int i = 0; i < GetSize(); ++i) {
            const T *a = (*this)[i], *b = other[i];
            if (!a != !b || (a && !a->IsEqual(*b)))
                return FALSE;
        }
        return TRUE;
    }

private:
    std::vector<std::unique_ptr<T>> m_objects;
};
