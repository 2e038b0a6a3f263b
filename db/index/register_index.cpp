/*
 * Keeps a sorted, filtered list of record numbers in step with its register, in two ways.
 * SetCriteria and Rebuild replace the entries as a whole, from another index or through the index
 * builder; InsertRecord and RemoveRecord change one entry at the place that the sort order gives.
 * Either way m_runKeys must learn from which position its keys are outdated, and m_beginnings must
 * lose the texts of records that leave. The rest checks the entries in idle time and stores or
 * loads them, with Reset as the state to fall back on.
 */
#include "db/index/register_index.h"

#include "core/program/errors.h"
#include "core/program/messages.h"
#include "core/terms/terms.h"
#include "db/engine_host.h"
#include "db/index/index_builder.h"
#include "db/view_redraw_lock.h"
#include "fields/base/stored_block.h"

CRegisterIndex::CRegisterIndex(CRegister &reg) : m_register(reg), m_runKeys(reg.GetPrototype()) {}

CRegisterIndex::CRegisterIndex(CRegister &reg, const CDefinition &definition)
    : m_name(definition.name), m_displayName(ExpandTerms(definition.description.View())),
      m_sortOrder(definition.sortOrder), m_filter(definition.filter), m_immediate(definition.immediate),
      m_columns(definition.columns), m_kindNumber(definition.kindNumber),
      m_isNamed(!definition.description.IsEmpty() && !m_name.IsEmpty() && m_name.CompareNoCase("subset") != 0),
      m_listFlag(definition.listFlag), m_register(reg), m_runKeys(reg.GetPrototype()) {
    if (m_columns.IsEmpty())
        for (int i = 0; i < m_sortOrder.m_components.GetSize(); ++i)
            m_columns.Add(CCustomColumn(m_sortOrder.m_components[i]->m_fieldId));
    // Copied after the columns are filled in, so that Reset brings back the sort fields even when
    // the definition gave no columns: an order by fields 3 and 8 yields columns 3 and 8 both
    // times.
    m_defaultColumns = m_columns;
}

void CRegisterIndex::Reset() {
    SetEntries({});
    m_columns = m_defaultColumns;
    m_normalImage = m_disabledImage = -1;
}

// Contents.

void CRegisterIndex::SetCriteria(const CEntryCompareData &sortOrder, const CEntryMatchData &filter,
                                 CRegisterIndex *source) {
    m_sortOrder = sortOrder;
    m_filter = filter;
    m_isInFile = false;
    // An index that takes all records gains nothing from a source. When none is found for the
    // others either, Rebuild gets null and reads the register.
    if (!source && !TakesAllRecords()) // otherwise this index might be chosen, with the entries of its old filter
        source = m_register.m_indexes.ChooseSourceIndex(m_filter, m_immediate);
    Rebuild(source);
}

void CRegisterIndex::Rebuild(CRegisterIndex *source, CProgress *progress, BOOL forceTrim) {
    const CViewRedrawLock lock(&m_register.GetDocument());
    if (source)
        return TakeFrom(*source);
    CRegisterIndex *const self = this;
    BuildRegisterIndexes(m_register, {&self, 1}, progress, CurrentValue, forceTrim);
}

void CRegisterIndex::TakeFrom(CRegisterIndex &source) {
    // The source may be sorted in any other way: its matches are gathered first and then sorted by
    // this index's own order.
    std::vector<int> taken = FindMatches(source, m_filter);
    SortRecordNumbers(m_register, taken, m_sortOrder);
    SetEntries(taken);
}

// The numbers must come sorted by m_sortOrder, equal records by number, because later searches for
// a place rely on it and nothing is sorted here.
void CRegisterIndex::SetEntries(std::span<const int> recordNos) {
    m_entries.Assign(recordNos);
    m_beginnings.RemoveAll();
    m_runKeys.OutdateFrom(0);
}

// Does not look whether the record is already listed. One whose values change must first leave by
// the old values, or it would stand here twice.
int CRegisterIndex::InsertRecord(int recordNo, ValueVersion version) {
    if (!m_filter.Matches(m_register, recordNo, version))
        return -1;
    const int position = FindPlace(recordNo, version);
    m_entries.InsertAt(position, recordNo);
    // Keys before the new entry still hold: after an insertion at position 5, those of 0 to 4
    // stay.
    m_runKeys.OutdateFrom(position);
    return position;
}

// The version must name the values by which the record was sorted in, since the search goes to the
// place that these values give.
BOOL CRegisterIndex::RemoveRecord(int recordNo, ValueVersion version) {
    const int position = FindRecordPosition(recordNo, version);
    // Comes after the search, which may itself read and keep this record's beginning, and before
    // the early return, so that no old text outlives the record's values even when it was not
    // listed.
    m_beginnings.Remove(recordNo);
    if (position < 0)
        return FALSE;
    m_entries.RemoveAt(position);
    m_runKeys.OutdateFrom(position);
    return TRUE;
}

// The idle check.

