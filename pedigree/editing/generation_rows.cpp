/*
 * Connects the controls for a chart's generations, colours and grid with its settings.
 * DoDataExchange loads or saves everything and, on the first load, hooks the host window, so that
 * later edits of the count and clicks reach OnHookedMessage. A changed count enables or disables
 * rows, gives new rows a style and replaces the widths shown. The widths depend on remembered
 * state: m_ownWidths holds those that were there at first or typed, by count, and m_lastOwnCount
 * says which of them the others are derived from. A derived controller adds a style for the
 * heading.
 */
#include "pedigree/editing/generation_rows.h"

#include "core/program/machine.h"
#include "core/program/messages.h"
#include "core/terms/terms.h"
#include "core/texts/numbers.h"
#include "forms/properties/page_controls.h"
#include "text/details/details_offer.h"
#include "text/details/details_options.h"
#include "ui/controls/choices/choice_exchange.h"
#include "ui/framework/dialogs/decimal_exchange.h"
#include "ui/framework/windows/window_functions.h"

#include <cmath>

namespace {

enum : int {
    kBeyondWidthEdit = 40244,
    kUniformColour = 41059,
    kFemaleColour,
    kGenderCoded,
    kMaleColour,
    kTitleBackground,
    kTitleText,
    kDisplayTitles,
    kGenderCodedRadio,
    kCount = 41539,
    kGrid = 41561,
    kLineColour,
    kLineThickness,
    kSidewaysColumns,
    kLineSpacing,
    kHeadingDetails = 41576,
};

// The controls of a row, in the order of their ids.
enum ERowControl { kLabel, kWidth, kDescription, kChange, kControlsOfRow };
// Ids run on row by row, four to a row: the change button of row 2 is 41373 + 4 * 2 + 3 = 41384. A
// new control in the enumeration would shift the ids of all later rows.
int GetId(int row, int control) { return 41373 + kControlsOfRow * row + control; }

void ShowOnOneLine(CTextSampleButton &description) {
    description.SetPlainText(DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | DT_NOPREFIX);
    description.SetFramed(FALSE);
}

void DDX_Width(CDataExchange *exchange, int id, CDecimal &width) {
    DDX_Percentage(exchange, id, width, kMustBeReadable);
    DDV_PercentageRange(exchange, width, Percent(1), Percent(100));
}

void DDX_SpunNumber(CDataExchange *exchange, int id, int &value, int least, int most) {
    DDX_Text(exchange, id, value);
    DDV_MinMaxInt(exchange, value, least, most);
}

void DDX_ColourField(CDataExchange *exchange, int id, CColourButton &button, COLORREF &colour, const char *automatic,
                     const char *hint) {
    DDX_ColourButtonCreate(exchange, id, button, hint, automatic);
    DDX_Colour(exchange, id, colour);
}

// That many widths in the proportions of the given ones, which need not make 100. Further ones are of average width.
std::vector<CDecimal> ShareWidths(std::vector<CDecimal> widths, std::size_t count) {
    widths.resize(std::min(widths.size(), count));
    double total = 0;
    for (CDecimal &width : widths) {
        // Raising each width to at least 1 keeps the total, and so the average used as a divisor
        // below, above zero.
        width.SetDouble(std::max(width.GetDouble(), 1.0));
        total += width.GetDouble();
    }
    const double average = total / double(widths.size());
    widths.resize(count, Percent(average));
    if (ValidatePercentageShares(widths, nullptr, {}, {}).IsEmpty())
        return widths;
    // The running total is rounded, and each width gets what it adds to that. For 21, 26, 53 and a
    // count of 4 the average is 33.3, the exact shares are 15.75, 19.5, 39.75 and 25, and the
    // totals round to 16, 35, 75 and 100. That gives 16, 19, 40 and 25, while rounding each share
    // by itself would make 101.
    double reached = 0, given = 0; // rounded together, or they would miss 100
    for (CDecimal &width : widths) {
        reached += width.GetDouble() / average / double(count) * 100;
        width.SetDouble(std::max(std::round(reached) - given, 1.0));
        // This adds what was really handed out, so a width raised to 1 is taken off the ones after
        // it.
        given += width.GetDouble();
    }
    return widths;
}

// A page has its gender switch either as a radio button or under the other id, and the radio
// button is preferred.
int FindGenderSwitch(const CWnd &page) { return page.GetDlgItem(kGenderCodedRadio) ? kGenderCodedRadio : kGenderCoded; }

} // namespace

