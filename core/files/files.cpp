/*
 * Queries and sets file properties, words error messages, reads and writes text files as lists of
 * lines, and lists folders by mask. Paths go through PathToDisk before a system call, and names
 * from the disk come back through PathFromDisk. The line functions get their streams from
 * OpenFileStream and hand failures to ReportFailure, which words them with FileErrorText.
 * ListFilesOfKind joins the table of file kinds to the folder listing.
 */
#include "core/files/files.h"

#include "core/files/paths.h"
#include "core/program/messages.h"
#include "core/texts/texts.h"
#include "platform/data/base/code_page.h"
#include "platform/data/system/system.h"

#include <algorithm>
#include <cstdlib>

#include <dirent.h>
#include <fcntl.h>
#include <sys/stat.h>

namespace {

struct OperationText {
    int operation;
    const char *format;
};
constexpr OperationText kOperationTexts[] = {
    {kOpenForReading, "Failed to open %sfile %sfor read access"},
    {kOpenForWriting, "Failed to open %sfile %sfor write access"},
    {kOpenForReplacing, "Failed to open %sfile %sfor write access"},
    {kCloseFile, "Failed to close %sfile %s"},
    {kReadFile, "Failed to read from %sfile %s"},
    {kWriteFile, "Failed to write to %sfile %s"},
    {kDeleteFile, "Failed to delete %sfile %s"},
    {kRenameFile, "Failed to rename %sfile %s"},
    {kSetFileTime, "Failed to set timestamp of %sfile %s"},
    {kAccessFile, "Cannot access %sfile %s"},
};

// stat follows symbolic links, so a link whose target is gone counts as missing. The status may be
// used only when this returns true.
bool GetFileStatus(const CString &path, struct stat &status) {
    return !path.IsEmpty() && stat(PathToDisk(path.View()).c_str(), &status) == 0;
}

// Cuts to whole milliseconds. Before 1970 the parts still add up: -1 s and 999000000 ns give -1.
std::int64_t WriteTimeOf(const struct stat &status) {
    return std::int64_t(status.st_mtim.tv_sec) * 1000 + status.st_mtim.tv_nsec / 1000000;
}

// Returns FALSE in every case, so that a caller can report and return in one statement.
BOOL ReportFailure(int operation, const CString &path, int kind, CString *error) {
    const CString text = FileErrorText(operation, path, kind);
    if (error)
        *error = text;
    else
        WarningBox(nullptr, 0, "%s", text.GetString());
    return FALSE;
}

// "*" stands for any letters, "?" for one; letter case doesn't count.
bool MatchesMask(std::string_view name, std::string_view mask) {
    // Only the last "*" is remembered. On a mismatch it takes in one more letter and the match
    // restarts behind it: with "*.jpg" and "a.b.jpg", the first "." fits, "b" doesn't fit "j", and
    // the search goes on to the second ".".
    std::size_t n = 0, m = 0, star = std::string_view::npos, resume = 0;
    while (n < name.size()) {
        if (m < mask.size() && mask[m] == '*') {
            star = m++;
            resume = n;
        } else if (m < mask.size() && (mask[m] == '?' || LowerChar(mask[m]) == LowerChar(name[n]))) {
            ++m;
            ++n;
        } else if (star != std::string_view::npos) {
            m = star + 1;
            n = ++resume;
        } else {
            return false;
        }
    }
    // The name is used up, so what is left of the mask may hold nothing but "*".
    return mask.find_first_not_of('*', m) == std::string_view::npos;
}

} // namespace

BOOL FileExists(const CString &path) {
    struct stat status;
    return GetFileStatus(path, status);
}

BOOL IsPlainFile(const CString &path) {
    struct stat status;
    return GetFileStatus(path, status) && S_ISREG(status.st_mode);
}

BOOL GetFileSizeIfRegular(const CString &path, std::int64_t &size) {
    struct stat status;
    if (!GetFileStatus(path, status) || !S_ISREG(status.st_mode))
        return FALSE;
    size = status.st_size;
    return TRUE;
}

BOOL GetFileWriteTime(const CString &path, std::int64_t &time) {
    struct stat status;
    if (!GetFileStatus(path, status))
        return FALSE;
    time = WriteTimeOf(status);
    return TRUE;
}

BOOL SetFileTimes(const CString &path, std::int64_t time) {
    // Division rounds toward zero, but the nanoseconds must not be negative. For -1 the seconds
    // become 0 - 1 = -1, and 999 ms remain.
    const std::int64_t seconds = time / 1000 - (time % 1000 < 0);
    const timespec moment{time_t(seconds), long(time - seconds * 1000) * 1000000};
    const timespec times[] = {moment, moment};
    return !path.IsEmpty() && utimensat(AT_FDCWD, PathToDisk(path.View()).c_str(), times, 0) == 0;
}

