#include "db/lists/entry_compare_data.h"

#include "core/errors.h"
#include "fields/base/field_value_ptr.h"
#include "platform/data/archive.h"

static constexpr WORD kMark = 0xFD11;
static constexpr WORD kVersion = 0;

int CEntryCompareData::Compare(CFieldRegister &reg, int recordA, int recordB, ValueVersion version) const {
    for (int i = 0; i < m_components.GetSize(); ++i) {
        const CFieldCompareData &component = *m_components[i];
        CFieldValuePtr a, b;
        a.Load(reg, recordA, component.m_fieldId, version);
        b.Load(reg, recordB, component.m_fieldId, version);
        const int order = a.HasValue() && b.HasValue() ? a->Compare(*b, reg, component, version)
                                                       : int(b.HasValue()) - int(a.HasValue());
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
