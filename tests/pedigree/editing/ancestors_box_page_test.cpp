/*
 * Drives the property sheet of an ancestors box as a user would and then checks the settings left
 * in the box. Edit queues the steps and opens the sheet; the steps run while EditProperties is
 * still waiting, and the effect of a changed count is checked in the step after it. Top looks up
 * the current window at each call, so the same helper also reaches a dialog opened from the sheet.
 */
#include "pedigree/editing/ancestors_box_page.h"

#include "platform/data/base/checked_cast.h"
#include "platform/data/base/scopes.h"
#include "tests/driver/driver.h"
#include "tests/records/kennel.h"
#include "text/details/details_options.h"
#include "ui/controls/config_items/config_item_windows.h"
#include "ui/framework/drawing/item_face.h"

#include <gmock/gmock.h>

namespace {

enum {
    kCentreText = 40131,
    kNorthWestText = 40135,
    kSouthWestText = 40138,
    kUniformColour = 41059,
    kGenderCoded = 41061,
    kMaleColour,
    kFirstWidth = 41374,
    kFirstDescription,
    kFirstChange,
    kCount = 41539,
    kThickness = 41563,
    kSideways,
    kResetStyles = 41566,
    kResetWidths,
    kFirstAdvanced,
};
// Width, description and change button of a row have successive ids, and the next row begins 4
// higher: the width of row 5 is 41374 + 5 * 4 = 41394. The advanced boxes lie 1 apart instead.
constexpr int kNextRow = 4;

class AncestorsBoxPage : public CKennelTest {
protected:
    AncestorsBoxPage() { m_box.m_chart.SetGenerations(5, 3); }

    const CValueScope<CConfigItemHost> m_windows{g_configItemHost, MakeConfigItemHost({})};
    BOOL Edit(std::initializer_list<CSteps::Step> steps) {
        // Must exist before EditProperties is called, which does not return until a step closes
        // the sheet.
        const CSteps running(steps);
        return m_box.EditProperties(m_form, m_dogs, kNoRecord, nullptr, {});
    }
    void ExpectRefusal(const char *message, int id) {
        // The message has to be announced before Accept triggers it. The focus must end on the
        // field at fault, where callers then type the correction.
        m_messages.Expect(message);
        Accept();
        EXPECT_EQ(CWnd::GetFocus(), Page().GetDlgItem(id)) << message;
    }
    static CWnd &Top() { return *GetModalOwner(); }
    static CPropertySheet &Sheet() { return checked_cast<CPropertySheet &>(Top()); }
    static CWnd &Page() { return *Sheet().GetActivePage(); }
    static bool IsEnabled(int id) { return Page().GetDlgItem(id)->IsWindowEnabled(); }
    static void Accept() { Click(Top(), IDOK); }

