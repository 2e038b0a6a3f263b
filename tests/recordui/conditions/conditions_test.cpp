/*
 * Drives the dialogs that edit search conditions and sort orders, and checks the result mostly
 * through the text that describes it. The dialogs are modal: a test lays out its steps first, and
 * they run inside DoModal, EditCondition or EditSortComponent, one step for each dialog opened.
 * Find lets the user choose the field, and for a link also a field of the linked record, and swaps
 * the page below to suit; the other dialogs edit a condition or order that already has its field.
 */
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "fields/links/dynamic_reference.h"
#include "fields/text/text_compare_data.h"
#include "recordui/conditions/field_compare_dlg.h"
#include "recordui/conditions/field_match_dlg.h"
#include "recordui/search/find_dialogs.h"
#include "tests/recordui/conditions/field_dialogs.h"
#include "ui/framework/dialogs/dialog_exchange.h"

#include <gmock/gmock.h>

namespace {

constexpr int kFieldCombo = 39455, kLinkedCombo = 40032, kPattern = 40162;

class Conditions : public CKennelTest {
protected:
    template <class Data> CString Describe(const Data &data) {
        CString text;
        data.Describe(text, m_dogs);
        return text;
    }
    CFindRecordDlg m_find{m_dogs, nullptr};
};

TEST_F(Conditions, AMereOkKeepsTheConditionOfEveryType) {
    for (int fieldId : FindFieldOfEachType(m_dogs, m_dogs.Schema().m_visibleMatchFields)) {
        const auto condition = MakeCondition(m_dogs, fieldId);
        const CString type = FormatIntText(int(condition->GetClass()));
        // The first step fills in what a fresh condition lacks, as a text pattern can't stay
        // blank. The second only clicks OK, so any difference from the clone was made by the
        // dialog itself.
        const CSteps steps{
            [&] {
                SavePicture(Top(), "match_" + type);
                if (Top().GetDlgItem(kPattern))
                    TypeInto(Top(), kPattern, "Rex");
                Click(Top(), IDOK);
            },
            [&] { Click(Top(), IDOK); },
        };
        EXPECT_TRUE(EditCondition(*condition, m_dogs, nullptr));
        const std::unique_ptr<CFieldMatchData> before(condition->Clone());
        EXPECT_TRUE(EditCondition(*condition, m_dogs, nullptr));
        EXPECT_TRUE(condition->IsEqual(*before)) << type;
    }
    CDynamicReferenceFieldMatchData dynamic;
    // No steps are left at this point: this kind of condition has to be turned down without a
    // dialog.
    EXPECT_FALSE(EditCondition(dynamic, m_dogs, nullptr));
}

TEST_F(Conditions, BadValuesAreRefusedOnlyWhenTheyCount) {
    const std::map<FieldClass, int> edits = {{FieldClass::Text, kPattern},
                                             {FieldClass::Currency, 39152},
                                             {FieldClass::Date, 39162},
                                             {FieldClass::TimeOfDay, 40219},
                                             {FieldClass::Int, 39799}};
    for (int fieldId : FindFieldOfEachType(m_dogs, m_dogs.Schema().m_visibleMatchFields)) {
        const auto condition = MakeCondition(m_dogs, fieldId);
        const auto edit = edits.find(condition->GetClass());
        if (edit == edits.end())
            continue;
        const CSteps steps{[&] {
            // A blank is the bad value for text, which would accept any word; the other types get
            // a word they can't read.
            TypeInto(Top(), edit->second, edit->second == kPattern ? " " : "what?");
            m_messages.Expect("");
            Click(Top(), IDOK);
            EXPECT_EQ(CWnd::GetFocus()->GetDlgCtrlID(), edit->second);
            // The bad text is still in the box, but with No Value chosen it is disabled and must
            // no longer hold up OK.
            Click(Top(), kMatchNoValue);
            EXPECT_FALSE(Top().GetDlgItem(edit->second)->IsWindowEnabled());
            Click(Top(), IDOK);
        }};
        EXPECT_TRUE(EditCondition(*condition, m_dogs, nullptr));
        EXPECT_STREQ(Describe(*condition), "No Value");
    }
}

TEST_F(Conditions, FindPutsThePageIntoItsTabOrderAndKeepsWhatWasTyped) {
    const CSteps steps{[&] {
        ChooseField(m_find, kFieldCombo, field::Name);
        TypeInto(m_find, kPattern, "rex");
        ChooseField(m_find, kFieldCombo, field::DateOfBirth);
        m_find.GotoDlgCtrl(m_find.GetDlgItem(kFieldCombo));
        std::vector<int> stops;
        // Starting from the field list, eight tabs must pass through the controls of the date page
        // before they reach OK (1) and Cancel (2). A page placed last in the window order would
        // come after the buttons.
        while (stops.size() < 8)
            Press(VK_TAB), stops.push_back(CWnd::GetFocus()->GetDlgCtrlID());
        EXPECT_THAT(stops, testing::ElementsAre(39459, 39162, kNoId, 39163, 40024, 1, 2, 57670));
        // The detour to a date replaced the text page; the pattern typed before it must be back
        // without being typed again.
        ChooseField(m_find, kFieldCombo, field::Name);
        Click(m_find, IDOK);
    }};
    EXPECT_EQ(m_find.DoModal(), IDOK);
    EXPECT_STREQ(Describe(*m_find.m_condition), "'rex', left match, ignore case");
}

TEST_F(Conditions, FindTakesItsKindFromItsOwnButtons) {
    constexpr int kUserCount = 22;
    const CSteps steps{[&] {
        ChooseField(m_find, kFieldCombo, kUserCount);
        TypeInto(m_find, 39799, "");
        m_messages.Expect("A number is expected here");
        Click(m_find, IDOK);
        EXPECT_EQ(CWnd::GetFocus()->GetDlgCtrlID(), 39799);
        // An empty number is refused only while a number is asked for. After this click the same
        // empty box no longer matters, and OK stores the kind.
        Click(m_find, kMatchAnyValue);
        Click(m_find, IDOK);
    }};
    EXPECT_EQ(m_find.DoModal(), IDOK);
    EXPECT_EQ(m_find.m_condition->m_kind, CFieldMatchData::AnyValue);
    EXPECT_EQ(m_find.m_condition->m_fieldId, kUserCount);
}

TEST_F(Conditions, WhatIsTypedFirstIsTheValueOfALinkToo) {
    const auto condition = MakeCondition(m_dogs, field::Father);
    m_find.m_condition.reset(condition->Clone());
    // Nothing sets the focus before typing, so the text arrives only if the dialog opens with the
    // value box focused. The same step serves Find and then the editor of a single condition.
    const auto typeIt = [] { Type("Rex"), Click(Top(), IDOK); };
    const CSteps steps{typeIt, typeIt};
    m_find.DoModal();
    EditCondition(*condition, m_dogs, nullptr);
    for (const auto *edited : {m_find.m_condition.get(), condition.get()})
        EXPECT_STREQ(Describe(*edited), "Name, 'Rex', left match, ignore case");
}

TEST_F(Conditions, LinkedFieldsOfOneTypeShareTheirPageButNotItsWords) {
    const CSteps steps{[&] {
        ChooseField(m_find, kFieldCombo, field::Father);
        ChooseField(m_find, kLinkedCombo, field::Name);
        TypeInto(m_find, kPattern, "Rex");
        ChooseField(m_find, kLinkedCombo, field::Sex);
        ChooseField(m_find, kLinkedCombo, field::Status);
        // Sex and Status are of one type and use the same page, so its labels have to be renewed
        // even when the page itself stays.
        EXPECT_STREQ(ReplaceChar(m_find.GetDlgItemText(39068), '&', ""), "Neuter");
        ChooseField(m_find, kFieldCombo, field::Name);
        // The text typed for the father's name belongs to the link and mustn't turn up for the
        // dog's own name. Back at the link, it is carried from Name to Breed, as the final
        // description shows.
        EXPECT_STREQ(m_find.GetDlgItemText(kPattern), "");
        ChooseField(m_find, kFieldCombo, field::Father);
        ChooseField(m_find, kLinkedCombo, field::Breed);
        Click(m_find, IDOK);
    }};
    m_find.DoModal();
    EXPECT_STREQ(Describe(*m_find.m_condition), "Breed, 'Rex', left match, ignore case");
}

TEST_F(Conditions, AThousandChangesOfFieldLeaveNoWindowBehind) {
    const std::vector<int> fields = FindFieldOfEachType(m_dogs, m_dogs.Schema().m_visibleMatchFields);
    const std::vector<int> inner = FindFieldOfEachType(m_dogs, m_dogs.Schema().m_linkedSortFields);
    const CSteps steps{[&] {
        ChooseField(m_find, kFieldCombo, field::Name);
        // Counted with Name chosen and compared with Name chosen again, so that the difference
        // between pages doesn't distort the result. A window left behind at each change would add
        // hundreds.
        const int before = CountChildren(m_find);
        for (int i = 0; i < 500; ++i) {
            ChooseField(m_find, kFieldCombo, fields[i % fields.size()]);
            // Pictures are taken only on the first pass through the fields; later passes would
            // show the same pages.
            if (i < std::ssize(fields))
                SavePicture(m_find, "find_" + FormatIntText(i));
        }
        ChooseField(m_find, kFieldCombo, field::Mother);
        for (int i = 0; i < 500; ++i) {
            ChooseField(m_find, kLinkedCombo, inner[i % inner.size()]);
            if (i < std::ssize(inner))
                SavePicture(m_find, "find_link_" + FormatIntText(i));
        }
        ChooseField(m_find, kFieldCombo, field::Name);
        EXPECT_EQ(CountChildren(m_find), before);
        Press(VK_ESCAPE);
    }};
    EXPECT_EQ(m_find.DoModal(), IDCANCEL);
}

TEST_F(Conditions, ALinkSortsByTheChosenFieldUnlessCancelled) {
    const auto component = MakeSortComponent(m_dogs, field::Father);
    // Cancel comes first, so the check at the top of the second pass also proves that the
    // cancelled changes didn't reach the order.
    for (int button : {IDCANCEL, IDOK}) {
        EXPECT_STREQ(Describe(*component), "Name, ascending");
        const CSteps steps{[&] {
            ChooseField(Top(), 40031, field::DateOfBirth);
            Click(Top(), 39451);
            SavePicture(Top(), "compare_link");
            Click(Top(), button);
        }};
        EXPECT_EQ(EditSortComponent(*component, m_dogs, nullptr), button == IDOK);
    }
    EXPECT_STREQ(Describe(*component), m_dogs.GetFieldLabel(field::DateOfBirth) + ", descending");
}

// A text order with one option of its own: check box 100 in dialog template 9001, bound to the
// order's options. Clone is overridden to return this class; a copy made as the base class would
// lose the option controls.
class CTextOrderWithOptions : public CTextFieldCompareData, public CSortOptions {
public:
    using CTextFieldCompareData::CTextFieldCompareData;
    CTextOrderWithOptions *Clone() const override { return new CTextOrderWithOptions(*this); }
    UINT GetOptionsTemplateId() const override { return 9001; }
    void ExchangeOptionControls(CDataExchange *exchange, BOOL) override { DDX_Check(exchange, 100, m_options); }
};

TEST_F(Conditions, OptionsOfTheLinkedTypeComeAndGoWithIt) {
    // The template exists only as this text, so it has to be added before the dialog opens and
    // removed once it has closed.
    AddResourceSource("dialogs",
                      "dialog 9001 100 40\n  check 100 5 5 90 10 \"From the end\"\n  default 1 5 20 50 14 \"OK\"\n");
    CReferenceFieldCompareData link(field::Father, std::make_unique<CTextOrderWithOptions>(field::Name));
    const CSteps steps{[&] {
        Click(Top(), 100);
        // Sex isn't a text, so the check box must vanish. Breed is one again, and the option
        // ticked under Name has to come back with it: the nested order ends with Breed and options
        // of 1.
        ChooseField(Top(), 40031, field::Sex);
        EXPECT_FALSE(Top().GetDlgItem(100));
        ChooseField(Top(), 40031, field::Breed);
        Click(Top(), IDOK);
    }};
    EXPECT_TRUE(EditSortComponent(link, m_dogs, nullptr));
    EXPECT_EQ(link.GetNested()->m_fieldId, field::Breed);
    EXPECT_EQ(dynamic_cast<const CTextFieldCompareData &>(*link.GetNested()).m_options, 1);
    RemoveAddedResources();
}

} // namespace