CGenerationRowsController::CGenerationRowsController(CRegister &reg, const COptions &options)
    : m_register(reg), m_options(options) {
    for (CRow &row : m_rows)
        ShowOnOneLine(row.description);
    m_gridCombo.m_pictureItems = TRUE;
}

// --- Exchange

void CGenerationRowsController::DoDataExchange(CDataExchange *exchange, CAncestorsBoxSettings &settings) {
    // The host comes first, since the helpers below look up their controls through it.
    m_host = exchange->m_pDlgWnd;
    DDX_SpinRange(exchange, kCount, m_options.minimum, m_options.maximum);
    // The count is exchanged before the rows because it decides how many of them are loaded or
    // saved, and it also limits the sideways columns.
    DDX_SpunNumber(exchange, kCount, settings.m_count, m_options.minimum, m_options.maximum);
    ExchangeRows(exchange, settings);
    if (Has(kAncestorColours))
        ExchangeAncestorColours(exchange, settings);
    if (Has(kTitles))
        ExchangeTitles(exchange, settings);
    ExchangeGrid(exchange, settings);
    if (exchange->m_bSaveAndValidate)
        return;
    // Set before EnableRows, which would otherwise take the loaded count for a change by the user
    // and replace the widths just loaded.
    m_shownCount = settings.m_count;
    EnableRows();
    UpdateColourControls();
    // A page may load more than once, but its window is hooked only the first time.
    if (GetHookedWindow() != m_host->m_hWnd)
        Hook(m_host->m_hWnd);
}

void CGenerationRowsController::AttachRow(CDataExchange *exchange, int row) {
    // The last row also speaks for generations without a row. With a maximum of 10 there are 8
    // rows, and row 7 gets "and beyond"; with a maximum of 8 no row does.
    const bool standsForMore = row == CountRows() - 1 && row < m_options.maximum - 1;
    const CString hint = "These are the details that are displayed for the " +
                         RelationshipName(row, kRelationLowerCase | kRelationSeveral) +
                         (standsForMore ? " and beyond." : ".");
    DDX_Control(exchange, GetId(row, kDescription), m_rows[row].description);
    DDX_StyleButtonCreate(exchange, GetId(row, kDescription), m_rows[row].button, hint,
                          MakeDetailsOffer(GetAncestorDetailsOptions(), m_register));
}

void CGenerationRowsController::ExchangeRows(CDataExchange *exchange, CGenerationSettingsTable &table) {
    // Every row is attached, also beyond the count, because the user may enable it later. Only
    // rows within the count exchange values.
    for (int row = 0; row < CountRows(); ++row)
        AttachRow(exchange, row);
    for (int row = 0; row < std::min(table.m_count, CountRows()); ++row) {
        if (!Has(kNoWidths))
            DDX_Width(exchange, GetId(row, kWidth), table.m_widths[row]);
        DDX_Style(exchange, GetId(row, kDescription), table.m_styles[row]);
        // Marks the row as having a style of its own, so EnableRows will not copy the one above
        // over it.
        m_rows[row].hasStyle = true;
    }
    if (Has(kBeyondWidth))
        DDX_Width(exchange, kBeyondWidthEdit, table.m_beyondWidth);
    if (!exchange->m_bSaveAndValidate)
        return;
    // Generations without a row take the style of the last row on saving, and their widths are
    // cleared. The maximum in the options must not exceed kMostStoredGenerations, since the count
    // indexes the arrays of the table.
    for (int generation = CountRows(); generation < table.m_count; ++generation) {
        table.m_widths[generation].Clear();
        table.m_styles[generation] = table.m_styles[CountRows() - 1];
    }
    if (!Has(kNoWidths))
        ValidateWidths(exchange, table);
}

