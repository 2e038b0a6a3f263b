/*
 * Decides what a record that has been read means for the database: which existing record it
 * updates and in what mode, where its links lead, and whether a new record has the fields it
 * needs. m_matchedRecord has to be set before the mode is chosen or links are resolved, since both
 * start from it. As an answer, kNoRecord means that a new record is to be made, while an empty
 * optional, FALSE or kExamine means that this one stops here for the user. Answers meant for later
 * records too are kept in the pass and spare further questions.
 */
#include "core/program/messages.h"
#include "core/program/preferences.h"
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

std::optional<int> Pick(const CRecordFinder &finder, int firstHit, int excluded, const char *title,
                        const CString &prompt) {
    // Closing the window without a choice gives kNoRecord, which becomes an empty result here, so
    // that callers don't take it for "make a new record".
    const int recordNo = g_engineHost.pickRecord(
        finder.GetIndex(),
        {.excludedRecord = excluded, .title = title, .prompt = prompt, .parent = nullptr, .selectedRecord = firstHit});
    return recordNo == kNoRecord ? std::nullopt : std::optional(recordNo);
}

// "?" or "-" stands where a name is not known.
bool IsNoName(const CString &text) { return !text.IsEmpty() && text.SpanIncluding("?-\x96\x97./ ") == text; }

} // namespace

CRecordFinder CImportPass::MakeFinder(CRegister &reg, int link, const std::vector<CImportValue> &values) {
    CRegister &searched = link ? *reg.LinkedRegister(link) : reg;
    // The index is looked up once for each pair of register and link, then reused for the rest of
    // the pass.
    const auto [place, isNew] = m_indexes.try_emplace({reg.GetId(), link});
    if (isNew)
        place->second = searched.FindIndex(link ? reg.Schema().GetField(link).link->indexName : "d-uniq");
    return {searched, place->second, values, link};
}

CRecordFinder::CHits CImportPass::FindNamed(const CRecordFinder &finder, int link) {
    const bool isPerson = finder.GetRegister().GetId() == kContactRegister;
    CRecordFinder::CHits hits = isPerson ? m_people.Find(m_record, link, finder) : finder.Find();
    // Outside the contacts, a name that the index doesn't find gets a second chance in its other
    // spellings. Such a dog counts as an exact hit, not as a similar one.
    if (!isPerson && hits.GetBest() == kNoRecord)
        hits.exact = m_namesakes.FindOtherwiseWritten(m_record.GetName(link));
    return hits;
}

// A name that nobody has as it stands may have been typed in another way: with the surname first, or more blanks.
bool CImportPass::ReadNameOtherwise(int link) {
    // True means that values of the record have been changed, so the caller has to search again
    // with a new finder. False leaves them as they were.
    if (!m_options.m_isTable)
        return false;
    CPersonName person;
    if (m_record.m_wholeNames.contains(link) &&
        SplitSurnameFirst(m_record.GetName(link).View(), person.surname, person.title, person.forenames)) {
        CValueSender(*this, *m_record.m_register, link).PersonName(person);
        return true;
    }
    if (!g_bCoalesceMultipleSpaces)
        return false;
    const CFieldIdArray &nameFields = m_record.GetRegisterOf(link).Schema().m_uniqueFields;
    bool hasJoined = false;
    for (const auto &[value, itsLink] : m_record.m_values) {
        auto *name = dynamic_cast<CTextFieldValue *>(value.get());
        // Only text fields that make up the name are tidied. Others, and those of another link,
        // keep their blanks.
        if (itsLink != link || !nameFields.Contains(value->m_fieldId) || !name)
            continue;
        CStringArray words;
        SplitText(ReplaceChar(name->m_text, '\xA0', " "), words, " "); // as web pages have it
        const CString joined = JoinStringArray(words, " ");
        // "Rex  of York" with two blanks becomes "Rex of York" and gives true. On the next round
        // the text equals its joined form, so this gives false and the repeated search comes to an
        // end.
        hasJoined |= joined != name->m_text;
        name->m_text = joined;
    }
    return hasJoined;
}

