#pragma once

#include "platform/data/files/archive.h"

// Changes a text on its way to the store or back.
using TextTransform = CString (*)(const CString &text);

// Texts by name.
class CNamedStringMap : public CMap<CString, CString> {
public:
    using CMap::CMap;
    CNamedStringMap(const CNamedStringMap &) = default;
    // Pair by pair, in the other's order; the number of buckets stays. Stored bytes follow the order that this gives.
    CNamedStringMap &operator=(const CNamedStringMap &other);

    // A count, then each key and text. Loading adds to what the map holds.
    void SerializeStringMap(CArchive &archive, TextTransform storing = nullptr);
};

// Numbers by name.
class CStringIntMap : public CMap<CString, int> {
public:
    using CMap::CMap;

    // A count, then each key and number. Loading adds to what the map holds.
    void Serialize(CArchive &archive);
};

// The same keys with the same values, in whatever order.
BOOL StringMapsEqual(const CNamedStringMap &a, const CNamedStringMap &b);
BOOL StringToValueMapsEqual(const CStringIntMap &a, const CStringIntMap &b);
