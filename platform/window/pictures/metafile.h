#pragma once

// Metafiles are records of drawing calls. They are played once, when they are read, into a list of ready shapes. A
// record that is too short for what it states is skipped; one whose own size is wrong ends the picture. Escapes are
// never carried out.
//
//   16 bits:   WORD 1 or 2 | WORD 9 | WORD | DWORD size in words | WORD objects | DWORD | WORD | records
//              a record: DWORD size in words | WORD function | its arguments, the last one first
//   enhanced:  records, of which the first is the header
//              a record: DWORD function | DWORD size in bytes | its arguments

#include "platform/data/files/byte_reader.h"
#include "platform/window/pictures/artwork.h"

#include <optional>

struct CMetafile {
    std::shared_ptr<const CArtwork> artwork; // null when it was refused
    double width = 0, height = 0;            // inches
    std::size_t size = 0;                    // bytes
};

// The box is what it shows, in its own units.
CMetafile PlayMetaFile(CBytes bytes, const CRect &box, int unitsPerInch);
CMetafile PlayEnhMetaFile(CBytes bytes);

// The records of a metafile of 16 bits, which lie within the bytes; nothing when its header is refused.
std::optional<CBytes> GetMetaFileRecords(CBytes bytes);
// Until the callback returns false.
void ForEachMetaFileRecord(CBytes records, const std::function<bool(WORD function, CBytes arguments)> &each);
