/*
 * Builds the preferences sheet from six pages and ties their controls to the copies of the
 * preferences. Each DoDataExchange serves both directions, filling the controls and reading them
 * back, and it changes m_copies rather than the program's variables, which follow when the page is
 * applied. Where one control depends on another, its state is set after the base OnInitDialog and
 * again on each click. The rarely changed options are edited in a second set of copies, which
 * replaces the page's own on OK.
 */
#include "app/preferences/preferences_sheet.h"

#include "core/files/paths.h"
#include "core/program/messages.h"
#include "fields/entry/format_combos.h"
#include "fields/plain/currency_text.h"
#include "fields/plain/date_formats.h"
#include "forms/properties/page_controls.h"
#include "platform/window/core/message_map.h"
#include "ui/controls/choices/choice_exchange.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/drawing/dark_desktop.h"

#include <algorithm>

// The pages are members of the sheet and are added by address, in the order of this list.
CPreferencesSheet::CPreferencesSheet(CWnd *parent) : CSettingsSheet("Preferences", parent) {
    for (CPreferencesPage *page :
         std::initializer_list<CPreferencesPage *>{&m_logo, &m_date, &m_currency, &m_userInterface, &m_misc, &m_pdf})
        AddPage(page);
}

// --- Default logo

namespace {
// The numbers run on from 39967, which makes kUseText 39968, kLogoPath 39969 and kLogoText 39970;
// inserting a name in between would shift the ones after it.
enum : int { kUsePicture = 39967, kUseText, kLogoPath, kLogoText, kLogoFrame = 39976 };
}

// Both check boxes lead to the same handler, which reads the two afresh, so it does not matter
// which was clicked.
const CMessageMap CDefaultLogoPrefsPage::messageMap{
    &CPreferencesPage::messageMap,
    {
        on::Command<&CDefaultLogoPrefsPage::EnableControls>(kUsePicture),
        on::Command<&CDefaultLogoPrefsPage::EnableControls>(kUseText),
    }};

CDefaultLogoPrefsPage::CDefaultLogoPrefsPage() : CPreferencesPage(582, kLogoPrefs) {
    m_text.m_textDialogId = kEditTextDialog;
    m_path.m_pictureWnd = &m_preview;
}

BOOL CDefaultLogoPrefsPage::OnInitDialog() {
    // The preview comes first, so that it exists when the base class fills the path field that
    // refers to it.
    m_preview.CreateOverControl(this, kLogoFrame, "logoimage");
    const BOOL result = CPreferencesPage::OnInitDialog();
    m_path.Refresh(TRUE);
    // Reads the check boxes, so it has to wait until the base class has filled them.
    EnableControls();
    return result;
}

void CDefaultLogoPrefsPage::DoDataExchange(CDataExchange *exchange) {
    CPreferencesPage::DoDataExchange(exchange);
    // The check boxes are exchanged ahead of the path, because the conditions for the path depend
    // on the copy of kUsePicture.
    m_copies.ExchangeCheck(exchange, kUseText, g_bDefaultLogoIsText);
    m_copies.ExchangeCheck(exchange, kUsePicture, g_bDefaultLogoIsPath);
    DDX_Control(exchange, kLogoText, m_text);
    m_copies.ExchangeText(exchange, kLogoText, g_strDefaultLogoText);
    DDX_Control(exchange, kLogoPath, m_path);
    DDX_FileEditCreate(exchange, kLogoPath, m_pathButton,
                       "This is the picture that will be used as the default logo in documents such as pedigrees.",
                       kPictureFiles, {.title = "Default Logo Picture", .initialFolder = g_strDefaultPictureFolder});
    // With the picture box ticked the path must be given and name an existing file; unticked, the
    // flags are 0 and a left-over or empty path does not keep the user on the page.
    DDX_PicturePath(exchange, kLogoPath, m_copies[g_strDefaultLogoPath],
                    m_copies[g_bDefaultLogoIsPath] ? kMustBeGiven | kMustExist | kIsFile : 0);
}

// The two boxes are judged separately, so picture and text can both be open for editing, or
// neither.
void CDefaultLogoPrefsPage::EnableControls() {
    const BOOL usesPicture = IsDlgButtonChecked(kUsePicture) != 0;
    m_path.EnableWindow(usesPicture);
    m_pathButton.EnableWindow(usesPicture);
    m_preview.AllowShow(usesPicture);
    m_text.EnableWindow(IsDlgButtonChecked(kUseText) != 0);
}

