/*
 * Drives menus with simulated keys and clicks, and checks which command comes out and what state
 * the items have. When a popup of the fixture's owner window opens, the owner calls UpdateMenu,
 * which asks its handlers about the items; a choice comes back as a recorded command id or as the
 * result of TrackPopupMenu. That call does not return until the menu closes, so the steps that use
 * an open menu are queued in a CSteps beforehand. Other tests change menu data without a window,
 * or let the program draw the items.
 */
#include "tests/driver/driver.h"

#include "platform/data/base/scopes.h"
#include "platform/data/resources/ids.h"
#include "platform/data/system/system.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/dialog.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"
#include "platform/window/frames/menu.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// The first three are consecutive because one range in the message map covers 100 to 102. kGrey,
// at 103, has to stay without a handler, since the tests expect it greyed.
constexpr UINT kOpen = 100, kSave = 101, kSort = 102, kGrey = 103, kUndo = 104;

class CMenuOwner : public CWnd {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    void OnCommandId(UINT id) { m_commands.push_back(id); }
    void OnUpdateSave(CCmdUI *ui) { ui->SetCheck(1); }
    void OnUpdateSort(CCmdUI *ui) {
        ui->SetRadio(TRUE);
        ui->SetText("&Sort by name");
    }
    // Runs when a popup is about to open, so the items have their state before they can be used.
    // The comma operator makes the answer 0.
    LRESULT OnInitPopup(WPARAM menu, LPARAM) { return UpdateMenu(*CMenu::FromHandle(HMENU(menu)), *this, TRUE), 0; }
    // Asked about a character that matches no item's text. The 1 is a zero-based position, not an
    // id: in a menu of kOpen and kSave, '7' executes kSave.
    LRESULT OnMenuChar(WPARAM character, LPARAM) { return character == '7' ? MNC_EXECUTE | 1 : 0; }

    std::vector<UINT> m_commands;
};

const CMessageMap CMenuOwner::messageMap{&CWnd::messageMap,
                                         {
                                             on::CommandRange<&CMenuOwner::OnCommandId>(kOpen, kSort),
                                             on::Command<&CMenuOwner::OnCommandId>(kUndo),
                                             on::Update<&CMenuOwner::OnUpdateSave>(kSave),
                                             on::Update<&CMenuOwner::OnUpdateSort>(kSort),
                                             on::Message<&CMenuOwner::OnInitPopup>(WM_INITMENUPOPUP),
                                             on::Message<&CMenuOwner::OnMenuChar>(WM_MENUCHAR),
                                         }};

// Id 0 makes a separator. Detach keeps the popup alive when the local CMenu goes, so the caller
// must hand the result to a parent menu or to Attach. It is a UINT because AppendMenu takes a
// popup's handle in the place of an id.
UINT MakePopup(std::initializer_list<std::pair<UINT, const char *>> items) {
    CMenu menu;
    menu.CreatePopupMenu();
    for (const auto &[id, text] : items)
        menu.AppendMenu(id ? MF_STRING : MF_SEPARATOR, id, text);
    return UINT(menu.Detach().value);
}

class MenuTest : public testing::Test {
protected:
    void SetUp() override {
        RegisterWindowClass("MenuTest", {.backgroundColour = COLOR_BTNFACE});
        m_owner.CreateEx(0, "MenuTest", "Main", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(20, 20, 420, 320), nullptr, 0);
        // The separator counts as a position: Open 0, Save 1, separator 2, Grey 3 and, appended
        // below, More 4.
        const UINT file = MakePopup({{kOpen, "&Open...\tCtrl+O"}, {kSave, "&Save"}, {0, nullptr}, {kGrey, "&Grey"}});
        CMenu::FromHandle(HMENU(file))->AppendMenu(MF_POPUP, MakePopup({{kSort, "&Sort"}}), "&More");
        m_menu.CreateMenu();
        m_menu.AppendMenu(MF_POPUP, file, "&File");
        m_menu.AppendMenu(MF_POPUP, MakePopup({{kUndo, "&Undo"}}), "&Edit");
        m_owner.SetMenu(&m_menu);
        Settle();
    }
    // Opens a menu, and uses it when it is open; what the program was told to do.
    std::vector<UINT> Choose(const std::function<void()> &open, const std::function<void()> &use) {
        m_owner.m_commands.clear();
        // Has to be in place before open(), which may stay inside the menu's own message loop
        // until the menu is closed.
        CSteps steps{use};
        open();
        Settle();
        return m_owner.m_commands;
    }

