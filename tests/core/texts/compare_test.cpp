/*
 * Checks sorting, comparing, matching and searching of texts in which accented letters count as
 * their plain ones. The texts are single bytes in Windows-1252, written as escapes where they are
 * not ASCII. The flags decide about case, direction and how much of a text counts, and the array
 * functions build on the same order.
 */
#include "core/texts/compare.h"

#include "core/texts/texts.h"

#include <gtest/gtest.h>

namespace {

TEST(Compare, OrderOfLetters) {
    // The ligatures sort as letters of their own, after the other words in A, O and S: \xC6gir
    // follows Azor, \x8Cuf follows Ozzy and \xDFa follows sz. The last but one literal is split
    // because the a would otherwise be read as part of the hexadecimal escape.
    CStringArray names = {"zoe",
                          "\xC6gir",
                          "Azor",
                          "_x",
                          "9x",
                          "\x8Cuf",
                          "Ozzy",
                          "Ost",
                          "\x8A\xE1rka",
                          "sz",
                          "\xDF"
                          "a"};
    SortStringArray(names, false);
    EXPECT_EQ(JoinStringArray(names, ", "), "9x, _x, Azor, \xC6gir, Ost, Ozzy, \x8Cuf, \x8A\xE1rka, sz, \xDF"
                                            "a, zoe");
}

TEST(Compare, Flags) {
    // Accents are ignored even without kIgnoreCase. The brackets [ and { are 0x20 apart, like a
    // capital and its small letter, but must still differ. With a length flag only as many
    // characters count as that text has, so ab equals abc but abc is greater than ab. From the
    // end, za comes before ab because a comes before b.
    const struct {
        const char *first, *second;
        int flags, expected;
    } kCases[] = {
        {"Zo\xEB", "zoe", kIgnoreCase, 0},
        {"Zoe", "zoe", 0, -1},
        {"zoe", "Zof", 0, 1}, // letter by letter, case too
        {"\xD8rsted", "Orsted", 0, 0},
        {"Ch\xE2teau of Chateauneuf", "CHATEAU OF CH\xC2TEAUNEUF", kIgnoreCase, 0},
        {"Ch\xE2teau of Chateauneug", "CHATEAU OF CH\xC2TEAUNEUF", kIgnoreCase, 1},
        {"Chateau of Chateauneuf", "Chateau of ch\xE2teauneug", 0, -1},
        {"[[[[[[[[", "{{{{{{{{", kIgnoreCase, -1}, // as far apart as capitals
        {"ab", "a", 0, 1},
        {"", "a", 0, -1},
        {"", "a", kEmptyLast, 1},
        {"", "", kEmptyLast, 0},
        {"ab", "abc", kFirstLengthOnly, 0},
        {"abc", "ab", kFirstLengthOnly, 1},
        {"abc", "ab", kSecondLengthOnly, 0},
        {"za", "ab", kFromEnd, -1},
        {"xab", "ab", kFromEnd | kSecondLengthOnly, 0},
    };
    for (const auto &row : kCases)
        EXPECT_EQ(CompareTexts(row.first, row.second, row.flags), row.expected) << row.first << " " << row.second;
}

TEST(Compare, MatchAndFind) {
    // An empty pattern is not found anywhere in Zoe, yet it matches the start of an empty text.
    const struct {
        const char *text, *pattern;
        int mode;
        bool expected;
    } kCases[] = {
        {"Zo\xEB", "Zoe", kMatchWhole, true},
        {"Zo\xEB", "zoe", kMatchWhole, false},
        {"Zo\xEB of Hill", "zoe", kMatchStart | kMatchIgnoreCase, true},
        {"Zo\xEB of Hill", "Hill", kMatchEnd, true},
        {"Zo\xEB of Hill", "HIL", kMatchAnywhere | kMatchIgnoreCase, true},
        {"Zoe", "", kMatchAnywhere, false},
        {"", "", kMatchStart, true},
        {"Zo", "Zoe", kMatchStart, false},
    };
    for (const auto &row : kCases)
        EXPECT_EQ(MatchText(row.text, row.pattern, row.mode), row.expected) << row.text << " " << row.pattern;

    // Accents are ignored here but case is not: \xC9 matches E and not e.
    EXPECT_EQ(FoldFind("of \xC9lan", "Elan"), 3);
    EXPECT_EQ(FoldFind("of \xC9lan", "elan"), -1);
    EXPECT_EQ(FoldFind("x", ""), 0);

    CString text = "\xC6 \xE6 \x8C \x9C \xDF \xDE \x9F\xFF \xD7";
    // With false only letters that have a single plain counterpart change. With true the ligatures
    // become two letters, so the text grows and earlier positions no longer hold.
    FoldString(text, false);
    EXPECT_EQ(text, "\xC6 \xE6 \x8C \x9C \xDF \xDE Yy \xD7");
    FoldString(text, true);
    EXPECT_EQ(text, "AE ae OE oe ss \xDE Yy \xD7");
}

TEST(Compare, Arrays) {
    CStringArray names = {"rex", "Zoe", "Rex", "Zo\xEB", "zoe", "Ann"};
    EXPECT_EQ(FindInStringArray(names, "REX", false), 0);
    EXPECT_EQ(FindInStringArray(names, "REX", true), -1);

    SortStringArray(names, false);
    EXPECT_EQ(JoinStringArray(names, " "), "Ann rex Rex Zoe Zo\xEB zoe"); // equal ones keep their order
    // The array must already be sorted by the same rule. Of several equal entries the first is
    // returned.
    EXPECT_EQ(BinarySearchFirst(names, "ZOE", false), 3);
    // A miss returns minus the place of insertion, minus one: Sam belongs at 3, which gives -4,
    // and an empty array gives -1.
    EXPECT_EQ(BinarySearchFirst(names, "Sam", false), -4);
    EXPECT_EQ(BinarySearchFirst({}, "Sam", true), -1);
    // Only neighbours are compared, so the array has to be sorted first; the first of each group
    // stays.
    RemoveAdjacentDuplicates(names, false);
    EXPECT_EQ(JoinStringArray(names, " "), "Ann rex Zoe");

    names = {"ccc", "a", "bb", "b"};
    SortStringsByLength(names);
    EXPECT_EQ(JoinStringArray(names, " "), "a b bb ccc");
}

} // namespace
