/*
 * Runs one child process at a time, known by m_id, where 0 means none. Start kills a child that is
 * still held and spawns the new one; Wait polls for its end, and Kill forces it. Both clear m_id
 * when they collect the child, because the system may then give its id to another process.
 */
#include "platform/data/system/child_process.h"

#include "platform/data/base/code_page.h"
#include "platform/data/system/system.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <utility>

namespace {

constexpr int kMicrosecondsBetweenLooks = 1000;

// A group of its own, nothing to read, and none of the program's open files: a database stays locked through those.
struct CSpawnSettings {
    explicit CSpawnSettings(const std::string &folder) {
        posix_spawnattr_init(&attributes);
        // With no group set, the child's own id becomes its group id, which Kill relies on.
        posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETPGROUP);
        posix_spawn_file_actions_init(&files);
        posix_spawn_file_actions_addopen(&files, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
        posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
        // Changes the folder in the child only; the program keeps its own.
        if (!folder.empty())
            posix_spawn_file_actions_addchdir_np(&files, folder.c_str());
    }
    ~CSpawnSettings() {
        posix_spawn_file_actions_destroy(&files);
        posix_spawnattr_destroy(&attributes);
    }
    posix_spawnattr_t attributes;
    posix_spawn_file_actions_t files;
};

} // namespace

BOOL CChildProcess::Start(const CString &program, const std::vector<CString> &arguments, const CString &workingFolder) {
    Kill();
    std::vector<std::string> texts{PathToDisk(program)};
    for (const CString &argument : arguments)
        texts.push_back(PathToDisk(argument));
    // Pointers are taken only once texts is complete, since a growing vector may move its strings.
    std::vector<char *> list;
    for (std::string &text : texts)
        list.push_back(text.data());
    list.push_back(nullptr);

    const CSpawnSettings settings(PathToDisk(workingFolder));
    pid_t id = 0;
    // posix_spawn returns its error number instead of setting errno.
    errno = posix_spawn(&id, list[0], &settings.files, &settings.attributes, list.data(), environ);
    m_id = errno == 0 ? id : 0;
    return m_id != 0;
}

std::optional<int> CChildProcess::Wait(int milliseconds) {
    const std::int64_t end = System().now() + milliseconds;
    while (m_id != 0) {
        int status = 0;
        // Asked before the clock is read, so Wait(0) still notices a child that has ended.
        const pid_t ended = waitpid(m_id, &status, WNOHANG);
        if (ended != 0) {
            m_id = 0;
            // An exit code of 3 gives 3, an end by SIGKILL 128 + 9 = 137, and a failed waitpid -1.
            // A later Wait finds m_id at 0 and returns nothing at once.
            return ended < 0 ? -1 : WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status);
        }
        if (System().now() > end)
            break;
        usleep(kMicrosecondsBetweenLooks);
    }
    return std::nullopt;
}

void CChildProcess::Kill() {
    const pid_t id = std::exchange(m_id, 0);
    // Needed before kill: an id of 0 would address the program's own process group.
    if (id == 0)
        return;
    // The minus sign reaches the whole group, including what the child has started in it.
    kill(-id, SIGKILL);
    // Collects the child so that no zombie remains; a signal may interrupt the wait, which is then
    // repeated.
    while (waitpid(id, nullptr, 0) < 0 && errno == EINTR) {
    }
}
