/*
 * Collects what an import decided without asking, and lists it for the user at the end. The Add
 * methods phrase a note and put it with those of the current record. Keep then moves these into
 * one list for each kind, beside the place where the record stands in its source, while Forget
 * drops them. Show opens a report for each kind that has lines, except that Taken and
 * TakenWithoutTitle share one.
 */
#include "exchange/import/driver/import_notes.h"

#include "core/program/preferences.h"
#include "core/terms/terms.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "db/registers_document.h"
#include "exchange/import/fields/import_field.h"
#include "fields/plain/money.h"
#include "formview/reports/message_report_dlg.h"
#include "platform/data/base/foreign_letters.h"

#include <algorithm>

namespace {

constexpr UINT kHelpTopic = 0x2B108;

// Indexed by Kind, so the entries must stay in the order of that enum. Title and explanation pass
// through ExpandTerms before they are shown, which is why some words stand between tildes.
constexpr struct {
    const char *title, *explanation;
} kKinds[] = {
    {}, // stand before the next
    {"Similar Names",
     "Nobody in your database has exactly these names, so those with the most similar ones were taken.\n\nIf one of "
     "them is somebody else, add that person and correct the ~animals~. To be asked first, tick \"Prompt to resolve "
     "ambiguities\" among the options of the import."},
    {"Changed Letters",
     "~AppName~ can't keep all letters of these texts. Look whether two names have become the same."},
    {"~Animals~ Left Out",
     "Your database has another ~animal~ with each of these names, so these have not been imported.\n\nIf both parents "
     "of one ~animal~ are listed, they may be swapped in its row. Otherwise add something to the name in the file, "
     "such as the year of birth. Then import it again, or decide for each ~animal~ in manual mode."},
    {"Fields Left Out",
     "The other database keeps something else than yours in these user fields, so they have not been imported.\n\nTo "
     "import one, give its name to the user field of yours in which it belongs (Configure, Advanced, Field Names), "
     "and import the database again."},
    {"Values Left Out",
     "These values could not be read, or belong to somebody who isn't named, and have been left out. All the rest has "
     "been imported.\n\nCorrect them in the file, or change how their column is read (amounts: Configure, "
     "Preferences), and import it again: that fills the empty fields."},
};

// As it fits into one column of a list.
CString Quote(CString text, char quote) {
    constexpr int kMostShown = 80;
    // The pair goes first, or one line break would leave two spaces. A tab must go because it
    // separates the columns of a line.
    text.Replace("\r\n", " ");
    for (char control : {'\r', '\n', '\t'})
        text.Replace(control, ' ');
    // Both the test and the cut count letters: a text of 80 stays whole, one of 81 becomes its
    // first 80 and three dots.
    if (CountLetters(text) > kMostShown)
        text = MidLetters(text, 0, kMostShown) + "...";
    return quote + text + quote;
}

CString DescribeExpectedText(const CImportField &field) {
    switch (field.GetType().GetClass()) {
    case FieldClass::Boolean:
        // Both halves of the format become one list: "Y,1:N,0" turns into "Y,1,N,0" and then into
        // "Y, 1, N, 0".
        return ReplaceAll(ReplaceChar(field.m_format, ':', ","), ",", ", ");
    case FieldClass::Int:
        return "a whole number of at most nine digits";
    case FieldClass::Currency:
        return "an amount below ten million, e.g. " +
               CCurrency(CMoney(1250.5)).Format(g_importTextCurrency.positive, g_importTextCurrency.negative);
    case FieldClass::TimeOfDay:
        return "a time";
    case FieldClass::Text: // that stands for several fields: any other takes every text
        return field.GetType().m_fieldId == field::FullContactName ? "a surname" : "M, F, MN or FN";
    default:
        return field.DescribeFormat();
    }
}

} // namespace

void CImportNotes::AddLeftOut(const CImportField &field, const CString &text) {
    AddLeftOut(field.GetName(), text, DescribeExpectedText(field));
}

