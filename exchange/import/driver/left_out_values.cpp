/*
 * Gathers the values that an import could not read, and lists them in one report at the end. Add
 * describes a value for the current record, Keep moves what has gathered into the final list under
 * the record's place and name, and Show presents that list if anything was counted.
 */
#include "exchange/import/driver/left_out_values.h"

#include "core/texts/texts.h"
#include "exchange/import/fields/import_field.h"
#include "formview/reports/message_report_dlg.h"

static constexpr UINT kHelpTopic = 0x2B108;

static CString DescribeExpectedText(const CImportField &field) {
    switch (field.GetType().GetClass()) {
    case FieldClass::Boolean:
        // A format of "Yes:No" is shown as "Yes, No".
        return ReplaceAll(ReplaceChar(field.m_format, ':', ","), ",", ", ");
    case FieldClass::Int:
        return "a whole number of at most nine digits";
    case FieldClass::Currency:
        return "an amount below ten million";
    case FieldClass::TimeOfDay:
        return "a time";
    case FieldClass::Text: // that stands for several fields: any other takes every text
        return field.GetType().m_fieldId == field::FullContactName ? "a surname" : "M, F, MN or FN";
    default:
        return field.DescribeFormat();
    }
}

void CLeftOutValues::Add(const CImportField &field, const CString &text) {
    Add(field.GetName(), text, DescribeExpectedText(field));
}

void CLeftOutValues::Add(const CString &fieldName, const CString &text, const CString &expected) {
    constexpr int kMostShown = 80;
    // A text of 80 characters stays whole; a longer one is cut there and gets three dots.
    const CString shown = text.GetLength() > kMostShown ? text.Left(kMostShown) + "..." : text;
    m_ofRecord.push_back(fieldName + " \"" + shown + "\"" +
                         (expected.IsEmpty() ? CString() : " (expected " + expected + ")"));
}

void CLeftOutValues::Keep(const CString &place, const CString &recordName) {
    constexpr int kMostListed = 200;
    for (const CString &value : m_ofRecord)
        if (++m_count <= kMostListed)
            m_lines.Add(place + "\t" + (recordName.IsEmpty() ? value : recordName + ": " + value));
    // Without this, the next record would list the same values again.
    Forget();
}

void CLeftOutValues::Show(CRegistersDocument &document, CWnd *parent) const {
    if (m_count == 0)
        return;
    CStringArray lines = m_lines;
    // With 203 values counted and 200 listed, a last line says "3 more", its first column left
    // empty by the tab.
    if (const int more = m_count - lines.GetSize(); more > 0) {
        CString text;
        text.Format("\t... and %d more", more);
        lines.Add(text);
    }
    CMessageReportDlg report(
        &document, 0, 0, lines, kReportNeverAsks | kTallReport,
        "These values could not be read, and their fields have been left empty. All the rest has been imported.\n\n"
        "Correct them in the file, or change how their column is read, and import it again: that fills the empty "
        "fields.",
        parent);
    report.SetTitle("Values Left Out");
    report.m_helpContextId = kHelpTopic;
    report.DoModal();
}
