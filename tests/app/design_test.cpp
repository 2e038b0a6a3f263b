/*
 * Drives the design of forms through the real windows: boxes, paper, watermark, border and the
 * organiser of forms. A test enters through UseForm, which shows a form, scripts the message boxes
 * and marks the document as unmodified, so that IsModified later tells whether the steps changed
 * anything. Dialogs are modal, so their steps are queued before the command is sent, one step for
 * each time that the program waits for input. Tests of what is stored save the database and call
 * UseForm a second time to look at the form after a restart.
 */
#include "tests/app/form_view_fixture.h"

#include "core/program/commands.h"
#include "core/program/preferences.h"
#include "forms/frames/standard_frame_styles.h"
#include "pedigree/built_in/built_in_forms.h"
#include "pedigree/chart/ancestors_box.h"
#include "platform/data/base/checked_cast.h"
#include "platform/data/base/scopes.h"
#include "tests/core/program/message_script.h"
#include "tests/forms/sample_forms.h"
#include "tests/formview/kept_printouts.h"
#include "ui/framework/dialogs/my_property_sheet.h"

#include <gmock/gmock.h>

#include <numeric>

namespace {

// The built-in form that UseForm shows when a test names no other.
constexpr char kTextWatermark[] = "Pedigree - 5 G With Text Watermark";

// These numbers must match the controls in the dialog templates. A name without a number is one
// more than the name before it, so kWidthPercentage is 39081, and a name put in between would
// shift those behind it.
enum { kWidthAmount = 39078, kWidthMode = 39080, kWidthPercentage, kRenameBox = 39094 };
enum { kConfigs = 39222, kOrganiseConfigs, kAdjustMargins, kTopMargin = 40009, kSample = 40443 };
enum {
    kDpi = 39185,
    kFade = 39212,
    kColour,
    kPrintColours = 39221,
    kTransparent = 39229,
    kFromFieldCode = 39232,
    kFile = 39234
};
// Counted on from 40229, kPreviewMenu is 40233; kRename needs its own number because 40234 is left
// out.
enum { kDuplicate = 40229, kDelete, kProperties, kForms, kPreviewMenu, kRename = 40235 };

class Design : public CFormViewTest {
protected:
    // Letter is the only paper on offer, 11 by 8.5 inches when turned to landscape. The page sizes
    // expected below rest on it: with margins of half an inch, 10 by 7.5 inches remain, which is
    // 6000 by 4500 at 600 units to the inch.
    Design() { m_server.m_papers = {{kPaperLetter}}; }

    // With that form on the screen, and a database that counts as saved.
    void UseForm(const std::function<void()> &steps, const char *name = kTextWatermark) {
        Use([&] {
            CMessageScript messages;
            // The script lives on the stack of this call, so the pointer may be used only from
            // within the steps.
            m_messages = &messages;
            // The old handler is copied into the new one before it is replaced. Messages with a
            // prompt key are answered with OK and do not reach the script, so a test need not
            // expect them.
            g_messageHost.show = [answer = g_messageHost.show](const CAppMessage &message) {
                return message.promptKey.IsEmpty() ? answer(message) : int(IDOK); // what a form says of itself
            };
            m_pane->ShowForm(name);
            Settle();
            // Cleared after the form is shown and settled, so that only what the steps do can set
            // it again.
            Document().SetModifiedFlag(FALSE);
            steps();
        });
    }
    void Choose(UINT command, std::initializer_list<CSteps::Step> steps) {
        // A named object, because the steps have to stay in place until the command returns, which
        // is after its dialogs have closed.
        const CSteps running(steps);
        Send(command);
    }
    void EditBox(const char *name, std::initializer_list<CSteps::Step> steps) {
        // The command works on the selected box and is disabled outside design mode, so design
        // mode has to be on before this is called.
        Window().SelectBox(name);
        Choose(command::BoxProperties, steps);
    }
    void LeaveDesignMode(int answer) {
        // Expected first, since the question comes up while the command is still running. When the
        // design has not changed, nothing is asked, and tests send the command directly.
        m_messages->Expect("Do you want to keep the changes", answer);
        Send(command::DesignMode);
    }

