#pragma once

#include "tests/day/desktop.h"

#include <utility>

// What a person does, beginning in the list of the sample herd, and what she then sees. Her steps:
//
//     "alt+d a"             keys as xdotool names them, one after the other
//     "busy a b Tab"        keys pressed while the program has no time for them
//     "type Rex of Oak"     in one go, without a look at the screen
//     "click Date Of Birth" the middle of a control, by the text on it or before it; also "double", "right", "middle",
//                           "back" and "point" (which only goes there)
//     "click +9+4 Notes"    so many pixels from its upper left corner
//     "do keydown alt ..."  whatever xdotool can
//     "wait 2"              seconds, with her hands in her lap
//
// What is seen goes by the same names: the text of a box, "on" or "off" of a button; and "window" (the title), "focus"
// (the name of what has the keyboard), "selected" (the text) and "menu" (the line that is selected; none when closed).
struct CDeed {
    const char *rule;
    std::vector<std::string> steps;
    std::vector<std::pair<std::string, std::string>> seen;
};

// One start of the program serves all of them. Each group is a test of its own, so that they run side by side.
void TestDeeds(const std::vector<CDeed> &deeds);

class CHands : public CDesktop {
public:
    CHands(); // with the sample herd open
    void Do(const std::string &step);
    void GoBackToTheList();
    std::string See(const std::string &name);

private:
    struct CSight {
        std::string name, value;
        int left = 0, top = 0, width = 0, height = 0;
    };
    void Look();
    const CSight &Find(const std::string &name) const;
    void UseMouse(const CChildProcess::Words &buttons, std::string target);

    std::vector<CSight> m_sights;
};
