#pragma once

#include "platform/data/types.h"

#include <memory>
#include <vector>

// A row of values, sort components or conditions, which it owns; a copy holds clones.
template <class T> class CFieldObjectArray {
public:
    CFieldObjectArray() = default;
    CFieldObjectArray(CFieldObjectArray &&) noexcept = default;
    CFieldObjectArray &operator=(CFieldObjectArray &&) noexcept = default;
    CFieldObjectArray(const CFieldObjectArray &other) { CopyFrom(other); }
    CFieldObjectArray &operator=(const CFieldObjectArray &other) { return CopyFrom(other), *this; }

    int GetSize() const { return int(m_objects.size()); }
    bool IsEmpty() const { return m_objects.empty(); }
    T &operator[](int index) { return *m_objects[index]; }
    const T &operator[](int index) const { return *m_objects[index]; }

    int Add(std::unique_ptr<T> object) { return m_objects.push_back(std::move(object)), GetSize() - 1; }
    void InsertAt(int index, std::unique_ptr<T> object) {
        m_objects.insert(m_objects.begin() + index, std::move(object));
    }
    void SetAt(int index, std::unique_ptr<T> object) { m_objects[index] = std::move(object); }
    std::unique_ptr<T> Take(int index) {
        std::unique_ptr<T> object = std::move(m_objects[index]);
        m_objects.erase(m_objects.begin() + index);
        return object;
    }
    void RemoveAt(int index) { m_objects.erase(m_objects.begin() + index); }
    void DeleteAll() { m_objects.clear(); }

    void CopyFrom(const CFieldObjectArray &other) {
        std::vector<std::unique_ptr<T>> copies;
        copies.reserve(other.m_objects.size());
        for (const std::unique_ptr<T> &object : other.m_objects)
            copies.emplace_back(object->Clone());
        m_objects = std::move(copies);
    }
    BOOL IsEqual(const CFieldObjectArray &other) const {
        if (GetSize() != other.GetSize())
            return FALSE;
        for (int i = 0; i < GetSize(); ++i)
            if (!(*this)[i].IsEqual(other[i]))
                return FALSE;
        return TRUE;
    }

private:
    std::vector<std::unique_ptr<T>> m_objects;
};
