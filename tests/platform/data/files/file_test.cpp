/*
 * Runs files on disk and in memory through the same operations, and checks opening, sharing,
 * renaming and replacing on real files. The fixture gives each test a folder of its own, filled by
 * Put and read by Get without the class under test. CauseOf turns a thrown error into a value,
 * while OpenCause does so for Open, which reports through its argument instead. The last test
 * covers the lending of memory buffers.
 */
#include "platform/data/files/file.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <sys/stat.h>

namespace {

using Cause = CFileException::Cause;

class FileTest : public testing::Test {
protected:
    // The process number keeps runs that share the temporary folder apart.
    FileTest() : m_folder(std::filesystem::path(testing::TempDir()) / ("file_test_" + std::to_string(getpid()))) {
        std::filesystem::create_directories(m_folder);
    }
    ~FileTest() override { std::filesystem::remove_all(m_folder); }

    CString Path(const char *name) const { return CString((m_folder / name).string()); }
    // The stream is a temporary, so the content is written and the file closed by the end of the
    // statement.
    void Put(const char *name, const char *content) const { std::ofstream(m_folder / name) << content; }
    std::string Get(const char *name) const {
        std::ifstream stream(m_folder / name);
        return {std::istreambuf_iterator<char>(stream), {}};
    }

    std::filesystem::path m_folder;
};

// An action that throws nothing gives none. Other kinds of exception are not caught here and fail
// the test.
template <class Action> Cause CauseOf(Action action) {
    try {
        action();
        return CFileException::none;
    } catch (const CFileException &e) {
        const Cause cause = e.m_cause;
        return cause;
    }
}

// The result of Open and the cause must agree. The file closes on return, so a successful call
// leaves no share lock behind for the next one.
Cause OpenCause(const CString &path, UINT flags) {
    CFile file;
    CFileException error;
    const BOOL opened = file.Open(path, flags, &error);
    EXPECT_EQ(opened, BOOL(error.m_cause == CFileException::none));
    return error.m_cause;
}

} // namespace

TEST_F(FileTest, DiskAndMemoryFilesBehaveAlike) {
    CFile disk(Path("a b"), CFile::modeCreate | CFile::modeReadWrite);
    CMemFile memory;
    for (CFile *file : {&disk, static_cast<CFile *>(&memory)}) {
        file->Write("0123456789", 10);
        // The seek returns the new position from the start: 10 - 4 = 6. Four bytes remain, so the
        // request for 20 delivers just those.
        EXPECT_EQ(file->Seek(-4, CFile::end), 6);
        char bytes[20] = {};
        EXPECT_EQ(file->Read(bytes, 20), 4U);
        EXPECT_STREQ(bytes, "6789");
        EXPECT_EQ(file->Read(bytes, 20), 0U);
        EXPECT_EQ(CauseOf([&] { file->Seek(-1, CFile::begin); }), CFileException::badSeek);
        // Moving past the end is allowed and reads nothing. The write at 12 then fills the gap at
        // 10 and 11 with zeros and makes the file 13 bytes long.
        file->Seek(12, CFile::begin);
        EXPECT_EQ(file->Read(bytes, 20), 0U);
        file->Write("x", 1);
        file->SeekToBegin();
        EXPECT_EQ(file->Read(bytes, 20), 13U);
        EXPECT_EQ(std::string(bytes, 13), std::string("0123456789\0\0x", 13));
        EXPECT_EQ(file->GetPosition(), 13);
        EXPECT_EQ(file->GetLength(), 13);
    }
    disk.Close();
    EXPECT_EQ(CauseOf([&] { disk.Write("x", 1); }), CFileException::invalidFile);
}

