/*
 * Writes and reads whole arrays of numbers in an archive and finds repeats and positions in them.
 * CItemVector stores its items as one raw block inside a CRC section; CFieldIdArray stores each id
 * as a word. Both loads empty the array first and fill a local one, which moves in only after the
 * last read, so a failed load leaves an empty array and not half of one. CFieldIdArray may also
 * hold a table from id to position, which a change drops and BuildLookup makes again.
 */
#include "core/vectors.h"

#include "core/errors.h"

#include <algorithm>
#include <bit>
#include <unordered_set>

namespace {

constexpr WORD kVectorMark = 0xFD03;
constexpr WORD kVectorVersion = 0;
constexpr BYTE kFieldIdsVersion = 1;

} // namespace

template <class Item> void CItemVector<Item>::Serialize(CArchive &archive) {
    static_assert(std::endian::native == std::endian::little);
    if (archive.IsStoring()) {
        archive << kVectorMark << kVectorVersion;
        archive.BeginCrcSection();
        archive << DWORD(sizeof(Item)) << DWORD(this->GetSize());
        archive.Write(this->GetData(), UINT(this->GetSize() * sizeof(Item)));
        archive.EndCrcSection();
        return;
    }
    this->RemoveAll();
    WORD mark, version;
    DWORD itemSize, count;
    archive >> mark;
    if (mark != kVectorMark)
        ThrowFileFormatError(8051, 1);
    archive >> version;
    if (version != kVectorVersion)
        ThrowFileFormatError(8094, 2);
    archive.BeginCrcSection();
    archive >> itemSize >> count;
    if (itemSize != sizeof(Item))
        ThrowFileFormatError(8021, 4);
    // Comes before SetSize, so that a damaged count cannot ask for a huge array. With 4-byte items
    // and 40 bytes left, 10 passes and 11 ends as end of file.
    if (count > archive.GetBytesLeft() / std::int64_t(sizeof(Item)))
        ThrowArchiveException(CArchiveException::endOfFile, archive.GetFileName());
    CArray<Item> items;
    items.SetSize(int(count));
    archive.ReadExactly(items.GetData(), UINT(count * sizeof(Item)));
    if (!archive.EndCrcSection())
        ThrowFileFormatError(8014, 3);
    static_cast<CArray<Item> &>(*this) = std::move(items);
}

template <class Item> void CItemVector<Item>::CountArchiveSize(CArchive &archive) {
    archive.AddProgress(int(this->GetSize() * sizeof(Item)));
}

// TRUE means that no item repeats, and position then stays as it was. Otherwise position is that
// of the first item that equals an earlier one: 5, 7, 7, 5 gives 2.
template <class Item> BOOL CItemVector<Item>::FindFirstDuplicate(int &position) const {
    if (this->IsEmpty())
        return TRUE;
    const auto findRepeated = [&](auto isNew) {
        const auto found = std::find_if_not(this->begin(), this->end(), isNew);
        if (found == this->end())
            return TRUE;
        position = int(found - this->begin());
        return FALSE;
    };

    // Record numbers lie close together: a bit for each does.
    const auto [least, most] = std::minmax_element(this->begin(), this->end());
    const std::int64_t first = *least, span = *most - first + 1;
    // The bit table may take 64 bits an item. Three items from 100 to 291 span 192 and use it; up
    // to 292 the set takes over. Both tests capture seen by reference, since find_if_not may copy
    // its predicate.
    if (span <= std::int64_t(this->GetSize()) * 64) {
        std::vector<bool> seen(span);
        return findRepeated([&](Item item) {
            const bool isNew = !seen[item - first];
            seen[item - first] = true;
            return isNew;
        });
    }
    std::unordered_set<Item> seen(this->GetSize());
    return findRepeated([&](Item item) { return seen.insert(item).second; });
}

template class CItemVector<LONG>;

int CFieldIdArray::IndexOf(int id) const {
    if (!m_positions.empty())
        return id >= 0 && id <= kMaxFieldId ? m_positions[id] : -1;
    const auto found = std::find(begin(), end(), id);
    return found == end() ? -1 : int(found - begin());
}

void CFieldIdArray::InsertAt(int position, int id) {
    m_ids.InsertAt(position, id);
    m_positions.clear();
}

void CFieldIdArray::AddMissing(const CFieldIdArray &other) {
    for (int id : other)
        if (!Contains(id))
            Add(id);
}

BOOL CFieldIdArray::Remove(int id) {
    const int position = IndexOf(id);
    if (position < 0)
        return FALSE;
    m_ids.RemoveAt(position);
    m_positions.clear();
    return TRUE;
}

void CFieldIdArray::RemoveAll(const CFieldIdArray &other) {
    // The loop below would remove from the very array that it walks.
    if (this == &other)
        return RemoveAll();
    for (int id : other)
        Remove(id);
}

void CFieldIdArray::RemoveAll() {
    m_ids.RemoveAll();
    m_positions.clear();
}

void CFieldIdArray::BuildLookup() {
    m_positions.assign(kMaxFieldId + 1, -1);
    // Backwards, so that the first of equal ids is written last and wins, as in the search of
    // IndexOf: 7, 9, 7 gives position 0 for 7.
    for (int position = GetSize(); position-- > 0;)
        m_positions[m_ids[position]] = position;
}

void CFieldIdArray::Serialize(CArchive &archive) {
    if (archive.IsStoring()) {
        archive << kFieldIdsVersion << WORD(GetSize());
        for (int id : *this)
            archive << WORD(id);
        archive << WORD(!m_positions.empty());
        return;
    }
    RemoveAll();
    BYTE version;
    WORD count, id, hasLookup;
    archive >> version;
    if (version != kFieldIdsVersion)
        ThrowArchiveException(CArchiveException::generic, archive.GetFileName());
    CArray<int> ids;
    for (archive >> count; count > 0; --count) {
        archive >> id;
        if (id > kMaxFieldId)
            ThrowArchiveException(CArchiveException::generic, archive.GetFileName());
        ids.Add(id);
    }
    archive >> hasLookup;
    m_ids = std::move(ids);
    if (hasLookup)
        BuildLookup();
}
