/*
 * Checks the names and text forms of colours, the stored form of the custom colours and the
 * lightening of a colour.
 */
#include "persist/colours.h"

#include "core/terms/terms.h"

#include <gtest/gtest.h>

namespace {

TEST(Colours, Names) {
    EXPECT_EQ(GetNamedColours().size(), 44u);
    EXPECT_EQ(GetColourName(RGB(0x80, 0, 0x80)), "Dark magenta") << "the first of two names";
    EXPECT_EQ(GetColourName(0x123456), "Custom Colour");
    EXPECT_EQ(GetColourText(RGB(0x12, 0x34, 0x56)), "#123456");
    EXPECT_EQ(GetColourText(kAutomaticColour), "Default");
    for (const CNamedColour &named : GetNamedColours()) {
        // Set anew for each name, so that a colour left by the previous one cannot pass for a
        // result.
        COLORREF colour = 0x010203;
        EXPECT_TRUE(ParseColourText(ExpandTerms(named.name), colour));
        EXPECT_EQ(colour, named.colour) << named.name;
    }
    COLORREF colour;
    EXPECT_TRUE(ParseColourText("PALE GREEN", colour));
    EXPECT_EQ(colour, RGB(0x98, 0xFB, 0x98));
    EXPECT_TRUE(ParseColourText("#123456", colour));
    EXPECT_EQ(colour, RGB(0x12, 0x34, 0x56));
    EXPECT_FALSE(ParseColourText("", colour) || ParseColourText("Greenish", colour));
}

TEST(Colours, CustomColours) {
    // The custom colours are global, so the test resets them before and after.
    ResetCustomColours();
    const CString white = "r17,2,1,16:7,a#ffffff";
    EXPECT_EQ(CustomColoursToText(), white);
    g_customColours[3] = RGB(1, 2, 3);
    const CString text = CustomColoursToText();
    for (const char *damaged : {"", "r16,2,1,15:7,a#ffffff", "r17,2,1,16:7,b#ffffff", "r17,2,1,16:7,a+ffffff"}) {
        // Slot 3 is made black first, which shows that a refused text resets the colours to white
        // instead of leaving them alone.
        g_customColours[3] = 0;
        EXPECT_FALSE(CustomColoursFromText(damaged)) << damaged;
        EXPECT_EQ(CustomColoursToText(), white);
    }
    EXPECT_TRUE(CustomColoursFromText(text));
    EXPECT_EQ(g_customColours[3], RGB(1, 2, 3));
    ResetCustomColours();
}

TEST(Colours, Lighten) {
    // Each channel grows by half and stops at 0xFF: 0x68 is 104, which becomes 156 or 0x9C.
    EXPECT_EQ(LightenColour(RGB(0xFF, 0x68, 0x20), 50), RGB(0xFF, 0x9C, 0x30));
    EXPECT_EQ(LightenColourHalf(RGB(0xC0, 0xC0, 0xC0)), RGB(0xFF, 0xFF, 0xFF));
}

} // namespace
