/*
 * Draws a loaded artwork into a rectangle or as tiles, and gives derived kinds a rounding and a
 * file check.
 */
#include "pictures/picture_kind.h"

#include "core/containers/byte_buffer.h"
#include "core/files/files.h"
#include "platform/window/pictures/artwork.h"

BOOL CPictureKind::Draw(CDC *dc, const RECT &rect, const RECT &clip, POINT offset) const {
    if (!m_artwork || CRect(rect).IsRectEmpty())
        return FALSE;
    m_artwork->Draw(*dc, Place(dc, rect) - offset, CRect(clip) - offset);
    return TRUE;
}

// Unlike Draw, this doesn't test m_artwork, so call it only when IsLoaded().
void CPictureKind::DrawTiles(CDC *dc, const CRect &area, CSize tile, const RECT &clip, POINT offset) const {
    m_artwork->DrawTiles(*dc, area - offset, tile, Place(dc, CRect({}, tile)), CRect(clip) - offset);
}

int CPictureKind::ToDots(double dots) {
    // The cap keeps the conversion within int; 2.5 gives 3, and zero or less gives 0.
    constexpr double kMost = 1 << 28;
    return dots > 0 ? int(std::min(dots, kMost) + 0.5) : 0;
}

BOOL CPictureKind::ReadFileWith(std::string_view signature, int place, const CString &path, CByteBuffer &buffer) {
    std::int64_t size = 0;
    if (!GetFileSizeIfRegular(path, size))
        return FALSE;
    const CFileStream file(OpenFileStream(path, "rb"));
    // With place 2 and four bytes of signature, six are read and the last four must match.
    std::string start(place + signature.size(), '\0');
    return file && fread(start.data(), 1, start.size(), file.get()) == start.size() && start.ends_with(signature) &&
           buffer.LoadFile(path);
}
