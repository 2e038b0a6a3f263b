/*
 * Fills the field combos of an options dialog and, on saving, refuses a field chosen twice. The
 * choices gather in m_chosen, so one object must serve all combos of an exchange and not be used
 * for another.
 */
#include "exchange/importers/target_field_choices.h"

#include "core/program/messages.h"
#include "core/texts/numbers.h"
#include "db/register.h"
#include "exchange/importers/letter_targets.h"
#include "fields/entry/field_choice.h"
#include "platform/window/core/wnd.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/windows/window_functions.h"

CTargetFieldChoices::CTargetFieldChoices(CDataExchange *exchange, const CRegister &reg, FieldGroup type,
                                         const CFieldIdArray &filled)
    : m_exchange(exchange), m_register(reg), m_offered(reg.Schema().GetGroup(type)) {
    m_offered.RemoveAll(reg.Schema().m_hiddenFields);
    m_offered.RemoveAll(filled);
    // Each combo can thus choose no field. Exchange exempts this value from the check, so several
    // combos may do so.
    m_offered.Add(field::Ignored);
}

void CTargetFieldChoices::Exchange(int id, int &fieldId, const CString &name, bool isUsed) {
    DDX_FieldChoice(m_exchange, id, fieldId, m_offered, m_register, "Undefined - " + name + " ignored");
    if (m_exchange->m_bSaveAndValidate && isUsed && fieldId != field::Ignored)
        CheckDistinctTargetField(id, fieldId);
}

void CTargetFieldChoices::CheckDistinctTargetField(int id, int fieldId) {
    if (!m_chosen.Contains(fieldId))
        return m_chosen.Add(fieldId);
    WarningBox(nullptr, 0, "Same target field chosen multiple times.");
    m_exchange->PrepareCtrl(id);
    m_exchange->Fail();
}

void CTargetFieldChoices::Exchange(const CLetterControls &controls, CLetterTargets &letters) {
    // Goes first: when saving, it settles isMerged, which decides whether the merged field or the
    // four separate ones count as used.
    DDX_RadioBool(m_exchange, controls.mergeRadio, letters.isMerged);
    Exchange(controls.merged, letters.merged, controls.mergedName, letters.isMerged);
    // The controls need consecutive numbers from firstSeparate on; with the name "Flag" the values
    // are called "Flag #1" to "Flag #4".
    for (int i = 0; i < int(letters.separate.size()); ++i)
        Exchange(controls.firstSeparate + i, letters.separate[i], controls.name + (" #" + FormatIntText(i + 1)),
                 !letters.isMerged);
}

void CTargetFieldChoices::CLetterControls::Enable(const CWnd &dialog) const {
    const BOOL isMerged = dialog.IsDlgButtonChecked(mergeRadio);
    EnableDlgItemOf(&dialog, merged, isMerged);
    for (int i = 0; i < int(CLetterTargets().separate.size()); ++i)
        EnableDlgItemOf(&dialog, firstSeparate + i, !isMerged);
}
