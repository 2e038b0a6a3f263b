// The texts of metafiles become outlines, so that they are scaled and turned like all else.

#include "platform/data/base/code_page.h"
#include "platform/window/pictures/metafile_canvas.h"

#include <QFontMetricsF>

#include <cmath>

namespace {

constexpr int kDesignSize = 256; // pixels of the em at which outlines are taken
// 12 points in inches, for fonts that state no height.
constexpr double kDefaultInches = 12.0 / 72;
// The values overlap: 6 contains 2, and 24 contains 8. They have to be masked and compared as a
// whole, as in GetAlignedStart; a test of single bits would take centred text for right-aligned.
enum : int { kMovesPosition = 1, kAlignRight = 2, kAlignCentre = 6, kAlignBottom = 8, kAlignBaseline = 24 };

// A line of text from its left end on the baseline.
struct CTextLine {
    QPainterPath outline;
    double width = 0, ascent = 0, descent = 0;
};

// The size is the same for all fonts, and SetLine scales the outlines. Hinting would fit them to
// the pixels of this size, which mean nothing after scaling. Bold starts halfway between the usual
// weights 400 and 700.
QFont MakeFont(const CMetafileFont &description) {
    QFont font(description.face.isEmpty() ? QStringLiteral("Liberation Sans") : description.face);
    font.setPixelSize(kDesignSize);
    font.setHintingPreference(QFont::PreferNoHinting);
    font.setBold(description.weight > 550);
    font.setItalic(description.italic);
    return font;
}

// Heights are its units; what is stated across is multiplied to become the same.
CTextLine SetLine(const CMetafileText &text, const CMetafileFont &description, double height, int spacing,
                  double across) {
    const QFont font = MakeFont(description);
    const QFontMetricsF metrics(font);
    // A negative height is that of the em, a positive one that of the whole cell. So -128 gives
    // 128 / 256 = 0.5, while 128 gives less if the cell is higher than the em.
    const double scaleY = height < 0 ? -height / kDesignSize : height / metrics.height();
    const double scaleX =
        description.width ? std::abs(description.width * across) / metrics.horizontalAdvance('x') : scaleY;

    CTextLine line{{}, 0, metrics.ascent() * scaleY, metrics.descent() * scaleY};
    for (qsizetype i = 0; i < text.letters.size(); ++i) {
        const QChar letter = text.letters[i];
        QPainterPath glyph;
        // Spaces and control characters add no outline but still move the line on.
        if (letter > ' ')
            glyph.addText(0, 0, font, letter);
        line.outline.addPath(QTransform(scaleX, 0, 0, scaleY, line.width, 0).map(glyph));
        // Stated advances replace both the font's widths and the spacing. There must be one for
        // each letter.
        line.width += text.advances.empty() ? metrics.horizontalAdvance(letter) * scaleX + spacing * across
                                            : text.advances[i] * across;
    }
    const double thickness = metrics.lineWidth() * scaleY;
    if (description.underline)
        line.outline.addRect(0, metrics.underlinePos() * scaleY, line.width, thickness);
    if (description.strikeOut)
        line.outline.addRect(0, -metrics.strikeOutPos() * scaleY, line.width, thickness);
    // Glyphs may overlap each other or a line through them; the default rule would cut holes where
    // they do.
    line.outline.setFillRule(Qt::WindingFill);
    return line;
}

QPointF GetAlignedStart(const CTextLine &line, int align) {
    const int horizontal = align & kAlignCentre, vertical = align & kAlignBaseline;
    return {horizontal == kAlignCentre  ? -line.width / 2
            : horizontal == kAlignRight ? -line.width
                                        : 0,
            vertical == kAlignBaseline ? 0
            : vertical == kAlignBottom ? -line.descent
                                       : line.ascent};
}

} // namespace

// One letter comes of each byte, so counts of bytes also fit letters and advances.
QString ReadLetters(CBytes bytes) {
    QString letters;
    for (BYTE byte : bytes)
        letters += QChar(char16_t(CharToUnicode(char(byte))));
    return letters;
}

// Window and viewport neither mirror nor stretch letters.
void CMetafileCanvas::Text(const CMetafileText &text) {
    constexpr double kEffortForLetter = 0.6;
    // Counted before any outline is made, so that a text beyond the limit costs nothing more.
    m_effort += kEffortForLetter * double(text.letters.size());
    if (IsTooMuch())
        return;
    const CMetafileFont &font = m_state.font;
    const QSizeF scale = GetScale();
    // The line is set in units of height. If the scale is 2 across and 1 down, a width of 10 is
    // set as 20, and the factor 1 / across in toLogical makes it 10 again.
    const double across = std::abs(scale.width() / scale.height());
    // Negative, thus the height of the em: with 96 units to an inch and a scale of 1, it is -16.
    const double height =
        font.height ? font.height : -kDefaultInches * m_unitsPerInch.height() / std::abs(scale.height());
    const CTextLine line = SetLine(text, font, height, m_state.letterSpacing, across);

    const QPointF start = GetAlignedStart(line, m_state.textAlign);
    const QPointF at = m_state.textAlign & kMovesPosition ? m_state.position : text.at;
    // Applied from left to right: align, turn, then undo stretching and mirroring and move to the
    // place. The escapement is in tenths of a degree against the clock, while Qt turns with it,
    // hence the minus.
    const QTransform toLogical =
        QTransform::fromTranslate(start.x(), start.y()) * QTransform().rotate(-font.escapement / 10.0) *
        QTransform(std::copysign(1 / across, scale.width()), 0, 0, std::copysign(1.0, scale.height()), at.x(), at.y());
    // toLogical adds the start once more, so the position moves by width + 2 * start.x along the
    // line: by the width if aligned left, by minus the width if right, not at all if centred.
    if (m_state.textAlign & kMovesPosition)
        m_state.position = toLogical.map(QPointF(start.x() + line.width, -start.y()));
    if (m_collecting)
        return Draw(toLogical.map(line.outline), true);

    // The text's own clip holds for this text alone; the earlier one is put back at the end.
    const std::shared_ptr<const CShapeClip> clip = m_state.clip;
    if (text.options & CMetafileText::kClipped)
        ClipRect(text.rect, kIntersect);
    QPainterPath paper;
    // The stated rectangle is filled as it stands and replaces the paper behind the line, which is
    // turned with the letters. Both come before the letters, which would otherwise be covered.
    if (text.options & CMetafileText::kOpaque) {
        paper.addRect(text.rect);
        Fill(paper, m_state.backColour);
    } else if (m_state.backMode == OPAQUE) {
        paper.addRect(0, -line.ascent, line.width, line.ascent + line.descent);
        Fill(paper, m_state.backColour, toLogical);
    }
    Fill(line.outline, m_state.textColour, toLogical);
    m_state.clip = clip;
}
