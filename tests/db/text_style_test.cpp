/*
 * Checks how emphasis and text styles are read from text and written back, and how the built-in
 * styles are merged with those of the user. The emphasis table follows one input through its
 * stored, displayed and markup forms. The style tests then rely on the same emphasis words as the
 * third part of a font, size and emphasis text.
 */
#include "db/text/champion_style.h"
#include "db/text/text_style_list.h"
#include "persist/colours.h"

#include <gtest/gtest.h>

namespace {

CTextEmphasis Emphasis(std::string_view text) {
    CTextEmphasis emphasis;
    emphasis.SetText(text);
    return emphasis;
}

TEST(TextEmphasis, HasFourTextForms) {
    // The stored words come in a fixed order, whatever the order read: BOLD red bigger becomes
    // Bold Bigger Red. Unknown words are skipped, and a later default undoes an earlier red.
    // FixedWidth is stored but shows up in neither the displayed text nor the markup.
    const struct {
        const char *read, *stored, *shown, *markup;
    } cases[] = {
        {"", "Normal", "", ""},
        {"NORMAL", "Normal", "", ""},
        {"Bold Normal", "Bold", "Bold", "{b+}"},
        {"b i u s a bigger fixedwidth", "Bold Italic Underline SmallCaps AllCaps Bigger FixedWidth",
         "Bold, Italic, Underline, Small Caps, All Caps, 1 Pt Bigger", "{b+}{i+}{u+}{s+}{c+}{h+1}"},
        {"BOLD red bigger", "Bold Bigger Red", "Bold, 1 Pt Bigger, Red", "{b+}{h+1}{r#ff0000}"},
        {"#FF8000 what", "#ff8000", "Custom Colour", "{r#ff8000}"},
        {"red default", "Normal", "", ""},
    };
    for (const auto &[read, stored, shown, markup] : cases) {
        const CTextEmphasis emphasis = Emphasis(read);
        EXPECT_EQ(emphasis.GetText(), stored);
        EXPECT_EQ(emphasis.GetDisplayText(), shown);
        EXPECT_EQ(emphasis.GetMarkupPrefix(), markup);
    }
    // Each named colour must survive being written and read again beside a flag, so a new name
    // must not be mistaken for another word.
    for (const CNamedColour &named : GetNamedColours()) {
        const CTextEmphasis emphasis{CTextEmphasis::Italic, named.colour};
        EXPECT_EQ(Emphasis(emphasis.GetText()), emphasis) << named.name;
    }
}

TEST(TextStyle, ReadsItsText) {
    // A failed read is not undone as a whole: with a comma present the name is already taken, so
    // ",8" leaves an empty name but keeps size 10. Sizes are held between 4 and 100, as -9 and
    // 2147483647 show.
    const struct {
        const char *read;
        BOOL success;
        const char *text;
    } cases[] = {
        {"Arial,8", TRUE, "Arial,8,Normal"},           {"Arial , 10 ,Bold", TRUE, "Arial ,10,Bold"},
        {"Arial", FALSE, "Times New Roman,10,Italic"}, {",8", FALSE, ",10,Italic"},
        {"Arial,x,Bold", FALSE, "Arial,10,Italic"},    {"Arial,2147483647", TRUE, "Arial,100,Normal"},
        {"Arial,-9", TRUE, "Arial,4,Normal"},
    };
    for (const auto &[read, success, text] : cases) {
        CTextStyle style;
        // Preset so that the result tells whether the emphasis was touched: it stays Italic on
        // failure and becomes Normal when a good text names none.
        style.m_emphasis.flags = CTextEmphasis::Italic;
        EXPECT_EQ(style.SetText(read), success);
        EXPECT_EQ(style.GetText(), text);
    }
}

TEST(TextStyleList, BuiltInStylesJoinThoseOfTheUser) {
    CTextStyleList list;
    list.SetItem("Default", "Arial,12", CTextStyle::kItemId);
    list.SetItem("default", "Arial,13", CTextStyle::kItemId);
    list.AddDefaultItems(nullptr);
    list.AddDefaultItems(nullptr);
    // 124 protected names and the user's lower case default make 125. Names differ by case, and
    // the second AddDefaultItems adds nothing.
    EXPECT_EQ(list.m_texts.GetCount(), 125);
    // The user's own text wins over the built-in style of that name.
    EXPECT_EQ(*list.m_texts.Find("Default"), "Arial,12");
    EXPECT_EQ(*list.m_texts.Find("8G - GGGGGGG-P Details"), "Times New Roman,4");
    EXPECT_EQ(*list.m_texts.Find("7G - GG-P Label"), "Arial,7,Italic");
    const CStringArray names = list.GetProtectedNames();
    EXPECT_EQ(names.GetSize(), 124);
    EXPECT_EQ(names[names.GetUpperBound()], "Ancestor Entry - GGG-P");

    CTextStyle style;
    EXPECT_TRUE(style.LoadByName(list.m_texts, "Text Form"));
    EXPECT_EQ(style.GetDescription(), "Courier New, 10 pt");
    // A failed load resets the style instead of leaving the Courier New loaded just before.
    EXPECT_FALSE(style.LoadByName(list.m_texts, "text form"));
    EXPECT_EQ(style.GetText(), "Times New Roman,10,Normal");
}

} // namespace
