/*
 * Measures and paints text on a device context: plain runs, text with tabs, and the lines of
 * DrawText. Widths are summed in fractions by CFontMetrics and rounded late, so measuring and
 * drawing agree. DrawText first builds a CTextLayout, which takes out the prefix, splits and wraps
 * the lines and shortens the last one; then it either reports the size or paints line by line. The
 * measuring calls work without a painter, and a clip narrowed for a text is put back afterwards.
 */
#include "platform/data/base/code_page.h"
#include "platform/data/base/foreign_letters.h"
#include "platform/window/drawing/dc_target.h"
#include "platform/window/drawing/ink.h"
#include "platform/window/drawing/marked_text.h"

#include <QPainter>

#include <cmath>

namespace {

// Draws a text with tabs, or only measures it without a painter; its width. Beyond the given stops, and without any,
// they stand eight average characters apart.
double DrawTabbed(const CFontMetrics &metrics, std::string_view text, const std::vector<int> &stops, double origin,
                  QPainter *painter = nullptr, double x = 0, double baseline = 0) {
    // A single stop is a distance that repeats. With several, the tabs beyond the last one fall
    // back to multiples of eight average characters.
    const double distance = stops.size() == 1 ? stops[0] : 8 * metrics.GetTextMetric().tmAveCharWidth;
    double at = 0;
    while (true) {
        const std::size_t end = text.find('\t');
        const std::string_view piece = text.substr(0, end);
        if (painter)
            metrics.Draw(*painter, x + at, baseline, piece);
        at += metrics.GetWidth(piece);
        if (end == text.npos)
            return at;
        text.remove_prefix(end + 1);
        // Stops count from the tab origin, so origin is added for the search and taken off again.
        // With a distance of 48, origin 10 and at 45, the place is 55, the next stop (floor(55 /
        // 48) + 1) * 48 = 96, and the next piece starts at 86. The comparison is strict: a text
        // that ends exactly on a stop moves on to the one after.
        const auto stop = std::find_if(stops.begin(), stops.end(), [&](int s) { return s > at + origin; });
        at = (stop != stops.end() ? *stop : (std::floor((at + origin) / distance) + 1) * distance) - origin;
    }
}

// A text as DrawText shows it, in lines and without its prefix. Measuring and drawing read the same one.
class CTextLayout {
public:
    struct CLine {
        std::string text;
        int width;
        int marked; // place of the letter to underline, or outside the line
    };

    // The prefix goes first, since m_marked counts in the text without it, and m_text must be in
    // place before AddLine measures offsets against it. A width of -1 turns wrapping off. Only the
    // last line gets an ellipsis, and only if the rectangle has a width at all.
    CTextLayout(const CFontMetrics &metrics, std::string text, UINT format, int width)
        : m_metrics(metrics), m_format(format) {
        m_marked = format & DT_NOPREFIX ? -1 : TakePrefix(text);
        m_text = text;
        if (format & DT_SINGLELINE)
            AddLine(m_text);
        else
            AddParagraphs(format & DT_WORDBREAK ? width : -1);
        if (format & DT_END_ELLIPSIS && m_lines.back().width > width && width > 0)
            ShortenLastLine(width);
    }

    const std::vector<CLine> &GetLines() const { return m_lines; }
    // There is always a line to find: even an empty text gives AddParagraphs one round and so one
    // line.
    int GetWidth() const {
        return std::max_element(m_lines.begin(), m_lines.end(), [](auto &a, auto &b) { return a.width < b.width; })
            ->width;
    }
    // Tabs count from the start of the line, whatever x is, so a line is as wide when drawn as
    // when it was measured.
    double Draw(std::string_view text, QPainter *painter = nullptr, double x = 0, double baseline = 0) const {
        if (m_format & DT_EXPANDTABS)
            return DrawTabbed(m_metrics, text, {}, 0, painter, x, baseline);
        if (painter)
            m_metrics.Draw(*painter, x, baseline, text);
        return m_metrics.GetWidth(text);
    }

private:
    // The text must be a view into m_text, because the distance between the two pointers turns the
    // place of the marked letter into one within the line. A letter marked at 12 becomes 2 in a
    // line that starts at 10, and -8 in one that starts at 20, which DrawText passes over.
    void AddLine(std::string_view text) {
        m_lines.push_back(
            {std::string(text), int(std::lround(Draw(text))), m_marked - int(text.data() - m_text.data())});
    }

