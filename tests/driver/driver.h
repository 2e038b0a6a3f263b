#pragma once

// Uses the program's windows as a person does, without a display. Each function returns when what it did has been
// handled and painted. The application object is there before the first test.
//
//     CSteps steps{
//         [&] { Type("Rex\t"); },
//         [&] { Click(dialog, IDOK); },
//     };
//     EXPECT_EQ(dialog.DoModal(), IDOK);

#include "platform/data/base/scopes.h"
#include "platform/window/core/wnd.h"

#include <functional>
#include <initializer_list>
#include <string>
#include <utility>
#include <vector>

void Settle(); // handles all that waits

// By control id, at its middle; or at a client point. With keys held, such as VK_CONTROL.
void Click(const CWnd &parent, int id, std::initializer_list<int> held = {});
void Click(const CWnd &window, POINT at, std::initializer_list<int> held = {});
void RightClick(const CWnd &window, POINT at);
void DoubleClick(const CWnd &parent, int id);
void DoubleClick(const CWnd &window, POINT at);
void MoveMouse(const CWnd &window, POINT at);
void Drag(const CWnd &window, POINT from, POINT to);
void PressMouse(const CWnd &window, POINT at); // and hold it
void ReleaseMouse(const CWnd &window, POINT at);
void TurnWheel(const CWnd &window, POINT at, int turn); // 120 a notch, above 0 away from the user

// Goes to whoever has the focus. "\t" is the tab key, "\n" Enter, "\b" backspace.
void Type(const CString &text);
void Compose(const CString &text);           // with an accent key or an input method
void Press(std::initializer_list<int> keys); // VK_..., held together: {VK_MENU, 'N'}
inline void Press(int key) { Press({key}); }

// What a modal dialog waits for: each step runs when the program has nothing else to do. The test fails when a step did
// not run, or when the program still waits after the last one; its dialogs are then cancelled.
class CSteps {
public:
    using Step = std::function<void()>;
    CSteps(std::initializer_list<Step> steps);
    ~CSteps();
    CSteps(const CSteps &) = delete;
    CSteps &operator=(const CSteps &) = delete;

private:
    bool RunNext();

    std::vector<Step> m_steps;
    std::size_t m_next = 0;
    const CValueScope<std::function<bool()>> m_waiting;
    std::shared_ptr<void> m_foreignTimer; // for Qt's own dialogs
};

// What runs in place of sleeping when the program has nothing to do. A test replaces it by a CValueScope.
std::function<bool()> &WhileWaiting();
int TakeExitCode(); // of the request to quit, which is gone then

// A clock that only moves when told to; timers follow it.
class CTestClock {
public:
    CTestClock();
    ~CTestClock();
    void Advance(int milliseconds); // handling each tick on the way

private:
    std::function<std::int64_t()> m_saved;
    std::int64_t m_now;
};

// The messages that windows get, in their order, as lines like "edit WM_KILLFOCUS list".
class CMessageLog {
public:
    explicit CMessageLog(std::initializer_list<UINT> messages);
    ~CMessageLog();
    void Watch(const CWnd &window, const std::string &name);
    void Add(const std::string &line) { m_lines.push_back(line); }
    void Note(const std::string &name, UINT message, WPARAM wParam, LPARAM lParam);
    std::vector<std::string> Take() { return std::exchange(m_lines, {}); }

private:
    class CWatcher;
    std::string GetName(HWND window) const;

    std::vector<UINT> m_messages;
    std::vector<std::string> m_lines;
    std::vector<std::unique_ptr<CWatcher>> m_watchers;
};

// Pictures. Saved ones lie in the folder "pictures" of the build, to be looked at.
COLORREF GetPixel(const CWnd &window, POINT at);  // of the whole window, border included
std::vector<DWORD> GetPixels(const CWnd &window); // to compare
void SavePicture(const CWnd &window, const char *name);
