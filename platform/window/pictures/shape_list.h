#pragma once

// Private to the layer.

#include "platform/window/pictures/artwork.h"

#include <QPainter>
#include <QPainterPath>

// What is left of a picture for drawing on: the path, cut by what was left before.
struct CShapeClip {
    QPainterPath path;
    std::shared_ptr<const CShapeClip> before;
    int depth = 1;
    double effort = 0; // with those before it
};

struct CShape {
    QPainterPath path = {};
    QPen pen = Qt::NoPen;
    QBrush brush = {};
    std::shared_ptr<const CBitmapArtwork> bitmap = {}; // in place of the three, on the unit square
    QTransform transform = {};                         // to the units of the picture
    std::shared_ptr<const CShapeClip> clip = {};
    QPainter::CompositionMode mode = QPainter::CompositionMode_SourceOver;
};

// How long they take to draw, in fillings of the whole frame.
double GetPathEffort(const QPainterPath &path, const QTransform &transform, const QRectF &frame, const QPen &pen);
double GetEffort(const CShape &shape, const QRectF &frame); // without its clip

// What a metafile draws, in its order.
class CShapeList : public CArtwork {
public:
    // The frame is what it shows, in the units of the picture. What takes some effort is drawn once for each size.
    CShapeList(std::vector<CShape> shapes, const QRectF &frame, QSizeF inches, double effort);
    void Paint(QPainter &painter, const QRectF &to) const override;

private:
    void PaintShapes(QPainter &painter, const QRectF &to) const;
    QImage PaintOn(QColor paper) const;
    QImage Flatten() const;

    std::vector<CShape> m_shapes;
    QRectF m_frame;
    QSizeF m_inches;
    double m_effort;
    bool m_isCopied;
    bool m_combinesPixels;
    mutable std::unique_ptr<CBitmapArtwork> m_flattened; // pages can't combine pixels
};
