// The wizard for pedigrees: a header from a table of layouts, and a chart as its second page describes it.

#include "core/texts/numbers.h"
#include "forms/details/details_box.h"
#include "formview/wizards/form_wizards.h"
#include "formview/wizards/wizard_windows.h"
#include "pedigree/built_in/built_in_forms.h"
#include "pedigree/built_in/form_builder.h"
#include "pedigree/built_in/header_layouts.h"
#include "pedigree/chart/ancestors_box.h"
#include "pedigree/editing/generation_rows.h"
#include "platform/data/base/checked_cast.h"
#include "platform/window/core/message_map.h"
#include "ui/framework/commands/member_command.h"

namespace {

constexpr UINT kLayoutPage = 862, kDetailsPage = 863;
constexpr int kResetStyles = 41566, kResetWidths = 41567;

constexpr struct CGrid {
    // The name goes into the entry names that ListEntries builds, so changing it here means
    // changing the entries of kPresets too.
    const char *name;
    char letter; // of a preset: "k5" is bracketed, with five generations
    EGridStyle style;
} kGrids[] = {{"Table", 't', kTableGrid},
              {"Boxed", 'x', kBoxesGrid},
              {"Bracketed", 'k', kBracketedGrid},
              {"Variable Table", 'v', kVariableTableGrid}};

// The templates that a new database has as forms.
constexpr struct CPreset {
    // The entry must match the name built by ListEntries to the letter: "Table, Logo+Details - 4
    // G" is the grid Table, the layout Logo+Details and four generations. One that matches nothing
    // adds no form.
    const char *entry, *displayName;
    // The style number under which the entry is listed; ListEntries compares it with the style it
    // is working on.
    int details;
} kPresets[] = {
    {"Bracketed, Logo+Details - 5 G", "5 G Bracketed, Logo, Inbreeding", 11},
    {"Table, Logo+Details - 4 G", "4 G Grid, Logo, Inbreeding", 11},
    {"Boxed, Logo+Details+Picture - 4 G", "4 G Boxed, Logo, Picture", 3},
    {"Table, Logo+Details+ByLine - 4 G", "4 G Grid, Logo, Printed By Line", 3},
    {"Table, Logo+Details+Signature - 4 G", "4 G Grid, Logo, Signature, Reg. No.s", 7},
    {"Table, Logo+Details+Signature - 5 G", "5 G Grid, Logo, Signature, Reg. No.s", 7},
};

class CPedigreeDetailsPage : public CMyPropertyPage {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CPedigreeDetailsPage(CRegister &reg, int style)
        : CMyPropertyPage(kDetailsPage), m_controller(reg, kPedigreeOfDetails) {
        SetStyle(style);
    }

    CAncestorsBoxSettings m_chart;
    CDisplayStyle m_heading;

    void SetStyle(int style) { // the widths stay
        // Stored first, because OnResetStyles reads it. Before the page has a window, the defaults
        // go straight into the members, which is how a wizard that is never shown gets its styles.
        m_style = style;
        if (m_hWnd)
            return OnResetStyles();
        m_chart.SetDefaultStyles(style);
        MakeDefaultDetailsStyle(kPedigreeOfDetails, style, m_heading);
    }

    void DoDataExchange(CDataExchange *exchange) override {
        CMyPropertyPage::DoDataExchange(exchange);
        m_controller.DoDataExchange(exchange, m_chart, m_heading);
    }

private:
    bool HasCount() const { return m_controller.HasCount(); }
    void OnResetStyles() { m_controller.ResetStyles(m_chart, m_heading, m_style); }
    void OnResetWidths() { m_controller.ResetWidths(m_chart); }

