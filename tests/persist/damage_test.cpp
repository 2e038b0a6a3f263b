// Every stored form of core/ and persist/, cut at every byte and with every byte changed in turn: each reader refuses
// it, gives its default or makes something valid of it, and never takes much memory for it.

#include "core/containers/byte_buffer.h"
#include "core/containers/token_store.h"
#include "core/containers/vectors.h"
#include "core/files/files.h"
#include "core/terms/lookup_list.h"
#include "persist/config_item_list.h"
#include "persist/data_items.h"
#include "persist/display_style.h"
#include "persist/flex_buffer.h"
#include "persist/list_text.h"
#include "persist/packed_text.h"
#include "persist/profile.h"
#include "tests/core/stored_bytes.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>
#include <functional>
#include <new>

namespace {
// Largest single request since the last reset, not the sum of requests.
std::size_t g_largestBlock;
}

// Replaces the global allocator of the whole test program. The size is noted before malloc is
// tried, so a huge request counts even if it fails. malloc(0) may return null, which would look
// like a failure, so size 0 asks for 1 byte.
void *operator new(std::size_t size, const std::nothrow_t &) noexcept {
    g_largestBlock = std::max(g_largestBlock, size);
    return std::malloc(size ? size : 1);
}
// Goes through the form above so that both are measured.
void *operator new(std::size_t size) {
    if (void *block = operator new(size, std::nothrow))
        return block;
    throw std::bad_alloc();
}
// The blocks come from malloc, so both forms of delete have to return them with free.
void operator delete(void *block) noexcept { std::free(block); }
void operator delete(void *block, std::size_t) noexcept { std::free(block); }

