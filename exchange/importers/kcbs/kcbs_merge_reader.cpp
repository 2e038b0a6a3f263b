/*
 * Merges a change file into the register of animals, line by line. OpenSource checks the header,
 * asks the user and loads the colours; ReadRecord then pulls lines through NextKcLine, which
 * leaves the current one in m_kind and m_payload. Additions go out to the import target, while
 * renames and updates end in EditAnimalByName and change stored records at once, so the order of
 * lines matters. Messages gather in m_report until the file ends.
 */
#include "exchange/importers/kcbs/kcbs_merge_reader.h"

#include "core/program/messages.h"
#include "core/program/preferences.h"
#include "core/texts/compare.h"
#include "core/texts/texts.h"
#include "db/register.h"
#include "exchange/import/text_source.h"
#include "platform/data/base/code_page.h"
#include "records/text_conditions.h"

#include <algorithm>
#include <cstdarg>

namespace {

// The two digits behind "KC". Kinds in kUnusedKinds are passed over silently; a kind in neither
// list is reported.
enum : int { kHeader = 10, kNameChange = 13, kAddition = 23, kUpdate = 32 };
constexpr int kUnusedKinds[] = {12, 14, 21, 24, 31, 33, 39};

// "05031998" gives year 1998, month 03 and day 05. Text of another length gives an empty date and
// is kept as it stands.
CSourceDate ParseDate(const CString &digits) {
    return digits.GetLength() == 8 ? MakeCompleteDate(digits.Mid(4), digits.Mid(2, 2), digits.Left(2))
                                   : CSourceDate{{}, digits};
}

// Empty items are kept because items are told apart by position and number: "1$Rex" must still
// give two, so that the missing sire is noticed.
CStringArray SplitItems(const CString &text) {
    CStringArray items;
    SplitText(text, items, "$", kKeepEmptyItems | kTrimItems, -1, '(', ')');
    return items;
}

CString Trimmed(CString text) {
    text.Trim();
    return text;
}

} // namespace

CString CImportKcbsMergeReader::OpenSource() {
    m_file.reset(OpenFileStream(m_options.m_path, "rt"));
    if (!m_file)
        return FileErrorText(kOpenForReading, m_options.m_path);
    const bool hasHeader = NextKcLine() && m_kind == kHeader && m_payload.GetLength() > 18;
    const CDate date = hasHeader ? ParseDate(m_payload.Mid(10, 8)).date : CDate();
    if (date.IsEmpty())
        return "Unrecognised file format.";
    if (!AskYesNo(nullptr, 0,
                  "Are you sure you want to merge the following file into the database:\n\n   %s\n   %s -> %s\n   %s",
                  date.Format(g_strOutputDateFormat).GetString(), m_payload.Mid(4, 3).GetString(),
                  m_payload.Mid(7, 3).GetString(), m_payload.Mid(18).GetString()))
        return "Cancelled";
    LoadColourTable();
    return {};
}

bool CImportKcbsMergeReader::NextKcLine() {
    for (char buffer[1023]; fgets(buffer, sizeof buffer, m_file.get());) {
        // Skipped lines count too, so the numbers in the report refer to the file and not to its
        // KC lines.
        ++m_lineNumber;
        CString line = buffer;
        StripNewline(line);
        if (line.GetLength() >= 4 && line.Left(2) == "KC" && IsDigitChar(line[2]) && IsDigitChar(line[3])) {
            m_kind = (line[2] - '0') * 10 + (line[3] - '0');
            m_payload = line.Mid(4);
            return true;
        }
    }
    return false;
}

CImportReader::Result CImportKcbsMergeReader::ReadRecord(CImportTarget &target) {
    while (NextKcLine()) {
        // A refused addition falls through to the tests below, none of which fits it, so it is not
        // reported twice.
        if (m_kind == kAddition && SendAddition({target, m_animals}))
            return Result::Record;
        if (m_kind == kNameChange)
            ApplyNameChange(target);
        else if (m_kind == kUpdate)
            ApplyUpdate(target);
        else if (m_kind != kAddition && !std::ranges::count(kUnusedKinds, m_kind))
            AddReportLine("unrecognized line");
    }
    if (ReportReadError(m_file.get(), m_options.m_path))
        return Result::Cancelled;
    return m_report.IsEmpty() || m_showReport(m_report) ? Result::End : Result::Cancelled;
}

bool CImportKcbsMergeReader::SendAddition(const CValueSender &send) {
    constexpr int kNameStart = 20;
    if (m_payload.IsEmpty())
        return false;
    const int nameEnd = m_payload.Find('$');
    const CStringArray parents = SplitItems(m_payload.Mid(nameEnd + 1));
    // Without a "$" nameEnd is -1, and with an empty name it is 20; both fail here. A "$" at 30
    // gives a name of 10 characters, from 20 to 29.
    if (m_payload[0] != '1' || nameEnd <= kNameStart || parents.GetSize() != 2) {
        AddReportLine("unrecognized addition format");
        return false;
    }
    SendBasics(send, m_payload.Mid(kNameStart, nameEnd - kNameStart), Trimmed(m_payload.Mid(5, 1)),
               ParseDate(m_payload.Mid(6, 8)), Trimmed(m_payload.Mid(1, 4)));
    if (parents[0] != "*** No Sire Record ***")
        send.Linked(field::Father).GivenText(field::Name, parents[0]);
    if (parents[1] != "*** No Dam Record ***")
        send.Linked(field::Mother).GivenText(field::Name, parents[1]);
    return true;
}

