/*
 * Drives a program on a private X server: keys and clicks go out through xdotool, and waits poll
 * until their condition holds. The constructor brings up server and window manager, then Start the
 * program. WaitForWindow has to come before Click and Leave, which use the window it stored in
 * m_window. An action returns when server, manager and program sleep, so the next one meets a
 * settled screen. The server is declared before its clients and therefore destroyed after them.
 */
#include "tests/day/desktop.h"

#include <X11/Xlib.h>
#include <X11/Xutil.h>
#include <png.h>

#include <chrono>
#include <csignal>
#include <fcntl.h>
#include <iterator>
#include <sstream>
#include <stdexcept>
#include <thread>
#include <unistd.h>

namespace fs = std::filesystem;
using namespace std::chrono_literals;
using Words = CChildProcess::Words;

namespace {

constexpr auto kPatience = 120s;
constexpr int kWidth = 1280, kHeight = 900;

std::string GetFirstLine(const std::string &text) { return text.substr(0, text.find('\n')); }

} // namespace

CDesktop::CDesktop(const fs::path &folder) : m_folder(folder) {
    fs::create_directories(Home());

    // The server picks a free display and writes its number once it listens. A key that a busy machine releases late
    // must not repeat.
    const fs::path numberFile = m_folder / "display";
    // Opened without O_CLOEXEC, because Xvfb inherits this very descriptor and is told its number.
    const int number = open(numberFile.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
    m_server.emplace(Words{"Xvfb", "-displayfd", std::to_string(number), "-screen", "0",
                           std::to_string(kWidth) + "x" + std::to_string(kHeight) + "x24", "-nolisten", "tcp",
                           "-noreset", "-ardelay", "60000"},
                     Words{}, m_folder, m_folder / "server.txt");
    close(number);
    WaitUntil("the X server", [&] {
        if (m_server->GetExitCode())
            throw std::runtime_error("Xvfb did not start: " + ReadFile(m_folder / "server.txt"));
        // The line end comes last: without this test, display 12 could be read as 1.
        return ReadFile(numberFile).ends_with('\n');
    });
    m_display = ":" + GetFirstLine(ReadFile(numberFile));

    // Openbox runs the startup command in m_folder, so the file "managed" shows that it is up.
    m_windowManager.emplace(Words{"openbox", "--sm-disable", "--startup", "touch managed"},
                            Words{"DISPLAY=" + m_display, "HOME=" + m_folder.string()}, m_folder,
                            m_folder / "manager.txt");
    WaitForFile(m_folder / "managed");
}

// Inherited variables would lead to the developer's own settings and printers, or off the screen.
void CDesktop::Start(const fs::path &program, const Words &arguments) {
    Words command{program};
    command.insert(command.end(), arguments.begin(), arguments.end());
    // Emplacing destroys an earlier program first, which ends it if it still runs.
    m_program.emplace(command,
                      Words{"HOME=" + Home().string(), "DISPLAY=" + m_display, "LANG=C.UTF-8",
                            "CUPS_SERVER=" + (m_folder / "no-server").string()},
                      Home(), m_folder / "program.txt");
}

int CDesktop::WaitForExit() {
    WaitUntil("the program's end", [&] { return m_program->GetExitCode().has_value(); });
    return m_program->Wait();
}

std::string CDesktop::GetProgramOutput() const { return ReadFile(m_folder / "program.txt"); }

// --- Waiting

void CDesktop::WaitUntil(const std::string &what, const std::function<bool()> &holds) {
    const auto end = std::chrono::steady_clock::now() + kPatience;
    for (;; std::this_thread::sleep_for(20ms)) {
        // Looked at before the condition, so that what the program did just before its end still
        // counts. In the other order, a file written between the two looks would be reported as
        // missing.
        const bool hasEnded = m_program && m_program->GetExitCode();
        if (holds())
            return;
        if (hasEnded)
            throw std::runtime_error("the program ended before " + what + " came");
        if (std::chrono::steady_clock::now() > end)
            throw std::runtime_error("waited in vain for " + what + "; the focus is in \"" +
                                     GetTitle(GetFocusWindow()) + "\"");
    }
}

// The three wake each other, and are looked at in turn: so more than once.
bool CDesktop::IsAtRest() const {
    for (int round = 0; round < 3; ++round)
        if (!m_server->IsAsleep() || !m_windowManager->IsAsleep() || !m_program->IsAsleep())
            return false;
    return true;
}

std::string CDesktop::GetFocusWindow() { return GetFirstLine(RunTool({"xdotool", "getwindowfocus", "-f"})); }

std::string CDesktop::GetTitle(const std::string &window) {
    return GetFirstLine(RunTool({"xdotool", "getwindowname", window}));
}

void CDesktop::WaitForWindow(const std::string &title) {
    WaitUntil("the window \"" + title + "\"", [&] {
        m_window = GetFocusWindow();
        // The title alone is not enough: a window can have the focus while it is still being
        // filled. The focus can also move during the look for rest, so it is asked for again.
        return GetTitle(m_window) == title && IsAtRest() && GetFocusWindow() == m_window;
    });
}

void CDesktop::WaitForFile(const fs::path &file) {
    WaitUntil("the file " + file.string(), [&] { return fs::exists(file); });
}

// --- Keyboard and mouse

void CDesktop::Act(Words command) {
    command.insert(command.begin(), "xdotool");
    RunTool(command);
    // A key may end the program, as an exit command does; that counts as rest, not as a failure.
    WaitUntil("the program's rest", [&] { return m_program->GetExitCode() || IsAtRest(); });
}

void CDesktop::Press(const std::string &keys) {
    std::istringstream names(keys);
    for (std::string key; names >> key;)
        Act({"key", key});
}

void CDesktop::PressWhileBusy(const std::string &keys) {
    Words command{"xdotool", "key", "--delay", "100"};
    std::istringstream names(keys);
    command.insert(command.end(), std::istream_iterator<std::string>(names), {});
    // While the program is stopped, the keys queue up for it, and after SIGCONT it finds them
    // together. The short sleep lets it begin before its rest is judged.
    m_program->Send(SIGSTOP);
    RunTool(command);
    m_program->Send(SIGCONT);
    Act({"sleep", "0.1"});
}

// The two dashes end the options, so a text such as -5 is typed and not taken for one.
void CDesktop::Type(const std::string &text) { Act({"type", "--", text}); }

void CDesktop::Click(int x, int y) {
    Act({"mousemove", "--window", m_window, std::to_string(x), std::to_string(y), "click", "1"});
}

void CDesktop::Leave(const std::string &keys) {
    Press(keys);
    // Compares window ids, so a following window with the same title counts as another one.
    WaitUntil("the window's closing", [&] { return GetFocusWindow() != m_window; });
}

// --- Looking

std::string CDesktop::RunTool(const Words &command) {
    const fs::path output = m_folder / "tool.txt";
    // The calls share this file, and a new one empties it, so the text is read before returning.
    CChildProcess tool(command, {"DISPLAY=" + m_display, "LANG=C.UTF-8"}, m_folder, output);
    return tool.Wait() == 0 ? ReadFile(output) : "";
}

bool CDesktop::SaveScreen(const fs::path &png) const {
    Display *display = XOpenDisplay(m_display.c_str());
    if (!display)
        return false;
    XImage *screen = XGetImage(display, DefaultRootWindow(display), 0, 0, kWidth, kHeight, AllPlanes, ZPixmap);
    // A 24-bit screen leaves the fourth byte 0, which the picture would show as transparent:
    // 0x00336699 becomes 0xFF336699.
    XAddPixel(screen, 0xFF000000); // opaque
    png_image picture{};
    picture.version = PNG_IMAGE_VERSION;
    picture.width = kWidth;
    picture.height = kHeight;
    picture.format = PNG_FORMAT_BGRA;
    const bool isSaved = png_image_write_to_file(&picture, png.c_str(), 0, screen->data, 0, nullptr);
    XDestroyImage(screen);
    XCloseDisplay(display);
    return isSaved;
}