    CMenuOwner m_owner;
    CMenu m_menu;
};

TEST_F(MenuTest, TheBarTakesRoomAndIsUsedByKeyboardAndMouse) {
    // The window is 300 high and the bar takes 20 of it. Client coordinates start below the bar,
    // so a point on a title has a negative y, like (15, -10) further down.
    EXPECT_EQ(m_owner.GetClientRect(), CRect(0, 0, 400, 280));
    const auto altF = [] { Press({VK_MENU, 'F'}); };
    const auto keys = [](std::initializer_list<int> list) {
        return [keys = std::vector<int>(list)] {
            for (int key : keys)
                Press(key);
        };
    };
    EXPECT_THAT(Choose(altF, keys({'O'})), ElementsAre(kOpen));
    EXPECT_THAT(Choose(altF, keys({VK_DOWN, VK_RETURN})), ElementsAre(kSave));
    // A popup opened by keyboard starts with Open highlighted, so Up wraps round to More, Right
    // enters its sub-menu and Return takes Sort.
    EXPECT_THAT(Choose(altF, keys({VK_UP, VK_RIGHT, VK_RETURN})), ElementsAre(kSort));
    EXPECT_THAT(Choose(keys({VK_F10}), keys({VK_RIGHT, VK_DOWN, VK_RETURN})), ElementsAre(kUndo));
    EXPECT_THAT(Choose(keys({VK_MENU}), keys({'F', 'M', 'S'})), ElementsAre(kSort));
    EXPECT_THAT(Choose(altF, keys({'G', VK_ESCAPE, VK_ESCAPE})), ElementsAre()); // greyed

    EXPECT_THAT(Choose(altF, [&] { m_owner.PostMessage(WM_SYSKEYDOWN, VK_MENU); }), ElementsAre());
    m_owner.PostMessage(WM_SYSKEYUP, VK_MENU); // the key that closed a menu opens none when it is released
    Settle();

    const CPoint title(15, -10), save(40, 30), outside(300, 200);
    const auto click = [&](CPoint at) { return [this, at] { Click(m_owner, at); }; };
    EXPECT_THAT(Choose(click(title), click(save)), ElementsAre(kSave));
    EXPECT_THAT(Choose([&] { PressMouse(m_owner, title); }, [&] { ReleaseMouse(m_owner, save); }), ElementsAre(kSave));
    EXPECT_THAT(Choose(click(title), click(outside)), ElementsAre());
    EXPECT_THAT(Choose(click(title), click(title)), ElementsAre());
}

TEST_F(MenuTest, HandlersDecideTheStateOfItems) {
    CMenu &file = *m_menu.GetSubMenu(0);
    // TRUE greys the items without a command handler, here kGrey. kSave is inside the command
    // range, so it stays enabled and the check set by its handler is its whole state.
    UpdateMenu(file, m_owner, TRUE);
    EXPECT_EQ(file.GetMenuState(kSave, MF_BYCOMMAND), MF_CHECKED);
    EXPECT_EQ(file.GetMenuState(kGrey, MF_BYCOMMAND), MF_GRAYED);
    UpdateMenu(*file.GetSubMenu(4), m_owner, TRUE);
    // The search by command goes down into sub-menus: kSort is an item of More, not of File
    // itself.
    EXPECT_EQ(file.GetMenuState(kSort, MF_BYCOMMAND), MF_CHECKED | MF_RADIOMARK);
    EXPECT_EQ(file.GetMenuString(kSort, MF_BYCOMMAND), "&Sort by name");
}

