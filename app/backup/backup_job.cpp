/*
 * Copies pairs of files, each by way of a temporary file that takes the destination's place only
 * when it is complete. AddFile collects the pairs, and CopyFileWithPrompt checks them all before
 * CFileCopier copies the first. Within the copier, m_operation is kept at the step being tried, so
 * that Copy can tell from one catch what failed and with which file. The first failure ends the
 * job.
 */
#include "app/backup/backup_job.h"

#include "app/backup/file_rotation.h"
#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/files/replacing.h"
#include "core/program/messages.h"
#include "platform/data/base/code_page.h"
#include "platform/data/base/scopes.h"
#include "platform/data/files/file.h"
#include "ui/framework/messages/progress_wnd.h"

#include <algorithm>
#include <filesystem>

namespace {

constexpr std::int64_t kChunk = 32768;
constexpr int kProgressSteps = 200;
constexpr const char *kTemporaryName = "_$b7k6p5.123";

class CFileCopier {
public:
    CFileCopier(CProgressWnd *progress, std::int64_t total, const std::vector<CString> &backups)
        : m_progress(progress), m_total(total), m_backups(backups) {}

    bool Copy(const CString &source, const CString &destination) {
        if (m_progress)
            m_progress->SetMessage("Copying\n   %s\nto\n   %s", source.GetString(), destination.GetString());
        try {
            return CopyFile(source, FollowLink(destination));
        } catch (const CFileException &exception) {
            // At this step the cause may be that the temporary name is taken, which has a message
            // of its own. Other causes get the general text below.
            if (m_operation == kOpenForWriting && RefuseTakenName(exception))
                return false;
            const bool isReading = m_operation == kOpenForReading || m_operation == kReadFile;
            CString text = FileErrorText(m_operation, isReading ? source : destination);
            if (m_operation == kOpenForWriting || m_operation == kWriteFile) {
                // The full stop goes, so that the question can continue the sentence.
                text.TrimRight(" .");
                text += " - is this disk full?";
            }
            WarningBox(nullptr, 0, "%s", text.GetString());
            return false;
        }
    }

private:
    // The step is noted even when it succeeds. Calls that throw by themselves don't pass through
    // here, so m_operation is set by hand before them.
    void Require(FileOperation operation, bool success) {
        m_operation = operation;
        if (!success)
            throw CFileException();
    }

    bool CopyFile(const CString &source, const CString &target) {
        std::int64_t time = 0;
        Require(kOpenForReading, GetFileWriteTime(source, time));
        CFile from(source, CFile::modeRead);
        m_operation = kOpenForReplacing;
        // Asked before the copying, so that a long copy isn't made for a destination that can't be
        // replaced.
        CFile::CheckReplaceable(target);
        m_operation = kOpenForWriting;
        // It lies in the folder of the target, so putting it in place is a rename and no second
        // copy.
        CNewFile to(CombinePath(GetFolderOfPath(target), kTemporaryName), source);
        Write(from, to);
        // This must follow the writing, which would set the time to now.
        Require(kSetFileTime, SetFileTimes(to.GetFilePath(), time));

        // With the rights of its source, not those of the old copy; a stick keeps none.
        std::error_code error;
        // Read while the temporary file still has its name; after PutInPlace that path is gone.
        const auto rights = std::filesystem::status(PathToDisk(to.GetFilePath()), error).permissions();
        // PutInPlace has already told the user, so nothing is thrown for a second message.
        if (!PutInPlace(to, target, m_backups))
            return false;
        if (!error)
            std::filesystem::permissions(PathToDisk(target), rights, error);
        // Makes the new name itself last on the disk; the contents were synced in Write.
        CFile::SyncFolder(GetFolderOfPath(target));
        return true;
    }

    void Write(CFile &from, CFile &to) {
        // A file of 70000 bytes goes in pieces of 32768, 32768 and 4464. An empty one skips the
        // loop and is only synced.
        for (std::int64_t left = from.GetLength(); left > 0; left -= kChunk) {
            const UINT count = UINT(std::min(left, kChunk));
            m_operation = kReadFile;
            // The length was taken at the start, so a short read means that the file has shrunk or
            // can't be read, and the copy would be incomplete.
            Require(kReadFile, from.Read(m_buffer.data(), count) == count);
            m_operation = kWriteFile;
            to.Write(m_buffer.data(), count);
            ShowProgress(count);
        }
        // A full disk may show only now, so this still counts as writing.
        m_operation = kWriteFile;
        to.SyncToDisk();
    }

