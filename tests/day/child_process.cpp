/*
 * Forks a child with only the listed variables, sends its output to a file, and keeps its exit
 * code. Asking, waiting and the destructor share Collect, which fetches the code from the kernel a
 * single time. The constructor does not learn whether the program could start: a failure shows
 * later as exit code 127.
 */
#include "tests/day/child_process.h"

#include <csignal>
#include <fcntl.h>
#include <fstream>
#include <sstream>
#include <stdexcept>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

static std::vector<char *> ListPointers(const CChildProcess::Words &words) {
    std::vector<char *> pointers;
    for (const std::string &word : words)
        pointers.push_back(const_cast<char *>(word.c_str()));
    pointers.push_back(nullptr);
    return pointers;
}

CChildProcess::CChildProcess(const Words &command, const Words &environment, const fs::path &folder,
                             const fs::path &output) {
    // Built before the fork, so that the child need not allocate.
    const auto arguments = ListPointers(command), variables = ListPointers(environment);
    m_id = fork();
    if (m_id < 0)
        throw std::runtime_error("no process for " + command[0]);
    if (m_id > 0)
        return;
    prctl(PR_SET_PDEATHSIG, SIGTERM);
    const int file = open(output.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    // A failed open gives -1, which dup2 refuses. The copies lack O_CLOEXEC and so stay open in
    // the program.
    if (dup2(file, STDOUT_FILENO) >= 0 && dup2(file, STDERR_FILENO) >= 0 && chdir(folder.c_str()) == 0)
        execvpe(arguments[0], arguments.data(), variables.data());
    _exit(127);
}

// Asked first, so that an X server takes its socket with it.
CChildProcess::~CChildProcess() {
    if (GetExitCode())
        return;
    // A thousand looks 10 ms apart leave it about ten seconds before SIGKILL.
    kill(m_id, SIGTERM);
    for (int tries = 0; tries < 1000 && !GetExitCode(); ++tries)
        usleep(10'000);
    if (!GetExitCode())
        kill(m_id, SIGKILL);
    Wait();
}

void CChildProcess::Collect(int waitOptions) {
    // A reaped id may pass to another process, so a known code stops further calls. SIGTERM,
    // number 15, gives 143.
    if (int status; !m_exitCode && waitpid(m_id, &status, waitOptions) == m_id)
        m_exitCode = WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status);
}

std::optional<int> CChildProcess::GetExitCode() {
    Collect(WNOHANG);
    return m_exitCode;
}

int CChildProcess::Wait() {
    Collect(0);
    return m_exitCode.value();
}

void CChildProcess::Send(int signal) const { kill(m_id, signal); }

bool CChildProcess::IsAsleep() const {
    std::error_code gone;
    for (fs::directory_iterator thread("/proc/" + std::to_string(m_id) + "/task", gone), end; thread != end;
         thread.increment(gone)) {
        const std::string status = ReadFile(thread->path() / "status");
        // R is running or ready to run, D an uninterruptible wait, often for the disk.
        if (status.find("State:\tR") != status.npos || status.find("State:\tD") != status.npos)
            return false;
    }
    return true;
}

std::string ReadFile(const fs::path &file) {
    std::ostringstream bytes;
    bytes << std::ifstream(file).rdbuf();
    return bytes.str();
}
