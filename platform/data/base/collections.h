/*
 * Provides an array with int indexes and a hash map with a fixed number of buckets. The array
 * leaves the range of an index to its caller. The map's order follows from HashKey, the number of
 * buckets and the order of insertion, so a change to one of them changes what the iterator gives.
 * Lookup, operator[] and SetAt all rest on Find.
 */
#pragma once

#include "platform/data/base/string.h"

#include <cstdint>
#include <iterator>
#include <utility>
#include <vector>

// A row of values that grows when asked. Indexes and sizes are int throughout, as they are in stored files.
template <class T> class CArray {
public:
    CArray() = default;
    CArray(std::initializer_list<T> items) : m_items(items) {}

    int GetSize() const { return int(m_items.size()); }
    // -1 when empty, so a loop up to and including it doesn't run.
    int GetUpperBound() const { return GetSize() - 1; }
    bool IsEmpty() const { return m_items.empty(); }
    // New items get their default value; a smaller size drops items from the end.
    void SetSize(int size) { m_items.resize(size); }
    void Reserve(int size) { m_items.reserve(size); }
    void RemoveAll() { m_items.clear(); }

    const T &operator[](int index) const { return m_items[index]; }
    T &operator[](int index) { return m_items[index]; }
    // Don't keep the pointer across a call that adds items, as growth can move them.
    T *GetData() { return m_items.data(); }
    const T *GetData() const { return m_items.data(); }

    void SetAt(int index, T item) { m_items[index] = std::move(item); }
    // Index 5 in an array of 2 makes the size 6, with default items at 2 to 4.
    void SetAtGrow(int index, T item) {
        if (index >= GetSize())
            SetSize(index + 1);
        m_items[index] = std::move(item);
    }
    int Add(T item) { return m_items.push_back(std::move(item)), GetUpperBound(); }
    int Append(const CArray &other) {
        const int first = GetSize();
        Reserve(first + other.GetSize());
        // The count is taken once, or an array appended to itself would never come to an end.
        for (int i = 0, count = other.GetSize(); i < count; ++i)
            m_items.push_back(other.m_items[i]);
        return first;
    }
    // An index past the end is filled up to first: at 4 in an array of 2, one item gives size 5.
    void InsertAt(int index, T item, int count = 1) {
        if (index > GetSize())
            SetSize(index);
        m_items.insert(m_items.begin() + index, count, item);
    }
    // The whole range must exist; later items move down.
    void RemoveAt(int index, int count = 1) { m_items.erase(m_items.begin() + index, m_items.begin() + index + count); }

    auto begin() { return m_items.begin(); }
    auto end() { return m_items.end(); }
    auto begin() const { return m_items.begin(); }
    auto end() const { return m_items.end(); }
    friend bool operator==(const CArray &, const CArray &) = default;

private:
    std::vector<T> m_items;
};

using CStringArray = CArray<CString>;
using CUIntArray = CArray<UINT>;

// Hashes are part of the stored form of maps, so they never change: texts hash x 33 + signed character in 32 bits,
// numbers their value / 16.
inline UINT HashKey(const CString &key) {
    UINT hash = 0;
    // Signed whatever the platform's char is: 0xE9 adds -23, and the sum wraps at 32 bits. "AB"
    // gives 65 * 33 + 66 = 2211.
    for (char character : key.View())
        hash = hash * 33 + UINT(int(static_cast<signed char>(character)));
    return hash;
}
// 32 to 47 all give 2; bits above the lowest 32 are cut off.
template <std::integral Key> UINT HashKey(Key key) { return UINT(key) >> 4; }
// Addresses can differ from run to run, and with them the order of a map with such keys.
template <class T> UINT HashKey(T *key) { return UINT(reinterpret_cast<std::uintptr_t>(key) >> 4); }

// A map that enumerates in an order of its own, on which stored bytes and messages depend: bucket after bucket (hash
// modulo their number), the newest key of a bucket first. The table never grows.
template <class Key, class Value> class CMap {
    struct Association {
        Key key;
        Value value;
    };
    using Bucket = std::vector<Association>; // oldest first

public:
    // Must be above 0, as BucketOf divides by it. With 17 buckets, hash 20 goes to bucket 3.
    explicit CMap(int buckets = 17) : m_buckets(buckets) {}

    int GetCount() const { return m_count; }
    bool IsEmpty() const { return m_count == 0; }
    void RemoveAll() {
        for (Bucket &bucket : m_buckets)
            bucket.clear();
        m_count = 0;
    }

    // The pointer holds only until a key is added to or removed from the same bucket.
    const Value *Find(const Key &key) const {
        for (const Association &association : m_buckets[BucketOf(key)])
            if (association.key == key)
                return &association.value;
        return nullptr;
    }
    Value *Find(const Key &key) { return const_cast<Value *>(std::as_const(*this).Find(key)); }
    // Leaves value as it was when the key is missing.
    BOOL Lookup(const Key &key, Value &value) const {
        const Value *found = Find(key);
        if (found)
            value = *found;
        return found != nullptr;
    }
    // Adds a missing key with a default value, so even a read through it can enlarge the map.
    Value &operator[](const Key &key) {
        if (Value *found = Find(key))
            return *found;
        ++m_count;
        return m_buckets[BucketOf(key)].emplace_back(Association{key, Value()}).value;
    }
    // A key that exists keeps its place in the order.
    void SetAt(const Key &key, Value value) { (*this)[key] = std::move(value); }
    BOOL RemoveKey(const Key &key) {
        Bucket &bucket = m_buckets[BucketOf(key)];
        for (auto it = bucket.begin(); it != bucket.end(); ++it)
            if (it->key == key) {
                // Erasing in place keeps the others in order of age, which the enumeration needs.
                bucket.erase(it);
                --m_count;
                return TRUE;
            }
        return FALSE;
    }

    // for (const auto &[key, value] : map)
    class Iterator {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = Association;
        using difference_type = std::ptrdiff_t;
        using pointer = const Association *;
        using reference = const Association &;

        Iterator(const CMap &map, std::size_t bucket) : m_map(&map), m_bucket(bucket) { EnterBucket(); }
        // m_left runs from the bucket's size down to 1, so three keys are read at 2, 1 and 0.
        reference operator*() const { return m_map->m_buckets[m_bucket][m_left - 1]; }
        pointer operator->() const { return &**this; }
        Iterator &operator++() {
            if (--m_left == 0) {
                ++m_bucket;
                EnterBucket();
            }
            return *this;
        }
        Iterator operator++(int) {
            Iterator before = *this;
            ++*this;
            return before;
        }
        friend bool operator==(const Iterator &a, const Iterator &b) {
            return a.m_bucket == b.m_bucket && a.m_left == b.m_left;
        }

    private:
        void EnterBucket() {
            while (m_bucket < m_map->m_buckets.size() && m_map->m_buckets[m_bucket].empty())
                ++m_bucket;
            // Beyond the last bucket it is 0, which makes the iterator equal to end().
            m_left = m_bucket < m_map->m_buckets.size() ? m_map->m_buckets[m_bucket].size() : 0;
        }
        const CMap *m_map;
        std::size_t m_bucket;
        std::size_t m_left = 0;
    };
    Iterator begin() const { return Iterator(*this, 0); }
    Iterator end() const { return Iterator(*this, m_buckets.size()); }

private:
    std::size_t BucketOf(const Key &key) const { return HashKey(key) % m_buckets.size(); }

    std::vector<Bucket> m_buckets;
    int m_count = 0;
};
