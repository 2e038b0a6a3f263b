// Long work handles messages: the desktop ends its session, somebody closes the window. The saved herd stays whole.

#include "core/program/commands.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/dialog.h"
#include "tests/app/main_doc_fixture.h"
#include "tests/app/started_program.h"
#include "tests/recordui/conditions/field_dialogs.h"
#include "tests/support/verify_database.h"

namespace {

constexpr int kImportPath = 39785, kAutomaticMode = 40440, kWhichRecords = 40066;

// Its timer message is delivered only when the work in progress handles messages, so m_act runs in
// the middle of that work, on the same thread.
class CInterruption : public CWnd {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    std::function<void()> m_act;

private:
    void OnTimer(UINT) { m_act(); }
};
const CMessageMap CInterruption::messageMap{&CWnd::messageMap, {on::Timer<&CInterruption::OnTimer>()}};

class InterruptedWork : public CStartedProgramTest {
protected:
    // A herd in which one dog has sired all others.
    void SaveHerd(const CString &path, int count) {
        // Without this answer OnNewDocument could add sample dogs, and the herd would hold more
        // than count records.
        const CValueScope withoutSamples(g_mainDocHost.wantsSampleData, [] { return IDNO; });
        CMainDoc document;
        document.SetSmallMemoryLimits(TRUE);
        document.OnNewDocument();
        document.BeginTransaction(1);
        for (int i = 0; i < count; ++i) {
            CRecord &dog = *document.m_animals.CreateRecord();
            dog.SetText(field::Name, "Dog " + FormatIntText(i));
            dog.SetFlag(field::Sex, true);
            // The first dog has no father and each later one points to record 0, so of 300 dogs
            // 299 refer to the same record. This relies on the first new record getting number 0.
            dog.SetReference(field::Father, i == 0 ? kNoRecord : 0);
            document.m_animals.StoreNewRecord(dog);
        }
        document.Commit(TRUE);
        ASSERT_TRUE(document.OnSaveDocument(path));
    }

    // What the file holds, after a look at every list in it.
    static std::string Describe(const CString &path) {
        // A document of its own reads the file, so the open one keeps its records and path. An
        // empty herd gives an empty string, which the test below relies on.
        CMainDoc document;
        document.SetSmallMemoryLimits(TRUE);
        EXPECT_TRUE(document.OnOpenDocument(path));
        ExpectSoundDatabase(document);
        return DescribeRecords(document);
    }

    // Somebody answers Yes to everything, and does all that a menu or the desktop can ask for whenever the program lets
    // him in.
    void Interrupt(CMainFrame &frame, const std::function<void()> &work) {
        std::int64_t now = System().now();
        const CValueScope clock(System().now, [&] { return now += 60; }); // so that no window waits for its time
        const CValueScope asked(System().messageBox, [](auto &&...) { return IDYES; });
        int refusals = 0;
        const CValueScope told(g_messageHost.show, [&](const CAppMessage &message) {
            refusals += message.text.Find("being changed or saved") >= 0;
            return IDYES;
        });
        auto &document = dynamic_cast<CMainDoc &>(*frame.GetActiveDocument());
        CInterruption interruption;
        interruption.m_act = [&] {
            // The timer can also fire before or after the work; then the requests would be obeyed
            // and not refused.
            if (!document.IsBusy() || !IsWindow(frame.m_hWnd))
                return;
            // Read anew at each tick, since the work itself may replace the file between two
            // ticks.
            const std::string saved = ReadFile(m_path);
            const int before = refusals;
            EXPECT_FALSE(frame.SendMessage(WM_QUERYENDSESSION));
            frame.SendMessage(WM_CLOSE);
            frame.SendMessage(WM_COMMAND, ID_FILE_SAVE);
            // Ending the session, closing and saving are each refused with one message, so a tick
            // adds exactly 3.
            EXPECT_EQ(refusals, before + 3);
            EXPECT_TRUE(ReadFile(m_path) == saved);
            // A disabled window gets no input from mouse or keyboard, but messages sent to it
            // directly still arrive, as the three above do.
            EXPECT_FALSE(frame.IsWindowEnabled());
        };
        interruption.Create("Static", "", WS_CHILD, {}, &frame, 0);
        interruption.SetTimer(1, 600);
        work();
        // One tick gives 3 refusals. With none, the work was over too soon or handled no messages,
        // and nothing was tested.
        EXPECT_GE(refusals, 3);
    }

    const CString m_path = m_folder + "/Herd.sdg";
};

TEST_F(InterruptedWork, LeavesTheSavedHerdWhole) {
    const CString other = m_folder + "/Other.sdg";
    const auto save = [](CRegistersDocument &document) {
        ExpectSoundDatabase(document);
        EXPECT_TRUE(document.DoFileSave());
    };
    Run(
        [&](CMainFrame &frame, CRecordListView &view) {
            CRegister &dogs = view.GetRegister();
            CRegistersDocument &document = dogs.GetDocument();
            SaveHerd(m_path, 300);
            SaveHerd(other, 700);
            const std::string herd = Describe(m_path), otherHerd = Describe(other);
            ASSERT_TRUE(AfxGetApp()->GetDocTemplate()->OpenDocumentFile(m_path));
            {
                SCOPED_TRACE("deletion");
                const CSteps steps{[] { ChooseItem(Top(), kWhichRecords, 2), Click(Top(), IDOK); }};
                Interrupt(frame, [&] { frame.SendMessage(WM_COMMAND, command::DeleteRecords); });
                EXPECT_EQ(dogs.GetRecordCount(), 0);
            }
            // Deletion changes the records in memory only; the file keeps all 300 dogs until the
            // save that follows.
            EXPECT_TRUE(Describe(m_path) == herd);
            save(document);
            EXPECT_TRUE(Describe(m_path).empty());
            {
                SCOPED_TRACE("import");
                const CSteps steps{[&] {
                    Top().SetDlgItemText(kImportPath, other);
                    Click(Top(), kAutomaticMode);
                    Press(VK_RETURN);
                }};
                Interrupt(frame, [&] { frame.SendMessage(WM_COMMAND, command::ImportDatabase); });
                // The herd was emptied before, so the count is that of the imported file alone.
                EXPECT_EQ(dogs.GetRecordCount(), 700);
            }
            EXPECT_TRUE(Describe(m_path).empty());
            {
                SCOPED_TRACE("saving");
                // The save is the work here, so the request to save again comes in the middle of a
                // save.
                Interrupt(frame, [&] { save(document); });
            }
            EXPECT_TRUE(Describe(m_path) == DescribeRecords(document));
            {
                SCOPED_TRACE("opening");
                // A modified document makes the opening ask first whether to save, and Interrupt
                // answers Yes.
                document.SetModifiedFlag();
                Interrupt(frame, [&] { AfxGetApp()->GetDocTemplate()->OpenDocumentFile(other); });
                EXPECT_TRUE(DescribeRecords(document) == otherHerd);
            }
        },
        {}, {[] { Press(VK_ESCAPE); }});
}

} // namespace
