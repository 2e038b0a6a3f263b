#include "persist/profile.h"

#include "core/program/registry_key.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "persist/list_text.h"

namespace {

constexpr int kMostWhole = 80;
constexpr int kChunkSize = 2000;
constexpr char kChunkEntry[] = "value";

CString ChunkSection(const CString &section, const CString &entry, int chunk) {
    return section + "_" + entry + "_" + FormatIntText(chunk);
}

BOOL ReadChunks(const CString &section, const CString &entry, int length, int chunkSize, CString &text) {
    std::string whole;
    for (int chunk = 0; std::int64_t(whole.size()) < length; ++chunk) {
        const CString piece = GetProfileString(ChunkSection(section, entry, chunk), kChunkEntry);
        const std::int64_t left = length - std::int64_t(whole.size());
        if (piece.IsEmpty() || piece.GetLength() != std::min<std::int64_t>(left, chunkSize))
            return FALSE;
        whole += piece.View();
    }
    text = CString(std::move(whole));
    return TRUE;
}

BOOL ReadLongString(const CString &section, const CString &entry, CString &text) {
    const CString value = GetProfileString(section, entry);
    const int comma = value.Find(',');
    int length, chunkSize;
    if (comma < 0) {
        text.Empty();
        return ParseIntText(value.View(), length) && length == 0;
    }
    const CString kind = value.Mid(comma, 3), rest = value.Mid(comma + 3);
    if (!ParseIntText(value.View().substr(0, comma), length) || length < 1)
        return FALSE;
    if (kind == ",b,") {
        text = rest;
        return TRUE;
    }
    return kind == ",a," && ParseIntText(rest.View(), chunkSize) && chunkSize >= 1 &&
           ReadChunks(section, entry, length, chunkSize, text);
}

// The pairs that can be read, up to the number announced; FALSE when there are fewer.
BOOL ReadPairs(const CStringArray &pieces, int count, CStringIntMap &map) {
    map.RemoveAll();
    for (int i = 1; i <= count; ++i) {
        const int equals = i < pieces.GetSize() ? pieces[i].Find('=') : -1;
        int value;
        if (equals < 0 || !ParseIntText(pieces[i].View().substr(equals + 1), value))
            return FALSE;
        map.SetAt(pieces[i].Left(equals), value);
    }
    return TRUE;
}

} // namespace

int GetProfileInt(const CString &section, const CString &entry, int initial) {
    CRegistryKey key;
    DWORD value;
    return OpenRegistryKey(key, section, TRUE) && key.QueryDWord(entry, value) ? int(value) : initial;
}

BOOL WriteProfileInt(const CString &section, const CString &entry, int value) {
    CRegistryKey key;
    return OpenRegistryKey(key, section) && key.SetDWord(entry, DWORD(value));
}

CString GetProfileString(const CString &section, const CString &entry, const CString &initial) {
    CRegistryKey key;
    CString text;
    return OpenRegistryKey(key, section, TRUE) && key.QueryString(entry, text) ? text : initial;
}

BOOL WriteProfileString(const CString &section, const CString &entry, const CString &text) {
    CRegistryKey key;
    return OpenRegistryKey(key, section) && key.SetString(entry, text);
}

int GetProfileIntText(const CString &section, const CString &entry, int initial) {
    ParseUIntText(GetProfileString(section, entry).View(), initial);
    return initial;
}

BOOL WriteProfileIntText(const CString &section, const CString &entry, int value) {
    return WriteProfileString(section, entry, FormatUIntText(UINT(value)));
}

CString GetProfileLongString(const CString &section, const CString &entry, const CString &initial,
                             TextTransform transform) {
    CString text;
    if (!ReadLongString(section, entry, text))
        return initial;
    return transform ? transform(text) : text;
}

BOOL WriteProfileLongString(const CString &section, const CString &entry, const CString &text,
                            TextTransform transform) {
    const CString stored = transform ? transform(text) : text;
    const int length = stored.GetLength();
    const CString lengthText = FormatIntText(length);
    if (length == 0)
        return WriteProfileString(section, entry, lengthText);
    if (length <= kMostWhole)
        return WriteProfileString(section, entry, lengthText + ",b," + stored);
    for (int start = 0; start < length; start += kChunkSize)
        if (!WriteProfileString(ChunkSection(section, entry, start / kChunkSize), kChunkEntry,
                                stored.Mid(start, kChunkSize)))
            return FALSE;
    return WriteProfileString(section, entry, lengthText + ",a," + FormatIntText(kChunkSize));
}

void GetProfileStringList(const CString &section, const CString &entry, const CStringArray *initial,
                          CStringArray &items, TextTransform transform) {
    CStringArray stored;
    if (DecodeStringList(GetProfileLongString(section, entry, {}, transform).View(), stored))
        items = std::move(stored);
    else if (initial)
        items = *initial;
    else
        items.RemoveAll();
}

BOOL WriteProfileStringList(const CString &section, const CString &entry, const CStringArray &items,
                            TextTransform transform) {
    return WriteProfileLongString(section, entry, EncodeStringList(items), transform);
}

void GetProfileStringMap(const CString &section, const CString &entry, const CStringIntMap *initial, CStringIntMap &map,
                         TextTransform transform) {
    CStringArray pieces;
    SplitText(GetProfileLongString(section, entry, {}, transform).View(), pieces, ",");
    int count;
    const bool readable = !pieces.IsEmpty() && ParseIntText(pieces[0].View(), count);
    if (readable && (ReadPairs(pieces, count, map) || initial == &map))
        return;
    if (initial)
        map = *initial;
    else if (!readable)
        map.RemoveAll();
}

BOOL WriteProfileStringMap(const CString &section, const CString &entry, const CStringIntMap &map,
                           TextTransform transform) {
    CString text = FormatIntText(map.GetCount());
    for (const auto &[key, value] : map)
        text += "," + key + "=" + FormatIntText(value);
    return WriteProfileLongString(section, entry, text, transform);
}
