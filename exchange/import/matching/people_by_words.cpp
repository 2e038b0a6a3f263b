#include "exchange/import/matching/people_by_words.h"

#include "core/texts/compare.h"
#include "core/texts/texts.h"
#include "db/register.h"
#include "fields/base/field_value_ptr.h"

std::vector<int> CPeopleByWords::Find(const CString &name) {
    if (!m_isRead) {
        m_isRead = true;
        m_people.ForEachRecordNo([this](int recordNo) { Add(recordNo); });
    }
    const auto found = m_recordNos.find(Normalise(name));
    return found == m_recordNos.end() ? std::vector<int>() : found->second;
}

void CPeopleByWords::Add(int recordNo) {
    if (!m_isRead)
        return;
    CFieldValuePtr value;
    CString forenames, surname;
    value.Load(m_people, recordNo, field::Forenames, ValueBeforeEdit);
    value.GetText(forenames);
    value.Load(m_people, recordNo, field::Surname, ValueBeforeEdit);
    value.GetText(surname);
    m_recordNos[Normalise(forenames + " " + surname)].push_back(recordNo);
}

std::string CPeopleByWords::Normalise(CString name) {
    FoldString(name, true);
    name.MakeLower();
    CStringArray words;
    SplitText(name, words, " .");
    return JoinStringArray(words, " ").GetString();
}
