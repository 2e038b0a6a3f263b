/*
 * Tests the form shown beneath the list as a user meets it: following the selected dog, choosing
 * forms and zoom, reaching ancestors, printing, designing, and passing forms between databases.
 * Steps run inside Use with the program's real windows, and answers to menus, dialogs and messages
 * are prepared before the action that opens them. Several tests save in one Use and look at the
 * result in a second one, or in a start from the command line that shows no window.
 */
#include "app/config_data/config_data.h"
#include "core/program/commands.h"
#include "platform/window/frames/win_app.h"
#include "tests/app/form_view_fixture.h"
#include "tests/core/program/message_script.h"
#include "tests/driver/file_dialog.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {

constexpr int kInfoLine = 39249, kTitle = 39378, kDisplayButton = 39379, kList = 40043;
constexpr const char *kPortraitForm = "Pedigree - 4 G Portrait With Notes";

TEST_F(CFormViewTest, TheFormFollowsTheList) {
    Use([&] {
        EXPECT_EQ(m_pane->GetDlgItemText(kTitle), Document().m_animals.Schema().GetDefaultForm());
        EXPECT_EQ(m_view->GetDlgItemText(kInfoLine), "Printer: Laser on CUPS, A4, landscape");
        EXPECT_EQ(CWnd::GetFocus(), m_list->GetDlgItem(kList));
        // The pixels are kept because the titles could agree while the drawing still showed the
        // former dog.
        const std::vector<DWORD> first = GetPixels(Window());
        Press(VK_DOWN);
        EXPECT_EQ(GetShownDog(), GetListedDog());
        EXPECT_FALSE(GetPixels(Window()) == first);

        const CSteps emptyDatabase{[] { Press(VK_DOWN), Press(VK_RETURN); }};
        // A modified document would make the New command ask about saving first, and the prepared
        // keys would then answer the wrong window.
        Document().SetModifiedFlag(FALSE);
        Send(ID_FILE_NEW);
        EXPECT_THAT(m_pane->GetDlgItemText(kTitle).GetString(), testing::EndsWith(" (no record to display)"));
        EXPECT_FALSE(IsEnabled(*m_frame, command::Print));
    });
}

TEST_F(CFormViewTest, FormAndZoomAreThereAgainAfterARestart) {
    CString chosen;
    Use([&] {
        // These keys work the menu that the button opens; the click returns only once the menu is
        // closed.
        const CSteps choose{[] { Press(VK_DOWN), Press(VK_RIGHT), Press(VK_RETURN); }};
        const CString before = m_view->GetDisplayedFormName();
        Click(*m_pane, kDisplayButton);
        chosen = m_view->GetDisplayedFormName();
        EXPECT_NE(chosen, before);
        ChooseZoom(kZoomActualSize);
        // Actual size means 96 pixels to the inch; the tolerance leaves room for rounding to whole
        // pixels.
        EXPECT_NEAR(Window().GetGeometry()->GetPixelsPerInchX(), 96, 0.2);
        Save();
    });
    Use([&] {
        EXPECT_EQ(m_pane->GetDlgItemText(kTitle), chosen);
        EXPECT_EQ(Window().GetZoomIndex(), kZoomActualSize);
        // The chosen form is taken away while it is on display, and the view has to fall back to
        // the default form.
        Document().m_animals.m_forms.RemoveItem(chosen);
        Document().UpdateAllViewsAndHistory();
        EXPECT_EQ(m_view->GetDisplayedFormName(), Document().m_animals.Schema().GetDefaultForm());
    });
}

TEST_F(CFormViewTest, TheFormMenuListsTheFormsOnce) {
    Use([&] {
        auto &bar = static_cast<CIconMenu &>(*m_frame->GetMenu());
        const CIconMenu &menu = *bar.GetSubMenu(bar.FindText("Form"));
        std::vector<int> counts;
        // The empty names add nothing and just open the menu again: a menu that appended its forms
        // at each opening would give a higher second count. The third name adds one form, so the
        // position of the New Form command grows by exactly one.
        for (const char *added : {"", "", "Show & Tell"}) {
            if (*added)
                Document().m_animals.m_forms.SetItem(added, "text", -1);
            // The position is read while the menu is open; one Escape closes the submenu and the
            // other the menu bar.
            const CSteps look{
                [&] { counts.push_back(menu.FindCommand(command::NewForm)), Press(VK_ESCAPE), Press(VK_ESCAPE); }};
            Press({VK_MENU, 'O'});
        }
        EXPECT_GT(counts[0], 4);
        EXPECT_THAT(counts, testing::ElementsAre(counts[0], counts[0], counts[0] + 1));
    });
}

