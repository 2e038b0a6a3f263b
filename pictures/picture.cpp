/*
 * Holds one picture in whichever of three kinds accepts its content, and hands questions and
 * drawing on to that kind. A load clears all three and then tries them in turn until one succeeds.
 * GetKind finds the loaded one afterwards, and the other methods go through it, with fallback
 * values for an empty picture. Tiling works out one tile and the area to cover here, and leaves
 * the painting to the kind.
 */
#include "pictures/picture.h"

#include "core/containers/byte_buffer.h"
#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/program/preferences.h"
#include "core/texts/texts.h"
#include "ui/framework/drawing/item_face.h"
#include "ui/framework/drawing/scaling.h"

#include <tuple>

namespace {

// From where to where tiles reach along one side, in step with a first one.
std::pair<int, int> SpanTiles(int first, int length, int from, int to, bool wholeOnly) {
    // Adding length - 1 rounds the division up, so tiles may reach past the ends; without it only
    // whole tiles count. With a first tile at 40, a length of 30 and a side from 0 to 110, whole
    // tiles reach from 10 to 100, cut ones from -20 to 130. The length must not be 0.
    const int cut = wholeOnly ? 0 : length - 1;
    return {first - (first - from + cut) / length * length, first + (to - first + cut) / length * length};
}

} // namespace

BOOL CPicture::LoadFile(const CString &name, const CPictureOptions &options) {
    Clear();
    const CString path = FindFileInFolders(name, GetPictureSearchPath());
    // The name only tells whether the file is protected; what it contains is told from the bytes
    // in LoadFromMemory.
    if (FileKindFromName(name) == kProtectedGraphicsFile) {
        CByteBuffer buffer;
        std::int64_t size = 0;
        return GetFileSizeIfRegular(path, size) && buffer.LoadProtectedFile(path) &&
               LoadFromMemory({buffer.GetData(), buffer.GetSize()}, options);
    }
    // The chain stops at the first kind that loads, so no two are loaded at once. An enhanced
    // metafile is given only the scale, as its colours cannot be changed.
    return m_enhancedMetafile.LoadFile(path, options.scale) || m_metafile.LoadFile(path, options) ||
           m_dib.LoadFile(path, options);
}

BOOL CPicture::LoadFromMemory(CBytes bytes, const CPictureOptions &options) {
    Clear();
    return m_enhancedMetafile.LoadFromMemory(bytes, options.scale) || m_metafile.LoadFromMemory(bytes, options) ||
           m_dib.LoadFromMemory(bytes, options);
}

void CPicture::Clear() {
    m_dib.Clear();
    m_metafile.Clear();
    m_enhancedMetafile.Clear();
}

const CPictureKind *CPicture::GetKind() const {
    for (const CPictureKind *kind :
         std::initializer_list<const CPictureKind *>{&m_dib, &m_metafile, &m_enhancedMetafile})
        if (kind->IsLoaded())
            return kind;
    return nullptr;
}

std::int64_t CPicture::GetMemorySize() const { return IsLoaded() ? GetKind()->GetMemorySize() : 0; }
CString CPicture::GetDescription() const { return IsLoaded() ? GetKind()->GetDescription() : CString(); }
double CPicture::GetScaleX() const { return IsLoaded() ? GetKind()->GetScaleX() : 1; }
double CPicture::GetScaleY() const { return IsLoaded() ? GetKind()->GetScaleY() : 1; }

CSize CPicture::GetScaledSize(double dotsPerInchX, double dotsPerInchY) const {
    return IsLoaded() ? GetKind()->GetScaledSize(dotsPerInchX, dotsPerInchY) : CSize(1, 1);
}

BOOL CPicture::Draw(CDC *dc, const RECT &rect, const RECT &clip, POINT offset) const {
    return IsLoaded() && GetKind()->Draw(dc, rect, clip, offset);
}

void CPicture::DrawTiled(CDC *dc, const RECT &rect, const RECT &clip, POINT offset, SIZE tileSize,
                         const CTiling &tiling) const {
    const CSize size = tiling.fit ? FitSizeToDC(dc, CRect(rect).Size(), tileSize) : CSize(tileSize);
    const CRect first = AlignRectInRect(size.cx, size.cy, rect, 0, 0, tiling.place);
    // Tiles without width or height must stop here, since SpanTiles divides by both.
    if (!IsLoaded() || size.cx < 1 || size.cy < 1 || first.IsRectEmpty())
        return;
    // In the other modes the area stays that of the single tile.
    CRect area = first;
    if (tiling.mode == kWholeTiles || tiling.mode == kCutTiles) {
        const bool wholeOnly = tiling.mode == kWholeTiles;
        std::tie(area.left, area.right) = SpanTiles(first.left, first.Width(), rect.left, rect.right, wholeOnly);
        std::tie(area.top, area.bottom) = SpanTiles(first.top, first.Height(), rect.top, rect.bottom, wholeOnly);
    }
    // The shift moves the finished area as a whole, so it does not change how many tiles there
    // are.
    GetKind()->DrawTiles(dc, area + tiling.shift, first.Size(), clip, offset);
}

CString GetPictureSearchPath() {
    CString path = g_strDefaultPictureFolder;
    AppendWithSeparator(path, GetProgramFolder(), ";");
    return path;
}
