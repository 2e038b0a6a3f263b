/*
 * Builds menus from texts, commands and lists, and checks their strings, places, pictures and
 * answers to keys. Command texts can come from an added menu source: a test adds the source,
 * registers its texts, then makes the menu. Terms are set once for the whole suite, so a test that
 * changes one must put it back, while added sources are removed after each test. The global heap
 * functions are replaced as well, so that one test can show that updating a menu takes no memory.
 */
#include "ui/controls/menus/menu_commands.h"

#include "core/program/commands.h"
#include "core/terms/terms.h"
#include "platform/data/base/scopes.h"
#include "platform/data/resources/resources.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/picture_source.h"
#include "platform/window/drawing/system_colours.h"
#include "tests/driver/driver.h"
#include "ui/controls/menus/my_tool_bar.h"
#include "ui/framework/drawing/shared_drawing.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <new>

using testing::ElementsAre;

// Counts what the program takes from the heap.
static int allocations = 0;
// The throwing form below ends here too, so one counter sees both; the array forms reach it
// through the standard library's defaults. malloc may return null for a size of 0, which would
// look like a failure, hence the 1.
void *operator new(std::size_t size, const std::nothrow_t &) noexcept {
    ++allocations;
    return std::malloc(size ? size : 1);
}
void *operator new(std::size_t size) {
    if (void *block = operator new(size, std::nothrow))
        return block;
    throw std::bad_alloc();
}
void operator delete(void *block) noexcept { std::free(block); }
void operator delete(void *block, std::size_t) noexcept { std::free(block); }

namespace {

// The menu of the main window as it will be once every command exists.
std::string CompleteMenu() {
    std::string text(*FindEmbeddedFile("menus.txt"));
    // Erases six of the seven characters found and so keeps one blank between the words. The
    // search resumes at that blank, since it may begin the next match.
    for (auto at = text.find(" later "); at != text.npos; at = text.find(" later ", at))
        text.erase(at, 6);
    return text;
}

class MenusTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        SetProductTerms();
        SetSpellingTerms();
        RegisterStandardTerms("/usr/share/stirpex");
    }
    ~MenusTest() override { RemoveAddedResources(); }

    static std::vector<std::string> GetTexts(const CMenu &menu) {
        std::vector<std::string> texts;
        for (int i = 0; i < menu.GetMenuItemCount(); ++i)
            texts.push_back(menu.GetMenuString(i, MF_BYPOSITION).GetString());
        return texts;
    }
};

TEST_F(MenusTest, MainMenuKeepsToWhatItsUpdatesCount) {
    const std::string source = CompleteMenu();
    AddResourceSource("menus_complete.txt", source);
    CIconMenu menu;
    ASSERT_TRUE(menu.LoadMenu(103));
    EXPECT_TRUE(menu.SetItemImageCommand(0, MF_BYPOSITION, 33217));
    // The place after the last item does not exist, and on the next line no item has the command
    // 1.
    EXPECT_FALSE(menu.SetItemImageCommand(menu.GetMenuItemCount(), MF_BYPOSITION, 33217));
    EXPECT_FALSE(menu.SetItemImageCommand(1, MF_BYCOMMAND, 33217));

    const CIconMenu *database = menu.GetSubMenu(menu.FindText("Database"));
    ASSERT_TRUE(database && menu.GetSubMenu(menu.FindText("Help")));
    const int exportMenu = database->FindText("Export");
    EXPECT_EQ(database->GetSubMenu(exportMenu)->GetMenuItemID(0), 33277u);
    EXPECT_TRUE(database->GetMenuState(exportMenu + 1, MF_BYPOSITION) & MF_SEPARATOR);

    const auto findSeparators = [](const CMenu &of) {
        std::vector<int> places;
        for (int i = 0; i < of.GetMenuItemCount(); ++i)
            if (of.GetMenuItemID(i) == 0)
                places.push_back(i);
        return places;
    };
    // The menu is found as Dog because that is what the term Animal stands for in this suite.
    const CIconMenu *animal = menu.GetSubMenu(menu.FindText("Dog")), *form = menu.GetSubMenu(menu.FindText("Form"));
    ASSERT_TRUE(animal && form);
    EXPECT_EQ(findSeparators(*animal).size(), 4u);
    EXPECT_GE(animal->FindCommand(33217), 0);
    const int first = findSeparators(*form).front();
    EXPECT_LT(form->FindCommand(33167), first);
    EXPECT_EQ(form->FindCommand(33158), first + 1);
    EXPECT_GE(form->FindCommand(33162), 0);
}

TEST_F(MenusTest, EachButtonOfTheToolbarHasAPicture) {
    const std::vector<WORD> *toolBar = FindToolBarSource(103);
    ASSERT_TRUE(toolBar);
    for (UINT id : *toolBar)
        EXPECT_TRUE(id == 0 || FindCommandPicture(id) >= 0) << id;
}

