/*
 * Writes settings through the one CSettingsStore and checks them both through the store and in the
 * text of settings.txt. All tests share that store, so the fixture points it at a folder named
 * after the process and, at the end, deletes the folder before pointing it there again, which
 * leaves nothing for the next test. Reopen also serves to have values read from disk. Text and
 * Number show a missing value as "absent" and -1.
 */
#include "platform/data/system/settings_store.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace {

class SettingsStoreTest : public testing::Test {
protected:
    SettingsStoreTest()
        : m_folder(std::filesystem::path(testing::TempDir()) / ("settings_test_" + std::to_string(getpid()))) {
        Reopen();
    }
    ~SettingsStoreTest() override {
        std::filesystem::remove_all(m_folder);
        Reopen();
    }

    void Reopen() { m_store.SetFolder(CString(m_folder.string())); }
    std::string Content() {
        std::ifstream stream(m_folder / "settings.txt");
        return {std::istreambuf_iterator<char>(stream), {}};
    }
    void SetContent(const std::string &content) {
        std::filesystem::create_directories(m_folder);
        // The temporary stream closes at the end of this statement, so the text is in the file
        // before Reopen.
        std::ofstream(m_folder / "settings.txt") << content;
        Reopen();
    }
    CString Text(const char *key, const char *name) {
        CString text("absent");
        m_store.ReadText(key, name, text);
        return text;
    }
    int Number(const char *key, const char *name) {
        DWORD number = DWORD(-1);
        m_store.ReadNumber(key, name, number);
        return int(number);
    }

    std::filesystem::path m_folder;
    CSettingsStore &m_store = CSettingsStore::Get();
};

} // namespace

TEST_F(SettingsStoreTest, KeepsEveryByteAndIgnoresTheCaseOfNames) {
    // The start looks like escapes but must come back as it is. Used as a name, all.c_str() ends
    // at the first zero byte, so the name is just this start, while the value holds all 256 bytes.
    std::string all = "\\x41 \\\\ \"";
    for (int byte = 0; byte < 256; ++byte)
        all += char(byte);
    all += '\\';
    EXPECT_TRUE(m_store.WriteText("Search\\Recent", all.c_str(), CString(all)));
    // The literal is split because C5 would otherwise be read as part of the escape before it.
    EXPECT_TRUE(m_store.WriteText("", "Zo\xEB",
                                  "\x80 \x81"
                                  "C5"));
    EXPECT_TRUE(m_store.WriteNumber("search\\RECENT", "Count", 4294967295));
    EXPECT_TRUE(m_store.CreateKey("Empty\\[=]\n"));
    EXPECT_TRUE(m_store.Save());
    Reopen();
    EXPECT_EQ(Text("SEARCH\\recent\\", all.c_str()).View(), all);
    EXPECT_EQ(Number("Search\\Recent", "COUNT"), -1);
    EXPECT_EQ(Text("Search\\Recent", "Count"), "absent") << "the other kind";
    EXPECT_TRUE(m_store.HasKey("empty\\[=]\n"));
    // A key exists if another lies below it, but the mere beginning of a name is no key.
    EXPECT_TRUE(m_store.HasKey("Search"));
    EXPECT_FALSE(m_store.HasKey("Sea"));
    // The file is UTF-8, so byte 0xEB becomes ë and 0x80 the euro sign, while 0x81 is written as
    // an escape. With the bracket of the next key that makes 22 bytes.
    EXPECT_EQ(Content().substr(0, 22), "[]\nZoë=\"€ \\x81C5\"\n[");
}

TEST_F(SettingsStoreTest, AKeyOutlastsItsValues) {
    m_store.WriteNumber("ab", "n", 1);
    m_store.Save();
    // The file already holds n=1, so the second save has to take it out and not read it back in.
    m_store.DeleteValue("AB", "N");
    EXPECT_TRUE(m_store.Save());
    EXPECT_EQ(Content(), "[ab]\n");
}

