/*
 * Hands out names in one private folder, which is made at the first request and removed with its
 * contents by FreeTempFileRegistry or at exit. CTempFile makes only the name; whoever uses it
 * creates the file, and the destructor deletes it if it is there.
 */
#include "core/files/files.h"

#include "core/files/paths.h"
#include "platform/data/base/code_page.h"
#include "platform/data/base/exceptions.h"
#include "platform/data/system/system.h"

#include <cerrno>
#include <filesystem>

#include <unistd.h>

// Other users can neither guess nor plant a name in the folder, because only this user may enter it.

namespace {

struct TempFolder {
    std::string path; // on the disk
    pid_t owner = 0;
    int filesMade = 0;

    ~TempFolder() { Remove(); }

    bool Make() {
        if (!path.empty())
            return true;
        std::string name = PathToDisk(CombinePath(System().temporaryFolder(), "stirpex-XXXXXX").View());
        // mkdtemp writes the chosen name over the X's, so it needs a buffer that can be changed.
        if (!mkdtemp(name.data()))
            return false;
        path = name;
        owner = getpid();
        return true;
    }
    void Remove() {
        std::error_code ignored;
        // A forked child has a copy of this object, and its exit must not delete the parent's
        // folder.
        if (!path.empty() && owner == getpid())
            std::filesystem::remove_all(path, ignored);
        path.clear();
    }
};

TempFolder &Folder() {
    static TempFolder folder;
    return folder;
}

} // namespace

BOOL InitTempFolder() { return Folder().Make(); }

void FreeTempFileRegistry() { Folder().Remove(); }

const CString &CTempFile::GetName() {
    if (!m_name.IsEmpty())
        return m_name;
    if (!InitTempFolder())
        ThrowFileException(CFileException::CauseOfErrno(errno), errno, System().temporaryFolder());
    CString name;
    name.Format("_kd%d.%s", ++Folder().filesMade, m_extension.GetString());
    return m_name = CombinePath(PathFromDisk(Folder().path), name);
}

CTempFile::~CTempFile() {
    if (IsPlainFile(m_name))
        unlink(PathToDisk(m_name.View()).c_str());
}