    void ShowProgress(UINT count) {
        m_done += count;
        // m_done runs on over all files. Of 70000 bytes, the first piece gives 32768 * 200 / 70000
        // = 93. If a file has grown since it was measured, m_done becomes the divisor, and the bar
        // stays within 200.
        if (m_progress)
            m_progress->SetPos(int(m_done * kProgressSteps / std::max(m_total, m_done)));
    }

    CProgressWnd *const m_progress;
    const std::int64_t m_total;
    // Only a reference, so the job's list must outlive the copier.
    const std::vector<CString> &m_backups;
    std::int64_t m_done = 0;
    FileOperation m_operation = kOpenForReading; // what is being tried
    // As large as the largest piece that Write asks for.
    std::vector<BYTE> m_buffer = std::vector<BYTE>(kChunk);
};

} // namespace

const CRuntimeClass CBackupJob::kClass{"CBackupJob", &CObject::kClass};

bool RefuseCopyOntoItself(const CString &source, const CString &destination) {
    if (!IsSameFile(source, destination))
        return false;
    WarningBox(nullptr, 0, "%s can't be copied onto itself.", source.GetString());
    return true;
}

// Source and destination belong together by index, so both are added in one go.
void CBackupJob::AddFile(const CString &source, const CString &destination) {
    m_sources.Add(NormalisePath(source));
    m_destinations.Add(NormalisePath(destination));
}

bool CBackupJob::CheckPair(const CString &source, const CString &destination, std::int64_t &size) const {
    if (!GetFileSizeIfRegular(source, size)) {
        WarningBox(nullptr, 0, "Can't access source file %s - it either doesn't exist or is not a normal file.",
                   source.GetString());
        return false;
    }
    // With nothing there, there is nothing to overwrite and no question to ask.
    if (!FileExists(destination))
        return true;
    if (std::int64_t oldSize; !GetFileSizeIfRegular(destination, oldSize)) {
        WarningBox(nullptr, 0, "%s exists but is not a normal file.", destination.GetString());
        return false;
    }
    return !RefuseCopyOntoItself(source, destination) &&
           (!m_warnBeforeOverwrite ||
            AskYesNoDefaultNo(nullptr, 0, "%s already exists.\n\nDo you want to overwrite it?",
                              destination.GetString()));
}

BOOL CBackupJob::CopyFileWithPrompt(CWnd *owner, const CString &caption, UINT iconId) {
    const int count = m_sources.GetSize();
    std::int64_t total = 0;
    for (int i = 0; i < count; ++i) {
        std::int64_t size = 0;
        // If the user says No to the third file, the first two haven't been copied yet.
        if (!CheckPair(m_sources[i], m_destinations[i], size))
            return FALSE;
        total += size;
    }
    // A job without files counts as failed, and shows no window.
    if (count == 0)
        return FALSE;

    CProgressWnd progress;
    progress.m_destroyLink.Register();
    progress.m_messageWidth = 520;
    if (owner && progress.Show(owner, iconId, caption, "Copying\n \n \n ",
                               CProgressWnd::kBar | CProgressWnd::kSmooth | CProgressWnd::kStatusLine))
        progress.SetRangeAndPos(0, kProgressSteps);
    // Without an owner, or when the window couldn't be shown, the copying goes on without
    // progress.
    CFileCopier copier(progress.m_hWnd ? &progress : nullptr, total, m_backups);
    int copied = 0;
    while (copied < count && copier.Copy(m_sources[copied], m_destinations[copied]))
        ++copied;
    if (copied == count)
        return TRUE;
    // Here copied is also the index of the pair that failed, so just the ones before it are
    // removed.
    if (m_deleteCopiesOnFailure)
        for (int i = 0; i < copied; ++i)
            RemoveQuietly(m_destinations[i]);
    return FALSE;
}
