/*
 * Exercises command routing through message maps, the enabling of user interface items, and the
 * life of a document with its views, all without a window. Records log which handlers ran, and a
 * recording item notes whether it was switched on or off. For documents, a replaced host answers
 * the questions and gathers the error texts, so saving and opening run to their end unattended.
 * The views are told of changes by the document and may remove one another meanwhile.
 */
#include "platform/data/base/scopes.h"
#include "platform/data/files/archive.h"
#include "platform/data/objects/document.h"
#include "platform/data/resources/ids.h"

#include <gmock/gmock.h>

namespace {

// A record that takes commands, without any window.
class CRecord : public CCmdTarget {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    void OnAdd() { m_log += "add "; }
    void OnRecent(UINT id) { m_log += std::to_string(id) + " "; }
    void OnChange() { m_log += "change "; }
    void OnUpdateAdd(CCmdUI *ui) { ui->Enable(m_mayAdd); }
    void OnUpdateSilent(CCmdUI *) { m_log += "silent "; }

    std::string m_log;
    BOOL m_mayAdd = FALSE;
};
// The map names its base map first, which is where the search continues. An entry matches by
// number and kind: 10 to 12 is a range with both ends included, and number 20 answers the
// notification 0x300 and not a plain command.
const CMessageMap CRecord::messageMap{&CCmdTarget::messageMap,
                                      {
                                          on::Command<&CRecord::OnAdd>(1),
                                          on::Update<&CRecord::OnUpdateAdd>(1),
                                          on::CommandRange<&CRecord::OnRecent>(10, 12),
                                          on::Control<&CRecord::OnChange>(0x300, 20),
                                          on::Update<&CRecord::OnUpdateSilent>(30),
                                      }};

class CDogRecord : public CRecord {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    void OnAddDog() { m_log += "dog "; }
};
// Just number 1 is taken over; the other entries are still found through the base map.
const CMessageMap CDogRecord::messageMap{&CRecord::messageMap, {on::Command<&CDogRecord::OnAddDog>(1)}};

TEST(CmdTarget, TheOwnMapGoesBeforeTheBase) {
    CDogRecord dog;
    std::string answers;
    // This gives "101100": 9 and 13 lie just outside the range, and 20 is asked for as a command,
    // which its entry does not answer.
    for (UINT id : {1, 9, 10, 12, 13, 20})
        answers += dog.OnCmdMsg(id, CN_COMMAND, nullptr, nullptr) ? '1' : '0';
    EXPECT_TRUE(dog.OnCmdMsg(20, 0x300, nullptr, nullptr));
    EXPECT_EQ(answers, "101100");
    EXPECT_EQ(dog.m_log, "dog 10 12 change ");

    // With an info to fill in, the call names the object that would handle the command and leaves
    // the handler alone.
    CCmdHandlerInfo info;
    EXPECT_TRUE(dog.OnCmdMsg(11, CN_COMMAND, nullptr, &info));
    EXPECT_EQ(info.target, &dog);
    EXPECT_EQ(dog.m_log, "dog 10 12 change "); // asked, not run
}

TEST(CmdTarget, AHandlerOfAnotherClassIsRefused) {
    // The handler belongs to CRecord, but this class is not derived from it. Running it would
    // treat the object as something it is not, so the call must throw.
    class CKennel : public CCmdTarget {
        const CMessageMap &GetMessageMap() const override { return m_map; }
        const CMessageMap m_map{&CCmdTarget::messageMap, {on::Command<&CRecord::OnAdd>(1)}}; // copied
    } kennel;
    EXPECT_THROW(kennel.OnCmdMsg(1, CN_COMMAND, nullptr, nullptr), CNotSupportedException);
}

class CRecordingUI : public CCmdUI {
public:
    void Enable(BOOL on) override {
        CCmdUI::Enable(on);
        m_enabled = on ? "on" : "off";
    }
    // The dash stays when Enable was not called, which differs from being switched off.
    std::string m_enabled = "-";
};

// When disable is set, an item that no update handler decided on is switched by whether a command
// handler exists: 10 goes on and 99 goes off. Without it such items are left alone. The return
// value tells whether an update handler ran, even one that sets nothing, as for 30.
TEST(CmdUI, WhatNobodyHandlesIsDisabledOnRequest) {
    const struct {
        UINT id;
        BOOL disable;
        const char *enabled;
        BOOL handled;
    } cases[] = {
        {1, FALSE, "off", TRUE},    // by its handler
        {10, FALSE, "-", FALSE},    // a command without an update
        {10, TRUE, "on", FALSE},    //
        {30, TRUE, "on", TRUE},     // an update that says nothing
        {99, FALSE, "-", FALSE},    // nothing at all
        {99, TRUE, "off", FALSE},   //
        {0xF001, TRUE, "-", FALSE}, // the layer's own
    };
    for (const auto &row : cases) {
        CRecord record;
        CRecordingUI ui;
        ui.m_nID = row.id;
        EXPECT_EQ(ui.DoUpdate(&record, row.disable), row.handled) << row.id;
        EXPECT_EQ(ui.m_enabled, row.enabled) << row.id;
    }
}

class CNotes : public CDocument {
public:
    void DeleteContents() override { m_text.Empty(); }
    void Serialize(CArchive &archive) override {
        SerializeValues(archive, m_text);
        if (m_failure)
            std::exchange(m_failure, nullptr)();
    }
    CString m_text;
    void (*m_failure)() = nullptr;
};

class CNotesView : public CDocumentView {
public:
    explicit CNotesView(CDocument &document) { document.AddView(this); }
    ~CNotesView() {
        // A view that was removed earlier has no document left to sign off from.
        if (m_pDocument)
            m_pDocument->RemoveView(this);
    }
    void OnUpdate(CDocumentView *, LPARAM hint, CObject *) override {
        m_log += std::to_string(hint) + " ";
        // Clearing the pointer first makes the removal happen once, although updates keep coming.
        if (m_closes)
            m_pDocument->RemoveView(std::exchange(m_closes, nullptr));
    }
    std::string m_log;
    CDocumentView *m_closes = nullptr;
};

// Answers in place of a person and keeps what was said.
class Documents : public testing::Test {
protected:
    Documents() {
        g_documentHost = {
            .askSaveChanges = [this](CDocument &) { return answer; },
            .promptFileName = [](CString &path, UINT, bool) { return path = Path().c_str(), TRUE; },
            .reportError = [this](const CString &text) { log += text; },
        };
    }
    ~Documents() override { std::remove(Path().c_str()); }
    static std::string Path() { return testing::TempDir() + "notes.txt"; }

