#include "app/print_run.h"

#include "app/main_doc.h"
#include "core/program/messages.h"
#include "core/texts/texts.h"
#include "db/engine_host.h"
#include "formview/pane/doc_form_view_base.h"
#include "formview/printing/print_form_dlg.h"
#include "formview/printing/printer_device.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "platform/window/desktop/desktop.h"

namespace {

// As the command line has it: by its name, or as the windows show it. Driver and port may follow.
CPrinterName FindPrinterByDescription(const CPrinterName &given) {
    for (const CPrinterName &printer : EnumPrinters())
        if (given.name == FormatPrinterDescription(printer.name, printer.port))
            return given.driver.IsEmpty() ? printer : CPrinterName{printer.name, given.driver, given.port};
    return given;
}

// A PDF file without a name would ask for one.
class CUnseenPrintDlg : public CPrintFormDlg {
    using CPrintFormDlg::CPrintFormDlg;

    BOOL Print() override {
        if (!m_printerDevice) // the form is damaged, as the user has been told
            return FALSE;
        const CPrinterName &printer = m_printerDevice->m_printer;
        if (HasDisplay() || !printer.IsPdfFile() || printer.port.Right(4).CompareNoCase(".pdf") == 0)
            return CPrintFormDlg::Print();
        WarningBox(nullptr, 0, "Printing failed: the PDF file has no name");
        return FALSE;
    }
};

// Where the list was left, else at its top.
int FindSelectedRecord(const CRegisterIndex &index) {
    const int last = index.LoadPosition();
    if (index.GetRegister().IsUsed(last) && index.FindRecordPosition(last) >= 0)
        return last;
    return index.m_entries.GetSize() > 0 ? index.m_entries[0] : kNoRecord;
}

} // namespace

BOOL PrintDatabase(const CString &path, const CPrinterName &printer) {
    const CValueScope system(System());
    const CValueScope engineHost(g_engineHost);
    if (!HasDisplay()) {
        System().messageBox = &TellOnStandardError;
        g_messageHost = {};
        g_engineHost.showReport = [](const CString &caption, const CStringArray &lines) {
            TellOnStandardError(caption + ":\n" + JoinStringArray(lines, "\n"), {}, 0);
        };
    }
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
    CUnseenPrintDlg dialog(CPrintFormDlg::kChoosesRecords, nullptr,
                           {dogs, ChooseDisplayedForm(dogs), {}, index, recordNo});
    dialog.m_otherPrinter = FindPrinterByDescription(printer);
    return dialog.PrintWithoutAsking();
}
