/*
 * Checks the settings layer: texts, numbers, lists and maps kept as profile entries, the
 * registered exchangers, saving with its question, and the copies that a dialog edits. The Profile
 * tests point the one settings store at a folder named after a temporary file, and many read the
 * raw entry to pin down its stored form. They share g_bSettingsChanged, which the fixture's
 * destructor resets for the next test. The last test needs no store.
 */
#include "persist/settings.h"

#include "core/files/files.h"
#include "core/files/paths.h"
#include "persist/list_text.h"
#include "platform/data/system/settings_store.h"
#include "tests/core/program/message_script.h"

#include <gtest/gtest.h>

#include <fstream>

#include <sys/wait.h>
#include <unistd.h>

namespace {

class Profile : public testing::Test {
protected:
    // Members are initialised in the order of their declaration before this body runs, so m_place
    // has to stay above m_folder.
    Profile() { CSettingsStore::Get().SetFolder(m_folder); }
    ~Profile() override { g_bSettingsChanged = FALSE; }

    CTempFile m_place;
    CString m_folder = m_place.GetName() + ".d";
};

TEST_F(Profile, LongTexts) {
    const auto store = [](int length) {
        EXPECT_TRUE(WriteProfileLongString("S", "E", CString('a', length)));
        EXPECT_EQ(GetProfileLongString("S", "E", "default"), CString('a', length));
        return GetProfileString("S", "E");
    };
    // Up to 80 characters stand in the entry itself. From 81 it holds only the length, "a" and the
    // piece size, and the text goes into the sections S_E_0, S_E_1 and so on: 4001 characters make
    // pieces of 2000, 2000 and 1.
    EXPECT_EQ(store(80), "80,b," + CString('a', 80));
    EXPECT_EQ(store(81), "81,a,2000");
    EXPECT_EQ(store(4001), "4001,a,2000");
    EXPECT_EQ(GetProfileString("S_E_0", "value").GetLength(), 2000);
    EXPECT_EQ(GetProfileString("S_E_2", "value").GetLength(), 1);
    EXPECT_EQ(store(0), "0");

    store(4001);
    // One shortened piece makes the whole text unusable, so the default comes back.
    WriteProfileString("S_E_1", "value", "cut");
    EXPECT_EQ(GetProfileLongString("S", "E", "default"), "default");
    WriteProfileString("S", "E", "5,b,abc");
    EXPECT_EQ(GetProfileLongString("S", "E", "default"), "abc");
    for (const char *damaged : {"abc", "7", "3,x,abc", "0,b,abc", ",b,abc", "3,b", "3,a,0", "2000000000,a,1"}) {
        WriteProfileString("S", "E", damaged);
        EXPECT_EQ(GetProfileLongString("S", "E", "default"), "default") << damaged;
    }
}

TEST_F(Profile, NumbersListsAndMaps) {
    EXPECT_TRUE(WriteProfileIntText("S", "N", -1));
    // Numbers are stored unsigned, so -1 becomes 2^32 - 1, and a written minus sign yields the
    // default.
    EXPECT_EQ(GetProfileString("S", "N"), "4294967295");
    EXPECT_EQ(GetProfileIntText("S", "N", 5), -1);
    WriteProfileString("S", "N", "-1");
    EXPECT_EQ(GetProfileIntText("S", "N", 5), 5);

    const CStringArray initial{"default"};
    CStringArray items{"old"};
    GetProfileStringList("S", "L", &initial, items);
    EXPECT_EQ(items, initial);
    // A missing entry gives the initial list, but a stored empty list is a value of its own.
    WriteProfileStringList("S", "L", {});
    EXPECT_EQ(GetProfileString("S", "L"), "3,b,a0,");
    GetProfileStringList("S", "L", &initial, items);
    EXPECT_TRUE(items.IsEmpty());

    CStringIntMap map, other;
    map.SetAt("Width", 120);
    map.SetAt("Height", -1);
    WriteProfileStringMap("S", "M", map);
    GetProfileStringMap("S", "M", nullptr, other);
    EXPECT_TRUE(StringToValueMapsEqual(map, other));

    // With a default, a bad pair or a wrong count discards the whole map; without one, the pairs
    // that could be read are kept. The first row counts 3 pairs, not keys, and the later a=2 wins.
    // A count of 0 is a valid empty map, so the default stays out.
    const struct {
        const char *text;
        const char *withDefault, *without; // default: d=1
    } rows[] = {{"3,a=1,a=2,b=3", "a2b3", "a2b3"},
                {"3,a=1,b=2", "d1", "a1b2"},
                {"2,a=1,b", "d1", "a1"},
                {"x", "d1", ""},
                {"0", "", ""}};
    CStringIntMap single;
    single.SetAt("d", 1);
    const auto content = [](const CStringIntMap &map) {
        CString text;
        for (const char *key : {"a", "b", "d"})
            if (const int *value = map.Find(key))
                text += key + CString(std::to_string(*value));
        return text;
    };
    for (const auto &row : rows) {
        WriteProfileLongString("S", "M", row.text);
        GetProfileStringMap("S", "M", &single, other);
        EXPECT_EQ(content(other), row.withDefault) << row.text;
        GetProfileStringMap("S", "M", nullptr, other);
        EXPECT_EQ(content(other), row.without) << row.text;
    }
}

std::string g_calls;
// The template makes a function for each letter. Bit 0x20 turns a capital into a small letter, so
// "A" stands for loading and "a" for storing.
template <char Name> BOOL Log(CObject *, BOOL load) {
    g_calls += load ? Name : char(Name | 0x20);
    return FALSE;
}

TEST_F(Profile, ExchangersRunInTheirOrder) {
    RegisterSettingsExchanger(Log<'A'>);
    RegisterSettingsExchanger(Log<'B'>);
    ExchangeAllSettings(TRUE);
    // C comes after the first loading, so the second call loads C alone and the third loads
    // nothing; storing runs all three.
    RegisterSettingsExchanger(Log<'C'>);
    ExchangeAllSettings(TRUE);
    ExchangeAllSettings(TRUE);
    ExchangeAllSettings(FALSE);
    EXPECT_EQ(g_calls, "ABCabc");
}

TEST_F(Profile, SavingAsksAndTriesAgain) {
    CMessageScript messages;
    g_bSettingsChanged = TRUE;
    messages.Expect("Settings have been changed.", IDCANCEL);
    EXPECT_FALSE(SaveChangedSettings(TRUE));
    messages.Expect("Settings have been changed.", IDNO);
    EXPECT_TRUE(SaveChangedSettings(TRUE));
    // The answer No lets the caller go on but saves nothing, so the flag stays for a later
    // attempt.
    EXPECT_TRUE(g_bSettingsChanged);

    std::ofstream(std::string(m_place.GetName().View())) << "no folder can be made below a file";
    CSettingsStore::Get().SetFolder(m_place.GetName() + "/settings");
    WriteProfileInt("S", "N", 1);
    // A failed write doesn't hold the caller back: the result is TRUE, and only the flag tells
    // that changes are unsaved.
    EXPECT_TRUE(SaveChangedSettings(FALSE));
    EXPECT_TRUE(g_bSettingsChanged) << "the store refused";
    CSettingsStore::Get().SetFolder(m_folder);
    EXPECT_TRUE(SaveChangedSettings(FALSE));
    EXPECT_FALSE(g_bSettingsChanged);
}

TEST_F(Profile, CopiesOfADialog) {
    int setting = 5, copy = 0;
    CProfileExchange loading{TRUE, "S"}, storing{FALSE, "S"};
    ExchangeProfileInt(loading, "N", setting, 1, &copy);
    EXPECT_EQ(copy, 5);
    ExchangeProfileInt(storing, "N", setting, 1, &copy);
    EXPECT_FALSE(storing.hasChanged || g_bSettingsChanged) << "nothing was edited";
    copy = 6;
    ExchangeProfileInt(storing, nullptr, setting, 1, &copy);
    EXPECT_EQ(setting, 6);
    EXPECT_TRUE(storing.hasChanged);
    EXPECT_FALSE(g_bSettingsChanged) << "a setting without entry isn't saved";
    copy = 7;
    ExchangeProfileInt(storing, "N", setting, 1, &copy);
    EXPECT_TRUE(g_bSettingsChanged);
}

struct Values {
    int number, numberText;
    CString text;
    CStringArray items;
    CStringIntMap map;