TEST_F(SettingsStoreTest, ADamagedLineLosesOnlyItself) {
    static const char *const kLines[] = {"[one]", "a=1", "b=\"text\"", "[two]", "a=2", "b=\"more\""};
    static const char *const kDamages[] = {"",     "b",      "=",        "a=",        "a=4294967296",
                                           "a=1x", "b=\"te", "a=\"\"\"", "a=\"\xC3\""};
    // Each damage replaces one of the four value lines, and the other three must keep their
    // values. 4294967296 is one more than a DWORD can hold.
    for (const char *damage : kDamages)
        for (int damaged : {1, 2, 4, 5}) {
            std::string content;
            for (int i = 0; i < 6; ++i)
                content += std::string(i == damaged ? damage : kLines[i]) + "\r\n";
            SetContent(content);
            EXPECT_EQ(Number("one", "a"), damaged == 1 ? -1 : 1) << content;
            EXPECT_EQ(Text("one", "b"), damaged == 2 ? "absent" : "text") << content;
            EXPECT_EQ(Number("two", "a"), damaged == 4 ? -1 : 2) << content;
            EXPECT_EQ(Text("two", "b"), damaged == 5 ? "absent" : "more") << content;
        }
    // A heading that lacks one bracket still opens its key; otherwise a=2 would fall to the key
    // above.
    for (const char *line : {"two]", "[two"}) {
        SetContent(std::string("[one]\na=1\n") + line + "\na=2\n");
        EXPECT_EQ(Number("one", "a"), 1);
        EXPECT_EQ(Number("two", "a"), 2);
    }
}

TEST_F(SettingsStoreTest, WhatCannotBeSavedIsReportedAndKept) {
    // With a plain file in the folder's place saving fails, but the value stays in memory and is
    // saved once the path is free.
    std::ofstream(m_folder) << "a file where the folder should be";
    EXPECT_FALSE(m_store.WriteNumber("key", "n", 1));
    EXPECT_FALSE(m_store.Save());
    EXPECT_EQ(Number("key", "n"), 1);
    std::filesystem::remove(m_folder);
    EXPECT_TRUE(m_store.Save());
    EXPECT_TRUE(m_store.WriteNumber("key", "n", 1));
    EXPECT_EQ(Content(), "[key]\nn=1\n");

    // A file that cannot be read is never replaced by one that lacks its content.
    std::filesystem::remove(m_folder / "settings.txt");
    std::filesystem::create_directory(m_folder / "settings.txt");
    m_store.WriteNumber("key", "n", 2);
    EXPECT_FALSE(m_store.Save());
}

TEST_F(SettingsStoreTest, KeepsWhatAnotherProgramSaved) {
    m_store.WriteNumber("key", "mine", 1);
    std::filesystem::create_directories(m_folder);
    std::ofstream(m_folder / "settings.txt") << "[key]\nmine=5\ntheirs=6\n";
    EXPECT_TRUE(m_store.Save());
    // The value written here wins over the 5 in the file, and Save takes in theirs without a
    // Reopen.
    EXPECT_EQ(Number("key", "mine"), 1);
    EXPECT_EQ(Number("key", "theirs"), 6);
}

TEST_F(SettingsStoreTest, NobodyElseReadsThem) {
    using std::filesystem::perms;
    const auto rightsOf = [](const std::filesystem::path &path) { return std::filesystem::status(path).permissions(); };
    ASSERT_TRUE(m_store.WriteNumber("Key", "Count", 1) && m_store.Save());
    EXPECT_EQ(rightsOf(m_folder), perms::owner_all);
    EXPECT_EQ(rightsOf(m_folder / "settings.txt"), perms::owner_read | perms::owner_write);

    std::filesystem::permissions(m_folder, perms(0755));
    std::filesystem::permissions(m_folder / "settings.txt", perms(0644));
    // Saving a changed value makes the file private again; the folder is checked after
    // MakePrivateFolder.
    ASSERT_TRUE(m_store.WriteNumber("Key", "Count", 2) && m_store.Save());
    EXPECT_EQ(rightsOf(m_folder / "settings.txt"), perms::owner_read | perms::owner_write);
    EXPECT_EQ(m_store.MakePrivateFolder(), m_folder.c_str());
    EXPECT_EQ(rightsOf(m_folder), perms::owner_all);
}
