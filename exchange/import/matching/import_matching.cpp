#include "core/program/messages.h"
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

// A full name doesn't say where the surname begins: "Piet de Vries", "Smith family". If somebody has exactly the same
// words, they are divided as his are. The surname may also stand first, before a comma.
BOOL CImportPass::DivideNameAnew(int link, int heldRecord) {
    constexpr int kMostWords = 10;
    const auto countWords = [&](int fieldId) {
        const CFieldValue *value = m_record.FindValue(fieldId, link);
        CStringArray words;
        return value && value->HasValue() ? SplitText(value->GetText(), words, " ") : 0;
    };
    const int titleWords = countWords(field::ContactTitle), surnameWords = countWords(field::Surname);
    CStringArray words;
    const int count = surnameWords > 0 ? SplitText(m_record.GetName(link), words, " ") : 0;
    if (count > kMostWords)
        return FALSE;

    const auto takeIfKnown = [&](int forenames, int surname) { // where they begin
        std::vector<CImportValue> name;
        const auto add = [&](int fieldId, int first, int end) {
            const CString text = first < end ? JoinStringArray(words, " ", first, end - 1) : CString();
            name.push_back({MakeTextValue(fieldId, text), link});
        };
        add(field::ContactTitle, 0, forenames);
        add(field::Forenames, forenames, surname);
        add(field::Surname, surname, count);
        CRecordFinder finder = MakeFinder(*m_record.m_register, link, name);
        if (heldRecord != kNoRecord)
            finder.CompleteFrom(heldRecord);
        if (finder.Find().exact == kNoRecord)
            return false;
        for (CImportValue &part : name)
            m_record.AddValue(*m_record.m_register, std::move(part.value), link);
        return true;
    };
    for (int surname = count; surname-- > 0;)
        for (int forenames = surname + 1; forenames-- > 0;) {
            const bool isAsItWas = forenames == titleWords && surname == count - surnameWords;
            if (!isAsItWas && takeIfKnown(forenames, surname))
                return TRUE;
        }

    const auto comma =
        std::find_if(words.begin(), words.end(), [](const CString &word) { return word.Right(1) == ","; });
    if (comma == words.end() || comma + 1 == words.end())
        return FALSE;
    comma->TrimRight(","); // "de Vries, Piet"
    const int surname = int(words.end() - comma) - 1;
    std::rotate(words.begin(), comma + 1, words.end());
    for (int forenames = 0; forenames <= surname; ++forenames)
        if (takeIfKnown(forenames, surname))
            return TRUE;
    return FALSE;
}

// --- The record itself

std::optional<int> CImportPass::FindMatchingRecord() {
    const CRecordFinder finder = MakeFinder(*m_record.m_register, 0, m_record.m_values);
    const CRecordFinder::CHits hits = finder.Find();
    if (hits.exact == kNoRecord && DivideNameAnew(0, kNoRecord))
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

    const CRecordFinder::CHits hits = finder.Find();
    if (hits.exact == kNoRecord && DivideNameAnew(link.field, heldRecord))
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
        m_linkAnswers[finder.GetKey()] = *target;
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
