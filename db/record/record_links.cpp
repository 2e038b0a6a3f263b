#include "db/engine_host.h"
#include "db/progress_loan.h"
#include "db/record/record_ref.h"
#include "db/registers_document.h"
#include "db/view_redraw_lock.h"
#include "fields/links/reference_field_value.h"

namespace {

CRecord &GetForChange(CRegister &reg, int recordNo) {
    CRecord &record = reg.GetRecord(recordNo);
    reg.m_records.MarkDirty(recordNo);
    return record;
}

} // namespace

void CRecord::UpdateLinkBackRefs(LinkAction action) {
    for (int fieldId : GetSchema().m_linkFields) {
        const int target = GetReference(fieldId);
        if (target == kNoRecord)
            continue;
        CBackRefs &links = GetForChange(*m_register->LinkedRegister(fieldId), target).m_backRefs;
        const CBackRef link{m_recordNo, m_register->GetId(), GetSchema().GetField(fieldId).link->role};
        action == AddLinks ? links.Add(link) : links.Remove(link);
    }
}

BOOL CRecord::ReplaceLink(int role, int oldRecord, int newRecord) {
    const int fieldId = GetSchema().GetRoleField(role);
    if (fieldId == field::None || GetReference(fieldId) != oldRecord)
        return FALSE;
    CRegister &target = *m_register->LinkedRegister(fieldId);
    if (newRecord == m_recordNo && &target == m_register)
        newRecord = kNoRecord; // nobody is his own father
    SetReference(fieldId, newRecord);
    if (newRecord != kNoRecord)
        GetForChange(target, newRecord).m_backRefs.Add({m_recordNo, m_register->GetId(), role});
    return TRUE;
}

void CRecord::UnlinkReferrers(int replacement) {
    const CRecordRef itself(*m_register, m_recordNo);
    CRegistersDocument &document = m_register->GetDocument();
    constexpr int kTrimInterval = 100;
    for (int i = int(m_backRefs.GetWords().size()) - 1; i >= 0; --i) {
        const DWORD word = m_backRefs.GetWords()[i];
        if (word == 0)
            continue;
        const CBackRef link = CBackRef::FromWord(word);
        GetForChange(*m_register, m_recordNo).m_backRefs.Remove(link);
        CRegister &reg = document.GetRegister(link.registerNo);
        const int fieldId = reg.Schema().GetRoleField(link.role);
        if (replacement == kNoRecord && reg.Schema().GetField(fieldId).flags & kRequiredField) {
            reg.DeleteRecordByNumber(link.recordNo);
        } else {
            GetForChange(reg, link.recordNo).ReplaceLink(link.role, m_recordNo, replacement);
            reg.GetTransientState().OnRecordChanged(link.recordNo);
        }
        if (i % kTrimInterval != 0)
            continue;
        document.TrimAllRegisters(FALSE);
        if (CProgress *const progress = CProgressLoan::Get())
            progress->Advance(kTrimInterval * CProgressLoan::kLinkSteps);
    }
    m_backRefs.Clear();
}

void CRecord::MarkReferrersTouched() {
    for (DWORD word : m_backRefs.GetWords())
        if (const CBackRef link = CBackRef::FromWord(word); word != 0)
            m_register->GetDocument().GetRegister(link.registerNo).m_indexes.Touch(link.recordNo);
}

CMap<int, int> CRecord::CountReferrersByKind() const {
    CMap<int, int> counts;
    for (DWORD word : m_backRefs.GetWords())
        if (const CBackRef link = CBackRef::FromWord(word); word != 0)
            ++counts[link.registerNo * 64 + link.role];
    return counts;
}

BOOL CRecord::AddLinkedRecord(int registerNo, int linkField, int windowFlags, int valueFlags, CWnd *parent) {
    CFieldValueArray values;
    values.Add(std::make_unique<CReferenceFieldValue>(linkField, m_recordNo));
    CRegister::CLock lock;
    return m_register->GetDocument()
        .GetRegister(registerNo)
        .AddRecord({.values = &values, .valueFlags = valueFlags, .windowFlags = windowFlags, .parent = parent}, lock);
}