CString FileTimeText(std::int64_t time) {
    const CLocalTime local = GetLocalTime(time);
    CString text;
    text.Format("%04d-%02d-%02d, %02d:%02d:%02d", local.year, local.month, local.day, local.hour, local.minute,
                local.second);
    return text;
}

CString FileErrorText(int operation, const CString &path, int kind) {
    CString kindWord = GetFileKindDescription(kind), name = path, text;
    if (!kindWord.IsEmpty())
        kindWord += ' ';
    if (!name.IsEmpty())
        name += ' ';
    for (const OperationText &row : kOperationTexts)
        if (row.operation == operation) {
            // The kind goes in first, as its "%s" is the one joined to "file"; the "%s" that then
            // remains is for the path.
            text = ReplaceAll(row.format, "%sfile", (kindWord + "file").View());
            text = ReplaceAll(text.View(), "%s", name.View());
        }
    FinishSentence(text);
    return text;
}

BOOL ReadTextFileLines(CStringArray &lines, const CString &path, int kind, BOOL trim, CString *error) {
    lines.RemoveAll();
    const CFileStream stream(OpenFileStream(path, "rt"));
    if (!stream)
        return ReportFailure(kOpenForReading, path, kind, error);

    char *buffer = nullptr;
    std::size_t capacity = 0;
    for (ssize_t length; (length = getline(&buffer, &capacity, stream.get())) >= 0;) {
        CString line(buffer, int(length));
        StripNewline(line);
        if (trim)
            TrimString(line);
        lines.Add(std::move(line));
    }
    std::free(buffer);
    // getline returns -1 at the end and on an error alike; only the stream tells them apart.
    if (!ferror(stream.get()))
        return TRUE;
    lines.RemoveAll();
    return ReportFailure(kReadFile, path, kind, error);
}

BOOL WriteTextFileLines(const CStringArray &lines, const CString &path, int kind, CString *error) {
    CFileStream stream(OpenFileStream(path, "wt"));
    if (!stream)
        return ReportFailure(kOpenForWriting, path, kind, error);
    for (const CString &line : lines) {
        fwrite(line.GetString(), 1, line.GetLength(), stream.get());
        if (putc('\n', stream.get()) == EOF)
            return ReportFailure(kWriteFile, path, kind, error);
    }
    if (ferror(stream.get()))
        return ReportFailure(kWriteFile, path, kind, error);
    // Bytes still in the buffer are written by the close, so it can fail as well. release keeps
    // the deleter from closing a second time.
    return CloseFileStream(stream.release()) == 0 || ReportFailure(kCloseFile, path, kind, error);
}

BOOL CFindDataList::AddMatches(const CString &pattern) {
    CString folder, mask;
    SplitFolderAndName(NormalisePath(pattern), &folder, &mask);
    if (mask == "*.*")
        mask = "*"; // names without an extension too
    DIR *directory = opendir(folder.IsEmpty() ? "." : PathToDisk(folder.View()).c_str());
    if (!directory)
        return FALSE;

    // Entries from earlier calls stay in front, outside the sorting and the result.
    const int first = GetSize();
    while (const dirent *entry = readdir(directory)) {
        const CString name = PathFromDisk(entry->d_name);
        struct stat status;
        if (name[0] == '.' || !MatchesMask(name.View(), mask.View()) ||
            !GetFileStatus(CombinePath(folder, name), status))
            continue;
        Add({name, S_ISDIR(status.st_mode), status.st_size, WriteTimeOf(status)});
    }
    closedir(directory);
    std::sort(begin() + first, end(), [](const CFindData &a, const CFindData &b) {
        // Names that differ only in letter case are ordered by their exact text, so the result
        // doesn't depend on the order in the directory.
        const int order = a.name.CompareNoCase(b.name);
        return order != 0 ? order < 0 : a.name < b.name;
    });
    return GetSize() > first;
}

void ListFilesOfKind(const CString &folder, CStringArray &names) {
    names.RemoveAll();
    for (UINT kind : GetFileSubKinds(kPictureFiles)) {
        CStringArray extensions;
        SplitText(GetFileKindExtensions(kind, FALSE).View(), extensions, ",");
        // Each extension is a search of its own, so names are sorted only within one extension:
        // "bmp" first, then "jpg", "jpe", "jpeg" and so on. The mask covers the whole name, so
        // "*.jpg" doesn't bring in "a.jpeg" as well.
        for (const CString &extension : extensions) {
            CFindDataList files;
            files.AddMatches(CombinePath(folder, "*." + extension));
            for (const CFindData &file : files)
                if (!file.isFolder)
                    names.Add(file.name);
        }
    }
}