// --- Dates and money

CDatePrefsPage::CDatePrefsPage() : CPreferencesPage(581, kDatePrefs) {}

void CDatePrefsPage::DoDataExchange(CDataExchange *exchange) {
    CPreferencesPage::DoDataExchange(exchange);
    // Export and text import choose from the input formats just as data entry does; the output
    // format alone has the list made for output.
    DDX_DateFormatCombo(exchange, 39963, m_copies[g_strDataEntryDateFormat], GetInputDateFormats());
    DDX_DateFormatCombo(exchange, 39966, m_copies[g_strOutputDateFormat], GetOutputDateFormats());
    DDX_DateFormatCombo(exchange, 39964, m_copies[g_strExportDateFormat], GetInputDateFormats());
    DDX_DateFormatCombo(exchange, 39965, m_copies[g_strImportTextDateFormat], GetInputDateFormats());
}

CCurrencyPrefsPage::CCurrencyPrefsPage() : CPreferencesPage(580, kCurrencyPrefs) {}

void CCurrencyPrefsPage::DoDataExchange(CDataExchange *exchange) {
    // One row for each use of money, with the numbers of its two combo boxes. A further use needs
    // a row here and its two patterns among the currency page's preferences, as they are looked up
    // in m_copies below.
    static constexpr struct {
        CCurrencyPatterns &patterns;
        int positiveId, negativeId;
    } kUses[] = {{g_dataEntryCurrency, 39950, 39949},
                 {g_listCurrency, 39959, 39958},
                 {g_outputCurrency, 39961, 39960},
                 {g_exportCurrency, 39952, 39951},
                 {g_importTextCurrency, 39957, 39956}};
    CPreferencesPage::DoDataExchange(exchange);
    const CCurrencyFormatChoices &choices = GetCurrencyFormatChoices();
    for (const auto &use : kUses) {
        DDX_CurrencyFormatCombo(exchange, use.positiveId, m_copies[use.patterns.positive], choices.positive);
        DDX_CurrencyFormatCombo(exchange, use.negativeId, m_copies[use.patterns.negative], choices.negative);
    }
    DDX_Text(exchange, 39962, m_copies[g_strCurrencySymbol]); // a space is a symbol too
    DDX_Text(exchange, 39955, m_copies[g_strCurrencyGroupSymbol]);
    DDX_Text(exchange, 39953, m_copies[g_strCurrencyFractionalSymbol]);
    // A reference to the copy, which by now holds what the field contained. The check therefore
    // has to follow the exchange of both symbols.
    const CString &decimalSymbol = m_copies[g_strCurrencyFractionalSymbol];
    // Checked only when reading the controls. A comma for both symbols fails, as does an empty
    // decimal symbol, while an empty grouping symbol beside a decimal point passes.
    if (exchange->m_bSaveAndValidate &&
        (decimalSymbol.IsEmpty() || decimalSymbol == m_copies[g_strCurrencyGroupSymbol])) {
        WarningBox(nullptr, 0, "Please give a decimal symbol that is not the digit grouping symbol.");
        exchange->Fail();
    }
    m_copies.ExchangeNumber(exchange, 39954, g_nCurrencyGroupDigitsCount);
}

// --- User interface

namespace {
enum : int { kAlternate = 39943, kPrintColour = 39971, kListTextColour = 40435, kAlternateColour = 40437 };
constexpr const char *kDesktopColour = "Default";
} // namespace

const CMessageMap CUserInterfacePrefsPage::messageMap{
    &CPreferencesPage::messageMap, {on::Command<&CUserInterfacePrefsPage::EnableAlternateColour>(kAlternate)}};

CUserInterfacePrefsPage::CUserInterfacePrefsPage() : CPreferencesPage(579, kUserInterfacePrefs) {}

BOOL CUserInterfacePrefsPage::OnInitDialog() {
    const BOOL result = CPreferencesPage::OnInitDialog();
    // The base class has filled the check box by now, so the colour button starts in the state
    // that fits it.
    EnableAlternateColour();
    return result;
}

