/*
 * Works on POSIX descriptors without a buffer and turns errno values into file exceptions. An
 * opened file goes through PrepareOpened before its first byte is touched: it is locked, and where
 * it will be emptied or had alone, its name is checked, since a file may have been renamed over it
 * between opening and locking. The lock lasts until the descriptor is closed. A CNewFile can be
 * filled and put in place by Replace, after which its destructor finds the name gone and deletes
 * nothing.
 */
#include "platform/data/files/file.h"

#include "platform/data/base/code_page.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>
#include <utility>

static std::string DiskNameOf(const CString &path) {
    std::string name = PathToDisk(path.View());
    return name.find('\0') == std::string::npos ? name : std::string(); // cut there, it would mean another file
}

[[noreturn]] static void ThrowErrno(int error, const CString &path) {
    ThrowFileException(CFileException::CauseOfErrno(error), error, path);
}

static int AccessOf(UINT flags) {
    if (flags & CFile::modeReadWrite)
        return O_RDWR;
    return flags & CFile::modeWrite ? O_WRONLY : O_RDONLY;
}

// 0 or the error. File systems without locks grant every one.
static int LockFile(int descriptor, UINT flags) {
    if (!(flags & (CFile::shareExclusive | CFile::shareDenyWrite)))
        return 0;
    // Two readers with shareDenyWrite share the lock, while a writer with it needs the file alone.
    // The lock binds only those who ask for one too.
    const bool alone = flags & CFile::shareExclusive || AccessOf(flags) != O_RDONLY;
    const int result = flock(descriptor, (alone ? LOCK_EX : LOCK_SH) | LOCK_NB);
    return result != 0 && errno == EWOULDBLOCK ? EWOULDBLOCK : 0;
}

static bool HasName(int descriptor, const std::string &name) {
    struct stat status, named;
    // An inode number is unique only within its device, so both are compared.
    return fstat(descriptor, &status) == 0 && stat(name.c_str(), &named) == 0 && named.st_ino == status.st_ino &&
           named.st_dev == status.st_dev;
}

// What must hold before the first byte is read or written: 0 or the error. Whoever held the lock may have put the file
// in the place of another, so it is emptied, and had alone, only while it still has its name.
static int PrepareOpened(int descriptor, const std::string &name, UINT flags) {
    if (const int error = LockFile(descriptor, flags))
        return error;
    struct stat status;
    if (fstat(descriptor, &status) != 0)
        return errno;
    if (S_ISDIR(status.st_mode) || S_ISFIFO(status.st_mode))
        return EISDIR;
    // O_TRUNC in open would have emptied the file before the lock was had, while somebody else
    // might still hold it.
    const bool empties = flags & CFile::modeCreate && !(flags & CFile::modeNoTruncate) && status.st_size > 0;
    if ((empties || flags & CFile::shareExclusive) && !HasName(descriptor, name))
        return EWOULDBLOCK;
    return empties && ftruncate(descriptor, 0) != 0 ? errno : 0;
}

CFile::CFile(const CString &path, UINT flags) {
    CFileException error;
    // Open has closed the descriptor by then, which matters because the destructor does not run
    // after this throw.
    if (!CFile::Open(path, flags, &error))
        throw error;
}

CFile::~CFile() { CFile::Abort(); }

BOOL CFile::Open(const CString &path, UINT flags, CFileException *error) {
    CFile::Abort();
    m_strFileName = path;
    const int creation = flags & modeCreate ? O_CREAT | (flags & modeExclusive ? O_EXCL : 0) : 0;
    const std::string name = DiskNameOf(path);
    // Without O_NONBLOCK, a pipe is waited for until somebody writes to it.
    m_descriptor = open(name.c_str(), AccessOf(flags) | creation | O_CLOEXEC | O_NONBLOCK, 0666);
    // Kept in a variable because the close in Abort may change errno.
    const int failure = m_descriptor < 0 ? errno : PrepareOpened(m_descriptor, name, flags);
    if (failure == 0)
        return TRUE;
    CFile::Abort();
    if (error)
        *error = CFileException(CFileException::CauseOfErrno(failure), failure, path);
    return FALSE;
}

UINT CFile::Read(void *buffer, UINT count) {
    UINT done = 0;
    while (done < count) {
        // Less than asked can come before the end, and a signal can interrupt the call; only 0
        // means the end.
        const ssize_t size = read(m_descriptor, static_cast<BYTE *>(buffer) + done, count - done);
        if (size == 0)
            break;
        if (size > 0)
            done += UINT(size);
        else if (errno != EINTR)
            ThrowErrno(errno, m_strFileName);
    }
    return done;
}

void CFile::Write(const void *buffer, UINT count) {
    for (UINT done = 0; done < count;) {
        // If 1000 of 4096 bytes are taken, the next turn writes the other 3096 from offset 1000.
        const ssize_t size = write(m_descriptor, static_cast<const BYTE *>(buffer) + done, count - done);
        if (size >= 0)
            done += UINT(size);
        else if (errno != EINTR)
            ThrowErrno(errno, m_strFileName);
    }
}

std::int64_t CFile::Seek(std::int64_t offset, SeekPosition from) {
    // Indexed by SeekPosition, so the order has to match its values.
    static constexpr int kOrigins[] = {SEEK_SET, SEEK_CUR, SEEK_END};
    const off_t position = lseek(m_descriptor, offset, kOrigins[from]);
    if (position < 0)
        ThrowErrno(errno, m_strFileName);
    return position;
}