// A list of favourites stands above two fixed items, and is made anew by the handler of the last one.
class CFavourites : public CCmdTarget {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    void OnAny() {}
    // Keeps the last two items and builds four before them. At the first update the menu holds 2
    // items and nothing is deleted; at the second it holds 6, and four deletions at position 0
    // bring it back to Organise and Add. The separator goes in first, then the favourites inserted
    // at 0, 1 and 2 push it to position 3.
    void OnUpdateAdd(CCmdUI *ui) {
        ++m_calls;
        ui->Enable(TRUE);
        while (ui->m_pMenu->GetMenuItemCount() >= 3)
            ui->m_pMenu->DeleteMenu(0, MF_BYPOSITION);
        ui->m_pMenu->InsertMenu(0, MF_BYPOSITION | MF_SEPARATOR);
        for (int i = 0; i < 3; ++i)
            ui->m_pMenu->InsertMenu(i, MF_BYPOSITION, 34400 + i, "Favourite");
    }
    int m_calls = 0;
};
const CMessageMap CFavourites::messageMap{
    &CCmdTarget::messageMap,
    {on::Command<&CFavourites::OnAny>(33226), on::Command<&CFavourites::OnAny>(33225),
     on::CommandRange<&CFavourites::OnAny>(34400, 34401), on::Update<&CFavourites::OnUpdateAdd>(33225)}};

// The menu grows from 2 to 6 items in the middle of an update, and Add moves from position 1 to 5.
// The call count shows that it is still asked once per update, not again at its new place.
TEST(MenuUpdateTest, HandlersMayChangeTheMenuTheyAreAskedFor) {
    CFavourites target;
    CMenu menu;
    menu.CreatePopupMenu();
    menu.AppendMenu(MF_STRING, 33226, "Organise");
    menu.AppendMenu(MF_STRING, 33225, "Add");
    for (int opened = 1; opened <= 2; ++opened) {
        UpdateMenu(menu, target, TRUE);
        std::vector<UINT> ids;
        for (int i = 0; i < menu.GetMenuItemCount(); ++i)
            ids.push_back(menu.GetMenuItemID(i));
        EXPECT_THAT(ids, ElementsAre(34400, 34401, 34402, 0, 33226, 33225));
        EXPECT_EQ(target.m_calls, opened);
        EXPECT_EQ(menu.GetMenuState(34401, MF_BYCOMMAND), MF_STRING);
        EXPECT_EQ(menu.GetMenuState(34402, MF_BYCOMMAND), MF_GRAYED); // asked as well, and nobody handles it
    }
}

TEST_F(MenuTest, PopupsAreTrackedAnywhere) {
    CMenu popup;
    popup.Attach(HMENU(MakePopup({{kOpen, "&One"}, {kSave, "&Two"}})));
    {
        // Nothing is highlighted when a popup is opened this way, so the first Down goes to One
        // and the second to Two.
        CSteps steps{[] { Press(VK_DOWN), Press(VK_DOWN), Press(VK_RETURN); }};
        // With TPM_RETURNCMD the chosen id is the result and the owner gets no command. With flags
        // 0, as below, the result says that it worked and the owner gets the command.
        EXPECT_EQ(popup.TrackPopupMenu(TPM_RETURNCMD, 100, 100, &m_owner), int(kSave));
        EXPECT_THAT(m_owner.m_commands, ElementsAre());
    }
    {
        CSteps steps{[] { Press('O'); }};
        EXPECT_TRUE(popup.TrackPopupMenu(0, 100, 100, &m_owner));
        Settle();
        EXPECT_THAT(m_owner.m_commands, ElementsAre(kOpen));
    }
    CMenu empty;
    empty.CreatePopupMenu();
    EXPECT_EQ(empty.TrackPopupMenu(TPM_RETURNCMD, 100, 100, &m_owner), 0);
    EXPECT_EQ(popup.TrackPopupMenu(TPM_RETURNCMD, 100, 100, nullptr), 0);
}