TEST_F(CFormViewTest, AFormExplainsItselfUntilItIsSwitchedOff) {
    Use([&] {
        g_formViewHost.queueMessage = m_queueMessage;
        CMessageScript shown;
        shown.Expect("a box at the bottom for this dog's notes");
        m_pane->ShowForm(kPortraitForm);
        // The explanation goes through the message queue, so it has to be let through before it
        // can be checked.
        Settle();
        EXPECT_EQ(shown.GetLast().promptKey, "Animal_PedWithNotes");
        Press(VK_DOWN); // not again for another dog
    });
}

TEST_F(CFormViewTest, AnAncestorIsReachedByDoubleClickAndByMenu) {
    Use([&] {
        CRegister *dogs = &Document().m_animals;
        const auto find = [&](const char *name) {
            int recordNo = 0;
            // Unused numbers are passed over, since they hold no record to read. A name that is
            // not found gives 99.
            while (recordNo < 99 && !(dogs->IsUsed(recordNo) && dogs->GetRecord(recordNo).GetText(field::Name) == name))
                ++recordNo;
            return recordNo;
        };
        const int bramble = find("Windermoor Bramble"), rufus = find("Windermoor Rufus");
        const int skylark = find("Windermoor Skylark");
        for (const auto &[route, dog] : {std::pair("FatherMotherFather", rufus), {"MotherFatherMother", skylark}}) {
            // ResolveRoute moves the number it is given, so each route starts from a fresh copy.
            // "FatherMotherFather" goes from Bramble to the father, on to his mother, and ends at
            // her father, Rufus.
            int recordNo = bramble;
            EXPECT_TRUE(ResolveRoute(route, dogs, recordNo));
            EXPECT_EQ(recordNo, dog) << route;
        }
        int recordNo = bramble;
        // This route ends in a field and not in an ancestor, so it leads to no record.
        EXPECT_FALSE(ResolveRoute("FatherName", dogs, recordNo));

        m_list->GoToRecord(nullptr, bramble);
        ChooseZoom(kZoomWholePage);
        DoubleClick(Window(), FindRoute("FatherMotherFather"));
        EXPECT_EQ(m_list->GetCurrentRecordNo(), rufus);
        EXPECT_EQ(GetShownDog(), GetListedDog());

        // The double click has moved the list to Rufus. Going back makes Bramble the start again,
        // so that the next route leads to Skylark.
        Send(command::GoBack);
        const CSteps goTo{[] { Press(VK_DOWN), Press(VK_RIGHT), Press(VK_RETURN); }};
        RightClick(Window(), FindRoute("MotherFatherMother"));
        EXPECT_EQ(m_list->GetCurrentRecordNo(), skylark);
    });
}

TEST_F(CFormViewTest, APrintedFormComesIntoTheHistory) {
    Use([&] {
        {
            // With no history to offer, the command prints the form on display, and Return
            // confirms that dialog. This is the first of the three jobs.
            const CSteps dialog{[] { Press(VK_RETURN); }};
            Send(command::PrintHistoryMenu); // there is none yet
        }
        m_pane->ShowForm(kPortraitForm);
        {
            const CSteps dialog{[] { Press(VK_RETURN); }};
            Press({VK_CONTROL, 'P'});
        }
        // The newest print stands first in the history. Two steps down reach the one before it, so
        // the third job has the title of the first and not of the portrait form.
        const CSteps older{[] { Press(VK_DOWN), Press(VK_DOWN), Press(VK_RETURN); }};
        Send(command::PrintHistoryMenu);
        ASSERT_EQ(m_server.m_jobs.size(), 3u);
        EXPECT_THAT(m_server.m_jobs[1].title.GetString(), HasSubstr(kPortraitForm));
        EXPECT_EQ(m_server.m_jobs[2].title, m_server.m_jobs[0].title);
        // A modal dialog disables the frame, which must be usable again after the last print.
        EXPECT_TRUE(m_frame->IsWindowEnabled());
    });
}