    // One set of calls serves both directions, so the entry names can't differ between storing and
    // loading.
    void Exchange(BOOL load) {
        CProfileExchange exchange{load, "S"};
        ExchangeProfileInt(exchange, "Number", number);
        ExchangeProfileIntText(exchange, "NumberText", numberText);
        ExchangeProfileString(exchange, "Text", text);
        ExchangeProfileStringList(exchange, "Items", items);
        ExchangeProfileStringIntMap(exchange, "Map", map);
    }
};

TEST_F(Profile, SurvivesARestart) {
    Values saved{-5, -6, "Šárka \"]\n\x81\\=", {CString('x', 5000), "", "\x01"}, {}};
    saved.map.SetAt("a b", 7);
    // The child saves from its own memory, so the parent can get the values only from the disk.
    // _exit keeps the child from running the parent's destructors and the remaining tests.
    const pid_t process = fork();
    if (process == 0) {
        saved.Exchange(FALSE);
        _exit(!CSettingsStore::Get().Save());
    }
    // This stays -1 if fork or waitpid fails, so the check below catches that too.
    int status = -1;
    waitpid(process, &status, 0);
    ASSERT_EQ(status, 0);

    CSettingsStore::Get().SetFolder(m_folder);
    Values loaded{};
    loaded.Exchange(TRUE);
    EXPECT_EQ(loaded.number, saved.number);
    EXPECT_EQ(loaded.numberText, saved.numberText);
    EXPECT_EQ(loaded.text, saved.text);
    EXPECT_EQ(loaded.items, saved.items);
    EXPECT_TRUE(StringToValueMapsEqual(loaded.map, saved.map));
}

TEST(SettingUpdates, OnlyAnotherListIsAChange) {
    CStringArray setting{"Rex", "Rosie"};
    g_bSettingsChanged = FALSE;
    EXPECT_FALSE(UpdateSettingStringArray(setting, {"Rex", "Rosie"}, TRUE));
    // A change in case alone counts; with FALSE it is reported to the caller but not in
    // g_bSettingsChanged.
    EXPECT_TRUE(UpdateSettingStringArray(setting, {"Rex", "ROSIE"}, FALSE));
    EXPECT_FALSE(g_bSettingsChanged);
    EXPECT_TRUE(UpdateSettingStringArray(setting, {"Rex"}, TRUE));
    EXPECT_TRUE(g_bSettingsChanged);
    EXPECT_EQ(setting, CStringArray{"Rex"});
}

} // namespace
