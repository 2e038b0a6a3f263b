/*
 * Builds a small application with a document, a view and a frame, and drives it with commands,
 * keys, mouse and files. The fixture adds the resources, lets the document template open an empty
 * document, which brings up the frame and the view, and settles the first messages before a test
 * starts. The handlers write their names into one global list, so a test can see who answered.
 * Tests that expect a question or an error message put their own answer into System() first. The
 * test of the command line needs none of this and stands by itself.
 */
#include "tests/driver/driver.h"

#include "platform/data/base/code_page.h"
#include "platform/data/base/scopes.h"
#include "platform/data/files/archive.h"
#include "platform/data/resources/ids.h"
#include "platform/data/resources/resources.h"
#include "platform/data/system/settings_store.h"
#include "platform/data/system/system.h"
#include "platform/window/controls/edit.h"
#include "platform/window/core/message_map.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"
#include "platform/window/frames/frame_wnd.h"
#include "platform/window/frames/splitter_wnd.h"
#include "platform/window/frames/status_bar.h"
#include "platform/window/frames/tool_bar.h"
#include "platform/window/frames/win_app.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

using testing::ElementsAre;

namespace {

// Each class handles its own command and those before it: the document takes 200 and 201, the
// frame 200 to 202, the application 200 to 203. Whoever is asked first therefore shows in the
// result, and nobody handles 204.
constexpr UINT kByView = 200, kByDocument = 201, kByFrame = 202, kByApp = 203, kNobody = 204, kClock = 205;

// Views, documents and frames are made from their class records, with no way to pass them a list,
// so they share this one. Clear it before an action whose notes matter.
std::vector<std::string> done;

class CTestView : public CView {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    void OnInitialUpdate() override { done.push_back("initial update"), CView::OnInitialUpdate(); }
    void OnDraw(CDC *dc) override { dc->TextOut(10, 10, GetDocument() ? GetDocument()->GetTitle() : "no document"); }
    void OnAny() { done.push_back("view"); }
};
// The last entry makes the object when only the class record is known, as in the document template
// and the splitter. The pointer to the base record links the classes.
const CRuntimeClass CTestView::kClass{"CTestView", &CView::kClass, 0xFFFF, &CreateObjectOf<CTestView>};
// Messages that are not listed here are looked up in the map of the base class.
const CMessageMap CTestView::messageMap{&CView::messageMap, {on::Command<&CTestView::OnAny>(kByView)}};

class CTestDoc : public CDocument {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    void DeleteContents() override { m_text.Empty(); }
    // Serves both directions; the archive knows which one. The files of the tests hold just this
    // one string.
    void Serialize(CArchive &archive) override {
        if (archive.IsLoading())
            archive >> m_text;
        else
            archive << m_text;
    }
    void OnAny() { done.push_back("document"); }
    CString m_text;
};
const CRuntimeClass CTestDoc::kClass{"CTestDoc", &CDocument::kClass, 0xFFFF, &CreateObjectOf<CTestDoc>};
const CMessageMap CTestDoc::messageMap{&CDocument::messageMap,
                                       {on::CommandRange<&CTestDoc::OnAny>(kByView, kByDocument)}};

class CTestFrame : public CFrameWnd {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    BOOL OnCreateClient(CREATESTRUCT *create, CCreateContext *context) override {
        // The bar starts at the left side, and the docking test counts on that when it first
        // measures the view.
        m_toolBar.Create(this, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
        m_toolBar.EnableDocking(TRUE);
        m_toolBar.LoadToolBar(900);
        m_statusBar.Create(this);
        static constexpr UINT kPanes[] = {0, kClock};
        // The first pane has no command and shows the help texts. The second belongs to kClock,
        // whose update handler replaces the "00:00" of the resources.
        m_statusBar.SetIndicators(kPanes, 2);
        return CFrameWnd::OnCreateClient(create, context);
    }
    void OnAny() { done.push_back("frame"); }
    void OnUpdateClock(CCmdUI *ui) { ui->SetText("12:30"); }
    // A button counts as usable because a handler exists for its command, so this one also keeps
    // button 202 enabled.
    void OnUpdateChecked(CCmdUI *ui) { ui->SetCheck(1); }
    void OnDropDown(NMHDR *header, LRESULT *) {
        // The cast holds only because the message map binds this handler to TBN_DROPDOWN, whose
        // header is the beginning of an NMTOOLBAR.
        done.push_back("arrow of " + std::to_string(static_cast<NMTOOLBAR *>(header)->command));
    }
    CToolBar m_toolBar;
    CStatusBar m_statusBar;
};
const CRuntimeClass CTestFrame::kClass{"CTestFrame", &CFrameWnd::kClass, 0xFFFF, &CreateObjectOf<CTestFrame>};
const CMessageMap CTestFrame::messageMap{&CFrameWnd::messageMap,
                                         {
                                             on::CommandRange<&CTestFrame::OnAny>(kByView, kByFrame),
                                             on::Update<&CTestFrame::OnUpdateChecked>(kByFrame),
                                             on::Update<&CTestFrame::OnUpdateClock>(kClock),
                                             on::Notify<&CTestFrame::OnDropDown>(TBN_DROPDOWN, AFX_IDW_TOOLBAR),
                                         }};

class CTestApp : public CWinApp {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    void OnAny() { done.push_back("application"); }
};
const CMessageMap CTestApp::messageMap{&CWinApp::messageMap, {on::CommandRange<&CTestApp::OnAny>(kByView, kByApp)}};

class FrameTest : public testing::Test {
protected:
    void SetUp() override {
        // One string holds several parts with "\n" between them: for 900 the name "untitled", the
        // filter and the extension among others, for 202 the text of the status bar and then the
        // tip.
        AddResourceSource("strings_test.txt",
                          "900=Test\\n\\nuntitled\\nTexts (*.txt)\\n.txt\n205=00:00\n202=Do it\\nTip\n");
        AddResourceSource("menus_test.txt",
                          "menu 900\n  popup \"&File\"\n    item 203 \"&App\"\n    item 204 \"&Nobody\"\n");
        AddResourceSource("accelerators_test.txt", "accelerators 900\n  Enter 202\n  Keypad+ 203\n  Alt+Left 201\n");
        // The separator counts as a button, so command 204 stands at index 3.
        AddResourceSource("toolbars_test.txt", "toolbar 900\n  200 202 separator 204\n");
        std::filesystem::create_directories(m_folder);
        // Settings go into the folder of the test, which TearDown removes, so nothing is left for
        // the next test.
        CSettingsStore::Get().SetFolder(m_folder.c_str());
        m_app.SetAppName("Kennel");
        m_app.SetDocTemplate(
            std::make_unique<CSingleDocTemplate>(900, CTestDoc::kClass, CTestFrame::kClass, &CTestView::kClass));
        // An empty name makes a new document, and with it the frame and the view. The application
        // knows the frame as its main window from here on.
        m_document = static_cast<CTestDoc *>(m_app.GetDocTemplate()->OpenDocumentFile({}));
        m_frame = static_cast<CTestFrame *>(m_app.m_pMainWnd);
        Settle();
        // The update handlers of the bars run when the application is idle. Without this the
        // buttons and the clock would still be in their first state when a test looks at them.
        m_app.OnIdle(0);
        Settle();
        done.clear();
    }
    void TearDown() override {
        // A test may have closed the frame already, and then there is no main window left.
        if (m_app.m_pMainWnd)
            m_app.m_pMainWnd->DestroyWindow();
        // Destroying the main window asks the message loop to quit. Left in the queue, that would
        // end the loop of a later test at once.
        TakeQuitMessage();
        RemoveAddedResources();
        std::filesystem::remove_all(m_folder);
    }
    // Sends the command to the frame, as a menu would, and returns the names of those who handled
    // it.
    std::vector<std::string> Do(UINT command) {
        done.clear();
        m_frame->SendMessage(WM_COMMAND, command);
        return done;
    }
    CString WriteFile(const char *name, const std::string &bytes) {
        const std::string path = m_folder + "/" + name;
        // The stream is a temporary, so the file is written and closed before the path is
        // returned.
        std::ofstream(path, std::ios::binary) << bytes;
        return path.c_str();
    }