void CGenerationRowsController::ValidateWidths(CDataExchange *exchange, const CGenerationSettingsTable &table) const {
    // Only widths that have a row are checked, and the beyond width counts only if the page has an
    // edit for it.
    const CString problem =
        ValidatePercentageShares(std::span(table.m_widths).first(std::min(table.m_count, CountRows())),
                                 Has(kBeyondWidth) ? &table.m_beyondWidth : nullptr, "width", "widths");
    if (problem.IsEmpty())
        return;
    WarningBox(nullptr, 0, "%s", problem.GetString());
    // The first width is prepared before failing, so that the failure belongs to that control.
    exchange->PrepareCtrl(GetId(0, kWidth));
    exchange->Fail();
}

void CGenerationRowsController::ExchangeAncestorColours(CDataExchange *exchange, CGenerationDisplaySettings &settings) {
    const char *automatic = Has(kNoTransparency) ? "" : "Transparent";
    DDX_Check(exchange, FindGenderSwitch(*m_host), settings.m_genderCoded);
    DDX_ColourField(exchange, kUniformColour, m_uniformColour, settings.m_uniformColour, automatic,
                    "This is the background ~colour~ for the ancestors if you have not opted for gender-coded "
                    "~colouring~.");
    DDX_ColourField(exchange, kMaleColour, m_maleColour, settings.m_maleColour, automatic,
                    "This is the background ~colour~ for male ancestors, if you have opted for gender-coded "
                    "~colouring~.");
    DDX_ColourField(exchange, kFemaleColour, m_femaleColour, settings.m_femaleColour, automatic,
                    "This is the background ~colour~ for female ancestors, if you have opted for gender-coded "
                    "~colouring~.");
}

void CGenerationRowsController::ExchangeTitles(CDataExchange *exchange, CGenerationDisplaySettings &settings) {
    DDX_ColourField(exchange, kTitleBackground, m_titleBackground, settings.m_titleBackground,
                    Has(kNoTransparency) ? "" : "Transparent",
                    "This is the background ~colour~ for generation titles.");
    DDX_ColourField(exchange, kTitleText, m_titleText, settings.m_titleTextColour, "Default",
                    "This is the ~colour~ of the text of generation titles.");
    DDX_Check(exchange, kDisplayTitles, settings.m_displayTitles);
}

void CGenerationRowsController::ExchangeGrid(CDataExchange *exchange, CAncestorsBoxSettings &settings) {
    DDX_Control(exchange, kGrid, m_gridCombo);
    DDX_ComboFromList(kBoxesGrid, kBracketedGrid, exchange, kGrid, settings.m_gridStyle,
                      "Boxes,Table,Variable Table,Bracketed", "77,78,79,80");
    if (CanTurnText()) {
        DDX_SpinRange(exchange, kSidewaysColumns, 0, m_options.maximum);
        // The limit is the count itself, not the maximum of the spin control, so no more columns
        // can be turned than there are generations.
        DDX_SpunNumber(exchange, kSidewaysColumns, settings.m_sidewaysColumns, 0, settings.m_count);
    } else {
        EnableField(m_host, kSidewaysColumns, false);
        // The window next in order is disabled together with the field.
        m_host->GetDlgItem(kSidewaysColumns)->GetNextWindow()->EnableWindow(FALSE);
        settings.m_sidewaysColumns = 0;
    }
    DDX_ColourField(exchange, kLineColour, m_lineColour, settings.m_lineColour, "Default",
                    "This is the ~colour~ of the lines within the ancestors table.");
    DDX_Measurement(exchange, kLineThickness, settings.m_lineThickness, kMustBeReadable | kMustBePositive);
    DDX_Measurement(exchange, kLineSpacing, settings.m_lineSpacing, kMustBeReadable);
    // This runs in both directions, so loaded lengths are limited as well as typed ones.
    for (CDecimal *length : {&settings.m_lineThickness, &settings.m_lineSpacing})
        *length = LimitLength(*length);
}