// --- The record itself

std::optional<int> CImportPass::FindMatchingRecord() {
    const CRecordFinder finder = MakeFinder(*m_record.m_register, 0, m_record.m_values);
    const CRecordFinder::CHits hits = FindNamed(finder, 0);
    if (hits.GetBest() == kNoRecord && ReadNameOtherwise(0))
        return FindMatchingRecord();
    // Notes that a merely similar record was accepted without asking, because the options turn the
    // questions off.
    m_isMatchTaken = hits.AreSimilar() && !m_options.m_promptToResolve;
    // Without a question to ask, the best hit is the answer; kNoRecord among them, when nothing
    // was found.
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
    // Three states: empty asks, true updates each similar record, false adds each as a new one.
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
    // Cancel has to differ from NO: the empty result leaves the record to the user, while
    // kNoRecord below adds it.
    if (answer == IDCANCEL)
        return {};
    return answer == IDYES || answer == IDYESTOALL ? candidate : kNoRecord;
}

// Empty when the record may be the dog whose name it has.
CString CImportPass::DescribeOtherDog() {
    // Needs a matched record. The call is more than a question: when it finds a difference,
    // m_namesakes also notes that dog, which later counts when wrong parents are taken back.
    return m_record.m_register->GetId() == kAnimalRegister ? m_namesakes.DescribeDifference(m_record, m_matchedRecord)
                                                           : CString();
}

bool CImportPass::LeaveOutOtherDog() {
    const CString difference = DescribeOtherDog();
    if (!difference.IsEmpty())
        OnOtherDog(m_record.GetName(0) + ": " + difference);
    // True tells the caller to leave the record out; the reason has then been reported, such as
    // "Rex: Sex Female, not Male".
    return !difference.IsEmpty();
}

UpdateMode CImportPass::ChooseUpdateMode() {
    CRegister &reg = *m_record.m_register;
    if (m_matchedRecord == kNoRecord)
        return kAddNew;
    // A record made for a link takes the imported values first and without a question. This stands
    // before the automatic case, which would otherwise let the existing values go first.
    if (m_madeForLinks[reg.GetId()].Contains(m_matchedRecord))
        return kMergeImportedFirst;
    if (m_isAutomatic)
        return kMergeExistingFirst;
    // "Same for all" is said of dogs that are the same, or of those that only have the name of one. A text file may
    // bring back one's own dogs with another date of birth.
    const CString difference = m_options.m_isTable ? CString() : DescribeOtherDog();
    const bool isOther = !difference.IsEmpty();
    // A reference, so the assignment further down changes the remembered answer itself. Dogs that
    // seem to be others have an answer of their own.
    CMergeAnswer &last = isOther ? m_answerForOthers : m_mergeAnswer;
    if (last.sameForAll)
        return UpdateMode(last.mode);
    ShowRecord();
    CString question = "'" + reg.GetRecordTitle(m_matchedRecord) + "' is already in the database";
    if (isOther)
        question += ", perhaps as another " + reg.Schema().m_singular + " (" + difference + ")";
    // The dialog works on a copy, so cancelling it leaves the remembered answer as it was.
    CMergeAnswer answer = last;
    if (!AskMergeChoice(question + ". Do you want to:", answer))
        return kExamine;
    // To examine is a choice for one record. Kept for all, it would stop every later one without a
    // question.
    answer.sameForAll = answer.sameForAll && answer.mode != kExamine;
    if (!isOther || answer.sameForAll) // one stranger says nothing of the next
        last = answer;
    return UpdateMode(answer.mode);
}

// --- Its links