TEST_F(MenuTest, ASubMenuOpenedByAClickStaysClosedAfterEscape) {
    CTestClock clock;
    const CPoint more(40, 78);
    // The click opens the sub-menu of More and Escape closes it. Advancing the clock gives a
    // delayed opening by the resting mouse its chance; it must not happen, so both Ups act on
    // File: from More to Grey, then past the separator to Save.
    const auto use = [&] {
        MoveMouse(m_owner, more);
        Click(m_owner, more);
        Press(VK_ESCAPE);
        clock.Advance(1000);
        Press(VK_UP), Press(VK_UP), Press(VK_RETURN);
    };
    EXPECT_THAT(Choose([&] { Click(m_owner, {15, -10}); }, use), ElementsAre(kSave));
}

TEST_F(MenuTest, TheRightKeyEntersASubMenuThatTheMouseHasOpened) {
    const auto use = [&] { Click(m_owner, {40, 78}), Press(VK_RIGHT), Press(VK_RETURN); };
    EXPECT_THAT(Choose([&] { Click(m_owner, {15, -10}); }, use), ElementsAre(kSort));
}

TEST_F(MenuTest, ADialogThatComesUpMeanwhileClosesTheMenu) {
    CDialogSource source;
    source.size = CSize(100, 50);
    source.style = WS_POPUP | WS_CAPTION;
    source.controls.emplace_back();
    source.controls[0].className = "Button";
    source.controls[0].id = IDOK;
    source.controls[0].rect = CRect(10, 10, 60, 24);
    source.controls[0].style = WS_CHILD | WS_VISIBLE | WS_TABSTOP;
    CDialog dialog;
    dialog.InitModalIndirect(&source, &m_owner);
    int result = 0;
    // This step does not return until the dialog ends, so the next one, the click on OK, runs
    // inside DoModal, which itself runs while the menu is open.
    const auto open = [&] { result = int(dialog.DoModal()); };
    const auto click = [&] { Click(dialog, IDOK); };
    for (const int key : {int(VK_F10), int('F')}) {
        CSteps steps{open, click};
        key == VK_F10 ? Press(key) : Press({VK_MENU, key});
        EXPECT_EQ(result, IDOK);
        // Without the reset, the second key would pass on the result of the first.
        result = 0;
    }
}

TEST_F(MenuTest, AMenuHigherThanTheScreenScrolls) {
    const CValueScope restored(System());
    // With 300 pixels, 40 entries cannot fit. The scope above puts System() back at the end, or
    // later tests would get the small area.
    System().workArea = [] { return CRect(0, 0, 800, 300); };
    CMenu popup;
    popup.CreatePopupMenu();
    for (int i = 1; i <= 40; ++i)
        popup.AppendMenu(MF_STRING, 0xF000 + i, "Entry");
    CSteps steps{[&] {
                     // The open popup holds the mouse capture, which is how the steps find its
                     // window. It was asked for at y 250, but being as high as the work area it
                     // has to start at 0.
                     const CRect open = CWnd::GetCapture()->GetWindowRect();
                     EXPECT_EQ(open.top, 0);
                     EXPECT_EQ(open.Height(), 300);
                     Press(VK_UP); // the last one, now in sight at the bottom
                 },
                 [&] {
                     Click(*CWnd::GetCapture(), {30, 290});
                 }};
    EXPECT_EQ(popup.TrackPopupMenu(TPM_RETURNCMD, 100, 250, &m_owner), 0xF000 + 40);
}

// Opened while the right button goes down, a menu outlives the release.
class CPressMenuWnd : public CWnd {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    void OnRButtonDown(UINT, CPoint at) {
        CMenu popup;
        popup.Attach(HMENU(MakePopup({{kOpen, "&One"}, {kSave, "&Two"}})));
        ClientToScreen(&at);
        m_chosen = popup.TrackPopupMenu(TPM_RETURNCMD | TPM_RIGHTBUTTON, at.x, at.y, this);
    }
    void OnContextMenu(CWnd *, CPoint) { m_askedForContext = true; }
    // Stays -1 while the menu is open, which tells that state from 0, the result when nothing is
    // chosen.
    int m_chosen = -1;
    // The default handling of a right button release asks for a context menu, so false shows that
    // the release did not get that far.
    bool m_askedForContext = false;
};
const CMessageMap CPressMenuWnd::messageMap{
    &CWnd::messageMap,
    {on::RButtonDown<&CPressMenuWnd::OnRButtonDown>(), on::ContextMenu<&CPressMenuWnd::OnContextMenu>()}};

