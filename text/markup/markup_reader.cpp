/*
 * Turns markup into plain characters, each with a mark that names its font and, for an item, its
 * number among the items. Read selects a first style, evaluates functions and then goes through
 * the text once: ReadCharacter adds what is to be seen, and ReadTag changes the state that later
 * characters are added with. SelectStyle has to follow a change of m_current, since characters
 * take the font index that it works out. While text is hidden, only the tag that counts this has
 * an effect.
 */
#include "text/markup/markup_reader.h"

#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "db/text/plain_text.h"
#include "db/text/template_functions.h"
#include "platform/data/base/code_page.h"
#include "text/markup/markup_picture.h"

#include <optional>

namespace {

// Texts come from files, too.
constexpr int kGreatestNumber = 10000;
constexpr std::size_t kMostSizeChanges = 100;

constexpr int kGreatestSizeChange = 254;
// Keeps text and marks in step. The mark tells an item from a "!" that was typed.
constexpr char kItemCharacter = '!';

std::optional<int> ReadNumber(const CString &text, int least) {
    int number;
    if (text.IsEmpty() || !ParseIntText(text, number) || number < least)
        return std::nullopt;
    return std::min(number, kGreatestNumber);
}

// +1, -1, or 0 for anything else.
int ReadSign(const CString &argument) { return argument.IsEmpty() || argument == "+" ? 1 : argument == "-" ? -1 : 0; }

} // namespace

WORD CMarkupStyle::GetFlags() const {
    // A tag adds to the emphasis of the style and can't take it away. Counts let tags nest: bold
    // switched on twice and off once is still bold.
    const auto flagIf = [](int count, WORD flag) { return count != 0 ? flag : 0; };
    return style.m_emphasis.flags | flagIf(boldCount, CTextEmphasis::Bold) |
           flagIf(italicCount, CTextEmphasis::Italic) | flagIf(underlineCount, CTextEmphasis::Underline) |
           flagIf(smallCapsCount, CTextEmphasis::SmallCaps) | flagIf(allCapsCount, CTextEmphasis::AllCaps);
}

int CMarkupStyle::GetSize() const {
    return std::clamp(sizes.empty() ? style.m_pointSize : sizes.back(), -kGreatestNumber, kGreatestNumber);
}

void CMarkupStyle::AddSizeChange(int amount, bool isPercentage) {
    // Each entry is a result, not a difference, so that taking it off restores the size before:
    // 200 and 10 percent give 220, then 200 again.
    if (sizes.size() < kMostSizeChanges)
        sizes.push_back(GetSize() + (isPercentage ? amount * GetSize() / 100 : amount));
}

// --- Text

// "{female}" names no style, so it is what a person has typed.
std::size_t CMarkupReader::FindTagEnd(std::string_view text, std::size_t begin) const {
    const std::size_t end = ::FindTagEnd(text, begin);
    if (end == text.npos || text[begin] != kTypedBrace || text[begin + 1] != 'f')
        return end;
    return CTextStyle().LoadByName(m_styles, UnprotectText(text.substr(begin + 2, end - begin - 2))) ? end : text.npos;
}

CMarkupContent CMarkupReader::Read(const CString &markup, const CString &styleName) && {
    // One of these always adds a font entry, and the layout relies on that, as it begins with the
    // first.
    if (!SetBaseStyle(styleName) && !SetBaseStyle("Default"))
        SelectStyle();
    CString prepared = ToLf(EvaluateMarkupFunctions(markup));
    if (m_dropsBlankLines)
        TrimNewlines(prepared);
    const std::string_view text = prepared;
    m_content.text.reserve(text.size());
    m_content.marks.reserve(text.size());

    for (std::size_t at = 0; at < text.size(); ++at) {
        if (text[at] != '{' && text[at] != kTypedBrace) {
            ReadCharacter(text[at]);
        } else if (at > 0 && text[at - 1] == '\\' && m_hidden == 0) {
            // The backslash has just been added as a character, and the brace takes its place.
            m_content.text.back() = '{';
        } else if (const std::size_t end = FindTagEnd(text, at); end != text.npos) {
            if (end > at + 1)
                ReadTag(text[at + 1], UnprotectText(text.substr(at + 2, end - at - 2)));
            at = end;
        } else if (text[at] == kTypedBrace) {
            ReadCharacter(kTypedBrace);
        } else {
            // A brace whose tag has no end finishes the text; the rest isn't read.
            break;
        }
    }
    return std::move(m_content);
}