void CUserInterfacePrefsPage::DoDataExchange(CDataExchange *exchange) {
    CPreferencesPage::DoDataExchange(exchange);
    // Printed text has no desktop colour to fall back on, so this button is created without the
    // \"Default\" choice that the list's colours get.
    DDX_ColourButtonCreate(exchange, kPrintColour, m_printText,
                           "This is the default ~colour~ that is to be used for text and lines etc. in printed "
                           "documents such as pedigrees. Normally this would be black.");
    DDX_Colour(exchange, kPrintColour, m_copies[g_crDefaultPrintTextColour]);
    ExchangeListTextColour(exchange);
    // The variable must come in by reference: m_copies finds a copy by the variable's address, and
    // a parameter passed by value would have an address of its own that is not in the map.
    const auto exchangeBackground = [&](int id, CColourButton &button, COLORREF &variable, const char *hint) {
        DDX_ColourButtonCreate(exchange, id, button, hint, kDesktopColour);
        DDX_Colour(exchange, id, m_copies[variable]);
    };
    exchangeBackground(40436, m_background, g_crEntBg, "This is the normal background ~colour~ for the record list.");
    exchangeBackground(kAlternateColour, m_alternate, g_crEntBgAlternate,
                       "This is the alternate background ~colour~ for the record list.");
    exchangeBackground(40438, m_selected, g_crEntBgSelected,
                       "This is the background ~colour~ for selected records in the record list.");
    m_copies.ExchangeCheck(exchange, 39990, g_bUse24HourClock);
    m_copies.ExchangeCheck(exchange, 39989, g_bToolTipsEnabled);
    m_copies.ExchangeCheck(exchange, 39944, g_bAmericanEnglish);
    m_copies.ExchangeCheck(exchange, 39987, g_bSoundEffects);
    m_copies.ExchangeCheck(exchange, kAlternate, g_bAlternatingIndexBackgroundColours);
    m_copies.ExchangeCheck(exchange, 41728, g_bOverlappingAncestorEntry);
    // The bounds 0 and 3 go with the four names in the list, so another unit has to extend both.
    DDX_ComboFromList(0, 3, exchange, 39979, m_copies[g_nMeasurementUnits], "Inches,Millimeters,Centimeters,Points");
    m_copies.ExchangeNumber(exchange, 39974, g_nListFontHeight);
}

// On a dark desktop the list draws black as the desktop's own text, and so it is named here.
void CUserInterfacePrefsPage::ExchangeListTextColour(CDataExchange *exchange) {
    DDX_ColourButtonCreate(exchange, kListTextColour, m_listText,
                           "This is the normal text ~colour~ of the record list. Normally this would be black.",
                           kDesktopColour);
    COLORREF &stored = m_copies[g_crEntColour];
    // Black on a dark desktop is shown as the automatic colour, while the copy itself stays black;
    // any other colour, or a light desktop, shows the copy as it is.
    const COLORREF shown = stored == RGB(0, 0, 0) && IsDarkDesktop() ? kAutomaticColour : stored;
    COLORREF chosen = shown;
    DDX_Colour(exchange, kListTextColour, chosen);
    // Only a real choice is stored. If black was shown as automatic and the user leaves it so,
    // chosen equals shown and the copy remains black, so merely visiting the page does not count
    // as a change.
    if (chosen != shown)
        stored = chosen;
}

void CUserInterfacePrefsPage::EnableAlternateColour() {
    const BOOL alternates = IsDlgButtonChecked(kAlternate) != 0;
    // The numbered control and the button object are switched together, following the box for
    // alternating backgrounds.
    GetDlgItem(kAlternateColour)->EnableWindow(alternates);
    m_alternate.EnableWindow(alternates);
}

// --- The rest

const CMessageMap CMiscPrefsPage::messageMap{&CPreferencesPage::messageMap,
                                             {on::Command<&CMiscPrefsPage::OnRarelyChangedOptions>(40441)}};

CMiscPrefsPage::CMiscPrefsPage() : CPreferencesPage(583, kMiscPrefs) {}

void CMiscPrefsPage::DoDataExchange(CDataExchange *exchange) {
    constexpr int kPictureFolder = 40247;
    CPreferencesPage::DoDataExchange(exchange);
    DDX_FolderEditCreate(exchange, kPictureFolder, m_folderButton,
                         "This is the folder (directory) in which ~AppName~ will search for pictures when a full "
                         "filename is not given.");
    DDX_Path(exchange, kPictureFolder, m_copies[g_strDefaultPictureFolder], kAnyFile, {}, kIsFolder | kAskWhenMissing,
             "Default Picture Folder");
    m_copies.ExchangeText(exchange, 40431, g_strDefaultCountry);
    ExchangeGenerations(exchange);
    m_copies.ExchangeNumber(exchange, 41802, g_nInbreedingPrecision);
    m_copies.ExchangeCheck(exchange, 41541, g_bAssumeBreederIsOwner);
}

