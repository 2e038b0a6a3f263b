/*
 * Checks a list of recent entries: how it orders and limits them, and how it goes out and comes
 * back as text, through an archive and through a settings key. ListOf sets the fields directly, so
 * a test can start from a given state without calling Add. Each stored form is tested on the trip
 * there and back first, then with values that don't fit.
 */
#include "persist/recent_list.h"

#include "core/files/files.h"
#include "persist/list_text.h"
#include "platform/data/system/settings_store.h"
#include "tests/core/stored_bytes.h"

#include <gtest/gtest.h>

namespace {

CRecentList ListOf(const CStringArray &entries, int maximum = CRecentList::kDefaultMaximum) {
    CRecentList list;
    list.m_entries = entries;
    list.m_maximum = maximum;
    return list;
}

TEST(RecentList, TheNewestComesFirst) {
    CRecentList list = ListOf({"a", "b", "c"}, 3);
    list.Add("b");
    EXPECT_EQ(list.m_entries, (CStringArray{"b", "a", "c"}));
    // Case counts, so "B" joins "b" instead of replacing it, and "c" falls off as the fourth of
    // three.
    list.Add("B");
    EXPECT_EQ(list.m_entries, (CStringArray{"B", "b", "a"}));
    list.Add("");
    // Three entries have the indexes 0 to 2, so 3 removes nothing, just as the empty text adds
    // nothing.
    list.RemoveAt(3);
    list.RemoveAt(1);
    EXPECT_EQ(list.m_entries, (CStringArray{"B", "a"}));
    list.m_mode = 1;
    list.Add("x\\y/");
    EXPECT_EQ(list.m_entries[0], "x/y");
    CRecentList one = ListOf({"a"}, 1);
    one.Add("b");
    EXPECT_EQ(one.m_entries, CStringArray{"b"});
}

TEST(RecentList, TextForm) {
    const CString text = ListOf({"x", "y"}).ToText();
    // Four items of lengths 1, 1, 1 and 9: "a", "f", the maximum 9 and the encoded entries.
    EXPECT_EQ(text, "a4,3:1,9,af9a2,2:1,xy");
    CRecentList list = ListOf({"old"}, 2);
    EXPECT_TRUE(list.FromText(text));
    EXPECT_EQ(list.ToText(), text);
    const CString entries = EncodeStringList({"x", "y"});
    for (const CStringArray &damaged : {CStringArray{"b", "f", "9", entries},
                                        {"a", "f", "9"},
                                        {"a", "f", "0", entries},
                                        {"a", "f", "-1", entries},
                                        {"a", "?", "9", entries},
                                        {"a", "f", "1", entries}}) {
        EXPECT_FALSE(list.FromText(EncodeStringList(damaged)));
        EXPECT_GE(list.m_maximum, 1);
    }
    EXPECT_FALSE(list.FromText(""));
    EXPECT_TRUE(list.m_entries.IsEmpty());
}

TEST(RecentList, ArchiveForm) {
    CRecentList list = ListOf({"x"}, 5), loaded = ListOf({"old"}, 2);
    std::vector<BYTE> bytes = Store([&](CArchive &archive) { list.Serialize(archive); });
    EXPECT_EQ(Hex(bytes), "01 00 00 00 00 05 00 00 00 01 00 01 78");
    const auto load = [&](CArchive &archive) { loaded.Serialize(archive); };
    EXPECT_EQ(Load(bytes, load), "");
    EXPECT_EQ(loaded.ToText(), list.ToText());
    // Byte 5 is the lowest of the maximum's four, so the stored 5 becomes 0.
    bytes[5] = 0;
    EXPECT_EQ(Load(bytes, load), "archive 1");
    bytes[0] = 2;
    EXPECT_EQ(Load(bytes, load), "archive 1");
    EXPECT_EQ(loaded.m_maximum, 5);
}

TEST(RecentList, SettingsForm) {
    CTempFile place;
    CSettingsStore::Get().SetFolder(place.GetName() + ".d");
    CRegistryKey key;
    ASSERT_TRUE(OpenRegistryKey(key, "\\RecentListTest"));
    CRecentList list = ListOf({"x", "y", "z"}), loaded;
    EXPECT_TRUE(list.ExchangeSettings(TRUE, key) && loaded.ExchangeSettings(FALSE, key));
    EXPECT_EQ(loaded.ToText(), list.ToText());
    // A stored maximum above 9 ends as 9.
    key.SetDWord("Max", 12);
    loaded.ExchangeSettings(FALSE, key);
    EXPECT_EQ(loaded.m_maximum, 9);
    key.SetDWord("Max", 2);
    loaded.ExchangeSettings(FALSE, key);
    EXPECT_TRUE(loaded.m_entries.IsEmpty()) << "more entries than the maximum";
}

} // namespace