TEST_F(CFormViewTest, DesignModeKeepsTheProgramWhereItIs) {
    Use([&] {
        CMessageScript messages;
        Send(command::DesignMode);
        ChooseZoom(kZoomWholePage);
        SavePicture(*m_frame, "design_mode");
        // Design mode begins with the first box selected, and Tab goes on to the next in the
        // form's order.
        EXPECT_EQ(Window().GetSelectedBoxName(), Window().GetForm().GetBox(0).GetName());
        Press(VK_TAB);
        EXPECT_EQ(Window().GetSelectedBoxName(), Window().GetForm().GetBox(1).GetName());
        for (UINT id :
             std::initializer_list<UINT>{ID_FILE_OPEN, command::ExportDisplayedForm, command::ResetForms,
                                         command::ImportGedcom, command::BreedersAndOwners, command::SearchDescendants})
            EXPECT_FALSE(IsEnabled(*m_frame, id)) << id;

        const CString dog = GetShownDog();
        // Each expected message is added just before the action that should bring it: moving in
        // the list, the Forms button, and closing the program. All three are refused, and design
        // mode goes on.
        messages.Expect("before you can change the selected record");
        m_list->FocusList();
        Press(VK_DOWN);
        EXPECT_EQ(GetShownDog(), dog);
        messages.Expect("Forms button not available");
        Click(*m_pane, kDisplayButton);
        messages.Expect("before you can do this");
        m_frame->SendMessage(WM_CLOSE);

        Send(command::DesignMode); // nothing has changed, nothing is asked
        EXPECT_TRUE(IsEnabled(*m_frame, ID_FILE_OPEN));
        EXPECT_EQ(Window().GetSelectedBoxName(), "");
    });
}

TEST_F(CFormViewTest, ADesignIsCheckedAndThenKeptOrDropped) {
    Use([&] {
        CMessageScript messages;
        const CString name = "Pedigree - 5 G With Text Watermark";
        m_pane->ShowForm(name);
        // From here on the flag tells whether a design was kept.
        Document().SetModifiedFlag(FALSE);
        const int before = GetLogoWidth();
        // No comes first, so that the second round again starts with the original width; after a
        // Yes the logo would already be wider.
        for (int answer : {IDNO, IDYES}) {
            Send(command::DesignMode);
            // At 40 percent the logo runs into the details. Answering No rejects the change, and
            // the width stays as it was.
            messages.Expect("- 2 boxes overlap with each other (Logo, Details)", IDNO);
            EXPECT_FALSE(WidenLogo(40));
            EXPECT_EQ(GetLogoWidth(), before);
            EXPECT_TRUE(WidenLogo(25));
            // A quarter of a width of 6416 is 1604, which is what 25 percent has to give.
            EXPECT_EQ(GetLogoWidth(), 6416 / 4);

            // Cancel neither keeps nor drops the design but stays in design mode, so the command
            // must be sent again for the real answer.
            messages.Expect("keep the changes", IDCANCEL);
            Send(command::DesignMode);
            EXPECT_TRUE(DesignModeOn);
            messages.Expect("keep the changes", answer);
            Send(command::DesignMode);
            EXPECT_EQ(GetLogoWidth(), answer == IDYES ? 6416 / 4 : before);
            EXPECT_EQ(bool(Document().IsModified()), answer == IDYES);
            // The list has no text under this name until a changed design is kept, so an empty
            // text after No shows that nothing was stored.
            EXPECT_EQ(Document().m_animals.m_forms.GetFormText(name).IsEmpty(), answer == IDNO);
        }
    });
}

