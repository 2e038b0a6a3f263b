/*
 * Gives control tests a main window that writes down what its children report. ControlTest creates
 * it before each test; commands and notifications arrive in OnCommand and OnNotify, which note
 * them before the base class acts, and a test reads and empties the notes with Take.
 */
#pragma once

#include "tests/driver/driver.h"

#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"

#include <gmock/gmock.h>

// A window that notes what its controls tell it, as lines of id and code.
class CNotedWnd : public CWnd {
public:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override {
        Note(LOWORD(wParam), std::int16_t(HIWORD(wParam)));
        return CWnd::OnCommand(wParam, lParam);
    }
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT *result) override {
        const auto &header = *reinterpret_cast<const NMHDR *>(lParam);
        Note(header.idFrom, header.code);
        // The handler is optional; once set, it supplies the result, and the notification counts
        // as handled whatever the base class returns.
        if (m_onNotify)
            *result = m_onNotify(reinterpret_cast<NMHDR *>(lParam));
        return CWnd::OnNotify(wParam, lParam, result) || m_onNotify;
    }
    std::vector<std::string> Take() { return std::exchange(m_notes, {}); }

    std::function<LRESULT(NMHDR *)> m_onNotify;

private:
    void Note(UINT id, int code) { m_notes.push_back(std::to_string(id) + " " + std::to_string(code)); }
    std::vector<std::string> m_notes;
};

class ControlTest : public testing::Test {
protected:
    static constexpr DWORD kShown = WS_VISIBLE | WS_TABSTOP;

    void SetUp() override {
        RegisterWindowClass("ControlTest", {.backgroundColour = COLOR_BTNFACE});
        // Tests that need screen coordinates add this (20, 20) to a place in the window.
        m_main.CreateEx(0, "ControlTest", "Main", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(20, 20, 420, 320), nullptr,
                        0);
        Settle();
    }

    CNotedWnd m_main;
};