void CImportNotes::AddLeftOut(const CString &fieldName, const CString &text, const CString &expected) {
    m_ofRecord.push_back({LeftOut, fieldName + " " + Quote(text, '"') +
                                       (expected.IsEmpty() ? CString() : " (expected " + expected + ")")});
}

void CImportNotes::AddTakenFor(const CString &name, const CString &existing, bool isOfDog, bool hasSameWords) {
    const CString text = Quote(name, '\'') + " was taken for " + Quote(existing, '\'');
    // Only the text is compared, so of two equal notes the first stays with its isOfDog, and one
    // record adds at most one dog to a line.
    if (!std::ranges::count(m_ofRecord, text, &CNote::text)) // his breeder may be his owner
        m_ofRecord.push_back({hasSameWords ? TakenWithoutTitle : Taken, text, isOfDog});
}

void CImportNotes::AddChanged(const CString &text, const CString &kept) {
    m_ofRecord.push_back({Changed, Quote(text, '\'') + " became " + Quote(kept, '\'')});
}

void CImportNotes::AddOtherDog(const CString &nameAndReason) { m_ofRecord.push_back({OtherDog, nameAndReason}); }

void CImportNotes::AddOtherField(const CString &name, const CString &ownName) {
    m_ofRecord.push_back({OtherField, Quote(name, '\'') + " is " + Quote(ownName, '\'') + " in your database"});
}

// To be called once the record has been imported, as it makes its notes final. Values left out get
// a line each time, with the name of the record; a note of another kind is listed once, at the
// place where it first occurred.
void CImportNotes::Keep(const CString &place, const CString &recordName) {
    constexpr int kMostListed = 200;
    for (const CNote &note : m_ofRecord) {
        CList &list = m_lists[note.kind];
        int position = list.count;
        // A known text gives its old position, a new one the current count. With A and B listed
        // the count is 2: another A gives 0, while C gives 2 and is new.
        if (note.kind != LeftOut)
            position = list.places.try_emplace(note.text, position).first->second;
        const bool isNew = position == list.count;
        list.count += isNew;
        // From here on only the count grows. Below the limit each new position gets its line at
        // once, so position and index in the lines agree, and the access at the end of the loop
        // stays in range.
        if (position >= kMostListed)
            continue;
        if (isNew)
            list.lines.push_back(
                {place + "\t" + (note.kind == LeftOut && !recordName.IsEmpty() ? recordName + ": " : "") + note.text});
        // Also for a text that was listed before: the line then tells how many got a dog by the
        // same name.
        list.lines[position].dogs += note.isOfDog;
    }
    Forget();
}

void CImportNotes::Show(CRegistersDocument &document, CWnd *parent) const {
    const CRecordSchema &dogs = document.GetRegister(kAnimalRegister).Schema();
    CStringArray lines;
    for (int kind = 0; kind < KindCount; ++kind) {
        const CList &list = m_lists[kind];
        for (const auto &[text, dogCount] : list.lines)
            lines.Add(dogCount == 0 ? text
                                    : text + ": " + FormatIntText(dogCount) + " " +
                                          (dogCount == 1 ? dogs.m_singular : dogs.m_plural));
        // Of 230 texts 200 are listed, which leaves "30 more". The tab in front keeps the column
        // of places empty.
        if (const int more = list.count - int(list.lines.size()); more > 0)
            lines.Add("\t... and " + FormatIntText(more) + " more");
        // Skipping the report leaves the lines of Taken in place, so they head the report of the
        // next kind, TakenWithoutTitle, whose title serves both. The two must therefore remain
        // neighbours in the enum.
        if (kind == Taken || lines.IsEmpty()) // those without a title come behind
            continue;
        CMessageReportDlg report(&document, 0, 0, lines, kReportNeverAsks | kTallReport,
                                 ExpandTerms(kKinds[kind].explanation), parent);
        report.SetTitle("%s", ExpandTerms(kKinds[kind].title).GetString());
        report.m_helpContextId = kHelpTopic;
        report.DoModal();
        // Otherwise the report of the next kind would repeat these lines.
        lines.RemoveAll();
    }
}