// In a menu string a single ampersand marks the key letter, so the one in Cat & Dog is doubled
// there. FindText and the button text take the plain form, and the button also drops the mark
// before Add and the key name after the tab.
TEST_F(MenusTest, AWordOfTheUserKeepsItsAmpersand) {
    AddResourceSource("menus_test.txt", "menu 7\n  popup \"&~Animal~\"\n    item 33121 \"&Add ~Animal~\\tIns\"\n");
    RegisterMenuCommandTexts(7); // before the database brings its words
    SetTerm("Animal", "Cat & Dog", false);
    SetTerm("Litter", "Puppies & Co", false);
    // Runs when the test is left, even by a failed assertion, so that later tests find the usual
    // words.
    const CAtScopeEnd asBefore([] { SetTerm("Animal", "Dog", false), SetTerm("Litter", "Litter", false); });
    CIconMenu menu;
    menu.LoadMenu(7);
    menu.AppendCommand(0, 900, 33121);
    EXPECT_THAT(GetTexts(menu), ElementsAre("&Cat && Dog", "&Add Cat && Dog\tIns"));
    EXPECT_EQ(menu.FindText("Cat & Dog"), 0);
    EXPECT_EQ(CMyToolBar::GetButtonText(33121), "Add Cat & Dog");
    EXPECT_EQ(CMyToolBar::GetButtonText(command::AddLitter), "Add Puppies & Co..."); // in no menu
}

TEST_F(MenusTest, ItemsTakeTextAndPictureFromCommands) {
    AddResourceSource("menus_test.txt", "menu 7\n  item 33121 \"&Paper...\\tCtrl+P\"\n");
    RegisterMenuCommandTexts(7);
    CIconMenu menu;
    menu.CreatePopupMenu();
    menu.AppendCommand(0, 900, 33121);
    menu.AppendItem(0, 0, "a separator all the same");
    menu.AppendSubMenu(0, menu.CreateSubMenu(), "Empty");
    // The 0 in the list makes a separator, and 901 has no registered text, so both strings are
    // empty.
    menu.AppendSubMenuCommands(0, menu.CreateSubMenu(), "Paper && ink", kNoCommand, {33121, 0, 901});
    EXPECT_THAT(GetTexts(menu), ElementsAre("&Paper...\tCtrl+P", "", "Empty", "Paper && ink"));
    EXPECT_TRUE(menu.GetMenuState(1, MF_BYPOSITION) & MF_SEPARATOR);
    EXPECT_TRUE(menu.GetMenuState(2, MF_BYPOSITION) & MF_GRAYED);
    EXPECT_THAT(GetTexts(*menu.GetSubMenu(3)), ElementsAre("&Paper...\tCtrl+P", "", ""));

    std::unique_ptr<CIconMenu> moved;
    // Hands the sub-menu over instead of destroying it, so that it can go back in at another place
    // below.
    EXPECT_TRUE(menu.RemoveItem(3, MF_BYPOSITION, &moved));
    EXPECT_TRUE(menu.DeleteItem(900, 0));
    EXPECT_FALSE(menu.DeleteItem(900, 0));
    EXPECT_TRUE(menu.InsertSubMenu(0, MF_BYPOSITION, std::move(moved), "~Animal~"));
    EXPECT_THAT(GetTexts(menu), ElementsAre("Dog", "", "Empty"));

    CRecentList recent;
    recent.Add("Smith & Jones");
    recent.Add("Rex");
    // The entry added last comes first. Numbers run from 56000 down the list, so 56001 is Smith &
    // Jones at place 1, its ampersand doubled.
    InsertRecentList(menu, recent, 56000);
    EXPECT_THAT(GetTexts(menu), ElementsAre("Rex", "Smith && Jones", "Dog", "", "Empty"));
    EXPECT_EQ(menu.FindCommand(56001), 1);
}