TEST_F(FileTest, TellsWhyAFileDoesNotOpen) {
    Put("old", "old");
    EXPECT_EQ(OpenCause(Path("none"), CFile::modeRead), CFileException::fileNotFound);
    // The file "old" stands where a folder is needed, which is told apart from a missing file.
    EXPECT_EQ(OpenCause(Path("old/x"), CFile::modeRead), CFileException::badPath);
    EXPECT_EQ(OpenCause(Path("."), CFile::modeRead), CFileException::accessDenied);
    ASSERT_EQ(mkfifo((m_folder / "pipe").c_str(), 0600), 0);
    EXPECT_EQ(OpenCause(Path("pipe"), CFile::modeRead), CFileException::accessDenied) << "without waiting for a writer";
    // The path contains a zero byte. Passed on as a plain C string it would end after "old" and
    // open the wrong file.
    EXPECT_EQ(OpenCause(Path("old") + CString("\0x", 2), CFile::modeRead), CFileException::fileNotFound);
    EXPECT_EQ(OpenCause(Path("old"), CFile::modeCreate | CFile::modeExclusive | CFile::modeWrite),
              CFileException::alreadyExists);
    // Without modeNoTruncate, modeCreate would empty the existing file.
    EXPECT_EQ(OpenCause(Path("old"), CFile::modeCreate | CFile::modeNoTruncate | CFile::modeWrite),
              CFileException::none);
    EXPECT_EQ(Get("old"), "old");
}

TEST_F(FileTest, ARefusedWriterLeavesTheFileAsItWas) {
    Put("db", "content");
    constexpr UINT kLoad = CFile::modeRead | CFile::shareDenyWrite;
    constexpr UINT kSave = CFile::modeCreate | CFile::modeReadWrite | CFile::shareExclusive;
    CFile reader(Path("db"), kLoad);
    // Readers that deny writing can share the file with each other.
    EXPECT_EQ(OpenCause(Path("db"), kLoad), CFileException::none);
    // The save asks for modeCreate, which empties a file. The lock must be won first, or the
    // refused writer would already have destroyed the content.
    EXPECT_EQ(OpenCause(Path("db"), kSave), CFileException::sharingViolation);
    EXPECT_EQ(Get("db"), "content");
    reader.Close();

    CFile writer(Path("db"), kSave);
    EXPECT_EQ(OpenCause(Path("db"), kLoad), CFileException::sharingViolation);
    // Giving up the writer also has to release its lock, as the next reader shows.
    writer.Abort();
    EXPECT_EQ(OpenCause(Path("db"), kLoad), CFileException::none);
}

TEST_F(FileTest, RenamesOnlyToAFreeNameAndReplacesInOneStep) {
    Put("new", "new");
    Put("old", "old");
    chmod((m_folder / "old").c_str(), 0640);
    EXPECT_EQ(CauseOf([&] { CFile::Rename(Path("new"), Path("old")); }), CFileException::alreadyExists);
    EXPECT_EQ(CauseOf([&] { CFile::Rename(Path("none"), Path("x")); }), CFileException::fileNotFound);
    EXPECT_EQ(Get("old"), "old");
    CFile::Replace(Path("new"), Path("old"));
    EXPECT_EQ(Get("old"), "new");
    // The content comes from the new file, but the permissions of the replaced one are kept.
    EXPECT_EQ(std::filesystem::status(m_folder / "old").permissions(), std::filesystem::perms(0640));
    CFile::Rename(Path("old"), Path("free"));
    CFile::Remove(Path("free"));
    // An empty folder shows that neither step left a helper file behind.
    EXPECT_TRUE(std::filesystem::is_empty(m_folder));
}

TEST(MemoryFile, LendsItsBuffer) {
    CMemFile file("abcdef", 6);
    file.Seek(2, CFile::begin);
    // At most the rest of the content is lent, here 4 of the 100 bytes asked for. The position
    // moves on at once, without a commit.
    const CFile::Lent read = file.Lend(false, 100);
    EXPECT_EQ(std::string(read.start, read.end), "cdef");
    EXPECT_EQ(file.GetPosition(), 6);

    // Lending for writing gives the full room at position 6, behind the content. The length grows
    // only by what CommitLent takes over, so the unused 98 bytes are not part of the result.
    const CFile::Lent room = file.Lend(true, 100);
    ASSERT_EQ(room.end - room.start, 100);
    memcpy(room.start, "gh", 2);
    EXPECT_EQ(file.GetLength(), 6) << "not before it is taken over";
    file.CommitLent(2);
    const std::vector<BYTE> bytes = file.Detach();
    EXPECT_EQ(std::string(bytes.begin(), bytes.end()), "abcdefgh");
}
