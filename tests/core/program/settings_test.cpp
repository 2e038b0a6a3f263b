/*
 * Checks how values travel to and from the settings store, how the table of preferences is saved
 * and loaded, how memory size gives a machine class, and how file errors become messages. The
 * fixture names the store's folder and the registry root before a key is opened, so "\\Config"
 * ends up below Software\Test. The other tests replace a function of System() or queue their
 * messages in a CMessageScript.
 */
#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/program/errors.h"
#include "core/program/machine.h"
#include "core/program/preferences.h"
#include "core/program/registry_key.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/settings_store.h"
#include "platform/data/system/system.h"
#include "tests/core/program/message_script.h"

#include <gtest/gtest.h>

namespace {

class Settings : public testing::Test {
protected:
    Settings() {
        // Only the name is borrowed: the temporary file object is gone when the constructor ends,
        // and the store uses a folder named after it.
        CTempFile place;
        CSettingsStore::Get().SetFolder(place.GetName() + ".d");
        SetRegistryRoot("Software\\Test\\");
    }
    ~Settings() override { SetRegistryRoot(""); }
};

TEST_F(Settings, KeysExchangeValues) {
    CRegistryKey key;
    // With TRUE a missing key is not created and opening fails; the same call without it creates
    // the key.
    EXPECT_FALSE(OpenRegistryKey(key, "\\Config", TRUE));
    ASSERT_TRUE(OpenRegistryKey(key, "\\Config"));
    EXPECT_TRUE(CSettingsStore::Get().HasKey("Software\\Test\\Config"));

    BOOL success = TRUE;
    int number = -7, loaded = 0;
    CString text = "Šárka", loadedText;
    // One function serves both directions: TRUE writes the variable, FALSE reads into it, and the
    // last argument is the value to use when nothing fitting is stored.
    ExchangeRegDWord(success, TRUE, key, "Number", number, 0);
    ExchangeRegString(success, TRUE, key, "Text", text, "");
    ExchangeRegDWord(success, FALSE, key, "Number", loaded, 0);
    ExchangeRegString(success, FALSE, key, "Text", loadedText, "");
    EXPECT_EQ(loaded, -7);
    EXPECT_EQ(loadedText, text);
    // The stored -7 lies outside 0 to 9, so the default 3 is used, not the nearest limit 0.
    ExchangeRegDWordInRange(success, FALSE, key, "Number", loaded, 3, 0, 9);
    EXPECT_EQ(loaded, 3) << "out of range";
    // Falling back to the default is no failure: success is still TRUE after a value of the wrong
    // kind. Writing to a closed key does clear it.
    ExchangeRegString(success, FALSE, key, "Number", loadedText, "of the other kind");
    EXPECT_EQ(loadedText, "of the other kind");
    EXPECT_TRUE(success);
    key.Close();
    ExchangeRegDWord(success, TRUE, key, "Number", number, 0);
    EXPECT_FALSE(success);
}

TEST_F(Settings, PreferencesSurviveAndHaveDefaults) {
    // Each row points to its variable through a variant, and its initial value must hold the same
    // type or std::get throws. This has to run before the loads below change the variables.
    for (const CPreference &row : g_preferences)
        std::visit(
            [&](auto *variable) {
                EXPECT_EQ(*variable, std::get<std::decay_t<decltype(*variable)>>(row.initial)) << row.name;
            },
            row.variable);
    g_nMeasurementUnits = 2;
    EXPECT_TRUE(SavePreferences());
    // Changed after saving, so that the 2 can only come from the store.
    g_nMeasurementUnits = 1;
    LoadPreferences();
    EXPECT_EQ(g_nMeasurementUnits, 2);

    CRegistryKey key;
    ASSERT_TRUE(OpenRegistryKey(key, "Preferences"));
    // A stored 7 loads as 3, and the text written further down loads as 0.
    key.SetDWord("MeasurementUnits", 7);
    key.SetDWord("AutoSaveMinutes", 120);
    LoadPreferences();
    EXPECT_EQ(g_nAutoSaveMinutes, 120);
    key.DeleteValue("AutoSaveMinutes");
    EXPECT_EQ(g_nMeasurementUnits, 3);
    key.SetString("MeasurementUnits", "damaged");
    LoadPreferences();
    EXPECT_EQ(g_nMeasurementUnits, 0);
}

// The upper limits belong to the lower class: 32, 64, 256 and 512 megabytes give 0, 1, 2 and 3,
// and one megabyte more gives the next.
TEST(Machine, ClassByMemory) {
    const CValueScope saved(System());
    const struct {
        std::uint64_t megabytes;
        int machineClass;
    } rows[] = {{32, 0}, {33, 1}, {64, 1}, {65, 2}, {256, 2}, {257, 3}, {512, 3}, {513, 4}, {65536, 4}};
    for (const auto &row : rows) {
        // Shifting by 20 turns megabytes into bytes. The lambda refers to row, so each turn has to
        // install its own.
        System().physicalMemory = [&] { return row.megabytes << 20; };
        EXPECT_EQ(GetMachineClass(), row.machineClass) << row.megabytes;
    }
}

TEST(Errors, DamagedFilesAreReportedByName) {
    // An id without a text gives an empty message.
    EXPECT_EQ(CFileFormatException(8113, 4).GetErrorMessage("x"), "");
    CMessageScript messages;
    messages.Expect("Error loading /p/%s.sdg. Corrupt file (data buffer) (19). ");
    // The %s in the file name must come through as it is. The sub-code 19 is added in brackets,
    // whereas the -1 below adds nothing.
    ReportFileError("/p/%s.sdg", CFileFormatException(8013, 19), FALSE, 0xF101);
    messages.Expect("Error saving a.sdg. Corrupt file (flex memory buffer expected). ");
    ReportFileError("a.sdg", CFileFormatException(8048, -1), TRUE, 0xF101);
    messages.Expect("Error saving a.sdg. Failed to save document.");
    // This exception brings no text of its own, so the one of the resource id passed last is
    // shown.
    ReportFileError("a.sdg", CUserException(), TRUE, 0xF102);
}

} // namespace
