/*
 * Starts the whole program, often several times in a test, and checks what it shows, what it
 * remembers for the next start and how it ends. Run takes a body to carry out in the running
 * program, an optional file to open and the steps that answer dialogs during the start: Return
 * there gives the 30 sample dogs, Escape an empty database. Settings and files in m_folder outlive
 * a single Run, which is how one start can see what the one before has left. Settle and OnIdle are
 * called by hand wherever work is done only after the messages have been handled.
 */
#include "core/program/commands.h"
#include "tests/app/started_program.h"

#include "app/app_command_line.h"
#include "app/keldo_app.h"
#include "app/main_doc.h"
#include "app/main_frame.h"
#include "core/files/files.h"
#include "core/program/preferences.h"
#include "core/program/registry_key.h"
#include "db/transaction.h"
#include "platform/data/base/scopes.h"
#include "platform/data/resources/resources.h"
#include "platform/data/system/settings_store.h"
#include "platform/data/system/system.h"
#include "platform/window/dialogs/dialog.h"
#include "tests/core/program/message_script.h"
#include "ui/framework/commands/command_object.h"

#include <gmock/gmock.h>

#include <chrono>
#include <csignal>
#include <filesystem>
#include <fstream>
#include <unistd.h>

namespace {

constexpr int kViewCombo = 39115;

class StartTest : public CStartedProgramTest {
protected:
    // Picks an entry as the user would. CB_SELECTSTRING takes the first entry that begins with the
    // text, so "By breed" is found before "By breeder". Selecting by message sends no
    // notification, so CBN_SELCHANGE is sent to the view separately.
    static void ChooseView(CRecordListView &view, const char *name) {
        CWnd &combo = *view.GetDlgItem(kViewCombo);
        combo.SetFocus();
        combo.SendMessage(CB_SELECTSTRING, WPARAM(-1), LPARAM(name));
        view.SendMessage(WM_COMMAND, MAKELONG(kViewCombo, CBN_SELCHANGE), LPARAM(combo.m_hWnd));
        Settle();
    }

