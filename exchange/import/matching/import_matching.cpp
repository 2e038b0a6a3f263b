#include "core/program/messages.h"
#include "core/program/preferences.h"
#include "core/texts/compare.h"
#include "core/texts/texts.h"
#include "db/engine_host.h"
#include "db/registers_document.h"
#include "exchange/import/import_options.h"
#include "exchange/import/matching/import_pass.h"
#include "exchange/import/matching/record_finder.h"
#include "fields/base/field_value_ptr.h"
#include "fields/text/text_field_value.h"

#include <algorithm>

namespace {

constexpr char kAmbiguity[] = "Resolve Ambiguity", kAmbiguousLink[] = "Resolve Ambiguous Link";

CString LoadText(CRegister &reg, int recordNo, int fieldId) {
    CFieldValuePtr value;
    CString text;
    value.Load(reg, recordNo, fieldId, ValueBeforeEdit);
    value.GetText(text);
    return text;
}

struct CReading {
    CString title, rest;
};

// A name in one piece doesn't say where its title ends: "Fam. Ray". The surname may stand first: "de Vries, Piet".
std::vector<CReading> ReadWholeName(const CString &name) {
    constexpr int kMostTitleWords = 4; // "Herr Prof. Dr. med."
    const int comma = name.Find(", ");
    std::vector<CReading> readings;
    for (const CString &text : {name, comma < 0 ? CString() : name.Mid(comma + 2) + " " + name.Left(comma)}) {
        CStringArray words;
        SplitText(text, words, " ");
        for (int i = 0; i < words.GetSize() && i <= kMostTitleWords; ++i)
            readings.push_back({i > 0 ? JoinStringArray(words, " ", 0, i - 1) : "", JoinStringArray(words, " ", i)});
    }
    return readings;
}

std::optional<int> Pick(const CRecordFinder &finder, int firstHit, int excluded, const char *title,
                        const CString &prompt) {
    const int recordNo = g_engineHost.pickRecord(
        finder.GetIndex(),
        {.excludedRecord = excluded, .title = title, .prompt = prompt, .parent = nullptr, .selectedRecord = firstHit});
    return recordNo == kNoRecord ? std::nullopt : std::optional(recordNo);
}

} // namespace

CRecordFinder CImportPass::MakeFinder(CRegister &reg, int link, const std::vector<CImportValue> &values) {
    CRegister &searched = link ? *reg.LinkedRegister(link) : reg;
    const auto [place, isNew] = m_indexes.try_emplace({reg.GetId(), link});
    if (isNew)
        place->second = searched.FindIndex(link ? reg.Schema().GetField(link).link->indexName : "d-uniq");
    return {searched, place->second, values, link};
}

// --- Whom a name means; the rule stands in docs/import.md

CRecordFinder::CHits CImportPass::FindNamed(const CRecordFinder &finder, int link, int heldRecord) {
    CRecordFinder::CHits hits = finder.Find();
    if (finder.GetRegister().GetId() != kContactRegister || m_record.GetText(field::Surname, link).IsEmpty())
        return hits;
    const CRecordFinder given = MakeFinder(*m_record.m_register, link, m_record.m_values); // without what is held
    const CString name = given.GetKey();
    if (hits.exact == kNoRecord && heldRecord != kNoRecord)
        hits.exact = given.Find().exact; // a new owner
    if (hits.exact == kNoRecord)
        FindByWords(hits, link, heldRecord);
    if (m_options.m_promptToResolve || hits.GetBest() == kNoRecord)
        return hits;

    if (const auto known = m_knownNames.find(name); hits.AreSimilar() && known != m_knownNames.end())
        hits.similar = known->second;
    else if (hits.AreSimilar() && IsNameCertain(link) && m_certainPeople.Contains(hits.similar))
        return {};
    m_knownNames.try_emplace(name, hits.GetBest());
    if (IsNameCertain(link))
        m_certainPeople.Add(hits.GetBest());
    return hits;
}

