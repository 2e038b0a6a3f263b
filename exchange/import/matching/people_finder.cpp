#include "exchange/import/matching/people_finder.h"

#include "core/texts/texts.h"
#include "db/register.h"
#include "exchange/import/import_options.h"
#include "exchange/import/import_record.h"
#include "fields/text/text_field_value.h"

// What is left of a telephone number, say, in which two people would agree: 0341-1 is +49 341 1.
static CString NormaliseContact(const CString &text) {
    CString letters = NormaliseLetters(text);
    letters.TrimLeft("0");
    return letters;
}

static bool AreAlike(const CString &contact, const CString &other) {
    return !contact.IsEmpty() && !other.IsEmpty() && (contact.Find(other) >= 0 || other.Find(contact) >= 0);
}

// How a member is reached.
static CString FindContact(const CImportRecord &member) {
    for (int fieldId : {field::Phone, field::Mobile, field::Email, field::Address})
        if (const CString contact = NormaliseContact(member.GetText(fieldId, 0)); !contact.IsEmpty())
            return contact;
    return {};
}

CPeopleFinder::CPeopleFinder(CRegister &people, const CImportOptions &options)
    : m_people(people), m_index(people.FindIndex("d-uniq")), m_options(options), m_byWords(people) {}

CRecordFinder::CHits CPeopleFinder::Find(CImportRecord &record, int link, const CRecordFinder &finder) {
    CRecordFinder::CHits hits = finder.Find();
    if (record.GetText(field::Surname, link).IsEmpty())
        return hits;
    if (hits.exact == kNoRecord)
        hits.exact = MakeFinder(record, link).Find().exact; // a new owner
    if (hits.exact != kNoRecord)
        return hits;
    const int person = FindByWords(hits, record, link);
    if (hits.AreSimilar() && !m_options.m_promptToResolve) {
        const auto known = m_knownNames.find(GetKey(record, link));
        if (known != m_knownNames.end())
            hits.similar = known->second;
        else if (m_named.contains(hits.similar) && !IsNamedAgain(record, link, hits.similar))
            return {};
        if (!m_options.m_isTable && IsReachedOtherwise(record, link, hits.similar))
            return {};
    }
    if (person != kNoRecord && !link && record.m_wholeNames.contains(link))
        DivideNameAsHis(record, person, hits.AreSimilar());
    return hits;
}

void CPeopleFinder::Remember(const CImportRecord &record, int link, int person) {
    const bool isNewName = m_knownNames.try_emplace(GetKey(record, link), person).second;
    if (m_named.try_emplace(person, FindContact(record)).second || isNewName)
        m_byWords.Add(person);
}

// In a text file an owner is typed anew for each dog, and somebody may stand twice in a list. His title may be missing.
bool CPeopleFinder::IsNamedAgain(const CImportRecord &record, int link, int person) const {
    if (link)
        return m_options.m_isTable || record.m_wholeNames.contains(link);
    return m_options.m_isTable && AreAlike(FindContact(record), m_named.at(person));
}

// Who has another telephone, say, in another database. One value that agrees is enough, for people get new ones. Only
// an address may be that of a neighbour.
bool CPeopleFinder::IsReachedOtherwise(const CImportRecord &record, int link, int person) const {
    bool isOther = false;
    for (int fieldId : {field::Phone, field::Mobile, field::Email, field::Prefixes, field::Address}) {
        const CString given = NormaliseContact(record.GetText(fieldId, link)),
                      held = NormaliseContact(m_people.GetRecord(person).GetText(fieldId));
        if (AreAlike(given, held))
            return isOther && fieldId == field::Address;
        isOther |= !given.IsEmpty() && !held.IsEmpty();
    }
    return isOther;
}

// A name in one piece may be divided in another way by now, but has the same words.
std::string CPeopleFinder::GetKey(const CImportRecord &record, int link) const {
    return record.m_wholeNames.contains(link) ? CPeopleByWords::Normalise(record.GetName(link))
                                              : MakeFinder(record, link).GetKey().GetString();
}

CRecordFinder CPeopleFinder::MakeFinder(const CImportRecord &record, int link) const {
    return {m_people, m_index, record.m_values, link};
}

// Adds who has the same words, wherever his title and his surname begin, or else who differs in a missing title only.
int CPeopleFinder::FindByWords(CRecordFinder::CHits &hits, const CImportRecord &record, int link) {
    const bool isWhole = record.m_wholeNames.contains(link);
    const CString title = record.GetText(field::ContactTitle, link), name = record.GetName(link);
    auto [same, alike] = m_byWords.Find(name);
    for (const CString &form : CPeopleByWords::ListForms(name, title.GetLength()))
        if (alike == kNoRecord)
            alike = m_byWords.Find(form).same;
    if (same != kNoRecord)
        (isWhole ? hits.exact : hits.similar) = same;
    else if (hits.similar == kNoRecord)
        hits.similar = alike;
    return same != kNoRecord ? same : alike;
}

// A name in one piece was divided by guess.
void CPeopleFinder::DivideNameAsHis(CImportRecord &member, int person, bool keepTitle) {
    for (int part : {field::Surname, field::Forenames, field::ContactTitle})
        if (part != field::ContactTitle || !keepTitle)
            member.AddValue(m_people, MakeTextValue(part, m_people.GetRecord(person).GetText(part)), 0);
}
