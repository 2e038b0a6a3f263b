#pragma once

#include "platform/window/drawing/tools.h"

#include <functional>

class QRectF;
class QSize;

// A picture that is ready to be drawn at any size, on windows, images and pages alike. It never changes.
class CArtwork {
public:
    virtual ~CArtwork() = default;

    // Stretched to a rectangle; only what lies inside the clip, and inside that of the context.
    void Draw(CDC &dc, const CRect &to, const CRect &clip) const;
    // Fills an area of whole tiles; the place is that of the picture inside each of them.
    void DrawTiles(CDC &dc, const CRect &area, CSize tile, const CRect &place, const CRect &clip) const;

    virtual void Paint(QPainter &painter, const QRectF &to) const = 0;
    void DropCopies() const { m_copies.clear(); }

protected:
    // Copies an image that is made once for each size in pixels. False where there are none, or too many.
    bool PaintCopy(QPainter &painter, const QRectF &to, double mostPixels,
                   const std::function<QImage(const QSize &)> &make) const;

private:
    void FillWithTiles(QPainter &painter, const CRect &area, CSize tile, const CRect &place) const;

    mutable std::vector<std::shared_ptr<const QImage>> m_copies; // the newest last
    mutable std::shared_ptr<QImage> m_tile; // the last one; a document stores an image again unless it is the same
    mutable CRect m_tilePlace;
};

// Scaled smoothly, and once for each size. Pages get its pixels as they are.
class CBitmapArtwork : public CArtwork {
public:
    // With a mask, the white of its colour table is see-through.
    explicit CBitmapArtwork(const CBitmap &bitmap, bool mask = false);
    CBitmapArtwork(const CBitmap &bitmap, const CRect &part);
    explicit CBitmapArtwork(const QImage &image);
    ~CBitmapArtwork() override;

    void Paint(QPainter &painter, const QRectF &to) const override;

private:
    std::unique_ptr<QImage> m_image;
};

// A part of a bitmap, or all of it, to a rectangle, or to where it lies in the bitmap.
BOOL DrawBitmap(CDC *dc, const CBitmap &bitmap, const RECT *to = nullptr, const RECT *from = nullptr);
inline CSize GetBitmapSize(const CBitmap &bitmap) { return bitmap.GetSize(); }
