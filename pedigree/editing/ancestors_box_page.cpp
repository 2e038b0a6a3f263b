/*
 * Runs the property page of an ancestors box on copies of its settings. AddPropertyPages puts the
 * chart and the custom texts into the page, the rows controller moves the chart to and from the
 * controls, and ApplyPropertyPages takes back what has changed. The page itself looks after the
 * custom texts: ticking a row's advanced box creates one, unticking drops it, and while it exists
 * the row's button edits it instead of the style.
 */
#include "pedigree/editing/ancestors_box_page.h"

#include "core/program/messages.h"
#include "forms/areas/custom_text_dlg.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/framework/commands/member_command.h"
#include "ui/framework/windows/window_functions.h"

static constexpr UINT kSource = 861;
enum : int { kResetStyles = 41566, kResetWidths, kFirstAdvanced };

using CPage = CAncestorsBoxPage;

const CMessageMap CPage::messageMap =
    CCommandMap{&CBoxPropertyPage::messageMap,
                {
                    on::CommandRange<&CPage::OnAdvanced>(kFirstAdvanced, kFirstAdvanced + kMostGenerations - 1),
                    on::Run<TMemberCommand<&CPage::OnResetStyles, &CPage::HasCount>>(kResetStyles),
                    on::Run<TMemberCommand<&CPage::OnResetWidths, &CPage::HasCount>>(kResetWidths),
                }};

CAncestorsBoxPage::CAncestorsBoxPage(CBoxPropertySheet &sheet)
    : CBoxPropertyPage(kSource, sheet), m_controller(sheet.m_register, {}) {
    for (int row = 0; row < kMostGenerations; ++row) {
        // The id lets the controller enable the advanced box together with its row.
        m_controller.m_rows[row].extraId = kFirstAdvanced + row;
        m_controller.m_rows[row].button.m_editCustomText = [this, row] { return EditCustomText(row); };
    }
}

// The rows come from a block that has no such boxes, so each joins its row in the tab order here.
BOOL CAncestorsBoxPage::OnInitDialog() {
    const BOOL result = CBoxPropertyPage::OnInitDialog();
    for (const auto &row : m_controller.m_rows)
        GetDlgItem(row.extraId)->SetWindowPos(&row.button, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    return result;
}

void CAncestorsBoxPage::DoDataExchange(CDataExchange *exchange) {
    m_controller.DoDataExchange(exchange, m_chart);
    // The marks follow the controller's exchange, because that is what attaches the row buttons.
    if (!exchange->m_bSaveAndValidate)
        for (int row = 0; row < kMostGenerations; ++row)
            ShowAdvanced(row);
}

void CAncestorsBoxPage::ShowAdvanced(int row) {
    m_controller.m_rows[row].button.ShowCustom(m_customTexts[row].has_value());
    CheckDlgButton(kFirstAdvanced + row, m_customTexts[row].has_value());
}

// The user's own text begins as the one that the generation shows.
void CAncestorsBoxPage::OnAdvanced(UINT id) {
    const int row = int(id) - kFirstAdvanced;
    // ReadCount leaves this default of 4 in place when the field holds no valid count.
    int count = CGenerationSettingsTable::kDefaultCount;
    m_controller.ReadCount(count);
    // The old text goes in either case, so ticking the box again starts afresh from the style now
    // shown.
    m_customTexts[row].reset();
    if (IsDlgButtonChecked(int(id)))
        m_customTexts[row] = MakeGenerationText(m_controller.m_rows[row].button.GetDisplayStyle(), row, count,
                                                m_controller.ReadGridStyle());
    ShowAdvanced(row);
}

// True means that the click is dealt with, even after Cancel; false lets the button go on to its
// usual handling.
bool CAncestorsBoxPage::EditCustomText(int row) {
    if (!m_customTexts[row])
        return false;
    // The loop edits a copy: Cancel keeps the stored text, and an emptied text brings the dialog
    // back with the warning.
    for (CTextAreas edited = *m_customTexts[row];;) {
        CCustomTextDlg dialog(GetDocument(), FindOwningDialog(this));
        dialog.m_areas = edited;
        if (dialog.DoModal() != IDOK)
            return true;
        edited = dialog.m_areas;
        if (!edited.AllEmpty()) {
            m_customTexts[row] = edited;
            return true;
        }
        WarningBox(nullptr, 0, "You have not given any data for this generation.\n\nThis does not make sense!");
    }
}

void CAncestorsBoxPage::OnResetStyles() {
    // The custom texts of all rows are dropped, also of those beyond the present count.
    m_customTexts = {};
    for (int row = 0; row < kMostGenerations; ++row)
        ShowAdvanced(row);
    m_controller.ResetStyles(m_chart, CGenerationSettingsTable::kDefaultDetailFlags);
}

void CAncestorsBox::AddPropertyPages(CBoxPropertySheet &sheet) {
    CBox::AddPropertyPages(sheet);
    auto &page = sheet.AddBoxPage<CAncestorsBoxPage>();
    page.m_chart = m_chart;
    page.m_customTexts = m_customTexts;
}

BOOL CAncestorsBox::ApplyPropertyPages(CBoxPropertySheet &sheet) {
    const auto &page = sheet.GetBoxPage<CAncestorsBoxPage>();
    BOOL changed = CBox::ApplyPropertyPages(sheet);
    // Joining with |= runs each step, where || would skip the later ones after a first change.
    changed |= TakeIfChanged(m_chart, page.m_chart);
    changed |= TakeIfChanged(m_customTexts, page.m_customTexts);
    return changed;
}
