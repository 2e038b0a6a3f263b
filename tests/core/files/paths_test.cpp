/*
 * Fixes the rules for splitting, joining and finding paths, which accept both slashes and
 * backslashes. The first tests work on texts alone. The PathsOnDisk tests make real files in a new
 * folder and look them up through the program's own names, and the last test replaces
 * System().programFile to place the program elsewhere.
 */
#include "core/files/paths.h"

#include "core/files/files.h"
#include "platform/data/base/code_page.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace {

TEST(Paths, NormaliseAndCombine) {
    EXPECT_EQ(NormalisePath("  pics\\dogs/ "), "pics/dogs");
    // The root is the one case here where the closing slash has to stay.
    EXPECT_EQ(NormalisePath("/"), "/");
    EXPECT_EQ(CombinePath("/p/", "a.jpg"), "/p/a.jpg");
    EXPECT_EQ(CombinePath("/", "a.jpg"), "/a.jpg");
    EXPECT_EQ(CombinePath("", "a.jpg"), "a.jpg");
    EXPECT_TRUE(IsRelativePath("pics\\a.jpg"));
    // A drive letter makes a path not relative, even without a slash after it, and so does an
    // empty path.
    for (const char *path : {"", "/p", "\\p", "C:\\pics", "c:pics"})
        EXPECT_FALSE(IsRelativePath(path)) << path;
}

TEST(Paths, Split) {
    const struct {
        const char *path, *folder, *name;
    } folders[] = {{"/x", "/", "x"}, {"/p/q/x", "/p/q", "x"}, {"p\\x", "p", "x"}, {"a:x", "", "a:x"}, {"", "", ""}};
    for (const auto &row : folders) {
        // The question marks show up an output that the function fails to set.
        CString folder = "?", name = "?";
        EXPECT_EQ(SplitFolderAndName(row.path, &folder, &name), row.folder[0] != 0) << row.path;
        EXPECT_EQ(folder, row.folder) << row.path;
        EXPECT_EQ(name, row.name) << row.path;
    }
    // The result tells whether the name has a dot, not whether an extension follows: "x." gives
    // TRUE with an empty one. The dot in j.smith belongs to a folder and doesn't count.
    const struct {
        const char *path;
        BOOL result;
        const char *stem, *extension;
    } stems[] = {{"/home/j.smith/Kennel.old.sdg", TRUE, "/home/j.smith/Kennel.old", "sdg"},
                 {"/home/j.smith/ped", FALSE, "/home/j.smith/ped", ""},
                 {"x.", TRUE, "x", ""}};
    for (const auto &row : stems) {
        CString stem = "?", extension = "?";
        EXPECT_EQ(SplitNameAndExtension(row.path, &stem, &extension), row.result) << row.path;
        EXPECT_EQ(stem, row.stem);
        EXPECT_EQ(extension, row.extension);
    }
    EXPECT_EQ(ChangeFileExtension("/j.smith/a.dat", "ntx"), "/j.smith/a.ntx");
    // With no extension to replace, the result is empty rather than the old path.
    EXPECT_EQ(ChangeFileExtension("/j.smith/a", "ntx"), "");
}

TEST(Paths, RelativeToFolders) {
    // A folder matches only up to a separator; otherwise /p/pics would leave "2/a.jpg".
    EXPECT_EQ(MakePathRelativeToFolders("/p/pics2/a.jpg", "/p/pics;/p"), "pics2/a.jpg");
    // Both folders hold the file, and the first in the list decides.
    EXPECT_EQ(MakePathRelativeToFolders("/p/pics/a.jpg", "/p/pics/;/p"), "a.jpg");
    // A semicolon inside parentheses belongs to the folder's name and doesn't divide the list.
    EXPECT_EQ(MakePathRelativeToFolders("/p/(a;b)/a.jpg", "/p/(a;b)"), "a.jpg");
    EXPECT_EQ(MakePathRelativeToFolders("/q/a.jpg", "/p"), "/q/a.jpg");
    EXPECT_EQ(MakePathRelativeToFolders("/q/a.jpg", "/"), "q/a.jpg");
    // An empty list must not be taken for the root, which would strip the leading slash as above.
    EXPECT_EQ(MakePathRelativeToFolders("/q/a.jpg", ""), "/q/a.jpg");
}

class PathsOnDisk : public testing::Test {
protected:
    PathsOnDisk() {
        // mkdtemp writes the chosen letters over the X's, so it needs a text of its own that can
        // be changed.
        std::string name = testing::TempDir() + "pathsXXXXXX";
        m_folder = mkdtemp(name.data());
    }
    ~PathsOnDisk() override { std::filesystem::remove_all(m_folder); }
    void Make(const std::string &name) {
        // The name may contain folders, which have to exist before the stream can create the file.
        std::filesystem::create_directories(std::filesystem::path(m_folder + "/" + name).parent_path());
        std::ofstream(m_folder + "/" + name) << name;
    }
    CString Path(const char *name) const { return CombinePath(CString(m_folder), name); }

    std::string m_folder;
};

TEST_F(PathsOnDisk, FindsFilesWhateverTheirLetterCase) {
    Make("one/Pics/REX.JPG");
    Make("two/pics/rex.jpg");
    const CString folders = Path("one") + ";" + Path("two");
    EXPECT_EQ(FindFileInFolders("pics\\rex.jpg", folders), Path("two/pics/rex.jpg")) << "an exact name goes first";
    // No folder has this exact spelling, so the first folder with a match in any letter case wins.
    EXPECT_EQ(FindFileInFolders("PICS\\Rex.jpg", folders), Path("one/Pics/REX.JPG"));
    EXPECT_EQ(FindFileInFolders("pics/max.jpg", folders), "pics/max.jpg");
    EXPECT_EQ(FindFileIgnoringCase(Path("ONE/pics")), "") << "a folder is no file";
}

TEST_F(PathsOnDisk, AnyNameSurvivesBeingStored) {
    // The names hold what normalising would change or a list would divide, and bytes that are not
    // valid UTF-8. The last literal is in two parts because \x81 would otherwise take the digits
    // 41 into its escape.
    for (const char *name : {"a\\b.jpg", " x.jpg", "x ", "\x01", "\xFF\xFE", "Šárka.jpg", "日本.jpg", "a;b",
                             "\xC2\x81"
                             "41"})
        Make(name);
    CFindDataList files;
    ASSERT_TRUE(files.AddMatches(Path("*.*")));
    // A name that the listing dropped would go unnoticed in the loop below, so the count is
    // checked first.
    EXPECT_EQ(files.GetSize(), 9);
    for (const CFindData &file : files) {
        // The listed name goes through the same joining and normalising as a stored path and still
        // has to open its file.
        const CFileStream stream(OpenFileStream(NormalisePath(Path(file.name)), "rb"));
        EXPECT_TRUE(stream) << file.name.GetString();
    }
}

TEST(Paths, ProgramFolder) {
    const CValueScope saved(System());
    System().programFile = [] { return CString("/opt/stirpex/stirpex"); };
    EXPECT_EQ(ResolveInProgramFolder("DemoLogo.mgf"), "/opt/stirpex/DemoLogo.mgf");
    EXPECT_EQ(ResolveInProgramFolder("/a"), "/a");
}

} // namespace