void CImportKcbsMergeReader::ApplyNameChange(CImportTarget &target) {
    if (m_payload.IsEmpty())
        return;
    const int divider = m_payload.Find('$');
    if (m_payload[0] != '1' || divider < 0)
        return AddReportLine("unrecognized name change format");
    // In "1Old$New" the divider is at 4, so the old name is the 3 characters from position 1.
    const CString oldName = Trimmed(m_payload.Mid(1, divider - 1)), newName = Trimmed(m_payload.Mid(divider + 1));
    if (oldName.IsEmpty())
        return AddReportLine("old name missing");
    if (newName.IsEmpty())
        return AddReportLine("new name missing");
    if (FindAnimalByName(oldName) == kNoRecord)
        return AddReportLine("cannot locate record with name '%s'", oldName.GetString());
    // Names are the key by which records are found here, so two must not come to share one. This
    // also refuses a new name equal to the old one.
    if (FindAnimalByName(newName) != kNoRecord)
        return AddReportLine("cannot rename record '%s' as '%s' because the new name already exists",
                             oldName.GetString(), newName.GetString());
    EditAnimalByName(target, oldName, [&](CRecord &record) { record.SetText(field::Name, newName); });
}

void CImportKcbsMergeReader::ApplyUpdate(CImportTarget &target) {
    const CStringArray items = SplitItems(m_payload);
    const char letter = items.GetSize() < 2 ? '\0' : *items[0].GetString();
    if (letter < '1' || letter > '7')
        return AddReportLine("unrecognized update format");
    const bool isParent = letter <= '2';
    if (isParent && items.GetSize() == 2)
        return ApplyParent(target, letter == '1' ? field::Father : field::Mother, items[0].Mid(1), items[1]);
    // An empty function counts as false, so a wrong number of items and a value that does not fit
    // end in the same report.
    if (const Change change = !isParent && items.GetSize() == 3 ? ParseFieldUpdate(letter, items[1]) : Change())
        return EditAnimalByName(target, items[2], change);
    AddReportLine("update error");
}

void CImportKcbsMergeReader::ApplyParent(CImportTarget &target, int link, const CString &parentName,
                                         const CString &name) {
    const char *role = link == field::Father ? "sire" : "dam";
    if (parentName.IsEmpty())
        return AddReportLine("new %s for '%s' not given", role, name.GetString());
    if (FoldCompareNoCase(parentName, name) == 0) // nobody is his own parent
        return AddReportLine("update error");

    int parent = FindAnimalByName(parentName);
    if (parent == kNoRecord) {
        // An unknown parent is created with the sex that the link demands, and stored before the
        // child refers to it by number. The report tells of this even when it succeeds.
        CRecord *record = m_animals.CreateRecord(nullptr, nullptr, m_animals.Schema().GetField(link).link->requiredSex);
        AddReportLine("new %s '%s' of '%s' not known, and %s added", role, parentName.GetString(), name.GetString(),
                      record ? "had to be" : "could not be");
        if (!record)
            return;
        parent = record->GetRecordNo();
        record->SetText(field::Name, parentName);
        m_animals.StoreNewRecord(*record);
        target.CountAdded(m_animals.GetId());
    }
    EditAnimalByName(target, name, [=](CRecord &record) { record.SetReference(link, parent); });
}

// Returns the change instead of making it, so that a bad value is known before a record is opened
// for editing. The lambdas copy what they capture, since they run after this function has
// returned. Letters 6 and 7 take the text as it is.
CImportKcbsMergeReader::Change CImportKcbsMergeReader::ParseFieldUpdate(char letter, const CString &text) const {
    const auto setText = [](int fieldId, const CString &value) -> Change {
        return [=](CRecord &record) { record.SetText(fieldId, value); };
    };
    if (const CDate date = ParseDate(text).date; letter == '3' && !date.IsEmpty())
        return [=](CRecord &record) { record.SetDate(field::DateOfBirth, date); };
    if (const int sex = FindCommaListItem("B,D,-", text); letter == '4' && sex >= 0) // FALSE, TRUE, unknown
        return [=](CRecord &record) { record.SetFlag(field::Sex, sex); };
    if (const CString colour = LookupColour(text); letter == '5' && !colour.IsEmpty())
        return setText(field::Variety, colour);
    if (letter == '6' || letter == '7')
        return setText(letter == '6' ? field::StudBookNo : field::Title, text);
    return {};
}

void CImportKcbsMergeReader::EditAnimalByName(CImportTarget &target, const CString &name, const Change &change) {
    if (name.IsEmpty())
        return AddReportLine("update error");
    const int recordNo = FindAnimalByName(name);
    if (recordNo == kNoRecord)
        return AddReportLine("could not locate '%s' for update", name.GetString());
    CRecord &record = *m_animals.BeginEdit(recordNo);
    change(record);
    m_animals.CommitEdit(record);
    target.CountUpdated(m_animals.GetId());
}

// The match is a position in the index, which m_entries turns into a record number. Without the
// index "d-uniq" each name counts as not found.
int CImportKcbsMergeReader::FindAnimalByName(const CString &name) const {
    CEntryMatchData filter;
    AddTextCondition(filter, field::Name, name);
    CRegisterIndex *index = m_animals.FindIndex("d-uniq");
    const int position = index ? index->FindMatch(filter, 0, kNoRecord, 0, ValueBeforeEdit) : -1;
    return position < 0 ? kNoRecord : index->m_entries[position];
}

void CImportKcbsMergeReader::AddReportLine(const char *format, ...) {
    va_list arguments;
    va_start(arguments, format);
    CString line;
    // The message is complete before it goes in through %s, so a percent sign in a dog's name is
    // not read as a format. The result looks like "Wline 12, old name missing".
    line.Format("Wline %d, %s", m_lineNumber, FormatTextV(format, arguments).GetString());
    va_end(arguments);
    m_report.Add(line);
}
