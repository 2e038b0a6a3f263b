/*
 * Crashes a child process in several ways and checks what InstallCrashReport leaves behind. Each
 * child adds an entry to one log and hands the report to tee, which stores it in a second file.
 * The parent compares the two, so it remembers how long the log was before each crash.
 */
#include "platform/data/system/crash_report.h"

#include "platform/data/base/code_page.h"
#include "platform/data/base/exceptions.h"

#include <gtest/gtest.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <unistd.h>

namespace {

// Gives an empty string while the file does not exist, which the waiting loop below relies on.
std::string ReadFile(const std::string &path) {
    std::ifstream stream(path);
    return {std::istreambuf_iterator<char>(stream), {}};
}

int RunWithoutEnd(int depth) { // and without a way for the compiler to make it a loop
    // Each call takes at least 4096 bytes, so a stack of 8 MB is used up within 2048 calls.
    volatile char room[4096];
    room[0] = char(depth);
    return depth < 0 ? 0 : RunWithoutEnd(depth + 1) + room[0];
}

TEST(CrashReportTest, EachCrashIsLoggedAndShown) {
    const std::string folder = testing::TempDir() + "J\xC3\xBCrgen's kennel";
    const std::string log = folder + "/test.err", shown = folder + "/shown";
    std::filesystem::create_directories(folder);
    // The throwing functions are noexcept so that the exception ends in std::terminate and does
    // not reach googletest.
    const struct {
        const char *name;
        void (*crash)();
        const char *reported;
    } causes[] = {
        {"a signal", [] { raise(SIGSEGV); }, "SIGSEGV at address"},
        {"deep recursion", [] { _exit(RunWithoutEnd(0)); }, "SIGSEGV at address"},
        {"an exception", []() noexcept { ThrowUserException(); }, "Unhandled exception CUserException"},
        {"one of the library", []() noexcept { std::string().at(1); }, "basic_string::at"},
    };
    std::size_t logged = 0;
    for (const auto &cause : causes) {
        SCOPED_TRACE(cause.name);
        std::filesystem::remove(shown);
        const auto crash = [&] { // tee stands for the fresh copy: it writes down what it is given
            InstallCrashReport({.programPath = "/usr/bin/tee",
                                .showSwitch = CString(shown),
                                .logPath = PathFromDisk(log),
                                .heading = "stirpex v1:\n"});
            cause.crash();
        };
        EXPECT_EXIT(crash(), testing::ExitedWithCode(0), "");
        const std::string entries = ReadFile(log);
        const std::string entry = entries.substr(std::min(logged, entries.size()));
        EXPECT_EQ(entry.substr(0, 4), "\nAt ");
        const std::size_t report = entry.find("stirpex v1:\n");
        ASSERT_NE(report, std::string::npos);
        EXPECT_NE(entry.find(cause.reported), std::string::npos) << entry;
        // The heading is 12 characters long, and only what follows it is expected in the second
        // file.
        const std::string expected = entry.substr(report + 12);
        // tee may still be writing when the child has ended, so this waits up to 500 times 10 ms,
        // or 5 seconds.
        for (int i = 0; i < 500 && ReadFile(shown) != expected; ++i)
            usleep(10'000);
        EXPECT_EQ(ReadFile(shown), expected);
        logged = entries.size();
    }
    std::filesystem::remove_all(folder);
}

} // namespace