    const std::string m_folder = testing::TempDir() + "frame_test";
    // Tests put functions into System() that refer to their own local variables, so these must not
    // stay there after the test.
    CValueScope<CSystem> m_system{System()};
    CTestApp m_app;
    CTestDoc *m_document = nullptr;
    CTestFrame *m_frame = nullptr;
};

TEST_F(FrameTest, CommandsGoFromTheViewOutwards) {
    EXPECT_THAT(Do(kByView), ElementsAre("view"));
    EXPECT_THAT(Do(kByDocument), ElementsAre("document"));
    EXPECT_THAT(Do(kByFrame), ElementsAre("frame"));
    EXPECT_THAT(Do(kByApp), ElementsAre("application"));
    EXPECT_THAT(Do(kNobody), ElementsAre());
    EXPECT_EQ(m_frame->GetWindowText(), "Kennel - untitled");
    SavePicture(*m_frame, "frame");
}

TEST_F(FrameTest, AcceleratorsWinOverTheFocusedChild) {
    CEdit edit;
    edit.Create(WS_VISIBLE | WS_TABSTOP, CRect(10, 40, 100, 60), m_frame->GetActiveView(), 5);
    edit.SetFocus();
    done.clear();
    // The edit field has the focus, yet Enter, the plus of the keypad and Alt+Left go to commands
    // 202, 203 and 201. Only the "a" has no accelerator and reaches the field.
    Press(VK_RETURN);
    Press(VK_ADD);
    Press({VK_MENU, VK_LEFT});
    Type("a");
    EXPECT_THAT(done, ElementsAre("frame", "application", "document"));
    EXPECT_EQ(edit.GetWindowText(), "a");
}

TEST_F(FrameTest, OpeningAsksFirstAndReadsTheFileAgain) {
    // The first byte is the length of the string, and three letters follow.
    const CString path = WriteFile("a.txt", "\x03Rex");
    ASSERT_TRUE(m_app.GetDocTemplate()->OpenDocumentFile(path));
    EXPECT_EQ(m_document->m_text, "Rex");
    EXPECT_EQ(m_frame->GetWindowText(), "Kennel - a.txt");
    EXPECT_THAT(done, ElementsAre()); // the view had its initial update

    int answer = IDCANCEL, asked = 0;
    System().messageBox = [&](const CString &text, const CString &, UINT) {
        EXPECT_EQ(text, "Save changes to a.txt?");
        // Counts the question and then gives the current answer. Both are held by reference, so
        // the test can change the answer between two attempts.
        return ++asked, answer;
    };
    // The literal is in two parts because "B" is a hexadecimal digit and would otherwise become
    // part of the escape before it.
    WriteFile("a.txt", "\x04"
                       "Bela");
    m_document->SetModifiedFlag();
    // Cancel stops before anything is read, so the old text stays although the file has changed.
    // With "No" the changes are dropped and the file is read again.
    EXPECT_FALSE(m_app.GetDocTemplate()->OpenDocumentFile(path));
    EXPECT_EQ(m_document->m_text, "Rex");
    answer = IDNO;
    EXPECT_TRUE(m_app.GetDocTemplate()->OpenDocumentFile(path));
    EXPECT_EQ(m_document->m_text, "Bela");
    EXPECT_EQ(asked, 2);
}

TEST_F(FrameTest, AFailedOpenLeavesNothingOfTheOldFile) {
    ASSERT_TRUE(m_app.GetDocTemplate()->OpenDocumentFile(WriteFile("a.txt", "\x03Rex")));
    System().messageBox = [](const CString &, const CString &, UINT) { return int(IDOK); };
    // The length says nine but only three letters follow, so reading fails after the old document
    // has been given up.
    const CString damaged = WriteFile("b.txt", "\x09Rex");
    m_app.GetRecentFiles().Add(damaged);
    EXPECT_FALSE(m_app.GetDocTemplate()->OpenDocumentFile(damaged));
    EXPECT_EQ(m_document->GetPathName(), "");
    EXPECT_FALSE(m_document->IsModified());
    EXPECT_EQ(m_frame->GetWindowText(), "Kennel - untitled");
    EXPECT_EQ(m_app.GetRecentFiles().GetCount(), 1);
    m_app.GetRecentFiles().Add("/media/stick/c.txt");
    EXPECT_FALSE(m_app.GetDocTemplate()->OpenDocumentFile("/media/stick/c.txt"));
    // The path cannot be opened, but its entry stays: Add took the count from 1 to 2, and the
    // failed open leaves it there.
    EXPECT_EQ(m_app.GetRecentFiles().GetCount(), 2) << "it may be plugged in again";
}

TEST_F(FrameTest, ClosingMayBeRefusedAndEndsTheLoop) {
    int answer = IDCANCEL;
    System().messageBox = [&](const CString &, const CString &, UINT) { return answer; };
    m_document->SetModifiedFlag();
    // Cancel keeps the main window. After "No" the window goes, and Run returns as soon as it
    // finds the quit message.
    m_app.OnAppExit();
    Settle();
    ASSERT_EQ(m_app.m_pMainWnd, m_frame);
    answer = IDNO;
    m_app.OnAppExit();
    EXPECT_EQ(m_app.Run(), 0);
    EXPECT_EQ(m_app.m_pMainWnd, nullptr);
}

TEST_F(FrameTest, MessagesKeepModelessWindowsFromTakingInput) {
    CWnd modeless;
    RegisterWindowClass("Modeless", {.backgroundColour = COLOR_BTNFACE});
    modeless.CreateEx(0, "Modeless", "", WS_POPUP | WS_VISIBLE, CRect(0, 0, 50, 50), m_frame, 0);
    System().messageBox = [&](const CString &, const CString &caption, UINT) {
        EXPECT_EQ(caption, "Kennel");
        // The window has the frame as its owner and would take clicks while the message is up, so
        // it is disabled for that time and enabled again afterwards.
        EXPECT_FALSE(modeless.IsWindowEnabled());
        return int(IDOK);
    };
    EXPECT_EQ(AfxMessageBox("Look"), int(IDOK));
    // A reported exception goes the same way as a message, so the checks above run a second time.
    m_app.ReportException(CNotSupportedException());
    EXPECT_TRUE(modeless.IsWindowEnabled());
}

TEST_F(FrameTest, RecentFilesStandInTheMenuAndAreKept) {
    CMenu menu;
    menu.CreatePopupMenu();
    menu.AppendMenu(MF_STRING, 99, "before");
    menu.AppendMenu(MF_STRING, ID_FILE_MRU_FIRST, "Recent");
    menu.AppendMenu(MF_STRING, 100, "after");
    const auto texts = [&] {
        // Goes through the same update as a menu that is about to open, so the entries are filled
        // in anew at each call.
        UpdateMenu(menu, m_app, FALSE);
        std::vector<std::string> all;
        for (int i = 0; i < menu.GetMenuItemCount(); ++i)
            all.emplace_back(menu.GetMenuString(i, MF_BYPOSITION).View());
        return all;
    };
    EXPECT_THAT(texts(), ElementsAre("before", "Recent", "after"));
    // With no files the placeholder keeps its own text and is greyed.
    EXPECT_EQ(menu.GetMenuState(1, MF_BYPOSITION), MF_GRAYED);
    // Gives the list its section in the settings; Save takes no name and writes to the same one.
    m_app.GetRecentFiles().Load("Recent File List");
    m_app.GetRecentFiles().Add("/home/breeder/kennel/long path/herd.sdg");
    m_app.GetRecentFiles().Add("/a&b.sdg");
    // The newest file comes first, and & is doubled so that the menu shows it. The path of 39
    // letters is cut at the front to its last 27, with three dots before them.
    EXPECT_THAT(texts(), ElementsAre("before", "&1 /a&&b.sdg", "&2 ...r/kennel/long path/herd.sdg", "after"));
    // A second update must replace the entries of the first and not add to them.
    EXPECT_THAT(texts(), ElementsAre("before", "&1 /a&&b.sdg", "&2 ...r/kennel/long path/herd.sdg", "after"));
    m_app.GetRecentFiles().Add(PathFromDisk("/home/breeder/Αθήνα/Żwirek Αθήνα.sdg"));
    // The end is again 27 letters long, so the limit counts letters and not the bytes that these
    // take.
    EXPECT_EQ(texts()[1], "&1 ..." + std::string(PathFromDisk("eder/Αθήνα/Żwirek Αθήνα.sdg").View()));
    m_app.GetRecentFiles().Remove(m_app.GetRecentFiles()[0]);
    m_app.GetRecentFiles().Save();
    CRecentFiles again;
    again.Load("Recent File List");
    EXPECT_EQ(again.GetCount(), 2);
    // The settings hold the plain path; the doubled & belongs to the menu only.
    EXPECT_EQ(again[0], "/a&b.sdg");
}

TEST_F(FrameTest, ToolBarsFollowTheirHandlersAndSendCommands) {
    CToolBar &bar = m_frame->m_toolBar;
    EXPECT_EQ(bar.GetButton(1)->check, 1);
    EXPECT_TRUE(bar.GetButton(1)->enabled);
    EXPECT_FALSE(bar.GetButton(3)->enabled);
    CToolBarButton arrow = *bar.GetButton(0);
    arrow.style = TBSTYLE_DROPDOWN;
    arrow.data = 77;
    // The old button has to go first, so that the changed copy takes its place at index 0 and the
    // others keep theirs.
    EXPECT_TRUE(bar.DeleteButton(0) && bar.InsertButton(0, arrow));
    Settle();
    done.clear();
    const CRect first = bar.GetItemRect(0);
    // The first click hits the face of the button and sends its command, the second hits the arrow
    // at its right end and sends a notification instead. The third goes to a disabled button and
    // leaves no note.
    Click(bar, {first.left + 5, first.top + 5});
    Click(bar, {first.right - 3, first.top + 5});
    Click(bar, bar.GetItemRect(bar.CommandToIndex(kNobody)).CenterPoint());
    EXPECT_THAT(done, ElementsAre("view", "arrow of 200"));
    EXPECT_FALSE(bar.DeleteButton(9));
    EXPECT_EQ(bar.CommandToIndex(12345), -1);
    MoveMouse(bar, bar.GetItemRect(1).CenterPoint());
    // Only the part of the string before the line break is shown, as the rest is the tip.
    EXPECT_EQ(m_frame->m_statusBar.GetPaneText(0), "Do it");
    EXPECT_EQ(m_frame->m_statusBar.GetPaneText(1), "12:30");
    SavePicture(*m_frame, "toolbar");
}

TEST_F(FrameTest, BarsDockOnAnySideAndRememberIt) {
    CToolBar &bar = m_frame->m_toolBar;
    const CWnd &view = *m_frame->GetActiveView();
    const CSize client = m_frame->GetClientRect().Size();
    const int status = m_frame->m_statusBar.GetBarSize(false).cy;
    // A bar has one size when it lies and another when it stands. At the left or right it takes
    // width from the view, at the top or bottom height.
    const CSize across = bar.GetBarSize(false), down = bar.GetBarSize(true);
    EXPECT_EQ(view.GetClientRect().Size(), CSize(client.cx - down.cx, client.cy - status));
    bar.Dock(EBarSide::top);
    EXPECT_EQ(view.GetClientRect().Size(), CSize(client.cx, client.cy - status - across.cy));
    bar.Dock(EBarSide::floating, {50, 60});
    // A floating bar takes no room, so the view loses only the height of the status bar.
    EXPECT_EQ(view.GetClientRect().Size(), CSize(client.cx, client.cy - status));
    Settle();
    done.clear();
    Click(bar, bar.GetItemRect(0).CenterPoint());
    EXPECT_THAT(done, ElementsAre("view"));
    SavePicture(*bar.GetParent(), "floating_toolbar");
    EXPECT_EQ(CWnd::GetActiveWindow(), m_frame) << "the keys go on working";
    m_frame->EnableWindow(FALSE); // as a dialog does
    Click(bar, bar.GetItemRect(0).CenterPoint());
    // The list was not cleared, so a single entry means that the click on the bar did nothing
    // while its frame was disabled.
    EXPECT_THAT(done, ElementsAre("view"));
    m_frame->EnableWindow(TRUE);
    EXPECT_TRUE(bar.SaveState("FrameState", "Toolbar"));
    // Both the side and the visibility are changed after saving, so LoadState has to bring back
    // each of them.
    bar.Dock(EBarSide::right);
    bar.Show(FALSE);
    EXPECT_EQ(view.GetClientRect().Size(), CSize(client.cx, client.cy - status));
    EXPECT_TRUE(bar.LoadState("FrameState", "Toolbar"));
    EXPECT_TRUE(bar.IsFloating());
    EXPECT_TRUE(bar.IsShown());
    EXPECT_EQ(bar.GetFloatingPlace(), CPoint(50, 60));
    EXPECT_FALSE(bar.LoadState("Nothing", "Toolbar"));

    const int middle = bar.GetBarSize(false).cy / 2;
    bar.Dock(EBarSide::top);
    Settle();
    CPoint bottom(client.cx / 2, client.cy - 5); // dropped near the lower side of the frame
    // Drag takes points of the bar itself, so the target goes from the frame to the screen and
    // from there to the bar.
    m_frame->ClientToScreen(&bottom);
    bar.ScreenToClient(&bottom);
    Drag(bar, {4, middle}, bottom);
    EXPECT_EQ(bar.GetSide(), EBarSide::bottom);
    bar.Dock(EBarSide::floating, {50, 60});
    // While it floats, the bar sits in a window of its own. Closing that puts the bar back at the
    // side where it was last docked and does not hide it.
    bar.GetParent()->SendMessage(WM_CLOSE);
    EXPECT_EQ(bar.GetSide(), EBarSide::bottom) << "it goes back";
    EXPECT_TRUE(bar.IsShown());
}

TEST_F(FrameTest, SplittersKeepTheirSizesWhileThereIsRoom) {
    CWnd place;
    RegisterWindowClass("SplitterPlace", {.backgroundColour = COLOR_BTNFACE});
    place.Create("SplitterPlace", nullptr, WS_VISIBLE, CRect(0, 0, 300, 206), m_frame, 7);
    place.BringWindowToTop();
    CSplitterWnd splitter;
    ASSERT_TRUE(splitter.CreateStatic(&place, 2, 1));
    // The context carries the document, so the new views show the one that is already open.
    CCreateContext context{nullptr, m_document, nullptr};
    ASSERT_TRUE(splitter.CreateView(0, 0, CTestView::kClass, {130, 20}, &context));
    ASSERT_TRUE(splitter.CreateView(1, 0, CTestView::kClass, {130, 20}, &context));
    EXPECT_FALSE(splitter.CreateView(2, 0, CTestView::kClass, {130, 20}, &context));
    splitter.SetRowInfo(0, 80, 20);
    // The new row height counts only after this call. Of the 206 pixels the first row takes 80 and
    // the divider 6, which leaves 120 for the second.
    splitter.RecalcLayout();
    EXPECT_EQ(splitter.GetPane(0, 0)->GetClientRect(), CRect(0, 0, 300, 80));
    EXPECT_EQ(splitter.GetPane(1, 0)->GetClientRect(), CRect(0, 0, 300, 120));
    // Row 82 lies on the divider, which runs from 80 to 86. Pulling it down by 50 makes the first
    // row 130 high, and its minimum stays 20.
    Drag(splitter, {100, 82}, {100, 132});
    int height = 0, minimum = 0;
    splitter.GetRowInfo(0, height, minimum);
    EXPECT_EQ(height, 130);
    EXPECT_EQ(minimum, 20);
    splitter.SetActivePane(1, 0);
    int row = 0;
    EXPECT_EQ(splitter.GetActivePane(&row), splitter.GetPane(1, 0));
    EXPECT_EQ(row, 1);
    Settle();
    SavePicture(*m_frame, "splitter");
}

TEST_F(FrameTest, StatusControlsHaveParts) {
    CStatusBarCtrl bar;
    ASSERT_TRUE(bar.Create(WS_VISIBLE, {}, m_frame->GetActiveView(), 1));
    const CRect parent = m_frame->GetActiveView()->GetClientRect();
    // The numbers are the right edges of the parts, and -1 lets the last one run to the end of the
    // bar. An empty list is refused and leaves these three parts.
    EXPECT_TRUE(bar.SetParts({60, 130, -1}));
    EXPECT_FALSE(bar.SetParts({}));
    EXPECT_TRUE(bar.SetText("30 dogs", 0));
    EXPECT_TRUE(bar.SetText("Search Results", 2, SBT_NOBORDERS));
    EXPECT_FALSE(bar.SetText("no such part", 3));
    EXPECT_EQ(bar.GetText(2), "Search Results");
    // The bar was created with an empty rectangle and takes the width of its parent by itself.
    EXPECT_EQ(bar.GetClientRect().right, parent.right);
    Settle();
    SavePicture(bar, "status_parts");
    // The simple text is kept apart from the parts and shows only once the simple mode is on.
    bar.SetText("Simple", kSimplePart);
    bar.SetSimple(TRUE);
    Settle();
    SavePicture(bar, "status_simple");
}

TEST(CommandLineTest, PathsBeginLikeSwitches) {
    class CInfo : public CCommandLineInfo {
    public:
        // A leading slash may begin a switch or a path, so only the words known here count as
        // switches after it. "/INSTALL" is found whatever its case, while "/data/Herd.sdg" is a
        // file; a dash needs no such check.
        bool IsSwitch(const CString &text) const override { return text.CompareNoCase("install") == 0; }
        void ParseParam(const CString &text, BOOL isFlag, BOOL isLast) override {
            if (isFlag)
                m_flags.push_back(text);
            // The base class sets the file name and the shell command, so it must be called for
            // flags and names alike.
            CCommandLineInfo::ParseParam(text, isFlag, isLast);
        }
        std::vector<CString> m_flags;
    };
    CInfo info;
    ParseCommandLine({"/INSTALL", "-disablecheck", "/data/Herd.sdg"}, info);
    EXPECT_THAT(info.m_flags, ElementsAre("INSTALL", "disablecheck"));
    EXPECT_EQ(info.m_strFileName, "/data/Herd.sdg");
    EXPECT_EQ(info.m_nShellCommand, CCommandLineInfo::fileOpen);
    CInfo none;
    ParseCommandLine({}, none);
    EXPECT_EQ(none.m_nShellCommand, CCommandLineInfo::fileNew);
}

} // namespace
