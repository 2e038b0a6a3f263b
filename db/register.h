#pragma once

#include "core/containers/token_store.h"
#include "db/index/index_list.h"
#include "db/layouts/layout_lists.h"
#include "db/lists/form_list.h"
#include "db/lists/saved_search.h"
#include "db/record/record.h"
#include "db/storage/record_store.h"
#include "db/storage/register_transaction.h"
#include "db/storage/transient_state.h"

class CRegistersDocument;
class CViewRedrawLock;

// All records of one kind in one database, and what is stored with them. The parts do the work: m_records keeps the
// records, m_transaction changes them, m_indexes sorts them.
//
//   WORD FD05 | WORD 5 | DWORD 0 | records (record_store.h) | indexes | label map | filter | BYTE tagged criterion
//     | DWORD count, saved searches | ids of token store fields | a token store each
//     | lists (registers_document.h) | string map | transient state
class CRegister : public CObject, public CFieldRegister {
public:
    CRegister(CRegistersDocument &document, const CRecordSchema &schema);
    ~CRegister() override;
    CRegister(const CRegister &) = delete;
    CRegister &operator=(const CRegister &) = delete;

    CRegistersDocument &GetDocument() const { return m_document; }
    int GetId() const { return m_id; } // its place in the document
    const CRecordSchema &Schema() const override { return m_schema; }
    // A record that is never stored. It answers for its kind.
    CRecord &GetPrototype() const { return *m_prototype; }
    CRegTransientState &GetTransientState() const { return *m_transientState; }
    CString GetDisplayName() const; // "Dogs"

    // --- Records
    bool IsUsed(int recordNo) const { return m_records.m_numbers.IsUsed(recordNo); }
    int GetRecordCount() const { return m_records.m_numbers.GetCount(); }
    // Good until records are trimmed; CRecordRef keeps it longer.
    CRecord &GetRecord(int recordNo) { return m_records.GetRecord(recordNo); }
    template <class Visit> void ForEachRecordNo(Visit visit) const { // ascending
        for (int n = 0; (n = m_records.m_numbers.FindNextUsed(n)) != kNoRecord; ++n)
            visit(n);
    }
    // One field, from the record in memory or from its packed form. The fast way to read few fields of many records.
    void LoadFieldValue(CFieldValuePtr &out, int recordNo, int fieldId, ValueVersion version = CurrentValue) override;
    int CountBackRefs(int recordNo, LinkRoles roles) const { return m_records.CountBackRefs(recordNo, roles); }
    CString FormatBackRefCount(int recordNo, int fieldId) const; // empty for 0
    CRegister *LinkedRegister(int fieldId) const override;
    CTokenStore *TokenStore(int fieldId) override;
    void TrimUnpackedRecords(BOOL force); // inside a transaction only when forced

    // --- Making records (register_records.cpp). The record is part of the register at once, but nobody finds it before
    // it is stored. Null, with the reason, when the register is full.
    CRecord *CreateRecord(const CRecord *basedOn = nullptr, const CFieldValueArray *values = nullptr, int flags = 0,
                          CString *error = nullptr);
    void StoreNewRecord(CRecord &record) { m_transaction.Store(record); }
    void CancelNewRecord(CRecord &record) { m_transaction.Cancel(record); } // deletes it
    void EndNewRecord(CRecord &record, BOOL ok) { ok ? StoreNewRecord(record) : CancelNewRecord(record); }

    // --- Changing records, inside a transaction of the document
    CRecord *BeginEdit(int recordNo) { return m_transaction.BeginEdit(recordNo); } // null: it is open already
    void CommitEdit(CRecord &copy) { m_transaction.CommitEdit(copy); }
    void CancelEdit(CRecord &copy) { m_transaction.CancelEdit(copy); } // deletes the copy
    void EndEdit(CRecord &copy, BOOL changed) { changed ? CommitEdit(copy) : CancelEdit(copy); }

    // --- The user adds, changes and deletes (register_windows.cpp, register_delete.cpp). Each is a transaction of its
    // own. The lock keeps the lists from drawing until the caller has brought them up to date.
    using CLock = std::unique_ptr<CViewRedrawLock>;
    struct CAddOptions {
        const CRecord *basedOn = nullptr;
        const CFieldValueArray *values = nullptr;
        int valueFlags = 0;
        int windowFlags = 0;
        CWnd *parent = nullptr;
    };
    BOOL AddRecord(const CAddOptions &options, CLock &lock, int *recordNo = nullptr);
    BOOL ShowRecordDetails(int recordNo, int windowFlags, CWnd *parent, CLock &lock,
                           const CString &captionAddition = {}); // TRUE when something has changed
    BOOL DeleteRecord(CWnd *parent, CLock &lock, int recordNo);
    BOOL DeleteRecords(CWnd *parent, CLock &lock, CRegisterIndex &source, int currentRecord, int scope);
    // Without a question, outside a transaction. Links to the record go to the replacement.
    void DeleteRecordByNumber(int recordNo, int replacement = kNoRecord);

