/*
 * Checks the commands that a record's menu offers, both its own and those of the records linked to
 * it. The fixture stands in for the herd list: it passes a command first to the dynamic map, which
 * holds the ids made while a menu is built, and then to the selected record. Select has to come
 * before any command, since the record's register is null until then.
 */
#include "core/program/commands.h"
#include "core/terms/terms.h"
#include "formview/record_menu/dynamic_command_map.h"
#include "formview/record_menu/record_icon_menu.h"
#include "tests/recordui/window/record_windows.h"
#include "ui/controls/menus/menu_commands.h"

namespace {

// Routes commands as the herd list does.
class RecordMenus : public CRecordWindowTest, public CCmdTarget {
protected:
    BOOL OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) override {
        return m_commands.OnCmdMsg(id, code, extra, info) ||
               m_shown->RouteCommandToRecord(m_recordNo, id, code, extra, info);
    }
    void Select(CRegister &reg, int recordNo) { m_shown = &reg, m_recordNo = recordNo; }
    bool IsEnabled(UINT id) { return CMenuItemCmdUI(id, this).m_enabled; }
    bool Choose(UINT id) { return OnCmdMsg(id, CN_COMMAND, nullptr, nullptr); }

    CDynamicCommandMap m_commands;
    CRegister *m_shown = nullptr;
    int m_recordNo = kNoRecord;
};

TEST_F(RecordMenus, LinkedRecordsHaveCommandsOfTheirOwn) {
    const int breeder = AddContact("Smith & ~Dog~ 50%"), sire = AddDog({.name = "Sire", .isMale = TRUE});
    Select(m_dogs, AddDog({.name = "Rex", .father = sire, .breeder = breeder}));
    SetTerm("Litter", "Puppies & Co", false);
    // The term outlives this test's records, so it is set back however the test ends.
    const CAtScopeEnd asBefore([] { SetTerm("Litter", "Litter", false); });
    CIconPopupMenu menu;
    m_commands.Reset(&m_document);
    {
        CRecordIconMenu items(menu, m_commands);
        m_dogs.GetRecord(m_recordNo).BuildMenu(items);
    }
    EXPECT_GE(menu.FindText("Add Puppies & Co..."), 0);
    const CIconMenu &linked = *menu.GetSubMenu(menu.FindText("Linked Records"));
    // An ampersand in a menu text marks the access key, so the one in the name has to be doubled;
    // the other signs stay as they are.
    EXPECT_EQ(linked.GetItemText(0, MF_BYPOSITION), "Breeder (Smith && ~Dog~ 50%)");
    // For an item with a submenu the state also carries the number of its items, hence the test of
    // single bits.
    EXPECT_FALSE(linked.GetMenuState(0, MF_BYPOSITION) & (MF_GRAYED | MF_DISABLED));
    EXPECT_TRUE(linked.GetMenuState(1, MF_BYPOSITION) & MF_GRAYED); // it has no owner

    const CIconMenu &ofBreeder = *linked.GetSubMenu(0);
    // The ids of linked commands are given out as the menu is built, so they are looked up by
    // text.
    const UINT update = ofBreeder.GetMenuItemID(ofBreeder.FindText("Update Record..."));
    EXPECT_FALSE(IsEnabled(ofBreeder.GetMenuItemID(ofBreeder.FindText("Send Mail Message..."))));
    {
        const CSteps steps{[] { TypeInto(Page(), kSurname, "Smythe"), Ok(); }};
        EXPECT_TRUE(Choose(update));
    }
    EXPECT_EQ(m_contacts.GetRecordTitle(breeder), "Smythe");

    m_contacts.DeleteRecordByNumber(breeder);
    // The menu still holds the id, but its contact is gone, so the command must go unhandled.
    EXPECT_FALSE(Choose(update));
    EXPECT_FALSE(Choose(CDynamicCommandMap::kFirstId - 1));
}

TEST_F(RecordMenus, ADogAddedForItsOwnerKeepsHim) {
    const int owner = AddContact("Adams"), breeder = AddContact("Baker", "Oakdale");
    Select(m_contacts, owner);
    EXPECT_FALSE(IsEnabled(command::SearchOwnedAnimals));
    // Oakdale in front of the name would make Baker the owner too. The dog is added from Adams's
    // menu, so only the breeder may follow the name.
    const CSteps steps{[] { Type("Oakdale Belle"), Click(Page(), kFemale), Ok(); }};
    Choose(command::AddOwnedAnimal);

    const int dog = FindOrAddAnimalByName(m_dogs, "Oakdale Belle");
    EXPECT_EQ(Link(dog, field::Owner), owner);
    EXPECT_EQ(Link(dog, field::Breeder), breeder);
    EXPECT_TRUE(IsEnabled(command::SearchOwnedAnimals));
    EXPECT_FALSE(IsEnabled(command::SearchBredAnimals));
}

} // namespace
