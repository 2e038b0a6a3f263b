/*
 * Prints a form for the records in m_scope, with or without a dialog before it. SetUpPrinter loads
 * the form, finds the printer configuration that it names and acquires the device; only then can
 * Print start the job. The job calls back PrintCopy for each copy, which goes through the records
 * and hands each to PrintRecord. m_formText is the source for all of this, while m_workingForm is
 * loaded from it again and again.
 */
#include "formview/printing/print_form_dlg.h"

#include "core/program/messages.h"
#include "core/texts/numbers.h"
#include "db/printing/printer_paper_config_list.h"
#include "db/registers_document.h"
#include "formview/printing/print_status_dlg.h"
#include "formview/window/design_mode.h"
#include "platform/window/core/message_map.h"
#include "platform/window/desktop/desktop.h"
#include "platform/window/printing/printer_dc.h"

static constexpr int kFormChooser = 39235, kPaperBin = 39236, kPaperSize = 39237, kPaperType = 39238, kPrinter = 39239;
static constexpr int kRecordsBetweenTrims = 100;

const CMessageMap CPrintFormDlg::messageMap{&CPrintFormDlgBase::messageMap,
                                            {on::Control<&CPrintFormDlg::OnFormChanged>(CBN_SELCHANGE, kFormChooser)}};

// A text handed in by the caller wins over the stored one, so a form can be printed as it stands
// in a design that is not saved.
CPrintFormDlg::CPrintFormDlg(UINT templateId, CWnd *parent, const CFormToPrint &form)
    : CPrintFormDlgBase(templateId, parent, form) {
    if (m_formText.IsEmpty())
        m_formText = m_register.m_forms.GetFullText(m_formName);
}

// --- The window

int CPrintFormDlg::DoModal() {
    // Set up before the window opens, so that a form with an unusable printer is reported without
    // showing the dialog. The result stays IDOK even if the printing fails.
    if (!SetUpPrinter())
        return IDABORT;
    const int result = CPrintFormDlgBase::DoModal();
    if (result == IDOK)
        Print();
    return result;
}

BOOL CPrintFormDlg::OnInitDialog() {
    if (CWnd *paperType = GetDlgItem(kPaperType)) { // always plain
        // The control before it is reached through it, and so has to go first.
        paperType->GetPreviousWindow()->DestroyWindow();
        paperType->DestroyWindow();
    }
    const BOOL wantsFocus = CPrintFormDlgBase::OnInitDialog();
    // With a chooser, the selected name decides: its stored text replaces any that the caller
    // gave, and the printer is set up again for it.
    if (GetDlgItem(kFormChooser))
        OnFormChanged();
    else
        UpdatePrinterTexts();
    return wantsFocus;
}

void CPrintFormDlg::DoDataExchange(CDataExchange *exchange) {
    CPrintFormDlgBase::DoDataExchange(exchange);
    if (GetDlgItem(kFormChooser))
        m_formCombo.Exchange(m_register.m_forms, exchange, kFormChooser, 0, m_formName, &m_register, 0, 0);
}

void CPrintFormDlg::OnFormChanged() {
    m_formName = m_formCombo.GetSelectedName();
    m_formText = m_register.m_forms.GetFullText(m_formName);
    if (SetUpPrinter())
        UpdatePrinterTexts();
    else
        EndDialog(IDABORT);
}

void CPrintFormDlg::UpdatePrinterTexts() {
    const CPrinterDevice *device = m_printerDevice.get();
    SetDlgItemText(kPrinter, device ? device->GetDescription() : CString());
    SetDlgItemText(kPaperBin, device ? device->m_paperSourceName : CString());
    SetDlgItemText(kPaperSize, device ? device->m_paperDescription : CString());
}

// --- Form and printer

BOOL CPrintFormDlg::LoadForm() {
    // An empty text fails silently, an invalid one with a warning.
    if (m_formText.IsEmpty())
        return FALSE;
    if (m_workingForm.SetText(m_formText))
        return TRUE;
    WarningBox(nullptr, 0, "Invalid form data for '%s'", m_formName.GetString());
    return FALSE;
}

BOOL CPrintFormDlg::SetUpPrinter() {
    // Dropped first, so that no failure below leaves the device of the form chosen before.
    m_printerDevice.reset();
    if (!LoadForm())
        return TRUE; // another form may be chosen
    const CPageDecoration &page = m_workingForm.m_pageDecoration;
    const CConfigItemKind &configs = m_register.GetDocument().GetPrinterPaperConfigs();
    const CString configName = CPrinterPaperConfigList::FindForForm(configs, page.m_printerPaperName);
    if (!m_printerPaper.LoadByName(configs.m_texts, configName)) {
        WarningBox(nullptr, 0, "Form '%s' uses invalid printer '%s' ", m_formName.GetString(),
                   page.m_printerPaperName.GetString());
        return FALSE;
    }
    // Another printer replaces only the device in the form's configuration. Device settings and
    // calibration belong to the printer that is replaced, so they are cleared; the rest of
    // m_printerPaper still comes from the form.
    if (m_otherPrinter.name.IsEmpty()) {
        ReplaceMissingPrinter(m_printerPaper);
    } else {
        m_printerPaper.m_printer = m_otherPrinter;
        m_printerPaper.m_deviceSettings = {};
        m_printerPaper.m_calibrated = FALSE;
    }
    CString error;
    m_printerDevice = AcquirePrinterDevice(m_printerPaper, page.m_pageFlags, &error);
    if (!m_printerDevice)
        ShowPrinterError(configName, error);
    return m_printerDevice != nullptr;
}