    int m_style = 0;
    CHeadingRowsController m_controller;
};

using CPage = CPedigreeDetailsPage;
const CMessageMap CPage::messageMap =
    CCommandMap{&CMyPropertyPage::messageMap,
                {
                    on::Run<TMemberCommand<&CPage::OnResetStyles, &CPage::HasCount>>(kResetStyles),
                    on::Run<TMemberCommand<&CPage::OnResetWidths, &CPage::HasCount>>(kResetWidths),
                }};

using CPedigreeWizardSheetPart = TWizardSheet<CPedigreeDetailsPage>;

// Reads a preset such as "k5": the letter k selects kBracketedGrid, and the rest, 5, becomes the
// number of generations. The halves are independent: an unknown letter leaves the grid alone, and
// a number that can't be parsed or is out of range leaves the generations. A run with the user
// passes no preset, and the early return also protects the access to the first character.
void ApplyPreset(const CString &preset, int style, CAncestorsBoxSettings &chart) {
    if (preset.IsEmpty())
        return;
    if (const auto grid = std::ranges::find(kGrids, preset[0], &CGrid::letter); grid != std::end(kGrids))
        chart.m_gridStyle = grid->style;
    if (int count = 0; ParseIntText(preset.Mid(1), count) && count >= kLeastGenerations && count <= kMostGenerations)
        chart.SetGenerations(count, style);
}

class CPedigreeWizard : public CFormWizard {
public:
    CPedigreeWizard() : CFormWizard("Pedigree", kPedigreeItemId) {
        m_itemName = "Pedigree Layout";
        m_itemsName = "Pedigree Layouts";
    }

    std::unique_ptr<CWizardUI> CreateUI(const CWizardRun &run) override {
        return std::make_unique<CPedigreeWizardSheetPart>(*this, run, kLayoutPage);
    }

    void RegisterPresets(CFormCatalogue &dogs) {
        for (const auto &[style, caption] : ListPedigreeDetailChoices())
            dogs.AddWizard(*this, style, caption, JoinWithSemicolons(ListEntries(style)));
        // The full name is put together just as the entries were registered: wizard, details,
        // entry. The forms must therefore be added first, by the loop above.
        for (const auto &[entry, displayName, details] : kPresets)
            dogs.SetFormDisplayName(*this, m_name + " - " + DescribePedigreeDetails(details) + " - " + entry,
                                    displayName);
    }

private:
    void LoadLayouts() override {
        // Kind -1 gives the layouts the wizard's own item id. The flags carry isInEveryStyle, and
        // ListEntries reads them back under that name.
        for (const CHeaderLayout &layout : MakeHeaderLayouts())
            AddLayout(layout.name, layout.formText, -1, layout.isListed, layout.isInEveryStyle);
    }

    // The plain table of four generations for the main layouts, and whatever a preset names.
    CStringArray ListEntries(int style) {
        CStringArray entries;
        for (const auto &[layout, isInEveryStyle] : ListLayouts())
            for (const CGrid &grid : kGrids)
                for (int count : {4, 5}) {
                    CString name;
                    name.Format("%s, %s - %d G", grid.name, layout.GetString(), count);
                    const auto namesIt = [&](const CPreset &preset) {
                        return preset.details == style && name == preset.entry;
                    };
                    // Layouts marked for every style get the table of four generations; other
                    // combinations need a preset of this style. With style 11, "Bracketed,
                    // Logo+Details - 5 G" is added thanks to its preset, but the same layout as
                    // "Boxed" is not. The letter and the count, "k5" here, travel with the entry
                    // and come back to ApplySettings as its preset.
                    if ((isInEveryStyle && grid.style == kTableGrid && count == 4) ||
                        std::ranges::any_of(kPresets, namesIt))
                        entries.Add(ComposeFormEntryText(layout, " - " + name, form_builder::kLandscape, 0,
                                                         grid.letter + FormatIntText(count)));
                }
        return entries;
    }

    void ApplySettings(CRegister &reg, CForm &form, CWizardUI &ui, const CString &preset) override {
        // The layout goes first, since the boxes looked up below come from it.
        ApplyToForm(reg, form, ui.GetChooser());
        // Holds because CreateUI makes this very type; another UI class there would break the
        // cast.
        const CPedigreeDetailsPage &page = checked_cast<CPedigreeWizardSheetPart &>(ui).m_detailsPage;
        if (auto *ancestors = DynamicDownCast<CAncestorsBox>(form.FindBox("Ancestors"))) {
            // The page's chart replaces the layout's as a whole, so the preset must come after it
            // or its grid and generations would be lost.
            ancestors->m_chart = page.m_chart;
            ApplyPreset(preset, ui.GetChooser().m_choice.number, ancestors->m_chart);
        }
        ShowInDetailsBox(form, page.m_heading);
    }
};

} // namespace

void RegisterPedigreeWizard(CFormCatalogue &dogs) {
    // The wizard is handed to the catalogue before its presets are registered, because AddWizard
    // refers to it. Listing the entries also loads the header layouts, so this happens at
    // registration and not at the first run.
    checked_cast<CPedigreeWizard &>(dogs.AddFormCategory(std::make_unique<CPedigreeWizard>())).RegisterPresets(dogs);
}
