/*
 * Writes and reads linked objects so that an object or class is stored in full once and afterwards
 * only by its index. A new entry is stored without its index, so storing and loading have to
 * number entries in the same order: the class first, then the object, then whatever its Serialize
 * meets. ReadTag brings the tag forms into one DWORD, whose bit 31 tells classes from objects.
 */
#include "platform/data/files/archive.h"

#include <cstring>
#include <utility>

// Objects and classes share one row of indexes, which grows by one with each new one of either.
static constexpr WORD kLongTag = 0x7FFF;
static constexpr WORD kNewClassTag = 0xFFFF;
static constexpr WORD kClassBit = 0x8000;
static constexpr DWORD kLongClassBit = 0x80000000;
static constexpr DWORD kNewClass = 0xFFFFFFFF; // as ReadTag returns it
static constexpr DWORD kMaxIndex = 0x3FFFFFFE;
static constexpr int kMaxClassName = 63;

namespace {

// Holds one level of nesting while it lives, also when an exception ends the scope. The limit is
// tested before the increment, because a constructor that throws gets no destructor call.
class CNesting {
public:
    explicit CNesting(int &depth) : m_depth(depth) {
        if (depth == CArchive::kMaxObjectNesting)
            ThrowArchiveException(CArchiveException::generic);
        ++depth;
    }
    ~CNesting() { --m_depth; }
    CNesting(const CNesting &) = delete;
    CNesting &operator=(const CNesting &) = delete;

private:
    int &m_depth;
};

} // namespace

DWORD CArchive::NextIndex() const {
    // While loading, the index is the place that push_back will fill in m_loaded. While storing,
    // the count starts at 1, because tag 0 stands for null.
    const std::size_t index = IsLoading() ? m_loaded.size() : m_stored.size() + 1;
    if (index >= kMaxIndex)
        Throw(CArchiveException::badIndex);
    return DWORD(index);
}

void CArchive::MapObject(const CObject *object) {
    const DWORD index = NextIndex();
    if (IsStoring())
        m_stored.emplace(object, index);
    else
        m_loaded.push_back({const_cast<CObject *>(object), nullptr});
}

// Storing.

void CArchive::WriteTag(DWORD index, DWORD classBit) {
    // Index 5 becomes 0005 for an object and 8005 for a class. 7FFF needs the long form: it would
    // collide with kLongTag, and as a class with kNewClassTag.
    if (index < kLongTag)
        *this << WORD(index | (classBit ? kClassBit : 0));
    else
        *this << kLongTag << DWORD(index | classBit);
}

void CArchive::WriteObject(const CObject *object) {
    if (!object) {
        *this << WORD(0);
        return;
    }
    // Objects are known by address, so a written one has to stay alive until the archive is done;
    // another at the same address would be stored as a reference to it.
    const auto known = m_stored.find(object);
    if (known != m_stored.end())
        return WriteTag(known->second, 0);
    const CNesting nesting(m_nObjectNesting);
    WriteClass(object->GetRuntimeClass());
    // Has to precede Serialize: an object that leads back to itself then finds its own index
    // instead of being written again.
    MapObject(object);
    const_cast<CObject *>(object)->Serialize(*this);
}

void CArchive::WriteClass(const CRuntimeClass &type) {
    if (type.schema == CRuntimeClass::kNeverStored)
        ThrowNotSupportedException();
    const auto known = m_stored.find(&type);
    if (known != m_stored.end())
        return WriteTag(known->second, kLongClassBit);
    m_stored.emplace(&type, NextIndex());
    const WORD length = WORD(std::strlen(type.name));
    *this << kNewClassTag << type.schema << length;
    Write(type.name, length);
}

// Loading. Nothing that the bytes say is believed.

DWORD CArchive::ReadTag() {
    const WORD tag = WORD(Get<2>());
    if (tag == kNewClassTag)
        return kNewClass;
    if (tag != kLongTag)
        return tag & kClassBit ? (tag & ~kClassBit) | kLongClassBit : tag;
    const DWORD longTag = Get<4>();
    // The callers would take this value for a new class.
    if (longTag == kNewClass)
        Throw(CArchiveException::badIndex);
    return longTag;
}

