/*
 * Operates two dialogs of the configuration menu in the started program and checks what they leave
 * in the document. The fixture keeps the frame and the register for the length of one run; its
 * steps click and type in whichever dialog is on top. Each test first closes a dialog without a
 * change, to see that the document is not marked as modified, and only then makes real changes.
 */
#include "tests/app/started_program.h"

#include "core/program/commands.h"
#include "platform/data/resources/ids.h"
#include "platform/window/dialogs/dialog.h"

namespace {

class ConfigureMenu : public CStartedProgramTest {
protected:
    void RunWithHerd(std::function<void()> use) {
        Run(
            [&](CMainFrame &frame, CRecordListView &view) {
                m_frame = &frame;
                m_dogs = &view.GetRegister();
                // Starting up may have marked the document, and the tests need a clean mark to
                // tell whether a dialog changed anything.
                m_dogs->GetDocument().SetModifiedFlag(FALSE);
                use();
            },
            {}, {[] { Press(VK_RETURN); }});
    }
    void Choose(UINT command, std::initializer_list<CSteps::Step> steps) {
        // SendMessage returns only when the dialog has closed, so the steps live as long as they
        // are needed.
        const CSteps running(steps);
        m_frame->SendMessage(WM_COMMAND, command);
    }
    static CWnd &Top() { return *GetModalOwner(); }
    bool IsModified() const { return m_dogs->GetDocument().IsModified(); }

    CMainFrame *m_frame = nullptr;
    CRegister *m_dogs = nullptr;
};

TEST_F(ConfigureMenu, ATextStyleIsMadeChangedAndDeleted) {
    enum { kNew = 39122, kUpdate = 39120, kDelete = 39118, kSize = 40205, kBold = 40200 };
    RunWithHerd([&] {
        const CNamedStringMap &styles = m_dogs->GetDocument().GetTextStyles().m_texts;
        // Opens the style for editing and leaves both dialogs without altering it, which must not
        // count as a change.
        Choose(command::TextStyles, {
                                        [] { Click(Top(), kUpdate); },
                                        [] { Press(VK_RETURN); },
                                        [] { SavePicture(Top(), "text_styles"), Click(Top(), IDOK); },
                                    });
        EXPECT_FALSE(IsModified());

        CString refusal;
        // Catches the message box and answers it with OK. The text goes into the local variable so
        // that it can be compared after the dialog has closed.
        System().messageBox = [&](const CString &text, const CString &, UINT) { return refusal = text, IDOK; };
        // The size 73 is just above the upper bound of 72, so the first OK is refused and the
        // dialog stays open. The typed 18 then replaces the 73 without being added to it, and the
        // second OK is accepted.
        Choose(command::TextStyles,
               {
                   [] { Click(Top(), kNew); },
                   [] { Type("0 Mine\n"); },
                   [] { Click(Top(), kBold), Top().SetDlgItemText(kSize, "73"), Click(Top(), IDOK); },
                   [] { Type("18"), SavePicture(Top(), "text_style"), Click(Top(), IDOK); },
                   [] { Click(Top(), IDOK); },
               });
        EXPECT_STREQ(*styles.Find("0 Mine"), "Times New Roman,18,Bold");
        EXPECT_STREQ(refusal, "Please enter a whole number between 4 and 72.");
        EXPECT_TRUE(IsModified());

        // Nothing is selected by hand here or for the deletion below, so both rely on "0 Mine"
        // being the current entry when the dialog opens. A second click on the bold box turns it
        // off again.
        Choose(command::TextStyles, {
                                        [] { Click(Top(), kUpdate); },
                                        [] { Click(Top(), kBold), Click(Top(), IDOK); },
                                        [] { Click(Top(), IDOK); },
                                    });
        EXPECT_STREQ(*styles.Find("0 Mine"), "Times New Roman,18,Normal");
        Choose(command::TextStyles, {[] { Click(Top(), kDelete), Click(Top(), IDOK); }});
        EXPECT_FALSE(styles.Find("0 Mine"));
    });
}

TEST_F(ConfigureMenu, ChampionsAreHighlightedAsChosen) {
    enum { kBigger = 41703, kBold };
    RunWithHerd([&] {
        Choose(command::ChampionHighlighting, {[] { Click(Top(), IDOK); }});
        // A choice that is cancelled must neither mark the document nor appear in the style
        // checked at the end.
        Choose(command::ChampionHighlighting, {[] { Click(Top(), kBold), Click(Top(), IDCANCEL); }});
        EXPECT_FALSE(IsModified());
        Choose(command::ChampionHighlighting, {[] {
                   Click(Top(), kBigger);
                   SavePicture(Top(), "champion_highlighting");
                   Click(Top(), IDOK);
               }});
        EXPECT_TRUE(IsModified());
        // Expands a template for a record, so the setting is checked where it takes effect and not
        // just where it is stored.
        EXPECT_STREQ(m_dogs->ExpandRecordTemplate(0, "<$TitleHighlightStyle>"), "{h+1}{r#ff0000}");
    });
}

} // namespace
