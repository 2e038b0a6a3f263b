/*
 * Tests what the program offers a user who needs guidance: manual pages, tutorials, web and mail
 * links, tips, the welcome and the splash. The Help fixture replaces the system calls that open
 * files and links, so that a test reads the last target from m_opened and no browser starts. Some
 * tests run the whole program, others use the help classes alone on made-up files, and one walks
 * through the real manual to check its links. A last test covers command line switches.
 */
#include "tests/app/started_program.h"

#include "app/help/help_files.h"
#include "app/splash/logo_message_wnd.h"
#include "core/files/paths.h"
#include "core/program/commands.h"
#include "core/program/machine.h"
#include "platform/data/base/scopes.h"
#include "platform/data/resources/resources.h"
#include "platform/window/dialogs/property_sheet.h"
#include "platform/window/drawing/dc.h"
#include "tests/core/program/message_script.h"
#include "ui/framework/windows/shell_links.h"

#include <gmock/gmock.h>

#include <fstream>
#include <map>
#include <regex>

namespace {

namespace fs = std::filesystem;
using testing::EndsWith;

class Help : public CStartedProgramTest {
protected:
    Help() {
        // One function serves both hooks. The comma expression notes the target and then reports
        // success with TRUE.
        System().openWithProgram =
            System().openLink = [this](const CString &target) { return m_opened = target.GetString(), TRUE; };
    }

    void RunWithHerd(std::function<void()> use) {
        Run([&](CMainFrame &, CRecordListView &) { use(); }, {}, {[] { Press(VK_RETURN); }});
    }
    void MakeFiles(std::initializer_list<const char *> names) const {
        for (const char *name : names) {
            const fs::path path = fs::path(m_folder.GetString()) / name;
            fs::create_directories(path.parent_path());
            // The unnamed stream creates an empty file and closes it at once; the name is all that
            // the tests need.
            std::ofstream{path};
        }
    }
    static CWnd &Top() { return *GetModalOwner(); }

    // Where in the manual the opened page leads.
    std::string GetPlace() const {
        const std::string page = ReadText(m_opened);
        const std::size_t start = page.find("url=");
        // The opened file may be a page that only forwards. With url=main-window.html" in its
        // text, the four characters of "url=" are skipped and the rest up to the quote is
        // returned. A target without "url=" is returned as it is.
        return start == page.npos ? m_opened : page.substr(start + 4, page.find('"', start) - start - 4);
    }
    static std::string ReadText(const fs::path &path) {
        // A file that cannot be opened gives an empty text, so GetPlace also works when the target
        // is a web address.
        std::ifstream file(path);
        return {std::istreambuf_iterator<char>(file), {}};
    }

