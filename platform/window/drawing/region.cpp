/*
 * Holds a region as a QRegion of its own on the heap and converts rectangles on the way in and
 * out; m_region is never null, as each constructor fills it.
 */
#include "platform/window/core/convert.h"
#include "platform/window/drawing/tools.h"

#include <QRegion>

CRgn::CRgn() : m_region(new QRegion) {}
CRgn::CRgn(const RECT &rect) : m_region(new QRegion(ToQt(rect))) {}
CRgn::CRgn(const CRgn &other) : m_region(new QRegion(*other.m_region)) {}
CRgn &CRgn::operator=(const CRgn &other) { return *m_region = *other.m_region, *this; }
// Defined here, where QRegion is a complete type, which unique_ptr needs to delete it.
CRgn::~CRgn() = default;

void CRgn::Subtract(const CRgn &other) { *m_region -= *other.m_region; }

std::vector<CRect> CRgn::GetRects() const {
    std::vector<CRect> rects;
    for (const QRect &rect : *m_region)
        rects.push_back(FromQt(rect));
    return rects;
}
