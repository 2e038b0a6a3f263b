/*
 * Puts a record link into a small dialog, drives it by clicks and keys and looks at the record
 * number that comes back. The number enters through the constructor and travels both ways in the
 * data exchange. The last test has no such dialog: it edits single field values twice, first empty
 * and then with their own result.
 */
#include "db/transaction.h"
#include "fields/entry/field_editors.h"
#include "platform/data/base/scopes.h"
#include "recordui/links/link_owner.h"
#include "recordui/links/parent_link.h"
#include "recordui/pick/record_pick_popup.h"
#include "tests/recordui/window/record_windows.h"

namespace {

constexpr int kLink = 41735;

// Hosts one parent link, which is initialised and registered in the constructor, before there is a
// window. After OK, m_recordNo holds the choice in place of the number passed in.
struct CLinkDlg : CRecordLinkDlg {
    CLinkDlg(CRegister &reg, const CRecordLink::COptions &options, int recordNo)
        : CRecordLinkDlg(897), m_recordNo(recordNo) {
        m_link.Init(reg, options);
        AddLink(m_link);
    }
    void DoDataExchange(CDataExchange *exchange) override { m_link.Exchange(exchange, kLink, m_recordNo, "sire"); }

    CParentLink m_link;
    int m_recordNo;
};

using RecordLink = CRecordWindowTest;

TEST_F(RecordLink, ARecordThatIsGoneIsNone) {
    // No dog has number 77, as the register is empty. The link shows its invitation, and OK writes
    // back kNoRecord instead of the stale number.
    CLinkDlg dialog(m_dogs, {.flags = CRecordLink::kWithoutDetails | CRecordLink::kWithoutNew}, 77);
    const CSteps steps{[&] {
        EXPECT_EQ(dialog.GetDlgItemText(kLink), "Click here to select");
        EXPECT_TRUE(dialog.m_hints.GetHint(&dialog, kLink).View().ends_with("at the right hand side."));
        Ok();
    }};
    dialog.DoModal();
    EXPECT_EQ(dialog.m_recordNo, kNoRecord);
}

TEST_F(RecordLink, WithNobodyToChooseItPointsToTheStar) {
    CLinkDlg dialog(m_dogs, {}, kNoRecord);
    // The steps serve the link dialog, then the window for the new dog, then the link dialog
    // again. After clearing, the text is not the one from the start, because Rex can be chosen
    // now.
    const CSteps steps{[&] {
                           EXPECT_EQ(dialog.GetDlgItemText(kLink), "No dogs to choose: * adds one");
                           ClickAfter(dialog, kLink, kNew);
                       },
                       [] { Type("Rex"), Ok(); },
                       [&] {
                           ClickAfter(dialog, kLink, kClear);
                           EXPECT_EQ(dialog.GetDlgItemText(kLink), "Click here to select");
                           Ok();
                       }};
    // Rex is given a name and no sex, so storing him brings this question.
    m_messages.Expect("leave the sex as unknown?", IDYES);
    const CTransaction transaction(m_document);
    dialog.DoModal();
}

TEST_F(RecordLink, ShiftOffersAllInPlaceOfTheNarrowerList) {
    const int bitch = AddDog({.name = "Bella", .isMale = FALSE});
    CLinkDlg dialog(m_dogs, {.alternateIndex = "d-a-male-byname"}, kNoRecord);
    // Bella is female and not in the narrower list of males, so the plain click finds nobody to
    // offer and brings this message instead of a popup.
    m_messages.Expect("with the SHIFT key held down.\n\nTo add a new dog you could click the * button (on the right).");
    const CSteps steps{[&] {
        Click(dialog, kLink);
        Click(dialog, kLink, {VK_SHIFT});
        // The cast to a reference throws if the focus is not in the popup. Destroying the window
        // bypasses a regular choice or cancel, and still the link must enable its name box again,
        // or it could not be used any more.
        dynamic_cast<CRecordPickPopup &>(*CWnd::GetFocus()).DestroyWindow(); // without a word
        Settle();
        EXPECT_TRUE(dialog.m_link.m_nameBox.IsWindowEnabled());
        Click(dialog, kLink, {VK_SHIFT});
        // Bella is the sole dog in the full list, so Return takes her without any typing.
        Press(VK_RETURN);
        Ok();
    }};
    dialog.DoModal();
    EXPECT_EQ(dialog.m_recordNo, bitch);
}

TEST_F(RecordLink, ItsListGoesWithTheDialog) {
    AddDog({.name = "Bella"});
    CLinkDlg dialog(m_dogs, {}, kNoRecord);
    const CSteps steps{[&] {
        Click(dialog, kLink);
        // The popup is still open at this point and has to vanish along with its dialog.
        dialog.EndDialog(IDCANCEL);
    }};
    dialog.DoModal();
    Settle();
    EXPECT_EQ(dynamic_cast<CRecordPickPopup *>(CWnd::GetFocus()), nullptr);
}

TEST_F(RecordLink, AFullRegisterSaysSo) {
    CLinkDlg dialog(m_dogs, {}, kNoRecord);
    m_messages.Expect("Unable to add new record: No more dogs can be added");
    const CSteps steps{[&] {
        CRegisterAllocationMap &numbers = m_dogs.m_records.m_numbers;
        // The scope puts the former map back at the end of the step, so the register is full
        // during this step alone.
        const CValueScope full(numbers, numbers);
        // Marks the numbers as used without creating any records.
        for (int i = 0; i < kRecordLimit; ++i)
            numbers.SetUsed(i);
        ClickAfter(dialog, kLink, kNew);
        Cancel();
    }};
    const CTransaction transaction(m_document);
    dialog.DoModal();
}

using FieldEditors = CKennelTest;

TEST_F(FieldEditors, EveryValueButALinkHasADialog) {
    // An empty text stands for a value that is not typed: the step then presses the Up key to
    // choose one.
    const struct {
        int fieldId;
        const char *typed;
    } cases[] = {{field::Name, "Rex"},
                 {field::Notes, "Rex"},
                 {field::DateOfBirth, "1/5/2003"},
                 {field::TimeCreated, "9:30"},
                 {field::UserCount1, "12"},
                 {field::UserCurrency1, "1.50"},
                 {field::Sex, ""}};
    for (const auto &[fieldId, typed] : cases) {
        const auto value = m_dogs.Schema().CreateFieldValue(fieldId);
        // Each call of EditFieldValue takes one step. The first enters a value, the second
        // confirms it unchanged.
        const CSteps steps{[&] {
                               *typed ? Type(typed) : Press(VK_UP);
                               Click(Top(), IDOK);
                           },
                           [&] {
                               SavePicture(Top(), ("edit_field_" + std::to_string(fieldId)).c_str());
                               Click(Top(), IDOK);
                           }};
        ASSERT_TRUE(EditFieldValue(*value, m_dogs, nullptr));
        EXPECT_TRUE(value->HasValue()) << fieldId;
        // Keeps the result of the first pass, to show that opening and confirming alone does not
        // alter a value, such as 1.50 on its way through the text box.
        const std::unique_ptr<CFieldValue> first(value->Clone());
        ASSERT_TRUE(EditFieldValue(*value, m_dogs, nullptr));
        EXPECT_TRUE(value->IsEqual(*first)) << fieldId;
    }
    // A link is refused at once; no step is waiting here to close a window.
    EXPECT_FALSE(EditFieldValue(*m_dogs.Schema().CreateFieldValue(field::Father), m_dogs, nullptr));
}

} // namespace
