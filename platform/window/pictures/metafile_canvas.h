#pragma once

// Private to the layer: the context that the records of both kinds of metafile draw on. It keeps what they draw as
// shapes. Numbers of styles and modes are those of the files.

#include "platform/window/pictures/metafile.h"
#include "platform/window/pictures/shape_list.h"

#include <variant>

struct CMetafileFont {
    int height = 0, width = 0; // below 0 the em, above 0 the cell; of an average letter
    int escapement = 0;        // tenths of a degree, against the clock
    int weight = 0;
    bool italic = false, underline = false, strikeOut = false;
    QString face;
};

struct CMetafileBrush {
    enum : DWORD { kSolid, kHollow, kHatched, kPattern };
    DWORD style = kSolid;
    COLORREF colour = RGB(255, 255, 255);
    DWORD hatch = 0;
    QImage pattern = {};
};

struct CMetafileText {
    enum : DWORD { kOpaque = 2, kClipped = 4 };
    QPointF at;
    QString letters;
    std::vector<int> advances; // of each letter; empty for those of the font
    DWORD options = 0;
    QRectF rect;
};

class CMetafileCanvas {
public:
    // The device is the picture; the frame is the part of it that is shown.
    CMetafileCanvas(const QRectF &frame, QSizeF unitsPerInch, int objectCount);
    void Play(void (*record)(CMetafileCanvas &, CByteReader &), CByteReader arguments);
    CMetafile Finish(std::size_t byteCount); // refused when it would take seconds to draw

    enum : int { kTextMode = 1, kIsotropic = 7, kAnisotropic = 8 };
    struct CState {
        int mapMode = kTextMode;
        QPointF windowOrigin, viewportOrigin;
        QSizeF windowExtent{1, 1}, viewportExtent{1, 1};
        QTransform world;
        std::shared_ptr<const CShapeClip> clip;

        QPen pen = MakePen(0, 0, RGB(0, 0, 0));
        CMetafileBrush brush;
        CMetafileFont font;
        COLORREF textColour = RGB(0, 0, 0), backColour = RGB(255, 255, 255);
        int backMode = OPAQUE;
        int mixMode = kCopyPen;
        int fillMode = 1; // 2: winding
        bool clockwise = false;
        int textAlign = 0, letterSpacing = 0;
        QPointF position;
    } m_state;
    void Save();
    void Restore(int level); // below 0, counted from the last

    // --- Objects
    using CObjectSlot = std::variant<std::monostate, QPen, CMetafileBrush, CMetafileFont, QPainterPath>;
    static QPen MakePen(DWORD style, int width, COLORREF colour);
    static CMetafileBrush MakePatternBrush(const CBitmap &bitmap);
    void SetObject(DWORD index, CObjectSlot object);
    DWORD ReserveObject(); // the first free place
    void SelectObject(DWORD index);
    void SelectRegion(DWORD index); // as the clip, if it is one
    void DeleteObject(DWORD index) { SetObject(index, {}); }

    // --- Clip
    enum : DWORD { kIntersect = 1, kUnite = 2, kExclude = 4, kReplace = 5 };
    void Clip(const QPainterPath &path, DWORD how) { ClipDevice(GetMapping().map(path), how); }
    void ClipRect(const QRectF &rect, DWORD how);
    void ClipDevice(const QPainterPath &path, DWORD how);

    // --- Shapes
    enum EArc { kArc, kArcTo, kChord, kPie };
    void SetPixel(QPointF at, COLORREF colour);
    void MoveTo(QPointF to);
    void LineTo(const QPolygonF &points);
    void BezierTo(const QPolygonF &points);
    void Bezier(const QPolygonF &points);
    void Polylines(const std::vector<QPolygonF> &lines);
    void Polygons(const std::vector<QPolygonF> &polygons);
    void Rectangle(const QRectF &rect, QSizeF corner = {0, 0});
    void Ellipse(const QRectF &rect);
    void Arc(EArc kind, const QRectF &rect, QPointF start, QPointF end);
    void Text(const CMetafileText &text);
    // Rectangles may have negative sides, which mirror.
    void Bitmap(const QRectF &to, const CBitmap &bitmap, const QRectF &from, DWORD operation);
    void Block(const QRectF &to, DWORD operation); // an operation without a bitmap
    static constexpr DWORD kCopyBitmap = 0xCC0020;

    // --- Paths: between their beginning and their end, shapes are collected
    void BeginPath();
    void EndPath() { m_collecting = false; }
    void CloseFigure() { m_path.closeSubpath(); }
    void DrawPath(bool stroked, bool filled);
    QPainterPath TakePath(); // in the units of the device

private:
    static constexpr int kCopyPen = 13;

    QSizeF GetScale() const; // of window and viewport
    QTransform GetMapping() const;
    Qt::FillRule GetFillRule() const { return m_state.fillMode == 2 ? Qt::WindingFill : Qt::OddEvenFill; }
    QBrush GetBrush() const;
    bool IsNear(const QRectF &onDevice) const;

    void Draw(QPainterPath path, bool filled, bool stroked = true);
    void Continue(const QPainterPath &path);
    void Fill(const QPainterPath &path, COLORREF colour, const QTransform &toLogical = {});
    void Add(CShape shape);
    static constexpr double kMostEffort = 30000; // fillings of the frame
    bool IsTooMuch() const { return !(m_effort <= kMostEffort); }

    QRectF m_frame;
    QSizeF m_unitsPerInch;
    std::vector<CState> m_saved;
    std::vector<CObjectSlot> m_objects;
    std::size_t m_firstFree = 0; // no free place lies before it
    QPainterPath m_path;
    bool m_collecting = false;
    std::vector<CShape> m_shapes;
    double m_effort = 0;
};

// Pairs of x and y, of 16 or of 32 bits each.
QPolygonF ReadPoints(CByteReader &reader, DWORD count, int bits);
// The counts of their points, each of the first width, and then all points.
std::vector<QPolygonF> ReadPolygons(CByteReader &reader, DWORD count, int countBits, int pointBits);
QString ReadLetters(CBytes bytes); // of the code page
