/*
 * Sets up a register, empties it and does its idle work. The constructor ends with ResetContents,
 * so a new register starts in the same state as one that is emptied later. OnReset is a separate
 * step that gives the lists their standard items. What depends on the kind of record is left to
 * the prototype.
 */
#include "db/register.h"

#include "core/texts/texts.h"
#include "db/registers_document.h"

// Members are initialised in the order of their declaration, so document, schema and id are set
// when the prototype is made from this register. Field codes and token stores are still empty
// then.
CRegister::CRegister(CRegistersDocument &document, const CRecordSchema &schema)
    : m_records(*this), m_transaction(*this), m_indexes(*this), m_exportLayouts(schema), m_importLayouts(schema),
      m_document(document), m_schema(schema), m_id(document.AddRegister(*this)),
      m_prototype(schema.m_makeRecord(*this)) {
    for (CConfigItemKind *list : GetConfigLists())
        list->m_owner = this;
    for (int i = 0; i < schema.m_tokenStoreFields.GetSize(); ++i)
        m_tokenStores.push_back(std::make_unique<CTokenStore>());
    for (int fieldId : schema.m_storedFields) {
        // Stored in capitals so that a look-up can ignore case. If two fields share a code, the
        // later one has it.
        CString code = GetFieldNameForm(fieldId, "(@,3)");
        code.MakeUpper();
        m_fieldCodes[code.GetString()] = fieldId;
    }
    ResetContents();
}

CRegister::~CRegister() = default;

CString CRegister::GetDisplayName() const { return CapitaliseName(m_schema.m_plural); }

void CRegister::ResetContents() {
    m_indexes.RemoveAll();
    m_indexes.ClearTouched();
    m_transaction.Reset();
    m_records.Reset();
    m_labelMap.RemoveAll();
    m_lastFilter.Clear();
    m_lastCriterion.reset();
    m_savedSearches.DeleteAll();
    m_stringMap.RemoveAll();
    for (const std::unique_ptr<CTokenStore> &store : m_tokenStores)
        store->Reset();
    // Standard items go as well; they stay away until OnReset.
    for (CConfigItemKind *list : GetConfigLists())
        list->RemoveAll();
    // The constructor gets its first transient state here too, so this needs the prototype.
    m_transientState = m_prototype->CreateTransientState();
}

BOOL CRegister::IdleStep(int idleCount) {
    const BOOL wantsMore = m_prototype->OnIdle(idleCount);
    TrimUnpackedRecords(FALSE);
    return wantsMore;
}

void CRegister::OnReset() {
    m_prototype->OnRegisterReset();
    for (CConfigItemKind *list : GetConfigLists())
        list->AddDefaultItems(&m_document);
}

void CRegister::TrimUnpackedRecords(BOOL force) {
    // The idle step doesn't force, so it trims nothing while a transaction is open.
    if (force || !m_transaction.IsOpen())
        m_records.Trim(m_transaction.IsOpen());
}

CString CRegister::GetIndexesSetting() const { return m_document.GetSettings().GetIndexName(m_id); }
void CRegister::SetIndexesSetting(const CString &name) { m_document.GetSettings().SetIndexName(m_id, name); }
