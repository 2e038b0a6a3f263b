#pragma once

// Private to the layer: what is drawn, with its colours or in grey.

#include "platform/window/core/convert.h"
#include "platform/window/drawing/greys.h"

#include <QBrush>
#include <QImage>
#include <QPen>

QColor ToGrey(const QColor &colour);
QBrush ToGrey(QBrush brush);
QPen ToGrey(QPen pen);
QImage ToGrey(const QImage &image);

template <class T> T GetInk(const T &original) { return g_drawsInGrey ? ToGrey(original) : original; }
inline QColor GetInk(COLORREF colour) { return GetInk(ToQt(colour)); }
