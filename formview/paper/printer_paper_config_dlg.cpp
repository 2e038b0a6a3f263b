/*
 * Edits the printer, orientation and margins of a configuration and keeps its calibration in step
 * with the chosen printer. Opening lists the printers, looks for the configured one and warns when
 * it can't be used. On saving, the exchange reads margins and colour, ReadPrinterControls adds
 * printer and orientation, and two questions about calibration and margins can still stop it. The
 * buttons for calibration and smallest margins also call ReadPrinterControls first, so they work
 * with what the dialog shows. The organiser at the top passes renamed configurations on to the
 * forms that use them.
 */
#include "formview/paper/printer_paper_config_dlg.h"

#include "core/program/messages.h"
#include "db/printing/printer_paper_config_list.h"
#include "db/registers_document.h"
#include "formview/paper/calibrate_printer_dlg.h"
#include "formview/paper/paper_edges_exchange.h"
#include "formview/paper/renamed_configs.h"
#include "platform/data/base/checked_cast.h"
#include "platform/window/core/message_map.h"
#include "platform/window/printing/printer_settings_dialog.h"
#include "ui/framework/commands/member_command.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/windows/window_functions.h"

namespace {

constexpr UINT kFullSource = 659, kMarginsSource = 662, kOrganiser = 439;
enum : int {
    kCalibrate = 39994,
    kDefaultPrinter,
    kDefaultPrinterText,
    kSmallestMargins,
    kColourPrinting,
    kPortrait = 40004,
    kSetup = 40006,
    kSpecificPrinter,
    kPrinterList,
};
constexpr CPaperEdgeIds kMarginEdits{.top = 40009, .left = 40002, .bottom = 39992, .right = 40005};

class COrganiser : public COrganiseDlg {
public:
    explicit COrganiser(CObject *context) : COrganiseDlg(kOrganiser, context) {
        m_buttonNoun = CPrinterPaperConfigList::kShortNoun;
    }

    int DoModal() override {
        const int result = COrganiseDlg::DoModal();
        // Renames reach the forms only after OK. They are applied in the order they were made, so
        // with A to B and then B to C a form that used A ends up with C.
        if (result == IDOK)
            for (const auto &[before, name] : m_renamed)
                FollowRenamedConfig(checked_cast<CRegistersDocument &>(*m_context), before, name);
        return result;
    }

private:
    void OnItemRenamed(const CString &before, const CString &name) override { m_renamed.emplace_back(before, name); }

    std::vector<std::pair<CString, CString>> m_renamed;
};

// The configuration comes by value, so a replacement for a missing printer serves this one attempt
// and never gets into the caller's settings.
CSharedPrinter AcquireReachablePrinter(CPrinterPaperConfig config, CString &error) {
    if (!ArePrintersKnown())
        ReplaceMissingPrinter(config);
    return AcquirePrinterDevice(config, 0, &error);
}

} // namespace

using CDlg = CPrinterPaperConfigDlg;

const CMessageMap CDlg::messageMap = CCommandMap{&CMyDialog::messageMap,
                                                 {
                                                     on::Command<&CDlg::OnPrinterChoice>(kDefaultPrinter),
                                                     on::Command<&CDlg::OnPrinterChoice>(kSpecificPrinter),
                                                     on::Run<TMemberCommand<&CDlg::OnSetup, &CDlg::CanSetUp>>(kSetup),
                                                     on::Control<&CDlg::OnSetup>(LBN_DBLCLK, kPrinterList),
                                                     on::Command<&CDlg::OnSmallestMargins>(kSmallestMargins),
                                                     on::Command<&CDlg::OnCalibrate>(kCalibrate),
                                                 }};

CPrinterPaperConfigDlg::CPrinterPaperConfigDlg(CPrinterPaperConfig &config, const CString &title, CWnd *parent,
                                               CRegistersDocument &document, bool marginsOnly)
    : CConfigItemDlg(config, marginsOnly ? kMarginsSource : kFullSource, title, parent), m_document(document),
      m_marginsOnly(marginsOnly) {}