TEST_F(CFormViewTest, AnExportedFormJoinsTheFormsOfAnotherDatabase) {
    Use([&] {
        CMessageScript messages;
        CFormList &forms = Document().m_animals.m_forms;
        const int count = forms.m_texts.GetCount();
        forms.SetItem("Mine", forms.GetFullText(kPortraitForm), 42);
        m_pane->ShowForm("Mine");
        const CString file = m_folder + "/Mine.sdg";
        {
            messages.Expect("The 'Export Form' feature", IDYES);
            const CSteps save{[&] { AnswerFileDialog(file); }};
            Send(command::ExportDisplayedForm);
        }
        // Both the form and the modified flag are cleared away, so that what is found afterwards
        // can only come from the import. The count was taken before "Mine" was added, hence count
        // + 1.
        forms.RemoveItem("Mine");
        Document().SetModifiedFlag(FALSE);
        const CSteps open{[&] { AnswerFileDialog(file); }};
        Send(command::ImportAllConfiguration);
        EXPECT_EQ(forms.m_texts.GetCount(), count + 1);
        EXPECT_EQ(forms.GetFormText("Mine"), forms.GetFullText(kPortraitForm));
        EXPECT_EQ(*forms.m_ids.Find("Mine"), 42);
        EXPECT_TRUE(Document().IsModified());
        // The exported file is a database too, yet neither writing nor reading it here may put it
        // among the recent files.
        EXPECT_EQ(AfxGetApp()->GetRecentFiles().GetCount(), 0);
    });
}

TEST_F(CFormViewTest, ADatabasePrintsFromTheCommandLine) {
    CString dog;
    Use([&] {
        Press(VK_DOWN);
        dog = Document().m_animals.GetRecord(m_list->GetCurrentRecordNo()).GetText(field::Name);
        dog.MakeUpper(); // as the heading has it
        Save();
    });
    const auto start = [](std::vector<const char *> arguments) {
        // The command line is global, so what an earlier start left there is cleared before the
        // next one.
        g_commandLine = {};
        return CKeldoApp().Start(int(arguments.size()), const_cast<char **>(arguments.data()));
    };
    // One checksum over all files in the folder shows both a changed database and an added file.
    const auto readFolder = [this] { return ReadCommandOutput("cat " + std::string(m_folder) + "/* | cksum"); };
    const std::string before = readFolder();
    EXPECT_EQ(start({"stirpex", "-p", m_path}), 0);
    EXPECT_EQ(m_server.m_jobs.size(), 1u);
    EXPECT_EQ(readFolder(), before);

    const CString file = m_folder + "/rex.pdf";
    EXPECT_EQ(start({"stirpex", "/pt", m_path, "PDF file", "PDF", file}), 0);
    EXPECT_THAT(ReadPdfText(file.GetString()), HasSubstr(dog.GetString()));
    // 842 by 595 points is A4 in landscape, the paper that the form view names for the printer.
    EXPECT_THAT(ReadCommandOutput("pdfinfo " + std::string(file)), HasSubstr("842 x 595 pts"));

    // Without a display nobody would answer a message.
    testing::internal::CaptureStderr();
    EXPECT_EQ(start({"stirpex", "-p", "nowhere.sdg"}), 1);
    EXPECT_THAT(testing::internal::GetCapturedStderr(), HasSubstr("nowhere.sdg"));
    EXPECT_EQ(start({"stirpex", "-pt", m_path, "PDF file on disk", "PDF", file}), 0);
    // An unknown printer is named in the error. The PDF printer is known, but without a fourth
    // argument it has no file to write to.
    for (const auto &[printer, problem] :
         {std::pair("Sold", "Sold"), {"PDF file on disk", "the PDF file has no name"}}) {
        testing::internal::CaptureStderr();
        EXPECT_EQ(start({"stirpex", "-pt", m_path, printer}), 1);
        EXPECT_THAT(testing::internal::GetCapturedStderr(), HasSubstr(problem));
    }
    Use([&] {
        // Two kinds of damage go into one file: a form text that cannot be read, and a record
        // number marked as free although its record is there.
        Document().m_animals.m_forms.SetItem(m_view->GetDisplayedFormName(), "damaged", -1);
        CRegisterAllocationMap &numbers = Document().m_animals.m_records.m_numbers;
        numbers.Free(0); // as damage may leave it
        Save();
        // Only the saved file is to stay damaged, so the open document gets its number back before
        // the program closes.
        numbers.SetUsed(0);
    });
    testing::internal::CaptureStderr();
    EXPECT_EQ(start({"stirpex", "-pt", m_path, "PDF file", "PDF", file}), 1);
    EXPECT_THAT(testing::internal::GetCapturedStderr(),
                testing::AllOf(HasSubstr("Database Repair Log"), HasSubstr("Invalid form data")));
}

} // namespace