    std::string log;
    int answer = IDCANCEL;

private:
    // As a member it is built before the constructor body replaces the host. The new host holds
    // this pointer, so it must not be used once the fixture is gone.
    const CValueScope<CDocumentHost> m_host{g_documentHost};
};

TEST_F(Documents, LeavesAnotherProgramsHalfSavedFileAlone) {
    const CString half = Path().c_str() + CString(".new");
    // Saving uses the name with ".new" beside the target. Another program holds that file here, so
    // the save must fail, and removing it afterwards succeeds only if the failed save left it in
    // place.
    CFile other(half, CFile::modeCreate | CFile::modeReadWrite | CFile::shareExclusive);
    EXPECT_FALSE(CNotes().OnSaveDocument(Path().c_str()));
    EXPECT_EQ(std::remove(half), 0);
}

TEST_F(Documents, SaveAndOpen) {
    CNotes notes;
    notes.m_text = "first";
    notes.SetModifiedFlag();
    // Cancel stops the caller, No lets it go on with the changes still unsaved, and Yes saves. The
    // document has no path yet, so saving asks for one and the title follows from it.
    answer = IDCANCEL;
    EXPECT_FALSE(notes.SaveModified());
    answer = IDNO;
    EXPECT_TRUE(notes.SaveModified());
    EXPECT_TRUE(notes.IsModified());
    answer = IDYES;
    EXPECT_TRUE(notes.SaveModified());
    EXPECT_FALSE(notes.IsModified());
    EXPECT_EQ(notes.GetTitle(), "notes.txt");

    CNotes read;
    EXPECT_TRUE(read.OnOpenDocument(Path().c_str()));
    EXPECT_EQ(read.m_text, "first");
    EXPECT_EQ(log, "");
}

TEST_F(Documents, FailuresAreReportedAndKeepTheFile) {
    CNotes notes;
    notes.m_text = "first";
    ASSERT_TRUE(notes.DoFileSave());
    notes.m_text = "second";
    notes.SetModifiedFlag();
    notes.m_failure = ThrowMemoryException;
    // The exception comes after the new text was passed to the archive. The old file must still be
    // whole then, so it may not be overwritten before saving has succeeded.
    EXPECT_FALSE(notes.DoFileSave());
    EXPECT_EQ(log, "Failed to save document. There is not enough memory.");
    EXPECT_TRUE(notes.IsModified());

    CNotes read;
    EXPECT_TRUE(read.OnOpenDocument(Path().c_str()));
    EXPECT_EQ(read.m_text, "first");
    log.clear();
    // The user exception produces no message. The text had already been read when it was thrown,
    // so the empty result shows that the document was cleared again.
    read.m_failure = ThrowUserException; // known already
    EXPECT_FALSE(read.OnOpenDocument(Path().c_str()));
    EXPECT_EQ(read.m_text, "");
    EXPECT_EQ(log, "");
    EXPECT_FALSE(read.OnOpenDocument("/no/such/file"));
    EXPECT_THAT(log, testing::StartsWith("Failed to open document. /no/such/file "));
}

TEST_F(Documents, ViewsMayCloseWhileTheyAreTold) {
    CNotes notes;
    CNotesView first(notes), second(notes), third(notes);
    // The document goes through the views in the order they were added. The first one removes the
    // second during the round for 7, before its turn, so the second hears nothing. The third is
    // passed as the sender and skipped, and then gets 8 when there is no sender.
    first.m_closes = &second;
    notes.UpdateAllViews(&third, 7);
    notes.UpdateAllViews(nullptr, 8);
    EXPECT_EQ(first.m_log + "|" + second.m_log + "|" + third.m_log, "7 8 ||8 ");
}

} // namespace