BOOL CRegisterIndex::CheckStep(BOOL &repairRequested) {
    constexpr int kEntriesPerStep = 500;
    m_checkPosition = std::max(m_checkPosition, 0);
    const int end = std::min(m_checkPosition + kEntriesPerStep, m_entries.GetSize());
    for (; m_checkPosition < end; ++m_checkPosition)
        if (const int recordNo = m_entries[m_checkPosition]; !m_register.IsUsed(recordNo))
            FatalBox(nullptr, 0,
                     "beta error: entry %d invalid in '%s' index '%s': please report to Morvane together with details "
                     "of exactly what you just did",
                     recordNo, m_register.GetDisplayName().GetString(), ExpandTerms(m_displayName.View()).GetString());
    if (m_checkPosition < m_entries.GetSize())
        return TRUE;

    std::vector<bool> seen(kRecordLimit);
    int position = 0;
    for (int recordNo : m_entries) {
        if (seen[recordNo]) {
            // This is the place of the second occurrence: 2 for the entries 4, 7, 4.
            repairRequested = AskAboutDuplicate(position);
            break;
        }
        seen[recordNo] = true;
        ++position;
    }
    return FALSE;
}

BOOL CRegisterIndex::AskAboutDuplicate(int position) {
    const int recordNo = m_entries[position];
    if (AskYesNoWarning(
            nullptr, 0,
            "'%s' index '%s' contains duplicates. It is necessary to rebuild the database indexes. Click Yes to "
            "rebuild, or No to exit. IMPORTANT: If you click No, all changes made to the database since it was last "
            "saved will be lost.\n\nThis error should not normally occur. Please report to Morvane together with "
            "details of exactly what you just did, together with this information: first duplicate='%s', ent=%d, "
            "pos=%d",
            m_register.GetDisplayName().GetString(), ExpandTerms(m_displayName.View()).GetString(),
            m_register.GetRecordTitle(recordNo).GetString(), recordNo, position))
        return TRUE;
    FatalBox(nullptr, 0, "Program will now terminate");
    return FALSE;
}

void CRegisterIndex::SavePosition(int recordNo) {
    m_register.GetDocument().GetSettings().SetIndexPosition(m_register.GetId(), m_name, recordNo);
}

int CRegisterIndex::LoadPosition() const {
    return m_register.GetDocument().GetSettings().GetIndexPosition(m_register.GetId(), m_name);
}

// The stored form.

namespace {

constexpr CStoredBlock kBlock{0x8D, 3, 8058, 8101};
constexpr UINT kInvalidOrder = 8009, kInvalidFilter = 8011, kInvalidColumns = 8017;

} // namespace

void CRegisterIndex::Serialize(CArchive &archive) {
    if (archive.IsStoring())
        return Store(archive);
    // Load fills m_entries without SetEntries, so the beginnings kept for the former entries must
    // go here.
    Reset();
    try {
        Load(archive);
    } catch (...) {
        Reset();
        throw;
    }
}

// Load reads in this same order, so a field added here needs a higher block version and a
// condition there. The entries stand before the section and are not covered by its checksum.
void CRegisterIndex::Store(CArchive &archive) {
    ExchangeBlockHead(archive, kBlock);
    m_entries.Serialize(archive);
    archive.BeginCrcSection();
    archive << WORD(m_immediate);
    m_sortOrder.Serialize(archive);
    m_filter.Serialize(archive);
    archive << m_name << m_displayName << m_searchName;
    m_columns.Serialize(archive);
    archive << DWORD(m_normalImage) << DWORD(m_disabledImage);
    m_runKeys.Serialize(archive);
    archive << WORD(m_isNamed) << DWORD(m_kindNumber);
    archive.EndCrcSection();
    // Set last, so that an exception while writing does not mark the index as stored.
    m_isInFile = true;
}

void CRegisterIndex::Load(CArchive &archive) {
    const BYTE version = ExchangeBlockHead(archive, kBlock);
    m_entries.Serialize(archive);
    archive.BeginCrcSection();
    WORD immediate, isNamed;
    // Blocks before version 2 hold no kind number; this default becomes -1 again below, the value
    // for none given.
    DWORD normalImage, disabledImage, kindNumber = DWORD(-1);
    archive >> immediate;
    m_sortOrder.Serialize(archive);
    m_filter.Serialize(archive);
    archive >> m_name >> m_displayName;
    if (version >= 1)
        archive >> m_searchName;
    if (version >= 3)
        m_columns.Serialize(archive);
    else
        m_columns.LoadFieldIds(archive);
    archive >> normalImage >> disabledImage;
    m_runKeys.Serialize(archive);
    archive >> isNamed;
    if (version >= 2)
        archive >> kindNumber;
    // The values read into locals reach the members only once the checksum agrees.
    if (!archive.EndCrcSection())
        ThrowArchiveException(CArchiveException::generic, archive.GetFileName());

    m_isInFile = true;
    m_immediate = immediate != 0;
    m_isNamed = isNamed != 0;
    m_normalImage = int(normalImage);
    m_disabledImage = int(disabledImage);
    m_kindNumber = int(kindNumber);
    // A matching checksum shows that the bytes are as written, not that they suit this register.
    // Whatever is thrown here passes through Serialize, which resets the index.
    if (!m_sortOrder.m_components.FitsRegister(m_register))
        ThrowFileFormatError(kInvalidOrder, 3);
    if (!m_filter.m_conditions.FitsRegister(m_register))
        ThrowFileFormatError(kInvalidFilter, 3);
    if (!m_columns.FitsRegister(m_register))
        ThrowFileFormatError(kInvalidColumns, 3);
}
