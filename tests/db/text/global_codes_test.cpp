/*
 * Checks what global field codes such as the date and the logo resolve to, with the clock, the
 * printing date and the logo settings put in place by each test. Two smaller tests follow the same
 * values further: markup is stripped to plain text, and a stored colour name is read in either
 * spelling.
 */
#include "db/text/global_codes.h"

#include "core/program/preferences.h"
#include "db/text/plain_text.h"
#include "db/text/template_functions.h"
#include "db/text/text_emphasis.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"

#include <gtest/gtest.h>

TEST(GlobalCodes, TellTheDateAndTheTime) {
    const CValueScope system(System());
    System().now = [] { return FromLocalTime({2026, 3, 9, 9, 5}); };
    EXPECT_STREQ(ResolveGlobalFieldCode("DATE", {}, 0), "09/03/2026");
    EXPECT_STREQ(ResolveGlobalFieldCode("Time", {}, 0), "09:05");
    // With no printing date set and a last argument of 1, stars stand in for the date.
    EXPECT_STREQ(ResolveGlobalFieldCode("PrintDate", {}, 1), "***");
    EXPECT_STREQ(ResolveGlobalFieldCode("Weather", {}, 0), "");

    const CValueScope printing(CurrentPrintingDate, CDate(2025, 12, 24));
    EXPECT_STREQ(ResolveGlobalFieldCode("PrintDate", {"FMT=yyyy"}, 0), "2025");
    EXPECT_STREQ(ResolveGlobalFieldCode("PrintDate", {"fmt=yyyy"}, 1), "24/12/2025");
}

TEST(GlobalCodes, TheLogoIsAPictureOrAText) {
    const CValueScope path(g_strDefaultLogoPath, CString("crest.jpg"));
    // A path alone changes nothing: the text is used until the flag below is set as well.
    EXPECT_EQ(ResolveGlobalFieldCode("Logo", {}, 0), g_strDefaultLogoText);
    const CValueScope isPicture(g_bDefaultLogoIsPath, TRUE);
    EXPECT_STREQ(ResolveGlobalFieldCode("Logo", {}, 0), "{pcrest.jpg}");
}

TEST(PlainText, LosesItsTags) {
    // Tags vanish, an underscore becomes a space, \2 a comma and \1 an underscore. A lone closing
    // brace stays, but a tag left open at the end is dropped.
    EXPECT_STREQ(StripMarkup("{b+}Mr_Smith{b-}\2 a\1b}{b+"), "Mr Smith, a_b}");
    CString typed = "{b+}O'Neill {Smith} {";
    // Once protected, braces count as typed letters, even the unclosed one at the end.
    ProtectValue(typed);
    EXPECT_STREQ(StripMarkup(typed), "O'Neill {Smith} {");
}

TEST(TextEmphasis, KeepsAColourThatWasStoredInTheOtherSpelling) {
    for (const char *text : {"Bold Dark grey", "Bold Dark gray"}) {
        CTextEmphasis emphasis;
        emphasis.SetText(text);
        EXPECT_EQ(emphasis, (CTextEmphasis{CTextEmphasis::Bold, RGB(0x28, 0x28, 0x28)})) << text;
    }
}
