/*
 * Turns a set of emphasis flags and a colour into a shown text, a stored text and a markup prefix,
 * and reads the stored text back. The writers and the reader walk one table, so its row order is
 * the order of the words. Each stored word in lower case is among the accepted words of its own
 * row, and that is what lets SetText read what GetText wrote.
 */
#include "db/text/text_emphasis.h"

#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "persist/colours.h"

#include <algorithm>

namespace {

constexpr char kNormal[] = "Normal";

struct CEmphasisWord {
    WORD flag;
    const char *shown, *stored;
    std::initializer_list<const char *> accepted;
    const char *markup;
};
const CEmphasisWord kWords[] = {
    {CTextEmphasis::Bold, "Bold", "Bold", {"bold", "b"}, "{b+}"},
    {CTextEmphasis::Italic, "Italic", "Italic", {"italic", "i"}, "{i+}"},
    {CTextEmphasis::Underline, "Underline", "Underline", {"underline", "uline", "u"}, "{u+}"},
    {CTextEmphasis::SmallCaps, "Small Caps", "SmallCaps", {"smallcaps", "scaps", "s"}, "{s+}"},
    {CTextEmphasis::AllCaps, "All Caps", "AllCaps", {"allcaps", "caps", "a"}, "{c+}"},
    {CTextEmphasis::Bigger, "1 Pt Bigger", "Bigger", {"bigger"}, "{h+1}"},
    {CTextEmphasis::FixedWidth, "", "FixedWidth", {"fixedwidth"}, ""},
};

// Takes a copy to put it in lower case, as the accepted words are. 0 means that the word is no
// emphasis, and SetText then tries it as a colour.
WORD FindFlag(CString word) {
    word.MakeLower();
    for (const CEmphasisWord &row : kWords)
        if (std::find(row.accepted.begin(), row.accepted.end(), word) != row.accepted.end())
            return row.flag;
    return 0;
}

// Names of colours may have several words: the most that make one count. Returns how many were read.
int ReadColour(const CStringArray &words, int first, COLORREF &colour) {
    constexpr int kMostWords = 3;
    // Longest first, or a colour of two words could be taken for one of its words alone. With
    // words 0 to 2 and first = 1, last starts at min(2, 3) = 2: words 1 and 2 are tried together,
    // then word 1 alone.
    for (int last = std::min(words.GetUpperBound(), first + kMostWords - 1); last >= first; --last)
        if (ParseColourText(JoinStringArray(words, " ", first, last), colour))
            return last - first + 1;
    return 0;
}

} // namespace

CString CTextEmphasis::GetDisplayText() const {
    CString text;
    for (const CEmphasisWord &row : kWords)
        if (flags & row.flag)
            AppendWithComma(text, row.shown);
    if (colour != kAutomaticColour)
        AppendWithComma(text, GetColourName(colour));
    return text;
}

CString CTextEmphasis::GetText() const {
    if (*this == CTextEmphasis())
        return kNormal;
    CString text;
    for (const CEmphasisWord &row : kWords)
        if (flags & row.flag)
            AppendWithSpace(text, row.stored);
    if (colour != kAutomaticColour)
        AppendWithSpace(text, GetColourText(colour));
    return text;
}

void CTextEmphasis::SetText(std::string_view text) {
    *this = CTextEmphasis();
    if (text == kNormal)
        return;
    CStringArray words;
    SplitText(text, words, " ", 0, -1, '(', ')');
    for (int i = 0; i < words.GetSize();) {
        const WORD flag = FindFlag(words[i]);
        flags |= flag;
        // An unknown word gives 0 from both readers; the 1 steps over it, or the loop would never
        // end.
        i += flag ? 1 : std::max(ReadColour(words, i, colour), 1);
    }
}

CString CTextEmphasis::GetMarkupPrefix() const {
    CString prefix;
    for (const CEmphasisWord &row : kWords)
        if (flags & row.flag)
            prefix += row.markup;
    if (colour != kAutomaticColour)
        prefix += "{r" + ColourToText(colour) + "}";
    return prefix;
}
