/*
 * Runs the page for a field that links to another register, with one picker for the record to find
 * and one for the record to link to instead. The pickers get their source and first selection in
 * PreInitDialog and list their records in InitDialog. DoDataExchange therefore only has to carry
 * the selections back into m_rule.
 */
#include "recordui/replace/reference_replace_page.h"

#include "core/program/messages.h"
#include "db/register.h"
#include "records/index_names.h"
#include "ui/controls/config_items/item_name_prompt.h"

enum : int { kFindPicker = 40033, kNewPicker };

// Needs a field that links to a register with a kUniqueIndex; both pickers list that register
// through this index.
void CReferenceFieldReplacePage::PreInitDialog(CMyDialog &) {
    CRegisterIndex &byName = *m_register.LinkedRegister(m_rule.m_fieldId)->FindIndex(kUniqueIndex);
    m_findPicker.RegisterInstance(kFindPicker);
    m_findPicker.SetSource(byName, m_rule.m_recordToFind);
    m_newPicker.RegisterInstance(kNewPicker);
    m_newPicker.SetSource(byName, m_rule.m_newRecord);
}

static int ReadPicker(CDataExchange *exchange, const CRecordPickList &picker, bool validate) {
    // Makes the picker the current control of the exchange, so that Fail puts the focus there.
    // Fail throws, so the return below is not reached after it.
    exchange->PrepareCtrl(picker.GetDlgCtrlID());
    if (validate && picker.GetSelectedRecord() == kNoRecord) {
        WarningBox(nullptr, 0, "You need to select a record here.");
        exchange->Fail();
    }
    return picker.GetSelectedRecord();
}

void CReferenceFieldReplacePage::DoDataExchange(CDataExchange *exchange, CSides validate) {
    if (!exchange->m_bSaveAndValidate)
        return;
    // A side that is not validated may store kNoRecord.
    m_rule.m_recordToFind = ReadPicker(exchange, m_findPicker, validate.find);
    m_rule.m_newRecord = ReadPicker(exchange, m_newPicker, validate.replace);
}

void CReferenceFieldReplacePage::InitDialog(CMyDialog &dialog) {
    m_findPicker.ShowRecords();
    m_newPicker.ShowRecords();
    const CString kind = InSmallLetters(m_register.LinkedRegister(m_rule.m_fieldId)->Schema().m_singular);
    for (int id : {kFindAnyValue, kReplaceWithValue, kReplaceWithNoValue})
        FillInNames(dialog.GetDlgItem(id), {kind});
}

void CReferenceFieldReplacePage::EnableControls(CMyDialog &, CSides enable) {
    m_findPicker.EnableWindow(enable.find);
    m_newPicker.EnableWindow(enable.replace);
}
