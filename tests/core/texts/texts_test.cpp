/*
 * Checks the general text helpers: trimming, splitting, wrapping, joining, replacing, changing
 * case, taking names of persons apart, and formatting sizes, times and XML. Several of them change
 * the text they are given or fill arrays and strings of the caller, so the tests reuse variables
 * to see that old contents are gone. Texts are single bytes in Windows-1252. Lists are joined with
 * a bar, which makes empty items visible.
 */
#include "core/texts/texts.h"

#include "core/texts/xml_text.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"

#include <gtest/gtest.h>

namespace {

CString Joined(const CStringArray &items) { return JoinStringArray(items, "|"); }

TEST(Texts, Trim) {
    CString text = " \t\v\f\r\nof \xA0\n";
    // The result is the new length. The hard blank also protects the ordinary blank in front of
    // it, which leaves four characters.
    EXPECT_EQ(TrimString(text), 4); // the hard blank is no white space
    EXPECT_EQ(text, "of \xA0");

    text = "\n\n a \n";
    // Only line ends go, so the blanks around the a still count.
    EXPECT_EQ(TrimNewlines(text), 3);
    text = "\n\n";
    EXPECT_EQ(TrimNewlines(text), 0);

    // One line end is removed, not all: a second \n stays. A \r goes only together with its \n.
    const char *kCases[][2] = {{"a\r\n", "a"}, {"a\n\n", "a\n"}, {"a\r", "a\r"}, {"\n", ""}, {"", ""}};
    for (const auto &[line, expected] : kCases) {
        text = line;
        StripNewline(text);
        EXPECT_EQ(text, expected);
    }
}

TEST(Texts, SplitAtSeparators) {
    // Separators between the opening and closing character do not split, and a closing one without
    // an opening is ordinary text. If both are the same character, it switches the protection on
    // and off. A maximum of 2 leaves the whole rest in the second item; 0 and -1 set no limit.
    const struct {
        const char *text, *separators;
        int flags, maximum;
        char open, close;
        const char *expected;
    } kCases[] = {
        {"Smith, Jones (Kennels, Ltd) ,,", ",", kTrimItems, -1, '(', ')', "Smith|Jones (Kennels, Ltd)"},
        {"Smith, Jones (Kennels, Ltd) ,,", ",", kTrimItems | kKeepEmptyItems, -1, '(', ')',
         "Smith|Jones (Kennels, Ltd)||"},
        {" a  b ", " ", kTrimItems | kKeepEmptyItems, -1, 0, 0, "|a||b|"},
        {"a,b;c", ",;", 0, 0, 0, 0, "a|b|c"},
        {"a,b,c,d", ",", 0, 2, 0, 0, "a|b,c,d"},
        {"a),b", ",", 0, -1, '(', ')', "a)|b"},
        {"a'b,c'd,e", ",", 0, -1, '\'', '\'', "a'b,c'd|e"},
        {"  ", ",", kTrimItems | kKeepEmptyItems, -1, 0, 0, ""},
    };
    for (const auto &row : kCases) {
        CStringArray items;
        const int count = SplitText(row.text, items, row.separators, row.flags, row.maximum, row.open, row.close);
        EXPECT_EQ(Joined(items), row.expected) << row.text;
        EXPECT_EQ(count, items.GetSize());
    }
}

TEST(Texts, SplitAndWrapLines) {
    // Length 0 splits only at line ends, where \r\n counts as one, and an end at the very end of
    // the text adds an empty line. A word longer than the limit is not broken but gets a line of
    // its own, with any blanks at the start of the text kept before it.
    const struct {
        const char *text;
        int length;
        const char *expected;
    } kCases[] = {
        {"a\r\nb\rc\n\nd\n", 0, "a|b|c||d|"},
        {"", 10, ""},
        {"the quick brown fox", 9, "the quick|brown fox"},
        {"the quick brown fox", 10, "the quick|brown fox"},
        {"of Llanfairpwllgwyngyll Hill", 5, "of|Llanfairpwllgwyngyll|Hill"},
        {"  Llanfairpwllgwyngyll Hill", 5, "  Llanfairpwllgwyngyll|Hill"},
        {"ab\ncd ef", 2, "ab|cd|ef"},
    };
    for (const auto &row : kCases) {
        // The old entry must disappear, since the result replaces the contents of the array.
        CStringArray lines = {"old"};
        WrapTextLines(row.text, lines, row.length);
        EXPECT_EQ(Joined(lines), row.expected) << row.text;
    }
}

TEST(Texts, CommaLists) {
    const char kList[] = "Red Setter,Red,Blue";
    EXPECT_EQ(GetCommaListItem(kList, 2), "Blue");
    EXPECT_EQ(GetCommaListItem(kList, 3), "");
    // A whole item wins over an earlier one that merely begins the same way, so Red is found and
    // not Red Setter. Only if there is none does true accept the first item that begins with the
    // text.
    EXPECT_EQ(FindCommaListItem(kList, "RED", true), 1);
    EXPECT_EQ(FindCommaListItem(kList, "re", true), 0);
    EXPECT_EQ(FindCommaListItem(kList, "re", false), -1);
    EXPECT_EQ(FindCommaListItem(kList, "Blues", true), -1);
}

TEST(Texts, JoinAndReplace) {
    CString text;
    // An empty part adds neither text nor separator, whether it comes first or later.
    AppendWithComma(text, "");
    AppendWithComma(text, "a");
    AppendWithComma(text, "");
    AppendWithSpace(text, "b");
    EXPECT_EQ(text, "a b");
    EXPECT_EQ(JoinWithSpaces("", "John", "Smith"), "John Smith");
    // Starts at item 1 and takes two; the empty item still gets its separator.
    EXPECT_EQ(JoinStringArray({"a", "", "b", "c"}, ",", 1, 2), ",b");
    EXPECT_EQ(JoinStringArray({"a", "b"}, ",", 1, 0), "");

    // Inserted text is not searched again: the first two letters become a and the third is left
    // over, giving aa. Otherwise the result would shrink to a, and doubling the & further down
    // would never end.
    EXPECT_EQ(ReplaceAll("aaa", "aa", "a"), "aa");
    EXPECT_EQ(ReplaceAll("abc", "", "x"), "abc");
    EXPECT_EQ(ReplaceChar("a&b&", '&', "&&"), "a&&b&&");
    // An existing \r\n must not become \r\r\n.
    EXPECT_EQ(ToCrLf("a\nb\r\nc\n"), "a\r\nb\r\nc\r\n");
    EXPECT_EQ(ToLf("a\r\nb\rc"), "a\nb\rc");
    EXPECT_EQ(FindFirstNotOf("aab", "a"), 2);
    EXPECT_EQ(FindFirstNotOf("aa", "a"), -1);
}

TEST(Texts, Capitals) {
    // An apostrophe starts a new word only if no letter stands before it: 'n' becomes 'N', but
    // o'neill and hill's keep the small letter behind it. A letter after a digit stays small as
    // well.
    const char *kNames[][2] = {
        {"o'neill-smith of THE hill's", "O'neill-Smith Of The Hill's"},
        {"rock 'n' roll", "Rock 'N' Roll"},
        {"'tis \xC9lan", "'Tis \xC9lan"},
        {"2nd", "2nd"},
    };
    for (const auto &[name, expected] : kNames)
        EXPECT_EQ(CapitaliseName(name), expected);

    const char *kModes[] = {"\xC9t\xE9 2 Is", "\xC9T\xC9 2 IS", "\xE9t\xE9 2 is",
                            "\xC9t\xE9 2 is", "\xC9t\xE9 2 Is", "\xE9T\xC9 2 iS"};
    // The mode is the index of the expected text, so the array has to follow the order of the
    // constants. Entry 0 is the input too.
    for (int mode = kCaseUnchanged; mode <= kCaseToggle; ++mode)
        EXPECT_EQ(ConvertTextCase(kModes[0], mode), kModes[mode]) << mode;
    // Only the very first character is considered, so a leading blank keeps the sentence small.
    EXPECT_EQ(ConvertTextCase(" is", kCaseSentence), " is");
    EXPECT_EQ(ConvertTextCase("is", 6), "");
    // The accented letter is dropped rather than changed to E.
    EXPECT_EQ(NormaliseLetters("St. \xC9lan-12b"), "STLAN12B");
}

TEST(Texts, PersonNames) {
    // Titles are taken from the front, several in a row if need be, and the last word becomes the
    // surname even if it could be a title, as in Mr Lord. A title has to be a whole word, so Lordy
    // is a forename, and an M. before a name counts as an initial.
    const struct {
        const char *name, *title, *forenames, *surname;
    } kCases[] = {
        {"Mr & Mrs John Smith", "Mr & Mrs", "John", "Smith"},
        {"Mr  John  Paul Smith ", "Mr", "John Paul", "Smith"},
        {"prof. Smith", "prof.", "", "Smith"},
        {"Mr. & Mrs. Smith", "Mr. & Mrs.", "", "Smith"},
        {"Frau Prof. Dr. Eva Lee", "Frau Prof. Dr.", "Eva", "Lee"},
        {"Dr. med. vet. Lee", "Dr. med. vet.", "", "Lee"},
        {"Lordy Smith", "", "Lordy", "Smith"},
        {"M. Teresa Rossi", "", "M. Teresa", "Rossi"},
        {"M.me Roux", "M.me", "", "Roux"},
        {"M.W. Lee", "", "M.W.", "Lee"},
        {"Mw. Lee", "Mw.", "", "Lee"},
        {"Lord", "", "", "Lord"},
        {"Mr Lord", "Mr", "", "Lord"},
        {"De Heer", "", "De", "Heer"},
        {"De heer Jan Lee", "De heer", "Jan", "Lee"},
    };
    CString surname, title, forenames;
    for (const auto &row : kCases) {
        EXPECT_TRUE(SplitPersonName(row.name, surname, title, forenames));
        EXPECT_EQ(title, row.title) << row.name;
        EXPECT_EQ(forenames, row.forenames) << row.name;
        EXPECT_EQ(surname, row.surname) << row.name;
    }
    // With nothing but a title there is no person: the whole text goes into title, and the surname
    // left from the call before must be cleared.
    for (const char *nobody : {"", "Mr", "dr.", "Mr and Mrs"}) {
        EXPECT_FALSE(SplitPersonName(nobody, surname, title, forenames));
        EXPECT_EQ(title, nobody);
        EXPECT_EQ(surname, "");
    }
}

TEST(Texts, PersonNamesWithTheSurnameFirst) {
    CString surname, title, forenames;
    EXPECT_TRUE(SplitSurnameFirst("von der Heide, Dr. Anne Marie", surname, title, forenames));
    EXPECT_EQ(surname + "/" + title + "/" + forenames, "von der Heide/Dr./Anne Marie");
    EXPECT_TRUE(SplitSurnameFirst("DE VRIES, PIET", surname, title, forenames));
    EXPECT_EQ(surname + "/" + forenames, "DE VRIES/PIET");
    // Refused are texts without a comma, with a second one or with nothing on one side of it, and
    // those where the part before it looks like a firm or a full name.
    for (const char *other : {"Eva Lee", "Lee,", ", Eva", "Lee & Sons, Ayr", "Eva Lee, Ayr", "Lee, Ayr, Scotland"})
        EXPECT_FALSE(SplitSurnameFirst(other, surname, title, forenames)) << other;
}

TEST(Texts, Sentences) {
    // Blanks at both ends go first. The full stop and a blank are added only if no closing mark is
    // there, and a text of mere white space stays empty instead of becoming a lone full stop.
    const char *kCases[][2] = {{" unable to open ", "Unable to open. "}, {"why?", "Why?"}, {" \n", ""}};
    for (const auto &[text, expected] : kCases) {
        CString sentence = text;
        FinishSentence(sentence);
        EXPECT_EQ(sentence, expected);
    }
}

TEST(Texts, SizesAndTimes) {
    EXPECT_EQ(FormatByteSize(1023), "1023 bytes");
    // 300000 / 1024 is 292.97, and the fraction is cut off, not rounded. For megabytes one decimal
    // is kept: 1572864 / 1048576 = 1.5.
    EXPECT_EQ(FormatByteSize(300000), "292Kb");
    EXPECT_EQ(FormatByteSize(1572864), "1.5Mb");

    const CValueScope system(System());
    // A fixed clock makes the texts below predictable; month 1 is January.
    System().now = [] { return FromLocalTime({2004, 1, 5, 7, 3, 0}); };
    EXPECT_EQ(FormatNowText(kNowTime), "07:03");
    EXPECT_EQ(FormatNowText(30), "Jan 05 2004, 07:03");
}

TEST(Texts, XmlContent) {
    // \r\n and a lone \r both become one reference, and the control character \x01 is dropped. The
    // euro sign moves from \x80 to \xA4, its place in ISO 8859-15.
    EXPECT_EQ(EscapeXmlText("a\r\nb & <c>\r\x01 \x80"), "a&#013;b &#038; &#060;c&#062;&#013; \xA4");
    // Characters that ISO 8859-15 lacks are written as Unicode numbers: \x92 is 8217, and \xBD, a
    // half in Windows-1252 but another letter there, is 189.
    EXPECT_EQ(EscapeXmlText("dog\x92s \xBD caf\xE9"), "dog&#8217;s &#189; caf\xE9");
}

TEST(Texts, EveryCharacterOfASetIsRemoved) {
    // Two slashes in a row show that removing one does not skip the character that moves into its
    // place.
    CString name = "/Rex/ of //Aston*";
    RemoveCharsInPlace(name, "*/");
    EXPECT_EQ(name, "Rex of Aston");
}

} // namespace
