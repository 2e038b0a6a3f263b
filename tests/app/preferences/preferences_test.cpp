/*
 * Works the dialogs for preferences and terminology and compares the global variables before and
 * after. RunWithHerd runs the program once and hands its frame and document to the test. Snapshot
 * copies the variables listed in g_preferences for comparison, and the destructor of the test
 * class puts them back to their initial values, since they outlive a test in the same process.
 */
#include "tests/app/started_program.h"

#include "core/program/commands.h"
#include "core/program/preferences.h"
#include "platform/window/dialogs/property_sheet.h"
#include "tests/core/program/message_script.h"

#include <fstream>

namespace {

class Preferences : public CStartedProgramTest {
protected:
    ~Preferences() override {
        for (const CPreference &row : g_preferences)
            std::visit([&]<class T>(T *variable) { *variable = std::get<T>(row.initial); }, row.variable);
        ApplyDatabaseTerms(CTermMap());
    }
    void RunWithHerd(std::function<void(CMainFrame &, CMainDoc &)> use) {
        Run([&](CMainFrame &frame,
                CRecordListView &) { use(frame, *static_cast<CMainDoc *>(frame.GetActiveDocument())); },
            {}, {[] { Press(VK_RETURN); }});
    }
    static CWnd &Top() { return *GetModalOwner(); }
    // Makes the page active before returning it, so each call also changes what the sheet shows.
    static CWnd &Page(int index) {
        auto &sheet = static_cast<CPropertySheet &>(Top());
        sheet.SetActivePage(index);
        Settle();
        return *sheet.GetActivePage();
    }
    static std::vector<CPreference::Value> Snapshot() {
        std::vector<CPreference::Value> values;
        for (const CPreference &row : g_preferences)
            std::visit([&](auto *variable) { values.emplace_back(*variable); }, row.variable);
        return values;
    }
    // Positions of the pages in the sheet, used with SetActivePage and as loop bounds, so their
    // order must follow the sheet.
    enum { kLogo, kDate, kCurrency, kInterface, kMisc, kPdf };
};

TEST_F(Preferences, LookingAtEveryPageChangesNothing) {
    RunWithHerd([&](CMainFrame &, CMainDoc &) {
        const auto before = Snapshot();
        // The second round starts from what OK stored in the first, so a value altered by being
        // shown and taken back would be noticed.
        for (int time = 0; time < 2; ++time)
            Choose(command::Preferences, {[] {
                       for (int page = kLogo; page <= kPdf; ++page)
                           Page(page), SavePicture(Top(), ("preferences_" + std::to_string(page)).c_str());
                       Click(Top(), IDOK);
                   }});
        EXPECT_TRUE(Snapshot() == before);
    });
}

TEST_F(Preferences, WhatLiesBesideTheProgramIsFoundWhenItHasMoved) {
    RunWithHerd([&](CMainFrame &, CMainDoc &) {
        EXPECT_EQ(g_strPdfUtilityPath, "tolvex");
        EXPECT_EQ(g_strDefaultLogoPath, "DemoLogo.mgf");
        // As earlier versions did.
        g_strPdfUtilityPath = "/old/tolvex";
        g_strDefaultLogoPath = "/old/DemoLogo.mgf";
        // Stores the full paths, so that the next start has something to turn back into the bare
        // names.
        SavePreferences();
    });
    RunWithHerd([&](CMainFrame &, CMainDoc &) {
        EXPECT_EQ(g_strPdfUtilityPath, "tolvex");
        EXPECT_EQ(g_strDefaultLogoPath, "DemoLogo.mgf");
    });
}

TEST_F(Preferences, OkTakesEveryPageAndCancelNone) {
    const auto change = [] {
        Click(Page(kLogo), 39968);
        Page(kDate).GetDlgItem(39966)->SendMessage(CB_SETCURSEL, 20);
        Page(kCurrency).SetDlgItemText(39955, " ");
        Page(kInterface).SetDlgItemText(39974, "20");
        Click(Page(kInterface), 39944);
        Page(kPdf).SetDlgItemText(39983, "/fonts");
        // Comes last, though out of page order: this click opens a further dialog, and the next
        // step, changeRareOnes, works in that one.
        Click(Page(kMisc), 40441);
    };
    const auto changeRareOnes = [] {
        Top().SetDlgItemText(39946, "7");
        SavePicture(Top(), "rarely_changed");
        // This OK closes only the inner dialog; the 7 must still be dropped if the sheet itself is
        // cancelled.
        Click(Top(), IDOK);
    };
    RunWithHerd([&](CMainFrame &, CMainDoc &) {
        const auto before = Snapshot();
        const CString format = g_strOutputDateFormat;
        const int wasAmerican = g_bAmericanEnglish;
        Choose(command::Preferences, {change, changeRareOnes, [] { Click(Top(), IDCANCEL); }});
        EXPECT_TRUE(Snapshot() == before);

        {
            CMessageScript messages;
            messages.Expect("new list font size");
            messages.Expect("American English setting");
            Choose(command::Preferences, {change, changeRareOnes, [] { Click(Top(), IDOK); }});
        }
        EXPECT_TRUE(g_bDefaultLogoIsText);
        EXPECT_NE(g_strOutputDateFormat, format);
        EXPECT_EQ(g_strCurrencyGroupSymbol, " ");
        EXPECT_EQ(g_nListFontHeight, 20);
        EXPECT_NE(g_bAmericanEnglish, wasAmerican);
        EXPECT_EQ(g_strPdfFontPath, "/fonts");
        EXPECT_EQ(g_nBackupCount, 7);
    });
    const auto changed = Snapshot();
    // A value spoilt on purpose: without it the comparison would pass even if LoadPreferences did
    // nothing.
    g_nBackupCount = 1;
    LoadPreferences();
    EXPECT_TRUE(Snapshot() == changed) << "stored when the program closed";
}

TEST_F(Preferences, ABackgroundCanBeGivenBackToTheDesktop) {
    RunWithHerd([&](CMainFrame &, CMainDoc &) {
        g_crEntBg = RGB(255, 255, 0);
        Choose(command::Preferences, {[] {
                   CWnd &field = *Page(kInterface).GetDlgItem(40436);
                   EXPECT_EQ(field.GetWindowText(), "Yellow");
                   // The window after the field opens the list of colours; one step up from Yellow
                   // is Default.
                   Click(*field.GetNextWindow(), POINT{4, 4});
                   Press(VK_UP);
                   Press(VK_RETURN);
                   EXPECT_EQ(field.GetWindowText(), "Default");
                   Click(Top(), IDOK);
               }});
        EXPECT_EQ(g_crEntBg, kAutomaticColour);
    });
}

TEST_F(Preferences, ManyGenerationsAreAskedAbout) {
    const auto enter = [](const char *generations) {
        return [=] { Page(kMisc).SetDlgItemText(41551, generations), Click(Top(), IDOK); };
    };
    RunWithHerd([&](CMainFrame &, CMainDoc &) {
        CMessageScript messages;
        messages.Expect("high value for the #generations", IDNO);
        // No to 16 leaves the sheet open with 10 still in force, so the next step can enter 15,
        // which passes without a question.
        Choose(command::Preferences, {enter("16"), [] { EXPECT_EQ(g_nInbreedingGens, 10); }, enter("15")});
        EXPECT_EQ(g_nInbreedingGens, 15);
        messages.Expect("high value for the #generations", IDYES);
        Choose(command::Preferences, {enter("20")});
        // 18 is above 15, yet no question is announced for it: it goes down from the 20 just
        // confirmed.
        Choose(command::Preferences, {enter("18")});
        EXPECT_EQ(g_nInbreedingGens, 18);
    });
}

TEST_F(Preferences, AmountsNeedADecimalSymbolOfTheirOwn) {
    const auto enter = [](const char *decimalSymbol) {
        return [=] { Page(kCurrency).SetDlgItemText(39953, decimalSymbol), Click(Top(), IDOK); };
    };
    RunWithHerd([&](CMainFrame &, CMainDoc &) {
        g_strCurrencyGroupSymbol = ".";
        CMessageScript messages;
        messages.Expect("give a decimal symbol");
        messages.Expect("give a decimal symbol");
        // The first entry equals the group symbol and the second is empty; both are refused with a
        // message, and the sheet stays open for the next step.
        Choose(command::Preferences, {enter("."), enter(""), enter(",")});
        EXPECT_EQ(g_strCurrencyFractionalSymbol, ",");
    });
}

TEST_F(Preferences, AStoredValueBeyondItsRangeMustBeCorrected) {
    RunWithHerd([&](CMainFrame &, CMainDoc &) {
        g_nAutoSaveMinutes = 120;
        CString refusal;
        System().messageBox = [&](const CString &text, const CString &, UINT) { return refusal = text, IDOK; };
        // The first OK is refused with a message that names 60. The typed 60 then replaces the
        // 120, the line end closes the inner dialog, and the last OK closes the sheet.
        Choose(command::Preferences, {[] { Click(Page(kMisc), 40441); }, [] { Click(Top(), IDOK); },
                                      [] { Type("60\n"); }, [] { Click(Top(), IDOK); }});
        EXPECT_GE(refusal.Find("60"), 0);
        EXPECT_EQ(g_nAutoSaveMinutes, 60);
    });
}

TEST_F(Preferences, WordsStayWithTheDatabaseOrWithTheUser) {
    const auto rename = [](const char *name, const char *word, bool keep) {
        const std::vector<CUserTerm> terms = ListUserTerms();
        // The place in the list is also the number of times Down is pressed from the first line,
        // so the name must be one of ListUserTerms.
        const auto row = std::ranges::find(terms, CString(name), &CUserTerm::name) - terms.begin();
        Choose(command::Terminology, {[&] {
                   Top().GetDlgItem(40600)->SetFocus();
                   for (int i = 0; i < row; ++i)
                       Press(VK_DOWN);
                   Top().GetDlgItem(40601)->SetFocus();
                   Type(word);
                   Top().CheckDlgButton(40602, keep);
                   SavePicture(Top(), "terminology");
                   Click(Top(), IDOK);
               }});
    };
    RunWithHerd([&](CMainFrame &frame, CMainDoc &document) {
        const auto hasMenu = [&](const char *text) {
            return static_cast<CIconMenu *>(frame.GetMenu())->FindText(text) >= 0;
        };
        rename("Father", "Sire", true);
        const CString path = m_folder + "/Own.sdg";
        ASSERT_TRUE(document.DoSave(path));
        std::string bytes(18, ' ');
        std::ifstream(path.GetString()).seekg(15).read(bytes.data(), std::ssize(bytes));
        // 17 bytes are compared, the count being given because of the zero byte; the 18th is set
        // against itself and so matches whatever it is. The literal is split because the
        // hexadecimal escape before "Father" would otherwise take in its "Fa".
        EXPECT_EQ(bytes, std::string("\x01\x01\x00\x06"
                                     "Father\x04Sire\x0C\xFD",
                                     17) +
                             bytes.back());
        Choose(ID_FILE_NEW, {[] { Press(VK_RETURN); }});
        EXPECT_EQ(ExpandTerms("~father~"), "father");

        // Cleared so that the check below shows that a word kept for the user leaves the database
        // unmodified.
        document.SetModifiedFlag(FALSE);
        {
            CMessageScript messages;
            messages.Expect("Please restart");
            rename("Animal", "Hound", false);
        }
        EXPECT_FALSE(document.IsModified());
        EXPECT_TRUE(hasMenu("Hound"));
        AfxGetApp()->GetDocTemplate()->OpenDocumentFile(path);
        // The words of the opened database replace those of the user altogether: "Hound" gives way
        // to the usual "Dog", and comes back with the next new database.
        EXPECT_EQ(ExpandTerms("~father~ ~animal~"), "sire dog");
        EXPECT_TRUE(hasMenu("Dog"));
        Choose(ID_FILE_NEW, {[] { Press(VK_RETURN); }});
        EXPECT_EQ(ExpandTerms("~father~ ~animal~"), "father hound");
    });
}

} // namespace