    std::string m_opened;
};

TEST_F(Help, EachWindowAsksForItsOwnTopic) {
    RunWithHerd([&] {
        Press(VK_F1);
        EXPECT_EQ(GetPlace(), "main-window.html");
        Choose(command::TestBackup, {[] { Press(VK_F1), Press(VK_ESCAPE); }});
        EXPECT_EQ(GetPlace(), "databases.html#test-backup");
        Choose(command::Preferences, {[] {
                   // Pages count from 0, so this is the second one; Help must follow the active
                   // page, not the sheet.
                   static_cast<CPropertySheet &>(Top()).SetActivePage(1);
                   Click(Top(), ID_HELP), Click(Top(), IDCANCEL);
               }});
        EXPECT_EQ(GetPlace(), "preferences.html#date-currency");
        for (const auto &[id, end] : {std::pair<UINT, const char *>{command::Faq, "faq.html"},
                                      {ID_HELP_FINDER, "English.html"},
                                      {command::FirstTutorial, "/1-Getting-Started.html"}}) {
            Choose(id);
            EXPECT_THAT(GetPlace(), EndsWith(end));
        }
        // The topic 452 is found with and without 0x20000 added, and a number that no topic has
        // leads to the front page of the manual.
        for (const auto &[id, end] : {std::pair<UINT, const char *>{0x20000 + 452, "animals.html#the-calendar"},
                                      {452, "animals.html#the-calendar"},
                                      {0x2FFFF, "English.html"}}) {
            AfxGetApp()->WinHelp(id);
            EXPECT_THAT(GetPlace(), EndsWith(end));
        }
    });
}

TEST_F(Help, OnlyAddressesThatExistAreOffered) {
    const auto countItems = [](const char *webSite, const char *email) {
        SetTerm("AppWebSite", webSite, false);
        SetTerm("AppEmail", email, false);
        CIconMenu help;
        help.CreatePopupMenu();
        // The zeros become separators, which makes six items. Without a web site one item goes.
        // With neither address both links go, and one separator with them, so that three are left.
        for (const UINT id : std::initializer_list<UINT>{command::TipOfTheDay, 0, command::VisitMakersWebSite,
                                                         command::MailToMaker, 0, command::About})
            help.AppendItem(0, id, id ? "Item" : nullptr);
        RemoveMissingAddresses(help);
        return help.GetMenuItemCount();
    };
    const std::string tips = "= 1 A\nSee ~AppWebSite~.\n= 2 B\nWrite to ~AppEmail~.\n= 3 C\nRead.\n";
    EXPECT_EQ(countItems("https://a.example/", "b@a.example"), 6);
    CTips::Pack(tips);
    EXPECT_EQ(CTips().GetCount(), 3);
    EXPECT_EQ(countItems("", "b@a.example"), 5);
    EXPECT_EQ(countItems("", ""), 3);
    // The tips are packed again now that both terms are empty. Tips A and B mention a missing
    // address and are dropped, which leaves C.
    CTips::Pack(tips);
    EXPECT_EQ(CTips().GetCount(), 1);
    // The terms are shared, so the invented addresses must not remain for later tests.
    SetProductTerms();
}

TEST_F(Help, WhatIsMissingIsSaid) {
    const CValueScope american(g_bAmericanEnglish, TRUE);
    CMessageScript messages;
    CHelpFiles files;
    // The folder is still empty, so both the manual and the tutorial have to be reported as
    // missing.
    files.Locate(m_folder);
    messages.Expect("- stirpex-Help-BritishEnglish.html.");
    files.ShowTopic(103);
    messages.Expect("Cannot locate tutorial help files");
    files.ShowTutorial(0);

    // Only the British manual is there while American English is set: the one that exists is shown
    // instead of a message.
    MakeFiles({"stirpex-Help-BritishEnglish.html"});
    files.Locate(m_folder);
    files.ShowTopic(103);
    EXPECT_THAT(m_opened, EndsWith("/stirpex-Help-BritishEnglish.html"));

    OpenMailLink("a@b.example", "Rex & S\xF6hne");
    // The byte F6 is an o with two dots in the Windows character set. It is turned into UTF-8
    // first, C3 B6, and then escaped; the space becomes %20 and the ampersand %26.
    EXPECT_EQ(m_opened, "mailto:a@b.example?subject=Rex%20%26%20S%C3%B6hne");
    System().openLink = [](const CString &) { return FALSE; };
    messages.Expect("No web browser was found on this computer to show http://b.example");
    EXPECT_FALSE(OpenWebLink("b.example"));
}

TEST_F(Help, TutorialsAreListedByTheirNumbers) {
    // Three of the six names count as tutorials. The one without a title, the one with a leading
    // zero and the one with three digits are left out.
    MakeFiles({"Tutorial/BritishEnglish/1-", "Tutorial/BritishEnglish/10-More.html",
               "Tutorial/BritishEnglish/1-Getting-Started.html", "Tutorial/BritishEnglish/3-Forms.html",
               "Tutorial/BritishEnglish/02-Old.html", "Tutorial/BritishEnglish/100-End.html"});
    CHelpFiles files;
    files.Locate(m_folder);
    CIconMenu help;
    help.CreatePopupMenu();
    help.AppendItem(0, command::Faq, "Questions");
    files.AddTutorialItems(help);
    const CIconMenu *tutorials = help.GetSubMenu(help.FindText("Tutorial"));
    ASSERT_TRUE(tutorials);
    EXPECT_EQ(tutorials->GetMenuItemCount(), 3);
    int position = 0;
    // The order follows the numbers 1, 3, 10; sorted as text, 10 would come before 3. Command ids
    // follow the position and not the number, so "More" has FirstTutorial + 2.
    for (const char *title : {"Getting Started", "Forms", "More"}) {
        EXPECT_EQ(tutorials->FindText(title), position);
        EXPECT_EQ(tutorials->GetMenuItemID(position), UINT(command::FirstTutorial + position));
        ++position;
    }
}

TEST_F(Help, EveryTopicHasItsPageAndEveryLinkItsTarget) {
    RunWithHerd([&] {
        // To these fixed ids come those of the dialogs and of the tips, so a new dialog or tip
        // without a help topic fails here.
        std::vector<UINT> ids{103, 572, 666, 0x2AFC9, 0x2B006, 0x2B00D, 0x2B016, 0x2B03F, 0x2B044};
        for (UINT id : ListDialogSources())
            ids.push_back(id);
        for (int i = 0; i < CTips::Get().GetCount(); ++i)
            if (CTip tip; CTips::Get().Read(i, tip))
                ids.push_back(tip.helpId);
        for (BOOL isAmerican : {FALSE, TRUE}) {
            // The language is put back at the end of each round, so later tests do not inherit it.
            const CValueScope language(g_bAmericanEnglish, isAmerican);
            CHelpFiles files;
            files.Locate(GetProgramFolder());
            for (UINT id : ids)
                EXPECT_TRUE(fs::exists(files.GetTopicPath(id).GetString())) << "no topic in help/ lists " << id;
        }
    });
    const fs::path folder = GetProgramFolder().GetString();
    std::vector<fs::path> pages{folder / "Readme.html"};
    for (const std::string language : {"BritishEnglish", "AmericanEnglish"}) {
        pages.push_back(folder / ("stirpex-Help-" + language + ".html"));
        pages.push_back(folder / "Tutorial" / language / "1-Getting-Started.html");
        for (const auto &entry : fs::directory_iterator(folder / ("stirpex-Help-" + language)))
            if (entry.path().extension() == ".html")
                pages.push_back(entry);
    }
    // The first group is the file and the second the anchor: href="a.html#b" gives "a.html" and
    // "b". The file part may not contain a colon, so addresses such as https: or mailto: do not
    // match and are not looked for on disk.
    const std::regex link("(?:href=|src=|url=)\"?([^\":#]*)(?:#([^\"]*))?\"");
    std::map<fs::path, std::string> texts;
    // Paths are normalised so that a link through ".." finds the same entry as the page itself.
    for (const fs::path &page : pages)
        texts[page.lexically_normal()] = ReadText(page);
    for (const auto &[page, text] : texts) {
        // Tildes enclose terms, so one that is left over means a term was not replaced by its
        // word.
        EXPECT_EQ(text.find('~'), text.npos) << page;
        for (std::sregex_iterator match(text.begin(), text.end(), link), end; match != end; ++match) {
            const std::string file = match->str(1), anchor = match->str(2);
            // A link with only an anchor points into its own page.
            const fs::path target = file.empty() ? page : (page.parent_path() / file).lexically_normal();
            EXPECT_TRUE(fs::exists(target)) << page << " links to " << target;
            if (!anchor.empty()) {
                // A target that was not collected gets an empty text here and fails the check.
                // Adding an entry during the loop is allowed, since std::map keeps its iterators
                // valid.
                EXPECT_THAT(texts[target], testing::HasSubstr("id=\"" + anchor + '"')) << page;
            }
        }
    }
}

TEST_F(Help, ANewcomerIsWelcomedOnceAndThenSeesTheSplash) {
    enum { kCounter = 40208, kDontAskAgain = 39921 };
    SetWelcome(true);
    m_showsSplash = TRUE;
    const CString path = m_folder + "/Herd.sdg";
    Run(
        [&](CMainFrame &frame, CRecordListView &view) {
            const int first = view.GetCurrentRecordNo();
            // After three windows in a row the list must have the focus again, or the key would
            // not move the selection.
            Press(VK_DOWN);
            EXPECT_NE(view.GetCurrentRecordNo(), first);
            frame.GetActiveDocument()->DoSave(path);
        },
        {},
        {[] {
             // The splash is switched on, but it must not appear along with the welcome.
             EXPECT_FALSE(IsSplashVisible());
             Press(VK_RETURN);
         },
         [] { Click(Top(), kDontAskAgain), Click(Top(), IDNO); },
         [] {
             EXPECT_EQ(Top().GetDlgItemText(kCounter), "2/32");
             Press(VK_RETURN);
         }});
    Run([](CMainFrame &, CRecordListView &) {}, path, {[] {
            // The tip number is kept between runs, so the counter goes from 2 to 3.
            EXPECT_EQ(Top().GetDlgItemText(kCounter), "3/32");
            // Control 40216 is the box for tips at startup. Clearing it leaves the third run
            // without any window to answer, so that the splash can show.
            Click(Top(), 40216), Click(Top(), IDOK);
        }});
    Run(
        [](CMainFrame &, CRecordListView &) {
            EXPECT_TRUE(IsSplashVisible());
            Press(VK_RETURN); // would open the dog's window
            EXPECT_FALSE(IsSplashVisible());
            // Once closed, the splash does not come back in the same run unless it is enabled
            // again.
            ShowSplash();
            EXPECT_FALSE(IsSplashVisible());
        },
        path);
}

TEST_F(Help, TheSplashGoesByItselfAndAboutWhenTold) {
    RunWithHerd([] {
        for (int key : {VK_ESCAPE, VK_RETURN})
            Choose(command::About, {[=] { SavePicture(*CWnd::GetFocus()->GetParent(), "about"), Press(key); }});
        EXPECT_TRUE(AfxGetMainWnd()->IsWindowEnabled());
        CTestClock clock;
        EnableSplash(TRUE);
        ShowSplash();
        // The test clock saves real waiting. The splash is still there at 4900 and gone at 5100,
        // so its time ends in between.
        clock.Advance(4900);
        EXPECT_TRUE(IsSplashVisible());
        clock.Advance(200);
        EXPECT_FALSE(IsSplashVisible());
    });
}

TEST_F(Help, TipsGoRoundAndEachFitsItsBox) {
    // kNext and kPrevious count on from kMore as 40213 and 40214; the last one has its own number
    // because 40215 is passed over.
    enum { kCounter = 40208, kTitle = 40210, kMore = 40212, kNext, kPrevious, kShowAtStartup = 40216 };
    RunWithHerd([&] {
        // This is far beyond the 32 tips, and the dialog has to begin again with the first.
        g_nLastTip = 99;
        CTipOfTheDayDlg dialog;
        {
            const CSteps steps{[&] {
                EXPECT_EQ(dialog.GetDlgItem(kCounter)->GetWindowText(), "1/32");
                SavePicture(dialog, "tip");
                // Previous is clicked after each tip, so 32 clicks go round once, backwards, and
                // end at the first tip. That is why the last tip is 0 afterwards and More leads to
                // the page of the first one.
                for (int i = 0; i < 32; ++i, Click(dialog, kPrevious)) {
                    const CString text = dialog.GetTip().title + dialog.GetTip().body;
                    EXPECT_TRUE(dialog.IsTipWhole() && text.Find('~') < 0) << text.GetString();
                    CWnd &title = *dialog.GetDlgItem(kTitle);
                    CDC dc;
                    dc.SelectObject(title.GetFont());
                    // The title is measured in the control's own font, as another font would give
                    // another width.
                    EXPECT_LE(dc.GetTextExtent(dialog.GetTip().title).cx, title.GetClientRect().Width());
                }
                Click(dialog, kMore);
                Click(dialog, kShowAtStartup), Press(VK_ESCAPE);
            }};
            dialog.DoModal();
        }
        EXPECT_EQ(g_nLastTip, 0);
        EXPECT_FALSE(g_bShowTipsAtStartup);
        EXPECT_EQ(GetPlace(), "main-window.html");

        CTips::Pack("= 0 A\none\ntwo\n\nthree\n");
        CTips flowing;
        // A single line break becomes a space so that the text can flow, while an empty line stays
        // as a paragraph break.
        EXPECT_EQ(CTipOfTheDayDlg(flowing).GetTip().body, "one two\n\nthree");
        // The data is too short to hold a tip, and the dialog shows an apology instead of failing.
        SetDataResource(CTips::kPieceResource, "short");
        CTips damaged;
        EXPECT_EQ(CTipOfTheDayDlg(damaged).GetTip().body, "Sorry, tip data is not available");
    });
}

TEST(CommandLine, SwitchesOfOtherDesktopsAreNoFiles) {
    // Parsing can change this global, so it starts from a known 7 and is put back at the end.
    const CValueScope system(OsClass, 7);
    const struct {
        std::vector<CString> arguments;
        CCommandLineInfo::EShellCommand command;
        BOOL splash;
        // Only the last row changes the value: -winver=9 leaves 7 in place and /winver=2 is taken
        // over. The value is not reset between rows, so a row added after that one would start
        // from 2.
        int osClass;
    } rows[] = {{{}, CCommandLineInfo::fileNew, TRUE, 7},
                {{"/dde", "-winver=9"}, CCommandLineInfo::fileNew, TRUE, 7},
                {{"/EMBEDDING", "a.sdg"}, CCommandLineInfo::fileOpen, FALSE, 7},
                {{"/Unregserver", "a.sdg", "/winver=2"}, CCommandLineInfo::appUnregister, TRUE, 2}};
    for (const auto &row : rows) {
        CAppCommandLineInfo info;
        ParseCommandLine(row.arguments, info);
        EXPECT_EQ(std::tuple(info.m_nShellCommand, info.m_bShowSplash, OsClass),
                  std::tuple(row.command, row.splash, row.osClass));
    }
}

} // namespace
