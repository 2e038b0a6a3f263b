/*
 * Reads an object from a file or writes it to one through a CArchive that shows progress, and
 * turns a failure into a message and FALSE. Functions that get a path open the file inside Try, so
 * that a failed opening is reported like a failed read. SerializeFile then runs the archive; the
 * progress window lives from OnBeginProgress to OnEndProgress, and without one the other hooks do
 * nothing.
 */
#include "db/document/progress_archive.h"

#include "core/program/errors.h"
#include "db/engine_host.h"
#include "platform/data/objects/document.h"
#include "platform/data/resources/ids.h"

static constexpr int kBufferSize = 0x10000;

CProgressArchive::CProgressArchive(CFile *file, UINT mode, const CString &status, BOOL isQuiet)
    : CArchive(file, mode, kBufferSize), m_status(status), m_isQuiet(isQuiet) {}

CProgressArchive::~CProgressArchive() = default;

void CProgressArchive::SetStatus(UINT textId) {
    CString text;
    text.LoadString(textId);
    SetStatus(text);
}

void CProgressArchive::SetStatus(const CString &text) {
    if (m_progress)
        m_progress->SetMessage(text);
}

void CProgressArchive::OnBeginProgress(int done, int total) {
    // Unless a window was made, m_progress is null, which is how SetStatus and OnProgress know to
    // stay silent.
    if (total < 1 || m_isQuiet)
        return;
    const UINT standardIcon = IsLoading() ? CEngineHost::kLoadingIcon : CEngineHost::kSavingIcon;
    m_progress = g_engineHost.showProgress({.message = m_status, .icon = m_icon ? m_icon : standardIcon});
    m_progress->Start(done, total);
}

void CProgressArchive::OnProgress(int done, int total) {
    if (m_progress)
        m_progress->Start(done, total);
}

void CProgressArchive::OnEndProgress() { m_progress.reset(); }

static void SerializeFile(CFile &file, CObject &object, BOOL saving, const CString &status, BOOL isQuiet, UINT icon) {
    const UINT mode = saving ? CArchive::store : CArchive::load;
    // Because of bNoFlushOnDelete the destructor leaves the buffer unwritten when Serialize
    // throws; on success the Close below must write it.
    CProgressArchive archive(&file, mode | CArchive::bNoFlushOnDelete, status, isQuiet);
    archive.m_icon = icon;
    archive.m_pDocument = dynamic_cast<CDocument *>(&object);
    archive.BeginProgress(object);
    object.Serialize(archive);
    archive.Close();
    // The buffer had to reach the file first, in Close, for SyncToDisk to push all of it on to the
    // disk.
    if (saving)
        file.SyncToDisk();
}

// Tells what goes wrong.
template <class Action> static BOOL Try(const CString &name, BOOL saving, Action action) {
    const CHostWaitCursor waiting;
    const UINT defaultTextId = saving ? kSaveFailedText : kOpenFailedText;
    try {
        action();
        return TRUE;
    } catch (const CException &exception) {
        // A CUserException, by MFC custom, means that the user knows already: FALSE, but no
        // message.
        if (!exception.IsKindOf(CUserException::kClass))
            ReportFileError(name, exception, saving, defaultTextId);
    } catch (const std::bad_alloc &) {
        ReportFileError(name, CMemoryException(), saving, defaultTextId);
    }
    return FALSE;
}

static CString FormatStatus(const char *format, const CString &name) {
    CString status;
    // The format needs exactly one %s, since one char pointer is passed; this holds for a caller's
    // statusFormat as well.
    status.Format(format, name.GetString());
    return status;
}

BOOL SaveWithProgress(const CString &name, CFile &file, CObject &object, BOOL isQuiet) {
    return Try(name, TRUE, [&] {
        try {
            SerializeFile(file, object, TRUE, FormatStatus("Saving %s", name), isQuiet, 0);
        } catch (const CFileException &exception) { // without the file's own name, which may be a temporary one
            throw CFileException(exception.m_cause, exception.m_lOsError);
        }
    });
}

BOOL SaveWithProgress(const CString &name, const CString &path, CObject &object, BOOL isQuiet) {
    return Try(name, TRUE, [&] {
        // modeCreate empties an existing file at once, before the object has written anything.
        CFile file(path, CFile::modeCreate | CFile::modeReadWrite | CFile::shareExclusive);
        SerializeFile(file, object, TRUE, FormatStatus("Saving %s", name), isQuiet, 0);
    });
}

BOOL LoadWithProgress(const CString &name, const CString &path, CObject &object, const char *statusFormat, BOOL isQuiet,
                      UINT icon) {
    return Try(name, FALSE, [&] {
        CFile file(path, CFile::modeRead | CFile::shareDenyWrite);
        SerializeFile(file, object, FALSE, FormatStatus(statusFormat ? statusFormat : "Loading %s", name), isQuiet,
                      icon);
    });
}
