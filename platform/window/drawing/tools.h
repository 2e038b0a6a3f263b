#pragma once

#include "platform/data/base/geometry.h"
#include "platform/data/base/string.h"

#include <array>
#include <functional>
#include <memory>
#include <vector>

class QFont;
class QImage;
class QPainter;
class QRawFont;
class QRegion;
class CDC;

// The tools of a device context are plain values; the context makes of them what its device needs. A tool must live as
// long as it is selected.

enum : int { PS_SOLID, PS_DASH, PS_DOT, PS_DASHDOT, PS_NULL = 5 };
enum : int { OPAQUE = 2, TRANSPARENT = 1 };

class CPen {
public:
    constexpr CPen() = default;
    constexpr CPen(int style, int width, COLORREF colour) : m_style(style), m_width(width), m_colour(colour) {}
    int m_style = PS_SOLID, m_width = 1;
    COLORREF m_colour = 0;
};

class CBitmap;

class CBrush {
public:
    enum Kind { solid, hollow, pattern };
    constexpr CBrush() = default; // hollow: the parent shows
    constexpr explicit CBrush(COLORREF colour) : m_kind(solid), m_colour(colour) {}
    constexpr explicit CBrush(const CBitmap *bitmap) : m_kind(pattern), m_pattern(bitmap) {}
    Kind m_kind = hollow;
    COLORREF m_colour = 0;
    const CBitmap *m_pattern = nullptr;
};

// The tools that are always there; the fonts are below.
inline constexpr CPen kBlackPen(PS_SOLID, 1, RGB(0, 0, 0)), kWhitePen(PS_SOLID, 1, RGB(255, 255, 255)),
    kNullPen(PS_NULL, 0, 0);
inline constexpr CBrush kBlackBrush(RGB(0, 0, 0)), kWhiteBrush(RGB(255, 255, 255)), kHollowBrush;

enum : int { FW_DONTCARE = 0, FW_NORMAL = 400, FW_BOLD = 700 };
enum : int { FIXED_PITCH = 1, VARIABLE_PITCH = 2 };

struct LOGFONT {
    int lfHeight = 0; // below 0 the em, above 0 the cell
    int lfWeight = FW_NORMAL;
    bool lfItalic = false, lfUnderline = false, lfStrikeOut = false;
    BYTE lfCharSet = 0, lfPitchAndFamily = 0;
    CString lfFaceName;
    friend bool operator==(const LOGFONT &, const LOGFONT &) = default;
};

struct TEXTMETRIC {
    int tmHeight = 0, tmAscent = 0, tmDescent = 0; // ascent and descent are each rounded up
    int tmInternalLeading = 0, tmExternalLeading = 0;
    int tmAveCharWidth = 0, tmMaxCharWidth = 0;
    int tmWeight = 0;
    bool tmItalic = false;
};

// The advance of a letter: up to its ink, the ink, and what follows. Where the ink hangs over, A or C is below 0.
struct ABC {
    int abcA = 0, abcB = 0, abcC = 0;
};

class CFontMetrics;

class CFont {
public:
    CFont() = default;
    explicit CFont(const LOGFONT &font) { CreateFontIndirect(font); }
    BOOL CreateFontIndirect(const LOGFONT &font);
    // In tenths of a point, at the context's resolution or the screen's.
    BOOL CreatePointFont(int tenthsOfPoint, const char *faceName, const CDC *dc = nullptr);
    const LOGFONT &GetLogFont() const { return m_logFont; }
    const CFontMetrics &GetMetrics() const;

private:
    LOGFONT m_logFont;
    mutable std::shared_ptr<const CFontMetrics> m_metrics;
};

// The font of controls and menus, also that of a new device context: Liberation Sans of 11 pixels.
CFont &GetDefaultGuiFont();

// The measures of a font, worked out once. Widths add up character by character, without kerning or hinting, so a text
// has the same proportions at every size and resolution.
class CFontMetrics {
public:
    static std::shared_ptr<const CFontMetrics> Get(const LOGFONT &font);
    explicit CFontMetrics(const LOGFONT &font);
    ~CFontMetrics();

    const QFont &GetQFont() const { return *m_font; }
    const TEXTMETRIC &GetTextMetric() const { return m_metric; }
    double GetCharWidth(char character) const { return m_widths[BYTE(character)]; }
    double GetWidth(std::string_view text) const;
    int GetPixelWidth(std::string_view text) const; // rounded; what a text takes up
    ABC GetABCWidths(char character) const;
    // The letters keep their shape and stand that many times as far apart.
    void Draw(QPainter &painter, double x, double baseline, std::string_view text, double spread = 1) const;

private:
    bool HasGlyphs(std::string_view text) const;

    std::unique_ptr<QFont> m_font;
    std::unique_ptr<QRawFont> m_rawFont;
    TEXTMETRIC m_metric;
    std::array<float, 256> m_widths{};
    std::array<DWORD, 256> m_glyphs{}; // 0 = none
};

class CBitmap {
public:
    BOOL CreateBitmap(int width, int height); // black
    BOOL DeleteObject();
    CSize GetSize() const;
    COLORREF GetPixel(int x, int y) const;
    void SetPixel(int x, int y, COLORREF colour);
    bool IsCreated() const { return m_image != nullptr; }
    const std::shared_ptr<QImage> &GetImage() const { return m_image; }

private:
    std::shared_ptr<QImage> m_image;
};

class CRgn {
public:
    CRgn();
    explicit CRgn(const RECT &rect);
    CRgn(const CRgn &);
    CRgn &operator=(const CRgn &);
    ~CRgn();
    std::vector<CRect> GetRects() const;
    void Subtract(const CRgn &other);
    QRegion &Get() const { return *m_region; }

private:
    std::unique_ptr<QRegion> m_region;
};

// Pictures of one size, cut from strips.
class CImageList {
public:
    CImageList();
    ~CImageList();
    BOOL Create(int width, int height);
    int Add(const QImage &strip); // at any pixel ratio; the index of its first picture
    int GetImageCount() const;
    CSize GetImageSize() const { return m_size; }
    BOOL Draw(CDC *dc, int index, POINT at, bool greyed = false) const;

private:
    CSize m_size;
    std::vector<std::unique_ptr<QImage>> m_images;
};

// Icons and cursors by handle; the layer's own ones live for the whole run.
HICON CreateIcon(const QImage &image);
CSize GetIconSize(HICON icon);
enum class EStandardIcon { hand, question, exclamation, information };
HICON LoadStandardIcon(EStandardIcon icon);
enum class EStandardCursor {
    arrow,
    wait,
    cross,
    iBeam,
    sizeWE,
    sizeNS,
    sizeNWSE,
    sizeNESW,
    sizeAll,
    no,
    hand,
    help,
    splitV,
    splitH,
    busy // but the program still takes input
};
constexpr HCURSOR LoadStandardCursor(EStandardCursor cursor) { return HCURSOR(int(cursor) + 1); }

// Names of the installed fonts, in the order of their letters. The callback may end it with FALSE.
void EnumFonts(const std::function<BOOL(const LOGFONT &font, bool scalable, bool fixedPitch)> &each);
