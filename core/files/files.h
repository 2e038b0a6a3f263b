#pragma once

#include "core/files/file_kinds.h"

#include <cstdint>
#include <cstdio>
#include <memory>

// Times of files are milliseconds since 1970, like those of the system clock.

BOOL FileExists(const CString &path);  // a folder too
BOOL IsPlainFile(const CString &path); // exists and is no folder
BOOL GetFileSizeIfRegular(const CString &path, std::int64_t &size);
BOOL GetFileWriteTime(const CString &path, std::int64_t &time);
BOOL SetFileTimes(const CString &path, std::int64_t time);
CString FileTimeText(std::int64_t time); // local: "2026-03-09, 14:05:07"

enum FileOperation : int {
    kOpenForReading = 1,
    kOpenForWriting = 2,
    kOpenForReplacing = 3,
    kCloseFile = 4,
    kReadFile = 5,
    kWriteFile = 6,
    kDeleteFile = 7,
    kRenameFile = 8,
    kSetFileTime = 9,
    kAccessFile = 20
};
// "Failed to open PDF file /p/x.pdf for read access. "
CString FileErrorText(int operation, const CString &path, int kind = kAnyFile);

// A stream of the C library, or null. "rt" reads CR LF as LF and ends at byte 0x1A; "wt" writes LF as CR LF; neither
// can seek.
FILE *OpenFileStream(const CString &path, const char *mode);
int CloseFileStream(FILE *stream); // 0 when everything has been written
struct CFileStreamCloser {
    void operator()(FILE *stream) const { CloseFileStream(stream); }
};
using CFileStream = std::unique_ptr<FILE, CFileStreamCloser>;

// A failure goes into the error text or, without one, into a message box.
BOOL ReadTextFileLines(CStringArray &lines, const CString &path, int kind, BOOL trim, CString *error = nullptr);
BOOL WriteTextFileLines(const CStringArray &lines, const CString &path, int kind, CString *error = nullptr);

struct CFindData {
    CString name; // without folder
    bool isFolder = false;
    std::int64_t size = 0;
    std::int64_t writeTime = 0;
};
class CFindDataList : public CArray<CFindData> {
public:
    // Appends what a pattern such as "/p/*.jpg" matches, whatever its letter case, sorted by name. Hidden entries are
    // skipped. FALSE when nothing matched.
    BOOL AddMatches(const CString &pattern);
};
// The names of the pictures in a folder, kind by kind.
void ListFilesOfKind(const CString &folder, CStringArray &names);

// The name of a file that nobody else uses, in a private folder that lasts as long as the program runs. The file is
// deleted with the object.
class CTempFile {
public:
    explicit CTempFile(const CString &extension = "tmp") : m_extension(extension) {}
    ~CTempFile();
    CTempFile(const CTempFile &) = delete;
    CTempFile &operator=(const CTempFile &) = delete;

    const CString &GetName();

private:
    CString m_extension, m_name;
};
// FALSE when no temporary folder can be made; without the call, the first name makes it.
BOOL InitTempFolder();
void FreeTempFileRegistry(); // removes the folder; also done at exit
