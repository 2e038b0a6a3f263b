/*
 * Lists the dogs that a contact owns or bred as a table of plain text. BuildAnimalsListText writes
 * a tag into the text of a form, ParseAnimalsListRequest turns such a tag back into a request, and
 * BuildAnimalsFoundText makes the table for it: it collects the records linked to the contact,
 * copies what is shown or sorted by into rows, sorts these and lays them out by column. Modes and
 * sorts also serve as positions in kModes and kSorts, so enums and tables must keep the same
 * order.
 */
#include "records/animals_list.h"

#include "core/containers/sorting.h"
#include "core/program/preferences.h"
#include "core/texts/compare.h"
#include "core/texts/texts.h"
#include "db/engine_host.h"
#include "db/registers_document.h"
#include "db/text/plain_text.h"
#include "db/text/template_functions.h"
#include "platform/data/base/checked_cast.h"
#include "records/animal_record.h"

#include <algorithm>

namespace {

using Request = CAnimalsListRequest;
using Row = CAnimalListRow;

constexpr struct {
    const char *tag, *title, *heading;
} kModes[] = {{"OwnedBy", "Owned By", "~OwnedBy~"}, {"BredBy", "Bred By", "~BredBy~"}};

enum Column { kName, kSex, kBorn, kBreed, kFather, kMother };
constexpr struct {
    const char *heading;
    CString Row::*text;
} kColumns[] = {
    {"~Name~", &Row::titledName}, {"~Sex~", &Row::sexLetter},           {"~DOB~", &Row::dateText},
    {"~Breed~", &Row::breed},     {"~Father~", &Row::fatherTitledName}, {"~Mother~", &Row::motherTitledName},
};

// The code goes into the tag, the title into the style name and the label into the heading of the
// form; column is the one shown first.
constexpr struct {
    const char *code, *title, *label;
    Column column;
} kSorts[] = {
    {"Name", "Name", "~Name~", kName},           {"DateOfBirth", "~DateOfBirth~", "~DateOfBirth~", kBorn},
    {"Father", "~Father~", "~Father~", kFather}, {"Mother", "~Mother~", "~Mother~", kMother},
    {"~Breed~", "~Breed~", "~Breed~", kBreed},
};

// What either date doesn't tell makes them equal.
int CompareLatestFirst(const CDate &a, const CDate &b) {
    if (a.m_year != b.m_year)
        return b.m_year - a.m_year;
    // With 2020-05 against 2020 without a month the answer is 0, so CompareRows goes on to the
    // name.
    if (!a.m_month || !b.m_month)
        return 0;
    if (a.m_month != b.m_month)
        return b.m_month - a.m_month;
    return a.m_day && b.m_day ? b.m_day - a.m_day : 0;
}

int CompareRows(const Row &a, const Row &b, Request::Sort sort) {
    switch (sort) {
    case Request::ByDateOfBirth:
        if (const int order = CompareLatestFirst(a.dateOfBirth, b.dateOfBirth))
            return order;
        return CompareTexts(a.name, b.name, kEmptyLast);
    case Request::ByFather:
        return CompareTexts(a.fatherName, b.fatherName, kEmptyLast);
    case Request::ByMother:
        return CompareTexts(a.motherName, b.motherName, kEmptyLast);
    case Request::ByBreed:
        return CompareTexts(a.breed, b.breed, kEmptyLast);
    default:
        return a.name.Compare(b.name);
    }
}

// Adds one column to all lines, the first of which has the headings.
void AddColumn(CStringArray &lines, const std::vector<Row> &rows, Column column) {
    CStringArray cells{StripMarkup(ExpandTerms(kColumns[column].heading))};
    for (const Row &row : rows) {
        CString text = row.*kColumns[column].text;
        ProtectValue(text);
        cells.Add(StripMarkup(text));
    }
    // Two spaces part the columns. If the longest cell has 3 characters the width is 5, and a cell
    // of 1 gets 4 spaces. The heading is a cell too, so there is a longest one even without rows.
    const int width = std::ranges::max(cells, {}, &CString::GetLength).GetLength() + 2;
    for (int i = 0; i < cells.GetSize(); ++i)
        lines[i] += cells[i] + CString(' ', width - cells[i].GetLength());
}

CString FormatTable(const std::vector<Row> &rows, Column sorted) {
    CStringArray lines;
    lines.SetSize(int(rows.size()) + 1);
    // The sorted column comes first and the loop skips it: sorting by birth gives born, name, sex,
    // breed, father, mother.
    AddColumn(lines, rows, sorted);
    for (Column column : {kName, kSex, kBorn, kBreed, kFather, kMother})
        if (column != sorted)
            AddColumn(lines, rows, column);
    return JoinStringArray(lines, "\n") + "\n";
}

} // namespace

