/*
 * Moves the placement rules of a box between their values and the controls of a page. A position
 * editor handles its anchor and box, and leaves the distance to a measure editor inside it. Box
 * lists show names but carry box numbers, so a choice survives renaming. What is visible or
 * enabled follows the current selection in the lists, which may not be saved yet.
 */
#include "forms/properties/placement_editors.h"

#include "forms/form/form.h"
#include "forms/properties/page_controls.h"
#include "ui/controls/choices/choice_exchange.h"
#include "ui/framework/dialogs/decimal_exchange.h"

namespace {

int GetChoice(const CWnd *page, int comboId) { return CListComboAdapter(*page->GetDlgItem(comboId)).GetCurSel(); }

void FillBoxes(const CWnd *page, int comboId, const CForm &form, int selectedNumber) {
    const CListComboAdapter items(*page->GetDlgItem(comboId));
    items.ResetContent();
    for (const auto &box : form.GetBoxes())
        items.AddItemWithData(box->GetName(), -1, box->GetSettings().m_number);
    // A number of 0 or less means no box. For that, and for a number that the form lacks, the
    // first box is selected.
    if (selectedNumber <= 0 || items.SelectItemData(-1, selectedNumber) < 0)
        items.SetCurSel(0);
}

int GetChosenBox(const CWnd *page, int comboId) {
    return int(CListComboAdapter(*page->GetDlgItem(comboId)).GetSelectedData(0));
}

void Refill(const CWnd *page, int comboId, const CForm &form) {
    // The chosen number is read as an argument, before FillBoxes clears the list that holds it.
    FillBoxes(page, comboId, form, GetChosenBox(page, comboId));
}

} // namespace

void CBoxMeasureEditor::DoDataExchange(CDataExchange *exchange, CBoxMeasure &measure, const CForm &form) const {
    // The mode goes first: on saving, the checks below must follow the mode just chosen and not
    // the earlier one.
    DDX_ComboFromList(CBoxMeasure::kFixed, CBoxMeasure::kOfBox, exchange, modeId, measure.m_mode,
                      isWidth ? WidthModeChoices : HeightModeChoices);
    const bool isFixed = measure.m_mode == CBoxMeasure::kFixed;
    // Only the field that the mode uses must be readable, so leftovers in the hidden one can't
    // block the page. The same holds for the percentage and its range of 0 to 100.
    DDX_Measurement(exchange, amountId, measure.m_amount, isFixed ? UINT(kMustBeReadable) : 0);
    measure.m_amount = LimitLength(measure.m_amount);
    DDX_Percentage(exchange, percentageId, measure.m_percentage, isFixed ? 0 : UINT(kMustBeReadable));
    if (!isFixed)
        DDV_PercentageRange(exchange, measure.m_percentage, Percent(0), Percent(100));

    if (exchange->m_bSaveAndValidate)
        measure.m_referenceNumber = GetChosenBox(exchange->m_pDlgWnd, boxId);
    else
        FillBoxes(exchange->m_pDlgWnd, boxId, form, measure.m_referenceNumber);
}

void CBoxMeasureEditor::UpdateControls(const CWnd *page) const {
    // The selected position is compared with the modes themselves, so the choices must be listed
    // in the order of the modes, starting at 0. For kOfBox, percentage and box are shown and the
    // amount is hidden.
    const int mode = GetChoice(page, modeId);
    ShowField(page, amountId, mode <= CBoxMeasure::kFixed);
    ShowField(page, percentageId, mode > CBoxMeasure::kFixed);
    ShowField(page, boxId, mode == CBoxMeasure::kOfBox);
}

void CBoxMeasureEditor::RefillBoxes(const CWnd *page, const CForm &form) const { Refill(page, boxId, form); }

void CBoxPositionEditor::DoDataExchange(CDataExchange *exchange, CBoxPosition &position, const CForm &form) const {
    DDX_ComboFromList(CBoxPosition::kFromStartMargin, CBoxPosition::kAfterBox, exchange, anchorId, position.m_anchor,
                      offsetEditor.isWidth ? HorizontalAnchorChoices : VerticalAnchorChoices);
    // IsAtBox depends on the anchor exchanged just above. An anchor that needs no box stores 0, so
    // no reference to an earlier choice stays behind.
    if (exchange->m_bSaveAndValidate)
        position.m_referenceNumber = position.IsAtBox() ? GetChosenBox(exchange->m_pDlgWnd, boxId) : 0;
    else
        FillBoxes(exchange->m_pDlgWnd, boxId, form, position.m_referenceNumber);
    offsetEditor.DoDataExchange(exchange, position.m_offset, form);
}

void CBoxPositionEditor::UpdateControls(const CWnd *page) const {
    // The box list stays visible here and is merely disabled. The comparison relies on the anchors
    // that need a box coming last.
    EnableField(page, boxId, GetChoice(page, anchorId) >= CBoxPosition::kBeforeBox);
    offsetEditor.UpdateControls(page);
}

void CBoxPositionEditor::RefillBoxes(const CWnd *page, const CForm &form) const {
    Refill(page, boxId, form);
    offsetEditor.RefillBoxes(page, form);
}