// Asks once for each number, however often the page is left.
void CMiscPrefsPage::ExchangeGenerations(CDataExchange *exchange) {
    constexpr int kMostWithoutWarning = 15;
    int &generations = m_copies[g_nInbreedingGens];
    // The number in the copy before this exchange, which is the one last accepted on this page.
    // When the controls are being filled the number does not change, so no question comes up.
    const int accepted = generations;
    m_copies.ExchangeNumber(exchange, 41551, g_nInbreedingGens);
    // Suppose 10 is in force and 20 is typed: the largest of 10, 10 and 15 is 15, so the question
    // appears. After a yes the copy holds 20, and leaving the page again compares 20 with 20 and
    // stays silent. Returning to the number in force is not questioned either.
    if (generations <= std::max({accepted, g_nInbreedingGens, kMostWithoutWarning}) ||
        AskYesNoDefaultNo(nullptr, 0,
                          "You have set a high value for the #generations for inbreeding calculations. Please be aware "
                          "that setting a high value can CONSIDERABLY slow down the program.\n\nDo you wish to "
                          "continue?"))
        return;
    // Put back before failing, or the refused number would pass as accepted at the next attempt.
    generations = accepted;
    exchange->Fail();
}

// The dialog edits its own copies, so Cancel drops them. OK only hands them to this page, and the
// program's variables still wait for the page to be applied.
void CMiscPrefsPage::OnRarelyChangedOptions() {
    CRarelyChangedOptionsDlg dialog(this, m_copies);
    if (dialog.DoModal() == IDOK)
        m_copies = dialog.m_copies;
}

CRarelyChangedOptionsDlg::CRarelyChangedOptionsDlg(CWnd *parent, const CPreferenceCopies &copies)
    : CMyDialog(658, parent), m_copies(copies) {}

// These preferences have to belong to the miscellaneous page, because the dialog works on a copy
// of what that page took and looking up anything else throws.
void CRarelyChangedOptionsDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    m_copies.ExchangeCheck(exchange, 39972, g_bAlternatePictureRendering);
    m_copies.ExchangeNumber(exchange, 39946, g_nBackupCount);
    m_copies.ExchangeCheck(exchange, 39975, g_bLoadLastFile);
    m_copies.ExchangeNumber(exchange, 39945, g_nAutoSaveMinutes);
    m_copies.ExchangeCheck(exchange, 39948, g_bCoalesceMultipleSpaces);
    m_copies.ExchangeNumber(exchange, 39947, g_nMaxCacheSize);
    m_copies.ExchangeCheck(exchange, 39977, g_bMaintainHistoryField);
    m_copies.ExchangeText(exchange, 41549, g_strDefaultMissingAs);
    // Compares with the variable in force, so it has to follow the exchange of the field. Until
    // the page is applied, each further OK with a different text shows the message again.
    if (exchange->m_bSaveAndValidate && m_copies.Differs(g_strDefaultMissingAs))
        InfoBox(nullptr, 0,
                "You will need to restart ~AppName~ in order for the change to the default 'Missing Ancestor' field to "
                "take effect.");
}

CPdfPrefsPage::CPdfPrefsPage() : CPreferencesPage(584, kPdfPrefs) {}

void CPdfPrefsPage::DoDataExchange(CDataExchange *exchange) {
    constexpr int kUtility = 39982;
    CPreferencesPage::DoDataExchange(exchange);
    DDX_FileEditCreate(exchange, kUtility, m_utilityButton, "This is the program that turns PDF pages into pictures.",
                       kAnyFile, {.title = "PDF Page Utility", .initialFolder = GetProgramFolder()});
    // The field shows and checks a resolved path, while the copy keeps one relative to the program
    // folder where possible. For a utility inside that folder, \"tool.exe\" is expanded for the
    // field and shortened again below.
    CString path = ResolveInProgramFolder(m_copies[g_strPdfUtilityPath]);
    DDX_Path(exchange, kUtility, path, kAnyFile, {}, kIsFile, "PDF page utility");
    // This also runs when the controls are filled, so the copy takes its relative form even if the
    // user edits nothing.
    m_copies[g_strPdfUtilityPath] = MakePathRelativeToFolders(path, GetProgramFolder());
    m_copies.ExchangeText(exchange, 39984, g_strPdfIncludePath);
    m_copies.ExchangeText(exchange, 39983, g_strPdfFontPath);
    m_copies.ExchangeCheck(exchange, 40439, g_bPdfCaching);
}
