// Pictures against the toolkit's own drawing. What each is measured against:
//   PlayMetafile   the same ready paths
//   FillWithTiles  the tile as a brush: A4 at 600 dots per inch, tiles of 20 pixels

#include "bench/ratio.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/pictures/metafile.h"

#include <QPainter>
#include <QPainterPath>

#include <cmath>

namespace {

// Side of the square the rosettes are placed in. Coordinates are stored as 16-bit words, so it
// must stay below 32,768.
constexpr int kUnits = 10000;

// Rosettes in two colours, as a metafile and as paths.
struct CRosettes {
    explicit CRosettes(int across) {
        // The metafile is built as 16-bit words held in ints. These nine are its header, with room
        // for three objects; words 3 and 4, the size of the whole, are filled in once all records
        // are there.
        std::vector<int> words{1, 9, 0x300, 0, 0, 3, 0, 0, 0};
        // A record starts with its own length in words, low word first, counting the two words of
        // the length: {0x012D, 2} becomes 4, 0, 0x012D, 2.
        const auto record = [&](const std::vector<int> &content) {
            words.insert(words.end(), {int(content.size()) + 2, 0});
            words.insert(words.end(), content.begin(), content.end());
        };
        // Objects are numbered in the order they are created: 0 is the red brush, 1 the blue one,
        // 2 the empty pen. The select records below rely on this.
        record({0x02FC, 0, 0xFF, 0, 0});
        record({0x02FC, 0, 0, 0xFF, 0});
        record({0x02FA, PS_NULL, 0, 0, 0, 0});
        record({0x012D, 2});
        for (int index = 0; index < across * across; ++index) {
            // With 20 across a cell is 500 units wide, and index 21 has its centre at (750, 750).
            const QPolygon outline = MakeOutline(QPointF(index % across + 0.5, index / across + 0.5), kUnits / across);
            std::vector<int> polygon{0x0324, int(outline.size())};
            for (QPoint point : outline)
                polygon.insert(polygon.end(), {point.x(), point.y()});
            record({0x012D, index % 2});
            record(polygon);
            paths.emplace_back().addPolygon(outline);
        }
        words[3] = int(words.size()), words[4] = int(words.size() >> 16);
        std::vector<BYTE> bytes;
        // Low byte first; whatever lies above 16 bits is dropped.
        for (int word : words)
            bytes.insert(bytes.end(), {BYTE(word), BYTE(word >> 8)});
        artwork = PlayMetaFile(bytes, CRect(0, 0, kUnits, kUnits), 1000).artwork;
    }

    static QPolygon MakeOutline(QPointF cell, int side) {
        QPolygon outline;
        // The radius swings between 0.3 and 0.5 of a cell, which makes six petals that never leave
        // it. Steps of 0.1 give 63 points.
        for (double angle = 0; angle < 2 * M_PI; angle += 0.1)
            outline << ((cell + QPointF(std::cos(angle), std::sin(angle)) * (0.4 + 0.1 * std::cos(6 * angle))) * side)
                           .toPoint();
        return outline;
    }

    // Must draw what the metafile says, with the same colours in the same order and no outline, or
    // the ratio compares different pictures.
    void Draw(QImage &image) const {
        QPainter painter(&image);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.scale(double(image.width()) / kUnits, double(image.height()) / kUnits);
        painter.setPen(Qt::NoPen);
        for (std::size_t index = 0; index < paths.size(); ++index) {
            painter.setBrush(index % 2 ? Qt::blue : Qt::red);
            painter.drawPath(paths[index]);
        }
    }

    std::vector<QPainterPath> paths;
    std::shared_ptr<const CArtwork> artwork;
};

void PlayMetafile(benchmark::State &state) {
    const CRosettes rosettes(20);
    QImage image(600, 600, QImage::Format_RGB32);
    const CRect all(0, 0, 600, 600);
    const auto play = [&] {
        CDC dc(&image);
        rosettes.artwork->Draw(dc, all, all);
    };
    MeasureRatio(state, AtMost{1.5}, play, [&] { rosettes.Draw(image); });
}
BENCHMARK(PlayMetafile)->Unit(benchmark::kMillisecond);

void FillWithTiles(benchmark::State &state) {
    const CRosettes rosette(1);
    // The page takes 248 by 351 tiles, 87,048 in all.
    QImage page(4960, 7020, QImage::Format_RGB32), tile(20, 20, QImage::Format_ARGB32_Premultiplied);
    page.fill(Qt::white);
    // What the rosette leaves free stays transparent, so the brush has to blend as well.
    tile.fill(Qt::transparent);
    rosette.Draw(tile);
    const CRect all(0, 0, page.width(), page.height());
    const auto fill = [&] {
        CDC dc(&page, {600, 600});
        rosette.artwork->DrawTiles(dc, all, {20, 20}, {0, 0, 20, 20}, all);
    };
    MeasureRatio(state, AtMost{2}, fill, [&] { QPainter(&page).fillRect(page.rect(), QBrush(tile)); });
}
BENCHMARK(FillWithTiles)->Unit(benchmark::kMillisecond)->Iterations(5);

} // namespace
