/*
 * Checks the text form of a display style and its choices, the older number forms, and the list
 * that arranges options into pages and groups. A style holds its options as numbered bits and its
 * choices as texts. The option list turns a position into such a number, and FindChoice uses it to
 * pick the stored choice.
 */
#include "persist/display_style.h"

#include "core/terms/terms.h"

#include <gtest/gtest.h>

namespace {

TEST(DisplayStyle, TextForm) {
    CStyleChoice choice;
    choice.number = 69;
    choice.name = "Born";
    choice.useCustomLabel = 1;
    CDisplayStyle style, read;
    style.SetOption(0);
    style.SetOption(69);
    style.m_choices.Add(choice.ToText());
    EXPECT_EQ(style.ToText(), "a7,2:1,2,2:1,32,2,a12000a1,26,a6,1,2,4,2,2:1,a69Bornswtfsw");
    EXPECT_TRUE(read.FromText(style.ToText()));
    EXPECT_EQ(read, style);
    CStyleChoice readChoice;
    EXPECT_TRUE(readChoice.FromText(read.m_choices[0]));
    EXPECT_EQ(readChoice, choice);

    EXPECT_TRUE(read.FromText("a7,1,3,3:1,3,2,a1 x000a0,NE")) << "what follows a hexadecimal number is ignored";
    EXPECT_EQ(read.m_words[0], 1U);
    EXPECT_EQ(read.m_alignment, 5);
    for (const char *text :
         {"a7,2:1,3:1,3,2,A1000a0,sw", "a6,5:1,3,a1000a0,", "a7,5:1,3,2,ax000a0,sw", "a7,5:1,3,2,a1000a0,xx", ""})
        EXPECT_FALSE(read.FromText(text)) << text;
    // Option numbers 256 and -1 are refused, as is an x for the last letter.
    for (const char *text : {"a6,1,3,0,2,2:1,a256swff", "a6,1,2,0,2,2:1,a-1swff", "a6,2:1,0,2,2:1,a1swfx"})
        EXPECT_FALSE(readChoice.FromText(text)) << text;
}

TEST(DisplayStyle, OlderForms) {
    CDisplayStyle style;
    EXPECT_TRUE(style.SetFromInt("4294967295"));
    EXPECT_EQ(style.m_words[0], 0xFFFFFFFFU);
    EXPECT_TRUE(style.SetFromPair("100000000"));
    // The text is hexadecimal: 100000000 has just bit 32 set.
    EXPECT_TRUE(style.IsOn(32));
    // Each text covers 64 options, so the 2 in second place turns on 64 + 1 = 65. The x fails the
    // call, yet the texts before it have taken effect, and the 1 in first place has switched 32
    // off.
    EXPECT_FALSE(style.SetFromPairs("1", "2", "x", "4"));
    EXPECT_TRUE(style.IsOn(65));
    EXPECT_FALSE(style.IsOn(32));
}

TEST(DisplayStyleOptions, PagesAndChoices) {
    // Terms are shared by the whole program, so this is undone below.
    SetTerm("Father", "Sire", true);
    CDisplayStyleOptions options;
    options.AddOption({.label = "Name", .pageTitle = "~Father~", .mask = {1}});
    // Each number of the mask covers 64 options: bit 5 of the second is 64 + 5 = 69, and the 2 in
    // fourth place below is 3 * 64 + 1 = 193.
    options.AddOption({.label = "~Father~", .mask = {0, 1 << 5}});
    options.AddOption({.label = "Sex", .pageTitle = "More", .mask = {0, 0, 0, 2}, .flags = kStartsPage | kRestricted});
    CUIntArray sizes;
    CStringArray titles;
    options.GetPages(sizes, titles);
    EXPECT_EQ(sizes, (CUIntArray{2, 1}));
    EXPECT_EQ(titles, (CStringArray{"Sire", "More"}));
    CString title;
    EXPECT_TRUE(options.IsPageStart(0, title)) << "without being asked to";
    EXPECT_FALSE(options.IsPageStart(1, title));
    EXPECT_TRUE(options.IsPageStart(2, title));
    EXPECT_EQ(title, "More");
    // The start of a page is not reported as the start of a group as well.
    EXPECT_FALSE(options.IsGroupStart(2, title));
    EXPECT_EQ(options.GetOptionNumber(1), 69);
    EXPECT_EQ(options.GetOptionNumber(2), 193);
    EXPECT_FALSE(options.IsOptionEnabled(2, FALSE));

    CDisplayStyle style;
    EXPECT_EQ(options.Describe(style), "");
    style.SetOption(0);
    style.SetOption(69);
    EXPECT_EQ(options.Describe(style), "Name, Sire");
    SetTerm("Father", "Father", true);

    CStyleChoice known, choice;
    known.number = 69;
    known.name = "Born";
    options.FindChoice(1, {"damaged", known.ToText()}, choice);
    EXPECT_EQ(choice, known);
    // No choice is stored for option 0. FindChoice then sets its number and clears the name, but
    // keeps the alignment that the caller had.
    choice.alignment = 3;
    options.FindChoice(0, {known.ToText()}, choice);
    EXPECT_EQ(choice.number, 0);
    EXPECT_EQ(choice.name, "");
    EXPECT_EQ(choice.alignment, 3);
}

TEST(DisplayStyleOptions, AGroupStartsWithinAPage) {
    CDisplayStyleOptions options;
    options.AddOption({.label = "Name", .mask = {1}});
    CDisplayOption born{.label = "Born", .mask = {2}, .flags = kStartsGroup};
    born.groupTitle = "Dates";
    options.AddOption(born);
    CString title;
    EXPECT_FALSE(options.IsPageStart(1, title));
    EXPECT_TRUE(options.IsGroupStart(1, title));
    EXPECT_EQ(title, "Dates");
}

} // namespace
