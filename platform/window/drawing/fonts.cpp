/*
 * Turns a LOGFONT into a toolkit font with tables of glyphs and widths for 256 characters, and
 * measures and draws text with them. A CFont holds just the description until GetMetrics is first
 * called; CFontMetrics::Get then shares one object between equal descriptions. Text that the
 * tables cover is drawn glyph by glyph at unrounded places. HasGlyphs sends the rest through the
 * toolkit's own layout, in GetWidth and Draw alike, so that the two keep in step.
 */
#include "platform/data/base/code_page.h"
#include "platform/window/drawing/character_sets.h"
#include "platform/window/drawing/dc.h"

#include <QFont>
#include <QFontDatabase>
#include <QFontInfo>
#include <QFontMetricsF>
#include <QGlyphRun>
#include <QPainter>
#include <QRawFont>

#include <cmath>
#include <map>
#include <tuple>
#include <utility>

namespace {

// Fonts that stored settings may name and no installed font is called by.
QString GetFamily(const CString &faceName) {
    // Case doesn't matter here. Any other name goes to the toolkit as it is, which finds a
    // substitute if no such font is installed.
    for (const char *replaced : {"", "MS Sans Serif", "MS Shell Dlg", "Tahoma"})
        if (faceName.CompareNoCase(replaced) == 0)
            return QStringLiteral("Liberation Sans");
    return TextToUnicode(faceName);
}

// How often the blank and the letters a to z occur in a thousand characters of text.
constexpr int kLetterWeights[] = {64, 14, 27, 35, 100, 20, 14, 42, 63, 3,  6, 35, 20,
                                  56, 56, 17, 4,  49,  56, 71, 31, 10, 18, 3, 18, 2};
// With the 834 of the letters this makes 1000, the number by which the constructor divides, so a
// change to one weight has to be made up in another.
constexpr int kBlankWeight = 166;

// What lies a hair above a whole number through rounding is still that number.
int RoundUp(double value) { return int(std::ceil(value - 1e-4)); }

} // namespace

// Dropping the metrics makes the next GetMetrics look up those of the new description. References
// to the old ones stay valid, since the cache keeps them.
BOOL CFont::CreateFontIndirect(const LOGFONT &font) {
    m_logFont = font;
    m_metrics.reset();
    return TRUE;
}

BOOL CFont::CreatePointFont(int tenthsOfPoint, const char *faceName, const CDC *dc) {
    LOGFONT font;
    // 720 is the 72 points of an inch in tenths. Nine points at 96 dots to the inch are 90 * 96 /
    // 720 = 12, and the minus sign makes that the size of the em and not of the whole line.
    font.lfHeight = -MulDiv(tenthsOfPoint, dc ? dc->GetDeviceCaps(LOGPIXELSY) : 96, 720);
    font.lfFaceName = faceName;
    return CreateFontIndirect(font);
}

const CFontMetrics &CFont::GetMetrics() const {
    if (!m_metrics)
        m_metrics = CFontMetrics::Get(m_logFont);
    return *m_metrics;
}

CFont &GetDefaultGuiFont() {
    // Made on first use and never destroyed, so it can still be used while other static objects
    // are being torn down.
    static CFont &font = *new CFont([] {
        LOGFONT logFont;
        logFont.lfHeight = -11;
        logFont.lfFaceName = "Liberation Sans";
        return logFont;
    }());
    return font;
}

std::shared_ptr<const CFontMetrics> CFontMetrics::Get(const LOGFONT &font) {
    using Key = std::tuple<CString, int, int, bool, bool, bool>;
    // Never freed: fonts must not outlive the application object that the toolkit needs to free them.
    static auto &cache = *new std::map<Key, std::shared_ptr<const CFontMetrics>>;
    // A new key gets an empty pointer, filled just below. Fields outside the key, such as
    // lfCharSet, don't tell fonts apart: a field that is to change the look must be added to it.
    auto &entry =
        cache[{font.lfFaceName, font.lfHeight, font.lfWeight, font.lfItalic, font.lfUnderline, font.lfStrikeOut}];
    if (!entry)
        entry = std::make_shared<const CFontMetrics>(font);
    return entry;
}

