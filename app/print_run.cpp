#include "app/print_run.h"

#include "app/main_doc.h"
#include "core/program/messages.h"
#include "formview/pane/doc_form_view_base.h"
#include "formview/printing/print_form_dlg.h"

// Where the list was left, else at its top.
static int FindSelectedRecord(const CRegisterIndex &index) {
    const int last = index.LoadPosition();
    if (index.GetRegister().IsUsed(last) && index.FindRecordPosition(last) >= 0)
        return last;
    return index.m_entries.GetSize() > 0 ? index.m_entries[0] : kNoRecord;
}

BOOL PrintDatabase(const CString &path, const CPrinterName &printer) {
    CMainDoc document; // never closed as a document, which would write its settings
    if (!document.OnOpenDocument(path))
        return FALSE;
    CRegister &dogs = document.m_animals;
    CRegisterIndex *index = dogs.FindIndex(dogs.GetIndexesSetting());
    if (!index)
        index = dogs.FindIndex({});
    const int recordNo = index ? FindSelectedRecord(*index) : kNoRecord;
    if (recordNo == kNoRecord) {
        WarningBox(nullptr, 0, "Printing failed: %s", ExpandTerms("no ~animal~ is listed").GetString());
        return FALSE;
    }
    CPrintFormDlg dialog(CPrintFormDlg::kChoosesRecords, nullptr,
                         {dogs, ChooseDisplayedForm(dogs), {}, index, recordNo});
    dialog.m_otherPrinter = printer;
    return dialog.PrintWithoutAsking();
}
