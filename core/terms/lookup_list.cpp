/*
 * Loads pairs of texts from a file and finds replacements by binary search. Load sorts with
 * FoldCompareNoCase and Lookup searches with the same comparison; the two must stay alike or
 * entries go unfound. Load drops the old entries even when reading then fails, and pointers from
 * earlier lookups die with them.
 */
#include "core/terms/lookup_list.h"

#include "core/files/files.h"
#include "core/texts/compare.h"
#include "core/texts/texts.h"
#include "core/texts/utf8.h"
#include "platform/data/base/code_page.h"

#include <algorithm>

static void ConvertIfUtf8(CStringArray &lines) {
    // UTF-8 is judged for the whole file: a single invalid line leaves all of them as they were
    // read.
    if (lines.IsEmpty() || !std::ranges::all_of(lines, [](const CString &line) { return IsValidUtf8(line); }))
        return;
    if (lines[0].View().starts_with(kByteOrderMark))
        lines[0].Delete(0, int(kByteOrderMark.size()));
    for (CString &line : lines)
        line = TextFromUtf8(line);
}

BOOL CLookupList::Load(const CString &path, CString &error, char separator) {
    m_entries.clear();
    CStringArray lines;
    if (!ReadTextFileLines(lines, path, kTextFile, TRUE, &error))
        return FALSE;
    ConvertIfUtf8(lines);
    for (const CString &line : lines) {
        // Only the first separator splits: "a,b,c" maps "a" to "b,c". Lines without one are
        // skipped.
        const int end = line.Find(separator);
        if (end < 0)
            continue;
        Entry entry{line.Left(end), line.Mid(end + 1)};
        TrimString(entry.text);
        TrimString(entry.replacement);
        m_entries.push_back(std::move(entry));
    }
    // The sort is stable, so equal texts keep the order of the file and lower_bound meets the
    // first of them.
    std::stable_sort(m_entries.begin(), m_entries.end(), [](const Entry &a, const Entry &b) {
        return FoldCompareNoCase(a.text.View(), b.text.View()) < 0;
    });
    return TRUE;
}

const CString *CLookupList::Lookup(const CString &text, int *index) const {
    const auto found =
        std::lower_bound(m_entries.begin(), m_entries.end(), text, [](const Entry &entry, const CString &sought) {
            return FoldCompareNoCase(entry.text.View(), sought.View()) < 0;
        });
    if (found == m_entries.end() || FoldCompareNoCase(found->text.View(), text.View()) != 0)
        return nullptr;
    // This is the place in the sorted list, not the line of the file.
    if (index)
        *index = int(found - m_entries.begin());
    return &found->replacement;
}