BOOL CPrinterPaperConfigDlg::OnInitDialog() {
    if (RefreshPrinterDevices()) // this is where the user looks for a printer that has just been plugged in
        m_document.UpdateAllViews(nullptr);
    m_printers.clear();
    for (const CPrinterName &name : EnumPrinters())
        m_printers.push_back({name});
    // Without this entry the configured printer would count as gone, and saving would turn the
    // configuration over to the default printer.
    if (!ArePrintersKnown() && !m_item.m_printer.name.IsEmpty() && !FindPrinter(m_item.m_printer.name))
        m_printers.push_back({m_item.m_printer}); // only out of reach
    CPrinterName defaultPrinter;
    if (const bool hasDefault = GetDefaultPrinterProfile(defaultPrinter); !hasDefault || m_printers.empty()) {
        WarningBox(nullptr, 0,
                   hasDefault ? "There do not appear to be any printers configured for your computer"
                              : "There does not appear to be a default printer configured for your computer");
        EndDialog(IDABORT);
        return FALSE;
    }
    // Taken from the configuration as it came, before another printer can be chosen.
    // ReadPrinterControls needs it to notice when the user returns to the calibrated one.
    m_calibratedPrinter = FindCalibratedPrinter(m_item);
    // The exchange ties m_list to its control, so this has to come before ShowPrinters fills the
    // list.
    const BOOL result = CConfigItemDlg::OnInitDialog();
    const int configured = FindConfiguredPrinter();
    if (!m_marginsOnly)
        ShowPrinters(defaultPrinter, configured);
    // An index of -1 has two meanings: with an empty name the default printer is configured, with
    // a name that printer is gone.
    CheckPrinter(configured < 0 && !m_item.m_printer.name.IsEmpty());
    return result;
}

void CPrinterPaperConfigDlg::DoDataExchange(CDataExchange *exchange) {
    CConfigItemDlg::DoDataExchange(exchange);
    DDX_Control(exchange, kPrinterList, m_list);
    ExchangeSettings(exchange);
    if (!exchange->m_bSaveAndValidate)
        return;
    ReadPrinterControls();
    // Calibration comes first because it can change the gaps that the margins are compared with.
    // If it fails, the question about the margins isn't asked.
    if (!ConfirmCalibration() || !ConfirmMargins())
        exchange->Fail();
}

void CPrinterPaperConfigDlg::ExchangeSettings(CDataExchange *exchange) {
    if (!m_marginsOnly) {
        // The comparison turns any value but zero into 1, which is the second button of the
        // orientation group and a ticked box for colour.
        int orientation = m_item.m_landscape != FALSE, colour = m_item.m_colourPrinting != FALSE;
        // The orientation is only shown here. ReadPrinterControls takes it back, so that the
        // buttons which run without an exchange get it too.
        DDX_Radio(exchange, kPortrait, orientation);
        DDX_Check(exchange, kColourPrinting, colour);
        EnableRadioGroup(this, kPortrait, m_item.m_orientationChangeable);
        m_item.m_colourPrinting = colour;
    }
    DDX_PaperEdges(exchange, kMarginEdits, m_item.m_margins);
}

// --- Printers

int CPrinterPaperConfigDlg::FindConfiguredPrinter() const {
    // Name and port must both match. The search runs from the end and drops to -1 when nothing
    // fits, or at once when the list is empty.
    int index = int(m_printers.size()) - 1;
    while (index >= 0 && (m_printers[index].name.name != m_item.m_printer.name ||
                          m_printers[index].name.port != m_item.m_printer.port))
        --index;
    return index;
}

void CPrinterPaperConfigDlg::ShowPrinters(const CPrinterName &defaultPrinter, int chosen) {
    CStringArray lines;
    for (const CPrinter &printer : m_printers)
        lines.Add(FormatPrinterDescription(printer.name.name, printer.name.port));
    // The rows must stay in the order of m_printers, since GetChosenPrinter uses the selected row
    // as an index into it.
    m_list.Items().Fill(lines);
    // For the default printer the first row is selected, so that a switch to a specific printer
    // has a choice at once.
    m_list.SetCurSel(std::max(chosen, 0));
    // The configured printer starts with the settings of the configuration; the others fetch their
    // own in GetChosenPrinter when first needed.
    if (chosen >= 0)
        m_printers[chosen].settings = m_item.m_deviceSettings;
    SetDlgItemText(kDefaultPrinterText,
                   "Currently " + FormatPrinterDescription(defaultPrinter.name, defaultPrinter.port));
    CheckDlgButton(kDefaultPrinter, chosen < 0);
    CheckDlgButton(kSpecificPrinter, chosen >= 0);
    // Setting the buttons from code doesn't enable or disable the list, so that is done here.
    OnPrinterChoice();
}

