/*
 * Reads pictures made of simple shapes from embedded text files and draws them as cells of an
 * image list, icons and cursors. GetPictures has a CPictureReader parse everything once and keeps
 * the shapes, with maps that lead to them from commands and ids. The functions at the end look up
 * in these and draw at the pixel ratio and in the light or dark colours of that moment. Errors met
 * while reading are kept for CheckPictureSource.
 */
#include "platform/window/drawing/picture_source.h"

#include "platform/data/resources/resource_line.h"
#include "platform/window/core/convert.h"
#include "platform/window/desktop/cursors.h"

#include <QGuiApplication>
#include <QImage>
#include <QPainter>
#include <QPalette>

#include <charconv>
#include <cmath>
#include <map>

namespace {

constexpr UINT kFirstCommand = 0x8000; // lower numbers of a picture are cells
constexpr CSize kIconSize{32, 32};

struct Colour {
    std::string_view name;
    QRgb light, dark; // on a palette of that kind
};
constexpr Colour kColours[] = {
    {"ink", 0xFF39424E, 0xFFC9D0D8},   {"paper", 0xFFFFFFFF, 0xFFFFFFFF},  {"cloud", 0xFFDFE3E8, 0xFFDFE3E8},
    {"grey", 0xFF8A94A0, 0xFF8A94A0},  {"red", 0xFFC43C35, 0xFFC43C35},    {"pink", 0xFFF5CFD6, 0xFFF5CFD6},
    {"blue", 0xFF3A76B8, 0xFF3A76B8},  {"sky", 0xFFCFE2F5, 0xFFCFE2F5},    {"green", 0xFF4E9A3A, 0xFF4E9A3A},
    {"lime", 0xFFC9E2B0, 0xFFC9E2B0},  {"yellow", 0xFFF2C14E, 0xFFF2C14E}, {"cream", 0xFFFBE3A4, 0xFFFBE3A4},
    {"brown", 0xFF9A6A3C, 0xFF9A6A3C}, {"skin", 0xFFF0C9A4, 0xFFF0C9A4},   {"navy", 0xFF1F4788, 0xFFB4D5F7},
};

struct Shape {
    enum Kind { area, oval, line };
    Kind kind = area;
    std::vector<QPointF> points; // of an oval: two corners of the rectangle around it
    const Colour *outline = nullptr, *fill = nullptr;
    int thickness = 1;
};
using Shapes = std::vector<Shape>;

struct Pictures {
    // The first kPictureCells places are fixed and stay empty until a picture claims them.
    // Pictures that have commands but no cell are appended behind.
    std::vector<Shapes> all = std::vector<Shapes>(kPictureCells); // as DrawPictures adds them
    std::map<UINT, int> byCommand;                                // into all
    std::map<int, UINT> commands;                                 // of cells
    std::map<UINT, Shapes> icons;                                 // and cursors
    std::map<UINT, QPoint> hotSpots;
    std::vector<CString> errors;
};

// Looks at the next word without taking it. A comma is what tells a point from a colour.
bool HasPoint(const CResourceLine &line) {
    const std::string_view rest = line.GetRest();
    return rest.substr(0, rest.find(' ')).find(',') != rest.npos;
}

// The two numbers must use up the whole word: "3,4" is a point, but "3,4x" is refused because the
// second number ends before the word does.
QPointF TakePoint(CResourceLine &line) {
    const CString word = line.TakeWord();
    const char *end = word.GetString() + word.GetLength();
    double x = 0, y = 0;
    const auto first = std::from_chars(word.GetString(), end, x);
    if (first.ec == std::errc() && first.ptr != end && *first.ptr == ',')
        if (const auto second = std::from_chars(first.ptr + 1, end, y); second.ec == std::errc() && second.ptr == end)
            return {x, y};
    ThrowResourceError("\"%1\" is no point", {word.View()});
}

// The pointer leads into the constant table, so shapes can keep it. Null, written "-", means no
// outline or no fill.
const Colour *TakeColour(CResourceLine &line) {
    const CString word = line.TakeWord();
    if (word == "-")
        return nullptr;
    for (const Colour &colour : kColours)
        if (word == colour.name)
            return &colour;
    ThrowResourceError("unknown colour \"%1\"", {word.View()});
}

// An outline, then a fill; a line has the first and what is only filled the second.
Shape ReadShape(CResourceLine &line) {
    Shape shape;
    // "fill" is a box without an outline, and stands in place of the word "box". "fill 2,3 10,5
    // red" has its corners at 2,3, 12,3, 12,8 and 2,8, as the second pair is a size, and takes red
    // as its fill.
    const bool isFill = line.Skip("fill"), isThick = line.Skip("thick");
    if (isFill || line.Skip("box")) {
        const QPointF corner = TakePoint(line), size = TakePoint(line);
        shape.points = {corner, corner + QPointF(size.x(), 0), corner + size, corner + QPointF(0, size.y())};
    } else if (line.Skip("oval")) {
        const QPointF centre = TakePoint(line), radius = TakePoint(line);
        shape.kind = Shape::oval;
        shape.points = {centre - radius, centre + radius};
    } else {
        shape.kind = line.Skip("area") ? Shape::area : Shape::line;
        if (shape.kind == Shape::line && !line.Skip("line"))
            ThrowResourceError("unknown shape \"%1\"", {line.TakeWord().View()});
        // The points end at the first word without a comma, which is the outline colour.
        while (HasPoint(line))
            shape.points.push_back(TakePoint(line));
    }
    shape.thickness = isThick ? 2 : 1;
    if (!isFill)
        shape.outline = TakeColour(line);
    if (shape.kind != Shape::line)
        shape.fill = TakeColour(line);
    line.ExpectEnd();
    return shape;
}

// Builds the pictures line by line: one without indent begins a picture, and the indented ones
// below add shapes to it. Numbers and shapes gather in members and are stored only when the next
// picture begins, so Read has to finish the last one itself. A reader is good for one Read, which
// moves the result out.
class CPictureReader {
public:
    Pictures Read() {
        // The order matters, since "use" finds only what has been read before: a later file can
        // use pictures of an earlier one, but not the other way round.
        for (const char *file : {"pictures.txt", "pictures_records.txt", "cursors.txt"})
            ReadFile(file);
        FinishPicture();
        return std::move(m_pictures);
    }

private:
    void ReadFile(const char *name) {
        // A file that isn't embedded counts as empty.
        const CResourceLines lines(name, FindEmbeddedFile(name).value_or(""), m_pictures.errors);
        for (CResourceLine line : lines)
            lines.Guard(line, [&] {
                if (line.GetIndent() == 0)
                    BeginPicture(line);
                else if (line.Skip("use"))
                    UsePicture(line);
                else
                    m_shapes.push_back(ReadShape(line));
            });
    }

