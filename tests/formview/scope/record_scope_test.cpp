/*
 * Checks which dogs an output covers, first by walking a CRecordScope in each of its kinds, then
 * through the output dialog, whose choice ends up in m_scope. The kennel holds two dogs and the
 * gap left by a third.
 */
#include "formview/scope/output_dlg.h"
#include "tests/driver/driver.h"
#include "tests/records/kennel.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class RecordScope : public CKennelTest {
protected:
    // Runs after the members are initialised, so all three dogs exist before one is deleted.
    RecordScope() { m_dogs.DeleteRecordByNumber(m_gone); }

    // Zoe is added before the dog whose name begins with A, so the order of numbers and the order
    // of names differ. The special characters must show up unchanged in the dialog.
    const int m_zoe = AddDog({.name = "Zoe"}), m_gone = AddDog({.name = "Gone"}),
              m_abe = AddDog({.name = "A&b ~c~ %s"});
    CRegisterIndex *const m_byName = m_dogs.FindIndex("");
};

TEST_F(RecordScope, EachKindIsWalkedInItsOwnOrder) {
    CRecordScope scope(m_byName, m_zoe, CRecordScope::kDefault);
    scope.m_recordSet.SetUsed(m_abe);
    // Neither sorted nor freed of duplicates: the walk must return it just as it is.
    scope.m_recordArray = {m_abe, m_zoe, m_abe};
    const std::pair<int, std::vector<int>> cases[] = {{scope.m_kind, {m_zoe}},
                                                      {CRecordScope::kListed, {m_abe, m_zoe}},
                                                      {CRecordScope::kAll, {m_zoe, m_abe}},
                                                      {CRecordScope::kSet, {m_abe}},
                                                      {CRecordScope::kArray, scope.m_recordArray}};
    for (const auto &[kind, expected] : cases) {
        scope.m_kind = kind;
        EXPECT_EQ(scope.GetRecordNos(), expected) << kind;
        EXPECT_EQ(scope.GetCount(), int(expected.size())) << kind;
    }
    scope.m_kind = CRecordScope::kListed;
    // TRUE walks backwards, and the end is marked by kNoRecord. Braces guarantee evaluation from
    // left to right, so the calls run in the order written.
    EXPECT_THAT((std::vector{scope.First(TRUE), scope.Next(), scope.Next()}), ElementsAre(m_zoe, m_abe, kNoRecord));
}

TEST_F(RecordScope, TheDialogProposesAllWhenNoneIsListed) {
    // The index lists no dog, so kListedOrAll falls back to all of them.
    COutputDlg dialog(456, nullptr, m_dogs.FindIndex("subset"), m_abe, CRecordScope::kListedOrAll);
    const CSteps steps{[&] {
        EXPECT_EQ(dialog.GetWindowText(), "Delete Dogs");
        EXPECT_EQ(dialog.GetDlgItemText(COutputDlg::kScopeCombo), "All dogs in the current database (2)");
        // Home moves to the first entry, the current dog alone.
        Press(VK_HOME);
        EXPECT_EQ(dialog.GetDlgItemText(COutputDlg::kScopeCombo), "The currently selected dog, only (A&b ~c~ %s)");
        Press(VK_RETURN);
    }};
    EXPECT_TRUE(dialog.RunModal());
    EXPECT_THAT(dialog.m_scope.GetRecordNos(), ElementsAre(m_abe));
}

} // namespace
