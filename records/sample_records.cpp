/*
 * Turns rows of text into records. AddRecordsFromTable expands the terms of each cell and SetCell
 * converts the text by the group of its field, splits a full name or looks up a linked record by
 * name. A linked record that isn't there yet is added with its name alone, so rows may refer to
 * others that come later. The finished row is then stored as new, or filled into the record that
 * already has its unique fields.
 */
#include "records/sample_records.h"

#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "db/register.h"
#include "records/contact_record.h"
#include "records/index_names.h"
#include "records/text_conditions.h"

namespace {

// A web address may have "~" of its own, which no pass takes away.
CString ExpandCell(CString text, const CTermMap &terms) {
    // The text of a term may hold terms itself, so passes go on until no "~" is left or a pass
    // changes nothing. Without the second test a lone "~" would keep this running for ever.
    while (text.Find('~') >= 0) {
        const CString before = text;
        text = ExpandTerms(before, {.first = &terms});
        if (text == before)
            break;
    }
    return text;
}

struct CPersonName {
    CString title, forenames, surname;

    explicit CPersonName(const CString &text) { // "Mr^John^Smith"
        // "Mr^John^Smith" has its marks at 2 and 7: the title is what comes before 2, the
        // forenames are the 4 characters from 3, and the surname starts at 8. Without a mark all
        // of the text is the title, and with a single one the surname stays empty.
        const int first = text.Find('^'), second = first < 0 ? -1 : text.Find('^', first + 1);
        title = first < 0 ? text : text.Left(first);
        if (first >= 0)
            forenames = second < 0 ? text.Mid(first + 1) : text.Mid(first + 1, second - first - 1);
        if (second >= 0)
            surname = text.Mid(second + 1);
    }
    void SetIn(CRecord &contact) const {
        contact.SetText(field::ContactTitle, title);
        contact.SetText(field::Forenames, forenames);
        contact.SetText(field::Surname, surname);
    }
};

// "1 High Street, Hill\, North" are two lines.
CString FormatAddress(CString text) {
    // Stands in for "\," while the text is split at commas, and becomes a comma again once the
    // lines are joined. The example gives "1 High Street" and "Hill, North".
    constexpr char kKeptComma = 1;
    text.Replace("\\,", CString(kKeptComma));
    CStringArray lines;
    SplitText(text, lines, ",\n", kTrimItems, -1, '(', ')');
    text = JoinStringArray(lines, "\r\n");
    text.Replace(kKeptComma, ',');
    return text;
}

// The one record that passes, or a new one that the function fills.
template <class Fill> int FindOrAdd(CRegister &reg, const CEntryMatchData &filter, Fill fill) {
    // This index follows a transaction at once, so a record that an earlier cell or row has added
    // is found here rather than added again.
    CRegisterIndex &index = *reg.FindIndex(kUniqueIndex);
    if (const int position = index.FindMatch(filter, 0, kNoRecord, 0, ValueBeforeEdit); position >= 0)
        return index.m_entries[position];
    // Without a new record the caller gets kNoRecord, and the link stays empty.
    CRecord *const record = reg.CreateRecord();
    if (!record)
        return kNoRecord;
    fill(*record);
    reg.StoreNewRecord(*record);
    return record->GetRecordNo();
}

void SetPlainField(CRecord &record, const CRecordSchema::CField &field, int fieldId, const CString &text) {
    int flag;
    CDate date;
    CTimeOfDay time;
    CCurrency currency;
    // A text that doesn't parse leaves the field as it was, and groups that aren't listed are
    // passed over.
    switch (field.group) {
    case FieldGroup::Text:
        record.SetText(fieldId, fieldId == field::Address ? FormatAddress(text) : text);
        if (fieldId == field::Picture && !text.IsEmpty()) // the first thing that users see
            record.GetRegister().FindIndex("")->SavePosition(record.GetRecordNo());
        break;
    case FieldGroup::Boolean:
        if (ParseTriState(text, flag))
            record.SetFlag(fieldId, flag);
        break;
    case FieldGroup::Date:
        if (date.Parse(text, "dd/mm/yyyy", TRUE))
            record.SetDate(fieldId, date);
        break;
    case FieldGroup::TimeOfDay:
        if (time.Parse(text))
            record.SetTimeOfDay(fieldId, time);
        break;
    case FieldGroup::Currency:
        if (currency.Parse(text, "X.Y", "-X.Y"))
            record.SetCurrency(fieldId, currency);
        break;
    default:
        break;
    }
}

void SetCell(CRecord &record, int fieldId, const CString &text) {
    CRegister &reg = record.GetRegister();
    const CRecordSchema::CField &field = record.GetSchema().GetField(fieldId);
    // Comes first because a full name is spread over three fields.
    if (fieldId == field::FullContactName)
        CPersonName(text).SetIn(record);
    else if (!field.link)
        SetPlainField(record, field, fieldId, text);
    else if (CRegister &target = *reg.LinkedRegister(fieldId); field.link->targetRegister == kContactRegister)
        record.SetReference(fieldId, FindOrAddContactByName(target, text));
    else
        record.SetReference(fieldId, FindOrAddAnimalByName(target, text));
}

} // namespace

int FindOrAddContactByName(CRegister &contacts, const CString &name) {
    const CPersonName person(name);
    // A name without two "^" has no surname, so it leads to no record, whatever else it holds.
    if (person.surname.IsEmpty())
        return kNoRecord;
    CEntryMatchData filter;
    CContactRecord::BuildNameMatch(filter, person.title, person.forenames, person.surname);
    return FindOrAdd(contacts, filter, [&](CRecord &contact) { person.SetIn(contact); });
}

int FindOrAddAnimalByName(CRegister &animals, const CString &name) {
    if (name.IsEmpty())
        return kNoRecord;
    CEntryMatchData filter;
    AddTextCondition(filter, field::Name, name);
    return FindOrAdd(animals, filter, [&](CRecord &animal) { animal.SetText(field::Name, name); });
}

void AddRecordsFromTable(CRegister &reg, const CTermMap &terms, std::span<const int> fieldIds,
                         std::span<const char *const> cells) {
    // Runs for the new record and perhaps again for the one it turns out to repeat. There must be
    // at least as many cells as field ids, for both are read by the same index.
    const auto fill = [&](CRecord &record) {
        for (std::size_t i = 0; i < fieldIds.size(); ++i)
            if (fieldIds[i] != field::None)
                SetCell(record, fieldIds[i], ExpandCell(cells[i], terms));
    };
    CRecord *const record = reg.CreateRecord();
    if (!record)
        return;
    fill(*record);
    int other;
    // Has to wait until the fields are filled, since it compares their values.
    record->CheckUniqueFields(&other);
    if (other == kNoRecord) {
        record->StampCreated();
        return reg.StoreNewRecord(*record);
    }
    // The new record is given up before the other one is opened and filled from the same cells.
    // Fields without a column keep what they had.
    reg.CancelNewRecord(*record);
    if (CRecord *copy = reg.BeginEdit(other)) {
        fill(*copy);
        copy->StampUpdated();
        reg.CommitEdit(*copy);
    }
}
