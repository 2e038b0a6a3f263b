#pragma once

#include "pictures/cached_picture.h"

#include "platform/data/base/geometry.h"

#include <memory>

class CDC;

// A picture in a line of text. One that can't be loaded takes its room all the same, and says what is missing.
class CMarkupPicture {
public:
    // "file|width|height|place"; null for anything else.
    static std::shared_ptr<CMarkupPicture> FromTag(const CString &argument, const CDC &dc);

    // Settles what the tag left open. One with a given height may be as wide as a line; -1: no limit.
    void FitInto(const CDC &dc, int width, int heightLimit, int lineWidth);
    CSize GetSize() const { return m_size; }
    const CString &GetPath() const { return m_path; }
    bool IsLoaded() const { return m_picture.GetPicture(); }
    void Draw(CDC &dc, const CRect &rect, const CRect &clip) const;

private:
    static constexpr int kOpen = -1;

    CSize Fit(const CDC &dc, CSize box) const;
    void DrawError(CDC &dc, const CRect &rect) const;

    CString m_path;
    CCachedPicture m_picture;
    CSize m_size{kOpen, kOpen};
    int m_position = 0; // EPlace
};