// Only warns and leaves the configuration alone. An empty name stands for the default printer,
// which gets a message of its own.
void CPrinterPaperConfigDlg::CheckPrinter(bool isGone) const {
    const char *name = m_item.m_printer.name, *port = m_item.m_printer.port;
    CString error;
    if (isGone)
        WarningBox(nullptr, 0,
                   "Printer '%s' on '%s' doesn't appear to be valid on this computer.\n\nReverting to default printer.",
                   name, port);
    else if (AcquireReachablePrinter(m_item, error))
        return;
    else if (*name)
        WarningBox(nullptr, 0, "Error accessing printer '%s' on '%s': %s.", name, port, error.GetString());
    else
        WarningBox(nullptr, 0, "Error accessing system default printer: %s.", error.GetString());
}

bool CPrinterPaperConfigDlg::IsSpecific() const { return IsDlgButtonChecked(kSpecificPrinter); }

CPrinterPaperConfigDlg::CPrinter *CPrinterPaperConfigDlg::GetChosenPrinter() {
    if (!CanSetUp())
        return nullptr;
    CPrinter &printer = m_printers[m_list.GetCurSel()];
    // Fetched once and kept with the entry, so changes made in OnSetup survive a look at another
    // printer. The returned pointer is good until m_printers is filled again.
    if (printer.settings.IsEmpty())
        printer.settings = GetPrinterDevMode(printer.name.name);
    return &printer;
}

void CPrinterPaperConfigDlg::ReadPrinterControls() {
    // With margins only, the printer, its settings and the orientation stay as the configuration
    // had them.
    if (m_marginsOnly)
        return;
    const CPrinter *chosen = GetChosenPrinter();
    // A printer that yields no settings is treated like the default one: name and settings both
    // become empty.
    const CPrinter printer = chosen && !chosen->settings.IsEmpty() ? *chosen : CPrinter();
    // Has to be worked out before the next line overwrites the old name.
    const bool staysDefault = m_item.m_printer.name.IsEmpty() && printer.name.name.IsEmpty();
    m_item.m_printer = printer.name;
    m_item.m_deviceSettings = printer.settings;
    // Calibrated for A, the configuration loses the mark when B is chosen and regains it with A.
    // The comparison uses the resolved name, so the default printer counts as the one it currently
    // is, and it needs m_printer and the settings already in place.
    if (!staysDefault) // the gaps of another default printer wait for its return
        m_item.m_calibrated = !m_calibratedPrinter.IsEmpty() && m_calibratedPrinter == ResolvePrinter(m_item).name;
    m_item.m_landscape = !IsDlgButtonChecked(kPortrait);
}

void CPrinterPaperConfigDlg::OnPrinterChoice() { m_list.EnableWindow(IsSpecific()); }

// Changes the settings in the list entry; they reach the configuration through
// ReadPrinterControls. A double click on the list gets here without CanSetUp being asked first, so
// a missing choice is handled with a beep.
void CPrinterPaperConfigDlg::OnSetup() {
    CPrinter *printer = GetChosenPrinter();
    if (printer && !printer->settings.IsEmpty())
        EditPrinterSettings(this, printer->name.name, printer->settings);
    else
        Beep();
}

// --- Margins

