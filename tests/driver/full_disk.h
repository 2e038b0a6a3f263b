/*
 * Lowers the soft file size limit of the process for a scope and restores it afterwards.
 */
#pragma once

#include <csignal>
#include <sys/resource.h>

// No file grows beyond that size while this lives.
class CFullDisk {
public:
    // With SIGXFSZ ignored, a write past the limit fails instead of ending the process.
    explicit CFullDisk(rlim_t bytes) : m_handler(std::signal(SIGXFSZ, SIG_IGN)) {
        getrlimit(RLIMIT_FSIZE, &m_before);
        const rlimit limit{bytes, m_before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~CFullDisk() {
        setrlimit(RLIMIT_FSIZE, &m_before);
        std::signal(SIGXFSZ, m_handler);
    }

private:
    void (*m_handler)(int);
    rlimit m_before;
};
