/*
 * Drives a small record kind through creation, copying, repair, template expansion, menus and idle
 * trimming, so that its hooks leave traces in a name, a menu text or a return value. The kind
 * lives in a register and document of the test's own. The steps build on each other: the template
 * is expanded from the two records that were committed and then repaired.
 */
#include "core/program/commands.h"
#include "core/texts/numbers.h"
#include "db/document/database_repair.h"
#include "db/transaction.h"
#include "tests/records/kennel.h"
#include "tests/records/menu_text.h"

namespace {

// A kind that uses the hooks which dogs and contacts leave alone.
class CEntry : public CRecord {
public:
    explicit CEntry(CRegister &reg) : CRecord(reg) {}
    CEntry *Clone() const override { return new CEntry(*this); }
    void CreateDefaultIndexes() override {}

    void InitNewRecord() override { SetText(field::Name, "New"); }
    void OnCopied() override { SetText(field::Name, "Copy of " + GetText(field::Name)); }
    void OnRepair() override { SetText(field::Name, GetText(field::Name) + "!"); }
    void OnRegisterReset() override { m_idleWork = 2; }
    // Counts down from the 2 set by OnRegisterReset: the first call leaves 1 and returns TRUE, the
    // second leaves 0 and returns FALSE. TrimMemory gives the same two results at the end of the
    // test.
    BOOL OnIdle(int) override { return --m_idleWork > 0; }
    void OnPrototypeMenu(CRecordMenu &menu) override { menu.AddCommand(command::AddLitter); }
    CString GetDefaultText1(int style) const override { return "First " + FormatIntText(style); }
    // Takes one "Next" off the path and moves to the following number, or to kNoRecord if that is
    // not in use. From record 0, "NextNextName" leads to 1 and then to the unused 2, hence the
    // empty last part of the template. On FALSE the arguments stay untouched.
    BOOL ResolveLinkPath(CRegister *&reg, int &recordNo, std::string_view &path) const override {
        if (!path.starts_with("Next"))
            return FALSE;
        path.remove_prefix(4);
        recordNo = reg->IsUsed(recordNo + 1) ? recordNo + 1 : kNoRecord;
        return TRUE;
    }

private:
    int m_idleWork = 0;
};

using KindHooks = CKennelTest;

TEST_F(KindHooks, AreCalledByTheEngine) {
    CRecordSchema schema;
    schema.m_makeRecord = [](CRegister &reg) -> std::unique_ptr<CRecord> { return std::make_unique<CEntry>(reg); };
    schema.m_titleField = field::Name;
    schema.AddField({FieldGroup::Text, field::Name, 0, "Name\nName\nName\nName\n10"});
    schema.Finish();
    CRegistersDocument document;
    CRegister entries(document, schema);

    CTransaction transaction(document);
    CRecord &first = *entries.CreateRecord();
    entries.StoreNewRecord(first);
    entries.StoreNewRecord(*entries.CreateRecord(&first));
    transaction.Commit();
    RepairDatabase(document, RepairReason::AfterLoading);
    // The copy was made before the repair, so "Copy of New" gets a single "!" of its own.
    EXPECT_STREQ(entries.ExpandRecordTemplate(0, "<Name>/<NextName>/<NextNextName>"), "New!/Copy of New!/");

    CMenuText menu;
    entries.BuildRecordMenu(nullptr, menu);
    EXPECT_STREQ(menu.m_text, "35334 | 33211 ");

    const CRecord &prototype = entries.GetPrototype();
    EXPECT_STREQ(prototype.GetDefaultText1(2), "First 2");
    EXPECT_STREQ(prototype.GetDefaultText2(2), "");
    EXPECT_STREQ(m_dogs.GetPrototype().GetDefaultText1(2), "");

    document.ResetTransientStates();
    EXPECT_TRUE(document.TrimMemory(0));
    EXPECT_FALSE(document.TrimMemory(0));
}

} // namespace