    CFormList &Forms() const { return Document().m_animals.m_forms; }
    // Waits for pending messages before it hands out the form, so that a check does not see the
    // layout from before the last step. The result refers to the form in the window; tests that
    // want to alter it take a copy.
    const CForm &Shown() const { return Settle(), Window().GetForm(); }
    // Looked up anew in each step, because an earlier step may have opened or closed a dialog.
    static CWnd &Top() { return *GetModalOwner(); }
    static CPropertySheet &Sheet() { return checked_cast<CPropertySheet &>(Top()); }
    // Pages count from 0. The page is made active and left to settle before it is returned, so
    // that its controls can be used at once.
    static CWnd &Show(int page) { return Sheet().SetActivePage(page), Settle(), *Sheet().GetActivePage(); }
    static void Accept() { Click(Top(), IDOK); }
    static void LookAndAccept() {
        // Each page is made active once before the OK, so that a page which alters its values
        // merely by being shown is found out.
        for (int page = 0; page < Sheet().GetPageCount(); ++page)
            Show(page);
        Accept();
    }
    static void Pick(const CWnd &dialog, int id, const char *text) {
        const CListComboAdapter items(*dialog.GetDlgItem(id));
        // A text that is not in the list gives a negative result, and the assertion then leaves
        // this method only, not the test.
        ASSERT_GE(items.SetCurSel(items.FindText(text)), 0) << text;
        // Selecting from code sends no notification, so the dialog is told by hand, as if the user
        // had chosen. The code for a list box, LBN_SELCHANGE, has the same value, 1.
        dialog.SendMessage(WM_COMMAND, MAKELONG(id, CBN_SELCHANGE), LPARAM(dialog.GetDlgItem(id)->m_hWnd));
        Settle();
    }

