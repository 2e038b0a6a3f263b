/*
 * Lets the user choose a layout, the records and a target, then runs the export and reports where
 * it went. The settings are read for the register's kind in the constructor, pass through the
 * controls in DoDataExchange, and are stored again in OnOK before the export starts. OnOK loads
 * the chosen layout and leaves the writing to Export, whose result decides whether the dialog
 * closes.
 */
#include "exchange/text/export/text_export_dlg.h"

#include "core/files/file_kinds.h"
#include "db/layouts/export_layout.h"
#include "db/registers_document.h"
#include "exchange/export/export_progress.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/windows/window_functions.h"

enum : int {
    kLayoutCombo = 39443,
    kEditLayout,
    kExportLayouts,
    kPathEdit,
    kClipboardRadio,
    kFileRadio,
    kOverwriteNote
};

const CMessageMap CTextExportDlg::messageMap{&COutputDlg::messageMap,
                                             {
                                                 on::Command<&CTextExportDlg::OnExportLayouts>(kExportLayouts),
                                             }};

CTextExportDlg::CTextExportDlg(CWnd *parent, CRegisterIndex &index, int currentRecord)
    : COutputDlg(489, parent, &index, currentRecord, CRecordScope::kListedOrAll) {
    m_settings.FromText(GetDocument()->GetSettings().GetListText(GetRegister()->GetId(), CDocSettings::ExportData));
}

BOOL CTextExportDlg::OnInitDialog() {
    // The base class goes first, since the control states are taken from the radio buttons.
    const BOOL result = COutputDlg::OnInitDialog();
    UpdateControlStates();
    return result;
}

void CTextExportDlg::DoDataExchange(CDataExchange *exchange) {
    COutputDlg::DoDataExchange(exchange);
    GetRegister()->m_exportLayouts.SetUpChooser(exchange, kLayoutCombo, kEditLayout, m_layoutChooser,
                                                m_settings.m_layoutName, GetRegister(), 0, 0);
    // Counting starts at the file button, so 0 means the file and 1 the clipboard. This must come
    // before the path, whose checks depend on the value just read: for the clipboard an empty path
    // is accepted and no question about overwriting is asked.
    DDX_Radio(exchange, kFileRadio, m_settings.m_toClipboard);
    DDX_FileEditCreate(exchange, kPathEdit, m_fileButton,
                       "This is the file to which the exported information will be written. This file will be "
                       "overwritten if it already exists.",
                       kTextFile, {.open = FALSE, .title = GetTitle(), .okText = "Select", .flags = OFN_PATHMUSTEXIST});
    DDX_Path(exchange, kPathEdit, m_settings.m_path, kTextFile, {},
             m_settings.m_toClipboard ? 0 : kMustBeGiven | kAddExtension | kAskBeforeOverwriting | kIsFile);
}

void CTextExportDlg::UpdateControlStates() {
    // Asks the button and not m_settings, which changes only with an exchange.
    for (CWnd *control : {GetDlgItem(kPathEdit), static_cast<CWnd *>(&m_fileButton), GetDlgItem(kOverwriteNote)})
        control->EnableWindow(!IsDlgButtonChecked(kClipboardRadio));
}

void CTextExportDlg::OnExportLayouts() {
    if (CString chosen;
        GetRegister()->m_exportLayouts.Organise(GetRegister(), &chosen, m_layoutChooser.GetSelectedName()))
        m_layoutChooser.Refill(chosen);
}

void CTextExportDlg::OnOK() {
    if (!UpdateData(TRUE))
        return;
    // Stored before the export, so the choices are remembered even if it fails or is cancelled.
    GetDocument()->GetSettings().SetListText(GetRegister()->GetId(), CDocSettings::ExportData, m_settings.ToText());
    CExportLayout layout;
    // If no layout of that name can be loaded, the dialog stays open for another choice.
    if (!layout.LoadFromList(GetRegister()->m_exportLayouts.m_texts, m_settings.m_layoutName))
        return Beep();
    CString text;
    const CTextExport::Result result = Export(layout, text);
    // Only a complete text replaces what is on the clipboard.
    if (result == CTextExport::Result::Done && m_settings.m_toClipboard)
        CopyTextToClipboard(text);
    else if (result == CTextExport::Result::Done)
        TellWhereExported(m_scope.GetCount(), m_settings.m_path);
    // Cancelling closes the dialog as well; after a failure it stays open, so the user can change
    // something and try again.
    if (result != CTextExport::Result::Failed)
        EndDialog(IDOK);
}

CTextExport::Result CTextExportDlg::Export(const CExportLayout &layout, CString &clipboardText) {
    CTextExport lines(*GetRegister(), layout);
    // The export gets only a view of these numbers, so they are kept here until it returns. The
    // progress also ends with this function, before OnOK tells the result.
    const std::vector<int> recordNos = m_scope.GetRecordNos();
    CExportProgress progress(this);
    return m_settings.m_toClipboard ? lines.WriteText(clipboardText, recordNos, progress)
                                    : lines.WriteFile(m_settings.m_path, recordNos, progress);
}
