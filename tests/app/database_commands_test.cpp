/*
 * Sends the running program commands that open mail links, web sites and the properties of the
 * database, and checks what the user and the document get from them. A command that opens a dialog
 * or menu does not return until that closes, so the keys and clicks for it are queued beforehand.
 * The opening of links is replaced by a function that only notes the address, which lets a test
 * compare what was opened with the recent entries kept by the document.
 */
#include "core/program/commands.h"
#include "core/texts/texts.h"
#include "db/transaction.h"
#include "platform/data/base/scopes.h"
#include "platform/window/dialogs/dialog.h"
#include "records/contact_record.h"
#include "tests/app/started_program.h"
#include "tests/core/program/message_script.h"
#include "ui/controls/lists/list_wnd.h"
#include "ui/framework/windows/shell_links.h"

#include <gmock/gmock.h>

namespace {

class DatabaseCommands : public CStartedProgramTest {
protected:
    static CMainDoc &GetDocument(const CRecordListView &view) {
        // A cast to a reference throws if the register belongs to another kind of document, so no
        // null can reach a test.
        return dynamic_cast<CMainDoc &>(view.GetRegister().GetDocument());
    }
    static void AddContact(CMainDoc &document, const char *title, const char *forenames, const char *surname,
                           const char *email) {
        // The record is filled before it is stored, and the commit comes last so that it covers
        // both.
        CTransaction transaction(document);
        CRecord &record = *document.m_contacts.CreateRecord();
        record.SetText(field::ContactTitle, title);
        record.SetText(field::Forenames, forenames);
        record.SetText(field::Surname, surname);
        record.SetText(field::Email, email);
        document.m_contacts.StoreNewRecord(record);
        transaction.Commit();
    }
};

TEST_F(DatabaseCommands, MailRemembersTheContactAndProposesHimNextTime) {
    // Static, so that the function below can write to it without a capture.
    static CString opened;
    System().openLink = [](const CString &address) { return opened = address, TRUE; };
    Run(
        [](CMainFrame &frame, CRecordListView &view) {
            CMainDoc &document = GetDocument(view);
            AddContact(document, "", "Ann", "Zed", "");
            // Zmith sorts behind Abbot and Zed, so End in the picker lands on him.
            AddContact(document, "Mr", "John", "Zmith", "js@example.org");
            AddContact(document, "Mr & Mrs", "", "Abbot", "ab@example.org");
            // A reference, so the later checks see the list as each command leaves it.
            const CStringArray &recent = document.GetRecentLists().m_emailAddresses.m_entries;
            const CSteps steps{
                [] {
                    SavePicture(*GetModalOwner(), "contact_picker");
                    Press(VK_END);
                    Press(VK_RETURN);
                },
                [] { Click(*GetModalOwner(), IDOK); },
                [] {
                    Press(VK_HOME);
                    Press(VK_RETURN);
                },
                [] { // the menu
                    Press(VK_DOWN);
                    Press(VK_DOWN);
                    Press(VK_RETURN);
                },
            };
            frame.SendMessage(WM_COMMAND, command::RecentEmailsMenu); // nobody is recent yet
            frame.SendMessage(WM_COMMAND, command::RecentEmails);
            // The first number counts the parts, and their lengths follow: 1, 2, 4, 5 and 14 for
            // a, Mr, John, Zmith and the address. The parts then stand together without
            // separators.
            EXPECT_EQ(JoinStringArray(recent, "\n"), "a5,1,2,4,5,14,aMrJohnZmithjs@example.org");
            frame.SendMessage(WM_COMMAND, command::RecentEmails);
            EXPECT_EQ(recent.GetSize(), 2);
            // Two Downs reach the second line of the menu, and choosing it must bring Zmith to
            // index 0.
            frame.SendMessage(WM_COMMAND, command::RecentEmailsMenu);
            EXPECT_GE(recent[0].Find("Zmith"), 0);
            EXPECT_EQ(opened, "mailto:js@example.org");
        },
        {}, {[] { Press(VK_DOWN), Press(VK_RETURN); }});
}

TEST_F(DatabaseCommands, AWebSiteIsVisitedAndRemembered) {
    static CString opened;
    System().openLink = [](const CString &address) { return opened = address, TRUE; };
    Run(
        [](CMainFrame &, CRecordListView &view) {
            Choose(command::RecentWebSites, {[] { Press(VK_END), Press(VK_RETURN); }});
            // Emptied here, so the second visit has to fill it again for the comparison to hold.
            const CString visited = std::exchange(opened, {});
            EXPECT_THAT(visited.GetString(), testing::StartsWith("http://"));
            Choose(command::RecentWebSitesMenu, {[] { Press(VK_DOWN), Press(VK_RETURN); }});
            EXPECT_EQ(opened, visited);
            // Visiting the same site twice leaves one entry.
            EXPECT_EQ(GetDocument(view).GetRecentLists().m_webSites.m_entries.GetSize(), 1);
        },
        {}, {[] { Press(VK_RETURN); }});
}

TEST_F(DatabaseCommands, OnlyDogsHaveAListToGoTo) {
    Run(
        [](CMainFrame &, CRecordListView &view) {
            for (UINT id : {command::GoToContacts, command::GoToAnimals}) {
                Choose(id);
                // Both commands must leave the register of animals active, even the one for
                // contacts.
                EXPECT_EQ(GetDocument(view).GetActiveRegisterIndex(), kAnimalRegister);
            }
        },
        {}, {[] { Press(VK_RETURN); }});
}

TEST_F(DatabaseCommands, PropertiesTellSizeAndCounts) {
    Run(
        [](CMainFrame &frame, CRecordListView &view) {
            CMainDoc &document = GetDocument(view);
            // 300000 / 1024 is 292.97, which is shown as 292 because the fraction is dropped, and
            // 300000 / 1200 gives the 250 bytes per record.
            document.m_storedSize = 300000;
            document.m_storedRecordCount = 1200;
            const CSteps steps{[] {
                EXPECT_THAT(
                    GetModalOwner()->GetDlgItemText(39169).GetString(),
                    testing::MatchesRegex(" File size was 292Kb when last written \\(250 bytes per record\\)\r\n\r\n"
                                          " [0-9]+ contacts?\r\n [0-9]+ dogs\r\n"));
                SavePicture(*GetModalOwner(), "database_properties");
                Press(VK_RETURN);
            }};
            frame.SendMessage(WM_COMMAND, command::DatabaseProperties);
        },
        {}, {[] { Press(VK_RETURN); }});
}

} // namespace