// --- Following the user

LRESULT CGenerationRowsController::OnHookedMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    // BN_CLICKED is 0, so commands from a menu get to the second branch too. That only sets the
    // colour buttons again from the state of the check boxes.
    if (message == WM_COMMAND && wParam == MAKELONG(kCount, EN_CHANGE))
        EnableRows();
    else if (message == WM_COMMAND && HIWORD(wParam) == BN_CLICKED)
        UpdateColourControls();
    return CallNext(message, wParam, lParam);
}

// The count is written only on success. Callers rely on this to keep the value they had when the
// field is empty or out of range.
BOOL CGenerationRowsController::ReadCount(int &count) const {
    int read;
    if (!ParseIntText(GetWindowTextTrimmed(m_host->GetDlgItem(kCount)), read) || read < m_options.minimum ||
        read > m_options.maximum)
        return FALSE;
    count = read;
    return TRUE;
}

bool CGenerationRowsController::HasCount() const {
    int count;
    return ReadCount(count);
}

void CGenerationRowsController::EnableRows() {
    int count;
    // While the field is empty or out of range during typing, the rows and m_shownCount stay as
    // they were for the last valid count.
    if (!ReadCount(count))
        return;
    // This must come before m_shownCount is updated, because ChangeWidths reads the old rows by
    // the old count.
    if (!Has(kNoWidths) && count != m_shownCount)
        ChangeWidths(count);
    m_shownCount = count;
    for (int row = 0; row < CountRows(); ++row) {
        // A row gets the style above it once, when it is first enabled. Going upwards lets styles
        // pass on: from 4 to 6 generations, row 4 copies row 3 and then row 5 copies row 4. Rows
        // beyond the count are not marked, as the test stops before the exchange.
        if (row < count && !std::exchange(m_rows[row].hasStyle, true) && row > 0)
            m_rows[row].button.SetStyle(m_rows[row - 1].button.GetDisplayStyle());
        for (int control = 0; control < kControlsOfRow; ++control)
            EnableDlgItemOf(m_host, GetId(row, control), row < count);
        if (m_rows[row].extraId)
            EnableDlgItemOf(m_host, m_rows[row].extraId, row < count);
    }
}

void CGenerationRowsController::ChangeWidths(int count) {
    // The standard widths only give the list its length here; each entry is then replaced by the
    // text in its control.
    CWidths shown = GetStandardWidths(m_shownCount);
    for (int row = 0; row < std::ssize(shown); ++row)
        shown[row].SetTypedText(m_host->GetDlgItemText(GetId(row, kWidth)));
    // The first change records the widths in any case, which gives FindWidths something to derive
    // from. Testing for empty first matters, because FindWidths would otherwise look up an entry
    // that is not there. Later, widths are recorded only if they differ from what was shown for
    // that count.
    if (m_ownWidths.empty() || shown != FindWidths(m_shownCount))
        m_ownWidths[m_shownCount] = shown;
    // Derived widths never become the source of others. If 4 was typed and 5 only passed through,
    // 6 still follows from 4, so rounding does not build up.
    if (m_ownWidths.contains(m_shownCount))
        m_lastOwnCount = m_shownCount;
    ShowWidths(FindWidths(count));
}

void CGenerationRowsController::ShowWidths(const CWidths &widths) {
    for (int row = 0; row < std::ssize(widths); ++row)
        m_host->SetDlgItemText(GetId(row, kWidth), widths[row].FormatPercent());
}

CGenerationRowsController::CWidths CGenerationRowsController::GetStandardWidths(int count) const {
    CGenerationSettingsTable table;
    table.m_count = count;
    table.SetDefaultWidths();
    // Defaults are made for the full count and then cut to the rows that exist.
    return {table.m_widths.begin(), table.m_widths.begin() + std::min(count, CountRows())};
}

