/*
 * Checks what clicks do to the selection, the focus and a button.
 */
#include "tests/hands/hands.h"

#include <gtest/gtest.h>

// In the first deed +30+9 lands inside "two", so the double click selects that word and X replaces
// it alone, with both blanks kept.
TEST(Hands, Mouse) {
    TestDeeds({
        {"a double click selects a word",
         {"alt+d a", "type one two three", "double +30+9 Name", "type X"},
         {{"Name", "one X three"}}},
        {"what is selected is pasted by the middle button",
         {"alt+d a", "type Rex", "double +10+9 Name", "middle Tattoo", "type 1"},
         {{"Name", "Rex"}, {"Tattoo", "Rex1"}}},
        {"a click into another box takes the keyboard there while a list is open",
         {"alt+d a", "alt+b", "alt+Down", "click Tattoo", "type 12"},
         {{"Breed", ""}, {"Tattoo", "12"}}},
        {"\"Back\" presses nothing", {"alt+d a", "back Male"}, {{"Male", "off"}}},
    });
}
