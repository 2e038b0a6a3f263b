/*
 * Holds the register, index and record number that a view follows, tells the derived class when
 * they change, and passes commands on to whoever can handle them.
 */
#include "formview/pane/record_context.h"

#include "db/register.h"

void CRecordContext::SetContext(CRegister *reg, CRegisterIndex *index, int recordNo) {
    // OnContextSet runs once, when the register is there but the index and number are still the
    // old ones.
    if (reg && !m_register) {
        m_register = reg;
        OnContextSet();
    }
    m_index = index;
    m_recordNo = recordNo;
    OnRecordChanged();
}

bool CRecordContext::IsRecordValid() const { return m_register && m_index && m_register->IsUsed(m_recordNo); }

CString CRecordContext::GetRecordTitle() const {
    return IsRecordValid() ? m_register->GetRecordTitle(m_recordNo) : CString();
}

BOOL CRecordContext::RouteCommand(UINT id, int code, void *extra, CCmdHandlerInfo *info) {
    if (m_dynamicCommands.OnCmdMsg(id, code, extra, info))
        return TRUE;
    if (IsRecordValid())
        return m_register->RouteCommandToRecord(m_recordNo, id, code, extra, info);
    return m_register && m_register->RouteCommandToPrototype(id, code, extra, info);
}

BOOL ResolveRoute(CString route, CRegister *&reg, int &recordNo) {
    if (route.IsEmpty() || !reg || !reg->IsUsed(recordNo))
        return FALSE;
    // Each round must take a link off the front of route, or the loop wouldn't end; "FatherMother"
    // takes two.
    while (!route.IsEmpty())
        if (!reg->Schema().SplitLinkPrefix(reg, recordNo, route))
            return FALSE;
    return TRUE;
}
