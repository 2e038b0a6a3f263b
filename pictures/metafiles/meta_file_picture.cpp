/*
 * Loads placeable and enhanced metafiles and keeps them as artwork with a size in inches. A
 * placeable one is copied without its header, the colours in its records are changed in that copy,
 * and only then is it played; an enhanced one is played as it comes, its colours untouched. Both
 * end in Take, which stores the result and tells whether there is one. The last function only
 * renames picture paths and shares nothing with the rest.
 */
#include "pictures/metafiles/meta_file_picture.h"

#include "core/containers/byte_buffer.h"
#include "platform/window/pictures/metafile.h"
#include "ui/framework/drawing/item_face.h"
#include "ui/framework/drawing/scaling.h"

#include <cstring>

namespace {

// The first is the DWORD 0x9AC6CDD7 as it lies in the file, low byte first.
constexpr std::string_view kPlaceableSignature = "\xD7\xCD\xC6\x9A", kEnhancedSignature = " EMF";
constexpr int kPlaceableHeaderSize = 22, kEnhancedSignatureAt = 40;

// Offsets are in bytes. The colour of a pen is at 6, behind a style of 2 bytes and a width of 4;
// that of a brush is at 2, behind its style.
struct CColourPlace {
    WORD function;
    std::size_t offset; // in its arguments
};
// Background, text, two fills, pixel, pen, brush.
constexpr CColourPlace kColourPlaces[] = {{0x0201, 0}, {0x0209, 0}, {0x0419, 0}, {0x0548, 2},
                                          {0x041F, 0}, {0x02FA, 6}, {0x02FC, 2}};
constexpr WORD kPaletteRecord = 0x00F7;
constexpr WORD kBitmapRecords[] = {0x0142, 0x0940, 0x0B41, 0x0D33, 0x0F43};

// Where red, green and blue stand in the records; nowhere when they hold a bitmap.
std::vector<BYTE *> FindColours(std::span<BYTE> records) {
    std::vector<BYTE *> colours;
    ForEachMetaFileRecord(records, [&](WORD function, CBytes arguments) {
        if (std::ranges::count(kBitmapRecords, function)) {
            // Colours found before the bitmap are dropped too, so that a bitmap late in the
            // records still leaves everything unchanged.
            colours.clear();
            return false;
        }
        std::size_t offset = 0, count = 0;
        const CColourPlace *place = std::ranges::find(kColourPlaces, function, &CColourPlace::function);
        if (place != std::end(kColourPlaces))
            offset = place->offset, count = 1;
        else if (function == kPaletteRecord && arguments.size() >= 4)
            offset = 4, count = CByteReader(arguments).From(2).Word();
        // A record too short for its colours is passed over whole: a palette that claims 2 entries
        // needs 4 + 4 * 2 = 12 bytes of arguments. The arguments are a read-only view into the
        // records, so their distance from the start gives the place to write to.
        if (offset + 4 * count <= arguments.size())
            for (std::size_t i = 0; i < count; ++i)
                colours.push_back(&records[arguments.data() - records.data() + offset + 4 * i]);
        return true;
    });
    return colours;
}

COLORREF GetColour(const BYTE *bytes) { return RGB(bytes[0], bytes[1], bytes[2]); }

} // namespace

bool RecolourMetaFileRecords(std::span<BYTE> records, const CPictureOptions &options) {
    const std::vector<BYTE *> colours = FindColours(records);
    const auto blacks = std::ranges::count(colours, RGB(0, 0, 0), GetColour);
    const auto whites = std::ranges::count(colours, RGB(255, 255, 255), GetColour);
    // Counted before anything is changed. Three blacks and two whites among five places give true;
    // whites alone, or no colours, give false, as does a single grey.
    const bool blackAndWhite = blacks > 0 && blacks + whites == std::ssize(colours);
    for (BYTE *bytes : colours) {
        const bool replaced = blackAndWhite && options.HasColour() && GetColour(bytes) == RGB(0, 0, 0);
        const COLORREF colour = options.LightenColour(replaced ? options.colour : GetColour(bytes));
        // The fourth byte stays as it is; in a palette entry it holds flags, not colour.
        bytes[0] = BYTE(GetRValue(colour)), bytes[1] = BYTE(GetGValue(colour)), bytes[2] = BYTE(GetBValue(colour));
    }
    return blackAndWhite;
}

