/*
 * Holds a table of file kinds and answers lookups in it both ways: from a number to its
 * description, extensions or members, and from a file name to a number. A group has no extensions
 * in its own row; they are gathered from its members on request. Table texts go through
 * ExpandTerms at each use rather than once.
 */
#include "core/files/file_kinds.h"

#include "core/files/paths.h"
#include "core/terms/terms.h"
#include "core/texts/texts.h"

namespace {

struct FileKindRow {
    int kind;
    const char *description;
    const char *extensions;
    std::initializer_list<int> members = {};
};

// The order of the rows counts: FileKindFromName takes the first one with a matching extension.
const FileKindRow kFileKinds[] = {
    {kAnimAllDbaFile, "Anim-all .dba", "dba"},
    {kAnimAllMasFile, "Anim-all .mas", "mas"},
    {kCompupedFile, "Compuped 4", "crc"},
    {kGedcomFile, "GEDCOM", "ged"},
    {kKcbsFile, "KCBS v4 database", "dtl"},
    {kEnhancedMetafile, "enhanced metafile", "emf"},
    {kMetafile, "metafile", "wmf"},
    {kJpegFile, "JPEG image", "jpg,jpe,jpeg"},
    {kPngFile, "PNG image", "png"},
    {kProtectedGraphicsFile, "protected graphics", "mgf"},
    {kBitmapFile, "Windows bitmap", "bmp"},
    {kPdfFile, "PDF", "pdf"},
    {kTextFile, "text", "txt,csv"},
    {kXmlFile, "XML", "xml"},
    {kDatabaseFile, "~FixedAnimal~ Database", "~ext~"},
    {kTextFiles, "", "", {kOtherTextFile, kTextFile}},
    {kPictureFiles,
     "picture",
     "",
     {kBitmapFile, kJpegFile, kEnhancedMetafile, kMetafile, kProtectedGraphicsFile, kPdfFile}},
    {kBitmapFiles, "bitmap", "", {kBitmapFile, kJpegFile, kPngFile}},
};

const FileKindRow *FindKind(int kind) {
    for (const FileKindRow &row : kFileKinds)
        if (row.kind == kind)
            return &row;
    return nullptr;
}

} // namespace

CString GetFileKindDescription(int kind) {
    const FileKindRow *row = FindKind(kind);
    return row ? ExpandTerms(row->description) : CString();
}

CString GetFileKindExtensions(int kind, BOOL firstOnly) {
    // A number in the range but without a row, such as 5 or 18, gives an empty text instead.
    if (kind < 1 || kind > kLastFileKind)
        return "???";
    const FileKindRow *row = FindKind(kind);
    if (!row)
        return {};
    CString extensions = ExpandTerms(row->extensions);
    // Members are asked for their full lists, and the first item is cut out only at the end.
    // kBitmapFiles gives "bmp,jpg,jpe,jpeg,png", or "bmp" with firstOnly.
    for (int member : row->members)
        AppendWithSeparator(extensions, GetFileKindExtensions(member, FALSE).View(), ",");
    return firstOnly ? GetCommaListItem(extensions.View(), 0) : extensions;
}

CUIntArray GetFileSubKinds(int kind) {
    CUIntArray kinds;
    if (const FileKindRow *row = FindKind(kind))
        for (int member : row->members)
            kinds.Add(member);
    return kinds;
}

int FileKindFromName(const CString &path) {
    CString name;
    SplitFolderAndName(path, nullptr, &name);
    // Searched in the name alone, so that the dot in "/a.b/readme" isn't taken for the start of an
    // extension.
    const int dot = name.ReverseFind('.');
    if (dot < 0)
        return kAnyFile;
    for (const FileKindRow &row : kFileKinds)
        if (FindCommaListItem(ExpandTerms(row.extensions).View(), name.Mid(dot + 1).View()) >= 0)
            return row.kind;
    return kAnyFile;
}
