/*
 * Edits the order, label and alignment of the choices held as texts in the sheet's style. Each
 * activation refreshes the choices and rebuilds the list; selecting a line shows its settings, and
 * changes to the controls are written straight back into the text. Line n of the list must stay
 * m_choices[n], which FillList and MoveChoice take care of.
 */
#include "ui/controls/looks/style_advanced_page.h"

#include "core/terms/terms.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/controls/choices/choice_exchange.h"
#include "ui/framework/windows/window_functions.h"

#include <utility>

// The ids count on from 40094 up to 40101 and must agree with the dialog template, so a new one in
// the middle would shift those after it.
enum : UINT {
    kAlignmentCombo = 40094,
    kAlignmentLabel,
    kMoveDown,
    kChoiceList,
    kShowWhenEmpty,
    kMoveUp,
    kUseCustomLabel,
    kCustomLabel,
};

const CMessageMap CStyleAdvancedPage::messageMap{
    &CStyleChooserPage::messageMap,
    {
        on::Control<&CStyleAdvancedPage::ShowChoice>(LBN_SELCHANGE, kChoiceList),
        on::Command<&CStyleAdvancedPage::MoveChoice>(kMoveUp),
        on::Command<&CStyleAdvancedPage::MoveChoice>(kMoveDown),
        on::Command<&CStyleAdvancedPage::StoreChoice>(kShowWhenEmpty),
        on::Command<&CStyleAdvancedPage::StoreChoice>(kUseCustomLabel),
        on::Control<&CStyleAdvancedPage::StoreChoice>(EN_CHANGE, kCustomLabel),
        on::Control<&CStyleAdvancedPage::StoreChoice>(CBN_SELCHANGE, kAlignmentCombo),
    }};

void CStyleAdvancedPage::DoDataExchange(CDataExchange *exchange) {
    CStyleChooserPage::DoDataExchange(exchange);
    DDX_Control(exchange, kChoiceList, m_list);
    m_alignments.m_pictureItems = TRUE;
    DDX_Control(exchange, kAlignmentCombo, m_alignments);
    // Names and numbers pair up by position, nine of each, in the order of the alignment values. A
    // change to one list needs the same change in the other.
    const CString names = CString(g_bAmericanEnglish ? "Center" : "Centre") +
                          ",North,South,East,West,North-East,North-West,South-East,South-West";
    int alignment = kCentre; // that of a choice is exchanged when it is selected
    DDX_ComboFromList(kCentre, kBottomLeft, exchange, kAlignmentCombo, alignment, names, "68,69,70,71,72,73,74,75,76");
}

BOOL CStyleAdvancedPage::OnSetActive() {
    const BOOL result = CStyleChooserPage::OnSetActive();
    // The option pages must have updated the choices before FillList reads them.
    m_chooser.UpdateChoices();
    FillList();
    ShowChoice();
    return result;
}

// Settings of options that are not offered any more are dropped.
void CStyleAdvancedPage::FillList() {
    const CDisplayStyleOptions &options = *m_chooser.m_offer.options;
    CStringArray labels, kept;
    for (const CString &text : m_chooser.m_style.m_choices) {
        CStyleChoice choice;
        choice.FromText(text);
        // Labels and kept texts grow together, one of each per match, in the style's own order.
        // Choices numbered 3, 7, 5 with only options 5 and 3 on offer leave 3, 5.
        for (int i = 0; i < options.GetSize(); ++i)
            if (options.GetOptionNumber(i) == choice.number) {
                labels.Add(m_chooser.GetOptionLabel(i));
                kept.Add(text);
                break;
            }
    }
    m_chooser.m_style.m_choices = kept;
    m_list.Items().Fill(labels);
    m_list.SetCurSel(0);
}

void CStyleAdvancedPage::ShowChoice() {
    CStyleChoice choice;
    choice.alignment = kCentre;
    // With an empty list the controls show a blank choice with central alignment.
    if (const int line = m_list.GetCurSel(); line >= 0)
        choice.FromText(m_chooser.m_style.m_choices[line]);
    // Setting the label text sends EN_CHANGE, which leads to StoreChoice. Without this flag it
    // would store the previous line's alignment, still shown at that moment, in the newly selected
    // choice.
    m_isShowing = true;
    CheckDlgButton(kShowWhenEmpty, choice.showLabelWhenEmpty != 0);
    CheckDlgButton(kUseCustomLabel, choice.useCustomLabel != 0);
    SetDlgItemText(kCustomLabel, choice.name);
    m_alignments.Items().SelectItemData(-1, choice.alignment);
    m_isShowing = false;
    EnableControls();
}

void CStyleAdvancedPage::StoreChoice() {
    const int line = m_list.GetCurSel();
    if (m_isShowing || line < 0)
        return;
    CString &text = m_chooser.m_style.m_choices[line];
    CStyleChoice choice;
    // Starting from the stored text preserves what this page has no control for, such as the
    // option number.
    choice.FromText(text);
    choice.showLabelWhenEmpty = int(IsDlgButtonChecked(kShowWhenEmpty));
    choice.useCustomLabel = int(IsDlgButtonChecked(kUseCustomLabel));
    choice.name = GetWindowTextTrimmed(GetDlgItem(kCustomLabel));
    choice.alignment = int(m_alignments.Items().GetSelectedData(kCentre));
    text = choice.ToText();
    // Ticking the custom label box decides whether the label can be edited.
    EnableControls();
}

void CStyleAdvancedPage::MoveChoice(UINT buttonId) {
    const int from = m_list.GetCurSel(), to = from + (buttonId == kMoveUp ? -1 : 1);
    // The test of the old line matters by itself: with nothing selected, moving down would give -1
    // to 0, a target that looks valid.
    if (from < 0 || to < 0 || to >= m_list.GetCount())
        return;
    m_list.Items().MoveItem(from, to - from, true);
    // The list moves by one line, so swapping two neighbours keeps the style in the same order.
    std::swap(m_chooser.m_style.m_choices[from], m_chooser.m_style.m_choices[to]);
    if (to == 0 || to == m_list.GetCount() - 1)
        m_list.SetFocus(); // the button is about to be disabled
    EnableControls();
}

void CStyleAdvancedPage::EnableControls() {
    const int count = m_list.GetCount(), line = m_list.GetCurSel();
    const bool any = count > 0, aligns = any && m_chooser.m_offer.alignmentChoosable;
    const std::pair<UINT, bool> states[] = {
        {kChoiceList, any},
        {kShowWhenEmpty, any},
        {kUseCustomLabel, any},
        {kMoveUp, line > 0},
        {kMoveDown, any && line < count - 1},
        {kCustomLabel, any && IsDlgButtonChecked(kUseCustomLabel)},
        {kAlignmentLabel, aligns},
        {kAlignmentCombo, aligns},
    };
    for (const auto &[id, enabled] : states)
        EnableDlgItemOf(this, int(id), enabled);
}