CSize CVectorPicture::GetScaledSize(double dotsPerInchX, double dotsPerInchY) const {
    // A width of 2 inches at a scale of 1.5 and 96 dots per inch comes to 288 dots.
    return {ToDots(m_width * m_scale * dotsPerInchX), ToDots(m_height * m_scale * dotsPerInchY)};
}

BOOL CVectorPicture::Take(const CMetafile &metafile, double scale) {
    m_artwork = metafile.artwork;
    m_memorySize = metafile.size;
    m_width = metafile.width, m_height = metafile.height;
    m_scale = scale;
    return IsLoaded();
}

BOOL CMetaFilePicture::LoadFile(const CString &path, const CPictureOptions &options) {
    CByteBuffer buffer;
    // The result is not looked at here, because LoadFromMemory checks size and signature itself.
    ReadFileWith(kPlaceableSignature, 0, path, buffer);
    return LoadFromMemory({buffer.GetData(), buffer.GetSize()}, options);
}

BOOL CMetaFilePicture::LoadFromMemory(CBytes bytes, const CPictureOptions &options) {
    Clear();
    if (bytes.size() < kPlaceableHeaderSize ||
        std::memcmp(bytes.data(), kPlaceableSignature.data(), kPlaceableSignature.size()) != 0)
        return FALSE;
    CByteReader header = CByteReader(bytes).From(6);
    // The braces matter: they make the four reads run from left to right, which the order left,
    // top, right, bottom relies on.
    const CRect box{header.Short(), header.Short(), header.Short(), header.Short()};
    const int unitsPerInch = std::max<int>(header.Word(), 1);

    // The bytes passed in are read-only, so recolouring needs a copy of its own. The records are
    // then looked up inside this copy, and what is played has the new colours.
    std::vector<BYTE> metafile(bytes.begin() + kPlaceableHeaderSize, bytes.end());
    const std::optional<CBytes> records = GetMetaFileRecords(metafile);
    if (box.IsRectEmpty() || !records)
        return FALSE;
    m_blackAndWhite = RecolourMetaFileRecords(
        std::span(metafile).subspan(records->data() - metafile.data(), records->size()), options);
    m_box = box.Size();
    return Take(PlayMetaFile(metafile, box, unitsPerInch), options.scale);
}

CRect CMetaFilePicture::Place(const CDC *dc, const CRect &rect) const {
    const CSize size = FitSizeToDC(dc, rect.Size(), m_box);
    return AlignRectInRect(size.cx, size.cy, rect, 0, 0, kCentre);
}

BOOL CEnhMetaFilePicture::LoadFile(const CString &path, double scale) {
    CByteBuffer buffer;
    ReadFileWith(kEnhancedSignature, kEnhancedSignatureAt, path, buffer);
    return LoadFromMemory({buffer.GetData(), buffer.GetSize()}, scale);
}

BOOL CEnhMetaFilePicture::LoadFromMemory(CBytes bytes, double scale) { return Take(PlayEnhMetaFile(bytes), scale); }

void ChangeExtensionToMgf(CString &path) {
    for (const CString extension : {".jpg", ".jpe", ".jpeg", ".bmp", ".wmf", ".emf"}) {
        const int stemLength = path.GetLength() - extension.GetLength();
        // The dot is compared as well, so "a.jpeg" does not match ".jpe" but goes on to ".jpeg"
        // and becomes "a.mgf". A path that is nothing but an extension stays unchanged, as it has
        // no stem.
        if (stemLength > 0 && path.Mid(stemLength).CompareNoCase(extension) == 0) {
            path = path.Left(stemLength) + ".mgf";
            return;
        }
    }
}
