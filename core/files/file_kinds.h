#pragma once

#include "platform/data/base/collections.h"

// The kinds of files that the program reads and writes. Their numbers stand in settings.
enum FileKind : int {
    kAnyFile = 0,
    kAnimAllDbaFile = 1,
    kAnimAllMasFile = 2,
    kCompupedFile = 3,
    kGedcomFile = 4,
    kKcbsFile = 6,
    kEnhancedMetafile = 7,
    kMetafile = 8,
    kJpegFile = 9,
    kPngFile = 10,
    kProtectedGraphicsFile = 11,
    kBitmapFile = 12,
    kPdfFile = 14,
    kOtherTextFile = 18, // without an extension of its own
    kTextFile = 19,
    kXmlFile = 21,
    kDatabaseFile = 22,
    kTextFiles = 23,    // a group
    kPictureFiles = 24, // a group
    kBitmapFiles = 25,  // a group
    kLastFileKind = 25
};

// "JPEG image"; empty for a number without a kind.
CString GetFileKindDescription(int kind);
// "jpg,jpe,jpeg", or only the first of them; "???" for a number outside the table.
CString GetFileKindExtensions(int kind, BOOL firstOnly);
// The kinds of a group, in the order in which they are offered.
CUIntArray GetFileSubKinds(int kind);
// By the text after the last "."; 0 when no kind has it.
int FileKindFromName(const CString &path);