// Adds who has the same words, wherever his surname begins. One side may lack the title.
void CImportPass::FindByWords(CRecordFinder::CHits &hits, int link, int heldRecord) {
    CRegister &people = m_record.GetRegisterOf(link);
    const bool isWhole = m_record.m_wholeNames.contains(link);
    const CString givenTitle = m_record.GetText(field::ContactTitle, link),
                  givenSurname = m_record.GetText(field::Surname, link);
    const CReading given{givenTitle, JoinWithSpaces(m_record.GetText(field::Forenames, link), givenSurname)};
    const auto areSame = [](const CString &first, const CString &second) {
        return CPeopleByWords::Normalise(first) == CPeopleByWords::Normalise(second);
    };
    int person = kNoRecord;
    for (const auto &[title, rest] : isWhole ? ReadWholeName(m_record.GetName(link)) : std::vector{given})
        for (int recordNo : m_peopleByWords.Find(rest)) {
            const auto take = [&](int &hit) {
                if (hit == kNoRecord || recordNo == heldRecord)
                    person = hit = recordNo;
            };
            const CString hisTitle = LoadText(people, recordNo, field::ContactTitle),
                          surname = LoadText(people, recordNo, field::Surname);
            const bool hasTitle = areSame(title, hisTitle),
                       lacksTitle = title.IsEmpty() || (hisTitle.IsEmpty() && title == givenTitle),
                       isGuess = isWhole || surname.Find(' ') < 0; // which makes a surname of one word
            if (hasTitle && isWhole)
                take(hits.exact);
            else if ((hasTitle || lacksTitle) && (isGuess || areSame(surname, givenSurname)) &&
                     ((isWhole && title.IsEmpty()) || !Contradicts(recordNo, link)))
                take(hits.similar);
        }
    if (person == kNoRecord || !isWhole || link)
        return;
    for (int part : {field::Surname, field::Forenames, field::ContactTitle}) // his name stays divided as it is
        if (part != field::ContactTitle || hits.exact != kNoRecord)
            m_record.AddValue(people, MakeTextValue(part, LoadText(people, hits.GetBest(), part)), 0);
}

// One value that agrees is enough, for people get new numbers. Only an address may be that of a neighbour.
bool CImportPass::Contradicts(int person, int link) const {
    const auto normalise = [](CString text) {
        FoldString(text, true);
        text = NormaliseLetters(text);
        text.TrimLeft("0"); // 0341 is +49 341
        return text;
    };
    bool differs = false;
    for (int fieldId : {field::Phone, field::Mobile, field::Email, field::Prefixes, field::Address}) {
        const CString given = normalise(m_record.GetText(fieldId, link)),
                      held = normalise(LoadText(m_record.GetRegisterOf(link), person, fieldId));
        if (given.IsEmpty() || held.IsEmpty())
            continue;
        if (given.Find(held) >= 0 || held.Find(given) >= 0)
            return differs && fieldId == field::Address;
        differs = true;
    }
    return differs;
}

// Of a name in one piece the title may be missing.
bool CImportPass::IsNameCertain(int link) const {
    return !m_record.m_wholeNames.contains(link) || !m_record.GetText(field::ContactTitle, link).IsEmpty();
}

void CImportPass::OnPersonMade(int recordNo, int link) {
    m_peopleByWords.Add(recordNo);
    m_knownNames.try_emplace(MakeFinder(*m_record.m_register, link, m_record.m_values).GetKey(), recordNo);
    if (IsNameCertain(link))
        m_certainPeople.Add(recordNo);
}

// Of a name that nobody has with so many, as when it is typed.
bool CImportPass::JoinBlanks(int link) {
    const CFieldIdArray &nameFields = m_record.GetRegisterOf(link).Schema().m_uniqueFields;
    if (!g_bCoalesceMultipleSpaces || !m_options.m_isTable)
        return false;
    bool hasJoined = false;
    for (const auto &[value, itsLink] : m_record.m_values) {
        auto *name = dynamic_cast<CTextFieldValue *>(value.get());
        if (itsLink != link || !nameFields.Contains(value->m_fieldId) || !name)
            continue;
        CStringArray words;
        SplitText(ReplaceChar(name->m_text, '\xA0', " "), words, " "); // as web pages have it
        const CString joined = JoinStringArray(words, " ");
        hasJoined |= joined != name->m_text;
        name->m_text = joined;
    }
    return hasJoined;
}

// --- The record itself

std::optional<int> CImportPass::FindMatchingRecord() {
    const CRecordFinder finder = MakeFinder(*m_record.m_register, 0, m_record.m_values);
    const CRecordFinder::CHits hits = FindNamed(finder, 0);
    if (hits.GetBest() == kNoRecord && JoinBlanks(0))
        return FindMatchingRecord();
    m_isMatchTaken = hits.AreSimilar() && !m_options.m_promptToResolve;
    if (!hits.AreSimilar() || !m_options.m_promptToResolve)
        return hits.GetBest();
    if (!hits.areSeveral)
        return AskAboutSimilarRecord(hits.similar);

    ShowRecord();
    const char *kind = finder.GetRegister().Schema().m_singular;
    CString prompt;
    prompt.Format("There is more than one %s that matches the import record. Please select the %s that you wish to "
                  "update.\n\nNOTE: If, instead, this to be a new %s, click Cancel to close this window and then use "
                  "the Edit Field... button to amend the data so it does not match any existing record.",
                  kind, kind, kind);
    return Pick(finder, hits.similar, kNoRecord, kAmbiguity, prompt);
}