std::int64_t CFile::GetPosition() const { return const_cast<CFile *>(this)->CFile::Seek(0, current); }

std::int64_t CFile::GetLength() const {
    struct stat status;
    if (fstat(m_descriptor, &status) != 0)
        ThrowErrno(errno, m_strFileName);
    return status.st_size;
}

void CFile::Flush() {} // nothing is held back

void CFile::Close() {
    // Given up before close, because on Linux the descriptor is gone even when close fails; a
    // second close could hit a file opened since.
    const int descriptor = std::exchange(m_descriptor, -1);
    if (descriptor >= 0 && close(descriptor) != 0 && errno != EINTR)
        ThrowErrno(errno, m_strFileName);
}

// Unlike Close, it drops errors, so that destructors can call it.
void CFile::Abort() {
    if (m_descriptor >= 0)
        close(std::exchange(m_descriptor, -1));
}

void CFile::SyncToDisk() {
    if (m_descriptor >= 0 && fsync(m_descriptor) != 0 && errno != EINVAL) // EINVAL: nothing to wait for
        ThrowErrno(errno, m_strFileName);
}

bool CFile::HasItsName() const { return HasName(m_descriptor, DiskNameOf(m_strFileName)); }

void CFile::Remove(const CString &path) {
    if (unlink(DiskNameOf(path).c_str()) != 0)
        ThrowErrno(errno, path);
}

void CFile::Rename(const CString &from, const CString &to) {
    const std::string source = DiskNameOf(from), target = DiskNameOf(to);
    // Refuses an existing target in the same step as the move, so that nobody can create one in
    // between.
    if (renameat2(AT_FDCWD, source.c_str(), AT_FDCWD, target.c_str(), RENAME_NOREPLACE) == 0)
        return;
    if (errno != EINVAL && errno != ENOSYS)
        ThrowErrno(errno, errno == EEXIST ? to : from);
    // A file system that cannot do both at once.
    struct stat status;
    // lstat, because a symbolic link that leads nowhere also occupies the name.
    if (lstat(target.c_str(), &status) == 0)
        ThrowErrno(EEXIST, to);
    if (rename(source.c_str(), target.c_str()) != 0)
        ThrowErrno(errno, from);
}

void CFile::Replace(const CString &from, const CString &to) {
    const std::string source = DiskNameOf(from), target = DiskNameOf(to);
    struct stat status;
    // Done before the rename, so that the new file does not appear under the target's name with
    // other rights first. A failure is let pass.
    if (stat(target.c_str(), &status) == 0)
        chmod(source.c_str(), status.st_mode & 07777);
    if (rename(source.c_str(), target.c_str()) != 0)
        ThrowErrno(errno, to);
}

BOOL CFile::Link(const CString &path, const CString &secondName) {
    return link(DiskNameOf(path).c_str(), DiskNameOf(secondName).c_str()) == 0;
}

void CFile::CheckReplaceable(const CString &path) {
    // A rename asks for rights to the folder, not to the file, so a write-protected file would be
    // replaced without this attempt to open it for writing.
    CFile file;
    CFileException error;
    if (!file.Open(path, modeReadWrite, &error)) {
        if (error.m_cause == CFileException::fileNotFound)
            return;
        throw error;
    }
    struct stat status, folder;
    // "a/b" gives "a/."; without a slash ReverseFind returns -1 and "." is left.
    const CString folderPath = path.Left(path.ReverseFind('/') + 1) + ".";
    const uid_t user = geteuid();
    // In a sticky folder, only root and the owners of the file or the folder may rename over it.
    if (fstat(file.m_descriptor, &status) == 0 && stat(DiskNameOf(folderPath).c_str(), &folder) == 0 &&
        folder.st_mode & S_ISVTX && user != 0 && user != status.st_uid && user != folder.st_uid)
        ThrowErrno(EPERM, path);
}

void CFile::SyncFolder(const CString &folder) {
    const int descriptor =
        open(folder.IsEmpty() ? "." : DiskNameOf(folder).c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (descriptor < 0)
        return;
    // A rename changes the folder, which has to reach the disk as well; errors are not reported.
    fsync(descriptor);
    close(descriptor);
}

CNewFile::CNewFile(const CString &path, const CString &model) {
    const std::string name = DiskNameOf(path);
    // If somebody still has the lock, the leftover stays and O_EXCL below makes the constructor
    // throw.
    if (CFile leftover; leftover.Open(path, modeReadWrite | shareExclusive))
        unlink(name.c_str()); // while it is locked, so that it is nobody else's by now
    struct stat status;
    const bool hasModel = stat(DiskNameOf(model).c_str(), &status) == 0;
    m_strFileName = path;
    // With a model, 0600 keeps others out until its group and rights are set below.
    m_descriptor = open(name.c_str(), O_RDWR | O_CREAT | O_EXCL | O_CLOEXEC, hasModel ? 0600 : 0666);
    if (const int error = m_descriptor < 0 ? errno : PrepareOpened(m_descriptor, name, shareExclusive))
        ThrowErrno(error, path);
    if (hasModel) { // a stick knows neither groups nor rights
        [[maybe_unused]] const int result = fchown(m_descriptor, uid_t(-1), status.st_gid);
        // A model with 0444 gives 0644: the owner keeps the right to read and write.
        fchmod(m_descriptor, (status.st_mode & 0777) | 0600);
    }
}

CNewFile::~CNewFile() {
    // After a rename, the old name may belong to a different file, which is not to be deleted.
    if (IsOpen() && HasItsName())
        unlink(DiskNameOf(m_strFileName).c_str());
}
