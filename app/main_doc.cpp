/*
 * Stores and loads a database, changes from one to the next and does its idle work. New and Open
 * first run LeaveDatabase, while the old path and words still hold, then replace the contents, and
 * finish with EnterDatabase, which restarts the timing, views and history. Serialize writes a
 * header and leaves the registers to the base class; LoadContents reads it in the same order and
 * brings older files up to date. Secondary documents skip the steps that touch the shared words,
 * the animal list or the printers.
 */
#include "app/main_doc.h"

#include "app/backup/file_rotation.h"
#include "core/files/paths.h"
#include "core/files/replacing.h"
#include "core/program/errors.h"
#include "core/program/messages.h"
#include "core/program/preferences.h"
#include "db/document/database_repair.h"
#include "db/document/search_results.h"
#include "db/engine_host.h"
#include "db/schema/record_schema.h"
#include "db/view_redraw_lock.h"
#include "formview/printing/printer_device.h"
#include "platform/data/base/scopes.h"
#include "platform/data/resources/ids.h"
#include "platform/data/system/settings_store.h"
#include "platform/data/system/system.h"
#include "records/contact_record.h"
#include "records/index_names.h"
#include "records/record_kinds.h"

namespace {

constexpr WORD kVersion = 11;
constexpr WORD kFirstVersionWithoutRepair = 10; // older files are repaired when they are opened
constexpr const char *kSignature = "keldo";
constexpr DWORD kIndexesAreCurrent = 4; // flag of the registers

// Rises with each version of the records. An older program then calls the file newer; it would take them for damaged.
DWORD GetBuild() { return DWORD(205 + ContactSchema().GetVersion() + AnimalSchema().GetVersion()); }

} // namespace

CMainDocHost g_mainDocHost;

const CRuntimeClass CMainDoc::kClass{"CMainDoc", &CDocument::kClass, CRuntimeClass::kNeverStored,
                                     &CreateObjectOf<CMainDoc>};

CMainDoc::CMainDoc() {
    // Has to be a CRecentLists, because GetRecentLists casts the settings to that type unchecked.
    m_settings = std::make_unique<CRecentLists>();
    ResetMainDocState();
}

void CMainDoc::DefineRecordSchemas() {
    if (!ContactSchema().m_kindName.IsEmpty()) // tests start the program often in one process
        return;
    ContactDefinition();
    AnimalDefinition();
}

void CMainDoc::ResetMainDocState() {
    m_championStyle.Reset();
    m_championStyle.m_emphasis.colour = RGB(255, 0, 0);
    m_autoSaveTime = 0;
    m_terms.RemoveAll();
    m_hasOwnTerms = FALSE;
}

CString CMainDoc::GetDocumentTypeName() const { return ExpandTerms("~Animal~ Pedigrees  File"); }

void CMainDoc::ResolveFieldCode(CString &out, const CString &code, const CStringArray &options, int flags) {
    if (code == "TitleHighlightStyle")
        out = m_championStyle.m_emphasis.GetMarkupPrefix();
    else
        CKennelDocument::ResolveFieldCode(out, code, options, flags);
}

int CMainDoc::FindContactByName(const CString &title, const CString &forenames, const CString &surname) {
    // Within a transaction the search goes through a different index than outside one. A missing
    // index is answered like a contact that isn't there.
    CRegisterIndex *index = m_contacts.FindIndex(IsTransactionOpen() ? kUniqueIndex : "s-c-unique");
    if (!index)
        return kNoRecord;
    CEntryMatchData filter;
    CContactRecord::BuildNameMatch(filter, title, forenames, surname);
    // The match is a place in the index, not a record number, so it is translated through the
    // entries.
    const int position = index->FindMatch(filter);
    return position < 0 ? kNoRecord : index->m_entries[position];
}

// --- The stored form

void CMainDoc::Serialize(CArchive &archive) {
    if (archive.IsLoading()) {
        try {
            return LoadContents(archive);
        } catch (...) {
            // A load that fails halfway must not leave words or styles of the broken file behind;
            // the error still goes on to the caller.
            ResetMainDocState();
            throw;
        }
    }
    archive << kDatabaseMark << kVersion << CString(kSignature) << GetBuild()
            << CString(IsSavingByItself() ? kSavedByItself : "") << BYTE(m_hasOwnTerms ? 1 : 0);
    // The words are gathered afresh, so the file gets those in use now. Without own words no map
    // follows the zero byte, and LoadContents relies on that.
    if (m_hasOwnTerms) {
        m_terms.RemoveAll();
        CollectChangedTerms(m_terms);
        m_terms.SerializeStringMap(archive);
    }
    CRegistersDocument::Serialize(archive);
}