    // Finishes the picture before first, as the members overwritten here still describe it. The
    // line holds "cursor" or "icon" with an id, if it is one, then the hot spot of a cursor, the
    // name, and any number of cells and commands. An id of 0 stands for neither icon nor cursor.
    void BeginPicture(CResourceLine &line) {
        FinishPicture();
        const bool isCursor = line.Skip("cursor");
        m_iconId = isCursor || line.Skip("icon") ? line.TakeId() : 0;
        if (isCursor)
            m_pictures.hotSpots[m_iconId] = TakePoint(line).toPoint();
        m_name = line.TakeWord();
        while (line.HasWord()) {
            const UINT number = line.TakeId();
            if (number >= kPictureCells && number < kFirstCommand)
                ThrowResourceError("there is no such cell");
            m_numbers.push_back(number);
        }
        line.ExpectEnd();
    }

    // Stores the shapes under their cells, commands, id and name. Given 3, 4 and 0x8001, cells 3
    // and 4 both get the shapes and the command 0x8001, and the command leads to 3, the first
    // cell. Cells must come before commands here, because only then is it known whether a place
    // has to be appended.
    void FinishPicture() {
        int place = -1;
        const UINT last = m_numbers.empty() ? 0 : m_numbers.back();
        for (UINT number : m_numbers)
            if (number < kFirstCommand) {
                m_pictures.all[number] = m_shapes;
                // Only the last number can give a cell its command; if that is a cell too, 0 is
                // stored.
                m_pictures.commands[number] = last < kFirstCommand ? 0 : last;
                place = place < 0 ? int(number) : place;
            }
        for (UINT number : m_numbers) {
            if (number < kFirstCommand)
                continue;
            if (place < 0) {
                place = int(m_pictures.all.size());
                m_pictures.all.push_back(m_shapes);
            }
            m_pictures.byCommand[number] = place;
        }
        if (m_iconId)
            m_pictures.icons[m_iconId] = m_shapes;
        // Only now can the picture be found by name, so it can't use itself. The exchange leaves
        // an empty list for the next one.
        m_byName[m_name] = std::exchange(m_shapes, {});
        m_numbers.clear();
    }

    void UsePicture(CResourceLine &line) {
        const auto used = m_byName.find(line.TakeWord());
        if (used == m_byName.end())
            ThrowResourceError("the picture used here stands below, or nowhere");
        const QPointF by = HasPoint(line) ? TakePoint(line) : QPointF();
        line.ExpectEnd();
        // Works on copies, so moving the points leaves the picture that is used as it was, and
        // later changes to either don't touch the other.
        for (Shape shape : used->second) {
            for (QPointF &point : shape.points)
                point += by;
            m_shapes.push_back(std::move(shape));
        }
    }