BOOL CImportPass::ResolveLinks(std::vector<CLink> &links) {
    // Several values can describe the same linked record, such as forenames and surname of one
    // person. The first of them resolves the link, and the others find it in the list.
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
    // The record that the matched one already links to helps the search, so this has to come
    // before the test for a link that names nobody.
    if (heldRecord != kNoRecord)
        finder.CompleteFrom(heldRecord);
    // TRUE without touching the link: nothing is found or made for it, and the import goes on.
    if (finder.NamesNobody() || (m_options.m_isTable && IsNoName(m_record.GetName(link.field))))
        return TRUE;

    const CRecordFinder::CHits hits = FindNamed(finder, link.field);
    // The name has been changed, so everything starts again with a new finder, completed from the
    // held record as before.
    if (hits.GetBest() == kNoRecord && ReadNameOtherwise(link.field))
        return ResolveLink(link);
    const bool mustAsk = hits.AreSimilar() && m_options.m_promptToResolve;
    const std::optional<int> target =
        mustAsk ? AskAboutLink(finder, link.field, hits.similar, hits.areSeveral) : hits.GetBest();
    if (!target)
        return FALSE;
    link.isTaken = hits.AreSimilar() && !mustAsk;
    link.target = *target;
    link.state = *target != kNoRecord ? CLink::Found : CLink::ToBeMade;
    if (link.state == CLink::ToBeMade) {
        // Called only to tidy the values from which the new record will be made; there is no
        // second search.
        ReadNameOtherwise(link.field); // a similar one was declined
        return CheckRequiredFields(link.field);
    }
    // A link within the same register, such as the father of a dog, is not remembered among the
    // people.
    if (&finder.GetRegister() != &reg)
        m_people.Remember(m_record, link.field, link.target);
    return TRUE;
}

std::optional<int> CImportPass::AskAboutLink(const CRecordFinder &finder, int link, int firstHit, bool areSeveral) {
    // The key stands for the reference searched for, so the same ambiguity in a later record gets
    // the earlier answer without a dialog.
    if (const auto known = m_linkAnswers.find(finder.GetKey()); known != m_linkAnswers.end())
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
        // Where the link leads into the record's own register, the matched record is not offered:
        // a dog can't be picked as its own father.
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
    // value_or treats a cancelled question like the wish for a new record. Neither is remembered;
    // only the choice of an existing record can be.
    if (target.value_or(kNoRecord) != kNoRecord &&
        AskYesNo(nullptr, 0,
                 "If the same ambiguous reference occurs again, do you want to resolve it in the same way (so you "
                 "don't get asked repeatedly)?"))
        m_linkAnswers[finder.GetKey()] = *target;
    return target;
}

// --- What a new record needs

BOOL CImportPass::CheckRequiredFields(int link, const std::vector<CLink> &filled) {
    const CRegister &reg = m_record.GetRegisterOf(link);
    // For a linked record, the sex that the link requires is passed on, as it may decide which
    // fields get a default.
    const int creationCode = link ? m_record.m_register->Schema().GetField(link).link->requiredSex : 0;
    const auto isFilled = [&](int fieldId) {
        // A required field also counts as filled by a default of the register, or by a link that
        // was found or is to be made.
        return reg.GetPrototype().ListDefaultedFields(creationCode).Contains(fieldId) ||
               std::ranges::any_of(
                   filled, [=](const CLink &own) { return own.field == fieldId && own.state != CLink::Unnamed; });
    };
    // A field without any value is missing; one whose value is empty is not given. A source with
    // an empty name column leads to the second, one without that column to the first.
    CFieldIdArray missing, notGiven;
    for (int fieldId : reg.Schema().m_requiredFields)
        if (const CFieldValue *value = m_record.FindValue(fieldId, link);
            !(value && value->HasValue()) && !isFilled(fieldId))
            (value ? notGiven : missing).Add(fieldId);
    if (missing.IsEmpty() && notGiven.IsEmpty())
        return TRUE;

    ShowRecord();
    // If both kinds occur, only the missing fields are named, since the two need different advice.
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