void CMainDoc::LoadContents(CArchive &archive) {
    WORD mark = 0, version = 0;
    archive >> mark;
    if (mark != kDatabaseMark)
        ThrowFileFormatError(8029, 1);
    archive >> version;
    if (version > kVersion)
        ThrowFileFormatError(8070, 1);
    archive.m_nFormatFlag = version >= 2;
    CString signature;
    archive >> signature;
    if (signature != kSignature)
        ThrowFileFormatError(8070, 2);
    const DWORD ownBuild = GetBuild();
    // Version 0 stores no build. Taking our own keeps such a file from counting as newer or older
    // by build; its version alone decides below.
    DWORD build = ownBuild;
    if (version >= 1)
        archive >> build;
    // If this program's build is 210, a file with 211 is refused and one with 209 is accepted and
    // updated.
    if (build > ownBuild)
        ThrowFileFormatError(8114, 1);
    // Read only to move past it; the value isn't used here.
    if (CString savedByItself; version >= 3)
        archive >> savedByItself;
    BYTE hasOwnTerms = 0;
    CNamedStringMap terms;
    if (version >= 4)
        archive >> hasOwnTerms;
    if (hasOwnTerms)
        terms.SerializeStringMap(archive);

    CRegistersDocument::Serialize(archive); // empties everything first
    // Kept in local variables until now, because the emptying above would have wiped them.
    m_hasOwnTerms = hasOwnTerms != 0;
    m_terms = terms;

    // Version 0 loses its indexes, to be built anew. Later versions with an older build keep them,
    // and get the notice and update only if the registers lack the flag for current indexes.
    if (version == 0) {
        InfoBox(nullptr, 0,
                "This is a database written by an old version of ~AppName~, for which indexes will need to be rebuilt."
                "\n\nThis may take many minutes.");
        for (CRegister *reg : {&m_contacts, &m_animals})
            reg->m_indexes.RemoveAll();
    } else if (build < ownBuild && !(m_flags & kIndexesAreCurrent)) {
        InfoBox(
            nullptr, 0,
            "This is a database written by an old version of ~AppName~.\n\nIt could take longer than normal to open "
            "this database as indexes may need to be rebuilt. If the database is large this could take many "
            "minutes - depending on the speed of your computer.");
        UpdateAllViewsAndHistory();
    }
    // Version 9 is repaired even if its build is current; version 10 with an older build is not,
    // but is still marked as rebuilt. A repair that doesn't succeed throws, and so abandons the
    // loading.
    if (version < kFirstVersionWithoutRepair && !RepairDatabase(*this, RepairReason::AfterLoading))
        ThrowUserException();
    if (version < kFirstVersionWithoutRepair || build < ownBuild)
        m_isRebuilt = TRUE;
}

// --- New, open, close

void CMainDoc::DeleteContents() {
    CKennelDocument::DeleteContents();
    ResetMainDocState();
}

void CMainDoc::LeaveDatabase() {
    ForgetUnsavedSearches(*this);
    // Stored under the current path, so this must run before the path changes.
    StoreDocSettings();
    CSettingsStore::Get().Save();
    // The flag is cleared when the contents are deleted; the user's own words have to be restored
    // before that.
    if (m_hasOwnTerms && !IsSecondary())
        RestoreUserTerms();
}

void CMainDoc::EnterDatabase() {
    m_autoSaveTime = 0;
    m_hasAutoSaved = false;
    if (!IsSecondary())
        g_mainDocHost.followWords();
    UpdateAllViewsAndHistory();
    ShowAnimalList();
    ResetHistory();
}

void CMainDoc::ShowAnimalList() {
    if (!IsSecondary())
        g_mainDocHost.showAnimalList();
}

BOOL CMainDoc::OnNewDocument() {
    // Asked before anything is touched, so cancelling keeps the open database as it is.
    const int withSampleData = g_mainDocHost.wantsSampleData();
    if (withSampleData == IDCANCEL)
        return FALSE;
    LeaveDatabase();
    BOOL isMade;
    {
        const CHostWaitCursor waiting;
        isMade = CKennelDocument::OnNewDocument();
    }
    ResetDocSettings();
    // Comes before EnterDatabase, so the views show the samples and the history begins after them.
    if (withSampleData == IDYES)
        CreateSampleData();
    EnterDatabase();
    return isMade;
}

