/*
 * Carries the settings of one database between memory and its registry key. LoadOrSave finds the
 * key by the file name, and Exchange then goes through the values in one sequence for both
 * directions, with load telling the helpers whether to read or write. Lists whose value is missing
 * are emptied on loading, so that the getters fall back to their defaults. Loading does not call
 * Reset: when no key opens, the members keep what they held.
 */
#include "db/document/doc_settings.h"

#include "core/files/paths.h"
#include "core/texts/numbers.h"
#include "db/record_numbers.h"
#include "persist/list_text.h"

namespace {

constexpr DWORD kSchema = 1;
constexpr int kFirstZoom = 20, kStandardZoom = 18;

// In the order of CDocSettings::List, whose value picks the name; a new member there needs its
// name here.
constexpr const char *kListNames[] = {"Form_0", "FormSavedAs_0", "ExportData", "TextFormPrintData", "ImportTextData"};

// Schema 0 had fewer zooms.
int ConvertOldZoom(UINT zoom) {
    // The old zoom is the index: 2 becomes 5, 11 becomes 18, and from 14 on the result is 18 as
    // well.
    static constexpr int kZooms[] = {0, 1, 5, 6, 8, 10, 12, 14, 15, 16, 17, kStandardZoom, 19, 20};
    return zoom < std::size(kZooms) ? kZooms[zoom] : kStandardZoom;
}

void ExchangeTexts(CRegistryKey &key, BOOL load, const CString &name, CStringArray &texts) {
    if (!load) {
        key.SetString(name, EncodeStringList(texts));
        return;
    }
    CString text;
    if (!key.QueryString(name, text) || !DecodeStringList(text, texts))
        texts.RemoveAll();
}

void ExchangeNumbers(CRegistryKey &key, BOOL load, const CString &name, CUIntArray &numbers) {
    if (!load) {
        key.SetString(name, EncodeIntList(numbers));
        return;
    }
    CString text;
    numbers.RemoveAll();
    if (key.QueryString(name, text))
        DecodeIntList(text, numbers);
}

// Loading ends at the first number that is missing.
void ExchangeRecentLists(CRegistryKey &key, BOOL load, const CString &prefix, std::vector<CRecentList> &lists) {
    const auto nameOf = [&](std::size_t number) { return prefix + FormatIntText(int(number)); };
    if (!load) {
        for (std::size_t i = 0; i < lists.size(); ++i)
            key.SetString(nameOf(i), lists[i].ToText());
        return;
    }
    lists.clear();
    CString text;
    CRecentList list;
    // The number of lists read so far is also the next number to ask for. A text that does not
    // parse ends the loop like a missing one.
    while (key.QueryString(nameOf(lists.size()), text) && list.FromText(text))
        lists.push_back(list);
}

CString PositionKey(int registerNo, const CString &indexName) { return FormatIntText(registerNo) + "_" + indexName; }

void ExchangePositions(CRegistryKey &key, BOOL load, CStringIntMap &positions) {
    CStringArray flat;
    if (!load)
        for (const auto &[name, recordNo] : positions) {
            flat.Add(name);
            flat.Add(FormatIntText(recordNo));
        }
    ExchangeTexts(key, load, "IndexPositions", flat);
    if (!load)
        return;
    positions.RemoveAll();
    // An odd count leaves no sure way to pair names with records, so all are dropped; a pair whose
    // record is no number is skipped alone.
    if (flat.GetSize() % 2 != 0)
        return;
    for (int i = 0; i < flat.GetSize(); i += 2)
        if (int recordNo; ParseIntText(flat[i + 1], recordNo))
            positions.SetAt(flat[i], recordNo);
}

} // namespace

// Databases of one name share their settings, whatever their folders.
void CDocSettings::LoadOrSave(const CString &databasePath, BOOL load) {
    CString name;
    SplitFolderAndName(databasePath, nullptr, &name);
    name.MakeLower();
    CRegistryKey key;
    if (!name.IsEmpty() && OpenRegistryKey(key, "DocSettings\\" + name))
        Exchange(key, load);
}

void CDocSettings::Reset() {
    m_indexNames.RemoveAll();
    for (CStringArray &list : m_lists)
        list.RemoveAll();
    m_dataViews.RemoveAll();
    m_zooms.RemoveAll();
    m_indexPositions.RemoveAll();
    m_docFormPrints.clear();
    m_textFormPrints.clear();
    m_inconsistencyChecks = 0;
}

void CDocSettings::Exchange(CRegistryKey &key, BOOL load) {
    // Stays 0 when the key has no such value, which marks it as old.
    DWORD schema = 0;
    if (load)
        key.QueryDWord("Schema", schema);
    else
        key.SetDWord("Schema", kSchema);
    ExchangeTexts(key, load, "Indexes", m_indexNames);
    ExchangeNumbers(key, load, "DataViews", m_dataViews);
    for (int list = 0; list < kLists; ++list)
        ExchangeTexts(key, load, kListNames[list], m_lists[list]);
    ExchangeNumbers(key, load, "Zooms", m_zooms);
    // Must run once only: 2 becomes 5, and a second time 5 would become 10. Saving writes schema
    // 1, so converted zooms are not taken for old ones.
    if (load && schema < kSchema)
        for (UINT &zoom : m_zooms)
            zoom = ConvertOldZoom(zoom);
    ExchangeRecentLists(key, load, "MRUDocFormPrint_", m_docFormPrints);
    ExchangeRecentLists(key, load, "MRUTextFormPrint_", m_textFormPrints);
    ExchangePositions(key, load, m_indexPositions);
    if (!load) {
        key.SetDWord("InconsistencyChecks", m_inconsistencyChecks);
        return;
    }
    m_inconsistencyChecks = 0;
    key.QueryDWord("InconsistencyChecks", m_inconsistencyChecks);
}

int CDocSettings::GetIndexPosition(int registerNo, const CString &indexName) const {
    const int *const recordNo = m_indexPositions.Find(PositionKey(registerNo, indexName));
    return recordNo ? *recordNo : kNoRecord;
}

void CDocSettings::SetIndexPosition(int registerNo, const CString &indexName, int recordNo) {
    m_indexPositions.SetAt(PositionKey(registerNo, indexName), recordNo);
}

int CDocSettings::GetDataView(int number) const {
    return number < m_dataViews.GetSize() ? int(m_dataViews[number]) : 0;
}

void CDocSettings::SetDataView(int number, int value) { m_dataViews.SetAtGrow(number, UINT(value)); }

int CDocSettings::GetZoom(int slot) const { return slot < m_zooms.GetSize() ? int(m_zooms[slot]) : kFirstZoom; }

void CDocSettings::SetZoom(int slot, int zoom) {
    // Slots passed over get the standard zoom. After slot 2 is set in an empty list, slots 0 and 1
    // read 18, not the 20 that GetZoom gives for an absent slot.
    while (m_zooms.GetSize() <= slot)
        m_zooms.Add(kStandardZoom);
    m_zooms[slot] = UINT(zoom);
}

CRecentList &CDocSettings::GetRecentList(std::vector<CRecentList> &lists, int number) {
    // A negative number returns a scratch list, blanked at each such call, so nothing written to
    // it lasts. Other references hold only until the lists grow or are cleared.
    if (number < 0) {
        lists.clear();
        static CRecentList none;
        return none = CRecentList();
    }
    if (number >= int(lists.size()))
        lists.resize(number + 1);
    return lists[number];
}