    CMessageScript *m_messages = nullptr;
};

TEST_F(Design, AMereOkChangesNoBuiltInForm) {
    UseForm([&] {
        const auto &catalogue = BuiltInFormCatalogue();
        // Measurements are converted to the unit for display and back again on OK. Both units are
        // tried, since a rounding error in either would change the form; 1 stands for millimetres.
        for (const int unit : {0, 1})
            for (const int row : {1, 2, 3, 4, 5, 6, 7, 8, 11, 29}) {
                const CValueScope inUnit(g_nMeasurementUnits, unit);
                // The rows count from 1, the catalogue from 0.
                const CString name = catalogue[row - 1].displayName;
                m_pane->ShowForm(name);
                Choose(command::FormProperties, {LookAndAccept});
                Send(command::DesignMode);
                for (int box = 0; box < m_view->GetDesignCopy().GetBoxCount(); ++box)
                    EditBox(m_view->GetDesignCopy().GetBox(box).GetName(), {LookAndAccept});
                // No question is expected here: a design that went through OK in each of its boxes
                // must still count as unchanged.
                Send(command::DesignMode);
                // An empty stored text means that the form is still the built-in one. Any change
                // would have stored a full text under its name.
                EXPECT_STREQ(Forms().GetFormText(name), "") << row;
            }
        EXPECT_FALSE(Document().IsModified());
    });
}

// --- Boxes

TEST_F(Design, AChangedBoxIsThereAfterARestart) {
    UseForm([&] {
        EXPECT_FALSE(IsEnabled(*m_frame, command::BoxProperties));
        Send(command::DesignMode);
        // Three steps for two dialogs: the click in the first opens the one for the name, the
        // second step answers that, and the third closes the properties.
        EditBox("Logo", {
                            [] {
                                Pick(Show(0), kWidthMode, "Fixed amount");
                                Show(0).SetDlgItemText(kWidthAmount, "2");
                                Click(Show(0), kRenameBox);
                            },
                            [] { Type("Crest\n"); },
                            Accept,
                        });
        // The selection has to follow the box to its new name.
        EXPECT_STREQ(Window().GetSelectedBoxName(), "Crest");
        LeaveDesignMode(IDYES);
        Save();
    });
    // The fixed amount of 2 inches makes 1200 units at 600 to the inch.
    UseForm([&] { EXPECT_EQ(Shown().FindBox("Crest")->GetPlacedRect(), CRect(0, 0, 1200, 1125)); });
}

TEST_F(Design, EachKindOfBoxIsChangedByKeyboardAndPrintedAfterARestart) {
    constexpr int kResetWidths = 41567;
    // Declared outside both runs, like the pixels below, so that they outlast the restart between
    // them.
    CKeptPrintouts printer;
    std::vector<DWORD> designed;
    UseForm([&] {
        CForm form;
        MakeCertificate(form);
        AddBox(form, {'r', "Ancestors", "p0:aa0 in", "U5:ap1%", "ap100%", "ap60%"});
        form.m_pageDecoration.m_printerPaperName = "Default-Landscape";
        Forms().SetItem("Mine", form.GetText(), -1);
        m_pane->ShowForm("Mine");
        Send(command::DesignMode);

        // Return opens the properties of the selected box and Tab then selects the next one. The
        // calls below must therefore stand in the order of the boxes, and one call too few would
        // give the remaining steps to the wrong boxes.
        const auto editAndGoOn = [](std::initializer_list<CSteps::Step> steps) {
            const CSteps running(steps);
            Press(VK_RETURN), Press(VK_TAB);
        };
        editAndGoOn({[] { Press({VK_MENU, 'C'}), Press(VK_RETURN); }});
        editAndGoOn({[] { Press(VK_SPACE); }, [] { Press(VK_SPACE), Press(VK_RETURN); }, [] { Type("\t\t\n"); }});
        editAndGoOn({[] { Type("Portrait\n"); }});
        // The first newline goes into the text of several lines. The tab leaves that control, so
        // the last newline presses OK instead of adding a line.
        editAndGoOn({[] { Type("Gentle\nand quiet\t\n"); }});
        editAndGoOn({[] { Press(VK_END), Type(", Esq.\t\n"); }});
        // The typed 3 is the count that the second run finds in the chart of ancestors. Page 2 is
        // the third page of the sheet.
        editAndGoOn({[] { Type("3"), Click(Show(2), kResetWidths), Accept(); }});
        LeaveDesignMode(IDYES);
        // Taken after design mode has ended, so that the picture shows the form as it also looks
        // after a restart.
        designed = GetPixels(Window());
        Save();
    });
    UseForm(
        [&] {
            // The pictures have to agree in every pixel, so the window gets the focus and settles
            // first.
            Window().SetFocus(), Settle();
            EXPECT_TRUE(GetPixels(Window()) == designed);
            EXPECT_EQ(checked_cast<CAncestorsBox &>(*Shown().FindBox("Ancestors")).m_chart.m_count, 3);
            Choose(command::Print, {Accept});
            using testing::HasSubstr;
            EXPECT_THAT(printer.ReadText(),
                        testing::AllOf(HasSubstr("Sample custom logo"), testing::Not(HasSubstr("Sex:")),
                                       HasSubstr("Portrait"), HasSubstr("Gentle\nand quiet"), HasSubstr(", Esq.")));
        },
        "Mine");
}

TEST_F(Design, ABoxThatOverlapsCanBeTakenBack) {
    UseForm([&] {
        const CValueScope millimetres(g_nMeasurementUnits, 1);
        Send(command::DesignMode);
        // With 40 percent the logo reaches into the details. The answer No refuses the overlap,
        // and the box must get its old size back.
        m_messages->Expect("- 2 boxes overlap with each other (Logo, Details)", IDNO);
        {
            const CSteps steps{[] { Show(0).SetDlgItemText(kWidthPercentage, "40"), Accept(); }};
            DoubleClick(Window(), Window().GetBoxScreenCentre(*Shown().FindBox("Logo")));
        }
        // 1980 is 33 percent of the page width of 6000; the refused 40 percent would have been
        // 2400.
        EXPECT_EQ(GetLogoWidth(), 1980);
        // Sent without an expected question, because a change that was taken back leaves nothing
        // to keep.
        Send(command::DesignMode);
        EXPECT_FALSE(Document().IsModified());
    });
}

// --- Paper, watermark and border

TEST_F(Design, InDesignModeTheWatermarkGoesWithTheDesign) {
    UseForm([&] {
        // No has to come first. The second turn then finds the watermark still there, which proves
        // that the first turn was undone; after a Yes it would be gone for good.
        for (const int answer : {IDNO, IDYES}) {
            Send(command::DesignMode);
            EXPECT_FALSE(IsEnabled(*m_frame, command::PrinterPaperProperties));
            EXPECT_STRNE(Shown().m_watermarkPath, "");
            Choose(command::FormWatermark, {[] { Top().SetDlgItemText(kFile, ""), Accept(); }});
            EXPECT_STREQ(Shown().m_watermarkPath, "");
            EditBox("Logo", {[] { Show(0).SetDlgItemText(kWidthPercentage, "30"), Accept(); }});
            LeaveDesignMode(answer);
            // Only a design that is kept may mark the document as modified.
            EXPECT_EQ(Document().IsModified(), answer == IDYES);
        }
        EXPECT_STREQ(Shown().m_watermarkPath, "");
        // 30 percent of 6000.
        EXPECT_EQ(GetLogoWidth(), 1800);
    });
}

TEST_F(Design, TheWatermarkEditorGreysWhatThePictureCannotDo) {
    // One letter for each control, in the order colour, fade, transparency and resolution: y if it
    // can be used, a dash if it is grey. So "-y-y" means that only fade and resolution are open.
    const auto getAbilities = [] {
        std::string enabled;
        for (const int id : {kColour, kFade, kTransparent, kDpi})
            enabled += Top().GetDlgItem(id)->IsWindowEnabled() ? 'y' : '-';
        return enabled;
    };
    UseForm([&] {
        Choose(command::FormWatermark, {[&] {
                   SavePicture(Top(), "watermark");
                   EXPECT_EQ(getAbilities(), "yy--");
                   const std::vector<DWORD> faded = GetPixels(Top());
                   Top().SetDlgItemText(kFade, "10"), Settle();
                   // Counts the pixels that differ, by adding up a 1 for each unequal pair. The
                   // second picture must have at least as many pixels as the first, which holds
                   // because the dialog keeps its size.
                   EXPECT_GT(std::inner_product(faded.begin(), faded.end(), GetPixels(Top()).begin(), 0, std::plus(),
                                                std::not_equal_to()),
                             1000);

                   Top().SetDlgItemText(kFile, SOURCE_DIR "/resources/samples/Windermoor Bramble.jpg");
                   EXPECT_EQ(getAbilities(), "-y-y");
                   Top().SetDlgItemText(kFile, "Nowhere.jpg");
                   EXPECT_EQ(getAbilities(), "----");
                   m_messages->Expect("Nowhere.jpg");
                   Accept();
                   // The refused OK leaves the dialog open and puts the focus on the file name, so
                   // the same step can go on.
                   EXPECT_EQ(CWnd::GetFocus(), Top().GetDlgItem(kFile));
                   Click(Top(), kFromFieldCode);
                   EXPECT_EQ(getAbilities(), "yyyy");
                   Accept();
               }});
        EXPECT_FALSE(Shown().m_pageDecoration.m_watermarkFromFile);
        EXPECT_TRUE(Document().IsModified());
    });
}

TEST_F(Design, AWatermarkThatWouldFillTheMemoryIsQuestioned) {
    // Only 16 MB of memory, so that the page asked for below cannot fit, whatever machine runs the
    // test.
    System().physicalMemory = [] { return 16 << 20; };
    UseForm([&] {
        Choose(command::FormWatermark, {[&] {
                   // Has to come before the resolution, which is grey for the watermark that the
                   // form starts with.
                   Click(Top(), kFromFieldCode);
                   Top().SetDlgItemText(kDpi, "1200");
                   Pick(Top(), kPrintColours, "Full Colour");
                   // An A4 page at 1200 dots per inch has about 9921 by 14031 dots. At 3 bytes
                   // each that is 417.6 million bytes, or 398.3 when divided by 1024 twice.
                   m_messages->Expect("This would require 398.3Mb memory for a single A4 page.", IDNO);
                   Accept();
                   EXPECT_STREQ(m_messages->GetLast().caption, "Printer PDF Memory Overhead");
                   // The No has kept the dialog open, so it still has to be closed.
                   Click(Top(), IDCANCEL);
               }});
        EXPECT_FALSE(Document().IsModified());
    });
}

TEST_F(Design, APageGetsABorder) {
    UseForm([&] {
        Choose(command::FormPageBorder, {[] {
                   Pick(Top(), 39513, GetStandardFrameStyleName(11));
                   SavePicture(Top(), "page_border");
                   Accept();
               }});
        // 300 units are half an inch on each side.
        EXPECT_EQ(Shown().m_layout.pageMargins, CRect(300, 300, 300, 300));
    });
}

TEST_F(Design, AdjustedMarginsStayAfterCancel) {
    UseForm([&] {
        m_messages->Expect("You have not calibrated", IDNO);
        // The margins are a dialog on top of the paper dialog. Its OK stores the configuration at
        // once, so the Cancel of the dialog below no longer takes the change back.
        Choose(command::FormPrinterPaper, {
                                              [] { SavePicture(Top(), "printer_paper"), Click(Top(), kAdjustMargins); },
                                              [] {
                                                  EXPECT_STREQ(Top().GetWindowText(),
                                                               "'Default-Landscape' Print Margins");
                                                  Top().SetDlgItemText(kTopMargin, "1"), Accept();
                                              },
                                              [] { Click(Top(), IDCANCEL); },
                                          });
        // The top margin now reads 1 in, while the other three still have 0.5 in.
        EXPECT_STREQ(*Document().GetPrinterPaperConfigs().m_texts.Find("Default-Landscape"),
                     "a18,1,4:0,4,3:6,1,0,1,4:4,2:1,b1 in0.5 in0.5 in0.5 intf0 in0 in0 in0 intf");
        EXPECT_TRUE(Document().IsModified());
        // 8.5 inches less 1 at the top and 0.5 at the bottom leave 7, which makes 4200 units.
        EXPECT_EQ(Shown().m_layout.pageSize, CSize(6000, 4200));
    });
}

TEST_F(Design, TheFormFollowsItsConfiguration) {
    enum { kUpdate = 39120 };
    UseForm([&] {
        m_messages->Expect("You have not calibrated", IDNO);
        Choose(command::PrinterPaperProperties, {[] { Top().SetDlgItemText(kTopMargin, "1"), Accept(); }});
        EXPECT_EQ(Shown().m_layout.pageSize.cy, 4200);
        // The notice comes again each time the margins are opened, so it has to be expected again.
        m_messages->Expect("You have not calibrated", IDNO);
        Choose(command::PrinterPaperConfigs,
               {
                   [] { SavePicture(Top(), "printer_paper_configs"), Click(Top(), kUpdate); },
                   [] { Top().SetDlgItemText(kTopMargin, "2"), Accept(); },
                   Accept,
               });
        // With 2 inches at the top 6 inches remain, or 3600 units.
        EXPECT_EQ(Shown().m_layout.pageSize.cy, 3600);
    });
}

TEST_F(Design, AFormWhoseConfigurationIsGoneGetsAnother) {
    UseForm([&] {
        CForm form = Shown();
        // No configuration has this name, so the form has to manage without its own.
        form.m_pageDecoration.m_printerPaperName = "Gone";
        Forms().SetItem("Lost", form.GetText(), -1);
        m_pane->ShowForm("Lost");
        // The size is that of landscape with the usual margins. The form can be shown and printed
        // this way; only the wish to edit the missing configuration brings a message.
        EXPECT_EQ(Shown().m_layout.pageSize, CSize(6000, 4500));
        const CSteps printing{[] { Accept(); }};
        Send(command::Print);
        EXPECT_EQ(m_server.m_jobs.size(), 1u);
        m_messages->Expect("Unknown printer/paper configuration 'Gone'");
        Send(command::PrinterPaperProperties);

        Choose(command::FormProperties, {
                                            [] { Click(Show(0), kOrganiseConfigs); },
                                            [] { Press(VK_END), Accept(); },
                                            [] {
                                                const auto &sample =
                                                    checked_cast<CDocFormWnd &>(*Show(0).GetDlgItem(kSample));
                                                // The sample in the sheet must already show the
                                                // chosen configuration before OK is pressed. Its
                                                // page is the earlier one turned upright.
                                                EXPECT_EQ(sample.GetForm().m_layout.pageSize, CSize(4500, 6000));
                                                SavePicture(Top(), "form_properties");
                                                Accept();
                                            },
                                        });
        EXPECT_EQ(Shown().m_layout.pageSize, CSize(4500, 6000));
    });
}

TEST_F(Design, FormsFollowTheNewNameOfTheirConfiguration) {
    enum { kRenameConfig = 39123 };
    const auto rename = [] { Click(Top(), kRenameConfig); };
    const auto getConfig = [&] { return Shown().m_pageDecoration.m_printerPaperName; };
    UseForm([&] {
        Document().GetPrinterPaperConfigs().SetItem("Own", CPrinterPaperConfig().GetText(), -1);
        CForm form = Shown();
        form.m_pageDecoration.m_printerPaperName = "Own";
        Forms().SetItem("Mine", form.GetText(), -1);
        m_pane->ShowForm("Mine");
        // End selects the added configuration, which is the last in the list. The later renames
        // need no such step, because the list then opens on the configuration of the form.
        Choose(command::PrinterPaperConfigs, {[] { Press(VK_END); }, rename, [] { Type("Show\n"); }, Accept});
        EXPECT_STREQ(getConfig(), "Show");

        // Also behind windows that work on copies of the forms.
        Choose(command::OrganiseForms, {
                                           [] { Click(Top(), kProperties); },
                                           [] { Click(Show(0), kOrganiseConfigs); },
                                           rename,
                                           [] { Type("Club\n"); },
                                           Accept,
                                           [] { Click(Top(), IDCANCEL); },
                                           Accept,
                                       });
        EXPECT_STREQ(getConfig(), "Club");
        Send(command::DesignMode);
        // The same during design, where the window shows a copy of the form that has to learn the
        // new name too.
        Choose(command::FormPrinterPaper, {
                                              [] { Click(Top(), kOrganiseConfigs); },
                                              rename,
                                              [] { Type("Fair\n"); },
                                              Accept,
                                              [] { Click(Top(), IDCANCEL); },
                                          });
        EXPECT_STREQ(getConfig(), "Fair");
        Send(command::DesignMode); // asks nothing: the design is as it was
        EXPECT_STREQ(getConfig(), "Fair");
    });
}

// --- Organise Forms

TEST_F(Design, CopiedAndRenamedFormsKeepTheirTexts) {
    UseForm([&] {
        // The full text is there even for a built-in form, whose stored text is empty.
        const CString text = Forms().GetFullText(kTextWatermark);
        m_messages->Expect("There is already a form with the name 'Copy of ");
        // The copy takes the name that is proposed. Renaming the original to that same name is
        // refused with the message, and the prompt comes back for another, which is why two steps
        // type a name.
        Choose(command::OrganiseForms, {
                                           [] { SavePicture(Top(), "organise_forms"), Click(Top(), kDuplicate); },
                                           Accept,
                                           [] { Pick(Top(), kForms, kTextWatermark), Click(Top(), kRename); },
                                           [] { Type(CString("Copy of ") + kTextWatermark + "\n"); },
                                           [] { Type("Mine\n"); },
                                           Accept,
                                       });
        // Under a new name the form can no longer be found among the built-in ones, so its full
        // text must have been stored with it.
        EXPECT_EQ(Forms().GetFormText("Mine"), text);
        EXPECT_EQ(Forms().GetFormText(CString("Copy of ") + kTextWatermark), text);
        EXPECT_FALSE(Forms().HasItem(kTextWatermark));
        int builtIn = 0;
        for (const auto &[name, stored] : Forms().m_texts)
            builtIn += stored.IsEmpty();
        EXPECT_EQ(builtIn, 102);
        EXPECT_STREQ(m_view->GetDisplayedFormName(), "Mine");
        EXPECT_TRUE(Document().IsModified());
    });
}

TEST_F(Design, OkDisplaysTheSelectedFormAndCancelChangesNothing) {
    UseForm([&] {
        const CValueScope millimetres(g_nMeasurementUnits, 1);
        // The deletion is made in the dialog only and is dropped by Cancel.
        Choose(command::OrganiseForms, {[] { Click(Top(), kDelete), Click(Top(), IDCANCEL); }});
        Choose(command::OrganiseForms, {
                                           [] { Click(Top(), kPreviewMenu); },
                                           [] { Press(VK_ESCAPE); },
                                           [] { Pick(Top(), kForms, kDefaultPedigreeForm), Click(Top(), kProperties); },
                                           LookAndAccept,
                                           Accept,
                                       });
        EXPECT_STREQ(m_view->GetDisplayedFormName(), kDefaultPedigreeForm);
        // Displaying another form is no change to the database, even after an OK in its
        // properties.
        EXPECT_FALSE(Document().IsModified());
    });
}

TEST_F(Design, ADamagedFormCanOnlyBeDeletedAndTheLastOneCannot) {
    UseForm([&] {
        Forms().RemoveAll();
        // The text breaks off after its first numbers, so no form can be read from it.
        Forms().SetItem("Broken", "a5,1", 41);
        Forms().SetItem("Empty", CForm().GetText(), 41);
        m_pane->ShowForm("Broken");
        // No steps are given, because no dialog may open for a damaged form.
        Choose(command::FormProperties, {});
        // The click opens nothing, so the OK in the same step still reaches the organiser.
        Choose(command::OrganiseForms, {[] { Click(Top(), kProperties), Accept(); }});
        EXPECT_FALSE(Document().IsModified());
        Choose(command::OrganiseForms, {
                                           [] { Click(Top(), kDelete); },
                                           [] {
                                               // One form is left after the deletion, and the last
                                               // one has to stay.
                                               EXPECT_FALSE(Top().GetDlgItem(kDelete)->IsWindowEnabled());
                                               Accept();
                                           },
                                       });
        EXPECT_EQ(Forms().GetNames(), CStringArray{"Empty"});
    });
}

TEST_F(Design, ThePlainOrganiserKeepsTheTextOfARenamedBuiltInForm) {
    // The same numbers as in the organiser of configurations.
    enum { kUpdate = 39120, kRenameItem = 39123 };
    UseForm([&] {
        const CString text = Forms().GetFullText(kTextWatermark);
        const CSteps steps{
            [] {
                EXPECT_STREQ(Top().GetWindowText(), "Organise Forms");
                Click(Top(), kRenameItem);
            },
            [] { Type("Show & Tell\n"); },
            [] { Click(Top(), kUpdate); },
            LookAndAccept,
            Accept,
        };
        // Called directly and not through a command, so the steps have to be in place before this
        // line.
        EXPECT_TRUE(Forms().Organise(&Document().m_animals, nullptr, kTextWatermark));
        // Neither the rename nor an unaltered OK in the properties may change the text.
        EXPECT_EQ(Forms().GetFormText("Show & Tell"), text);
    });
}

} // namespace
