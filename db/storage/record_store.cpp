/*
 * Hands out the records of a register as objects, unpacking them from clusters of 32 on demand,
 * and frees objects again when too many are loaded. Clusters with objects form a list from
 * m_newest to m_oldest; TouchCluster moves one to the front, and Trim works from the other end.
 * m_loadedCount must match the objects in all clusters, so whatever places or removes one adjusts
 * it. An object that is changed has to be marked dirty, or Trim may free it together with the
 * change.
 */
#include "db/storage/record_store.h"

#include "core/program/errors.h"
#include "core/program/machine.h"
#include "core/program/messages.h"
#include "core/program/preferences.h"
#include "db/register.h"
#include "platform/data/base/require.h"

static constexpr int kSlots = CCluster::kSlots;

CRecordStore::CRecordStore(CRegister &reg)
    : m_register(reg), m_limit(GetUnpackedRecordLimit()), m_target(m_limit / 2) {}
CRecordStore::~CRecordStore() = default;

int CRecordStore::GetUnpackedRecordLimit() {
    static constexpr int kByMachineClass[] = {1000, 1000, 5000, 10000, 20000};
    return g_nMaxCacheSize > 0 ? g_nMaxCacheSize * 1000 : kByMachineClass[GetMachineClass()];
}

// Reading.

CRecord &CRecordStore::GetRecord(int recordNo) {
    Require(m_numbers.IsUsed(recordNo));
    CCluster &cluster = TouchCluster(recordNo);
    const int slot = recordNo % kSlots;
    if (cluster.IsLoaded(slot))
        return *cluster.GetRecord(slot);
    ++m_loadedCount;
    if (!cluster.UnpackRecord(m_register, slot))
        FatalBox(nullptr, 0,
                 cluster.GetPacked(slot).fields.empty() ? "Data corruption error (unpacking entry - insufficient data)"
                                                        : "Data corruption error (unpacking entry)");
    return *cluster.GetRecord(slot);
}

CRecord *CRecordStore::FindLoadedRecord(int recordNo) const {
    const CCluster *const cluster = GetCluster(recordNo / kSlots);
    return cluster ? cluster->GetRecord(recordNo % kSlots) : nullptr;
}

CCluster::CPackedEntry CRecordStore::GetPacked(int recordNo) const {
    const CCluster *const cluster = GetCluster(recordNo / kSlots);
    return cluster ? cluster->GetPacked(recordNo % kSlots) : CCluster::CPackedEntry();
}

int CRecordStore::CountBackRefs(int recordNo, LinkRoles roles) const {
    // A loaded object may have changed since it was packed, so it is asked first; otherwise the
    // packed links are counted without making an object.
    if (const CRecord *record = FindLoadedRecord(recordNo))
        return record->m_backRefs.CountRoles(roles);
    const int count = CBackRefs::CountRoles(GetPacked(recordNo).backRefs, roles);
    if (count < 0)
        FatalBox(nullptr, 0, "Data corruption error (determining backref count)");
    return count;
}

// Placing objects.

void CRecordStore::Insert(std::unique_ptr<CRecord> record) {
    // Insert expects a slot without an object, as the count rises in any case.
    const int recordNo = record->GetRecordNo();
    TouchCluster(recordNo).SetRecord(recordNo % kSlots, std::move(record));
    ++m_loadedCount;
}

std::unique_ptr<CRecord> CRecordStore::Replace(std::unique_ptr<CRecord> record) {
    const int recordNo = record->GetRecordNo();
    // Loads the old object if need be, so that there is one to return and the count stays right:
    // one goes, one comes.
    GetRecord(recordNo);
    return GetCluster(recordNo / kSlots)->SetRecord(recordNo % kSlots, std::move(record));
}

void CRecordStore::Remove(int recordNo) {
    CCluster &cluster = *GetCluster(recordNo / kSlots);
    if (cluster.SetRecord(recordNo % kSlots, nullptr))
        --m_loadedCount;
    if (cluster.GetRecordCount() == 0)
        Unlink(cluster);
}

void CRecordStore::MarkDirty(int recordNo) { GetCluster(recordNo / kSlots)->MarkDirty(recordNo % kSlots); }

void CRecordStore::Unpin(int recordNo) {
    const auto pin = m_pins.find(recordNo);
    if (--pin->second == 0)
        m_pins.erase(pin);
}

// With record 101 pinned, cluster 3 gets bit 5, as 3 * 32 + 5 = 101.
DWORD CRecordStore::GetPinned(int cluster) const {
    DWORD pinned = 0;
    for (int slot = 0; slot < kSlots && !m_pins.empty(); ++slot)
        if (m_pins.contains(cluster * kSlots + slot))
            pinned |= 1u << slot;
    return pinned;
}