    // --- Texts (register_texts.cpp). All come with their terms expanded: show them through "%s".
    void GetRecordTitle(CString &out, int recordNo) override;
    CString GetRecordTitle(int recordNo) {
        CString title;
        GetRecordTitle(title, recordNo);
        return title;
    }
    CString GetRecordLongTitle(int recordNo);
    // Replaces every <reference>. The prefix is put in front of each, the caret text where a reference begins with "^".
    enum FormatFlags {
        ForExport = 1,
        ForFunctions = 0x100, // EvaluateTemplateFunctions comes next: values are protected
    };
    CString ExpandRecordTemplate(int recordNo, const CString &text, const CString &prefix = {},
                                 const CString &caretText = {}, int flags = 0);
    CString EvaluateFieldReference(int recordNo, std::string_view reference, int flags = 0);

    CString GetFieldNameForm(int fieldId, const char *form) const; // "(@,0)" is line 0 of the declaration
    CString GetFieldFullLabel(int fieldId) const { return GetFieldNameForm(fieldId, "(@,0)"); }
    void GetFieldLabel(CString &out, int fieldId) const override { out = GetFieldLabel(fieldId); }
    CString GetFieldLabel(int fieldId) const { return GetFieldNameForm(fieldId, "(@,1)"); }
    CString GetFieldShortLabel(int fieldId) const { return GetFieldNameForm(fieldId, "(@,2)"); }
    int GetFieldColumnWidth(int fieldId) const;
    int FindFieldByCode(std::string_view code) const;             // whatever its case; 0 when there is none
    CString DescribeFieldList(const CFieldIdArray &fields) const; // "Name, Breed and Sex fields"
    CString GetTemplateText(const CString &name) const;           // of a form template

    // --- Indexes
    CRegisterIndex *FindIndex(const CString &name) const { return m_indexes.Find(name); }
    void RestartIndexCheck() { m_indexes.RestartCheck(); }
    BOOL StepIndexCheck(BOOL &repairRequested) { return m_indexes.StepCheck(repairRequested); }
    CString GetIndexesSetting() const; // the index that is shown
    void SetIndexesSetting(const CString &name);

    // --- Commands and menus
    BOOL RouteCommandToRecord(int recordNo, UINT command, int code, void *extra, CCmdHandlerInfo *info);
    BOOL RouteCommandToPrototype(UINT command, int code, void *extra, CCmdHandlerInfo *info);
    void BuildRecordMenu(CRecord *record, CRecordMenu &menu);

    // --- For the document (register_file.cpp)
    void Serialize(CArchive &archive) override;
    void ResetContents();
    void OnReset();               // after new, open and import: the lists get their standard items back
    BOOL IdleStep(int idleCount); // TRUE asks for more
    BOOL ClearHistoryField(CProgress &progress);

    CRecordStore m_records;
    CRegisterTransaction m_transaction;
    CIndexList m_indexes;

    // --- Stored with the records
    CNamedStringMap m_labelMap;   // declaration texts that the user has changed, by internal name of the field
    CEntryMatchData m_lastFilter; // of the search by several conditions
    std::unique_ptr<CFieldMatchData> m_lastCriterion; // of the search in one field
    CPersistentObjectArray<CSavedSearch> m_savedSearches;
    CExportLayoutKind m_exportLayouts;
    CImportLayoutList m_importLayouts;
    CFormList m_templates{FALSE}, m_forms{TRUE};
    std::array<CConfigItemKind *, 4> GetConfigLists() { // in the order of the file
        return {&m_exportLayouts, &m_templates, &m_forms, &m_importLayouts};
    }

private:
    BOOL AskForReplacement(CWnd *parent, int recordNo, int &replacement);

    CRegistersDocument &m_document;
    const CRecordSchema &m_schema;
    int m_id;
    std::unique_ptr<CRecord> m_prototype;
    std::unique_ptr<CRegTransientState> m_transientState;
    std::vector<std::unique_ptr<CTokenStore>> m_tokenStores; // as in the schema's list
    std::unordered_map<std::string, int> m_fieldCodes;       // in capitals
    CNamedStringMap m_stringMap;                             // of other versions: kept, never used
};
