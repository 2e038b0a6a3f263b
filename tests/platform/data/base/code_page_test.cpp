/*
 * Sends code page text to Unicode, UTF-8 and names on disk and back, and compares the results.
 * Tables of examples fix the substitutes for foreign characters and the escaped spelling of file
 * names. Generated names then go through PathFromDisk and PathToDisk, because a name read from
 * disk must lead back to the same file.
 */
#include "platform/data/base/code_page.h"

#include <QString>

#include <gtest/gtest.h>
#include <random>

TEST(CodePage, EveryByteSurvivesUnicodeAndUtf8) {
    std::string all;
    for (int byte = 0; byte < 256; ++byte)
        all += char(byte);
    CString back;
    EXPECT_TRUE(TextFromUnicode(TextToUnicode(all), back));
    EXPECT_EQ(back.View(), all);
    EXPECT_EQ(TextFromUtf8(TextToUtf8(all)).View(), all);
    EXPECT_EQ(TextToUtf8("\x80\x9F\xE9"), "€Ÿé");
}

TEST(CodePage, TakesTheNearestLetter) {
    static const struct {
        const char *utf8, *text;
        bool complete;
    } kCases[] = {
        {"Łódź",
         "L\xF3"
         "dz",
         true},
        {"e\u0301 x\u030C", "\xE9 x", true}, // accents apart from their letters
        {"\u01FB\u1EA4", "\xE5\xC2", true},  // two accents: the letter with the first one is nearest
        {"o\uFB03ce\u2033", "office\"", true},
        {"a\u2003b\u00A0", "a b\xA0", true},
        {"Rex Ж犬 2", "Rex  2", false},
    };
    for (const auto &row : kCases) {
        CString text;
        // The result tells whether every character found a match, and the text is filled even when
        // it is FALSE. In the last row both foreign letters vanish, which leaves the two blanks
        // around them.
        EXPECT_EQ(TextFromUnicode(QString::fromUtf8(row.utf8), text), BOOL(row.complete)) << row.utf8;
        EXPECT_EQ(text, row.text) << row.utf8;
    }
    EXPECT_EQ(CharFromUnicode(0x2026), 0x85);
    // One character may become several letters, packed with the first in the lowest byte: U+FB03
    // gives 0x696666, read as f, f, i.
    EXPECT_EQ(CharFromUnicode(0xFB03), 'f' | 'f' << 8 | 'i' << 16);
    EXPECT_EQ(CharFromUnicode(0x72AC), -1);
}

// An escape is the byte 0x81 and two upper-case hex digits. A blank needs one at the edge of a
// path part, so the blank inside "a b.jpg" stays. The colon in "c:x" needs one because it would
// read as a drive.
TEST(FileNames, AreWrittenInTheLettersOfTheCodePage) {
    static const struct {
        const char *disk, *path;
    } kCases[] = {
        {"/home/Zoë/a b.jpg", "/home/Zo\xEB/a b.jpg"},
        {"a\\b.jpg", "a\x81"
                     "5Cb.jpg"},
        {" x.jpg", "\x81"
                   "20x.jpg"},
        {"/p / q", "/p\x81"
                   "20/\x81"
                   "20q"},
        {"ł", "\x81"
              "C5\x81"
              "82"},
        {"\xE9", "\x81"
                 "E9"}, // not UTF-8
        {"c:x", "c\x81"
                "3Ax"},
    };
    for (const auto &row : kCases) {
        EXPECT_EQ(PathFromDisk(row.disk), row.path) << row.disk;
        EXPECT_EQ(PathToDisk(row.path), row.disk);
    }
    // Decoding 2F or 00 would yield a slash or a terminator, so both escapes stay as text and 0x81
    // itself becomes U+0081.
    EXPECT_EQ(PathToDisk("..\x81"
                         "2Fx\x81"
                         "00"),
              "..\u0081"
              "2Fx\u0081"
              "00")
        << "a stored name smuggles in no separator";
}

// A name of bytes that make trouble: separators of other systems, blanks, controls, broken and foreign UTF-8.
static std::string RandomName(std::mt19937 &random) {
    static const std::string kPieces[] = {" ", "\\", ":",  ".",    "\t",   "\x7F",         "a", "Z",      "5C",
                                          "é", "ł",  "犬", "\x81", "\xC5", "\xF0\x9F\x90", "🐕", "\u0081", "\u00A0"};
    std::string name;
    for (int left = 1 + random() % 12; left > 0; --left)
        name += random() % 3 ? kPieces[random() % std::size(kPieces)] : std::string(1, char(1 + random() % 255));
    // A slash would split the name into folders. Removing it can leave nothing, hence the "x"
    // below.
    std::erase(name, '/');
    return name.empty() ? "x" : name;
}

TEST(FileNames, EveryNameSurvivesStoringNormalisingAndEditing) {
    // The fixed seed gives the same names in each run, so a failure can be repeated.
    std::mt19937 random(20240229);
    for (int i = 0; i < 20000; ++i) {
        const std::string disk = RandomName(random);
        const CString path = PathFromDisk(disk);
        ASSERT_EQ(PathToDisk(path), disk);
        // What normalising a path changes: "\", white space around it, the letter of a drive.
        ASSERT_EQ(path.FindOneOf("\\\t\r\n\v\f"), -1) << path.GetString();
        CString trimmed = path;
        trimmed.Trim();
        ASSERT_EQ(trimmed, path);
        ASSERT_FALSE(path.GetLength() > 1 && path[1] == ':' && IsLetterChar(path[0]));
        ASSERT_EQ(TextFromShown(TextToUnicode(path)), path);
    }
}
