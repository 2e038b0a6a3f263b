/*
 * Runs the dialogs of both KCBS importers. CImportKcbsDlg exchanges the installation folder for
 * the two, and each derived dialog chooses its template, file kinds, options dialog and reader.
 * The options dialog of the database importer writes straight into the options that it is given.
 * The merge reader also gets a function that leads back here, to show its report and ask whether
 * to proceed.
 */
#include "exchange/importers/kcbs/import_kcbs_dlgs.h"

#include "db/registers_document.h"
#include "exchange/importers/kcbs/kcbs_database_reader.h"
#include "exchange/importers/kcbs/kcbs_merge_reader.h"
#include "exchange/importers/target_field_choices.h"
#include "formview/reports/message_report_dlg.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/windows/window_functions.h"

namespace {

// The last one continues the count, so kImportExtras is 41770.
enum : int { kFolderEdit = 41758, kImportPeople = 41769, kImportExtras };
constexpr CTargetFieldChoices::CLetterControls kFlags{41759, 41760, 41764, "Flags", "Flag"};
// The order is that of m_extras, and the database reader puts texts of kind i + 1 into element i:
// "R1" is at index 5 and so stands for kind 6. Moving an entry would change which texts its choice
// receives. The control numbers have gaps, so they are listed one by one.
constexpr struct {
    int id;
    const char *name;
} kExtras[] = {{41771, "Extra #1"}, {41772, "Extra #2"}, {41773, "Extra #3"}, {41774, "Extra #4"},
               {41775, "Extra #5"}, {41776, "R1"},       {41761, "R2"},       {41763, "R3"}};

class CImportKcbsOptionsDlg : public CImportOptionsDlg {
public:
    CImportKcbsOptionsDlg(CImportKcbsOptions &options, const CRegister &animals, CWnd *importer)
        : CImportOptionsDlg(892, options, importer), m_options(options), m_animals(animals) {}

    void DoDataExchange(CDataExchange *exchange) override {
        CImportOptionsDlg::DoDataExchange(exchange);
        DDX_Check(exchange, kImportPeople, m_options.m_importPeople);
        // Must come before the choices below, which are given m_importExtras: on saving they then
        // see the new state of the box.
        DDX_Check(exchange, kImportExtras, m_options.m_importExtras);
        CTargetFieldChoices texts(exchange, m_animals, FieldGroup::Text,
                                  {field::Name, field::Title, field::Variety, field::StudBookNo});
        texts.Exchange(kFlags, m_options.m_flags);
        for (std::size_t i = 0; i < std::size(kExtras); ++i)
            texts.Exchange(kExtras[i].id, m_options.m_extras[i], kExtras[i].name, m_options.m_importExtras);
    }

    void UpdateControlStates() override {
        kFlags.Enable(*this);
        // Asks the box itself, because m_importExtras still holds the state of the last exchange.
        for (const auto &extra : kExtras)
            EnableDlgItemOf(this, extra.id, IsDlgButtonChecked(kImportExtras));
    }

private:
    // Both are references, so the options and the register must outlive the dialog.
    CImportKcbsOptions &m_options;
    const CRegister &m_animals;
};

} // namespace

CImportKcbsDlg::CImportKcbsDlg(CRegistersDocument &document, UINT templateId, const CStoredOptions &stored,
                               CWnd *parent)
    : TImporterDlg(document, templateId, kAnimalRegister, stored, parent) {
    m_manner.showsSummary = FALSE;
    m_manner.showsFinalStatistics = TRUE;
}

// Whoever has only the files, and leaves the folder as it is proposed, does without colours.
void CImportKcbsDlg::DoDataExchange(CDataExchange *exchange) {
    CImportFileDlg::DoDataExchange(exchange);
    DDX_FolderEditCreate(exchange, kFolderEdit, m_folderButton,
                         "This is the folder in which the KCBS v4 system is installed.");
    // On saving, the control has the new text while m_folder still has the old one; on loading it
    // is the other way round. So the test below looks at the text that is about to be moved.
    const CString shown = exchange->m_bSaveAndValidate ? GetDlgItemText(kFolderEdit) : m_options.m_folder;
    if (shown == CImportKcbsOptions::kDefaultFolder)
        DDX_Text(exchange, kFolderEdit, m_options.m_folder);
    else
        DDX_Path(exchange, kFolderEdit, m_options.m_folder, kAnyFile, {}, kIsFolder, "KCBS 4 Installation Folder");
}

// --- Its database

CImportKcbsDatabaseDlg::CImportKcbsDatabaseDlg(CRegistersDocument &document, const CStoredOptions &stored, CWnd *parent)
    : CImportKcbsDlg(document, 893, stored, parent) {
    m_fileKinds = {kKcbsFile};
}

std::unique_ptr<CImportOptionsDlg> CImportKcbsDatabaseDlg::CreateOptionsDlg(CImportKcbsOptions &options) {
    return std::make_unique<CImportKcbsOptionsDlg>(options, m_register, this);
}

std::unique_ptr<CImportReader> CImportKcbsDatabaseDlg::CreateReader() {
    return std::make_unique<CImportKcbsDatabaseReader>(m_document, m_options);
}

// --- Its changes

CImportKcbsMergeDlg::CImportKcbsMergeDlg(CRegistersDocument &document, const CStoredOptions &stored, CWnd *parent)
    : CImportKcbsDlg(document, 901, stored, parent) {
    m_fileKinds = {kAnyFile, kTextFile};
}

std::unique_ptr<CImportOptionsDlg> CImportKcbsMergeDlg::CreateOptionsDlg(CImportKcbsOptions &options) {
    // The plain options dialog, without the choices for people, flags and extras that the database
    // importer has.
    return std::make_unique<CImportOptionsDlg>(900, options, this);
}

std::unique_ptr<CImportReader> CImportKcbsMergeDlg::CreateReader() {
    // The function captures this dialog, which must therefore still exist whenever the reader
    // calls it. Its result carries the user's answer back to the reader.
    return std::make_unique<CImportKcbsMergeReader>(m_document, m_options, [this](const CStringArray &lines) {
        return ShowErrorWarningReport(&m_document, "Merge Report", lines, kReportAlwaysAsks,
                                      "Do you wish to proceed with the merge?");
    });
}
