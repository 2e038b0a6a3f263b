/*
 * Exchanges the general settings of a box with the controls of a page and tries the result before
 * accepting it. Four constant editors, one for each placement rule, know their control ids and do
 * the work for their rule. On saving, the settings go into the working form, whose layout is then
 * solved; a problem keeps the user on the page. A rename reaches the page's settings and the
 * working form at once.
 */
#include "forms/properties/box_general_page.h"

#include "core/program/messages.h"
#include "forms/properties/box_rename_dlg.h"
#include "forms/properties/placement_editors.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"

namespace {

enum : int { kAllowPageSpanning = 39072, kBackground, kRename = 39094, kStretchHeight };
// Spans the ids of the four editors, from the height's box list to the vertical anchor, so that
// one message map entry serves their combo boxes. An editor control with an id outside it would
// not refresh the page.
constexpr int kFirstOfRules = 39074, kLastOfRules = 39093;

constexpr CBoxMeasureEditor kWidth{true, 39080, 39079, 39081, 39078};
constexpr CBoxMeasureEditor kHeight{false, 39076, 39075, 39077, 39074};
constexpr CBoxPositionEditor kHorizontal{39087, 39086, {true, 39084, 39083, 39085, 39082}};
constexpr CBoxPositionEditor kVertical{39093, 39092, {false, 39090, 39089, 39091, 39088}};

template <class Action> void ForEachEditor(Action action) {
    action(kWidth);
    action(kHeight);
    action(kHorizontal);
    action(kVertical);
}

} // namespace

const CMessageMap CBoxGeneralPage::messageMap{
    &CBoxPropertyPage::messageMap,
    {
        on::Control<&CBoxGeneralPage::UpdateControls>(CBN_SELCHANGE, kFirstOfRules, kLastOfRules),
        on::Command<&CBoxGeneralPage::OnRename>(kRename),
    }};

void CBoxGeneralPage::DoDataExchange(CDataExchange *exchange) {
    DDX_ColourButtonCreate(exchange, kBackground, m_backgroundButton,
                           "This is the background ~colour~. If you are using a watermark picture this should be set "
                           "to 'transparent'.",
                           "Transparent");
    DDX_Colour(exchange, kBackground, m_settings.m_backgroundColour);
    DDX_Check(exchange, kAllowPageSpanning, m_settings.m_allowPageSpanning);
    DDX_Check(exchange, kStretchHeight, m_settings.m_stretchHeight);

    const CForm &form = m_boxSheet.m_workingForm;
    kWidth.DoDataExchange(exchange, m_settings.m_width, form);
    kHeight.DoDataExchange(exchange, m_settings.m_height, form);
    kHorizontal.DoDataExchange(exchange, m_settings.m_horizontalPosition, form);
    kVertical.DoDataExchange(exchange, m_settings.m_verticalPosition, form);
    // Both branches need the four exchanges above: the check reads the new settings, and
    // UpdateControls reads the selections of the filled lists.
    if (exchange->m_bSaveAndValidate)
        VerifyPlacement(exchange);
    else
        UpdateControls();
}

void CBoxGeneralPage::UpdateControls() {
    ForEachEditor([this](const auto &editor) { editor.UpdateControls(this); });
}

void CBoxGeneralPage::VerifyPlacement(CDataExchange *exchange) {
    CBox &box = m_boxSheet.GetWorkingBox();
    // Overwrites the name as well, which is why OnRename sets it in m_settings and in the working
    // form.
    box.GetSettings() = m_settings;
    const CString problem = m_boxSheet.m_workingForm.SolveFormLayout();
    if (problem.IsEmpty())
        return;
    WarningBox(nullptr, 0, "%s", problem.GetString());
    // The focus goes to the first of width, x and y that the solver left open. With a width but no
    // x, that is the horizontal anchor; with all three known, it is the height's mode.
    const auto lacks = [&](UINT bit) { return !(box.m_layoutState & bit); };
    exchange->PrepareCtrl(lacks(CBox::kHasWidth) ? kWidth.modeId
                          : lacks(CBox::kHasX)   ? kHorizontal.anchorId
                          : lacks(CBox::kHasY)   ? kVertical.anchorId
                                                 : kHeight.modeId);
    exchange->Fail();
}

// The list of names includes the box's own, which the dialog lets pass. The working form must have
// the new name before the lists are refilled from it; their selections are kept by box number, so
// a chosen box stays chosen under its new name.
void CBoxGeneralPage::OnRename() {
    const CForm &form = m_boxSheet.m_workingForm;
    CStringArray names;
    for (const auto &box : form.GetBoxes())
        names.Add(box->GetName());
    CBoxRenameDlg dialog(this, m_settings.m_name, names);
    if (dialog.DoModal() != IDOK)
        return;
    m_settings.SetName(dialog.m_text);
    m_boxSheet.SetBoxName(dialog.m_text);
    ForEachEditor([&](const auto &editor) { editor.RefillBoxes(this, form); });
}
