/*
 * Adds storing and searching to arrays of plain items and of field ids. CItemVector passes its
 * memory to the item block functions. CFieldIdArray keeps the ids in m_ids and, once BuildLookup
 * has run, the position of each id in m_positions. An empty table means that IndexOf searches one
 * by one; InsertAt, Remove and RemoveAll drop the table, so it has to be built again after them.
 */
#include "core/containers/vectors.h"

#include "core/containers/item_bytes.h"
#include "core/program/errors.h"

#include <algorithm>
#include <bit>
#include <unordered_set>

namespace {

constexpr BYTE kFieldIdsVersion = 1;

} // namespace

template <class Item> void CItemVector<Item>::Serialize(CArchive &archive) {
    // Items are stored just as they lie in memory, so the machine's byte order becomes the file's.
    static_assert(std::endian::native == std::endian::little);
    if (archive.IsStoring())
        return StoreItemBytes(archive, sizeof(Item),
                              {reinterpret_cast<const BYTE *>(this->GetData()), this->GetSize() * sizeof(Item)});
    this->RemoveAll();
    CArray<Item> items; // this one stays empty when reading fails
    LoadItems(archive, sizeof(Item), [&items](DWORD count) {
        items.SetSize(int(count));
        return items.GetData();
    });
    CArray<Item>::operator=(std::move(items));
}

template <class Item> void CItemVector<Item>::CountArchiveSize(CArchive &archive) {
    archive.AddProgress(int(this->GetSize() * sizeof(Item)));
}

// TRUE means that there is no duplicate. Otherwise position gets the place of the first
// repetition: 5, 7, 5 gives 2.
template <class Item> BOOL CItemVector<Item>::FindFirstDuplicate(int &position) const {
    std::unordered_set<Item> seen;
    const auto found =
        std::find_if_not(this->begin(), this->end(), [&](Item item) { return seen.insert(item).second; });
    if (found == this->end())
        return TRUE;
    position = int(found - this->begin());
    return FALSE;
}

// The bodies are in this file, so another item type needs a line of its own here.
template class CItemVector<LONG>;

int CFieldIdArray::IndexOf(int id) const {
    if (!m_positions.empty())
        return id >= 0 && id <= kMaxFieldId ? m_positions[id] : -1;
    const auto found = std::find(begin(), end(), id);
    return found == end() ? -1 : int(found - begin());
}

void CFieldIdArray::InsertAt(int position, int id) {
    m_ids.InsertAt(position, id);
    // Ids behind the new one have moved, which makes the table wrong.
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
    // The loop below would remove from the array it is walking.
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
    // Going backwards lets the first of repeated ids win, as in the plain search: with 4, 9, 4 the
    // id 4 gets position 0.
    for (int position = GetSize(); position-- > 0;)
        m_positions[m_ids[position]] = position;
}

void CFieldIdArray::Serialize(CArchive &archive) {
    if (archive.IsStoring()) {
        archive << kFieldIdsVersion << WORD(GetSize());
        for (int id : *this)
            archive << WORD(id);
        // Only whether there was a table is stored; loading builds it anew.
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
        // A larger id would lie outside the table of BuildLookup.
        if (id > kMaxFieldId)
            ThrowArchiveException(CArchiveException::generic, archive.GetFileName());
        ids.Add(id);
    }
    archive >> hasLookup;
    m_ids = std::move(ids);
    if (hasLookup)
        BuildLookup();
}