// The picture, the text and the name of the key: where each begins or ends.
TEST_F(MenusTest, ItemsAreDrawnInThreeColumns) {
    CIconMenu menu;
    menu.CreatePopupMenu();
    menu.AppendItem(0, 33163, "&Open...\tCtrl+O");
    CBitmap bitmap;
    bitmap.CreateBitmap(200, 23);
    CDC dc;
    dc.SelectObject(&bitmap);
    DRAWITEMSTRUCT item;
    item.dc = &dc;
    item.rcItem = CRect(0, 0, 200, 23);
    item.itemData = menu.GetItemData(0, MF_BYPOSITION);
    menu.DrawItem(&item);

    // Gives the smallest rectangle around the pixels from left up to right that differ from the
    // menu background; it stays empty where nothing is drawn.
    const auto findDrawn = [&](int left, int right) {
        CRect found;
        for (int x = left; x < right; ++x)
            for (int y = 0; y < 23; ++y)
                if (bitmap.GetPixel(x, y) != GetSysColor(COLOR_MENU))
                    found.UnionRect(found, CRect(x, y, x + 1, y + 1));
        return found;
    };
    const CRect printer = findDrawn(0, 22);      // whose cell begins at (2, 4)
    const int blur = CDC().GetPixelRatio() != 1; // it is made for the screen, and scaled down to the bitmap
    EXPECT_NEAR(printer.left, 3, blur);
    EXPECT_NEAR(printer.top, 5, blur);
    EXPECT_NEAR(printer.right, 17, blur);
    EXPECT_NEAR(printer.bottom, 18, blur);
    EXPECT_NEAR(findDrawn(22, 100).left, 25, 1);
    EXPECT_NEAR(findDrawn(100, 200).right, 184, 1);
}

TEST_F(MenusTest, LettersFindTheFirstItemThatHasThem) {
    CIconPopupMenu menu;
    for (const char *text : {"&Save", "Save &As", "R&&D"})
        menu.AppendItem(0, 100 + menu.GetMenuItemCount(), text);
    // The a in Save does not count, since the mark there stands before the S; Save &As at place 1
    // is the match, whatever the case of the letter.
    EXPECT_EQ(menu.MenuChar('a'), MNC_EXECUTE | 1);
    EXPECT_EQ(menu.MenuChar('D'), MNC_EXECUTE | 2);
    EXPECT_EQ(menu.MenuChar('x'), 0);

    CWnd window;
    RegisterWindowClass("MenusTest", {.backgroundColour = COLOR_BTNFACE});
    window.CreateEx(0, "MenusTest", "", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 300, 200), nullptr, 0);
    menu.SetTrackPosition(&window, 10, 10);
    // Track does not return until something is chosen, so the key must be waiting beforehand. A
    // chooses the second item, number 101.
    CSteps steps{[] { Press('A'); }};
    EXPECT_EQ(menu.Track(0), 101);
    EXPECT_EQ(CIconPopupMenu().Track(0), 0);
}

TEST_F(MenusTest, CommandsWithACommonPrefixShareASubMenu) {
    // Names are split at the dashes, and the leading parts become sub-menus. Numbers are given out
    // in order of adding, so 500 is the chart with 10 Generation, 501 is Cover, and 505 belongs to
    // nothing.
    CMenuCommandTree tree(500);
    for (const char *name : {"Chart - 10 Generation", "Cover", "Chart - 9 Generation", "A - B - C", "A - B - D"})
        tree.Add(std::make_unique<CMenuCommandGroup>(name, 9, tree.GetNextId()));
    tree.Group();
    // A second call must change nothing, neither splitting further nor wrapping a group again.
    tree.Group();
    CIconPopupMenu menu;
    menu.AppendItem(0, 77, "Last");
    // Three entries go in before item 77, sorted by the value of their numbers, so 9 comes before
    // 10. Where the item to insert before is missing, as with 78 below, the result is -1.
    EXPECT_EQ(tree.InsertIntoMenuAt(menu, 77, 0), 3);
    EXPECT_THAT(GetTexts(menu), ElementsAre("A", "Chart", "Cover", "Last"));
    EXPECT_THAT(GetTexts(*menu.GetSubMenu(1)), ElementsAre("9 Generation", "10 Generation"));
    EXPECT_THAT(GetTexts(*menu.GetSubMenu(0)->GetSubMenu(0)), ElementsAre("C", "D"));
    EXPECT_EQ(menu.GetMenuItemID(2), 501u);
    EXPECT_EQ(tree.CommandById(500)->GetName(), "10 Generation");
    EXPECT_EQ(tree.CommandById(505), nullptr);
    EXPECT_EQ(tree.InsertIntoMenuAt(menu, 78, 0), -1);
    EXPECT_EQ(NaturalCompare("07 Generation", "7 generation"), 0);
}

TEST_F(MenusTest, ARenamedCommandIsGroupedByItsNewName) {
    CMenuCommandTree tree(500);
    // Add returns the command, so it can be renamed once it is in the tree, but before Group reads
    // the name. Large has lost its prefix and stands alone; Front has gained one and moves under
    // Cover.
    tree.Add(std::make_unique<CMenuCommandGroup>("Chart - Large", 9, 500))->SetName("Large");
    tree.Add(std::make_unique<CMenuCommandGroup>("Front", 9, 501))->SetName("Cover - Front");
    tree.Group();
    CIconPopupMenu menu;
    tree.InsertIntoMenu(menu, 0);
    EXPECT_THAT(GetTexts(menu), ElementsAre("Cover", "Large"));
}

