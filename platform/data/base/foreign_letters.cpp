/*
 * Decides which Unicode letters the code page can't keep, and carries them through a CString all
 * the same. A text is composed, taken apart into whole code points and split into runs; foreign
 * runs go through TextFromShown, the others through TextFromUnicode. Cutting and counting go back
 * through TextToUnicode first, so that a letter held as several bytes counts as one. Plain ASCII
 * skips most of this work.
 */
#include "platform/data/base/foreign_letters.h"

#include "platform/data/base/code_page.h"

#include <QString>

#include <algorithm>
#include <iterator>
#include <unordered_map>

namespace {

// Letters that differ only in form or case become equal: the ligature U+FB01 and "FI" both give
// "fi".
QString GetEssence(const QString &letter) {
    return letter.normalized(QString::NormalizationForm_KC).toCaseFolded(); // a ligature is its letters
}

// A letter is lost when the conversion fails, or when another letter comes back from the code
// page. Marks and format characters don't count as lost, and a sign that is no letter passes as
// soon as its conversion succeeds.
bool IsLost(char32_t letter) {
    const QString shown = QString::fromUcs4(&letter, 1);
    if (QChar::isMark(letter) || QChar::category(letter) == QChar::Other_Format)
        return false;
    CString kept;
    return !TextFromUnicode(shown, kept) ||
           (QChar::isLetter(letter) && GetEssence(TextToUnicode(kept.View())) != GetEssence(shown));
}

// Composing joins a letter and its accent before they are judged: e and U+0301 become U+00E9,
// which lies below 0x100. Whole code points keep letters above U+FFFF in one piece.
std::u32string GetLetters(const QString &unicode) {
    return unicode.normalized(QString::NormalizationForm_C).toStdU32String();
}

bool IsAscii(std::string_view text) {
    return std::ranges::all_of(text, [](char byte) { return BYTE(byte) < 0x80; });
}

// In UTF-8 the lead byte 0xC3 reaches up to U+00FF and 0xC4 begins at U+0100, while continuation
// bytes stay below 0xC0.
bool IsLatin(std::string_view utf8) { // with none but the first 256 letters
    return std::ranges::all_of(utf8, [](char byte) { return BYTE(byte) < 0xC4; });
}

QString FromUtf8(std::string_view utf8) { return QString::fromUtf8(utf8.data(), qsizetype(utf8.size())); }

} // namespace

bool IsForeignLetter(char32_t letter) {
    if (letter < 0x100)
        return false;
    static std::unordered_map<char32_t, bool> known; // a text asks again and again
    // One lookup serves both cases: a new letter gets an entry and is judged once, a known one
    // brings its answer along.
    const auto [place, isNew] = known.try_emplace(letter);
    if (isNew)
        place->second = IsLost(letter);
    return place->second;
}

CString TextWithForeignLetters(const QString &unicode) {
    const std::u32string letters = GetLetters(unicode);
    CString text;
    for (auto start = letters.begin(); start != letters.end();) {
        const bool isForeign = IsForeignLetter(*start);
        // The run ends at the first letter of the other kind, so it has at least one letter and
        // the loop moves on.
        const auto end =
            std::find_if(start, letters.end(), [=](char32_t letter) { return IsForeignLetter(letter) != isForeign; });
        const QString part = QString::fromUcs4(&*start, end - start);
        CString taken;
        if (isForeign)
            taken = TextFromShown(part);
        else
            TextFromUnicode(part, taken);
        text += taken;
        start = end;
    }
    return text;
}

CString TextWithForeignLetters(std::string_view utf8) {
    if (IsAscii(utf8))
        return CString(utf8);
    return IsLatin(utf8) ? TextFromUtf8(utf8) : TextWithForeignLetters(FromUtf8(utf8));
}

CString FindForeignWord(const QString &unicode) {
    constexpr std::size_t kLongest = 30;
    const std::u32string letters = GetLetters(unicode);
    const auto found = std::ranges::find_if(letters, IsForeignLetter);
    if (found == letters.end())
        return {};
    // Blanks, digits, commas and full stops end a word, but a hyphen or an apostrophe doesn't, so
    // "O'Brien" stays whole.
    const auto divides = [](char32_t letter) { return letter < 'A' && letter != '-' && letter != '\''; };
    // The search runs backwards from the foreign letter, and base() gives the place just behind
    // the divider, or the start of the text if there is none.
    const auto start = std::find_if(std::make_reverse_iterator(found), letters.rend(), divides).base();
    const std::u32string word(start, std::find_if(found, letters.end(), divides));
    return TextFromShown(QString::fromStdU32String(word.substr(0, kLongest)));
}

CString FindForeignWord(std::string_view utf8) { return IsLatin(utf8) ? CString() : FindForeignWord(FromUtf8(utf8)); }

CString ReplaceForeignLetters(const CString &text) {
    if (IsAscii(text.View()))
        return text;
    CString kept;
    // Going to Unicode restores the letters that travel in the text, and coming back by the plain
    // conversion puts near ones in their place.
    TextFromUnicode(TextToUnicode(text.View()), kept);
    return kept;
}

CString MidLetters(const CString &text, int first, int count) {
    if (IsAscii(text.View()))
        return text.Mid(first, count);
    const std::u32string letters = TextToUnicode(text.View()).toStdU32String();
    // A start beyond the last letter is pulled back to the end, since substr throws past it.
    const std::size_t start = std::min(std::size_t(first), letters.size());
    return TextFromShown(QString::fromStdU32String(letters.substr(start, count)));
}

int CountLetters(const CString &text) { return int(TextToUnicode(text.View()).toStdU32String().size()); }
