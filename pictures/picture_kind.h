#pragma once

#include "pictures/picture_options.h"
#include "platform/data/base/string.h"
#include "platform/data/files/byte_reader.h"

#include <memory>

class CArtwork;
class CByteBuffer;
class CDC;

// What bitmaps and metafiles have in common, once they are loaded. The members are explained at CPicture.
class CPictureKind {
public:
    virtual ~CPictureKind() = default;

    BOOL IsLoaded() const { return m_artwork != nullptr; }
    std::int64_t GetMemorySize() const { return m_memorySize; }
    virtual CString GetDescription() const = 0;

    virtual double GetScaleX() const = 0;
    virtual double GetScaleY() const = 0;
    virtual CSize GetScaledSize(double dotsPerInchX, double dotsPerInchY) const = 0;

    BOOL Draw(CDC *dc, const RECT &rect, const RECT &clip, POINT offset = {}) const;
    // The area consists of whole tiles.
    void DrawTiles(CDC *dc, const CRect &area, CSize tile, const RECT &clip, POINT offset) const;

protected:
    virtual CRect Place(const CDC * /*dc*/, const CRect &rect) const { return rect; }

    static int ToDots(double dots); // to the nearest, of a size that still can be added to
    // Only a plain file with that signature at that place is read to its end.
    static BOOL ReadFileWith(std::string_view signature, int place, const CString &path, CByteBuffer &buffer);

    std::shared_ptr<const CArtwork> m_artwork;
    std::int64_t m_memorySize = 0;
};
