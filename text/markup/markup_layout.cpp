// Breaks a text into lines.

#include "core/program/machine.h"
#include "db/text/plain_text.h"
#include "platform/data/base/code_page.h"
#include "platform/window/drawing/dc.h"
#include "text/markup/markup_picture.h"
#include "text/markup/markup_reader.h"
#include "text/markup/markup_text.h"
#include "ui/framework/drawing/scaling.h"

namespace {

using CPicturePtr = std::shared_ptr<CMarkupPicture>;

// Whatever a text asks for, places stay within what can be added and scaled.
constexpr std::int64_t kFarthest = 1 << 28;
// Two such places add up to 2^29 at most, which an int can hold, so sums may be formed first and
// limited then.
int Limit(std::int64_t place) { return int(std::clamp<std::int64_t>(place, 0, kFarthest)); }

// Of what stands in a row.
struct CExtent {
    int width = 0;
    COverhang overhang = {};
    int ascent = 0, descent = 0;

    int GetInkWidth() const { return overhang.left + width + overhang.right; }
    // Ink that sticks out counts only as far as the neighbour doesn't cover it: a right overhang
    // of 3 before a text of width 2 that has none leaves 1.
    CExtent FollowedBy(const CExtent &next) const {
        return {Limit(width + next.width),
                {std::max(overhang.left, next.overhang.left - width),
                 std::max(overhang.right - next.width, next.overhang.right)},
                std::max(ascent, next.ascent),
                std::max(descent, next.descent)};
    }
};

} // namespace

// Run splits the content at its breaks; LayoutParagraph then takes one line after the other, whose
// end FindLineEnd looks for and whose runs FinishLine stores. The height of m_text is the place
// where the next line begins. Measuring selects fonts into the device context, and the destructor
// puts the previous one back.
class CMarkupLayout {
public:
    CMarkupLayout(CMarkupText &text, CDC &dc, CMarkupContent content, const CMarkupRoom &room);
    ~CMarkupLayout() { m_dc.SelectObject(m_previousFont); }
    void Run();

private:
    // A line as far as it is known. The characters from "cut" on may yet be joined by more of their font.
    struct CRuler {
        std::size_t cut;
        CExtent extent;
    };

    void LayoutParagraph(std::size_t begin, std::size_t end, int spacing);
    std::size_t FindLineEnd(std::size_t begin, std::size_t end, int indent);
    std::size_t FindWordBreak(const CRuler &ruler, std::size_t begin, std::size_t end);
    std::size_t KeepNote(std::size_t lineBegin, std::size_t lineEnd, std::size_t end);
    std::size_t FindTokenEnd(std::size_t begin, std::size_t end);
    bool IsLastLine(std::size_t lastCharacter) const;
    bool HasText(std::size_t begin, std::size_t end) const;
    void SizePicture(CMarkupPicture &picture, int usedWidth, bool mayMove) const;
    CExtent FinishLine(std::size_t begin, std::size_t end, int indent);

    CExtent Measure(CRuler &ruler, std::size_t end);
    bool IsOnLine(CRuler ruler, std::size_t end) { return Measure(ruler, end).GetInkWidth() <= m_room.width; }
    std::size_t FindRunEnd(std::size_t begin, std::size_t end) const;
    CExtent MeasureRun(std::size_t begin, std::size_t end, int x);
    CExtent MeasureText(std::size_t begin, std::size_t end);
    int GetTabWidth(int x, int letterWidth) const;
    const CMarkupFont &SelectMeasureFont(std::size_t position);

    const CMarkupFont &GetFont(std::size_t position) const {
        return *m_content.fonts[m_content.marks[position].fontIndex].font;
    }
    bool IsBlank(std::size_t position) const { return IsSpaceChar(m_content.text[position]); }
    bool IsIndent(std::size_t position) const { return m_content.GetItem<CMarkupIndent>(position); }
    void MoveDown(int distance) { m_text.m_height = Limit(m_text.m_height + distance); }