// Hinting and kerning are off so that widths grow evenly with the size and a text is as wide as
// the sum of its characters, which the width table relies on.
CFontMetrics::CFontMetrics(const LOGFONT &font) : m_font(new QFont(GetFamily(font.lfFaceName))) {
    m_font->setHintingPreference(QFont::PreferNoHinting);
    m_font->setKerning(false);
    m_font->setWeight(font.lfWeight == FW_DONTCARE ? QFont::Normal : QFont::Weight(font.lfWeight));
    m_font->setItalic(font.lfItalic);
    m_font->setUnderline(font.lfUnderline);
    m_font->setStrikeOut(font.lfStrikeOut);

    // Measured at the size the font was drawn in, where every width is a whole number.
    QRawFont design = QRawFont::fromFont(*m_font);
    const double units = design.unitsPerEm();
    design.setPixelSize(units);
    const double ascent = design.ascent(), descent = design.descent();

    // A negative height is the em itself, a positive one the whole line, and 0 takes the 11 of the
    // default font, whose description is read without building its metrics. With 2048 units to the
    // em, an ascent of 1854 and a descent of 434, a height of 16 gives an em of round(16 * 2048 /
    // 2288) = 14.
    const double em = font.lfHeight < 0   ? -font.lfHeight
                      : font.lfHeight > 0 ? std::max(1.0, std::round(font.lfHeight * units / (ascent + descent)))
                                          : -GetDefaultGuiFont().GetLogFont().lfHeight;
    const double scale = em / units;
    m_font->setPixelSize(int(em));
    m_rawFont = std::make_unique<QRawFont>(QRawFont::fromFont(*m_font));

    QString characters;
    // Each character adds one unit to the string, control characters as blanks, so that the glyph
    // and the advance at an index belong to the character of that number.
    for (int character = 0; character < 256; ++character)
        characters += character < ' ' ? QChar(' ') : QChar(char16_t(CharToUnicode(char(character))));
    const QList<quint32> glyphs = design.glyphIndexesForString(characters);
    const QList<QPointF> advances = design.advancesForGlyphIndexes(glyphs);
    double widest = 0;
    for (int character = 0; character < 256; ++character) {
        m_glyphs[character] = glyphs[character];
        m_widths[character] = float(advances[character].x() * scale);
        widest = std::max(widest, double(m_widths[character]));
    }

    double average = kBlankWeight * GetCharWidth(' ');
    for (int letter = 0; letter < 26; ++letter)
        average += kLetterWeights[letter] * GetCharWidth(char('a' + letter));

    // Ascent and descent are rounded up separately, so that neither cuts into a letter. In the
    // example above 12.67 and 2.97 become 13 and 3, the height is 16, and 2 of it is internal
    // leading.
    m_metric.tmAscent = RoundUp(ascent * scale);
    m_metric.tmDescent = RoundUp(descent * scale);
    m_metric.tmHeight = m_metric.tmAscent + m_metric.tmDescent;
    m_metric.tmInternalLeading = m_metric.tmHeight - int(em);
    m_metric.tmExternalLeading = int(std::lround(design.leading() * scale));
    // At least 1, since DrawTabbed divides by a multiple of it.
    m_metric.tmAveCharWidth = std::max(1, int(std::lround(average / 1000)));
    m_metric.tmMaxCharWidth = RoundUp(widest);
    m_metric.tmWeight = m_font->weight();
    m_metric.tmItalic = font.lfItalic;
}

CFontMetrics::~CFontMetrics() = default;

// Letters beyond the code page, which file names may hold, and those the font lacks come from other fonts.
bool CFontMetrics::HasGlyphs(std::string_view text) const {
    // Glyph 0 is what a font has for characters it lacks. One such character sends the whole text
    // the other way.
    for (char character : text)
        if (m_glyphs[BYTE(character)] == 0 || character == '\x81')
            return false;
    return true;
}

