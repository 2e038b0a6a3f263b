/*
 * Adds to the general import dialog what a text file needs: the choice of an import layout, the
 * options kept for each register, and the reader that turns the text into records.
 */
#include "exchange/text/import/import_text_dlg.h"

#include "db/registers_document.h"

enum : int { kLayoutCombo = 39781, kEditLayout, kImportLayouts };

// The function that stores the options runs after this one has returned, so it holds the register
// number by value. The settings are held by reference and must outlive it.
static CStoredOptions GetStoredOptions(CDocSettings &settings, int registerNo) {
    return {settings.GetListText(registerNo, CDocSettings::ImportTextData), [=, &settings](const CString &text) {
                settings.SetListText(registerNo, CDocSettings::ImportTextData, text);
            }};
}

const CMessageMap CImportTextDlg::messageMap{&CImportFileDlg::messageMap,
                                             {
                                                 on::Command<&CImportTextDlg::OnImportLayouts>(kImportLayouts),
                                             }};

CImportTextDlg::CImportTextDlg(CRegistersDocument &document, int registerNo, CWnd *parent)
    : TImporterDlg(document, 539, registerNo, GetStoredOptions(document.GetSettings(), registerNo), parent) {
    m_fileKinds = {kTextFile};
}

void CImportTextDlg::DoDataExchange(CDataExchange *exchange) {
    CImportFileDlg::DoDataExchange(exchange);
    m_register.m_importLayouts.SetUpChooser(exchange, kLayoutCombo, kEditLayout, m_layoutChooser,
                                            m_options.m_layoutName, &m_register, 0, 0);
}

// Contacts have an options dialog of their own; other registers share the second one.
std::unique_ptr<CImportOptionsDlg> CImportTextDlg::CreateOptionsDlg(CImportTextOptions &options) {
    return std::make_unique<CImportOptionsDlg>(m_register.GetId() == kContactRegister ? 670 : 864, options, this);
}

std::unique_ptr<CImportReader> CImportTextDlg::CreateReader() {
    return std::make_unique<CImportTextReader>(m_register, m_options);
}

void CImportTextDlg::OnImportLayouts() {
    // The chooser is refilled only if Organise reports success, with the name it gave back.
    if (CString chosen; m_register.m_importLayouts.Organise(&m_register, &chosen, m_layoutChooser.GetSelectedName()))
        m_layoutChooser.Refill(chosen);
}
