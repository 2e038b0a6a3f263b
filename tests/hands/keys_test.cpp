/*
 * Checks what keys do in the running program: letters with and without Alt, accents, Enter and Del
 * in an open list, Tab, and undo with redo.
 */
#include "tests/hands/hands.h"

#include <gtest/gtest.h>

// Accented text is compared as single bytes: dead_acute and e give \xE9, dead_diaeresis and o give
// \xF6. In that deed the keys arrive while the program is busy, so their order must survive as
// well; the two Tabs then carry the 1 on to the date.
TEST(Hands, Keys) {
    TestDeeds({
        {"a letter of several things only moves the focus",
         {"alt+d a", "alt+n"},
         {{"focus", "Neuter"}, {"Neuter", "off"}}},
        {"without Alt, letters on a button do nothing",
         {"alt+d a", "type Rex", "Tab Tab Tab", "type n"},
         {{"Name", "Rex"}, {"Neuter", "off"}, {"window", "New Dog"}}},
        {"accented letters wait their turn",
         {"alt+d a", "busy c a f dead_acute e s t dead_diaeresis o s Tab Tab 1"},
         {{"Name", "caf\xE9st\xF6s"}, {"Date of birth", "1"}}},
        {"an open list keeps Enter and Del to itself",
         {"alt+v", "alt+Down", "Down Delete Return"},
         {{"window", "Stirpex for Dogs - herd.sdg"}}},
        {"Enter presses a button of a page, too",
         {"ctrl+e", "alt+m", "Tab Tab Tab Tab Tab Tab Return"},
         {{"window", "Rarely Changed Options"}}},
        {"Tab goes from the folders to the pictures",
         {"ctrl+e", "click Use picture", "Tab Tab space", "Tab"},
         {{"window", "Select Default Logo Picture"}, {"focus", "ThumbnailGrid"}}},
        {"Alt alone goes to the menu bar", {"alt"}, {{"menu", "Database"}}},
        {"Alt that moved a window opens no menu",
         {"do mousemove 600 9 click --repeat 2 1", // no longer maximised
          "do keydown alt mousemove 300 300 mousedown 1 mousemove 340 340 sleep 0.2 mouseup 1 keyup alt"},
         {{"menu", ""}}},
        {"what was taken back can be had again", {"F10", "type Pip", "ctrl+z", "ctrl+y"}, {{"Find", "Pip"}}},
    });
}