    // A line ends at "\r\n", "\r" or "\n". The loop stops when nothing is left, so a break at the
    // very end adds no empty line, while two in a row within the text do.
    void AddParagraphs(int width) {
        std::string_view rest = m_text;
        do {
            const std::size_t end = std::min(rest.find_first_of("\r\n"), rest.size());
            AddWrapped(rest.substr(0, end), width);
            rest.remove_prefix(end);
            rest.remove_prefix(rest.starts_with("\r\n") ? 2 : !rest.empty());
        } while (!rest.empty());
    }

    // Blanks at the place of a break are dropped, so the next line starts with a word, and if
    // blanks were all that was left no empty line follows. The loop gets on only because both
    // helpers return at least 1 for a line that isn't empty.
    void AddWrapped(std::string_view line, int width) {
        std::size_t fitting;
        while ((fitting = width < 0 ? line.size() : GetFittingWords(line, width)) < line.size()) {
            AddLine(line.substr(0, fitting));
            line.remove_prefix(std::min(line.find_first_not_of(' ', fitting), line.size()));
            if (line.empty())
                return;
        }
        AddLine(line);
    }

    // Their length, without the blanks after them. The first word always fits, unless it may be broken.
    std::size_t GetFittingWords(std::string_view line, int width) const {
        constexpr std::size_t kLongestBroken = 1000; // a pasted file would take minutes
        std::size_t fitting = 0;
        double used = 0;
        while (fitting < line.size()) {
            // Each word is measured together with the blanks before it. A break therefore leaves
            // out the blanks after the last word that fits, and they never push that word over the
            // edge.
            const std::size_t end = std::min(line.find(' ', line.find_first_not_of(' ', fitting)), line.size());
            used += m_metrics.GetWidth(line.substr(fitting, end - fitting));
            if (std::lround(used) > width && fitting > 0)
                break;
            // Only a first word gets here, as the check above has stopped at later ones. In an
            // edit control it is cut between letters; otherwise, or if it is too long for that, it
            // stays whole and sticks out.
            if (std::lround(used) > width && m_format & DT_EDITCONTROL && end <= kLongestBroken)
                return GetFittingLetters(CString(line.substr(0, end)), width);
            fitting = end;
        }
        return fitting;
    }

    // Takes letters while they fit, but at least one, and stops where four would be left: a word
    // of ten letters is cut after the sixth at the latest. It counts in letters and returns a
    // length in chars, which is what AddWrapped cuts by.
    std::size_t GetFittingLetters(const CString &word, int width) const {
        constexpr int kLeastRest = 4; // a single letter on the next line looks lost
        const int most = CountLetters(word) - kLeastRest;
        int fitting = 1;
        while (fitting < most && m_metrics.GetPixelWidth(MidLetters(word, 0, fitting + 1)) <= width)
            ++fitting;
        return std::max(MidLetters(word, 0, fitting).GetLength(), 1);
    }

    // The dots are counted in from the start, so kept covers just the letters that fit beside
    // them; if none does, the dots stand alone. The cut falls between whole letters. A mark in the
    // part taken away is dropped, or the underline would land beneath a dot.
    void ShortenLastLine(int width) {
        CLine &line = m_lines.back();
        double used = m_metrics.GetWidth("...");
        std::size_t kept = 0;
        while (kept < line.text.size()) {
            const std::string_view letter = GetFirstLetter(std::string_view(line.text).substr(kept));
            if (std::lround(used += m_metrics.GetWidth(letter)) > width)
                break;
            kept += letter.size();
        }
        line.text = line.text.substr(0, kept) + "...";
        line.width = int(std::lround(Draw(line.text)));
        if (line.marked >= int(kept))
            line.marked = -1;
    }

