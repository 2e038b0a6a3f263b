/*
 * Saves document settings under one path and loads them under others that share the file name, but
 * not the folder or the use of capitals. In between it reads the stored texts themselves, and at
 * the end it replaces some of them to see what a load makes of them.
 */
#include "db/document/doc_settings.h"
#include "db/record_numbers.h"
#include "platform/data/system/settings_store.h"

#include <gtest/gtest.h>

namespace {

TEST(DocSettings, AreKeptByTheNameOfTheFile) {
    CSettingsStore::Get().SetFolder(CString(testing::TempDir() + "doc_settings_test")); // never written
    CDocSettings settings;
    EXPECT_EQ(settings.GetIndexPosition(1, ""), kNoRecord);
    EXPECT_EQ(settings.GetZoom(3), 20);
    settings.SetIndexPosition(1, "", 12);
    settings.SetZoom(3, 7);
    settings.SetDataView(1, 2);
    settings.SetIndexName(1, "breed");
    settings.SetListText(0, CDocSettings::ExportData, "x,y");
    settings.GetDocFormPrintMRU(1).Add("Form");
    settings.m_inconsistencyChecks = 5;
    settings.LoadOrSave("/a/Kennel.DB", FALSE);

    CRegistryKey key;
    ASSERT_TRUE(OpenRegistryKey(key, "DocSettings\\kennel.db", TRUE));
    CString text;
    EXPECT_TRUE(key.QueryString("IndexPositions", text));
    // Two texts of length 2, written without a gap: the key "1_" and the position "12".
    EXPECT_EQ(text, "a2,2:2,1_12");
    EXPECT_TRUE(key.QueryString("Zooms", text));
    EXPECT_EQ(text, "4,18,18,18,7");

    CDocSettings loaded;
    loaded.LoadOrSave("/b/KENNEL.db", TRUE);
    EXPECT_EQ(loaded.GetIndexPosition(1, ""), 12);
    EXPECT_EQ(loaded.GetZoom(3), 7);
    EXPECT_EQ(loaded.GetDataView(1), 2);
    EXPECT_EQ(loaded.GetDataView(2), 0);
    EXPECT_EQ(loaded.GetIndexName(1), "breed");
    EXPECT_EQ(loaded.GetListText(0, CDocSettings::ExportData), "x,y");
    EXPECT_EQ(loaded.GetDocFormPrintMRU(1).m_entries, CStringArray{"Form"});
    EXPECT_TRUE(loaded.GetDocFormPrintMRU(-1).m_entries.IsEmpty()) << "a number below 0 empties them all";
    EXPECT_TRUE(loaded.GetDocFormPrintMRU(1).m_entries.IsEmpty());
    EXPECT_EQ(loaded.m_inconsistencyChecks, 5u);

    // Without Schema the zooms are converted on loading: after the count 3, the stored 2, 11 and
    // 13 come back as 5, 18 and 20. The new position list offers no 12, and the one loaded before
    // must not linger.
    key.DeleteValue("Schema");
    key.SetString("Zooms", "3,2,11,13");
    key.SetString("IndexPositions", "a1,2:1_");
    loaded.LoadOrSave("Kennel.db", TRUE);
    EXPECT_EQ(loaded.GetZoom(0), 5);
    EXPECT_EQ(loaded.GetZoom(1), 18);
    EXPECT_EQ(loaded.GetZoom(2), 20);
    EXPECT_EQ(loaded.GetIndexPosition(1, ""), kNoRecord);
}

} // namespace