    static CRecordListCtrl &GetList(CRecordListView &view) {
        return *static_cast<CRecordListCtrl *>(view.GetDlgItem(40043));
    }
    // Two pixels below the pane, so that a pane 200 high gives y = 202, a point on the bar that
    // can be dragged.
    static CPoint GetBarPlace(CMainFrame &frame) { // between the list and what is below it
        return {100, frame.GetRecordListPane()->GetWindowRect().Height() + 2};
    }
};

TEST_F(StartTest, TheFirstStartOffersAHerd) {
    Run(
        [](CMainFrame &frame, CRecordListView &view) {
            SavePicture(frame, "main_window");
            EXPECT_EQ(frame.GetWindowText(), "Stirpex for Dogs - untitled");
            EXPECT_EQ(view.GetRegister().GetRecordCount(), 30);
            EXPECT_EQ(view.GetRegister().GetRecordTitle(view.GetCurrentRecordNo()), "CH Windermoor Bramble");
            CStringArray names;
            CListComboAdapter combo(*view.GetDlgItem(kViewCombo));
            for (int i = 0; i < combo.GetCount(); ++i)
                names.Add(combo.GetText(i));
            EXPECT_EQ(names, (CStringArray{"By breed", "By breeder", "By date of creation", "By date of last update",
                                           "By father", "By mother", "By name", "By owner", "By reg. no.", "By title",
                                           "Inbreeding table", "Search Results"}));
            EXPECT_EQ(static_cast<CStatusBarCtrl *>(view.GetDlgItem(1))->GetText(kSimplePart), " 30 dogs");
            ChooseView(view, "Search Results");
            // No search has been run, so the results are empty and the status bar shows the listed
            // dogs against the total.
            EXPECT_EQ(static_cast<CStatusBarCtrl *>(view.GetDlgItem(1))->GetText(kSimplePart), " 0/30 dogs");
        },
        {}, {[] { Press(VK_RETURN); }});
}

TEST_F(StartTest, EscapeBeginsWithoutRecords) {
    Run(
        [](CMainFrame &, CRecordListView &view) {
            CRegister &dogs = view.GetRegister();
            EXPECT_EQ(dogs.GetRecordCount(), 0);
            EXPECT_FALSE(dogs.GetDocument().IsModified());
            EXPECT_EQ(static_cast<CStatusBarCtrl *>(view.GetDlgItem(1))->GetText(kSimplePart), " 0 dogs");
            // A record is created, filled and stored inside a transaction. The views are told only
            // after the commit; the status text and the current record are checked after that.
            dogs.GetDocument().BeginTransaction(1);
            CRecord &dog = *dogs.CreateRecord();
            dog.SetText(field::Name, "Rex");
            dogs.StoreNewRecord(dog);
            dogs.GetDocument().Commit(TRUE);
            dogs.GetDocument().UpdateAllViewsAndHistory();
            // A count of one takes the singular, where zero above has the plural.
            EXPECT_EQ(static_cast<CStatusBarCtrl *>(view.GetDlgItem(1))->GetText(kSimplePart), " 1 dog");
            EXPECT_EQ(dogs.GetRecordTitle(view.GetCurrentRecordNo()), "Rex");
        },
        {}, {[] { Press(VK_ESCAPE); }});
}

TEST_F(StartTest, GoesBackToWhereTheUserWas) {
    Run(
        [](CMainFrame &frame, CRecordListView &view) {
            CListWnd &list = GetList(view);
            // A place is the index together with the row of the caret, so a step back that
            // restores only one of them is noticed.
            const auto place = [&] { return std::pair(view.GetShownPlace().indexName, list.GetCaretIndex()); };
            const auto press = [&](UINT command) { frame.SendMessage(WM_COMMAND, command), Settle(); };
            // The window and the list are made high enough that row 9, clicked further down, is in
            // sight.
            frame.SetWindowPos(nullptr, 0, 0, 1000, 900, SWP_NOMOVE | SWP_NOZORDER);
            Drag(*frame.GetRecordListPane()->GetParent(), GetBarPlace(frame), {100, 600});
            // Visits rows 0, 1, 2 and 3, so going back twice from row 3 leads to row 2 and then to
            // row 1.
            for (int row = 0; row < 4; ++row)
                Click(list, list.GetItemRect(row).CenterPoint());
            press(33212);
            EXPECT_EQ(place(), std::pair(CString(), 2));
            press(33212);
            EXPECT_EQ(place(), std::pair(CString(), 1));
            EXPECT_TRUE(IsEnabled(frame, 33218));
            // Going somewhere new after going back drops the places that lay ahead: the history is
            // now 0, 1, 9, and one step back is row 1 again.
            Click(list, list.GetItemRect(9).CenterPoint());
            EXPECT_FALSE(IsEnabled(frame, 33218));
            press(33212);
            EXPECT_EQ(place(), std::pair(CString(), 1));

            // Row 2 follows row 1 in the history, and the change of index counts as a place of its
            // own, so one step back returns to the index by name at row 2.
            Click(list, list.GetItemRect(2).CenterPoint());
            ChooseView(view, "By breed");
            EXPECT_EQ(place().first, "breed");
            press(33212);
            EXPECT_EQ(place(), std::pair(CString(), 2));

            // The arrow beside Go Back offers the places; the second one lies two steps back.
            const CSteps steps{[] { Press(VK_DOWN), Press(VK_DOWN), Press(VK_RETURN); }};
            // The menu is open while the command runs, so its key presses are queued beforehand.
            // From row 2, one step back is row 1 and two steps back is row 0.
            press(33213);
            EXPECT_EQ(place(), std::pair(CString(), 0));
        },
        {}, {[] { Press(VK_RETURN); }});
}

TEST_F(StartTest, GoesToADogInAnotherIndexWhenTheUserAgrees) {
    Run(
        [](CMainFrame &, CRecordListView &view) {
            const int chosen = view.GetCurrentRecordNo();
            ChooseView(view, "By breed");
            // Takes the dog out of this one index while its record stays in the register, which
            // makes it a dog the active index can't show.
            view.GetCurrentIndex()->m_entries.RemoveAt(view.GetCurrentIndex()->FindRecordPosition(chosen));
            CMessageScript messages;
            // Answering No makes GoToRecord fail and leaves the index alone. Answering Yes further
            // down changes to the index by name, whose internal name is the empty string, and goes
            // to the dog.
            messages.Expect("The dog 'CH Windermoor Bramble' is not included in the active dog index, 'By breed'.",
                            IDNO);
            EXPECT_FALSE(view.GoToRecord(nullptr, chosen));
            EXPECT_EQ(view.GetShownPlace().indexName, "breed");
            messages.Expect("Stirpex will automatically display the 'By name' index.", IDYES);
            EXPECT_TRUE(view.GoToRecord(nullptr, chosen));
            EXPECT_EQ(view.GetShownPlace(), (CRecordHistoryElement{kAnimalRegister, "", chosen}));

            ChooseView(view, "Search Results"); // which is left without a question
            // Nothing is expected from the script here, since search results leave out most dogs
            // as a matter of course and the change of index needs no consent.
            EXPECT_TRUE(view.GoToRecord(nullptr, chosen));
            EXPECT_EQ(view.GetShownPlace(), (CRecordHistoryElement{kAnimalRegister, "", chosen}));
        },
        {}, {[] { Press(VK_RETURN); }});
}

// The first run changes the window, tool bar, splitter, index, record and column width and notes
// the results in locals; the second run, started without a file, has to show the same values.
TEST_F(StartTest, EverythingIsWhereItWas) {
    const CString path = m_folder + "/Herd.sdg";
    const CRect window(40, 50, 740, 650);
    int chosen = kNoRecord, height = 0, width = 0;
    const auto getHeight = [](CMainFrame &frame) { return frame.GetRecordListPane()->GetWindowRect().Height(); };
    const auto getToolBar = [](CMainFrame &frame) {
        return static_cast<CMyToolBar *>(frame.GetDlgItem(AFX_IDW_TOOLBAR));
    };
    Run(
        [&](CMainFrame &frame, CRecordListView &view) {
            EXPECT_TRUE(frame.IsZoomed());
            // The program starts maximised, so the window is restored first and only then moved;
            // each change is given time to settle before the next is made.
            frame.ShowWindow(SW_RESTORE);
            Settle();
            frame.MoveWindow(window);
            Settle();
            // Docking the tool bar takes place before the bar is dragged and the height is
            // measured, because the layout of the frame changes with it.
            getToolBar(frame)->Dock(EBarSide::top);
            Drag(*frame.GetRecordListPane()->GetParent(), GetBarPlace(frame), {100, 333});
            height = getHeight(frame);
            ChooseView(view, "By breed");
            view.FocusList();
            // The last dog is chosen so that the place differs from the one a fresh start would
            // show. The key goes to the list only because the list was given the focus.
            Press(VK_END);
            chosen = view.GetCurrentRecordNo();
            const CListColumn first = GetList(view).GetColumns()[0];
            // The point lies two pixels right of the column's edge. With left 0 and width 150 it
            // is 152, and dragging it to 122 leaves a width of 120.
            const int divider = first.left + first.width + 2;
            Drag(GetList(view), {divider, 40}, {divider - 30, 40});
            width = GetList(view).GetColumns()[0].width;
            EXPECT_EQ(width, first.width - 30);
            CDocument &document = view.GetRegister().GetDocument();
            ASSERT_TRUE(document.DoSave(path));
            EXPECT_EQ(frame.GetWindowText(), "Stirpex for Dogs - Herd.sdg");
        },
        {}, {[] { Press(VK_RETURN); }});
    Run([&](CMainFrame &frame, CRecordListView &view) { // the last database reopens, without a question
        EXPECT_EQ(frame.GetWindowText(), "Stirpex for Dogs - Herd.sdg");
        EXPECT_EQ(frame.GetWindowRect(), window);
        EXPECT_EQ(getHeight(frame), height);
        EXPECT_EQ(getToolBar(frame)->GetSide(), EBarSide::top);
        EXPECT_EQ(view.GetShownPlace().indexName, "breed");
        EXPECT_EQ(view.GetCurrentRecordNo(), chosen);
        EXPECT_EQ(GetList(view).GetColumns()[0].width, width);
    });
}

TEST_F(StartTest, NonsenseInTheSettingsIsIgnored) {
    const CString path = m_folder + "/Herd.sdg";
    Run([&](CMainFrame &, CRecordListView &view) { ASSERT_TRUE(view.GetRegister().GetDocument().DoSave(path)); }, {},
        {[] { Press(VK_RETURN); }});
    CSettingsStore &store = CSettingsStore::Get();
    const CString frameState = GetRegistryRoot() + "\\FrameState_2.07";
    // The settings of a database are kept under its file name in lower case, although the file
    // itself is called Herd.sdg.
    const CString herd = GetRegistryRoot() + "\\DocSettings\\herd.sdg";
    CString positions;
    store.ReadText(herd, "IndexPositions", positions);
    EXPECT_EQ(positions, "a2,2:2,1_14"); // the dog with a picture
    // A rectangle needs four numbers and gets three. The values after it are of a wrong kind, out
    // of range, naming an index that does not exist, and breaking off after the colon. They are
    // written between the two runs, so that the program is not there to overwrite them.
    store.WriteText(frameState, "Rect", "1 2 3");
    store.WriteText(frameState, "Maximized", "perhaps");
    store.WriteNumber(frameState, "ToolbarDock", 77);
    store.WriteText(herd, "Indexes", "a2,6:By age,6:By age");
    store.WriteText(herd, "IndexPositions", "a2,2:");
    // Declared without any expectation: the damaged settings are to be passed over silently, and
    // the start falls back to a maximised window, the index by name and the first row.
    const CMessageScript noMessages;
    Run([](CMainFrame &frame, CRecordListView &view) {
        EXPECT_TRUE(frame.IsZoomed());
        EXPECT_EQ(view.GetShownPlace().indexName, "");
        EXPECT_EQ(view.GetRegister().GetRecordCount(), 30);
        EXPECT_EQ(GetList(view).GetCaretIndex(), 0);
    });
}

TEST_F(StartTest, TheListHasAFifthOfTheWindowOrFourRowsUntilTheUserMovesTheBar) {
    Run(
        [](CMainFrame &frame, CRecordListView &view) {
            frame.ShowWindow(SW_RESTORE);
            Settle();
            // SetWindowPos takes the outer height, so the height of the frame's borders is added
            // to get a client area of exactly 400 or 1000.
            const int border = frame.GetWindowRect().Height() - frame.GetClientRect().Height();
            frame.SetWindowPos(nullptr, 0, 0, 1000, 400 + border, SWP_NOMOVE | SWP_NOZORDER);
            frame.RestoreSplitterPosition(kAnimalRegister);
            // A fifth of 400 would be 80 pixels, which is not enough, so the minimum of four full
            // rows applies.
            EXPECT_GE(GetList(view).GetFullRows(), 4);
            frame.SetWindowPos(nullptr, 0, 0, 1000, 1000 + border, SWP_NOMOVE | SWP_NOZORDER);
            ASSERT_EQ(frame.GetClientRect().Height(), 1000);
            const CString key = GetRegistryRoot() + "\\FrameState_2.07";
            // -1 stands for nothing stored and has to come first, since a stored value stays for
            // the rows after it. Nothing and 0 both give a fifth of 1000, which is 200; 350 is
            // taken as it is; 1200 does not fit and is cut to 994.
            const struct { int stored, height; } cases[] = {{-1, 200}, {0, 200}, {350, 350}, {1200, 994}};
            for (const auto &row : cases) {
                if (row.stored >= 0)
                    CSettingsStore::Get().WriteNumber(key, "SplitterPosition1", DWORD(row.stored));
                frame.RestoreSplitterPosition(kAnimalRegister);
                EXPECT_EQ(frame.GetRecordListPane()->GetWindowRect().Height(), row.height) << row.stored;
            }
            // Saving while the pane is cut to 994 must not replace the stored 1200, as the larger
            // window below shows by giving the full height again.
            frame.SaveSplitterPosition(kAnimalRegister);
            frame.SetWindowPos(nullptr, 0, 0, 1000, 1500, SWP_NOMOVE | SWP_NOZORDER);
            frame.RestoreSplitterPosition(kAnimalRegister);
            EXPECT_EQ(frame.GetRecordListPane()->GetWindowRect().Height(), 1200) << "kept while it did not fit";
        },
        {}, {[] { Press(VK_ESCAPE); }});
}

TEST_F(StartTest, AModeCanBlockWhatLeavesTheDatabase) {
    Run(
        [](CMainFrame &frame, CRecordListView &view) {
            for (UINT id : std::initializer_list<UINT>{ID_FILE_NEW, ID_FILE_OPEN, ID_APP_EXIT, ID_FILE_MRU_FIRST + 1,
                                                       command::MessagePrompts, command::ConfigureToolbar}) {
                EXPECT_TRUE(IsEnabled(frame, id)) << id;
                // DesignMode switches on and off with the same command. It is chosen again at the
                // end of each round, so that the next command starts out enabled.
                Choose(command::DesignMode);
                EXPECT_FALSE(IsEnabled(frame, id)) << id;
                // A disabled command is chosen all the same and must do nothing; otherwise a new
                // or opened document would have replaced the 30 dogs counted after the loop.
                Choose(id);
                Settle();
                Choose(command::DesignMode);
            }
            EXPECT_EQ(view.GetRegister().GetRecordCount(), 30);

            // An open transaction also stands in the way of ending the session: the program tells
            // the user, which the queued Return closes, and answers the system with FALSE.
            const CTransaction editing(view.GetRegister().GetDocument());
            const CSteps told{[] { Press(VK_RETURN); }};
            EXPECT_FALSE(frame.SendMessage(WM_QUERYENDSESSION));
        },
        {}, {[] { Press(VK_RETURN); }});
}

TEST_F(StartTest, NothingGoesOnAfterTheEndOfTheSession) {
    // EXPECT_EXIT carries out the statement in a child process and demands that it exits with code
    // 0, so the handler must end the process and not return. The program in the test's own process
    // runs on and closes normally.
    Run([](CMainFrame &frame,
           CRecordListView &) { EXPECT_EXIT(frame.SendMessage(WM_ENDSESSION), testing::ExitedWithCode(0), ""); },
        {}, {[] { Press(VK_RETURN); }});
}

// While another program delays the end, the user goes on; he has a window open when it comes.
TEST_F(StartTest, WhatIsEnteredBeforeTheSessionEndsIsSaved) {
    const CString path = m_folder + "/Herd.sdg";
    Run(
        [&](CMainFrame &frame, CRecordListView &view) {
            CRegister &dogs = view.GetRegister();
            ASSERT_TRUE(dogs.GetDocument().DoSave(path));
            // The program agrees to the end while the herd is saved and unchanged. Both dogs are
            // entered after this answer, so the saving has to happen when the end really comes.
            EXPECT_TRUE(frame.SendMessage(WM_QUERYENDSESSION));
            const auto enter = [&dogs](const char *name) {
                CRecord &dog = *dogs.CreateRecord();
                dog.SetText(field::Name, name);
                dogs.StoreNewRecord(dog);
            };
            CTransaction confirmed(dogs.GetDocument(), CTransaction::Bulk);
            enter("Rex");
            confirmed.Commit();
            // Runs in the child process only. The end of the session arrives while "Max" is in a
            // transaction that was never committed; leaving the block closes it, and if the
            // process is still there, the message loop has to save and exit.
            const auto endSession = [&] {
                {
                    const CTransaction open(dogs.GetDocument());
                    enter("Max");
                    frame.SendMessage(WM_ENDSESSION);
                }
                AfxGetApp()->Run();
            };
            EXPECT_EXIT(endSession(), testing::ExitedWithCode(0), "");
            // Memory changed by the child is lost to this process, but the file is shared, so it
            // is read into a new document. It holds 30 sample dogs and "Rex"; "Max" was not
            // confirmed and is not saved.
            CMainDoc saved;
            saved.SetSmallMemoryLimits(TRUE);
            ASSERT_TRUE(saved.OnOpenDocument(path));
            EXPECT_EQ(saved.m_animals.GetRecordCount(), 31);
        },
        {}, {[] { Press(VK_RETURN); }});
}

TEST_F(StartTest, EveryCommandThatIsOfferedDoesSomething) {
    Run(
        [](CMainFrame &frame, CRecordListView &) {
            std::vector<UINT> commands;
            // A std::function is needed because the lambda calls itself for submenus, and a lambda
            // has no name to do so by. Items with the id 0 carry no command and are passed over,
            // though their own items are still collected.
            const std::function<void(const std::vector<CMenuItemSource> &)> collect = [&](const auto &items) {
                for (const CMenuItemSource &item : items) {
                    if (item.id)
                        commands.push_back(item.id);
                    collect(item.items);
                }
            };
            collect(*FindMenuSource(103));
            collect(*FindMenuSource(93));
            for (const CAccelerator &key : *FindAcceleratorSource(103))
                commands.push_back(key.id);
            // Guards against a test that passes merely because no menu was found.
            EXPECT_GT(commands.size(), 10u);
            for (UINT command : commands) {
                CCmdHandlerInfo handler;
                // With a handler info passed in, OnCmdMsg only looks for a handler and does not
                // call it, so even commands that close or change something can be tried.
                EXPECT_TRUE(frame.OnCmdMsg(command, CN_COMMAND, nullptr, &handler)) << command;
            }
        },
        {}, {[] { Press(VK_ESCAPE); }});
}

TEST_F(StartTest, WhoHasLookedIntoABackupGoesOnWithTheHerd) {
    const CString herd = m_folder + "/Herd.sdg";
    Run([&](CMainFrame &frame, CRecordListView &) { ASSERT_TRUE(frame.GetActiveDocument()->OnSaveDocument(herd)); }, {},
        {[] { Press(VK_ESCAPE); }});
    const auto time = std::filesystem::last_write_time(herd.GetString());
    // The days are how much newer than the herd each copy is made; the time is set after copying,
    // because a new copy has a time of its own. HERD.BAK and Herd.bak are two files, so the folder
    // must tell upper from lower case.
    for (const auto &[name, days] :
         {std::pair("/Sample.sdg", 9), {"/HERD.BAK", 0}, {"/Herd.sd1", 1}, {"/Herd.sd2", 1}, {"/Herd.bak", 1}}) {
        std::filesystem::copy_file(herd.GetString(), (m_folder + name).GetString());
        std::filesystem::last_write_time((m_folder + name).GetString(), time + std::chrono::days(days));
    }
    // Starts without a file and checks which one the program opens by itself.
    const auto expectNext = [&](const char *name, const char *opened) {
        Run([&](CMainFrame &frame, CRecordListView &) {
            EXPECT_EQ(frame.GetActiveDocument()->GetPathName(), m_folder + name) << opened;
        });
    };
    // The order of the rows matters, since each start adds to what the program remembers. HERD.BAK
    // reopens itself in the second row, but leads to the herd in the fifth, after Herd.sdg was
    // opened in the third. Herd.bak, a day newer than the herd, stays, whereas Herd.sd1 gives way
    // although it is just as new.
    for (const auto &[opened, next] : {std::pair("/Sample.sdg", "/Sample.sdg"),
                                       {"/HERD.BAK", "/HERD.BAK"}, // the herd was never open here
                                       {"/Herd.sdg", "/Herd.sdg"},
                                       {"/Herd.sd1", "/Herd.sdg"},
                                       {"/HERD.BAK", "/Herd.sdg"},
                                       {"/Herd.bak", "/Herd.bak"}}) { // newer, from another computer
        Run([](auto &&...) {}, m_folder + opened);
        expectNext(next, opened);
    }
    // Two backups are opened one after the other with no other start between them, so the herd has
    // to be remembered across both and not just from the last file.
    for (const char *opened : {"/Herd.sd1", "/Herd.sd2"})
        Run([](auto &&...) {}, m_folder + opened);
    expectNext("/Herd.sdg", "two of its backups");
}

TEST_F(StartTest, AnotherStartHandsOverItsFile) {
    const CString path = m_folder + "/Herd.sdg";
    Run(
        [&](CMainFrame &frame, CRecordListView &view) {
            // FALSE writes a copy without making it the document's own file, so the window is
            // still untitled. The title can then show that the file was opened later.
            ASSERT_TRUE(view.GetRegister().GetDocument().DoSave(path, FALSE));
            // A modified document would bring up the question about saving before another file is
            // opened, and no step here would answer it.
            view.GetRegister().GetDocument().SetModifiedFlag(FALSE);
            // The running program already holds the claim, so a second one fails and passes its
            // path on instead.
            EXPECT_FALSE(CFirstInstance().Claim(path));
            // The path arrives after some delay and is opened during idle time, so messages and
            // idle work are run in turn, for up to 200 times 10 ms, or two seconds.
            for (int i = 0; i < 200 && frame.GetWindowText().Find("Herd") < 0; ++i) {
                usleep(10'000);
                Settle();
                AfxGetApp()->OnIdle(0);
            }
            EXPECT_EQ(frame.GetWindowText(), "Stirpex for Dogs - Herd.sdg");
        },
        {}, {[] { Press(VK_RETURN); }});
}

TEST_F(StartTest, OnlyADatabaseTakesThePlaceOfTheOpenOne) {
    const CString path = m_folder + "/Herd.sdg";
    Run(
        [&](CMainFrame &, CRecordListView &view) {
            CRegister &dogs = view.GetRegister();
            // Saving under this path also puts it first in the list of recent files, which the
            // commands below rely on.
            ASSERT_TRUE(dogs.GetDocument().DoSave(path));
            const std::string file = path.GetString();
            std::filesystem::rename(file, file + ".being-replaced"); // by a save that was killed
            Choose(ID_FILE_MRU_FIRST);
            // Removing succeeds only if the file exists, so this proves that choosing it brought
            // it back under its proper name. It also leaves the path empty for the next case.
            EXPECT_TRUE(std::filesystem::remove(file));

            // Had the program asked about saving first, the script would meet a message it does
            // not expect. The file is therefore checked before the open database is touched.
            dogs.GetDocument().SetModifiedFlag(); // without a question
            CMessageScript messages;
            messages.Expect(path + " was not found");
            Choose(ID_FILE_MRU_FIRST);
            // The temporary stream is closed at the end of the statement, so the text is on disk
            // before the file is chosen.
            std::ofstream(file) << "a photograph";
            messages.Expect(path + " is not a database");
            Choose(ID_FILE_MRU_FIRST);
            EXPECT_EQ(dogs.GetRecordCount(), 30);
        },
        {}, {[] { Press(VK_RETURN); }});
}

TEST_F(StartTest, AFileFromTheDesktopWaitsUntilTheWindowIsFree) {
    const CString path = m_folder + "/Herd.sdg";
    Run(
        [&](CMainFrame &frame, CRecordListView &view) {
            ASSERT_TRUE(view.GetRegister().GetDocument().DoSave(path, FALSE));
            // Gives the path 200 ms to arrive but leaves OnIdle out, so that the test itself
            // decides when the waiting file is dealt with.
            const auto wait = [] {
                for (int i = 0; i < 20; ++i) {
                    usleep(10'000);
                    Settle();
                }
            };
            Choose(command::DesignMode);
            EXPECT_FALSE(CFirstInstance().Claim(path));
            wait();
            {
                CMessageScript messages;
                messages.Expect("You need to finish designing the form");
                AfxGetApp()->OnIdle(0);
            }
            Choose(command::DesignMode);
            // The file was refused during design mode, not put off: after leaving the mode the
            // window still has its old title.
            EXPECT_LT(frame.GetWindowText().Find("Herd"), 0);

            // The path now arrives while a dialog is open. It has to wait there without a message,
            // and the first idle time after Escape opens it.
            Choose(command::TipOfTheDay, {[&] {
                       EXPECT_FALSE(CFirstInstance().Claim(path));
                       wait();
                       Press(VK_ESCAPE);
                   }});
            AfxGetApp()->OnIdle(0);
            EXPECT_EQ(frame.GetWindowText(), "Stirpex for Dogs - Herd.sdg");
        },
        {}, {[] { Press(VK_RETURN); }});
}

TEST_F(StartTest, ASignalClosesTheProgramAsItsUserWould) {
    Run(
        [&](CMainFrame &frame, CRecordListView &) {
            frame.GetActiveDocument()->SetModifiedFlag();
            CString question;
            // Put in place before the signal is raised, so that the question reaches the test.
            // Cancel keeps the program open, and the text that is noted also ends the waiting
            // loop.
            System().messageBox = [&](const CString &text, const CString &, UINT) {
                question = text;
                return IDCANCEL;
            };
            // The signal does not end the process: raise returns, and the closing begins later
            // from the message loop or idle work, hence the wait of up to two seconds.
            raise(SIGTERM);
            for (int i = 0; i < 200 && question.IsEmpty(); ++i) {
                usleep(10'000);
                Settle();
                AfxGetApp()->OnIdle(0);
            }
            EXPECT_EQ(question, "Save changes to untitled?");
        },
        {}, {[] { Press(VK_RETURN); }});
}

TEST_F(StartTest, SettingsReachTheDiskWhileTheProgramRuns) {
    Run(
        [&](CMainFrame &, CRecordListView &) {
            std::int64_t now = System().now();
            // The clock is replaced by a variable captured by reference, so a minute passes by
            // adding 61,000 ms, a little more than the interval, without any waiting.
            System().now = [&now] { return now; };
            const auto passMinute = [&] {
                now += 61'000;
                AfxGetApp()->OnIdle(0);
            };
            const CString file = CSettingsStore::Get().GetFilePath();
            passMinute();
            CSettingsStore::Get().WriteText("Test", "Name", "Rex");
            passMinute();
            // The program is still running at this point, so the name can only have reached the
            // file through the idle work, not through the end of the program.
            std::ifstream stream(file.GetString());
            EXPECT_NE(std::string(std::istreambuf_iterator<char>(stream), {}).find("Rex"), std::string::npos);

            // A directory now stands where the new file would be written, which makes the saving
            // fail.
            std::filesystem::create_directories((file + ".new").GetString());
            CSettingsStore::Get().WriteText("Test", "Name", "Bramble");
            CMessageScript messages;
            messages.Expect("Your settings can't be saved in " + file);
            passMinute();
            // The second failure must be silent, as only one message is expected. The directory is
            // then removed, so that later saving can succeed.
            passMinute(); // told once
            std::filesystem::remove((file + ".new").GetString());
        },
        {}, {[] { Press(VK_RETURN); }});
}

TEST_F(StartTest, TheDeleteKeyIsForRecordsOutsideOfTexts) {
    Run(
        [](CMainFrame &frame, CRecordListView &view) {
            CMessageLog log({WM_COMMAND});
            log.Watch(frame, "frame");
            view.FocusList();
            {
                // The steps decline what the two key presses bring up, so no record is deleted
                // while the test still sees that the commands were sent.
                const CSteps declined{[] { Click(*GetModalOwner(), IDNO); }, [] { Press(VK_ESCAPE); }};
                Press(VK_DELETE);
                Press({VK_SHIFT, VK_DELETE});
            }
            // One command for each of the two key presses. Taking the entries also empties the log
            // for the next check.
            EXPECT_EQ(log.Take().size(), 2u);
            view.GetDlgItem(kFindBoxId)->SetFocus();
            Press(VK_DELETE);
            // In the find box the key belongs to the text being edited, so no command may reach
            // the frame.
            EXPECT_THAT(log.Take(), testing::Not(testing::Contains(testing::HasSubstr("frame WM_COMMAND"))));
            // Idle work is repeated only after messages for which this returns TRUE. Mouse
            // messages would cause it far too often, but a timer has to count, since files handed
            // over and settings are dealt with in OnIdle.
            for (UINT message : {WM_MOUSEMOVE, WM_LBUTTONDOWN, WM_NCMOUSEMOVE})
                EXPECT_FALSE(AfxGetApp()->IsIdleMessage({.message = message}));
            EXPECT_TRUE(AfxGetApp()->IsIdleMessage({.message = WM_TIMER}));
        },
        {}, {[] { Press(VK_RETURN); }});
}

TEST_F(StartTest, ClosingAModifiedDatabaseAsks) {
    Run(
        [](CMainFrame &frame, CRecordListView &view) {
            EXPECT_TRUE(view.GetRegister().GetDocument().IsModified());
            int questions = 0;
            // Cancel has to stop both closing the window and beginning a new database. Each asks
            // exactly once, and afterwards the window and all 30 dogs are still there.
            System().messageBox = [&](const CString &text, const CString &, UINT) {
                EXPECT_EQ(text, "Save changes to untitled?");
                ++questions;
                return int(IDCANCEL);
            };
            frame.SendMessage(WM_CLOSE);
            frame.SendMessage(WM_COMMAND, ID_FILE_NEW);
            EXPECT_EQ(questions, 2);
            EXPECT_TRUE(frame.IsWindowVisible());
            EXPECT_EQ(view.GetRegister().GetRecordCount(), 30);
        },
        {}, {[] { Press(VK_RETURN); }});
}

TEST_F(StartTest, WithoutADisplayItSaysSoAndEnds) {
    CString told;
    System().messageBox = [&](const CString &text, const CString &, UINT) { return told = text, int(IDOK); };
    // Set up before the variable is changed, so that later tests get the offscreen platform back
    // however this one ends.
    const CAtScopeEnd restore([] { setenv("QT_QPA_PLATFORM", "offscreen", TRUE); });
    // Qt tries the platforms in the order given. Ending up with offscreen means that the wanted
    // one failed, and the program must not go on without a window anyone can see.
    setenv("QT_QPA_PLATFORM", "xcb;offscreen", TRUE); // the first was not to be had
    // Arguments left from earlier starts must not influence this one.
    g_commandLine = {};
    EXPECT_EQ(CKeldoApp().Start(0, nullptr), 1);
    EXPECT_THAT(told.GetString(), testing::HasSubstr("needs a display"));
}

TEST(CommandLineTest, KnowsItsSwitchesAndPathsThatBeginWithASlash) {
    // Returns the parsed result by value, so each check begins with fresh settings and no switch
    // carries over.
    const auto parse = [](std::vector<CString> arguments) {
        CAppCommandLineInfo info;
        ParseCommandLine(arguments, info);
        return info;
    };
    EXPECT_EQ(parse({"/data/Herd.sdg"}).m_strFileName, "/data/Herd.sdg");
    EXPECT_EQ(parse({"/data/Herd.sdg"}).m_nShellCommand, CCommandLineInfo::fileOpen);
    // Both this and the path above begin with a slash, so the name decides: a known switch is
    // recognised, here in capitals, and anything else is taken as a file.
    EXPECT_TRUE(parse({"/INSTALL"}).m_install);
    const CAppCommandLineInfo checked = parse({"Herd.sdg", "-disablecheck"});
    EXPECT_TRUE(checked.m_disableCheck);
    EXPECT_EQ(checked.m_strFileName, "Herd.sdg");
    EXPECT_EQ(checked.m_nShellCommand, CCommandLineInfo::fileOpen);
    // A switch that names no file leaves the command at fileNew; it must not be mistaken for a
    // file to open.
    EXPECT_EQ(parse({"-winver=9"}).m_nShellCommand, CCommandLineInfo::fileNew);
}

} // namespace
