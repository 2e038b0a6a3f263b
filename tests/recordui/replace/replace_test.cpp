/*
 * Replaces field values in many records, through the dialogs and by handing a rule to
 * ReplaceInRecords. A rule joins what to find with what to put in its place; the outcome counts
 * the changed records and lists the refused ones, and a cancelled run yields no outcome. All tests
 * share a herd of three males whose breed is misspelt, so that there is something to mend.
 */
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "fields/links/reference_replace.h"
#include "fields/text/text_replace.h"
#include "recordui/replace/field_replace_dlg.h"
#include "recordui/replace/find_and_replace.h"
#include "tests/recordui/conditions/field_dialogs.h"
#include "tests/support/verify_database.h"
#include "ui/framework/messages/message_prompts.h"

namespace {

constexpr int kFieldCombo = 39462, kPattern = 40168, kNewText = 40171;

class Replacing : public CKennelTest {
protected:
    Replacing() {
        for (const char *name : {"Ace", "Ben", "Cid"})
            m_herd.push_back(AddDog({.name = name, .isMale = TRUE, .breed = "Beagel"}));
        // Adding the herd counts as a change. Clearing the flag lets IsModified tell of what the
        // test itself does.
        m_document.SetModifiedFlag(FALSE);
    }
    // Joins the texts in the order of m_herd. Dogs that a test adds without putting them into
    // m_herd do not appear.
    CString List(int fieldId) {
        CString texts;
        for (int dog : m_herd)
            AppendWithComma(texts, m_dogs.GetRecord(dog).GetText(fieldId));
        return texts;
    }
    // The rule matches any breed, even one that reads "Beagle" already. The last test depends on
    // this.
    static CTextFieldReplace MendBreed() {
        CTextFieldReplace rule(field::Breed);
        rule.m_findKind = CFieldReplace::FindAnyValue;
        rule.m_newText = "Beagle";
        return rule;
    }
    void Replace() { FindAndReplace(*m_dogs.FindIndex(""), m_herd[0]); }