    // Declared before m_box, whose initialiser adds the box to this form. The form owns the box
    // and has to outlive the reference.
    CForm m_form;
    CAncestorsBox &m_box =
        checked_cast<CAncestorsBox &>(*m_form.FindBoxByNumber(m_form.AddBox(std::make_unique<CAncestorsBox>())));
};

TEST_F(AncestorsBoxPage, EachGenerationNeedsAWidth) {
    EXPECT_FALSE(Edit({[] { SavePicture(Top(), "box_ancestors"), Accept(); }}));
    EXPECT_TRUE(Edit({
        [] { Page().SetDlgItemText(kCount, "9"); },
        [] {
            EXPECT_FALSE(IsEnabled(kResetWidths) || IsEnabled(kFirstAdvanced + 5));
            Page().SetDlgItemText(kCount, "6");
        },
        [this] {
            EXPECT_TRUE(IsEnabled(kFirstAdvanced + 5) && !IsEnabled(kFirstChange + 6 * kNextRow));
            Page().SetDlgItemText(kFirstWidth + 5 * kNextRow, "0");
            ExpectRefusal("percentage between 1% and 100% is expected", kFirstWidth + 5 * kNextRow);
            // The focus is still on the sixth width. 1 is within the range, so the page goes on to
            // the sum and reports that at the first width.
            Type("1");
            ExpectRefusal("The widths given here must add up to 100", kFirstWidth);
            Click(Page(), kResetWidths);
            Page().SetDlgItemText(kThickness, "-1");
            ExpectRefusal("A positive measurement is expected here", kThickness);
            Type("0.01");
            Accept();
        },
    }));
    const int expected[] = {13, 15, 17, 17, 18, 20};
    ASSERT_EQ(m_box.m_chart.m_count, 6);
    for (int generation = 0; generation < 6; ++generation)
        EXPECT_EQ(m_box.m_chart.m_widths[generation].GetDouble(), expected[generation]);
    // The chart began with five generations, so the sixth took over the details of the fifth.
    EXPECT_EQ(m_box.m_chart.m_styles[5], m_box.m_chart.m_styles[4]);
}

TEST_F(AncestorsBoxPage, WidthsAndDetailsFollowTheNumberOfGenerations) {
    const auto getWidths = [] {
        std::vector<CString> widths;
        for (int row = 0; row < kMostGenerations && IsEnabled(kFirstWidth + row * kNextRow); ++row)
            widths.push_back(Page().GetDlgItemText(kFirstWidth + row * kNextRow));
        return widths;
    };
    const auto setCount = [](const char *count) { return [=] { Page().SetDlgItemText(kCount, count); }; };
    const CDisplayStyle own; // nothing but the name
    // The fifth generation is about to be hidden by a count of 4, and its style has to come back
    // unchanged.
    m_box.m_chart.m_styles[4] = own;
    EXPECT_TRUE(Edit({
        setCount("4"),
        [&] { EXPECT_THAT(getWidths(), testing::ElementsAre("21%", "22%", "25%", "32%")); },
        setCount("6"),
        [&] {
            EXPECT_THAT(getWidths(), testing::ElementsAre("13%", "15%", "17%", "17%", "18%", "20%"));
            // The typed widths still make 100: 23 + 15 + 17 + 17 + 18 + 10. A seventh generation
            // then takes 14 and leaves them 86, so 23 becomes 19.78, shown as 20%, and 10 becomes
            // 8.6, shown as 9%.
            Page().SetDlgItemText(kFirstWidth, "23");
            Page().SetDlgItemText(kFirstWidth + 5 * kNextRow, "10%");
        },
        setCount("7"),
        [&] { EXPECT_THAT(getWidths(), testing::ElementsAre("20%", "13%", "14%", "15%", "15%", "9%", "14%")); },
        setCount("6"),
        [&] { EXPECT_THAT(getWidths(), testing::ElementsAre("23%", "15%", "17%", "17%", "18%", "10%")); },
        setCount("3"),
        [&] { EXPECT_THAT(getWidths(), testing::ElementsAre("42%", "27%", "31%")); },
        setCount("7"),
        [&] { Page().SetDlgItemText(kFirstWidth, "120,5%"); },
        setCount("8"),
        [&] { EXPECT_THAT(getWidths(), testing::ElementsAre("53%", "5%", "6%", "7%", "6%", "4%", "7%", "12%")); },
        setCount("6"),
        [&] {
            // Back at six, the widths typed for six return exactly, whatever was shown or typed
            // for other counts in between.
            EXPECT_THAT(getWidths(), testing::ElementsAre("23%", "15%", "17%", "17%", "18%", "10%"));
            Click(Page(), kResetWidths);
        },
        setCount("5"),
        [&] {
            EXPECT_THAT(getWidths(), testing::ElementsAre("15%", "15%", "20%", "25%", "25%"));
            Accept();
        },
    }));
    EXPECT_EQ(m_box.m_chart.m_styles[4], own);
    // Resetting while four generations are shown also discards the hidden style of the fifth,
    // which then follows the fourth.
    EXPECT_TRUE(Edit({setCount("4"), [] { Click(Page(), kResetStyles); }, setCount("5"), Accept}));
    EXPECT_EQ(m_box.m_chart.m_styles[4], m_box.m_chart.m_styles[3]);
}

TEST_F(AncestorsBoxPage, ColoursAreBySexOrUniform) {
    Edit({[] {
        EXPECT_TRUE(IsEnabled(kUniformColour) && !IsEnabled(kMaleColour));
        Click(Page(), kGenderCoded);
        EXPECT_TRUE(!IsEnabled(kUniformColour) && IsEnabled(kMaleColour));
        Page().SetDlgItemText(kSideways, "2");
        Accept();
    }});
    EXPECT_TRUE(m_box.m_chart.m_genderCoded);
    EXPECT_EQ(m_box.m_chart.m_sidewaysColumns, 2);
}

TEST_F(AncestorsBoxPage, AnAdvancedRowBeginsAsItWasShownAndMayNotBeEmpty) {
    // Taken before editing, as the box itself makes it. Row 2 is switched to advanced but its text
    // is not edited, so it must keep exactly this.
    const CTextAreas shown = m_box.GetGenerationText(2);
    m_messages.Expect("You have not given any data for this generation");
    Edit({
        [] {
            Click(Page(), kFirstAdvanced + 1);
            Press(VK_TAB);
            EXPECT_EQ(CWnd::GetFocus(), Page().GetDlgItem(kFirstWidth + 2 * kNextRow));
            Click(Page(), kFirstAdvanced + 2);
            Sheet().SetActivePage(0), Sheet().SetActivePage(2), Settle();
            EXPECT_STREQ(Page().GetDlgItemText(kFirstDescription + kNextRow), "Custom");
            SavePicture(Top(), "box_ancestors_advanced");
            Click(Page(), kFirstChange + kNextRow);
        },
        [] {
            // Top is now the dialog of the generation. With these three texts empty it refuses to
            // close, so the next step can still fill one in.
            for (const int id : {kCentreText, kNorthWestText, kSouthWestText})
                Top().SetDlgItemText(id, "");
            Accept();
        },
        [] { Top().SetDlgItemText(kCentreText, "<Name>"), Accept(); },
        Accept,
    });
    EXPECT_STREQ(m_box.GetGenerationText(1)[kCentre].text, "<Name>");
    EXPECT_STREQ(m_box.GetGenerationText(1)[kTopLeft].text, "");
    EXPECT_TRUE(m_box.m_customTexts[2] == shown);

    EXPECT_TRUE(Edit({[] { Click(Page(), kResetStyles), Accept(); }}));
    EXPECT_FALSE(m_box.m_customTexts[1] || m_box.m_chart.m_styles[0].IsOn(option::Breed));
}

TEST_F(AncestorsBoxPage, TheDetailsOfAGenerationAreChosen) {
    Edit({
        [] { Click(Page(), kFirstChange + kNextRow); },
        [] { Press(VK_SPACE), Accept(); },
        Accept,
    });
    // Space toggled the option that had the focus when the dialog opened. The generation in row 0
    // must not change with it.
    EXPECT_TRUE(m_box.m_chart.m_styles[1].IsOn(option::Labels));
    EXPECT_FALSE(m_box.m_chart.m_styles[0].IsOn(option::Labels));
}

} // namespace
