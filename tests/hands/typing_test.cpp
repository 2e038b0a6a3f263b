/*
 * Sends keys, typed text, clicks and waits to the program and compares what it then shows. Each
 * case holds a title, the deeds in their order and pairs of a label and the value expected there,
 * and TestDeeds runs them all.
 */
#include "tests/hands/hands.h"

#include <gtest/gtest.h>

TEST(Hands, Typing) {
    const std::string breeders = "alt+b Up Up Up Up Up Return";
    TestDeeds({
        {"in a litter, too, the owner follows the name",
         {"alt+d Up Up Up Return", "type bl", "Return Tab Tab", "type 1/5/2010", "Return alt+a",
          "type Rex of Windermoor"},
         {{"window", "New Dog"}, {"Mrs Margaret Ashworth", "off"}}},
        {"letters begin anew after two seconds",
         {breeders, "type osg", "wait 2", "type pen", "Return"},
         {{"Surname/organisation", "Penhale"}}},
        {"a comma ends the surname", {breeders, "type osgood, h", "Return"}, {{"Surname/organisation", "Osgood"}}},
        {"so it is in the list of a link",
         {"alt+d a", "click Click here to select", "type osgood, h", "wait 2", "type penhale, t", "Return"},
         {{"Mr Thomas Penhale", "off"}}},
        {"Find begins at the pattern of a parent's name",
         {"ctrl+f alt+f", "type fath", "alt+m", "type Old", "Return", "ctrl+f"},
         {{"focus", "Match pattern"}, {"selected", "Old"}}},
        {"the comma of the number pad is a decimal sign, the other one divides thousands",
         {"alt+d u", "ctrl+Tab ctrl+Tab ctrl+Tab", "click User Currency 1 button", "1 comma 0 0 0",
          "do key --delay 2000 KP_Separator", // which the layout has only for that long
          "5 asterisk 2 Return"},
         {{"User Currency 1", "\xA3"
                              "2,001.00"}}},
    });
}
