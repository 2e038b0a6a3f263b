/*
 * Orders records by a list of field comparisons and stores that list. Compare sets up a
 * CRecordComparison for a single pair; whoever compares one record with many keeps that object and
 * calls CompareTo repeatedly, so the record's own values are loaded just once.
 */
#include "db/lists/entry_compare_data.h"

#include "core/program/errors.h"

#include "platform/data/files/archive.h"
#include <utility>

static constexpr WORD kMark = 0xFD11;
static constexpr WORD kVersion = 0;

int CEntryCompareData::Compare(CFieldRegister &reg, int recordA, int recordB, ValueVersion version) const {
    return CRecordComparison(*this, reg, recordA, version).CompareTo(recordB);
}

int CRecordComparison::CompareTo(int other) {
    for (int i = 0; i < int(m_parts.size()); ++i) {
        const CFieldCompareData &component = *m_order.m_components[i];
        CPart &part = m_parts[i];
        // An own value is loaded when its component is first reached, so a tie-breaker that is
        // never needed costs no reading.
        if (!std::exchange(part.isRead, true))
            part.own.Load(m_register, m_recordNo, component.m_fieldId, m_version);
        part.other.Load(m_register, other, component.m_fieldId, m_version);
        // With one value missing the result is fixed here, without asking the component for its
        // direction: own present and other missing gives 0 - 1 = -1, own first. With both missing
        // it is 0, and the next component decides.
        const bool hasOwn = part.own.HasValue(), hasOther = part.other.HasValue();
        const int order = hasOwn && hasOther ? part.own->Compare(*part.other, m_register, component, m_version)
                                             : int(hasOther) - int(hasOwn);
        if (order != 0)
            return order;
    }
    return 0;
}

void CEntryCompareData::Serialize(CArchive &archive) {
    if (archive.IsStoring()) {
        archive << kMark << kVersion;
        return m_components.Serialize(archive);
    }
    // The old components go before anything is checked, so after a format error the order is
    // empty.
    m_components.DeleteAll();
    WORD mark, version;
    archive >> mark;
    if (mark != kMark)
        ThrowFileFormatError(8039, 1);
    archive >> version;
    if (version != kVersion)
        ThrowFileFormatError(8082, 2);
    m_components.Serialize(archive);
}