    std::vector<int> m_herd;
    CProgress m_progress;
};

TEST_F(Replacing, EveryPageOpensAloneAndInsideTheDialog) {
    // One field of each type is enough, as the type decides which page is made.
    const std::vector<int> fields = FindFieldOfEachType(m_dogs, m_dogs.Schema().m_replaceableFields);
    std::vector<int> withTime = fields; // the program keeps all times itself
    withTime.push_back(field::TimeCreated);
    for (int fieldId : withTime) {
        const auto page = MakeReplacePage(m_dogs, fieldId);
        // The same page object is opened twice, so it must survive the end of its first window.
        for (int time = 0; time < 2; ++time) {
            const CSteps steps{[&] {
                EXPECT_GE(Top().GetDlgItemText(kReplaceCaption).Find(m_dogs.GetFieldLabel(fieldId)), 0);
                Click(Top(), kFindAnyValue);
                SavePicture(Top(), "replace_" + FormatIntText(int(page->GetTemplateId())));
                // Some pages have no text box and are just confirmed.
                if (Top().GetDlgItem(kNewText))
                    TypeInto(Top(), kNewText, "Rex");
                Click(Top(), IDOK);
            }};
            EXPECT_EQ(CFieldReplaceDlg(*page, nullptr).DoModal(), IDOK);
            // Read when the window is gone, so the choice must have been stored in the rule by
            // then.
            EXPECT_EQ(page->GetRule().m_findKind, CFieldReplace::FindAnyValue);
        }
    }
    const CSteps steps{[&] {
        // The second round shows each page again after others have taken its place in the dialog.
        for (int time = 0; time < 2; ++time)
            for (int fieldId : fields) {
                ChooseField(Top(), kFieldCombo, fieldId);
                Click(Top(), kFindSpecificValue);
                SavePicture(Top(), "find_replace_" + FormatIntText(fieldId));
            }
        Click(Top(), IDCANCEL);
    }};
    Replace();
    EXPECT_FALSE(m_document.IsModified());
}

TEST_F(Replacing, WhoOnlyChoosesANewOwnerTakesNoDogFromItsOwn) {
    // A page that nobody has touched yet looks for records without a value, so dogs that have an
    // owner keep him.
    EXPECT_EQ(MakeReplacePage(m_dogs, field::Owner)->GetRule().m_findKind, CFieldReplace::FindNoValue);
}

TEST_F(Replacing, RecordsThatWouldNotBeUniqueStayAndAreReported) {
    const CSteps steps{
        [&] {
            ChooseField(Top(), kFieldCombo, field::Name);
            EXPECT_FALSE(Top().GetDlgItem(kFindNoValue)->IsWindowEnabled());
            // No pattern has been typed yet, so this first OK is refused and the dialog stays open
            // for the lines below.
            m_messages.Expect("Match pattern must be supplied");
            Click(Top(), IDOK);
            Click(Top(), kFindAnyValue);
            TypeInto(Top(), kNewText, "Rex");
            Click(Top(), IDOK);
        },
        [&] {
            // Ace comes first and becomes Rex. Ben and Cid would then bear the same name and are
            // refused, but the change to Ace is kept.
            EXPECT_STREQ(Top().GetDlgItemText(39428), "2 errors.\n\n1 of 3 record(s) changed, 2 refused");
            SavePicture(Top(), "replace_report");
            Click(Top(), IDOK);
        },
    };
    Replace();
    EXPECT_STREQ(List(field::Name), "Rex, Ben, Cid");
    ExpectSoundDatabase(m_document);
}

TEST_F(Replacing, APartOfATextAfterAQuestionAboutBlanks) {
    const CSteps steps{[&] {
        ChooseField(Top(), kFieldCombo, field::Breed);
        TypeInto(Top(), kPattern, "el");
        Click(Top(), 40166);
        Click(Top(), 40172);
        EXPECT_FALSE(Top().GetDlgItem(kNewText)->IsWindowEnabled());
        TypeInto(Top(), 40173, "le ");
        ChooseField(Top(), kFieldCombo, field::Sex); // asks nothing
        // The entries for the breed are not typed again, so they must have outlasted the visit to
        // another field.
        ChooseField(Top(), kFieldCombo, field::Breed);
        // IDNO returns to the dialog with nothing replaced; the second OK asks again and gets
        // IDYES.
        m_messages.Expect("The replacement text contains leading/trailing space(s)", IDNO);
        Click(Top(), IDOK);
        m_messages.Expect("The replacement text", IDYES);
        m_messages.Expect("3 of 3 record(s) changed");
        Click(Top(), IDOK);
    }};
    Replace();
    // In "Beagel" the part "el" becomes "le ", which makes "Beagle "; the blank at the end is
    // absent from the texts read back.
    EXPECT_STREQ(List(field::Breed), "Beagle, Beagle, Beagle");
}

TEST_F(Replacing, ParentsAreThoseThatTheWindowWouldOffer) {
    const int bella = AddDog({.name = "Bella", .isMale = FALSE}), pup = AddDog({.name = "Pup", .father = m_herd[1]});
    EditRecord(m_dogs, m_herd[1], [&](CRecord &ben) { // Ace and Bella have Ben, who has Pup
        ben.SetReference(field::Father, m_herd[0]);
        ben.SetReference(field::Mother, bella);
    });
    const int all[] = {m_herd[0], m_herd[1], m_herd[2], bella, pup};
    CReferenceFieldReplace rule(field::Father);
    // Ace, Cid and Bella have no father. Ben descends from Ace and Bella, so both are refused and
    // Cid alone gets him. Ben and Pup have fathers and are not looked at.
    rule.m_findKind = CFieldReplace::FindNoValue;
    rule.m_newRecord = m_herd[1];
    auto outcome = ReplaceInRecords(m_dogs, all, rule, m_progress);
    EXPECT_EQ(outcome->changedCount, 1) << "Cid";
    EXPECT_EQ(outcome->refusals, (CStringArray{"EAce: The Father field cannot refer to a descendant",
                                               "EBella: The Father field cannot refer to a descendant"}));
    // Cid has Ben as his father since the first run, so a search for empty fields would pass him
    // by.
    rule.m_findKind = CFieldReplace::FindAnyValue;
    rule.m_newRecord = bella;
    // Takes one dog from position 2 on, which is Cid.
    outcome = ReplaceInRecords(m_dogs, std::span(all).subspan(2, 1), rule, m_progress);
    EXPECT_EQ(outcome->refusals, CStringArray{"ECid: The Father field cannot refer to Bella because of its sex"});
    rule.m_newRecord = m_herd[2];
    outcome = ReplaceInRecords(m_dogs, std::span(all).subspan(2, 1), rule, m_progress);
    EXPECT_EQ(outcome->refusals, CStringArray{"ECid: The Father field cannot refer to the dog itself"});
    ExpectSoundDatabase(m_document);
}

TEST_F(Replacing, CancellingRollsEverythingBack) {
    struct CImpatient : CProgress {
        // Position 0 does not cancel yet, so the run gets under way before it is stopped.
        void SetPosition(int position) override { m_isCancelled = position > 0; }
        bool IsCancelled() const override { return m_isCancelled; }
        bool m_isCancelled = false;
    } progress;
    InTransaction([&] {
        for (int i = 0; i < 300; ++i)
            m_herd.push_back(AddDog({.name = FormatIntText(i), .breed = "Beagel"}));
    });
    m_document.SetModifiedFlag(FALSE);
    EXPECT_FALSE(ReplaceInRecords(m_dogs, m_herd, MendBreed(), progress));
    // Find is negative when the text is absent: even dogs that were changed before the stop have
    // their old breed back.
    EXPECT_LT(List(field::Breed).Find("Beagle"), 0);
    EXPECT_FALSE(m_document.IsModified());
}

TEST_F(Replacing, WhatIsRightAlreadyIsNotTouched) {
    EXPECT_EQ(ReplaceInRecords(m_dogs, m_herd, MendBreed(), m_progress)->changedCount, 3);
    m_document.SetModifiedFlag(FALSE);
    // All three dogs still match the rule, but the new text equals the old one, so nothing is
    // stored or counted.
    EXPECT_EQ(ReplaceInRecords(m_dogs, m_herd, MendBreed(), m_progress)->changedCount, 0);
    EXPECT_FALSE(m_document.IsModified());
}

} // namespace
