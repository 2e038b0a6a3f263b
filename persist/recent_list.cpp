#include "persist/recent_list.h"

#include "core/files/paths.h"
#include "core/texts/numbers.h"
#include "persist/list_text.h"

#include <algorithm>

void CRecentList::Add(const CString &entry) {
    const CString added = m_mode ? NormalisePath(entry) : entry;
    if (added.IsEmpty())
        return;
    const int count = m_entries.GetSize();
    const auto old = std::find(m_entries.begin(), m_entries.end(), added);
    if (old != m_entries.end())
        m_entries.RemoveAt(int(old - m_entries.begin()));
    if (count >= m_maximum)
        m_entries.SetSize(std::max(count - 1, 0));
    m_entries.InsertAt(0, added);
}

void CRecentList::RemoveAt(int index) {
    if (index >= 0 && index < m_entries.GetSize())
        m_entries.RemoveAt(index);
}

CString CRecentList::ToText() const {
    return EncodeStringList({"a", TriStateName(m_mode), FormatIntText(m_maximum), EncodeStringList(m_entries)});
}

BOOL CRecentList::FromText(const CString &text) {
    m_entries.RemoveAll();
    m_maximum = kDefaultMaximum;
    CStringArray items;
    if (!DecodeStringList(text.View(), items) || items.GetSize() != 4 || items[0] != "a")
        return FALSE;
    int maximum;
    if (!ParseTriState(items[1].View(), m_mode) || !ParseIntText(items[2].View(), maximum) || maximum < 1)
        return FALSE;
    m_maximum = maximum;
    return DecodeStringList(items[3].View(), m_entries) && m_entries.GetSize() <= m_maximum;
}

void CRecentList::Serialize(CArchive &archive) {
    if (archive.IsStoring())
        archive << BYTE(1) << LONG(m_mode) << LONG(m_maximum);
    else {
        BYTE version;
        LONG mode, maximum;
        archive >> version;
        if (version != 1)
            ThrowArchiveException(CArchiveException::generic);
        archive >> mode >> maximum;
        if (maximum < 1)
            ThrowArchiveException(CArchiveException::generic);
        m_mode = mode;
        m_maximum = maximum;
    }
    SerializeTexts(archive, m_entries);
}

BOOL CRecentList::ExchangeSettings(BOOL saving, CRegistryKey &key) {
    BOOL success = TRUE;
    ExchangeRegDWord(success, saving, key, "Mode", m_mode, 0);
    ExchangeRegDWordInRange(success, saving, key, "Max", m_maximum, kDefaultMaximum, 1, kDefaultMaximum);
    int count = m_entries.GetSize();
    ExchangeRegDWordInRange(success, saving, key, "Count", count, 0, 0, m_maximum);
    m_entries.SetSize(count);
    for (int i = 0; i < count; ++i)
        ExchangeRegString(success, saving, key, CString("Item") + char('0' + i), m_entries[i], "");
    return success;
}