    // Held by reference, so a layout must not outlive the metrics it was made with.
    const CFontMetrics &m_metrics;
    UINT m_format;
    std::string m_text;
    int m_marked;
    std::vector<CLine> m_lines;
};

} // namespace

void CDC::GetTextMetrics(TEXTMETRIC *metric) const { *metric = Metrics().GetTextMetric(); }

// A negative count is taken as 0, since as a size_t it would become a huge length.
CSize CDC::GetTextExtent(const char *text, int count) const {
    return {Metrics().GetPixelWidth({text, std::size_t(std::max(count, 0))}), Metrics().GetTextMetric().tmHeight};
}

// The caller provides room for last - first + 1 entries. The counter is an int because a BYTE
// would wrap round after 255 and the loop would not end for a last of 255.
void CDC::GetCharABCWidths(BYTE first, BYTE last, ABC *widths) const {
    for (int character = first; character <= last; ++character)
        *widths++ = Metrics().GetABCWidths(char(character));
}

// The toolkit keeps the pictures of letters for a few shapes only, so those come in steps and the gaps do the rest.
void CDC::DrawTextRun(double x, double y, double width, std::string_view text, bool vertical) {
    // The factor from the natural to the wanted width is split in two: stretch, in eighths and at
    // least one of them, and spread, which is what remains for the gaps. To fill 130 with a run of
    // 100, 1.3 * 8 = 10.4 is rounded to 10, so stretch is 1.25 and spread 1.04, and 100 * 1.25 *
    // 1.04 is 130 again.
    constexpr double kSteps = 8;
    const double natural = Metrics().GetWidth(text);
    if (!m_painter || natural <= 0 || width <= 0)
        return;
    const double stretch = std::max(1.0, std::round(width / natural * kSteps)) / kSteps;
    const double spread = width / natural / stretch;
    m_painter->setPen(GetInk(m_state.textColour));
    if (stretch == 1 && !vertical)
        return Metrics().Draw(*m_painter, x, y, text, spread);

    // The run's own transform applies before the one already set, so the text is drawn at 0, 0 and
    // lands at x, y of the current coordinates. The vertical matrix turns a step along the text
    // into stretch units upwards; the text reads from bottom to top.
    const QTransform old = m_painter->worldTransform();
    const QTransform run = vertical ? QTransform(0, -stretch, 1, 0, x, y) : QTransform(stretch, 0, 0, 1, x, y);
    m_painter->setWorldTransform(run * old);
    Metrics().Draw(*m_painter, 0, 0, text, spread);
    m_painter->setWorldTransform(old);
}

BOOL CDC::TextOut(int x, int y, const CString &text) { return ExtTextOut(x, y, 0, nullptr, text); }

BOOL CDC::ExtTextOut(int x, int y, UINT options, const RECT *rect, const CString &text) {
    if (!m_painter)
        return FALSE;
    const CFontMetrics &metrics = Metrics();
    if (options & ETO_OPAQUE && rect)
        Fill(QRectF(ToQt(*rect)), CBrush(m_state.backColour));
    // Taken before IntersectClipRect changes the state, so that SelectClip can bring the old clip
    // back.
    const std::shared_ptr<const CRgn> clip = m_state.clip;
    const bool clipped = options & ETO_CLIPPED && rect;
    if (clipped)
        IntersectClipRect(*rect);
    // With ETO_OPAQUE the rectangle is the background, and the band behind the letters is left out
    // even in opaque mode.
    if (m_state.backMode == OPAQUE && !(options & ETO_OPAQUE))
        Fill(QRectF(x, y, metrics.GetPixelWidth(text), metrics.GetTextMetric().tmHeight), CBrush(m_state.backColour));
    m_painter->setPen(GetInk(m_state.textColour));
    // The caller's y is the top of the text, while the metrics draw from the baseline, tmAscent
    // below it.
    metrics.Draw(*m_painter, x, y + metrics.GetTextMetric().tmAscent, text);
    if (clipped)
        SelectClip(clip);
    return TRUE;
}

