/*
 * Copies, compares and stores the two maps that have texts as keys. Storing writes a count and
 * then the pairs in the map's own order; loading puts them in one by one through SetAt, so a key
 * that comes again takes the later value.
 */
#include "core/containers/string_maps.h"

namespace {

template <class Map> BOOL MapsEqual(const Map &a, const Map &b) {
    if (a.GetCount() != b.GetCount())
        return FALSE;
    // With equal counts and unique keys, finding each pair of a in b leaves no room for another
    // key in b.
    for (const auto &[key, value] : a) {
        const auto *other = b.Find(key);
        if (!other || *other != value)
            return FALSE;
    }
    return TRUE;
}

} // namespace

CNamedStringMap &CNamedStringMap::operator=(const CNamedStringMap &other) {
    // Otherwise RemoveAll would empty the source as well.
    if (this == &other)
        return *this;
    RemoveAll();
    for (const auto &[key, text] : other)
        SetAt(key, text);
    return *this;
}

// The transform changes only the texts, not the keys, and loading does not undo it.
void CNamedStringMap::SerializeStringMap(CArchive &archive, TextTransform storing) {
    if (archive.IsStoring()) {
        archive.WriteCount(GetCount());
        for (const auto &[key, text] : *this)
            archive << key << (storing ? storing(text) : text);
        return;
    }
    for (int left = archive.ReadCountOf(2); left > 0; --left) {
        CString key, text;
        archive >> key >> text;
        SetAt(key, std::move(text));
    }
}

void CStringIntMap::Serialize(CArchive &archive) {
    if (archive.IsStoring()) {
        archive.WriteCount(GetCount());
        for (const auto &[key, value] : *this)
            archive << key << LONG(value);
        return;
    }
    for (int left = archive.ReadCountOf(5); left > 0; --left) {
        CString key;
        LONG value;
        archive >> key >> value;
        SetAt(key, value);
    }
}

BOOL StringMapsEqual(const CNamedStringMap &a, const CNamedStringMap &b) { return MapsEqual(a, b); }
BOOL StringToValueMapsEqual(const CStringIntMap &a, const CStringIntMap &b) { return MapsEqual(a, b); }
