#pragma once

#include "app/backup/file_rotation.h"
#include "app/recent_lists.h"
#include "db/text/champion_style.h"
#include "records/kennel_document.h"

inline bool g_isIndexCheckDisabled = false; // on the command line

// The open database, one for the whole run: New, Open and Save use it again and again.
//
//   WORD FD13 | WORD 11 | text "keldo" | DWORD build | text, kSavedByItself or none |
//   BYTE own words follow | string map | registers
class CMainDoc : public CKennelDocument {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    CMainDoc();
    static void DefineRecordSchemas(); // before the first document is made

    void Serialize(CArchive &archive) override;
    void DeleteContents() override;
    BOOL OnNewDocument() override;
    BOOL OnOpenDocument(const CString &path) override;
    // Writes beside the file, which it replaces only when complete; the old one becomes the newest backup.
    BOOL OnSaveDocument(const CString &path) override;
    // Work never goes into a backup, which will be replaced: asks for another name, as for a new database.
    BOOL DoSave(const CString &path, BOOL replace = TRUE) override;
    BOOL SaveModified() override;
    void OnCloseDocument() override;
    void SetModifiedFlag(BOOL modified = TRUE) override;
    CString GetDocumentTypeName() const override;
    void ResolveFieldCode(CString &out, const CString &code, const CStringArray &options, int flags) override;

    // Idle time: saving by itself, and a look for duplicates in the indexes, a little at a time.
    BOOL TrimMemory(int idleCount) override;
    bool IsAutoSaving() const { return m_isAutoSaving; }
    BOOL AutoSave();

    void CreateSampleData();
    int FindContactByName(const CString &title, const CString &forenames, const CString &surname); // or kNoRecord
    CRecentLists &GetRecentLists() const { return static_cast<CRecentLists &>(GetSettings()); }
    void AddRecentEmail(const CString &contact) { GetRecentLists().m_emailAddresses.Add(contact); }
    void AddRecentWebSite(const CString &contact) { GetRecentLists().m_webSites.Add(contact); }

    CChampionStyle m_championStyle;
    BOOL m_hasOwnTerms = FALSE; // the user's words travel with the database

private:
    void ResetMainDocState();
    void LoadContents(CArchive &archive);
    void LoadDocSettings(const CString &path) { GetSettings().LoadOrSave(path, TRUE); }
    void StoreDocSettings() { GetSettings().LoadOrSave(GetPathName(), FALSE); }
    void ResetDocSettings() { GetSettings().Reset(); }
    void LeaveDatabase();
    void EnterDatabase();
    void ShowAnimalList();

    bool RefuseWhileBusy() const;
    bool IsSavingByItself() const { return m_isAutoSaving && !GetPathName().IsEmpty(); } // else a name is given by hand
    bool IsSavedAgain(const CKnownFile &old);
    BOOL ChooseBackups(const CKnownFile &old, std::vector<CString> &backups);
    BOOL ReplaceFile(const CKnownFile &old, const std::vector<CString> &backups);
    void RemindOfBackup();

    void AutoSaveWhenDue();
    BOOL StepIndexCheck();

    CNamedStringMap m_terms; // of the database, when it has its own
    CKnownFile m_file;
    bool m_hasAutoSaved = false; // that file, since it was opened or saved by hand: its backups stay as they are
    bool m_isAutoSaving = false;
    bool m_hasChanged = false;       // since it was last saved, by itself too
    std::int64_t m_autoSaveTime = 0; // in milliseconds, 0 when nothing has changed yet
};

// What the document asks of the program's windows, besides what its engine does (CEngineHost).
struct CMainDocHost {
    // Asked for each new database: IDYES, IDNO, or IDCANCEL to make none.
    std::function<int()> wantsSampleData = [] { return IDNO; };
    std::function<void()> showAnimalList = [] {};
    std::function<BOOL()> isSplashVisible = [] { return FALSE; };
    // As a command, which Design Mode can hold back.
    std::function<void(CMainDoc &document)> sendAutoSave = [](CMainDoc &document) { document.AutoSave(); };
    std::function<void()> followWords = [] {};  // they may have changed
    std::function<void()> closeProgram = [] {}; // the user will not have a damaged database repaired
};
extern CMainDocHost g_mainDocHost;