bool CPrinterPaperConfigDlg::ConfirmCalibration() {
    // A PDF file, or a printer that can't be found, goes through without a question.
    if (const CPrinterName printer = ResolvePrinter(m_item); printer.IsPdfFile() || !FindPrinter(printer.name))
        return true;
    // Printer, settings and orientation must all be as they were at the last calibration in this
    // dialog. Other margins alone don't bring the question up again.
    if (m_calibrated && m_calibrated->m_printer == m_item.m_printer &&
        m_calibrated->m_deviceSettings == m_item.m_deviceSettings && m_calibrated->m_landscape == m_item.m_landscape)
        return true;
    // No lets the saving go on. Yes makes it depend on the calibration, so cancelling that keeps
    // this dialog open.
    return !AskYesNoDefaultNo(nullptr, 0,
                              "You have not calibrated the printer, or you have changed printer details since you last "
                              "did a calibration.\n\nIn order for achieved margins on the printed page to accurately "
                              "reflect those you have selected, it is wise to calibrate the printer.\n\nDo you want to "
                              "calibrate the printer now?") ||
           Calibrate();
}

bool CPrinterPaperConfigDlg::ConfirmMargins() const {
    const std::optional<CPaperEdges> gaps = GetUnprintableGaps();
    // The user has already been told why the printer gave no gaps, so this just stops the saving.
    if (!gaps)
        return false;
    const auto isInGap = [&](CDecimal CPaperEdges::*edge) {
        // A margin equal to the gap is still printable: with a gap of 0.25 inches, a margin of
        // 0.25 passes and one of 0.2 brings up the question.
        return ((*gaps).*edge).Compare(m_item.m_margins.*edge) > 0;
    };
    const auto edges = {&CPaperEdges::top, &CPaperEdges::left, &CPaperEdges::bottom, &CPaperEdges::right};
    return std::ranges::none_of(edges, isInGap) ||
           AskYesNoDefaultNo(nullptr, 0,
                             "One or more of the margins may result in an attempt to print beyond the printable area "
                             "of the page.\n\nDo you wish to continue anyway?");
}

std::optional<CPaperEdges> CPrinterPaperConfigDlg::GetUnprintableGaps() const {
    CString error;
    if (const CSharedPrinter device = AcquireReachablePrinter(m_item, error))
        return device->m_gaps;
    WarningBox(nullptr, 0, "Unable to determine printer information: %s", error.GetString());
    return std::nullopt;
}

bool CPrinterPaperConfigDlg::Calibrate() {
    CCalibratePrinterDlg dialog(m_document, m_item, this);
    // A cancelled calibration, or a printer that couldn't be set up, leaves the configuration
    // untouched.
    if (dialog.DoModal() != IDOK)
        return false;
    m_item.m_gaps = dialog.GetGaps();
    m_item.m_calibrated = TRUE;
    // Copied after gaps and mark are set, as this is the state that ConfirmCalibration compares
    // with later.
    m_calibrated = m_item;
    // The resolved name, because m_printer is empty for the default printer and would tell nothing
    // about which one was measured.
    m_calibratedPrinter = ResolvePrinter(m_item).name;
    RememberCalibration(m_item);
    return true;
}

void CPrinterPaperConfigDlg::OnSmallestMargins() {
    ReadPrinterControls();
    // FALSE means from values to edits. Only the edits change here; the configuration gets these
    // margins when the dialog is saved.
    CDataExchange showing(this, FALSE);
    if (std::optional<CPaperEdges> gaps = GetUnprintableGaps())
        DDX_PaperEdges(&showing, kMarginEdits, *gaps);
}

void CPrinterPaperConfigDlg::OnCalibrate() {
    // The test page has to come from the printer that is selected now, not from the one that was
    // read last.
    ReadPrinterControls();
    Calibrate();
}

// --- Rows of the program's tables

BOOL EditPrinterPaperConfig(CConfigItem &item, CWnd *parent, const CString &caption, BOOL, CObject *context,
                            LPARAM option) {
    // The casts need a printer configuration as item and the document as context. Any option other
    // than kMarginsOnly opens the full dialog.
    return EditCopy<CPrinterPaperConfigDlg>(checked_cast<CPrinterPaperConfig &>(item), caption, parent,
                                            checked_cast<CRegistersDocument &>(*context),
                                            option == CPrinterPaperConfig::kMarginsOnly);
}

std::unique_ptr<COrganiseDlg> CreatePrinterPaperOrganiser(const CConfigItemListBase &, CObject *context) {
    return std::make_unique<COrganiser>(context);
}