class CMenuTarget : public CCmdTarget {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    void OnUpdate(CCmdUI *ui) { ui->Enable(ui->m_nID % 2); }
    void OnUpdateName(CCmdUI *ui) {
        ui->Enable();
        ui->SetText("Delete Rex");
    }
};
const CMessageMap CMenuTarget::messageMap{
    &CCmdTarget::messageMap,
    {on::UpdateRange<&CMenuTarget::OnUpdate>(1000, 1299), on::Update<&CMenuTarget::OnUpdateName>(1300)}};

TEST_F(MenusTest, ContextMenusShowWhatHandlersSay) {
    CMenuTarget target;
    CIconPopupMenu menu;
    for (UINT id = 1000; id < 1300; ++id)
        menu.AppendItem(0, id, "Item");
    // Nothing else may allocate between here and the check, as the counter is global. With 300
    // items, even one allocation for each would show clearly.
    const int before = allocations;
    UpdateMenuCommandStates(menu, &target);
    UpdateMenu(menu, target, TRUE);
    EXPECT_EQ(allocations, before);
    EXPECT_TRUE(menu.GetMenuState(1000, 0) & MF_GRAYED);
    EXPECT_FALSE(menu.GetMenuState(1001, 0) & MF_GRAYED);

    menu.AppendItem(0, 1300, "Delete");
    // No handler covers 1301, and an item that nobody answers for is greyed.
    menu.AppendItem(0, 1301, "Nobody's");
    UpdateMenuCommandStates(menu, &target);
    EXPECT_EQ(menu.GetItemText(1300, 0), "Delete Rex");
    EXPECT_TRUE(menu.GetMenuState(1301, 0) & MF_GRAYED);
}

// To be looked at.
TEST_F(MenusTest, OpenMenus) {
    const std::string source = CompleteMenu();
    AddResourceSource("menus_complete.txt", source);
    CIconMenu menu;
    menu.m_isMenuBar = true;
    ASSERT_TRUE(menu.LoadMenu(103));
    CWnd window;
    RegisterWindowClass("MenusTest", {.backgroundColour = COLOR_BTNFACE});
    window.CreateEx(0, "MenusTest", "", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 600, 400), nullptr, 0);
    window.SetMenu(&menu);
    menu.GetSubMenu(0)->CheckMenuItem(57603, MF_CHECKED);
    menu.GetSubMenu(0)->EnableMenuItem(33136, MF_GRAYED);
    menu.GetSubMenu(2)->CheckMenuItem(33154, MF_CHECKED);
    menu.GetSubMenu(2)->CheckMenuItem(33152, MF_CHECKED | MF_RADIOMARK);
    for (const auto &[letter, downs, name] :
         {std::tuple('B', 7, "menu_database"), std::tuple('D', 3, "menu_dog"), std::tuple('O', 1, "menu_form"),
          std::tuple('C', 1, "menu_configure"), std::tuple('H', 0, "menu_help")}) {
        // The steps are in place before Alt and the letter open the menu. The open popup has the
        // mouse capture, which is how it is found; the first Escape closes it and the second
        // leaves the menu bar.
        CSteps steps{[&, downs = downs, name = name] {
            for (int i = 0; i < downs; ++i)
                Press(VK_DOWN);
            SavePicture(*CWnd::GetCapture(), name);
            SavePicture(window, "menu_bar");
            Press(VK_ESCAPE);
            Press(VK_ESCAPE);
        }};
        Press({VK_MENU, letter});
    }
    window.SetMenu(nullptr);
}

TEST_F(MenusTest, AModifiedCascadeHandsItsSubMenuOver) {
    CIconPopupMenu menu;
    menu.AppendSubMenuCommands(0, menu.CreateSubMenu(), "Old", kNoCommand, {100});
    std::unique_ptr<CIconMenu> next = menu.CreateSubMenu(), old;
    next->AppendItem(0, 200, "Bess");

    // The replaced sub-menu goes to old, and the new one takes its place. The second call below
    // overwrites old, which destroys the menu it held and receives the one with Bess.
    ASSERT_TRUE(menu.ModifyItem(0, MF_BYPOSITION, std::move(next), "New", kNoCommand, &old));
    EXPECT_EQ(old->GetMenuItemID(0), 100u);
    EXPECT_EQ(menu.CMenu::GetSubMenu(0)->GetMenuItemID(0), 200u);

    ASSERT_TRUE(menu.ModifyItem(0, MF_BYPOSITION, 300, "Plain", kNoCommand, &old));
    EXPECT_THAT(GetTexts(*old), ElementsAre("Bess"));
    EXPECT_EQ(menu.GetSubMenu(0), nullptr);
    EXPECT_EQ(menu.GetMenuItemID(0), 300u);
}

} // namespace
