#pragma once

#include "tests/day/child_process.h"

#include <functional>

// An X server with a window manager, an empty home folder, and a person at the keyboard. Like a person, she lets the
// program come to rest after everything she does, and looks which window is in front. What she waits for in vain is
// thrown as std::runtime_error.
class CDesktop {
public:
    explicit CDesktop(const std::filesystem::path &folder);

    std::filesystem::path Home() const { return m_folder / "home"; }
    void Start(const std::filesystem::path &program, const CChildProcess::Words &arguments = {});
    int WaitForExit();
    std::string GetProgramOutput() const;

    void WaitForWindow(const std::string &title); // the one that has the focus, by its whole title
    void WaitForFile(const std::filesystem::path &file);

    void Press(const std::string &keys);          // as xdotool names them, one after the other: "alt+f Tab space"
    void PressWhileBusy(const std::string &keys); // the program finds them all at once
    void Type(const std::string &text);
    void Click(int x, int y);            // within the window last waited for
    void Leave(const std::string &keys); // presses them, and that window gives up the focus

    std::string RunTool(const CChildProcess::Words &command); // what it prints; nothing if it fails
    bool SaveScreen(const std::filesystem::path &png) const;

protected:
    void Act(CChildProcess::Words command); // of xdotool

private:
    void WaitUntil(const std::string &what, const std::function<bool()> &holds);
    bool IsAtRest() const;
    std::string GetFocusWindow();
    std::string GetTitle(const std::string &window);

    std::filesystem::path m_folder;
    std::string m_display, m_window;
    std::optional<CChildProcess> m_server, m_windowManager, m_program;
};
