/*
 * Turns a fatal signal or an unhandled exception into a report of plain text and ends the process
 * with it. InstallCrashReport fills the globals and registers both handlers. Either handler runs
 * BeginReport, adds its own cause and goes on to EndWithReport, which adds registers and stack,
 * appends the report to the log and passes it through a pipe to a new copy of the program. That
 * copy gets it back with ReadCrashReport. The text gathers in one fixed buffer, g_report, which
 * lives as long as the process.
 */
#include "platform/data/system/crash_report.h"

#include "platform/data/base/code_page.h"
#include "platform/data/base/exceptions.h"

#include <array>
#include <chrono>
#include <csignal>
#include <cstring>
#include <ctime>
#include <exception>
#include <execinfo.h>
#include <fcntl.h>
#include <typeinfo>
#include <ucontext.h>
#include <unistd.h>

namespace {

constexpr int kMostFrames = 2048; // more than fit into a report
// Must hold more than the handler's own frames: WriteLog puts a CReportText of nearly 32 KiB on
// it, and AddWritten a line of 8 KiB.
constexpr std::size_t kStackSize = 256 * 1024;

struct CSignal {
    int number;
    const char *name;
};
constexpr CSignal kSignals[] = {{SIGSEGV, "SIGSEGV"}, {SIGBUS, "SIGBUS"},   {SIGFPE, "SIGFPE"},
                                {SIGILL, "SIGILL"},   {SIGABRT, "SIGABRT"}, {SIGTRAP, "SIGTRAP"}};

std::string g_programPath, g_showSwitch, g_logPath, g_heading; // as the system takes them
// Seconds to add to UTC, taken at installation, so that AddLocalTime gets by without localtime,
// which must not be called in a signal handler.
std::time_t g_localOffset;
alignas(16) char g_stack[kStackSize];

// A piece that does not fit is left out whole.
class CReportText {
public:
    void Add(std::string_view text) {
        // m_length never exceeds the buffer, so the subtraction can't wrap. After a piece was left
        // out, a shorter one may still get in.
        if (text.size() > sizeof m_text - m_length)
            return;
        memcpy(m_text + m_length, text.data(), text.size());
        m_length += text.size();
    }
    void AddAddress(std::uintptr_t address) {
        char digits[2 * sizeof address];
        for (std::size_t i = sizeof digits; i-- > 0; address >>= 4)
            digits[i] = "0123456789abcdef"[address & 15];
        Add({digits, sizeof digits});
    }
    // Writes exactly width digits, at most 10, from the last one backwards: 7 with width 2 gives
    // "07". Higher digits are dropped, and a negative number would give characters below '0'.
    void AddNumber(int number, int width) {
        char digits[10];
        for (int i = width; i-- > 0; number /= 10)
            digits[i] = char('0' + number % 10);
        Add({digits, std::size_t(width)});
    }
    // A line that somebody else writes to a file; a pipe holds that much without a reader.
    template <class Write> void AddWritten(Write write) {
        int ends[2];
        if (pipe(ends) != 0)
            return;
        write(ends[1]);
        // Closed before reading: if nothing was written, read finds the end of the pipe instead of
        // waiting forever.
        close(ends[1]);
        char line[8192];
        if (const ssize_t count = read(ends[0], line, sizeof line); count > 0)
            Add({line, std::size_t(count)});
        close(ends[0]);
    }
    std::string_view View() const { return {m_text, m_length}; }

private:
    // Must stay below what a pipe holds, 64 KiB by default on Linux, for ShowInFreshCopy writes
    // all of it before there is a reader.
    char m_text[32767];
    std::size_t m_length = 0;
};
CReportText g_report;

void AddRegisters([[maybe_unused]] const ucontext_t *context) {
#ifdef __x86_64__
    // In the order of gregs, from REG_R8 = 0 to REG_RIP = 16, so that one index serves both.
    constexpr const char *kNames[] = {"R8 ", "R9 ", "R10", "R11", "R12", "R13", "R14", "R15", "RDI",
                                      "RSI", "RBP", "RBX", "RDX", "RAX", "RCX", "RSP", "RIP"};
    for (int i = 0; context && i < int(std::size(kNames)); ++i) {
        g_report.Add(kNames[i]);
        g_report.Add("=");
        g_report.AddAddress(std::uintptr_t(context->uc_mcontext.gregs[i]));
        g_report.Add(i % 6 == 5 ? "\n" : " ");
    }
#endif
}

void AddStack() {
    static void *frames[kMostFrames];
    // backtrace_symbols_fd writes to a file instead of allocating its result, hence the way
    // through AddWritten, one frame at a time.
    const int count = backtrace(frames, kMostFrames);
    for (int i = 0; i < count; ++i)
        g_report.AddWritten([&](int file) { backtrace_symbols_fd(&frames[i], 1, file); });
}

// "Sat Dec 26 07:21:58 2026"
void AddLocalTime(CReportText &text) {
    using namespace std::chrono;
    // With the offset added, the time is split up as if it were UTC, which gives the local date
    // and hour.
    const sys_seconds now{seconds(std::time(nullptr) + g_localOffset)};
    const sys_days day = floor<days>(now);
    const year_month_day date(day);
    const hh_mm_ss time(now - day);
    // Sunday is 0, and each name has three letters: Saturday, 6, starts at 18.
    text.Add(std::string_view("SunMonTueWedThuFriSat").substr(3 * weekday(day).c_encoding(), 3));
    text.Add(" ");
    text.Add(std::string_view("JanFebMarAprMayJunJulAugSepOctNovDec").substr(3 * (unsigned(date.month()) - 1), 3));
    text.Add(" ");
    text.AddNumber(int(unsigned(date.day())), 2);
    for (const auto &[mark, number] : {std::pair(" ", int(time.hours().count())),
                                       {":", int(time.minutes().count())},
                                       {":", int(time.seconds().count())}}) {
        text.Add(mark);
        text.AddNumber(number, 2);
    }
    text.Add(" ");
    text.AddNumber(int(date.year()), 4);
}

void WriteAll(int file, std::string_view text) {
    while (!text.empty()) {
        const ssize_t count = write(file, text.data(), text.size());
        // A write may take only a part, and the rest is tried again; an error gives up silently,
        // as there is nobody left to tell.
        if (count <= 0)
            return;
        text.remove_prefix(std::size_t(count));
    }
}

void WriteLog(std::string_view report) {
    const int log = g_logPath.empty() ? -1 : open(g_logPath.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
    if (log < 0)
        return;
    // Not g_report: the heading stands before the report, and AddToCrashLog comes here without a
    // crash.
    CReportText heading;
    heading.Add("\nAt ");
    AddLocalTime(heading);
    heading.Add("\n");
    heading.Add(g_heading);
    WriteAll(log, heading.View());
    WriteAll(log, report);
    close(log);
}

void ShowInFreshCopy() {
    int ends[2];
    if (pipe(ends) != 0)
        return;
    WriteAll(ends[1], g_report.View()); // a pipe holds more than that
    // Closed before the fork, so that the copy doesn't inherit a writing end; otherwise
    // ReadCrashReport would never see the end of its input.
    close(ends[1]);
    // The old process returns here, as it does when fork fails, and EndWithReport ends it.
    if (fork() != 0)
        return;
    dup2(ends[0], STDIN_FILENO);
    execl(g_programPath.c_str(), g_programPath.c_str(), g_showSwitch.c_str(), nullptr);
    _exit(0);
}

[[noreturn]] void EndWithReport(const ucontext_t *context) {
    g_report.Add("\n");
    AddRegisters(context);
    g_report.Add("\n");
    AddStack();
    // The log comes first, so the entry is there even if no copy can be started.
    WriteLog(g_report.View());
    ShowInFreshCopy();
    _exit(0);
}

// A second failure, while the first is reported, ends it there.
void BeginReport() {
    static volatile std::sig_atomic_t hasBegun = 0;
    if (hasBegun)
        _exit(0);
    hasBegun = 1;
    // Without a slash rfind gives npos, and npos + 1 is 0, so the whole name is taken.
    g_report.Add(std::string_view(g_programPath).substr(g_programPath.rfind('/') + 1));
    g_report.Add(": ");
}

void OnSignal(int number, siginfo_t *info, void *context) {
    BeginReport();
    for (const CSignal &signal : kSignals)
        if (signal.number == number)
            g_report.Add(signal.name);
    g_report.Add(" at address ");
    g_report.AddAddress(reinterpret_cast<std::uintptr_t>(info->si_addr));
    EndWithReport(static_cast<const ucontext_t *>(context));
}

void OnTerminate() {
    BeginReport();
    g_report.Add("Unhandled exception ");
    try {
        // Thrown again so that the catch clauses can tell its type. Without a current exception a
        // bare throw would call terminate once more, and BeginReport would end the process with no
        // report written.
        if (std::current_exception())
            throw;
    } catch (const CException &exception) {
        g_report.Add(exception.GetRuntimeClass().name);
        g_report.Add(": ");
        g_report.Add(exception.GetErrorMessage().View());
    } catch (const std::exception &exception) {
        g_report.Add(typeid(exception).name());
        g_report.Add(": ");
        g_report.Add(exception.what());
    } catch (...) {
    }
    EndWithReport(nullptr);
}

} // namespace

void InstallCrashReport(const CCrashReportOptions &options) {
    g_programPath = PathToDisk(options.programPath);
    g_logPath = PathToDisk(options.logPath);
    g_showSwitch = options.showSwitch.View();
    g_heading = options.heading.View();
    const std::time_t now = std::time(nullptr);
    g_localOffset = std::localtime(&now)->tm_gmtoff;
    void *frame;
    backtrace(&frame, 1); // loads what it needs

    std::set_terminate(OnTerminate);
    const stack_t stack{g_stack, 0, kStackSize};
    // Counts for the calling thread alone.
    sigaltstack(&stack, nullptr);
    struct sigaction action {};
    action.sa_sigaction = OnSignal;
    // Without SA_ONSTACK the handler would start on the very stack that has overflowed, and fail
    // at once.
    action.sa_flags = SA_SIGINFO | SA_ONSTACK;
    for (const CSignal &signal : kSignals)
        sigaction(signal.number, &action, nullptr);
}

void AddToCrashLog(const CString &text) { WriteLog((text + "\n").View()); }
bool HasCrashLog() { return !g_logPath.empty(); }

CString ReadCrashReport() {
    std::string report;
    char part[4096];
    for (ssize_t count; (count = read(STDIN_FILENO, part, sizeof part)) > 0;)
        report.append(part, std::size_t(count));
    return CString(std::move(report));
}
