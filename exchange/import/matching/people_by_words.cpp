/*
 * Looks people up by the normalised words of their names. The first Find reads the whole register
 * into m_recordNos, where Add enters each person under every form that ListForms gives; later
 * calls only look up. Whoever gets a new name or title must be passed to Add, as the register is
 * not read again.
 */
#include "exchange/import/matching/people_by_words.h"

#include "core/texts/compare.h"
#include "core/texts/texts.h"
#include "db/register.h"
#include "fields/base/field_value_ptr.h"

#include <ranges>

CPeopleByWords::CHits CPeopleByWords::Find(const CString &name) {
    if (!m_isRead) {
        m_isRead = true;
        m_people.ForEachRecordNo([this](int recordNo) { Add(recordNo); });
    }
    const std::string words = Normalise(name);
    CHits hits;
    // The numbers run downwards and each overwrites the one before, so the lowest is left. A
    // search for "Lee" puts "Dr. Lee" into titled, since his full name has one word more.
    for (int recordNo : m_recordNos[words] | std::views::reverse) // the first of them remains
        (Normalise(LoadName(recordNo, true)) == words ? hits.same : hits.titled) = recordNo;
    return hits;
}

void CPeopleByWords::Add(int recordNo) {
    const CString name = LoadName(recordNo, true);
    // The difference in length is the title with its blank: "Dr. Lee" has 7 letters, "Lee" 3, so
    // the first 4 are cut off.
    for (const CString &form : ListForms(name, name.GetLength() - LoadName(recordNo, false).GetLength()))
        m_recordNos[Normalise(form)].insert(recordNo);
}

std::vector<CString> CPeopleByWords::ListForms(const CString &name, int titleLength) {
    const CString rest = name.Mid(titleLength);
    CStringArray titles;
    // With a single title or none, last is below 1, and dropping the first or the last title would
    // give nothing new.
    const int last = SplitText(name.Left(titleLength), titles, " ") - 1;
    if (last < 1)
        return {name, rest};
    return {name, JoinStringArray(titles, " ", 1) + " " + rest, JoinStringArray(titles, " ", 0, last - 1) + " " + rest,
            rest};
}

CString CPeopleByWords::LoadName(int recordNo, bool withTitle) const {
    CFieldValuePtr value;
    CString name;
    for (int fieldId : {field::ContactTitle, field::Forenames, field::Surname}) {
        value.Load(m_people, recordNo, fieldId, ValueBeforeEdit);
        if (value.HasValue() && (withTitle || fieldId != field::ContactTitle))
            AppendWithSpace(name, value->GetText());
    }
    return name;
}

std::string CPeopleByWords::Normalise(CString name) {
    if (const int comma = name.Find(", "); comma >= 0) // "de Vries, Piet"
        name = name.Mid(comma + 2) + " " + name.Left(comma);
    CStringArray words;
    SplitText(FoldLetters(name), words, " \xA0.-");
    return JoinStringArray(words, " ").GetString();
}

std::string CPeopleByWords::FoldLetters(CString name) {
    FoldString(name, true);
    name.MakeLower();
    for (const char apostrophe : {'\x91', '\x92', '\xB4', '`'})
        name.Replace(apostrophe, '\'');
    return name.GetString();
}