std::optional<int> CImportPass::AskAboutSimilarRecord(int candidate) {
    if (m_updatesSimilar)
        return *m_updatesSimilar ? candidate : kNoRecord;
    ShowRecord();
    const char *kind = m_record.m_register->Schema().m_singular;
    const CString title = m_record.m_register->GetRecordTitle(candidate);
    const int answer = AskYesNoToAllCancelText(
        nullptr, kAmbiguity,
        "There is an existing %s - '%s' - that is similar, but not identical, to the current import record. Do you "
        "want to:\n\n1. Update the existing %s '%s'. If so click YES.\n2. Insert a new %s. If so click NO.\n\n(to do "
        "neither of these, click CANCEL and then you can examine the import record to decide what to do).",
        kind, title.GetString(), kind, title.GetString(), kind);
    if (answer == IDYESTOALL || answer == IDNOTOALL)
        m_updatesSimilar = answer == IDYESTOALL;
    if (answer == IDCANCEL)
        return {};
    return answer == IDYES || answer == IDYESTOALL ? candidate : kNoRecord;
}

// Namesakes of a family tree and the like become one. Only a dog that was there before is spared from them.
bool CImportPass::MayBeOtherDog(int recordNo) const {
    return m_options.m_isTable || !(m_newDogs.Contains(recordNo) || m_madeForLinks[kAnimalRegister].Contains(recordNo));
}

// The matched one only has the same name if the sex differs, or the date of birth as far as both are known. With the
// same registration number it is the same dog, whatever has been corrected since.
bool CImportPass::LeaveOutOtherDog() {
    CRegister &reg = *m_record.m_register;
    CFieldValuePtr held;
    const auto agrees = [&](int fieldId) -> std::optional<bool> {
        const CFieldValue *given = m_record.FindValue(fieldId, 0);
        if (!given || !given->HasValue() || !held.Load(reg, m_matchedRecord, fieldId) || !held.HasValue())
            return {};
        CEntryMatchData match;
        given->AddEqualityCondition(match.m_conditions, reg);
        return match.Matches(reg, m_matchedRecord);
    };
    if (agrees(field::RegistrationNo) == true)
        return false;
    for (int fieldId : {field::Sex, field::DateOfBirth})
        if (agrees(fieldId) == false) {
            CString given, known;
            m_record.FindValue(fieldId, 0)->FormatText(given, reg);
            held->FormatText(known, reg);
            OnOtherDog(m_record.GetName(0) + ": " + reg.GetFieldLabel(fieldId) + " " + given + ", not " + known);
            m_otherDogs.Add(m_matchedRecord);
            return true;
        }
    return false;
}

UpdateMode CImportPass::ChooseUpdateMode() {
    CRegister &reg = *m_record.m_register;
    if (m_matchedRecord == kNoRecord)
        return kAddNew;
    if (m_madeForLinks[reg.GetId()].Contains(m_matchedRecord))
        return kMergeImportedFirst;
    if (m_isAutomatic)
        return kMergeExistingFirst;
    if (!m_mergeAnswer.sameForAll) {
        ShowRecord();
        CMergeAnswer answer = m_mergeAnswer;
        if (!AskMergeChoice(reg.GetRecordTitle(m_matchedRecord), answer))
            return kExamine;
        m_mergeAnswer = {answer.mode, answer.sameForAll && answer.mode != kExamine};
    }
    return UpdateMode(m_mergeAnswer.mode);
}

// --- Its links

BOOL CImportPass::ResolveLinks(std::vector<CLink> &links) {
    for (const CImportValue &item : m_record.m_values)
        if (item.link && !std::ranges::count(links, item.link, &CLink::field) &&
            !ResolveLink(links.emplace_back(item.link)))
            return FALSE;
    return TRUE;
}

