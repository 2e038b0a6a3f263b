/*
 * Loads a BMP file and swaps entries of its colour table for colours of the desktop, leaving the
 * pixels alone. The loaders by id and by name end in the one that takes the bytes.
 */
#include "pictures/bitmaps/remapped_bitmap.h"

#include "pictures/bitmaps/dib.h"
#include "platform/data/resources/embedded_files.h"
#include "platform/window/pictures/bitmap_rows.h"

#include <algorithm>

CBitmap LoadRemappedBitmap(CBytes file, std::span<const CColourMapEntry> map) {
    constexpr std::size_t kMostColours = 16;
    CDib dib;
    if (!dib.LoadFromMemory(file))
        return {};
    CBitmap bitmap = dib.GetBitmap();
    std::vector<COLORREF> colours = dib.GetColourTable();
    // Each entry is looked up once by its original value, so a desktop colour that is itself in
    // the map isn't replaced again. Entries not in the map stay.
    for (COLORREF &colour : std::span(colours).first(std::min(colours.size(), kMostColours)))
        if (const auto entry = std::ranges::find(map, colour, &CColourMapEntry::colour); entry != map.end())
            colour = GetSysColor(entry->systemColour);
    // Without a colour table there is nothing to remap, and the bitmap is returned as loaded.
    if (!colours.empty())
        SetColourTable(bitmap, colours);
    return bitmap;
}

CBitmap LoadRemappedBitmapByName(std::string_view name, std::span<const CColourMapEntry> map) {
    const auto files = EmbeddedFiles();
    const auto file = std::ranges::find(files, name, &CEmbeddedFile::name);
    if (file == files.end())
        return {};
    return LoadRemappedBitmap({reinterpret_cast<const BYTE *>(file->text.data()), file->text.size()}, map);
}

CBitmap LoadRemappedBitmapById(UINT id, std::span<const CColourMapEntry> map) {
    return LoadRemappedBitmapByName("bitmap_" + std::to_string(id) + ".bmp", map);
}