namespace {

// Limit for one block, 1 MiB. A reader that allocates whatever a damaged length says can go far
// over it.
constexpr std::size_t kMostMemory = 1 << 20;

struct StoredForm {
    const char *name;
    std::vector<BYTE> bytes;
    std::function<void(const std::vector<BYTE> &)> read;
};

template <class T> StoredForm ArchiveForm(const char *name, T &object) {
    // The object is stored at once, so it need not outlive this call. Each reading gets a fresh T,
    // so nothing of an earlier damage is carried into it.
    return {name, Store([&](CArchive &archive) { object.Serialize(archive); }), [](const std::vector<BYTE> &bytes) {
                const auto load = [](CArchive &archive) {
                    T loaded;
                    loaded.Serialize(archive);
                };
                Load(bytes, load, 1);
            }};
}

StoredForm TextForm(const char *name, const CString &text, std::function<void(const CString &)> read) {
    // The length comes from the string and not from a terminator, here and when the damaged text
    // is rebuilt, because the bytes may include zeros.
    const auto *bytes = reinterpret_cast<const BYTE *>(text.GetString());
    return {name, std::vector<BYTE>(bytes, bytes + text.GetLength()), [read](const std::vector<BYTE> &damaged) {
                read(CString(reinterpret_cast<const char *>(damaged.data()), int(damaged.size())));
            }};
}

// Gives ArchiveForm a list type that it can construct without arguments.
class CList : public CConfigItemListBase {
public:
    CList() : CConfigItemListBase(17, CConfigItem::kClass) {}
};

std::vector<StoredForm> AllForms() {
    std::vector<StoredForm> forms;
    const CString longText = "Rex" + CString('a', 200) + "Max";

    CSignedDWordVector vector;
    vector.Add(1);
    vector.Add(70000);
    forms.push_back(ArchiveForm("item vector", vector));
    CFieldIdArray ids{1, 88};
    ids.BuildLookup();
    forms.push_back(ArchiveForm("field ids", ids));
    CByteBuffer buffer;
    buffer.SetSize(5);
    forms.push_back(ArchiveForm("byte buffer", buffer));
    CStringIntMap numbers;
    numbers.SetAt("Rex", 5);
    forms.push_back(ArchiveForm("number map", numbers));
    CTokenStore store;
    CTokenCodedText coded;
    coded.Encode("Rex of the-Hill", store);
    forms.push_back(ArchiveForm("token store", store));
    forms.push_back(TextForm("token text", CString(coded.GetCode()), [](const CString &code) {
        CTokenStore store;
        // The reader's store holds one word while the text was encoded from several, so it can
        // meet codes that this store does not know.
        store.Add("Rex");
        CString text;
        CTokenCodedText::Unpack(reinterpret_cast<const BYTE *>(code.GetString()), code.GetLength(), store, &text);
    }));
    CFlexBuffer flex;
    flex.Append("Rex", 3);
    forms.push_back(ArchiveForm("flex buffer", flex));
    CNamedItemGroup group;
    auto inner = std::make_unique<CNamedItemGroup>();
    inner->m_entries.Add(std::make_unique<CNamedDataItem>());
    group.m_entries.Add(std::move(inner));
    forms.push_back(ArchiveForm("data items", group));
    CList list;
    list.SetItem("Rex", longText, 3);
    list.SetItem("Max", "a0,", 4);
    forms.push_back(ArchiveForm("item list", list));

    const auto decode = [](const CString &text) {
        CStringArray items;
        DecodeStringList(text.View(), items);
    };
    forms.push_back(TextForm("list text", EncodeStringList({"a", "bc", EncodeStringList({"x", "x"})}), decode));
    forms.push_back(TextForm("list text of runs", EncodeStringList({"x", "x", "x", "x", "x", "yz"}), decode));
    forms.push_back(TextForm("number list", EncodeIntList({5, 70000}), [](const CString &text) {
        CUIntArray values;
        DecodeIntList(text.View(), values);
    }));
    forms.push_back(
        TextForm("packed text", PackStoredText(longText), [](const CString &text) { UnpackStoredText(text); }));
    CDisplayStyle style;
    style.SetOption(69);
    style.m_choices.Add(CStyleChoice{.name = "Born"}.ToText());
    forms.push_back(
        TextForm("display style", style.ToText(), [](const CString &text) { CDisplayStyle().FromText(text); }));
    forms.push_back(
        TextForm("style choice", style.m_choices[0], [](const CString &text) { CStyleChoice().FromText(text); }));
    forms.push_back(TextForm("long setting", "4001,a,2000", [](const CString &text) {
        WriteProfileString("Damage", "E", text);
        // Damage is expected to give the seven letters of the default. The text "0" is the
        // exception and stands for an empty setting.
        EXPECT_EQ(GetProfileLongString("Damage", "E", "default").GetLength(), text == "0" ? 0 : 7);
    }));
    // The length of 23 is given because the bytes contain zeros, which would otherwise end the
    // string early.
    forms.push_back(TextForm("protected graphics",
                             CString("SDPG\x03\0\0\0\xC2\x41\x24\x35\x78\x9C\x4B\x4C\x4A\x06\x00\x02\x4D\x01\x27", 23),
                             [](const CString &bytes) {
                                 CTempFile file("mgf");
                                 // The temporary stream is closed at the end of this statement, so
                                 // the file is complete before it is loaded.
                                 std::ofstream(file.GetName().GetString()).write(bytes.GetString(), bytes.GetLength());
                                 CByteBuffer buffer;
                                 const BOOL loaded = buffer.LoadProtectedFile(file.GetName());
                                 // Loading either yields all 3 bytes or leaves the buffer empty,
                                 // with no partial result.
                                 EXPECT_EQ(buffer.GetSize(), loaded ? 3U : 0U);
                             }));
    return forms;
}

TEST(Damage, EveryStoredFormCutAndChanged) {
    for (const StoredForm &form : AllForms()) {
        SCOPED_TRACE(form.name);
        // Reset after the samples have been built, and again for each form, so that the limit
        // applies to the readings of one form.
        g_largestBlock = 0;
        for (std::size_t i = 0; i < form.bytes.size(); ++i) {
            form.read(std::vector<BYTE>(form.bytes.begin(), form.bytes.begin() + i));
            // Flips the lowest bit, the highest bit and all bits, and last sets the byte to 0xFF:
            // 0x41 ^ (0x41 ^ 0xFF) is 0xFF. With the cut, that makes five readings per byte.
            for (int change : {0x01, 0x80, 0xFF, int(form.bytes[i] ^ 0xFF)}) {
                std::vector<BYTE> changed = form.bytes;
                changed[i] = BYTE(changed[i] ^ change);
                form.read(changed);
            }
        }
        EXPECT_LT(g_largestBlock, kMostMemory);
    }
}

} // namespace