    CMarkupText &m_text;
    CDC &m_dc;
    const CMarkupContent m_content;
    // Converted character by character, so a position means the same in both. Copied from
    // m_content, which therefore has to be declared first.
    std::string m_shown; // its text as it is drawn
    const CMarkupRoom m_room;
    const CFont *const m_previousFont;

    // Begins as the first font of the content, since the first indent is worked out before
    // anything is measured.
    const CMarkupFont *m_measureFont;
    int m_indent = 0; // in average letters
    int m_widestLine = 0;
    int m_heightLeft = -1;                        // for the rest of the paragraph
    std::size_t m_tokenBegin = 0, m_tokenEnd = 0; // the last one that was found
};

CMarkupLayout::CMarkupLayout(CMarkupText &text, CDC &dc, CMarkupContent content, const CMarkupRoom &room)
    : m_text(text), m_dc(dc), m_content(std::move(content)), m_shown(m_content.text), m_room(room),
      m_previousFont(dc.GetCurrentFont()), m_measureFont(m_content.fonts.front().font) {
    std::ranges::transform(m_shown, m_shown.begin(), GetShownCharacter);
}

void CMarkupLayout::Run() {
    const std::size_t length = m_shown.size();
    if (length == 0)
        return;
    for (const auto &[font, colour] : m_content.fonts)
        m_text.m_fonts.push_back({font->font.GetLogFont(), colour});

    std::size_t begin = 0;
    int spacing = 0;
    for (std::size_t end = 0; end < length; ++end) {
        const auto *lineBreak = m_content.GetItem<CMarkupBreak>(end);
        if (!lineBreak)
            continue;
        if (begin == end)
            MoveDown(spacing + GetFont(end).metrics.tmHeight);
        else
            LayoutParagraph(begin, end, spacing);
        begin = end + 1;
        spacing = PointsToDeviceUnits(lineBreak->spacing, &m_dc);
    }
    LayoutParagraph(begin, length, spacing);
    m_text.m_width = m_text.m_leftOverhang + m_widestLine + m_text.m_rightOverhang;
}

// --- Lines

void CMarkupLayout::LayoutParagraph(std::size_t begin, std::size_t end, int spacing) {
    m_heightLeft = m_room.height == -1 ? -1 : std::max(m_room.height - m_text.m_height, 0);
    MoveDown(spacing);
    // At least one line, even for nothing. The end of each lies behind its beginning as long as
    // there are characters left, so the loop comes to an end.
    do {
        // Before FindLineEnd, which may meet an indent and change m_indent: that counts from the
        // next line on.
        const int indent = m_indent * m_measureFont->metrics.tmAveCharWidth;
        const std::size_t lineEnd = FindLineEnd(begin, end, indent);
        const CExtent line = FinishLine(begin, lineEnd, indent);
        m_widestLine = std::max(m_widestLine, line.width);
        m_text.m_leftOverhang = std::max(m_text.m_leftOverhang, line.overhang.left);
        m_text.m_rightOverhang = std::max(m_text.m_rightOverhang, line.overhang.right);
        begin = lineEnd;
    } while (begin < end);
}

// Before the first word or item that doesn't fit. One that begins the line always does.
std::size_t CMarkupLayout::FindLineEnd(std::size_t begin, std::size_t end, int indent) {
    CRuler ruler{begin, {indent}};
    bool isEmpty = true;
    for (std::size_t token = begin, next; token < end; token = next) {
        next = FindTokenEnd(token, end);
        if (const auto *item = m_content.GetItem<CMarkupIndent>(token)) {
            m_indent = item->indent;
            continue;
        }
        // Has to come before the picture is measured, as that asks for its size. Behind other text
        // it may be sized for a whole line, since it can still move to the next.
        if (const auto *picture = m_content.GetItem<CPicturePtr>(token))
            SizePicture(**picture, Measure(ruler, token).width, HasText(begin, token));
        if (isEmpty && m_room.flags & CMarkupText::kBreakWords && !m_content.IsItem(token) && !IsBlank(token))
            if (const std::size_t wordEnd = FindWordBreak(ruler, token, next); wordEnd < next)
                return wordEnd;
        // The exchange stands first so that it is done for each token that gets here. A blank
        // doesn't cause a wrap; it may hang over the edge and is taken in with the next word that
        // is measured, since the ruler goes on from its cut.
        const bool mayWrap = !std::exchange(isEmpty, false) && !IsBlank(token) && !IsLastLine(next - 1);
        if (mayWrap && Measure(ruler, next).GetInkWidth() > m_room.width)
            return m_room.flags & CMarkupText::kKeepNotes ? KeepNote(begin, token, end) : token;
    }
    return end;
}

