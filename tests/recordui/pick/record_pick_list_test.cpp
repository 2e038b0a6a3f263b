/*
 * Chooses records by typing, both in the picker dialog itself and through pickRecord of the
 * windows host. Typed characters gather into a prefix that moves the selection; Backspace shortens
 * it, and after a pause the next key starts a new one. The results are compared with the list's
 * selection or with the number handed back when the window closes.
 */
#include "platform/window/drawing/dc.h"
#include "recordui/pick/record_picker_dlg.h"
#include "recordui/search/quick_search.h"
#include "recordui/window/record_windows_host.h"
#include "tests/core/program/message_script.h"
#include "tests/recordui/conditions/field_dialogs.h"

namespace {

using RecordPicker = CKennelTest;

TEST_F(RecordPicker, TypingSkipsWhatIsExcluded) {
    const int abba = AddDog({.name = "Abba"}), abel = AddDog({.name = "Abel"});
    AddDog({.name = "Bob"});
    CEntryNoArray excluded;
    excluded.Add(abba);
    CRecordPickerDlg dialog(CRecordPickerDlg::kAmbiguitySource, nullptr);
    dialog.m_index = m_dogs.FindIndex("d-uniq");
    // The dialog gets a pointer, so the array has to live until DoModal returns.
    dialog.m_excluded = &excluded;
    const CSteps steps{[&] {
        const auto &list = dynamic_cast<CRecordPickList &>(*dialog.GetDlgItem(40065));
        // Begins on Bob, the last row, so that the first "a" really has to move the selection.
        Press(VK_END);
        // The rows build on each other. The second "b" asks for "abb", which fits just the
        // excluded Abba, so nothing is selected and the matching prefix stays "ab". The "e" is
        // remembered as well: one Backspace removes it, the next removes the "b", and then Abel is
        // selected again.
        const struct {
            const char *key, *prefix;
            int selected;
        } cases[] = {{"a", "a", abel},       {"b", "ab", abel},       {"b", "ab", kNoRecord}, {"\n", "ab", kNoRecord},
                     {"e", "ab", kNoRecord}, {"\b", "ab", kNoRecord}, {"\b", "ab", abel},     {"\b", "a", abel}};
        for (const auto &[key, prefix, selected] : cases) {
            Type(key);
            EXPECT_EQ(list.GetTypedPrefix(), prefix);
            EXPECT_EQ(list.GetSelectedRecord(), selected);
        }
        // Empties the prefix, adds a letter that fits nobody and removes it. An empty prefix
        // selects no record.
        Type("\bz\b");
        EXPECT_EQ(list.GetSelectedRecord(), kNoRecord);
        // Without a selection OK leaves the dialog open, as the typing that follows needs it.
        Click(dialog, IDOK);
        CTestClock clock;
        Type("z");
        // After this pause "ab" starts a new prefix; otherwise it would be read as "zab" and find
        // nobody.
        clock.Advance(2000);
        Type("ab");
        EXPECT_EQ(list.GetSelectedRecord(), abel) << "begun anew";
        Type("z");
        // The "z" has lost the selection again. Up brings it back to a row, so that Return has a
        // record to take.
        Press(VK_UP);
        Press(VK_RETURN);
    }};
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_EQ(dialog.m_recordNo, abel);
}

TEST_F(RecordPicker, ForenamesFollowAWholeSurnameAndAComma) {
    const auto add = [&](const char *surname, const char *forenames, const char *title = "") {
        return AddRecord(m_contacts, [=](CRecord &record) {
            record.SetText(field::Surname, surname);
            record.SetText(field::Forenames, forenames);
            record.SetText(field::ContactTitle, title);
        });
    };
    const int ann = add("Smith", "Ann"), john = add("Smith", "John", "Dr"), joan = add("Smithson", "Joan");
    // Among equals the first in the index wins, so "smith" gives Ann and not John. With a comma
    // the surname must be complete: "smit, jo" finds nobody, while "smiths" may be a mere
    // beginning. The blank after the comma can be left out, as in "smithson,jo".
    const std::pair<const char *, int> cases[] = {
        {"smith", ann},   {"smith,", ann},       {"smith, jo", john},     {"Smith, John, Dr", john},
        {"smiths", joan}, {"smithson,jo", joan}, {"smit, jo", kNoRecord}, {"smith, jx", kNoRecord}};
    CRecordPickerDlg dialog(CRecordPickerDlg::kAmbiguitySource, nullptr);
    dialog.m_index = m_contacts.FindIndex("d-uniq");
    const CSteps steps{[&] {
        CTestClock clock;
        for (const auto &[typed, recordNo] : cases) {
            clock.Advance(2000); // each begins anew
            Type(typed);
            EXPECT_EQ(dynamic_cast<CRecordPickList &>(*dialog.GetDlgItem(40065)).GetSelectedRecord(), recordNo)
                << typed;
            // The search without a window must agree with the list. It returns a row, negative for
            // none, which has to be turned into a record number before comparing.
            const int row = FindByBeginning(*dialog.m_index, typed);
            EXPECT_EQ(row < 0 ? kNoRecord : dialog.m_index->m_entries[row], recordNo) << typed;
        }
        Press(VK_ESCAPE);
    }};
    dialog.DoModal();
}

TEST_F(RecordPicker, OpensOnWhatAnImportProposes) {
    AddContact("Adams");
    const int proposed = AddContact("Smith"), next = AddContact("Smith & Son");
    const CEngineHost::CPickOptions options{
        kNoRecord, "Resolve Ambiguity",
        "There is more than one contact that matches the import record. Please select the contact that you wish to "
        "update.\n\nNOTE: If, instead, this is to be a new contact, click Cancel to close this window.",
        nullptr, proposed};
    // The list opens on the proposed Smith, so Down leads to Smith & Son. Had it opened on Adams,
    // the same keys would give Smith.
    const CSteps steps{[] { SavePicture(Top(), "resolve_ambiguity"), Press(VK_DOWN), Press(VK_RETURN); },
                       [] { Press(VK_ESCAPE); }};
    const CEngineHost host = MakeRecordWindowsHost();
    EXPECT_EQ(host.pickRecord(*m_contacts.FindIndex("d-uniq"), options), next);
    EXPECT_EQ(host.pickRecord(*m_contacts.FindIndex("d-uniq"), options), kNoRecord);
}

TEST_F(RecordPicker, WhoTakesOverPuppiesCouldBeTheirParent) {
    // Bella's successor would become Cid's mother. Abel is male, Cid would be his own mother and
    // Dora is his daughter; Edda, given no sex and no relatives, is accepted.
    const int bella = AddDog({.name = "Bella"}), cid = AddDog({.name = "Cid", .mother = bella, .isMale = TRUE});
    AddDog({.name = "Dora", .father = cid, .isMale = FALSE});
    const int edda = AddDog({.name = "Edda"});
    AddDog({.name = "Abel", .isMale = TRUE});
    CMessageScript messages;
    messages.Expect("Cid: The Mother field cannot refer to Abel because of its sex");
    messages.Expect("Cid: The Mother field cannot refer to the dog itself");
    messages.Expect("Cid: The Mother field cannot refer to a descendant");
    // The inner lambda runs after choose has returned, so it copies the pointer to the name; a
    // reference would dangle.
    const auto choose = [](const char *name) { return [=] { Type(name), Press(VK_RETURN); }; };
    const CSteps steps{choose("a"), choose("c"), choose("d"), choose("e")};
    const CEngineHost host = MakeRecordWindowsHost();
    EXPECT_EQ(host.pickRecord(*m_dogs.FindIndex("d-uniq"), {bella, "Replace Link", "Who?", nullptr}), edda);
}

TEST_F(RecordPicker, AnImportMayGiveAMotherAnyFather) {
    const int bella = AddDog({.name = "Bella"}), abel = AddDog({.name = "Abel", .isMale = TRUE});
    AddDog({.name = "Cid", .mother = bella});
    const CSteps steps{[] { Press(VK_RETURN); }};
    const CEngineHost host = MakeRecordWindowsHost();
    // Abel is male and would take the place of Cid's mother, but is accepted here without a
    // message. The call in the test above, which proposes nobody, refuses such a choice.
    EXPECT_EQ(host.pickRecord(*m_dogs.FindIndex("d-uniq"), {bella, "Resolve Ambiguous Link", "Who?", nullptr, abel}),
              abel);
}

TEST_F(RecordPicker, ALongPromptIsShownWhole) {
    AddDog({.name = "Bob"});
    CRecordPickerDlg dialog(CRecordPickerDlg::kAmbiguitySource, nullptr);
    dialog.m_index = m_dogs.FindIndex("d-uniq");
    dialog.SetPrompt("One\nTwo\n\nFour\nFive");
    // Opens the same object twice, as a layout that grows with the prompt must not grow again the
    // second time.
    for (int run = 0; run < 2; ++run) {
        const CSteps steps{[&] {
            const CRect prompt = dialog.GetDlgItem(40035)->GetWindowRect();
            // Four line breaks make five lines, the empty one included.
            EXPECT_EQ(prompt.Height(), 5 * CDC().GetTextExtent("x").cy);
            EXPECT_GT(dialog.GetDlgItem(40065)->GetWindowRect().top, prompt.bottom);
            Press(VK_ESCAPE);
        }};
        dialog.DoModal();
    }
}

TEST_F(RecordPicker, IsCancelledWithNothingToChoose) {
    CRecordPickerDlg dialog(CRecordPickerDlg::kReplaceLinkSource, nullptr);
    dialog.m_index = m_dogs.FindIndex("d-uniq");
    // There are no dogs, so the dialog has to cancel itself; no step would close it.
    EXPECT_EQ(dialog.DoModal(), IDCANCEL);
}

} // namespace
