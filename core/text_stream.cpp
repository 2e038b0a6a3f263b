/*
 * Opens files by path, and for text modes wraps the binary file in a second stream that converts
 * line ends as data passes. OpenFileStream gives the inner file to fopencookie as the cookie, and
 * ReadText and WriteText work on it. Closing the outer stream closes the inner one through
 * CloseText, so the caller has one stream to close in either case.
 */
#include "core/files.h"

#include "core/paths.h"
#include "platform/data/code_page.h"

#include <cstring>

#include <sys/stat.h>

// The text modes of file streams: line ends are CR LF on the disk and LF for the reader and the writer.

namespace {

constexpr int kEndOfText = 0x1A;

ssize_t ReadText(void *cookie, char *buffer, std::size_t size) {
    FILE *file = static_cast<FILE *>(cookie);
    std::size_t count = 0;
    while (count < size) {
        int character = getc_unlocked(file);
        if (character == '\r') {
            const int next = getc_unlocked(file);
            if (next == '\n')
                character = next;
            else
                ungetc(next, file);
        }
        if (character == kEndOfText)
            ungetc(character, file); // it ends every further read too
        if (character == kEndOfText || character == EOF)
            break;
        buffer[count++] = char(character);
    }
    return count == 0 && ferror(file) ? -1 : ssize_t(count);
}

ssize_t WriteText(void *cookie, const char *buffer, std::size_t size) {
    FILE *file = static_cast<FILE *>(cookie);
    for (std::size_t i = 0; i < size; ++i) {
        if (buffer[i] == '\n')
            putc_unlocked('\r', file);
        putc_unlocked(buffer[i], file);
    }
    // fopencookie wants 0, not a negative number, for a failed write, and otherwise the count of
    // characters taken, without the added CRs.
    return ferror(file) ? 0 : ssize_t(size);
}

int CloseText(void *cookie) { return fclose(static_cast<FILE *>(cookie)); }

bool IsFolder(FILE *file) {
    struct stat status;
    return fstat(fileno(file), &status) == 0 && S_ISDIR(status.st_mode);
}

} // namespace

FILE *OpenFileStream(const CString &path, const char *mode) {
    const CString name = NormalisePath(path);
    if (name.IsEmpty())
        return nullptr;
    const bool isText = std::strchr(mode, 't') != nullptr;
    // Only the first letter of a text mode counts: "at" becomes "ab", and the inner file does the
    // appending although the outer stream is opened with "w".
    const std::string diskMode = isText ? std::string(1, mode[0]) + "b" : mode;
    FILE *file = fopen(PathToDisk(name.View()).c_str(), diskMode.c_str());
    // On Linux fopen can open a folder for reading, so that has to be ruled out here.
    if (!file || IsFolder(file)) {
        CloseFileStream(file);
        return nullptr;
    }
    if (!isText)
        return file;

    FILE *stream = fopencookie(file, mode[0] == 'r' ? "r" : "w", {ReadText, WriteText, nullptr, CloseText});
    if (!stream)
        fclose(file);
    return stream;
}

int CloseFileStream(FILE *stream) { return stream ? fclose(stream) : 0; }
