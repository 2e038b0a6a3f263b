#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

// A program that inherits no environment, and ends with this object or with the test at the latest.
class CChildProcess {
public:
    using Words = std::vector<std::string>;
    // It runs in the folder, and what it prints replaces the output file.
    CChildProcess(const Words &command, const Words &environment, const std::filesystem::path &folder,
                  const std::filesystem::path &output);
    ~CChildProcess();
    CChildProcess(const CChildProcess &) = delete;
    CChildProcess &operator=(const CChildProcess &) = delete;

    std::optional<int> GetExitCode(); // none while it runs; after a signal, 128 and its number
    int Wait();
    void Send(int signal) const;
    bool IsAsleep() const; // no thread has anything to do, however long the machine would make it wait

private:
    void Collect(int waitOptions);

    int m_id = 0;
    std::optional<int> m_exitCode;
};

std::string ReadFile(const std::filesystem::path &file); // empty if there is none
