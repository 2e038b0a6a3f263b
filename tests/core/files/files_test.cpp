/*
 * Exercises the reading, writing, naming and listing of files on a real disk. The Files fixture
 * writes and reads raw bytes through the standard streams, so the text modes are judged by what is
 * on disk, and its m_file supplies the path. Failures are provoked with /nowhere, which must not
 * exist, with /tmp as a folder and with /dev/full. The later tests cover temporary files, picture
 * listing, packed graphics and lookup lists, which build on the same file access.
 */
#include "core/files/files.h"

#include "core/containers/byte_buffer.h"
#include "core/files/paths.h"
#include "core/terms/lookup_list.h"
#include "platform/data/base/code_page.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "tests/core/program/message_script.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <sstream>

namespace {

class Files : public testing::Test {
protected:
    static std::string OnDisk(CTempFile &file) { return PathToDisk(file.GetName().View()); }
    static void Write(CTempFile &file, std::string_view bytes) {
        // The stream is a temporary, so the file is flushed and closed at the end of this
        // statement, before a test opens it again.
        std::ofstream(OnDisk(file), std::ios::binary) << bytes;
    }
    static std::string Read(CTempFile &file) {
        std::ostringstream bytes;
        // An empty file sets the fail bit of bytes here, but str() still returns an empty text.
        bytes << std::ifstream(OnDisk(file), std::ios::binary).rdbuf();
        return bytes.str();
    }
    CTempFile m_file{"txt"};
};

TEST(FileKinds, NamesAndExtensions) {
    EXPECT_EQ(GetFileKindDescription(kJpegFile), "JPEG image");
    EXPECT_EQ(GetFileKindExtensions(kJpegFile, FALSE), "jpg,jpe,jpeg");
    EXPECT_EQ(GetFileKindExtensions(kPictureFiles, TRUE), "bmp");
    EXPECT_EQ(GetFileKindExtensions(5, FALSE), "");
    EXPECT_EQ(GetFileKindExtensions(26, FALSE), "???");
    EXPECT_EQ(GetFileSubKinds(kBitmapFiles), (CUIntArray{12, 9, 10}));
    // The last dot counts and letter case doesn't, so .old is ignored and .JPE is known.
    EXPECT_EQ(FileKindFromName("/a.d/Rex.old.JPE"), kJpegFile);
    // A dot in a folder's name is no extension.
    EXPECT_EQ(FileKindFromName("/a.jpg/Rex"), kAnyFile);
    EXPECT_EQ(FileKindFromName("Rex."), kAnyFile);
}

TEST_F(Files, TextModesTurnLineEnds) {
    // The last line holds a backslash and an n, not a line end, and has to reach the disk
    // unchanged.
    EXPECT_TRUE(WriteTextFileLines({"a", "", "b\\n"}, m_file.GetName(), kTextFile));
    EXPECT_EQ(Read(m_file), "a\r\n\r\nb\\n\r\n");

    // The explicit length carries the text past its zero byte. A lone \r stays inside its line,
    // \r\r\n ends a line without leaving a \r, and \x1A ends the text, so " e" is the last line
    // although no line end follows it.
    Write(m_file, std::string_view(" a \r\nb\rc\n\r\r\n\0d\r\n e\x1A f\r\n", 24));
    CStringArray lines;
    ASSERT_TRUE(ReadTextFileLines(lines, m_file.GetName(), kTextFile, FALSE));
    EXPECT_EQ(lines, (CStringArray{" a ", "b\rc", "", CString("\0d", 2), " e"}));
    ASSERT_TRUE(ReadTextFileLines(lines, m_file.GetName(), kTextFile, TRUE));
    EXPECT_EQ(lines[0], "a");

    // Neither a line's length nor a missing last line end may cut the text.
    Write(m_file, std::string(100000, 'x') + "\n" + std::string(100000, 'y'));
    ASSERT_TRUE(ReadTextFileLines(lines, m_file.GetName(), kTextFile, FALSE));
    ASSERT_EQ(lines.GetSize(), 2);
    EXPECT_EQ(lines[1].GetLength(), 100000);
}

TEST_F(Files, LineEndsAndTheEndOfTextCountBetweenBlocksToo) {
    std::string written, expected;
    while (written.size() < 100000) // five bytes, so that blocks end at each of them
        written += "a\rb\r\n", expected += "a\rb\n";
    // The second copy lies behind the end mark, so none of it may be read, although the buffer
    // below has room for it.
    Write(m_file, written + "\x1A" + written);
    const CFileStream file(OpenFileStream(m_file.GetName(), "rt"));
    std::string read(2 * written.size(), ' ');
    read.resize(fread(read.data(), 1, read.size(), file.get()));
    // EXPECT_EQ would print both texts, about 80000 bytes each, on a failure.
    EXPECT_TRUE(read == expected);
}

TEST_F(Files, FailuresNameTheFile) {
    EXPECT_EQ(FileErrorText(kOpenForReading, "/p/x.pdf", kPdfFile),
              "Failed to open PDF file /p/x.pdf for read access. ");
    // The %s has to come out as it went in, so a path must never serve as a format.
    EXPECT_EQ(FileErrorText(kCloseFile, "/p/%s"), "Failed to close file /p/%s. ");

    CStringArray lines{"old"};
    CString error;
    EXPECT_FALSE(ReadTextFileLines(lines, "/nowhere/%d.txt", kTextFile, TRUE, &error));
    EXPECT_EQ(error, "Failed to open text file /nowhere/%d.txt for read access. ");
    EXPECT_TRUE(lines.IsEmpty());
    CMessageScript messages;
    messages.Expect("Failed to open text file /nowhere/%d.txt for write access.");
    // Without an error argument the failure is expected as a message, which the script above
    // answers.
    EXPECT_FALSE(WriteTextFileLines({"a"}, "/nowhere/%d.txt", kTextFile));

    EXPECT_EQ(OpenFileStream("", "rb"), nullptr);
    EXPECT_EQ(OpenFileStream("/tmp", "rb"), nullptr) << "a folder";
    // /dev/full can be opened but refuses the data, so the failure shows only when the text is
    // written out or the file closed.
    EXPECT_FALSE(WriteTextFileLines({"a"}, "/dev/full", kTextFile, &error));
}

TEST_F(Files, SizeAndTimes) {
    Write(m_file, "abc");
    std::int64_t size = 0, time = 0;
    EXPECT_TRUE(GetFileSizeIfRegular(m_file.GetName(), size));
    EXPECT_EQ(size, 3);
    // The times have to come back exactly. -1500 is negative and no whole number of thousands, so
    // rounding towards zero in a conversion would show.
    for (std::int64_t moment : {1072915200123LL, -1500LL}) {
        EXPECT_TRUE(SetFileTimes(m_file.GetName(), moment));
        EXPECT_TRUE(GetFileWriteTime(m_file.GetName(), time));
        EXPECT_EQ(time, moment);
    }
    EXPECT_FALSE(GetFileSizeIfRegular("/tmp", size));
    EXPECT_FALSE(SetFileTimes("/nowhere", 0));
}

TEST(TempFiles, ArePrivateAndGoWithTheirObject) {
    CString name;
    {
        CTempFile first, second;
        // The name is copied out because both objects are gone when it is checked again below.
        name = first.GetName();
        EXPECT_NE(name, second.GetName());
        std::ofstream(PathToDisk(name.View())) << "x";
        const auto rights = std::filesystem::status(PathToDisk(GetFolderOfPath(name).View())).permissions();
        EXPECT_EQ(rights, std::filesystem::perms::owner_all);
        EXPECT_TRUE(IsPlainFile(name));
    }
    EXPECT_FALSE(FileExists(name));
    // Freeing the registry removes the folder as well, so the next one has to be made afresh,
    // under /nowhere, where that fails.
    FreeTempFileRegistry();
    EXPECT_FALSE(FileExists(GetFolderOfPath(name)));

    const CValueScope saved(System());
    System().temporaryFolder = [] { return CString("/nowhere"); };
    EXPECT_FALSE(InitTempFolder());
    // Constructed outside the try block: it is GetName that needs the folder and throws.
    CTempFile file;
    try {
        file.GetName();
        ADD_FAILURE() << "no folder, no name";
    } catch (const CFileException &) {
    }
}

TEST(PictureList, KindByKindAndSorted) {
    // Serves only to get a private folder, in which the pictures are then made.
    CTempFile marker;
    const CString folder = GetFolderOfPath(marker.GetName()) + "/pictures";
    // A folder with a picture's extension, which must not be listed.
    std::filesystem::create_directories(std::string(folder.View()) + "/folder.jpg");
    for (const char *name : {"b.PDF", "z.jpg", "A.jpeg", "c.jpg", "b.bmp", "x.mgf", "n.txt", ".h.jpg", "B.jpg"})
        std::ofstream(std::string(folder.View()) + "/" + name) << "x";
    CStringArray names{"old"};
    ListFilesOfKind(folder, names);
    // The order is by extension first and then by name regardless of case, so A.jpeg follows
    // z.jpg. The hidden .h.jpg, the text file and the old entry are left out.
    EXPECT_EQ(names, (CStringArray{"b.bmp", "B.jpg", "c.jpg", "z.jpg", "A.jpeg", "x.mgf", "b.PDF"}));
}

TEST_F(Files, ProtectedGraphics) {
    // The length is given because the bytes include zeros, at which a plain literal would end.
    const std::string abc("SDPG\x03\0\0\0\xC2\x41\x24\x35\x78\x9C\x4B\x4C\x4A\x06\x00\x02\x4D\x01\x27", 23);
    Write(m_file, abc);
    CByteBuffer buffer;
    ASSERT_TRUE(buffer.LoadProtectedFile(m_file.GetName()));
    EXPECT_EQ(std::string(buffer.GetData(), buffer.GetData() + buffer.GetSize()), "abc");

    const CString tool = CString(SOURCE_DIR) + "/tools/pack_graphics.py";
    CTempFile plain;
    Write(plain, "abc");
    const std::string command = "python3 " + std::string(tool.View()) + " " + OnDisk(plain) + " " + OnDisk(m_file);
    // The packing tool has to produce exactly the bytes that the loader accepts. Without python3
    // this half is skipped and the test still passes.
    if (std::system("command -v python3 >/dev/null") == 0) {
        EXPECT_EQ(std::system(command.c_str()), 0);
        EXPECT_EQ(Read(m_file), abc);
    }
    // A failed load drops the abc that the buffer held.
    EXPECT_FALSE(buffer.LoadFile("/nowhere"));
    EXPECT_EQ(buffer.GetSize(), 0U);
}

TEST_F(Files, LookupList) {
    // The first comma ends the key, so the value keeps its own comma; blanks around both are
    // dropped, and a line without a comma is ignored.
    Write(m_file, "SH , Sheltie,Shetland \r\nnonsense\r\nsh,other\r\nÇ,Cedilla\r\n");
    CLookupList list;
    CString error;
    ASSERT_TRUE(list.Load(m_file.GetName(), error));
    ASSERT_NE(list.Lookup("s\xC7"), list.Lookup("Sh"));
    EXPECT_EQ(*list.Lookup("Sh"), "Sheltie,Shetland") << "the first of equal texts";
    EXPECT_EQ(list.Lookup("nonsense"), nullptr);

    // Both spellings have to load as the same code page text, and zoe finds it whatever the case
    // or accent.
    for (const char *bytes : {"ZO\xCB,Zo\xEB", "\xEF\xBB\xBFZO\xC3\x8B,Zo\xC3\xAB"}) { // the code page, and UTF-8
        Write(m_file, bytes);
        ASSERT_TRUE(list.Load(m_file.GetName(), error));
        ASSERT_NE(list.Lookup("zoe"), nullptr);
        EXPECT_EQ(*list.Lookup("zoe"), "Zo\xEB");
    }
    // A failed load must not leave the entry of the last good one.
    EXPECT_FALSE(list.Load("/nowhere", error));
    EXPECT_EQ(list.GetCount(), 0);
}

} // namespace