BOOL CImportPass::ResolveLink(CLink &link) {
    CRegister &reg = *m_record.m_register;
    CFieldValuePtr held;
    if (m_matchedRecord != kNoRecord)
        held.Load(reg, m_matchedRecord, link.field);
    const int heldRecord = held.GetInt(kNoRecord);
    CRecordFinder finder = MakeFinder(reg, link.field, m_record.m_values);
    if (heldRecord != kNoRecord)
        finder.CompleteFrom(heldRecord);
    if (finder.NamesNobody())
        return TRUE;

    const CRecordFinder::CHits hits = FindNamed(finder, link.field, heldRecord);
    if (hits.GetBest() == kNoRecord && JoinBlanks(link.field))
        return ResolveLink(link);
    const bool mustAsk = hits.AreSimilar() && m_options.m_promptToResolve;
    const std::optional<int> target =
        mustAsk ? AskAboutLink(finder, link.field, hits.similar, hits.areSeveral) : hits.GetBest();
    if (!target)
        return FALSE;
    link.isTaken = hits.AreSimilar() && !mustAsk;
    link.target = *target;
    link.state = *target != kNoRecord ? CLink::Found : CLink::ToBeMade;
    return link.state == CLink::Found || CheckRequiredFields(link.field);
}

std::optional<int> CImportPass::AskAboutLink(const CRecordFinder &finder, int link, int firstHit, bool areSeveral) {
    if (const auto known = m_knownNames.find(finder.GetKey()); known != m_knownNames.end())
        return known->second;

    ShowRecord();
    CRegister &linked = finder.GetRegister();
    const char *kind = linked.Schema().m_singular;
    const CString label = m_record.m_register->GetFieldLabel(link), title = linked.GetRecordTitle(firstHit);
    std::optional<int> target;
    if (areSeveral) {
        CString prompt;
        prompt.Format("There is more than one %s that matches the %s data in the import record. Please select the %s "
                      "that you wish to use for this link.\n\nNOTE: If, instead, this a reference to a new record, "
                      "click Cancel to close this window and then use the Edit Field... button to amend the %s data so "
                      "it does not match any known record.",
                      kind, label.GetString(), kind, kind);
        target = Pick(finder, firstHit, &linked == m_record.m_register ? m_matchedRecord : kNoRecord, kAmbiguousLink,
                      prompt);
    } else {
        const int answer = AskYesNoCancelDefaultCancelText(
            nullptr, kAmbiguousLink,
            "There is an existing %s - '%s' - that is similar, but not identical, to the %s data in this import "
            "record. Do you want to:\n\n1. Link to the existing record '%s'. If so click YES.\n2. Create a new %s for "
            "this link. If so click NO.\n\n\nNOTE: to do neither of these, click CANCEL and then you can examine the "
            "import record to decide what to do.",
            kind, title.GetString(), label.GetString(), title.GetString(), label.GetString());
        if (answer != IDCANCEL)
            target = answer == IDYES ? firstHit : kNoRecord;
    }
    if (target.value_or(kNoRecord) != kNoRecord &&
        AskYesNo(nullptr, 0,
                 "If the same ambiguous reference occurs again, do you want to resolve it in the same way (so you "
                 "don't get asked repeatedly)?"))
        m_knownNames[finder.GetKey()] = *target;
    return target;
}

// --- What a new record needs

BOOL CImportPass::CheckRequiredFields(int link, const std::vector<CLink> &filled) {
    const CRegister &reg = m_record.GetRegisterOf(link);
    const int creationCode = link ? m_record.m_register->Schema().GetField(link).link->requiredSex : 0;
    const auto isFilled = [&](int fieldId) {
        return reg.GetPrototype().ListDefaultedFields(creationCode).Contains(fieldId) ||
               std::ranges::any_of(
                   filled, [=](const CLink &own) { return own.field == fieldId && own.state != CLink::Unnamed; });
    };
    CFieldIdArray missing, notGiven;
    for (int fieldId : reg.Schema().m_requiredFields)
        if (const CFieldValue *value = m_record.FindValue(fieldId, link);
            !(value && value->HasValue()) && !isFilled(fieldId))
            (value ? notGiven : missing).Add(fieldId);
    if (missing.IsEmpty() && notGiven.IsEmpty())
        return TRUE;

    ShowRecord();
    const CFieldIdArray &fields = missing.IsEmpty() ? notGiven : missing;
    const bool isOne = fields.GetSize() == 1;
    const CString subject = reg.DescribeFieldList(fields) + (isOne ? " is" : " are");
    const CString where = link ? " for the '" + m_record.m_register->GetFieldLabel(link) + "' field" : CString();
    if (missing.IsEmpty())
        WarningBox(nullptr, 0,
                   "The %s not given%s.\n\nYou need to give data for %s in order for the record to be added.",
                   subject.GetString(), where.GetString(), isOne ? "this field" : "these fields");
    else
        WarningBox(
            nullptr, 0,
            "The %s missing from the import data%s. The record cannot be imported.\n\nYou can:\n- skip this "
            "record, or\n- edit the missing fields by hand (use the Edit Field... button), or\n- you may need to "
            "adjust the import parameters and then retry.",
            subject.GetString(), where.GetString());
    return FALSE;
}