const CArchive::LoadedEntry &CArchive::GetLoaded(DWORD tag) const {
    const DWORD index = tag & ~kLongClassBit;
    if (index >= m_loaded.size())
        Throw(CArchiveException::badIndex);
    const LoadedEntry &entry = m_loaded[index];
    // An entry holds an object or a class; a tag of the other kind would hand out a null pointer.
    if (tag & kLongClassBit ? !entry.type : !entry.object)
        Throw(CArchiveException::badIndex);
    return entry;
}

const CRuntimeClass *CArchive::ReadNewClass(UINT &schema) {
    schema = Get<2>();
    const DWORD length = Get<2>();
    if (length > kMaxClassName)
        Throw(CArchiveException::badClass);
    // One byte more than the longest name and all zero, so that even 63 characters are followed by
    // a zero.
    char name[kMaxClassName + 1] = {};
    ReadExactly(name, length);
    const CRuntimeClass *type = CRuntimeClass::FromName(name);
    if (!type)
        Throw(CArchiveException::badClass);
    if (type->schema == CRuntimeClass::kNeverStored)
        ThrowNotSupportedException();
    if (type->schema != schema) {
        if (!type->versionable)
            Throw(CArchiveException::badSchema);
        // Later tags of this class carry only its index, so ReadClassOfTag looks the stored schema
        // up here.
        m_schemas[type] = schema;
    }
    // Called only for its limit check.
    NextIndex();
    m_loaded.push_back({nullptr, type});
    return type;
}

const CRuntimeClass *CArchive::ReadClassOfTag(DWORD tag, UINT &schema) {
    if (tag == kNewClass)
        return ReadNewClass(schema);
    if (!(tag & kLongClassBit))
        Throw(CArchiveException::badIndex);
    const CRuntimeClass *type = GetLoaded(tag).type;
    const auto stored = m_schemas.find(type);
    schema = stored != m_schemas.end() ? stored->second : type->schema;
    return type;
}

const CRuntimeClass *CArchive::ReadClass(const CRuntimeClass *requested, UINT *schema) {
    UINT stored = 0;
    const CRuntimeClass *type = ReadClassOfTag(ReadTag(), schema ? *schema : stored);
    if (requested && !type->IsDerivedFrom(*requested))
        Throw(CArchiveException::badClass);
    return type;
}

CObject *CArchive::ReadNewObject(DWORD tag, const CRuntimeClass &requested) {
    UINT schema = 0;
    const CRuntimeClass *type = ReadClassOfTag(tag, schema);
    if (!type->IsDerivedFrom(requested))
        Throw(CArchiveException::badClass);
    const CNesting nesting(m_nObjectNesting);
    std::unique_ptr<CObject> object(type->CreateObject());
    if (!object)
        ThrowMemoryException();
    MapObject(object.get());
    // Serialize may read further objects with schemas of their own; once the outer schema is put
    // back, the outer object can still ask for it.
    const UINT outerSchema = std::exchange(m_nObjectSchema, schema);
    object->Serialize(*this);
    m_nObjectSchema = outerSchema;
    return object.release();
}

CObject *CArchive::ReadObject(const CRuntimeClass &requested) {
    const DWORD tag = ReadTag();
    if (tag == 0)
        return nullptr;
    if (tag & kLongClassBit)
        return ReadNewObject(tag, requested);
    CObject *object = GetLoaded(tag).object;
    if (!object->IsKindOf(requested))
        Throw(CArchiveException::badClass);
    return object;
}

CObject *CArchive::ReadOwnedObject(const CRuntimeClass &requested) {
    const DWORD tag = ReadTag();
    // The tag of an object read before has no class bit, so ReadClassOfTag throws badIndex and no
    // object gets a second owner.
    return tag == 0 ? nullptr : ReadNewObject(tag, requested);
}

UINT CArchive::GetObjectSchema() { return std::exchange(m_nObjectSchema, UINT(-1)); }
