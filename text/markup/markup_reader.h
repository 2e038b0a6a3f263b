#pragma once

// The tags of a markup text:
//
//   {b+} {b-}    bold; i italic, u underline, s small capitals, c capitals. They count: on is whatever is not 0
//   {H+} {H-}    hidden, with the tags between them
//   {k+} {k-}    keeps the style; returns to it
//   {fName}      a text style, or one written out: {fArial,12,Bold}
//   {h+2} {h-10%} {h-}     the size changes by points or per cent; the last change is taken back
//   {r#rrggbb} {rDefault}  the colour
//   {pfile|width|height|place}   a picture; all but the file may be left out
//   {t}          a tab; {T8} their distance, {T10,20} their places, for the whole text and in average letters
//   {L4}         the indent of the lines that begin after it, in average letters
//   {v6}         a line break, with so many points of space
//
// "\{" is a brace, "_" a blank at which no line breaks. What makes no sense is ignored; an open brace ends the text. In
// the value of a record, both are printed instead.

#include "db/text/text_style.h"
#include "text/markup/markup_fonts.h"

#include <variant>

class CMarkupPicture;

struct CMarkupTab {};
struct CMarkupIndent {
    int indent;
};
struct CMarkupBreak {
    int spacing; // points
};
using CMarkupItem = std::variant<std::shared_ptr<CMarkupPicture>, CMarkupTab, CMarkupIndent, CMarkupBreak>;

// A text without its tags. Each character has its font; some stand for an item.
struct CMarkupContent {
    static constexpr int kNoItem = -1;
    struct CMark {
        int fontIndex;
        int item = kNoItem;
        friend bool operator==(CMark, CMark) = default;
    };
    struct CFontEntry {
        const CMarkupFont *font; // of the device's cache
        COLORREF colour;
    };

    std::string text;
    std::vector<CMark> marks; // one for each character
    std::vector<CMarkupItem> items;
    std::vector<CFontEntry> fonts;
    int tabInterval = 8;
    std::vector<int> tabStops;

    bool IsItem(std::size_t position) const { return marks[position].item != kNoItem; }
    template <class Item> const Item *GetItem(std::size_t position) const {
        return IsItem(position) ? std::get_if<Item>(&items[marks[position].item]) : nullptr;
    }
};

// A text style and what the tags have done to it.
struct CMarkupStyle {
    CTextStyle style;
    int boldCount = 0, italicCount = 0, underlineCount = 0, smallCapsCount = 0, allCapsCount = 0;

    std::vector<int> sizes; // after each change

    WORD GetFlags() const;
    int GetSize() const;
    void AddSizeChange(int amount, bool isPercentage);
};

class CMarkupReader {
public:
    CMarkupReader(const CNamedStringMap &styles, CDC &dc, int paragraphSpacing, bool dropsBlankLines)
        : m_styles(styles), m_dc(dc), m_paragraphSpacing(paragraphSpacing), m_dropsBlankLines(dropsBlankLines) {}

    CMarkupContent Read(const CString &text, const CString &styleName) &&;

private:
    std::size_t FindTagEnd(std::string_view text, std::size_t begin) const;
    void ReadCharacter(char character);
    void AddBreak(int spacing);
    void AddItem(CMarkupItem item);
    void Add(char character, CMarkupContent::CMark mark);
    void EndWord() { m_previous = ' '; }

    // --- Tags
    void ReadTag(char letter, const CString &argument);
    void Toggle(int &count, const CString &argument);
    void KeepStyle(const CString &argument);
    void ChangeSize(const CString &argument);
    void ChangeColour(const CString &argument);
    void SetTabs(const CString &argument);
    void AddPicture(const CString &argument);

    // --- Styles
    BOOL SetBaseStyle(const CString &name);
    void SelectStyle();
    int AddFontEntry(const CTextStyle &style); // unless it is there; its index

    const CNamedStringMap &m_styles;
    CDC &m_dc;
    const int m_paragraphSpacing;
    const bool m_dropsBlankLines;

    CMarkupContent m_content;
    std::map<std::pair<const CMarkupFont *, COLORREF>, int> m_fontIndexByKey;
    CMarkupStyle m_current;
    std::vector<CMarkupStyle> m_styleStack;
    int m_fontIndex = 0, m_smallCapsFontIndex = 0; // the same without small capitals
    bool m_isUpperCase = false;
    int m_hidden = 0;
    char m_previous = ' '; // an item inside a word of small capitals has their font
    bool m_hasStarted = false;
    int m_breaksInRow = 0;
};