    Pictures m_pictures;
    std::map<CString, Shapes> m_byName;
    CString m_name;
    std::vector<UINT> m_numbers; // cells and commands of the picture being read
    UINT m_iconId = 0;
    Shapes m_shapes;
};

const Pictures &GetPictures() {
    static const Pictures pictures = CPictureReader().Read();
    return pictures;
}

// In whole device pixels, at least one: at a ratio of 1.5 a thickness of 1 stays 1, and 2 becomes
// 3.
double GetThickness(const Shape &shape, double ratio) { return std::max(1.0, std::floor(ratio * shape.thickness)); }

// Edges, which lie between pixels, and outlines, which lie on their middles, keep to whole device pixels.
double Snap(double measure, const Shape &shape, double ratio) {
    // At a ratio of 1.5 and a thickness of 1, an outline at 2.5 starts at 2 * 1.5 = 3 and has its
    // middle at 3.5, so it fills one pixel exactly. An edge at 3 goes from 4.5 to 5. Other
    // measures, such as 2.25, are only scaled.
    const double start = measure - 0.5;
    if (start == std::floor(start))
        return std::round(start * ratio) + GetThickness(shape, ratio) / 2;
    return measure == std::floor(measure) ? std::round(measure * ratio) : measure * ratio;
}

QImage DrawShapes(const Shapes &shapes, CSize size) {
    const double ratio = qApp->devicePixelRatio();
    const bool isDark = QGuiApplication::palette().color(QPalette::Window).lightness() < 128;
    const auto getColour = [isDark](const Colour &colour) { return QColor(isDark ? colour.dark : colour.light); };

    const QSize pixels(int(std::lround(size.cx * ratio)), int(std::lround(size.cy * ratio)));
    QImage image(pixels, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    for (const Shape &shape : shapes) {
        // Pen and brush are set anew for each shape, or one without an outline or a fill would
        // take over those of the shape before.
        painter.setPen(Qt::NoPen);
        if (shape.outline)
            painter.setPen(
                QPen(getColour(*shape.outline), GetThickness(shape, ratio), Qt::SolidLine, Qt::FlatCap, Qt::MiterJoin));
        painter.setBrush(shape.fill ? QBrush(getColour(*shape.fill)) : QBrush());

        QPolygonF points;
        for (QPointF point : shape.points)
            points << QPointF(Snap(point.x(), shape, ratio), Snap(point.y(), shape, ratio));
        if (shape.kind == Shape::area)
            painter.drawPolygon(points);
        else if (shape.kind == Shape::oval)
            painter.drawEllipse(QRectF(points[0], points[1]));
        else
            painter.drawPolyline(points);
    }
    painter.end();
    // Set only after drawing. The points are already in device pixels, and a painter on an image
    // with a ratio would scale them a second time.
    image.setDevicePixelRatio(ratio);
    return image;
}

} // namespace

// Each entry becomes one image, in order, even an empty one. So the places in all are also the
// indexes in the list, and that is what FindCommandPicture returns.
void DrawPictures(CImageList &images) {
    images.Create(kPictureSize.cx, kPictureSize.cy);
    for (const Shapes &shapes : GetPictures().all)
        images.Add(DrawShapes(shapes, kPictureSize));
}

int FindCommandPicture(UINT command) {
    const auto found = GetPictures().byCommand.find(command);
    return found != GetPictures().byCommand.end() ? found->second : -1;
}

// Gives 0 both for a cell that no picture claims and for one whose picture doesn't end with a
// command.
UINT FindPictureCommand(int cell) {
    const auto found = GetPictures().commands.find(cell);
    return found != GetPictures().commands.end() ? found->second : 0;
}

// Drawn on first use and kept, since each CreateIcon adds another image for good. It keeps the
// colours and the ratio of that first time. An unknown id gives an empty handle.
HICON LoadIcon(UINT id) {
    static std::map<UINT, HICON> loaded;
    const auto found = GetPictures().icons.find(id);
    if (found == GetPictures().icons.end())
        return {};
    HICON &icon = loaded[id];
    if (!icon)
        icon = CreateIcon(DrawShapes(found->second, kIconSize));
    return icon;
}

// An id without a hot spot, even that of an icon, gives the arrow.
HCURSOR LoadCursor(UINT id) {
    static std::map<UINT, HCURSOR> loaded;
    const auto hotSpot = GetPictures().hotSpots.find(id);
    if (hotSpot == GetPictures().hotSpots.end())
        return LoadStandardCursor(EStandardCursor::arrow);
    HCURSOR &cursor = loaded[id];
    // The shapes of a cursor stand among the icons under the same id, where FinishPicture puts
    // them. Its hot spot is in the units of kIconSize, like the points.
    if (!cursor)
        cursor = CreateCursor(DrawShapes(GetPictures().icons.at(id), kIconSize), FromQt(hotSpot->second));
    return cursor;
}

// Reads the source if nothing has done so yet, so it can be called on its own.
CStringArray CheckPictureSource() {
    CStringArray errors;
    for (const CString &error : GetPictures().errors)
        errors.Add(error);
    return errors;
}