// The request.

CAnimalsListRequest CAnimalsListRequest::FromStyle(int style) {
    // Inside the class kModes is the enum value 2 and kSorts is 5, so styles 0 to 9 are valid.
    // Style 7 gives mode 1, BredBy, and sort 3, ByMother; GetStyle turns them back into 1 + 2 * 3.
    if (style < 0 || style / kModes >= kSorts)
        return {};
    return {Mode(style % kModes), Sort(style / kModes)};
}

CString CAnimalsListRequest::GetStyleName() const {
    // The :: reaches the tables, whose names the enum values hide in here.
    return CString(::kModes[mode].title) + " - By " + ::kSorts[sort].title;
}

CString BuildAnimalsListText(const CString &contactNameTemplate, int style) {
    const Request request = Request::FromStyle(style);
    // The label is expanded before it is lowered, so that the words change and not the name of the
    // term.
    CString sortLabel = ExpandTerms(kSorts[request.sort].label), text;
    sortLabel.MakeLower();
    text.Format("%s %s %s, ~sortedby~ %s\r\n\r\n%s<%s,%s>", "~Animals~", kModes[request.mode].heading,
                contactNameTemplate.GetString(), sortLabel.GetString(), "{fDocument Table}", kModes[request.mode].tag,
                kSorts[request.sort].code);
    return ExpandTerms(text);
}

BOOL ParseAnimalsListRequest(CAnimalsListRequest &request, const CString &tagName, const CStringArray &arguments) {
    // Starts from the default, so an unknown tag leaves that behind, and a missing or unknown sort
    // leaves ByName.
    request = {};
    const auto mode = std::ranges::find_if(kModes, [&](const auto &row) { return EqualNoCase(tagName, row.tag); });
    if (mode == std::end(kModes))
        return FALSE;
    request.mode = Request::Mode(mode - kModes);

    // A stored form holds the code with its terms expanded.
    const auto sort = std::ranges::find_if(kSorts, [&](const auto &row) {
        return !arguments.IsEmpty() &&
               (EqualNoCase(arguments[0], row.code) || EqualNoCase(arguments[0], ExpandTerms(row.code)));
    });
    if (sort != std::end(kSorts))
        request.sort = Request::Sort(sort - kSorts);
    return TRUE;
}

// The table.

CAnimalListRow::CAnimalListRow(CRegister &animals, int recordNo) {
    const auto textOf = [&animals](int animal, const char *code) {
        return animals.EvaluateFieldReference(animal, code);
    };
    const auto &animal = checked_cast<const CAnimalRecord &>(animals.GetRecord(recordNo));
    const int father = animal.GetReference(field::Father), mother = animal.GetReference(field::Mother);
    name = animal.GetText(field::Name);
    breed = animal.GetText(field::Breed);
    sexLetter = animal.GetSexLetter();
    dateOfBirth = animal.GetDate(field::DateOfBirth);
    if (!dateOfBirth.IsEmpty())
        dateText = dateOfBirth.Format(g_strOutputDateFormat);
    titledName = textOf(recordNo, "TitledName");
    fatherName = textOf(father, "Name");
    fatherTitledName = textOf(father, "TitledName");
    motherName = textOf(mother, "Name");
    motherTitledName = textOf(mother, "TitledName");
}

// Rows can even follow each other in a circle: C of 2020-05 comes before A of 2020-03 by date, A
// before B of plain 2020 by name, and B before C by name.
void SortAnimalRows(std::vector<CAnimalListRow> &rows, CAnimalsListRequest::Sort sort) {
    // Partial dates give no strict order, which the standard sorts would need.
    QuickSort(
        int(rows.size()), [&](int i, int j) { return CompareRows(rows[i], rows[j], sort); },
        [&](int i, int j) { std::swap(rows[i], rows[j]); });
}

CString BuildAnimalsFoundText(const CAnimalsListRequest &request, CRegister &contacts, int contactNo) {
    if (contactNo == kNoRecord)
        return {};
    const CHostWaitCursor wait;
    CRegister &animals = contacts.GetDocument().GetRegister(kAnimalRegister);
    std::vector<Row> rows;
    for (int recordNo : contacts.GetRecord(contactNo).m_backRefs.CollectReferrers(RoleSet({request.GetRole()})))
        rows.emplace_back(animals, recordNo);
    SortAnimalRows(rows, request.sort);

    CString heading;
    // No dogs give "0 ~animals~" and a table with nothing but headings.
    heading.Format("%d %s ~found~", int(rows.size()), rows.size() == 1 ? "~animal~" : "~animals~");
    // The table is joined on after the expansion, so the dogs' own texts are not searched for
    // terms here.
    return ExpandTerms(heading) + "\n\n" + FormatTable(rows, kSorts[request.sort].column);
}