// Memory.

CCluster &CRecordStore::TouchCluster(int recordNo) {
    const int number = recordNo / kSlots;
    if (number >= GetClusterCount())
        m_clusters.resize(number + 1);
    if (!m_clusters[number])
        m_clusters[number] = std::make_unique<CCluster>(number);
    CCluster &cluster = *m_clusters[number];
    if (&cluster == m_newest)
        return cluster;
    // For a cluster that is not in the list this does nothing. The callers put an object into the
    // cluster that they touch, which keeps the list to clusters with objects.
    Unlink(cluster);
    cluster.m_older = m_newest;
    (m_newest ? m_newest->m_newer : m_oldest) = &cluster;
    m_newest = &cluster;
    return cluster;
}

void CRecordStore::Unlink(CCluster &cluster) {
    if (cluster.m_newer)
        cluster.m_newer->m_older = cluster.m_older;
    else if (m_newest == &cluster)
        m_newest = cluster.m_older;
    if (cluster.m_older)
        cluster.m_older->m_newer = cluster.m_newer;
    else if (m_oldest == &cluster)
        m_oldest = cluster.m_newer;
    cluster.m_newer = cluster.m_older = nullptr;
}

// Packing such a cluster would free nothing, as held records stay dirty.
static bool HoldsAllRecords(const CCluster &cluster) {
    for (int slot = 0; slot < kSlots; ++slot)
        if (const CRecord *record = cluster.GetRecord(slot); record && !record->IsHeld())
            return false;
    return true;
}

// What is clean costs nothing to free, so records are packed only when that is not enough.
void CRecordStore::Trim(BOOL insideTransaction) {
    if (m_loadedCount <= (insideTransaction ? std::max(m_limit, m_nextTrim) : m_limit))
        return;
    // The first pass frees what is clean, the second packs first. Both stop as soon as the target
    // is reached.
    for (bool packs : {false, true})
        for (CCluster *cluster = m_oldest, *next; cluster && m_loadedCount > m_target; cluster = next) {
            // Unlink clears the links, so the next one is noted first.
            next = cluster->m_newer;
            if (packs && !HoldsAllRecords(*cluster))
                cluster->Repack(m_numbers.GetWord(cluster->GetNumber()));
            m_loadedCount -= cluster->FreeCleanRecords(GetPinned(cluster->GetNumber()));
            if (cluster->GetRecordCount() == 0)
                Unlink(*cluster);
        }
    // With a limit of 10000, a target of 5000 and 40000 records still loaded, the next look inside
    // a transaction comes above 50000; with 8000 loaded, above 13000.
    m_nextTrim = m_loadedCount + std::max(m_limit - m_target, m_loadedCount / 4);
}

BOOL CRecordStore::Salvage(int recordNo) {
    CCluster &cluster = TouchCluster(recordNo);
    const int slot = recordNo % kSlots;
    if (!cluster.IsLoaded(slot)) {
        // A failed unpacking leaves an object without values, which Remove takes away and counts
        // off again.
        ++m_loadedCount;
        if (!cluster.UnpackRecord(m_register, slot, FALSE)) {
            Remove(recordNo);
            return FALSE;
        }
    }
    cluster.GetRecord(slot)->m_backRefs.Clear();
    cluster.MarkDirty(slot);
    return TRUE;
}

void CRecordStore::RepackCluster(int number) {
    if (CCluster *cluster = GetCluster(number))
        cluster->Repack(m_numbers.GetWord(number));
}

void CRecordStore::Reset() {
    m_numbers.Reset();
    m_clusters.clear();
    m_newest = m_oldest = nullptr;
    m_loadedCount = m_nextTrim = 0;
}

void CRecordStore::Serialize(CArchive &archive) {
    m_numbers.Serialize(archive);
    // A highest number of 70 makes (70 + 32) / 32 = 3 clusters, for the records 0 to 95.
    if (archive.IsLoading())
        m_clusters.resize((m_numbers.GetHighest() + kSlots) / kSlots);
    for (int i = 0; i < GetClusterCount(); ++i) {
        if (m_numbers.GetWord(i) == 0)
            continue;
        if (archive.IsStoring()) {
            // What is stored is the packed form, which lacks the changes of dirty objects until
            // they are packed here.
            RepackCluster(i);
            archive << DWORD(i);
        } else {
            DWORD number;
            archive >> number;
            if (number != DWORD(i))
                ThrowFileFormatError(8015, 3);
            m_clusters[i] = std::make_unique<CCluster>(i);
        }
        m_clusters[i]->Serialize(archive);
    }
}
