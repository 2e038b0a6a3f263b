/*
 * Checks that an export is not written over a database, whichever name leads to it. The first run
 * saves the herd, makes links to it and a copy, and tries them as targets in export windows and
 * file dialogs. A start from the command line then tries the same with a PDF. The last run opens
 * the database again and compares its records with the description taken at the start.
 */
#include "tests/app/form_view_fixture.h"
#include "tests/core/program/message_script.h"
#include "tests/driver/file_dialog.h"
#include "tests/support/verify_database.h"

#include <gmock/gmock.h>

namespace {

TEST_F(CFormViewTest, NoExportTakesThePlaceOfTheDatabase) {
    // The names end as the exports' own files would, so the ending alone cannot give a database
    // away.
    const CString hardLink = m_folder + "/Hard link.png", link = m_folder + "/Link.xml", pdf = m_folder + "/Link.pdf",
                  backup = m_folder + "/Backup.txt";
    std::string herd;
    Use([&] {
        Save();
        herd = DescribeRecords(Document());
        std::filesystem::create_hard_link(m_path.GetString(), hardLink.GetString());
        std::filesystem::create_symlink(m_path.GetString(), link.GetString());
        std::filesystem::create_symlink(m_path.GetString(), pdf.GetString());
        std::filesystem::copy(m_path.GetString(), backup.GetString());
        const struct {
            UINT command;
            int pathEdit;
            CString path;
        } exports[] = {
            {command::ExportText, 39446, m_path},
            {command::ExportText, 39446, backup},
            {command::ExportXml, 41779, link},
            {command::SaveFormAs, 39242, hardLink},
        };
        for (const auto &row : exports) {
            SCOPED_TRACE(row.path.GetString());
            CMessageScript messages;
            messages.Expect("is a database");
            // The refusal leaves the export window open with its path, so a second step has to
            // cancel it.
            Choose(row.command, {[&] { GetModalOwner()->SetDlgItemText(row.pathEdit, row.path), Press(VK_RETURN); },
                                 [] { Click(*GetModalOwner(), IDCANCEL); }});
        }

        CMessageScript messages;
        messages.Expect("The 'Export Form' feature", IDYES);
        messages.Expect("is the database that is open");
        messages.Expect("any dogs and people in it would be gone", IDNO);
        Choose(command::ExportDisplayedForm,
               {[&] { AnswerFileDialog(m_path); }, [&] { AnswerFileDialog(backup); }, CancelFileDialog});
    });
    g_commandLine = {};
    const char *arguments[] = {"stirpex", "/pt", m_path, "PDF file", "PDF", pdf};
    testing::internal::CaptureStderr();
    EXPECT_EQ(CKeldoApp().Start(std::size(arguments), const_cast<char **>(arguments)), 1);
    EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("is a database"));

    Use([&] {
        EXPECT_EQ(DescribeRecords(Document()), herd);
        ExpectSoundDatabase(Document());
    });
}

} // namespace
