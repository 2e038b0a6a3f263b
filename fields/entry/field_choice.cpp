/*
 * Fills a combo box with field labels and exchanges its selection as a field id. The id travels as
 * item data, so the position in the list carries no meaning.
 */
#include "fields/entry/field_choice.h"

#include "core/containers/vectors.h"
#include "fields/base/field_register.h"
#include "platform/window/core/wnd.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/controls/lists/list_items.h"

#include <algorithm>

void FillFieldChoice(const CWnd *dialog, int id, const CFieldIdArray &offered, const CFieldRegister &reg,
                     const CString &ignoreText) {
    constexpr int kIgnoredField = 1;
    const CWnd *combo = dialog->GetDlgItem(id);
    if (!combo)
        return;
    const CListComboAdapter items(*combo);
    items.ResetContent();
    for (int fieldId : offered) {
        CString label = ignoreText;
        // Only the ignored field can keep the ignore text; if that is empty, it gets its ordinary
        // label like the others.
        if (fieldId != kIgnoredField || label.IsEmpty())
            reg.GetFieldLabel(label, fieldId);
        items.AddItemWithData(label, -1, fieldId);
    }
}

void DDX_FieldChoice(CDataExchange *exchange, int id, int &fieldId, const CFieldIdArray &offered,
                     const CFieldRegister &reg, const CString &ignoreText) {
    // With nothing offered the combo box is not touched, and saving yields field 0.
    if (offered.IsEmpty()) {
        if (exchange->m_bSaveAndValidate)
            fieldId = 0;
        return;
    }
    const CWnd *combo = exchange->PrepareCtrl(id);
    if (!combo)
        return;
    const CListComboAdapter items(*combo);
    if (exchange->m_bSaveAndValidate) {
        fieldId = int(items.GetSelectedData(fieldId));
        return;
    }
    if (items.GetCount() < 1)
        FillFieldChoice(exchange->m_pDlgWnd, id, offered, reg, ignoreText);
    // A search that finds nothing gives a negative index, which becomes the first item.
    items.SetCurSel(std::max(0, items.FindItemData(-1, fieldId)));
}
