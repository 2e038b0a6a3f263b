#pragma once

#include "db/document/doc_settings.h"
#include "db/document/record_history.h"
#include "db/register.h"
#include "db/storage/paging_file.h"
#include "db/text/text_style_list.h"
#include "platform/data/objects/document.h"

// A database: one register for each kind of record, and the lists that they share. It lives as long as the program;
// New and Open fill it.
//
//   WORD FD0C | WORD 6 | lists | the registers | DWORD flags | string map
class CRegistersDocument : public CDocument {
public:
    CRegistersDocument();
    ~CRegistersDocument() override;
    static const std::vector<CRegistersDocument *> &GetOpenDocuments();

    int GetRegisterCount() const { return int(m_registers.size()); }
    CRegister &GetRegister(int registerNo) const { return *m_registers[registerNo]; }
    int GetRecordCount() const;      // of all registers
    int AddRegister(CRegister &reg); // its number; called by the register
    void AddConfigList(std::unique_ptr<CConfigItemKind> list);
    void SetSmallMemoryLimits(BOOL isSecondary); // opened only to read from
    BOOL IsSecondary() const { return m_isSecondary; }
    virtual CString GetDocumentTypeName() const { return {}; }
    virtual void ResolveFieldCode(CString &out, const CString &code, const CStringArray &options, int flags);

    // --- New, open, save
    void Serialize(CArchive &archive) override;
    void DeleteContents() override;
    BOOL OnNewDocument() override;
    BOOL OnOpenDocument(const CString &path) override;
    void ReportSaveLoadException(const CString &path, const CException *exception, BOOL saving,
                                 UINT defaultTextId) override;
    void ResetTransientStates(); // every list gets its standard items back
    void CreateDefaultIndexes(); // that are missing
    // Lists of configuration items, of the document or a register.
    //
    //   BYTE lists follow | WORD count | the lists; older blocks lack the first, the oldest both
    struct CListFormat {
        bool hasMark;
        int fixedCount; // -1: it is stored
    };
    void SerializeLists(CArchive &archive, std::span<CConfigItemKind *const> lists, const CListFormat &format);

    // --- Transactions, through CTransaction. They do not nest. Mode 1 is bulk work, which asks nothing.
    void BeginTransaction(int mode);
    void Commit(BOOL commit, BOOL forceTrim = FALSE); // FALSE: everything is as it was
    bool IsTransactionOpen() const { return m_isTransactionOpen; }
    // Its records are being changed, read or saved, or wait for the end of a transaction. Messages come in meanwhile
    // (db/progress_loan.h), so whoever is about to save, close or replace the database asks first.
    bool IsBusy() const { return m_isTransactionOpen || m_redrawLocks > 0 || m_isSaving; }
    int GetPendingChangeCount() const;
    CPagingFile &GetPagingFile() { return m_pagingFile; }

    // Deletion: touched records leave the deferred indexes at once and return after the outermost end.
    void BeginIndexSuspension() { ++m_indexSuspensions; }
    void SuspendIndexEntries();
    void EndIndexSuspension();

    // --- Memory and idle time; TRUE asks for more
    virtual BOOL TrimMemory(int idleCount);
    void TrimAllRegisters(BOOL force);

    // --- What is shown
    void UpdateAllViewsAndHistory(CDocumentView *sender = nullptr, LPARAM hint = 0, CObject *object = nullptr);
    int GetActiveRegisterIndex() const;        // -1: no list is shown
    BOOL ActivateRegisterView(int registerNo); // brings its list to the front; FALSE when it has none
    // Puts the records that pass the filter into the index "subset" and shows it.
    BOOL ShowSearchResults(CRegister &reg, const CEntryMatchData &filter, const CEntryCompareData &sortOrder,
                           const CCustomColumnArray &columns, CRegisterIndex *source, const CString &searchName);
    void ResetHistory() { m_history.Reset(); }
    void RemoveSubsetHistory(int registerNo) { m_history.RemoveSubset(registerNo); }
    void RemoveRecordHistory(int registerNo, int recordNo) { m_history.RemoveRecord(registerNo, recordNo); }
    void ClearHistoryFields(); // of all records, after a question

    CTextStyleList &GetTextStyles() const { return *m_textStyles; }
    CConfigItemKind &GetPrinterPaperConfigs() const { return *m_printerPaperConfigs; }
    CDocSettings &GetSettings() const { return *m_settings; }

    enum Flags { WithoutLists = 8 };
    DWORD m_flags = 0;          // stored
    BOOL m_wasDamaged = FALSE;  // loading has found errors, and repaired them
    BOOL m_isRebuilt = FALSE;   // loading has changed something: to be marked modified
    int m_checkedRegister = -1; // of the idle check; -1: begin again
    int m_changeCounter = 0;
    CRecordHistory m_history{*this};
    std::int64_t m_storedSize = 0; // of the file, when it was last read or written
    int m_storedRecordCount = 0;

protected:
    std::unique_ptr<CDocSettings> m_settings; // the program's document has more of them
    bool m_isSaving = false;

private:
    friend class CViewRedrawLock;
    void SerializeContents(CArchive &archive);
    void DropOldIndexes(const CString &fileName);
    void CheckPrinterConfigs();
    void BeginRegisters();
    void CommitRegisters(BOOL forceTrim);
    void Propagate();

    std::vector<CRegister *> m_registers; // not owned
    std::vector<std::unique_ptr<CConfigItemKind>> m_configLists;
    CConfigItemKind *m_printerPaperConfigs;
    CTextStyleList *m_textStyles;
    CNamedStringMap m_stringMap; // of other versions: kept, never used
    CPagingFile m_pagingFile;

    bool m_isTransactionOpen = false;
    BOOL m_wasModified = FALSE; // when the transaction began
    int m_transactionMode = 0;
    int m_indexSuspensions = 0;
    int m_redrawLocks = 0;
    BOOL m_isSecondary = FALSE;
    std::int64_t m_lastTrim = 0; // in seconds
};
