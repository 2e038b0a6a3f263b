/*
 * Gathers the values of one record, decides what becomes of it and adds up what was done. The
 * reader fills m_record through AddImportValue; ImportRecord then goes through match, update mode,
 * links and storing in that order. ClearRecord must come before the values of the next record,
 * since ImportRecord leaves m_record filled whatever its result.
 */
#include "exchange/import/matching/import_pass.h"

#include "core/texts/compare.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "db/registers_document.h"
#include "exchange/import/import_options.h"
#include "fields/text/text_field_value.h"

CImportPass::CImportPass(CRegistersDocument &document, const CImportOptions &options, BOOL isAutomatic,
                         CPeopleFinder &people)
    : m_isAutomatic(isAutomatic), m_document(document), m_options(options), m_people(people),
      m_namesakes(document.GetRegister(kAnimalRegister), options), m_counts(document.GetRegisterCount()),
      m_madeForLinks(document.GetRegisterCount()) {}

void CImportPass::AddImportValue(CRegister &reg, std::unique_ptr<CFieldValue> value, int link) {
    if (m_options.m_removeDiacritics && value->m_fieldId != field::Picture) // a file has the name that it has
        if (auto *text = dynamic_cast<CTextFieldValue *>(value.get()))
            FoldString(text->m_text, true);
    m_record.AddValue(reg, std::move(value), link);
}

void CImportPass::ClearRecord() {
    m_record.Clear();
    m_matchedRecord = kNoRecord;
}

BOOL CImportPass::ImportRecord() {
    if (!m_record.HasGivenValue())
        return TRUE;
    // The assignment yields FALSE, so one call both reports that nothing was stored and ends the
    // automatic run for the records after this one.
    const auto leaveToUser = [this] { return m_isAutomatic = FALSE; };

    const std::optional<int> match = FindMatchingRecord();
    m_matchedRecord = match.value_or(kNoRecord);
    // An empty optional stops here, while kNoRecord inside it goes on: nobody was found, which is
    // no failure.
    if (!match)
        return leaveToUser();
    if (m_isAutomatic && *match != kNoRecord && LeaveOutOtherDog())
        return TRUE;
    const UpdateMode mode = ChooseUpdateMode();
    if (mode == kIgnoreImported)
        return TRUE;
    std::vector<CLink> links;
    // Links are resolved first because the check of the required fields is given them. StoreRecord
    // checks again on the record itself, in every mode.
    if (mode == kExamine || !ResolveLinks(links) || (mode == kAddNew && !CheckRequiredFields(0, links)))
        return leaveToUser();
    return StoreRecord(mode, links) || leaveToUser();
}

int CImportPass::GetUpdatedTotal() const {
    int total = 0;
    for (const CCounts &counts : m_counts)
        total += counts.updated;
    return total;
}

int CImportPass::GetAddedTotal() const {
    int total = 0;
    for (const CCounts &counts : m_counts)
        total += counts.added;
    return total;
}

CString CImportPass::DescribeCounts() const {
    CString text;
    for (int i = 0; i < int(m_counts.size()); ++i) {
        const CRecordSchema &schema = m_document.GetRegister(i).Schema();
        // Counts of zero are left out: with 2 updated and 1 added, a register of dogs gives "2
        // dogs updated, 1 dog added".
        for (const auto &[count, verb] : {std::pair(m_counts[i].updated, " updated"), {m_counts[i].added, " added"}})
            if (count > 0)
                AppendWithComma(text,
                                FormatIntText(count) + " " + (count == 1 ? schema.m_singular : schema.m_plural) + verb);
    }
    return text;
}
