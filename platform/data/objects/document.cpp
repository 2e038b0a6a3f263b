/*
 * Carries a document through its life: new, opened, changed, saved, closed, with its views kept
 * informed. Saving runs from SaveModified or DoFileSave to DoSave, which settles the path, and on
 * to OnSaveDocument, which writes the file. Loading and saving run inside Guard, which turns
 * exceptions into a report and FALSE. Questions and messages go through g_documentHost, which the
 * application fills.
 */
#include "platform/data/objects/document.h"

#include "platform/data/files/archive.h"
#include "platform/data/resources/ids.h"

#include <algorithm>

const CRuntimeClass CDocument::kClass{"CDocument", &CCmdTarget::kClass};

CDocumentHost g_documentHost;

CDocument::~CDocument() {
    // Views may outlive the document and must not keep a pointer to it.
    for (CDocumentView *view : m_views)
        view->m_pDocument = nullptr;
}

void CDocument::SetTitle(const CString &title) {
    m_strTitle = title;
    g_documentHost.titleChanged();
}

void CDocument::SetPathName(const CString &path, BOOL addToRecent) {
    m_strPathName = path;
    // "/tmp/a.dog" has its last slash at 4, so the title starts at 5: "a.dog".
    SetTitle(path.Mid(path.ReverseFind('/') + 1));
    if (addToRecent)
        g_documentHost.addToRecentFiles(path);
}

void CDocument::AddView(CDocumentView *view) {
    m_views.push_back(view);
    view->m_pDocument = this;
}

void CDocument::RemoveView(CDocumentView *view) {
    std::erase(m_views, view);
    view->m_pDocument = nullptr;
}

// A view may close others while it is told.
void CDocument::UpdateAllViews(CDocumentView *sender, LPARAM hint, CObject *object) {
    // The loop runs over a copy, since RemoveView changes m_views. The search skips views that
    // have gone meanwhile; a view added during the loop isn't told.
    for (CDocumentView *view : std::vector(m_views))
        if (view != sender && std::find(m_views.begin(), m_views.end(), view) != m_views.end())
            view->OnUpdate(sender, hint, object);
}

BOOL CDocument::OnNewDocument() {
    DeleteContents();
    // With no path, the next DoFileSave asks for a name.
    m_strPathName.Empty();
    SetModifiedFlag(FALSE);
    return TRUE;
}

// Runs an action; whatever it throws is handed to the report, and FALSE returned.
template <class Action, class Report> static BOOL Guard(Action action, Report report) {
    try {
        action();
        return TRUE;
    } catch (const CException &exception) {
        report(&exception);
    } catch (const std::bad_alloc &) {
        CMemoryException exception;
        report(&exception);
    } catch (const std::exception &) {
        report(nullptr);
    }
    return FALSE;
}

BOOL CDocument::OnOpenDocument(const CString &path) {
    return Guard(
        [&] {
            CFile file(path, CFile::modeRead | CFile::shareDenyWrite);
            DeleteContents();
            CArchive archive(&file, CArchive::load | CArchive::bNoFlushOnDelete);
            archive.m_pDocument = this;
            Serialize(archive);
            archive.Close();
            file.Close();
            SetModifiedFlag(FALSE);
        },
        [&](const CException *exception) {
            // Whatever Serialize had read before it failed goes before the error is reported.
            DeleteContents();
            SetModifiedFlag(FALSE);
            ReportSaveLoadException(path, exception, FALSE, kOpenFailedText);
        });
}

BOOL CDocument::OnSaveDocument(const CString &path) {
    return Guard(
        [&] {
            CFile::CheckReplaceable(path);
            // Everything is written beside the target, so a failure before Replace leaves the old
            // file as it was, and the destructor removes the unfinished one.
            CNewFile file(path + ".new", path);
            CArchive archive(&file, CArchive::store | CArchive::bNoFlushOnDelete);
            archive.m_pDocument = this;
            Serialize(archive);
            // The archive closes before the sync, so that its buffered bytes reach the disk too.
            // Replace comes after both, lest an incomplete file take the name.
            archive.Close();
            file.SyncToDisk();
            CFile::Replace(file.GetFilePath(), path);
            // Reached only after Replace, so a failed save leaves the document modified.
            SetModifiedFlag(FALSE);
        },
        [&](const CException *exception) { ReportSaveLoadException(path, exception, TRUE, kSaveFailedText); });
}

void CDocument::OnCloseDocument() {
    DeleteContents();
    SetModifiedFlag(FALSE);
}

void CDocument::ReportSaveLoadException(const CString &, const CException *exception, BOOL, UINT defaultTextId) {
    // A CUserException ends the action without a message. A null exception passes this test and
    // gets the default text alone.
    if (DynamicDownCast<CUserException>(exception))
        return;
    CString text;
    text.LoadString(defaultTextId);
    if (exception)
        text += " " + exception->GetErrorMessage();
    g_documentHost.reportError(text);
}

BOOL CDocument::SaveModified() {
    if (!IsModified())
        return TRUE;
    const int answer = g_documentHost.askSaveChanges(*this);
    // Yes depends on the save succeeding, No goes on without it, and any other answer stops the
    // caller.
    return answer == IDYES ? DoFileSave() : answer == IDNO;
}

BOOL CDocument::DoSave(const CString &path, BOOL replace) {
    CString target = path;
    if (target.IsEmpty()) {
        // The dialog starts with the present path, or with the title if there is none, and puts
        // the choice into target.
        target = m_strPathName.IsEmpty() ? m_strTitle : m_strPathName;
        if (!g_documentHost.promptFileName(target, kSaveAsText, false))
            return FALSE;
    }
    if (!OnSaveDocument(target))
        return FALSE;
    // Without replace, the document keeps its own path and title, as when a copy is saved.
    if (replace)
        SetPathName(target);
    return TRUE;
}

BOOL CDocument::DoFileSave() { return DoSave(m_strPathName); }