double CFontMetrics::GetWidth(std::string_view text) const {
    if (!HasGlyphs(text))
        return QFontMetricsF(*m_font).horizontalAdvance(TextToUnicode(text));
    double width = 0;
    for (char character : text)
        width += m_widths[BYTE(character)];
    return width;
}

int CFontMetrics::GetPixelWidth(std::string_view text) const { return int(std::lround(GetWidth(text))); }

// The last part is worked out from the rounded right edge, so the three add up to the rounded
// advance. Ink from 0.6 to 6.3 in an advance of 7.2 gives 1, 5 and 1. The outer two are negative
// where a letter reaches beyond its own space.
ABC CFontMetrics::GetABCWidths(char character) const {
    const QRectF ink = m_rawFont->boundingRect(m_glyphs[BYTE(character)]);
    const int left = int(std::lround(ink.left())), right = int(std::lround(ink.right()));
    return {left, right - left, int(std::lround(GetCharWidth(character))) - right};
}

void CFontMetrics::Draw(QPainter &painter, double x, double baseline, std::string_view text, double spread) const {
    if (text.empty())
        return;
    if (!HasGlyphs(text)) {
        QFont font = *m_font;
        // The same widening as in the loop below: a spread of 1.04 becomes 104 percent of each
        // advance.
        if (spread != 1)
            font.setLetterSpacing(QFont::PercentageSpacing, 100 * spread);
        painter.setFont(font);
        painter.drawText(QPointF(x, baseline), TextToUnicode(text));
        return;
    }
    QList<quint32> glyphs;
    QList<QPointF> places;
    glyphs.reserve(text.size());
    places.reserve(text.size());
    // Counts from the start of the run without rounding, and ends as its width, which the lines
    // under and through the text need.
    double at = 0;
    for (char character : text) {
        glyphs += m_glyphs[BYTE(character)];
        places += QPointF(at, 0);
        at += m_widths[BYTE(character)] * spread;
    }
    QGlyphRun run;
    run.setRawFont(*m_rawFont);
    run.setGlyphIndexes(glyphs);
    run.setPositions(places);
    painter.drawGlyphRun(QPointF(x, baseline), run);

    // The toolkit would misplace these at other pixel ratios.
    const double thickness = std::max(1.0, m_rawFont->lineThickness());
    // Both lines take the colour of the painter's pen, so the caller must have set it, as the
    // glyphs need it too.
    if (m_font->underline())
        painter.fillRect(QRectF(x, baseline + m_rawFont->underlinePosition(), at, thickness), painter.pen().color());
    if (m_font->strikeOut())
        painter.fillRect(QRectF(x, baseline - m_rawFont->xHeight() / 2, at, thickness), painter.pen().color());
}

// Calls back once for each name, until the callback returns FALSE.
void EnumFonts(const std::function<BOOL(const LOGFONT &font, bool scalable, bool fixedPitch)> &each) {
    QString last;
    for (const QString &family : QFontDatabase::families()) {
        const QString name = family.section(QLatin1String(" ["), 0, 0); // one that is there twice has its maker added
        LOGFONT font;
        // The exchange comes first so that last is updated for skipped families too. "Foo [A]" and
        // "Foo [B]" both shorten to "Foo", and the second is passed over; this works because
        // families of one name stand next to each other in the sorted list. A name that can't be
        // converted for lfFaceName is left out.
        if (std::exchange(last, name) == name || QFontDatabase::isPrivateFamily(family) ||
            !TextFromUnicode(name, font.lfFaceName))
            continue;
        const QList<QFontDatabase::WritingSystem> systems = QFontDatabase::writingSystems(family);
        const bool hasLetters = systems.contains(QFontDatabase::Latin) && !systems.contains(QFontDatabase::Symbol);
        font.lfCharSet = hasLetters ? ANSI_CHARSET : SYMBOL_CHARSET;
        const bool fixedPitch = QFontDatabase::isFixedPitch(family);
        font.lfPitchAndFamily = BYTE(fixedPitch ? FIXED_PITCH : VARIABLE_PITCH);
        if (!each(font, QFontDatabase::isSmoothlyScalable(family), fixedPitch))
            return;
    }
}