// --- Printing

BOOL CPrintFormDlg::Print() {
    // The device is missing when SetUpPrinter accepted a form without usable text. Only a run that
    // succeeded is remembered.
    if (!m_printerDevice || !StartPrinting(*m_printerDevice))
        return FALSE;
    RememberPrintedForm();
    return TRUE;
}

BOOL CPrintFormDlg::StartPrinting(CPrinterDevice &device) {
    // A single record gives the output its title, several give it the name of the form. First is
    // called on a copy, so m_scope itself is not moved.
    const bool isOne = m_scope.GetCount() == 1;
    return Start(m_register.GetDocument().GetTextStyles().m_texts, device,
                 {.parent = m_pParentWnd,
                  .copies = m_copies,
                  .documentName = ExpandTerms("~FullAppName~ - ") + m_formName + (DesignModeOn ? " (design mode)" : ""),
                  .fileName = isOne ? m_register.GetRecordTitle(CRecordScope(m_scope).First()) : m_formName,
                  .flags = kLabelsAllowed,
                  .itemsPerCopy = m_scope.GetCount()});
}

void CPrintFormDlg::RememberPrintedForm() {
    // A form printed from a given text may have a name that the register does not hold; that is
    // not remembered.
    if (m_register.m_forms.HasItem(m_formName))
        m_register.GetDocument().GetSettings().GetDocFormPrintMRU(m_register.GetId()).Add(m_formName);
}

BOOL CPrintFormDlg::PrintCopy() {
    CRecordScope records = m_scope;
    const bool hasSeveral = records.GetCount() > 1;
    int count = 0;
    for (int recordNo = records.First(); recordNo != kNoRecord && !HasFailed(); recordNo = records.Next()) {
        // Handles waiting messages, so this is where a click on Cancel takes effect between
        // records. The loop then ends with TRUE, and RunWithStatusWindow finds the cancellation in
        // the window itself.
        if (!PrintAbortProc())
            break;
        ++count;
        // Comes before PrintRecord, because the image printer names a file when its page starts.
        // The third of several records gets "_3", a lone one no suffix.
        if (hasSeveral)
            GetDevice().SetImageNameSuffix("_" + FormatIntText(count));
        SetStatusText("Printing " + m_register.GetRecordTitle(recordNo));
        if (!PrintRecord(recordNo))
            return FALSE;
        if (count % kRecordsBetweenTrims == 0)
            m_register.TrimUnpackedRecords(FALSE);
    }
    return TRUE;
}

BOOL CPrintFormDlg::PrintRecord(int recordNo) {
    // Loaded anew for each record, so that nothing that preparing, prompting or layout left in
    // m_workingForm reaches the next one.
    if (!LoadForm())
        return FALSE;
    CDC *const dc = &GetDC();
    {
        // The block ends the wait cursor before the user may be asked something.
        const CWaitCursor waiting;
        m_workingForm.PrepareForRecord(&m_register, recordNo);
    }
    // FALSE here ends the whole run, not just this record.
    if (!m_workingForm.PromptForPrinting(dc, &m_register, recordNo, &GetStatusWindow(), m_formName))
        return FALSE;
    // Opens the page and cell before the layout, which needs the size of m_contentArea. The first
    // NextItem in the loop stays in this cell, as nothing has filled it yet.
    NextItem();
    if (HasFailed() || !m_workingForm.Layout(&m_register, dc, m_contentArea.Size()))
        return FALSE;

    const CPrinterDevice &device = GetDevice();
    // A form whose layout has no pages still takes up one cell.
    for (int page = 0; page < std::max(m_workingForm.m_layout.pageCount, 1); ++page) {
        NextItem();
        if (HasFailed())
            return FALSE;
        m_workingForm.DrawPage(dc, {.page = page,
                                    .pageRect = m_contentArea,
                                    .paper = m_sheetRect,
                                    .flags = kDrawContents | kDrawForPaper,
                                    .deviceFlags = device.m_deviceFlags,
                                    .printerColourBits = device.m_colourDepth,
                                    .reachable = device.GetPrintableRect()});
        // Marks the cell as used up, so the next NextItem moves to a new label or page.
        FillCell();
    }
    return TRUE;
}