void CMarkupReader::ReadCharacter(char character) {
    if (m_hidden != 0)
        return;
    if (character == '\r' || character == '\n') {
        // Two breaks in a row leave one blank line; a third is dropped, and so is one before the
        // text has begun.
        if (!m_dropsBlankLines || (m_hasStarted && m_breaksInRow < 2))
            AddBreak(character == '\n' ? m_paragraphSpacing : 0);
        return;
    }
    // The case is looked at before the letter is made upper-case. Without small capitals both
    // indices are the same.
    const bool isSmall = m_smallCapsFontIndex != m_fontIndex && IsLowerCaseChar(character);
    Add(m_isUpperCase ? UpperChar(character) : character, {isSmall ? m_smallCapsFontIndex : m_fontIndex});
    m_previous = character;
    m_hasStarted = true;
    m_breaksInRow = 0;
}

void CMarkupReader::AddBreak(int spacing) {
    AddItem(CMarkupBreak{std::clamp(spacing, 0, kGreatestNumber)});
    m_hasStarted = true;
    ++m_breaksInRow;
}

void CMarkupReader::AddItem(CMarkupItem item) {
    // Before push_back, so that the number is the index the item is about to get.
    Add(kItemCharacter,
        {IsWordDelimiter(m_previous) ? m_fontIndex : m_smallCapsFontIndex, int(m_content.items.size())});
    m_content.items.push_back(std::move(item));
    EndWord();
}

void CMarkupReader::Add(char character, CMarkupContent::CMark mark) {
    m_content.text += character;
    m_content.marks.push_back(mark);
}

// --- Tags

void CMarkupReader::ReadTag(char letter, const CString &argument) {
    // Ahead of the test below, or hidden text could never end.
    if (letter == 'H')
        m_hidden += ReadSign(argument);
    if (m_hidden != 0)
        return;
    switch (letter) {
    case 'b':
        return Toggle(m_current.boldCount, argument);
    case 'i':
        return Toggle(m_current.italicCount, argument);
    case 'u':
        return Toggle(m_current.underlineCount, argument);
    case 's':
        return Toggle(m_current.smallCapsCount, argument);
    case 'c':
        return Toggle(m_current.allCapsCount, argument);
    case 'k':
        return KeepStyle(argument);
    case 'h':
        return ChangeSize(argument.IsEmpty() ? "+1" : argument);
    case 'r':
        return ChangeColour(argument);
    case 'p':
        return AddPicture(argument);
    case 'T':
        return SetTabs(argument);
    case 't':
        return AddItem(CMarkupTab());
    case 'f':
        SetBaseStyle(argument);
        EndWord();
        return;
    case 'L':
        if (const auto indent = ReadNumber(argument, 0))
            AddItem(CMarkupIndent{*indent});
        return;
    case 'v':
        if (const auto spacing = ReadNumber(argument, 0))
            AddBreak(*spacing);
        return;
    }
}

void CMarkupReader::Toggle(int &count, const CString &argument) {
    count += ReadSign(argument);
    SelectStyle();
}

void CMarkupReader::KeepStyle(const CString &argument) {
    const int sign = ReadSign(argument);
    if (sign > 0) {
        m_styleStack.push_back(m_current);
    } else if (sign < 0 && !m_styleStack.empty()) {
        m_current = std::move(m_styleStack.back());
        m_styleStack.pop_back();
        SelectStyle();
    }
}