// A number of generations keeps the widths that it had at first or that were typed for it. Those of any other follow
// from the last of these: standard ones from standard ones, else in the same proportions.
CGenerationRowsController::CWidths CGenerationRowsController::FindWidths(int count) const {
    if (const auto own = m_ownWidths.find(count); own != m_ownWidths.end())
        return own->second;
    // If the last own widths are the standard 21, 22, 25 and 32, a count of 5 gets the standard
    // 15, 15, 20, 25 and 25. If they are four times 25, it gets five times 20.
    const CWidths standard = GetStandardWidths(count), &last = m_ownWidths.at(m_lastOwnCount);
    return last == GetStandardWidths(m_lastOwnCount) ? standard : ShareWidths(last, standard.size());
}

void CGenerationRowsController::UpdateColourControls() {
    if (Has(kAncestorColours)) {
        const bool isCoded = m_host->IsDlgButtonChecked(FindGenderSwitch(*m_host));
        // Either the uniform colour or the pair for male and female applies, so only the buttons
        // in use are enabled.
        m_uniformColour.Enable(!isCoded);
        m_maleColour.Enable(isCoded);
        m_femaleColour.Enable(isCoded);
    }
    if (Has(kTitles))
        for (CColourButton *button : {&m_titleBackground, &m_titleText})
            button->Enable(m_host->IsDlgButtonChecked(kDisplayTitles));
}

void CGenerationRowsController::ResetStyles(CAncestorsBoxSettings &settings, int detailFlags) {
    // The count is taken from the field first, so that the defaults cover the rows the user sees
    // now and not those of the last exchange.
    ReadCount(settings.m_count);
    settings.SetDefaultStyles(detailFlags);
    for (int row = 0; row < std::min(settings.m_count, CountRows()); ++row)
        m_rows[row].button.SetStyle(settings.m_styles[row]);
    // Rows beyond the count lose their mark, so they copy the reset style above them when they are
    // enabled again.
    for (int row = 0; row < CountRows(); ++row)
        m_rows[row].hasStyle = row < settings.m_count;
}

void CGenerationRowsController::ResetWidths(CAncestorsBoxSettings &settings) {
    ReadCount(settings.m_count);
    settings.SetDefaultWidths();
    // With the remembered widths gone, the next change of the count records those then shown as
    // the new starting point.
    m_ownWidths.clear();
    ShowWidths(GetStandardWidths(settings.m_count));
}

// --- With a heading

CHeadingRowsController::CHeadingRowsController(CRegister &reg, int detailsKind)
    : CGenerationRowsController(reg, {}), m_detailsKind(detailsKind) {
    ShowOnOneLine(m_headingDescription);
}

void CHeadingRowsController::DoDataExchange(CDataExchange *exchange, CAncestorsBoxSettings &settings,
                                            CDisplayStyle &heading) {
    // The base exchange handles the chart first; the heading's button is then set up like those of
    // the rows, but with its own offer of details.
    CGenerationRowsController::DoDataExchange(exchange, settings);
    DDX_Control(exchange, kHeadingDetails, m_headingDescription);
    DDX_StyleButtonCreate(exchange, kHeadingDetails, m_headingButton,
                          "These are the main details that will be displayed.",
                          MakeDetailsOffer(GetDetailsStyleOptions(), m_register));
    DDX_Style(exchange, kHeadingDetails, heading);
}

void CHeadingRowsController::ResetStyles(CAncestorsBoxSettings &settings, CDisplayStyle &heading, int detailFlags) {
    CGenerationRowsController::ResetStyles(settings, detailFlags);
    // The heading gets its default from the kind given at construction, and its button is then
    // updated to show it.
    MakeDefaultDetailsStyle(m_detailsKind, detailFlags, heading);
    m_headingButton.SetStyle(heading);
}
