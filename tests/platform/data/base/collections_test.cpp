/*
 * Pins down the order in which a map lists its keys, and what an array does when it is given its
 * own elements.
 */
#include "platform/data/base/collections.h"

#include <gmock/gmock.h>

static std::vector<std::string> KeysOf(const CMap<CString, int> &map) {
    std::vector<std::string> keys;
    for (const auto &[key, value] : map)
        keys.push_back(key.GetString());
    return keys;
}

TEST(Map, EnumeratesInItsStoredOrder) {
    CMap<CString, int> map(17);
    for (const char *key : {"Width", "Height", "Top", "Left", "Zoom", "Name"})
        map[key] = 1;
    EXPECT_THAT(KeysOf(map), testing::ElementsAre("Top", "Zoom", "Width", "Left", "Height", "Name"));
    map["Zoom"] = 2; // a known key keeps its place
    EXPECT_TRUE(map.RemoveKey("Left"));
    EXPECT_FALSE(map.RemoveKey("Left"));
    EXPECT_THAT(KeysOf(map), testing::ElementsAre("Top", "Zoom", "Width", "Height", "Name"));
    EXPECT_EQ(map.GetCount(), 5);

    CMap<CString, int> oneBucket(1);
    for (const char *key : {"a", "b", "c"})
        oneBucket[key] = 1;
    // Keys that share a bucket are listed with the newest first.
    EXPECT_THAT(KeysOf(oneBucket), testing::ElementsAre("c", "b", "a"));
    // A byte from 0x80 up enters the hash with its sign, while an integer key is shifted right by
    // four bits without one: 0xFFFFFFF0 becomes 0x0FFFFFFF.
    EXPECT_EQ(HashKey(CString("\xE9")), 0xFFFFFFE9U);
    EXPECT_EQ(HashKey(-16), 0x0FFFFFFFU);
}

TEST(Array, GrowsAndTakesItselfIn) {
    CStringArray texts{"a", "b"};
    texts.SetAtGrow(3, "d");
    // The value is a reference into the array that grows, so it must be kept before elements move.
    // The array then has six elements, and Append returns 6, the index of the first one added.
    texts.InsertAt(1, texts[0], 2);
    EXPECT_EQ(texts.Append(texts), 6);
    texts.RemoveAt(0, 7);
    EXPECT_EQ(texts, (CStringArray{"a", "a", "b", "", "d"}));
}