TEST_F(MenuTest, AMenuOpenedByAPressSwallowsTheRelease) {
    CPressMenuWnd window;
    window.Create("MenuTest", nullptr, WS_VISIBLE, CRect(0, 0, 200, 200), &m_owner, 5);
    CSteps steps{[&] {
        EXPECT_EQ(window.m_chosen, -1);
        Press('T');
    }};
    RightClick(window, {50, 50});
    Settle();
    EXPECT_EQ(window.m_chosen, int(kSave));
    EXPECT_FALSE(window.m_askedForContext);
}

class CDrawnMenu : public CMenu {
public:
    // The height given here comes back to DrawItem in rcItem, where m_height records it. Both
    // methods log itemData, so the log shows the order of calls across the two.
    void MeasureItem(MEASUREITEMSTRUCT *item) override {
        item->itemWidth = 60;
        item->itemHeight = 25;
        m_log.push_back(item->itemData);
    }
    void DrawItem(DRAWITEMSTRUCT *item) override {
        item->dc->FillSolidRect(item->rcItem, item->itemState & ODS_SELECTED ? RGB(255, 0, 0) : RGB(0, 0, 255));
        m_log.push_back(item->itemData);
        m_height = item->rcItem.Height();
    }
    std::vector<std::uintptr_t> m_log;
    int m_height = 0;
};

TEST_F(MenuTest, TheProgramDrawsItsOwnItems) {
    CDrawnMenu menu;
    menu.CreatePopupMenu();
    menu.AppendMenu(MF_OWNERDRAW, kOpen, nullptr, 71);
    menu.AppendMenu(MF_OWNERDRAW, kSave, nullptr, 72);
    CSteps steps{[&] {
        // Two measurements, then two drawings. This is read before the key press, since a new
        // highlight could draw items again.
        EXPECT_THAT(menu.m_log, ElementsAre(71, 72, 71, 72));
        EXPECT_EQ(menu.m_height, 25);
        Press('7'); // no text to match: the owner knows the letter
    }};
    EXPECT_EQ(menu.TrackPopupMenu(TPM_RETURNCMD, 100, 100, &m_owner), int(kSave));
}

TEST(MenuDataTest, WhatDoesNotExistIsSaidSo) {
    CMenu menu, other;
    EXPECT_FALSE(menu.AppendMenu(MF_STRING, 1, "a"));
    EXPECT_EQ(menu.GetMenuItemCount(), -1);
    menu.CreateMenu();
    const UINT below = MakePopup({{2, "b"}});
    EXPECT_TRUE(menu.AppendMenu(MF_POPUP, below, "sub"));
    EXPECT_FALSE(menu.AppendMenu(MF_POPUP, 999999, "gone"));
    EXPECT_FALSE(menu.DeleteMenu(7, MF_BYPOSITION));
    EXPECT_FALSE(menu.CheckMenuItem(77, MF_CHECKED));
    EXPECT_EQ(menu.GetMenuState(77, MF_BYCOMMAND), UINT(-1));
    // Position 0 exists, but it opens a sub-menu and so has no id of its own.
    EXPECT_EQ(menu.GetMenuItemID(0), UINT(-1));

    EXPECT_TRUE(menu.RemoveMenu(0, MF_BYPOSITION)); // the sub-menu lives on
    EXPECT_TRUE(other.Attach(HMENU(below)));
    EXPECT_EQ(CMenu::FromHandle(HMENU(below)), &other);
    EXPECT_TRUE(menu.AppendMenu(MF_POPUP, below, "sub"));
    // DeleteMenu destroys the sub-menu along with its item, where RemoveMenu left it whole. The
    // handle in other then names no menu, so the count is -1 and FromHandle finds nothing.
    EXPECT_TRUE(menu.DeleteMenu(0, MF_BYPOSITION));
    EXPECT_EQ(other.GetMenuItemCount(), -1);
    EXPECT_EQ(CMenu::FromHandle(HMENU(below)), nullptr);
}

} // namespace
