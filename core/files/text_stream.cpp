/*
 * Puts a translating stream over an ordinary binary one: the C library calls ReadText, WriteText
 * and CloseText with the inner FILE as the cookie. The outer stream owns the inner one, so closing
 * the outer flushes through WriteText and then closes the file. Modes without "t" get the plain
 * stream.
 */
#include "core/files/files.h"

#include "core/files/paths.h"
#include "platform/data/base/code_page.h"

#include <cstring>

#include <sys/stat.h>

// The text modes of file streams: line ends are CR LF on the disk and LF for the reader and the writer.

namespace {

constexpr int kEndOfText = 0x1A;

// Takes the CR out of each CR LF; returns the new end.
char *JoinLineEnds(char *text, char *end) {
    char *joined = text;
    while (char *const cr = static_cast<char *>(std::memchr(text, '\r', end - text))) {
        // With "a\r\nb" the CR stands at 1 and 1 byte is kept; with "a\rb" 2 are, the CR included.
        // A CR at the very end is kept, as what follows it isn't known here.
        const std::size_t kept = cr - text + (cr + 1 == end || cr[1] != '\n');
        std::memmove(joined, text, kept);
        joined += kept;
        text = cr + 1;
    }
    std::memmove(joined, text, end - text);
    return joined + (end - text);
}

ssize_t ReadText(void *cookie, char *buffer, std::size_t size) {
    FILE *file = static_cast<FILE *>(cookie);
    char *end = buffer + fread(buffer, 1, size, file);
    if (void *const endOfText = std::memchr(buffer, kEndOfText, end - buffer)) {
        end = static_cast<char *>(endOfText);
        fseek(file, 0, SEEK_END); // it ends every further read too
    }
    const bool endsWithCr = end > buffer && end[-1] == '\r';
    end = JoinLineEnds(buffer, end);
    // A CR LF may be split between two reads, so the next byte is looked at now; anything but LF
    // goes back.
    if (endsWithCr) {
        if (const int next = getc(file); next == '\n')
            end[-1] = '\n';
        else
            ungetc(next, file);
    }
    // A CR LF leaves its LF, so an empty result means the end of the text and not a buffer full of
    // line ends.
    return end == buffer && ferror(file) ? -1 : end - buffer;
}

ssize_t WriteText(void *cookie, const char *buffer, std::size_t size) {
    FILE *file = static_cast<FILE *>(cookie);
    std::string_view rest(buffer, size);
    for (std::size_t length; (length = rest.find('\n')) != rest.npos; rest.remove_prefix(length + 1)) {
        fwrite_unlocked(rest.data(), 1, length, file);
        fputs_unlocked("\r\n", file);
    }
    fwrite_unlocked(rest.data(), 1, rest.size(), file);
    // The write function of a cookie stream has to report an error as 0, not as a negative number.
    return ferror(file) ? 0 : ssize_t(size);
}

int CloseText(void *cookie) { return fclose(static_cast<FILE *>(cookie)); }

// A pipe would be waited for until somebody writes to it.
bool IsFolderOrPipe(const std::string &path) {
    struct stat status;
    return stat(path.c_str(), &status) == 0 && (S_ISDIR(status.st_mode) || S_ISFIFO(status.st_mode));
}

} // namespace

FILE *OpenFileStream(const CString &path, const char *mode) {
    const CString name = NormalisePath(path);
    if (name.IsEmpty())
        return nullptr;
    const bool isText = std::strchr(mode, 't') != nullptr;
    const std::string diskMode = isText ? std::string(1, mode[0]) + "b" : mode, diskName = PathToDisk(name.View());
    // fopen opens a folder for reading without complaint, and only the reads would fail.
    FILE *file = IsFolderOrPipe(diskName) ? nullptr : fopen(diskName.c_str(), diskMode.c_str());
    if (!file || !isText)
        return file;

    FILE *stream = fopencookie(file, mode[0] == 'r' ? "r" : "w", {ReadText, WriteText, nullptr, CloseText});
    if (!stream)
        fclose(file);
    return stream;
}

int CloseFileStream(FILE *stream) { return stream ? fclose(stream) : 0; }