// Returns the height of all lines, whether it draws, only measures or has no painter. The
// rectangle is changed only for DT_CALCRECT.
int CDC::DrawText(const CString &text, RECT *rect, UINT format) {
    const CFontMetrics &metrics = Metrics();
    const TEXTMETRIC &metric = metrics.GetTextMetric();
    const CTextLayout layout(metrics, std::string(text.View()), format, rect->right - rect->left);
    const int lineHeight = metric.tmHeight + (format & DT_EXTERNALLEADING ? metric.tmExternalLeading : 0);
    const int height = lineHeight * int(layout.GetLines().size());
    if (format & DT_CALCRECT) {
        // Wrapped text keeps its width, unless a word needs more.
        const int width = layout.GetWidth();
        rect->right =
            rect->left +
            (format & DT_WORDBREAK && layout.GetLines().size() > 1 ? std::max(width, rect->right - rect->left) : width);
        rect->bottom = rect->top + height;
        return height;
    }
    if (!m_painter)
        return height;

    int y = rect->top;
    if (format & DT_SINGLELINE && format & DT_VCENTER)
        y += (rect->bottom - rect->top - height) / 2;
    else if (format & DT_SINGLELINE && format & DT_BOTTOM)
        y = rect->bottom - height;

    const std::shared_ptr<const CRgn> clip = m_state.clip;
    const bool clipped = !(format & DT_NOCLIP) &&
                         (layout.GetWidth() > rect->right - rect->left || y < rect->top || y + height > rect->bottom);
    if (clipped)
        IntersectClipRect(*rect);
    for (const CTextLayout::CLine &line : layout.GetLines()) {
        int x = rect->left;
        if (format & DT_CENTER)
            x += (rect->right - rect->left - line.width) / 2;
        else if (format & DT_RIGHT)
            x = rect->right - line.width;
        if (m_state.backMode == OPAQUE)
            Fill(QRectF(x, y, line.width, metric.tmHeight), CBrush(m_state.backColour));
        m_painter->setPen(GetInk(m_state.textColour));
        layout.Draw(line.text, m_painter.get(), x, y + metric.tmAscent);
        // A mark in another line shows up here as a place outside this one. The start of the
        // underline is measured through the layout, so tabs before the letter count as they were
        // drawn.
        if (line.marked >= 0 && line.marked < int(line.text.size())) {
            const double start = layout.Draw(std::string_view(line.text).substr(0, line.marked));
            m_painter->fillRect(QRectF(x + start, y + metric.tmAscent + 1, metrics.GetCharWidth(line.text[line.marked]),
                                       GetThickness(1)),
                                GetInk(m_state.textColour));
        }
        y += lineHeight;
    }
    if (clipped)
        SelectClip(clip);
    return height;
}

// Measures and draws with the same stops and origin, so the size returned is that of the text
// drawn, and it is returned without a painter too. For x = 30 and a tab origin of 10, the stops
// count from 20 units before the text.
CSize CDC::TabbedTextOut(int x, int y, const CString &text, const std::vector<int> &tabStops, int tabOrigin) {
    const TEXTMETRIC &metric = Metrics().GetTextMetric();
    const int width = int(std::lround(DrawTabbed(Metrics(), text, tabStops, x - tabOrigin)));
    if (m_painter) {
        if (m_state.backMode == OPAQUE)
            Fill(QRectF(x, y, width, metric.tmHeight), CBrush(m_state.backColour));
        m_painter->setPen(GetInk(m_state.textColour));
        DrawTabbed(Metrics(), text, tabStops, x - tabOrigin, m_painter.get(), x, y + metric.tmAscent);
    }
    return {width, metric.tmHeight};
}
