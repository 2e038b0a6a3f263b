/*
 * Stores and loads a tree of named groups and items, each node preceded by its own version byte. A
 * group writes its name and entry count, then a kind tag before each entry, and recurses into
 * nested groups. The depth is passed down through SerializeAt, and an excessive depth or a wrong
 * version ends in an archive exception. The public Serialize of a group is the entry point that
 * cleans up after a failed load.
 */
#include "persist/data_items.h"

const CRuntimeClass CNamedDataItem::kClass{"CNamedDataItem", &CPersistentObject::kClass, 1,
                                           &CreateObjectOf<CNamedDataItem>};
const CRuntimeClass CNamedItemGroup::kClass{"CNamedItemGroup", &CPersistentObject::kClass, 1,
                                            &CreateObjectOf<CNamedItemGroup>};

namespace {

constexpr BYTE kVersion = 1;
// The WORD base fixes the tag at two bytes in the archive, matching the WORD it is read into.
enum EntryKind : WORD { kItem = 0, kGroup = 1 };

void SerializeVersion(CArchive &archive) {
    BYTE version = kVersion;
    if (archive.IsStoring())
        archive << version;
    else
        archive >> version;
    if (version != kVersion)
        ThrowArchiveException(CArchiveException::generic, archive.GetFileName());
}

} // namespace

void CNamedDataItem::Serialize(CArchive &archive) {
    SerializeVersion(archive);
    if (archive.IsStoring())
        archive << m_first << m_second << m_name;
    else
        archive >> m_first >> m_second >> m_name;
    m_bytes.Serialize(archive);
}

void CNamedItemGroup::Reset() {
    m_entries.DeleteAll();
    m_name.Empty();
}

void CNamedItemGroup::Serialize(CArchive &archive) {
    try {
        SerializeAt(archive, 0);
    } catch (...) {
        // A failed load drops all entries, including those present before it began, since loading
        // appends. A failed store leaves the tree as it was.
        if (archive.IsLoading())
            m_entries.DeleteAll();
        throw;
    }
}

void CNamedItemGroup::SerializeAt(CArchive &archive, int depth) {
    if (depth > CArchive::kMaxObjectNesting)
        ThrowArchiveException(CArchiveException::generic, archive.GetFileName());
    SerializeVersion(archive);
    if (archive.IsStoring()) {
        archive << m_name << WORD(m_entries.GetSize());
        for (int i = 0; i < m_entries.GetSize(); ++i) {
            auto *group = DynamicDownCast<CNamedItemGroup>(m_entries[i]);
            archive << (group ? kGroup : kItem);
            // Groups go through SerializeAt, not Serialize, because Serialize would start the
            // depth again at 0 and defeat the nesting limit.
            group ? group->SerializeAt(archive, depth + 1) : m_entries[i]->Serialize(archive);
        }
        return;
    }
    WORD count, kind;
    archive >> m_name >> count;
    for (; count > 0; --count) {
        archive >> kind;
        if (kind == kItem) {
            // The unique_ptr owns the entry until it has been read completely, so an exception in
            // between frees it and no half-read entry joins the array.
            auto item = std::make_unique<CNamedDataItem>();
            item->Serialize(archive);
            m_entries.Add(std::move(item));
        } else {
            auto group = std::make_unique<CNamedItemGroup>();
            group->SerializeAt(archive, depth + 1);
            m_entries.Add(std::move(group));
        }
    }
}
