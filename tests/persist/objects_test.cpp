/*
 * Checks the objects that go into archives: arrays of owned objects, a growing byte buffer, trees
 * of named items, and lists that give a name a text and an id. The storing tests load the bytes
 * into a second object, and some then damage them or use an older form; Load returns an empty text
 * on success and otherwise a code for the failure. Editing goes through g_configItemHost, whose
 * functions the tests put in place for a scope.
 */
#include "persist/config_item_list.h"
#include "persist/data_items.h"
#include "persist/flex_buffer.h"
#include "persist/list_text.h"
#include "platform/data/base/scopes.h"
#include "platform/data/objects/document.h"
#include "platform/data/resources/resources.h"
#include "tests/core/stored_bytes.h"

#include <gtest/gtest.h>

namespace {

// A small concrete item for the arrays and lists below. Two are equal when their ids are; IsEqual
// casts without a check, so it must be given another CTitle.
class CTitle : public CConfigItem {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    explicit CTitle(int itemId = -1) { m_itemId = itemId; }
    CTitle *Clone() const override { return new CTitle(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override {
        return m_itemId == static_cast<const CTitle &>(other).m_itemId;
    }
    void Reset() override {}
    CString GetText() const override { return EncodeStringList({"a"}); }
    BOOL SetText(const CString &text) override { return text == GetText(); }
    CString GetDescription() const override { return {}; }
};
const CRuntimeClass CTitle::kClass{"CTitle", &CConfigItem::kClass};

TEST(PersistentObjectArray, CopiesAndComparesByEntry) {
    CPersistentObjectArray<> a, b;
    EXPECT_TRUE(a.IsEqual(b));
    a.Add(std::make_unique<CTitle>(1));
    a.Add(nullptr);
    EXPECT_FALSE(a.IsEqual(b));
    b = a;
    EXPECT_TRUE(a.IsEqual(b));
    // The copy has cloned its entries; sharing them would give one object two owners.
    EXPECT_NE(a[0], b[0]);
    EXPECT_EQ(b[1], nullptr);
    b.SetAt(1, std::make_unique<CTitle>(1));
    EXPECT_FALSE(a.IsEqual(b));
    EXPECT_FALSE(b.IsEqual(a)) << "null equals only null";
}

TEST(FlexBuffer, Grows) {
    CFlexBuffer buffer;
    buffer.Append(1);
    EXPECT_EQ(buffer.GetCapacity(), 128U);

    CFlexBuffer larger;
    larger.Reserve(300);
    larger.SetSize(250);
    // Reserve counts from the size and not from the capacity: 250 + 400 = 650.
    larger.Reserve(400);
    EXPECT_EQ(larger.GetCapacity(), 650U);
    larger.SetSize(100000);
    // Asks for one byte more than is free. The result is 100000 + 65536, so a large buffer grows
    // by a big step.
    larger.Reserve(larger.GetCapacity() - larger.GetSize() + 1);
    EXPECT_EQ(larger.GetCapacity(), 165536U);
}

TEST(FlexBuffer, CopiesAndReplaces) {
    CFlexBuffer buffer, part;
    buffer.Append("\1\0\0\0\1\0\0\0\2\0", 10);
    // The first argument is a value to look for, not a position. The 2 lies in the last two bytes,
    // which are no whole DWORD, so it is not found. The 1 occurs twice and the first is replaced,
    // as the five bytes below show.
    EXPECT_FALSE(buffer.ReplaceDWord(2, 9));
    EXPECT_TRUE(buffer.ReplaceDWord(1, 9));
    buffer.CopyRangeTo(part, 0, 5);
    EXPECT_EQ(Hex({part.GetData(), part.GetData() + part.GetSize()}), "09 00 00 00 01");
    part.TakeFrom(buffer);
    EXPECT_EQ(part.GetSize(), 10U);
    EXPECT_EQ(buffer.GetCapacity(), 0U);
}

TEST(FlexBuffer, StoredForm) {
    CFlexBuffer buffer, loaded;
    const auto store = [&](CArchive &archive) { buffer.Serialize(archive); };
    const auto load = [&](CArchive &archive) { loaded.Serialize(archive); };
    EXPECT_EQ(Hex(Store(store)), "04 FD 00 00 00 00 00 00 00 00");
    buffer.Append("ABC", 3);
    std::vector<BYTE> bytes = Store(store);
    // Four bytes of head, the size, the data and two bytes that check the data.
    EXPECT_EQ(Hex(bytes), "04 FD 00 00 03 00 00 00 41 42 43 F4 B7");
    EXPECT_EQ(Load(bytes, load), "");
    EXPECT_EQ(loaded.GetSize(), 3U);
    bytes[9] = 0x43;
    EXPECT_EQ(Load(bytes, load), "8013/19");
    EXPECT_EQ(loaded.GetSize(), 0U);
    // The earlier damage stays in, so the new codes show the order of the checks: byte 0 comes
    // before byte 2, and both before the data.
    bytes[2] = 1;
    EXPECT_EQ(Load(bytes, load), "8091/16");
    bytes[0] = 5;
    EXPECT_EQ(Load(bytes, load), "8048/15");
}

TEST(DataItems, TreeComesBack) {
    auto item = std::make_unique<CNamedDataItem>();
    item->m_name = "leaf";
    item->m_first = 7;
    item->m_bytes.SetSize(3);
    auto inner = std::make_unique<CNamedItemGroup>();
    inner->m_name = "x";
    EXPECT_EQ(Hex(Store([&](CArchive &archive) { inner->Serialize(archive); })), "01 01 78 00 00");
    inner->m_entries.Add(std::move(item));
    CNamedItemGroup outer, loaded;
    outer.m_entries.Add(std::move(inner));

    const std::vector<BYTE> bytes = Store([&](CArchive &archive) { outer.Serialize(archive); });
    EXPECT_EQ(Load(bytes, [&](CArchive &archive) { loaded.Serialize(archive); }), "");
    // The entries come back through their base class, so the casts show that the reader rebuilt
    // the right types.
    auto *group = DynamicDownCast<CNamedItemGroup>(loaded.m_entries[0]);
    ASSERT_TRUE(group);
    EXPECT_EQ(group->m_name, "x");
    auto *leaf = DynamicDownCast<CNamedDataItem>(group->m_entries[0]);
    ASSERT_TRUE(leaf);
    EXPECT_EQ(leaf->m_name, "leaf");
    EXPECT_EQ(leaf->m_first, 7U);
    EXPECT_EQ(leaf->m_bytes.GetSize(), 3U);

    std::vector<BYTE> deep;
    // At this depth a reader that simply calls itself would run out of stack. It has to stop with
    // an archive error instead.
    for (int i = 0; i < 100000; ++i)
        deep.insert(deep.end(), {1, 0, 1, 0, 1, 0}); // a group in a group in ...
    EXPECT_EQ(Load(deep, [&](CArchive &archive) { loaded.Serialize(archive); }), "archive 1");
}

class CTitleList : public CConfigItemKind {
public:
    CTitleList() : CConfigItemKind(103, CTitle::kClass) {}
};

TEST(ConfigItemList, StoredForm) {
    CTitleList list, loaded;
    list.SetItem("Dr", "a0,", -1);
    const std::vector<BYTE> bytes = Store([&](CArchive &archive) { list.Serialize(archive); });
    // The name is stored twice, with its id and with its text. The id -1 gives FF FF FF FF, and
    // the text gets a leading 75, so its length is 4 and not 3.
    EXPECT_EQ(Hex(bytes), "00 00 01 00 01 00 02 44 72 FF FF FF FF 01 00 02 44 72 04 75 61 30 2C");
    const auto load = [&](CArchive &archive) { loaded.Serialize(archive); };
    EXPECT_EQ(Load(bytes, load, 1), "");
    EXPECT_EQ(*loaded.m_texts.Find("Dr"), "a0,");
    EXPECT_EQ(*loaded.m_ids.Find("Dr"), -1);

    loaded.RemoveAll();
    // This form has no ids, so the reader has to supply the -1 that the comparison below expects.
    const std::vector<BYTE> old = {1, 0, 2, 'D', 'r', 3, 'a', '0', ','};
    EXPECT_EQ(Load(old, load), "") << "before the format flag";
    EXPECT_TRUE(StringMapsEqual(loaded.m_texts, list.m_texts));
    EXPECT_TRUE(StringToValueMapsEqual(loaded.m_ids, list.m_ids));

    loaded.RemoveAll();
    // A name found in one map but not in the other is dropped, which leaves "Dr".
    list.m_ids.SetAt("without text", 1);
    list.m_texts.SetAt("without id", "x");
    EXPECT_EQ(Load(Store([&](CArchive &archive) { list.Serialize(archive); }), load, 1), "");
    EXPECT_EQ(loaded.GetNames(), (CStringArray{"Dr"}));
    EXPECT_EQ(loaded.m_ids.GetCount(), 1);
}

TEST(ConfigItem, IsEditedInTheWindowOfTheProgram) {
    CTitle title;
    EXPECT_FALSE(title.Edit(nullptr, "New", TRUE, nullptr, 0)) << "no windows";
    // The scope takes the function away again at the end of the test, so other tests still find no
    // windows.
    const CValueScope editing(g_configItemHost.edit,
                              [](CConfigItem &item, CWnd *, const CString &, BOOL, CObject *, LPARAM option) {
                                  item.m_itemId = int(option);
                                  return TRUE;
                              });
    EXPECT_TRUE(title.Edit(nullptr, "New", TRUE, nullptr, 8));
    EXPECT_EQ(title.m_itemId, 8);
    EXPECT_EQ(title.GetPropertiesHint("Text Style", 0),
              "Click here to view/update the properties of the selected text style.");
}

TEST(ConfigItemList, ChangesMarkTheDocument) {
    CDocument document;
    CTitleList list;
    EXPECT_FALSE(list.CreateItem("Dr", nullptr, &document, 0)) << "no windows";
    // The function does not touch the document, so the mark checked below comes from CreateItem
    // itself.
    const CValueScope creating(g_configItemHost.createItem, [](auto &list, const CString &name, auto &&...) {
        list.SetItem(name, "a0,", 3);
        return TRUE;
    });
    EXPECT_TRUE(list.CreateItem("Dr", nullptr, &document, 0));
    EXPECT_TRUE(document.IsModified());

    document.SetModifiedFlag(FALSE);
    CTitleList copy = list;
    // Equal contents must not mark the document, while the single changed id further down must.
    list.ReplaceItems(copy.m_texts, copy.m_ids, &document);
    EXPECT_FALSE(document.IsModified());
    copy.m_ids.SetAt("Dr", 4);
    list.ReplaceItems(copy.m_texts, copy.m_ids, &document);
    EXPECT_TRUE(document.IsModified());
    EXPECT_EQ(*list.m_ids.Find("Dr"), 4);
}

TEST(Strings, EveryDamageHasItsText) {
    // One comparison covers both cases: 8113 must have no text, and the other numbers in the range
    // must have one.
    for (UINT id = 8000; id <= 8114; ++id)
        EXPECT_EQ(FindStringSource(id) == nullptr, id == 8113) << id;
}

} // namespace