// Behind a hyphen, as in "Thompson-Richardson". Else behind as many letters as fit, but at least one, if the word is
// long enough for that.
std::size_t CMarkupLayout::FindWordBreak(const CRuler &ruler, std::size_t begin, std::size_t end) {
    const auto findLetterEnd = [&](std::size_t next) { // one beyond the code page takes several characters
        std::size_t letterEnd = begin;
        while (letterEnd < next)
            letterEnd += GetFirstLetter(std::string_view(m_content.text).substr(letterEnd)).size();
        return letterEnd;
    };
    const auto fits = [&](std::size_t next) { return next <= end && IsOnLine(ruler, findLetterEnd(next)); };
    std::size_t next = begin + 1, step = 1;
    // Grows by steps that double, then closes in by steps that halve, so that a very long word
    // isn't measured to its end. If 12 letters fit, next goes 1, 2, 4, 8; 16 is too much, 12 fits,
    // 14 and 13 don't.
    for (; fits(next + step); step *= 2)
        next += step;
    while (step /= 2)
        if (fits(next + step))
            next += step;
    next = findLetterEnd(next);
    // Room for 12 letters of "Thompson-Richardson" finds the hyphen at 8 and breaks at 9. One that
    // begins the word doesn't count, as it would stand alone.
    const std::size_t hyphen = std::string_view(m_content.text).substr(begin, next - begin).rfind('-');
    if (next < end && hyphen != std::string_view::npos && hyphen > 0)
        return begin + hyphen + 1;
    // The length of the whole token, not of what is left of it, so a long word goes on being
    // broken in its later lines.
    return int(m_tokenEnd - m_tokenBegin) > m_room.longestWholeWord ? next : end;
}

// A note, smaller type behind larger, goes to the next line as a whole if it has room there. A longer one is broken
// behind a comma, so that "Border Collie" stays together.
std::size_t CMarkupLayout::KeepNote(std::size_t lineBegin, std::size_t lineEnd, std::size_t end) {
    const auto isOfFont = [&](std::size_t at) {
        return m_content.marks[at].fontIndex == m_content.marks[lineEnd].fontIndex;
    };
    std::size_t noteBegin = lineEnd, last = lineEnd;
    while (noteBegin > 0 && isOfFont(noteBegin - 1))
        --noteBegin;
    const bool isSmaller =
        noteBegin > 0 && GetFont(noteBegin).metrics.tmHeight < GetFont(noteBegin - 1).metrics.tmHeight;
    if (!isSmaller && !(m_room.flags & CMarkupText::kAllIsNote))
        return lineEnd; // a name, perhaps with titles
    // A note that began on an earlier line, or with this one, can't be moved as a whole; only a
    // comma helps it.
    const std::size_t first = std::max(noteBegin, lineBegin);
    const bool isNote = isSmaller && first > lineBegin;
    while (isNote && last < end && isOfFont(last))
        ++last;
    if (isNote && IsOnLine({first, {}}, last))
        return first;
    const std::string_view note = std::string_view(m_shown).substr(first, last - first);
    // Only a comma whose blank is still on this line. With "Spaniel, Border Collie" from 10 on and
    // a line that would end at 26, before "Collie", it is found at 7 and the next line begins at
    // 19, with "Border".
    if (const std::size_t comma = note.substr(0, lineEnd - first).rfind(", "); comma != note.npos)
        return first + comma + 2;
    // No comma on this line, but one further on: the note begins a new line, where it can be
    // broken.
    return isNote && note.find(", ") != note.npos ? first : lineEnd;
}

