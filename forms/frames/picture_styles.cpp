/*
 * Finds the picture files behind the named border and corner styles, and lists the names that can
 * be chosen. The stem of a file is a style name with or without a suffix for its place: listing
 * cuts the suffix off, searching puts it on. The border and corner functions at the end choose a
 * folder, and for lists the places, and leave the work to the general pair above them.
 */
#include "forms/frames/picture_styles.h"

#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/texts/numbers.h"
#include "ui/framework/drawing/item_face.h"

#include <map>
#include <set>

namespace {

CString GetBorderFolder() { return CombinePath(GetProgramFolder(), "BorderStyles"); }
CString GetCornerFolder() { return CombinePath(GetProgramFolder(), "CornerStyles"); }

// A place that is not between kCentre and kBottomLeft is taken for the top left corner.
CString GetSuffix(int place) {
    if (place == kCentre)
        return "_centred";
    return "_" + CompassPositionName(place > kCentre && place <= kBottomLeft ? place : kTopLeft);
}

CStringArray ListPictures(const CString &folder) {
    CStringArray files;
    ListFilesOfKind(folder, files);
    return files;
}

// Cuts at the first dot, not the last: "Paws.old.bmp" has the stem "Paws".
CString GetStem(const CString &file) { return file.SpanExcluding("."); }

} // namespace

const CStringArray &GetBuiltInPictureStyles() {
    static const CStringArray names{"Solid", "Rectangle", "Ellipse", "Hollow Ellipse"};
    return names;
}

// The shape is the position in the list of names, so that list must keep the order of
// EBuiltInShape. When nothing matches, *shape stays as it was.
BOOL FindBuiltInPictureStyle(const CString &name, int *shape) {
    const CStringArray &names = GetBuiltInPictureStyles();
    for (int i = 0; i < names.GetSize(); ++i)
        if (names[i].CompareNoCase(name) == 0) {
            if (shape)
                *shape = i;
            return TRUE;
        }
    return FALSE;
}

CStringArray ListPictureStyles(const CString &folder, std::span<const int> places) {
    // The set sorts the names and drops duplicates: the files of four edges give one style.
    std::set<CString> styles(GetBuiltInPictureStyles().begin(), GetBuiltInPictureStyles().end());
    for (const CString &file : ListPictures(folder)) {
        CString stem = GetStem(file);
        for (const int place : places)
            if (const CString suffix = GetSuffix(place); stem.Right(suffix.GetLength()).CompareNoCase(suffix) == 0)
                stem = stem.Left(stem.GetLength() - suffix.GetLength());
        // A file named like a shape adds no second entry, nor does one whose name is only a
        // suffix.
        if (!stem.IsEmpty() && !FindBuiltInPictureStyle(stem))
            styles.insert(stem);
    }
    CStringArray names;
    for (const CString &style : styles)
        names.Add(style);
    return names;
}

CString FindPictureStyleFile(const CString &folder, const CString &name, int place) {
    const auto find = [&](const CString &stem) {
        for (const CString &file : ListPictures(folder))
            if (!stem.IsEmpty() && GetStem(file).CompareNoCase(stem) == 0)
                return CombinePath(folder, file);
        return CString();
    };
    // Every paint of a frame asks for all its pieces: too often to read the folder.
    static std::map<CString, CString> found;
    const CString stem = name + GetSuffix(place);
    CString &path = found[folder + "/" + stem];
    // A remembered path is used only while its file exists; an empty one is looked up again, so a
    // picture added later is found.
    if (path.IsEmpty() || !FileExists(path))
        path = find(stem);
    // The file for every place comes second: for Paws at the top, "Paws_n" is tried before "Paws".
    return path.IsEmpty() ? find(name) : path;
}

CStringArray GetBorderStyleNames() {
    constexpr int kEdges[] = {kTop, kBottom, kRight, kLeft};
    return ListPictureStyles(GetBorderFolder(), kEdges);
}

CStringArray GetCornerStyleNames() {
    constexpr int kCorners[] = {kTopLeft, kTopRight, kBottomLeft, kBottomRight};
    return ListPictureStyles(GetCornerFolder(), kCorners);
}

CString FindBorderStyleFile(const CString &name, int place) {
    return FindPictureStyleFile(GetBorderFolder(), name, place);
}

CString FindCornerStyleFile(const CString &name, int place) {
    return FindPictureStyleFile(GetCornerFolder(), name, place);
}