static std::unique_ptr<CProgress> ShowOpening(const CString &path) {
    CString name, message;
    // A path that can't be split gives plain "Opening...". The temporary text lives until Format
    // has returned.
    message.Format("Opening%s...", SplitFolderAndName(path, nullptr, &name) ? (" " + name).GetString() : "");
    return g_engineHost.showProgress({.message = message});
}

BOOL CMainDoc::OnOpenDocument(const CString &path) {
    LeaveDatabase();
    if (!IsSecondary()) {
        RefreshPrinterDevices();
        DeleteContents();
        UpdateAllViewsAndHistory();
    }
    const bool isShown = !IsSecondary() && !g_mainDocHost.isSplashVisible();
    BOOL isOpen;
    {
        const CViewRedrawLock lock(this); // and nobody saves the rest under the old name
        const auto progress = isShown ? ShowOpening(path) : nullptr;
        PutBackReplaced(path);
        // Looked at after PutBackReplaced, so m_file describes the file that is really read.
        m_file = LookAt(FollowLink(path));
        isOpen = CKennelDocument::OnOpenDocument(path);
    }
    if (!isOpen)
        m_strPathName.Empty(); // or the next Save would write the empty database over the file that was open
    if (IsSecondary())
        return isOpen;
    if (isOpen)
        LoadDocSettings(path);
    else
        ResetDocSettings();
    if (isOpen && m_hasOwnTerms)
        ApplyDatabaseTerms(m_terms);
    EnterDatabase();
    return isOpen;
}

void CMainDoc::OnCloseDocument() {
    // Goes first, since it needs the path and words that closing may take away.
    LeaveDatabase();
    CKennelDocument::OnCloseDocument();
}

void CMainDoc::SetModifiedFlag(BOOL modified) {
    CKennelDocument::SetModifiedFlag(modified);
    // Usually equal to the modified flag. They part after an automatic save, which sets only
    // m_bModified again.
    m_hasChanged = modified;
}

// --- Idle time

BOOL CMainDoc::TrimMemory(int idleCount) {
    BOOL wantsMore = CKennelDocument::TrimMemory(idleCount);
    AutoSaveWhenDue();
    if (!IsBusy() && !g_isIndexCheckDisabled)
        wantsMore |= StepIndexCheck();
    return wantsMore;
}

// Asks for no more idle time: the main window brings some every second.
void CMainDoc::AutoSaveWhenDue() {
    if (!m_hasChanged || IsSecondary() || g_nAutoSaveMinutes <= 0 || IsBusy())
        return;
    const std::int64_t now = System().now(), period = std::int64_t(g_nAutoSaveMinutes) * 60'000;
    // With 5 minutes, a change seen at 1,000,000 is due at 1,300,000. If the clock falls back to
    // 900,000, that is beyond 1,200,000 and the wait starts anew. Shortening the period can have
    // the same effect.
    if (m_autoSaveTime == 0 || m_autoSaveTime > now + period) { // the clock was set back
        m_autoSaveTime = now + period;
    } else if (now > m_autoSaveTime) {
        g_mainDocHost.sendAutoSave(*this);
        m_autoSaveTime = now + period;
        // Set directly, because SetModifiedFlag would also set m_hasChanged and cause another save
        // after each period without any change.
        m_bModified = TRUE; // closing still asks
    }
}

BOOL CMainDoc::AutoSave() {
    // The scope resets the flag on every way out. Meanwhile it affects the header that Serialize
    // writes and the title of a file prompt.
    const CValueScope saving(m_isAutoSaving, true);
    return DoFileSave();
}

// One register after the other; -1 begins again, beyond the last one there is nothing to do.
BOOL CMainDoc::StepIndexCheck() {
    BOOL repairRequested = FALSE;
    const bool isChecking = m_checkedRegister >= 0 && m_checkedRegister < GetRegisterCount();
    // A register is done when its step returns false. With three registers the number goes from -1
    // through 0, 1 and 2 to 3, where the result turns FALSE and the checking rests.
    const bool isDone =
        m_checkedRegister < 0 || (isChecking && !GetRegister(m_checkedRegister).StepIndexCheck(repairRequested));
    if (repairRequested) {
        // Whatever the repair did, checking starts over at the first register, since earlier
        // results may no longer hold. If it returns false, the program is asked to close.
        if (!RepairDatabase(*this, RepairReason::AtIdle))
            g_mainDocHost.closeProgram();
        m_checkedRegister = -1;
        return TRUE;
    }
    if (isDone && ++m_checkedRegister < GetRegisterCount())
        GetRegister(m_checkedRegister).RestartIndexCheck();
    return m_checkedRegister < GetRegisterCount();
}