// An item, a word, or white space. The rest of a broken word is not searched again: it may be a whole file.
std::size_t CMarkupLayout::FindTokenEnd(std::size_t begin, std::size_t end) {
    // No token reaches across a break, as that is an item, so one found for an earlier line is
    // still right for this paragraph.
    if (begin >= m_tokenBegin && begin < m_tokenEnd)
        return m_tokenEnd;
    std::size_t next = begin + 1;
    if (!m_content.IsItem(begin))
        while (next < end && !m_content.IsItem(next) && IsBlank(next) == IsBlank(begin))
            ++next;
    m_tokenBegin = begin;
    m_tokenEnd = next;
    return next;
}

bool CMarkupLayout::IsLastLine(std::size_t lastCharacter) const {
    const int height = m_content.IsItem(lastCharacter) ? 0 : GetFont(lastCharacter).metrics.tmHeight;
    // What is left still includes this line: with 19 units, a line of 10 leaves too little for
    // another; with 20 it doesn't.
    return m_room.flags & CMarkupText::kKeepLastLine && m_heightLeft < 2 * height;
}

// Anything but blanks, tabs and indents.
bool CMarkupLayout::HasText(std::size_t begin, std::size_t end) const {
    for (; begin < end; ++begin)
        if (m_content.IsItem(begin) ? bool(m_content.GetItem<CPicturePtr>(begin)) : !IsBlank(begin))
            return true;
    return false;
}

void CMarkupLayout::SizePicture(CMarkupPicture &picture, int usedWidth, bool mayMove) const {
    const int rest = Limit(m_room.width - usedWidth), most = std::min(Limit(m_heightLeft), m_room.pictureHeight);
    picture.FitInto(m_dc, rest, m_room.height == -1 ? -1 : most, mayMove ? m_room.width : rest);
}

CExtent CMarkupLayout::FinishLine(std::size_t begin, std::size_t end, int indent) {
    // Only the local end moves: the caller goes on behind the blanks, so they are dropped, not
    // carried to the next line.
    while (end > begin && (IsBlank(end - 1) || IsIndent(end - 1)))
        --end;
    CMarkupLine &line = m_text.m_lines.emplace_back();
    CExtent extent{indent};
    for (std::size_t next; begin < end; begin = next) {
        next = FindRunEnd(begin, end);
        if (IsIndent(begin))
            continue;
        const CExtent measured = MeasureRun(begin, next, extent.width);
        extent = extent.FollowedBy(measured);
        CMarkupTextRun &run = line.runs.emplace_back(measured.width, m_content.marks[begin].fontIndex);
        if (const auto *picture = m_content.GetItem<CPicturePtr>(begin))
            run.picture = *picture;
        else if (!m_content.IsItem(begin))
            run.text = CString(m_shown.substr(begin, next - begin));
    }

    const int height = extent.ascent + extent.descent, top = m_room.grid.PlaceLine(m_text.m_height, height);
    line.rect = CRect(0, top, extent.width, top + height);
    line.firstX = indent;
    line.maxAscent = extent.ascent;
    // Includes what the grid skips: if the text ends at 90 and a line of 20 is put at 110, 40 are
    // used.
    const int used = line.rect.bottom - m_text.m_height;
    m_heightLeft = std::max(m_heightLeft - used, -1);
    MoveDown(used);
    return extent;
}

// --- Measuring

