/*
 * Splits, joins and normalises paths as text, and searches the disk for files whose stored name
 * may differ in folder or letter case. SplitFolderAndName and SplitNameAndExtension both start
 * from LastComponent. FindFileInFolders tries the listed folders and then turns to
 * FindFileIgnoringCase, which walks a path from the top and lets FindEntry look up components that
 * don't exist as written.
 */
#include "core/files/paths.h"

#include "core/files/files.h"
#include "core/texts/texts.h"
#include "platform/data/base/code_page.h"
#include "platform/data/system/system.h"

#include <filesystem>

namespace {

constexpr char kSeparators[] = "/\\";

bool HasDriveLetter(const CString &path) {
    return path.GetLength() >= 2 && path[1] == ':' && (path[0] | 0x20) >= 'a' && (path[0] | 0x20) <= 'z';
}

// Without a separator, npos + 1 wraps round to 0, so the whole path is the last component.
int LastComponent(const CString &path) { return int(path.View().find_last_of(kSeparators) + 1); }

// The separator after the folder is checked too, or "/data2/x" would count as below "/data". A
// folder doesn't lie below itself.
bool LiesBelow(const CString &path, const CString &folder) {
    const int length = folder.GetLength();
    return path.GetLength() > length && path.View().substr(0, length) == folder.View() &&
           (folder == "/" || path[length] == '/');
}

CStringArray SplitFolders(const CString &folders) {
    CStringArray list;
    SplitText(folders.View(), list, ";", kTrimItems, -1, '(', ')');
    return list;
}

// The entry of a folder that has this name, exactly or but for its letter case; empty when there is none.
CString FindEntry(const CString &folder, const CString &name) {
    const CString exact = CombinePath(folder, name);
    CFindDataList entries;
    entries.AddMatches(exact);
    const CFindData *found = nullptr;
    // The name has served as a mask, so each entry is compared with it again: a "?" or "*" in it
    // could bring in others.
    for (const CFindData &entry : entries) {
        if (entry.name == name)
            return exact;
        if (!found && entry.name.CompareNoCase(name) == 0)
            found = &entry;
    }
    return found ? CombinePath(folder, found->name) : CString();
}

} // namespace

CString NormalisePath(const CString &path) {
    CString result = path;
    result.Trim();
    result.Replace('\\', '/');
    while (result.GetLength() > 1 && result[result.GetLength() - 1] == '/')
        result.Delete(result.GetLength() - 1);
    return result;
}

CString CombinePath(const CString &folder, const CString &name) {
    const CString first = NormalisePath(folder), second = NormalisePath(name);
    if (first.IsEmpty())
        return second;
    return first == "/" ? first + second : first + "/" + second;
}

BOOL IsRelativePath(const CString &path) {
    return !path.IsEmpty() && path[0] != '/' && path[0] != '\\' && !HasDriveLetter(path);
}

BOOL SplitFolderAndName(const CString &path, CString *folder, CString *name) {
    const int start = LastComponent(path);
    // In "/p/x.jpg" the last component starts at 3: folder "/p", name "x.jpg". Both parts are
    // copied out before either is stored, so an output may be the path itself.
    const CString folderPart = start == 1 ? CString("/") : path.Left(start - 1);
    const CString namePart = path.Mid(start);
    if (folder)
        *folder = folderPart;
    if (name)
        *name = namePart;
    return start > 0;
}

CString GetFolderOfPath(const CString &path) {
    CString folder;
    SplitFolderAndName(path, &folder, nullptr);
    return folder;
}

BOOL SplitNameAndExtension(const CString &path, CString *stem, CString *extension) {
    // A dot before the last component belongs to a folder: in "/a.b/readme" it stands at 2, the
    // component starts at 5, and there is no extension.
    const int last = path.ReverseFind('.'), dot = last < LastComponent(path) ? -1 : last;
    const CString stemPart = dot < 0 ? path : path.Left(dot);
    const CString extensionPart = dot < 0 ? CString() : path.Mid(dot + 1);
    if (stem)
        *stem = stemPart;
    if (extension)
        *extension = extensionPart;
    return dot >= 0;
}

CString ChangeFileExtension(const CString &path, const CString &extension) {
    CString stem;
    return SplitNameAndExtension(path, &stem, nullptr) ? stem + "." + extension : CString();
}

CString PathBelowFolder(const CString &path, const CString &folder) {
    // Nothing is checked here; the caller makes sure that the path lies below the folder.
    // "/data/x" below "/data" loses 6 characters.
    return path.Mid(folder == "/" ? 1 : folder.GetLength() + 1);
}

CString MakePathRelativeToFolders(const CString &path, const CString &folders) {
    if (IsRelativePath(path))
        return path;
    for (const CString &item : SplitFolders(folders)) {
        const CString folder = NormalisePath(item);
        if (LiesBelow(path, folder))
            return PathBelowFolder(path, folder);
    }
    return path;
}

CString FindFileInFolders(const CString &name, const CString &folders) {
    if (!IsRelativePath(name))
        return name;
    const CStringArray list = SplitFolders(folders);
    for (const CString &folder : list)
        if (const CString path = CombinePath(folder, name); IsPlainFile(path))
            return path;
    // Comes after all folders have been tried for the exact name, so an exact match in a later
    // folder goes before a near one in an earlier folder.
    for (const CString &folder : list)
        if (const CString path = FindFileIgnoringCase(CombinePath(folder, name)); !path.IsEmpty())
            return path;
    return name;
}

CString FindFileIgnoringCase(const CString &path) {
    CStringArray components;
    SplitText(NormalisePath(path).View(), components, "/");
    CString found = IsRelativePath(path) ? "" : "/";
    for (const CString &component : components) {
        const CString next = CombinePath(found, component);
        // The folder is listed only where the component doesn't exist as written. With
        // "/data/x.jpg" on the disk, "/Data/X.jpg" is found by way of "/data".
        found = FileExists(next) ? next : FindEntry(found, component);
        if (found.IsEmpty())
            return found;
    }
    return IsPlainFile(found) ? found : CString();
}

CString GetProgramFolder() { return GetFolderOfPath(System().programFile()); }

CString ResolveInProgramFolder(const CString &path) {
    return IsRelativePath(path) ? CombinePath(GetProgramFolder(), path) : path;
}

CString ResolveInCurrentFolder(const CString &path) {
    std::error_code missing;
    // With an error code, current_path doesn't throw when the folder has been deleted.
    const std::filesystem::path folder = std::filesystem::current_path(missing);
    return missing || !IsRelativePath(path) ? path : CombinePath(PathFromDisk(folder.native()), path);
}
