/*
 * Drives the program's import and export commands from start to finish: a test starts the program
 * through Run, sends a command to the main frame, and lets prepared key presses and expected
 * messages answer what opens. One test only opens the windows and cancels them. The other needs
 * two runs, the first saving the sample herd to a second file and the next importing that file
 * into a database without records.
 */
#include "tests/app/started_program.h"

#include "core/program/commands.h"
#include "core/terms/terms.h"
#include "platform/data/base/scopes.h"
#include "platform/window/dialogs/dialog.h"
#include "tests/core/program/message_script.h"
#include "tests/support/verify_database.h"

namespace {

using ExchangeCommandsTest = CStartedProgramTest;

constexpr int kImportPath = 39785, kAutomaticMode = 40440;

void WithSampleData() { Press(VK_RETURN); }

CMainDoc &GetDocument(CRecordListView &view) { return dynamic_cast<CMainDoc &>(view.GetRegister().GetDocument()); }

TEST_F(ExchangeCommandsTest, EachCommandOpensItsWindow) {
    const std::pair<UINT, const char *> commands[] = {
        {command::ImportDatabase, "Import Stirpex Database"},
        {command::ImportAnimalsText, "Import Records From Text File"},
        {command::ImportContactsText, "Import Records From Text File"},
        {command::ImportXml, "Import XML"},
        {command::ImportGedcom, "Import GEDCOM"},
        {command::ImportAnimAllHumans, "Import Anim-All File - Humans"},
        {command::ImportAnimAllAnimals, "Import Anim-All File - Dogs"},
        {command::ImportCompuped, "Import Compuped 4"},
        {command::ImportKcbsDatabase, "Import KCBS 4 Database"},
        {command::ImportKcbsMerge, "Import KCBS 4 Merge"},
        {command::ExportText, "Export Dogs"},
        {command::ExportXml, "Export XML"},
        {command::ExportLayouts, "Organise Export Layouts"},
        {command::ImportLayouts, "Organise Import Layouts"},
        {command::FieldNames, "Field Names"},
    };
    const auto openAll = [&](CMainFrame &frame, CRecordListView &) {
        CMessageScript messages;
        // Each window is opened, cancelled and opened again, so that a first opening which spoils
        // the second is noticed.
        for (const auto &[id, caption] : commands)
            for (int time = 0; time < 2; ++time) {
                if (id == command::ImportAnimAllAnimals)
                    messages.Expect("you should import the 'human' records first", IDYES);
                // Only a caption that begins with "Import" brings the question about the data:
                // "Import XML" does, while "Organise Import Layouts" does not, though it holds the
                // word.
                if (std::string_view(caption).starts_with("Import"))
                    messages.Expect("Please make sure that you may use the data");
                // The steps must be waiting before the command is sent, because SendMessage does
                // not return until the modal window has closed.
                const CSteps steps{[caption] {
                    EXPECT_STREQ(GetModalOwner()->GetWindowText(), caption);
                    Press(VK_ESCAPE);
                }};
                frame.SendMessage(WM_COMMAND, id);
            }
    };
    Run(openAll, {}, {WithSampleData});
}

TEST_F(ExchangeCommandsTest, AnotherDatabaseBringsItsRecordsAndNothingElse) {
    const CString other = m_folder + "/other.db";
    int dogs = 0;
    const auto saveWithOwnWords = [&](CMainFrame &, CRecordListView &view) {
        CTermMap words;
        words["Father"] = "Papa";
        ApplyDatabaseTerms(words);
        GetDocument(view).m_hasOwnTerms = TRUE;
        {
            const CValueScope agreeing(g_messageHost.show, [](auto &&...) { return IDOK; });
            ASSERT_TRUE(GetDocument(view).OnSaveDocument(other));
        }
        dogs = view.GetRegister().GetRecordCount();
        // The words are shared by the program, not held by the document. Left at "Papa", they
        // could make the comparison in the second run hold for the wrong reason.
        RestoreUserTerms();
    };
    Run(saveWithOwnWords, {}, {WithSampleData});

    const auto import = [&](CMainFrame &frame, CRecordListView &view) {
        // One expectation covers both commands: it fails if either is enabled while there are no
        // records.
        EXPECT_FALSE(IsEnabled(frame, command::ExportXml) || IsEnabled(frame, command::ExportText));
        const CString father = ExpandTerms("~Father~"), title = frame.GetWindowText();
        const int recentFiles = AfxGetApp()->GetRecentFiles().GetCount();
        CMessageScript messages;
        messages.Expect("Please make sure");
        messages.Expect("import records processed");
        const CSteps steps{[&] {
            GetModalOwner()->SetDlgItemText(kImportPath, other);
            Click(*GetModalOwner(), kAutomaticMode);
            Press(VK_RETURN);
        }};
        frame.SendMessage(WM_COMMAND, command::ImportDatabase);

        EXPECT_EQ(view.GetCurrentIndex()->m_entries.GetSize(), dogs);
        EXPECT_TRUE(IsEnabled(frame, command::ExportXml));
        // The other file holds "Papa" for this term, so an import that took over its words would
        // show here.
        EXPECT_EQ(ExpandTerms("~Father~"), father);
        EXPECT_EQ(frame.GetWindowText(), title);
        EXPECT_EQ(AfxGetApp()->GetRecentFiles().GetCount(), recentFiles);
        EXPECT_FALSE(GetDocument(view).m_hasOwnTerms);
        EXPECT_GE(GetDocument(view).GetRecentLists().m_options[CRecentLists::ImportDatabase].Find(other), 0);
        ExpectSoundDatabase(GetDocument(view));
    };
    // Escape starts without the sample herd, so the record count after the import can be compared
    // directly with dogs.
    Run(import, {}, {[] { Press(VK_ESCAPE); }});
}

} // namespace