CExtent CMarkupLayout::Measure(CRuler &ruler, std::size_t end) {
    while (ruler.cut < end) {
        const std::size_t next = FindRunEnd(ruler.cut, end);
        const CExtent extent = ruler.extent.FollowedBy(MeasureRun(ruler.cut, next, ruler.extent.width));
        // A run that reaches the end asked for may still grow, so it is measured but not added to
        // the ruler. The next call measures it again from its beginning, as FinishLine will; only
        // complete runs and items move the cut.
        if (next == end && !m_content.IsItem(ruler.cut))
            return extent;
        ruler = {next, extent};
    }
    return ruler.extent;
}

std::size_t CMarkupLayout::FindRunEnd(std::size_t begin, std::size_t end) const {
    const auto &marks = m_content.marks;
    std::size_t next = begin + 1;
    // Each item has a number of its own in its mark, so one is never joined with a neighbour.
    while (next < end && marks[next] == marks[begin])
        ++next;
    return next;
}

CExtent CMarkupLayout::MeasureRun(std::size_t begin, std::size_t end, int x) {
    if (!m_content.IsItem(begin))
        return MeasureText(begin, end);
    if (const auto *picture = m_content.GetItem<CPicturePtr>(begin))
        return {.width = (*picture)->GetSize().cx, .ascent = (*picture)->GetSize().cy};
    if (m_content.GetItem<CMarkupTab>(begin))
        return {GetTabWidth(x, SelectMeasureFont(begin).metrics.tmAveCharWidth)};
    return {};
}

CExtent CMarkupLayout::MeasureText(std::size_t begin, std::size_t end) {
    const CMarkupFont &font = SelectMeasureFont(begin);
    const std::string_view text = std::string_view(m_shown).substr(begin, end - begin);
    return {Limit(m_dc.GetTextExtent(text.data(), int(text.size())).cx), font.widths.GetOverhang(text),
            font.metrics.tmAscent, font.metrics.tmDescent};
}

int CMarkupLayout::GetTabWidth(int x, int letterWidth) const {
    if (m_content.tabStops.empty()) {
        // With letters of 6 and an interval of 8, stops are 48 apart: from 100 it is 44 to 144,
        // and from 96 a whole 48. At least 1, as the remainder by 0 is undefined.
        const int interval = std::max(letterWidth * m_content.tabInterval, 1);
        return interval - x % interval;
    }
    // Ascending, as the reader takes them, so the first one beyond x is the next.
    for (int stop : m_content.tabStops)
        if (letterWidth * stop > x)
            return letterWidth * stop - x;
    return 1;
}

const CMarkupFont &CMarkupLayout::SelectMeasureFont(std::size_t position) {
    // Kept beyond the measuring: the indent of the next line is in average letters of the font
    // that was last selected here.
    m_measureFont = &GetFont(position);
    m_dc.SelectObject(&m_measureFont->font);
    return *m_measureFont;
}

// --- The text

void CMarkupText::Layout(const CNamedStringMap &styles, CDC *dc, const CString &text, const CString &styleName,
                         const CMarkupRoom &room) {
    Clear();
    if (text.IsEmpty())
        return;
    m_vertical = room.flags & kVertical && CanTurnText();
    CMarkupRoom turned = room;
    if (m_vertical) {
        // The lines of a turned text run along the height, so that limits them.
        std::swap(turned.width, turned.height);
        turned.grid = {}; // a page ends along such lines, not between them
    }
    CMarkupReader reader(styles, *dc, room.paragraphSpacing, room.flags & kDropBlankLines);
    CMarkupLayout(*this, *dc, std::move(reader).Read(text, styleName), turned).Run();
}

void CMarkupText::AlignLines(int alignment) {
    const int widest = m_width - m_leftOverhang - m_rightOverhang;
    for (CMarkupLine &line : m_lines) {
        const int free = widest - line.rect.Width();
        const int left = alignment == kCentred ? free / 2 : alignment == kRightAligned ? free : 0;
        // Moves to a place, not by a distance, so that aligning again doesn't add up. Of 60 free
        // units 30 stand on the left if centred, 60 if right-aligned.
        line.rect.OffsetRect(left - line.rect.left, 0);
    }
}