void CMarkupReader::ChangeSize(const CString &argument) {
    const int sign = ReadSign(argument.Left(1));
    std::optional<int> amount;
    for (char character : argument.View())
        if (IsDigitChar(character))
            amount = std::min(amount.value_or(0) * 10 + (character - '0'), kGreatestNumber);

    // A bare "-" takes the last change off, while "-20%" adds a new one. Without a number, the
    // comparison with 1 below is false.
    if (!amount && sign < 0 && !m_current.sizes.empty())
        m_current.sizes.pop_back();
    else if (sign != 0 && amount >= 1 && amount <= kGreatestSizeChange)
        m_current.AddSizeChange(sign * *amount, argument.Find('%') >= 0);
    SelectStyle();
}

void CMarkupReader::ChangeColour(const CString &argument) {
    COLORREF &colour = m_current.style.m_emphasis.colour;
    if (!ParseColour(argument, colour))
        colour = kAutomaticColour;
    SelectStyle();
}

void CMarkupReader::SetTabs(const CString &argument) {
    CStringArray items;
    std::vector<int> stops;
    if (SplitText(argument, items, ",", kTrimItems, -1, '(', ')') >= 2)
        for (const CString &item : items) {
            // Each stop has to lie beyond the last, and the first that doesn't ends the list:
            // "5,10,8,20" gives 5 and 10. GetTabWidth needs this order.
            const auto stop = ReadNumber(item, stops.empty() ? 1 : stops.back() + 1);
            if (!stop)
                break;
            stops.push_back(*stop);
        }
    if (const auto interval = ReadNumber(argument, 1); interval && stops.empty()) {
        m_content.tabInterval = *interval;
        EndWord();
    }
    // Also when there are none, so a single number takes earlier stops away. There is one set for
    // the whole text, so the last tag decides.
    m_content.tabStops = std::move(stops);
}

void CMarkupReader::AddPicture(const CString &argument) {
    if (auto picture = CMarkupPicture::FromTag(argument, m_dc)) {
        AddItem(std::move(picture));
        m_breaksInRow = 0;
    }
}

// --- Styles

BOOL CMarkupReader::SetBaseStyle(const CString &name) {
    // Loaded aside, so that an unknown name changes nothing. A known one drops all counts and size
    // changes.
    CMarkupStyle loaded;
    if (name.IsEmpty() || !loaded.style.LoadByName(m_styles, name))
        return FALSE;
    m_current = std::move(loaded);
    SelectStyle();
    return TRUE;
}

void CMarkupReader::SelectStyle() {
    constexpr WORD kCapitals = CTextEmphasis::SmallCaps | CTextEmphasis::AllCaps;
    const WORD flags = m_current.GetFlags();
    CTextStyle style = m_current.style;
    // Capitals are made from the characters, so the font doesn't get these flags.
    style.m_emphasis.flags = flags & ~kCapitals;
    // Limited only for the font; m_current keeps its own size, so changes can be taken back.
    style.m_pointSize = std::clamp(m_current.GetSize(), CTextStyle::kLeastSize, CTextStyle::kGreatestSize);
    m_isUpperCase = flags & kCapitals;
    m_fontIndex = m_smallCapsFontIndex = AddFontEntry(style);
    if (flags & CTextEmphasis::SmallCaps) {
        // A size of 200 gives small capitals of 180.
        style.m_pointSize = style.m_pointSize * 9 / 10;
        m_smallCapsFontIndex = AddFontEntry(style);
    }
}

int CMarkupReader::AddFontEntry(const CTextStyle &style) {
    const CMarkupFont *font = &CMarkupFontCache::GetFont(m_dc, style);
    const COLORREF colour = style.m_emphasis.colour;
    // The same font and colour get the same index again, so their text can share a run and
    // KeepNote can compare indices. Cached fonts don't move, so their address will do as a key.
    const auto [place, isNew] = m_fontIndexByKey.try_emplace({font, colour}, int(m_content.fonts.size()));
    if (isNew)
        m_content.fonts.push_back({font, colour});
    return place->second;
}
