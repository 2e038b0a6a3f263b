/*
 * Runs a dialog with a colour button, a font list, a style button and a text sample, and checks
 * what they hand back. CLooksDlg keeps the values as members, and its data exchange passes them to
 * and from the controls, so a test sets them before DoModal and reads them after. DoModal does not
 * return until the dialog closes, so clicks and keys are laid down beforehand as steps, and the
 * last step must close the dialog. The constructor adds the dialog text and the destructor takes
 * it away.
 */
#include "platform/data/base/scopes.h"
#include "platform/data/resources/ids.h"
#include "platform/window/dialogs/data_exchange.h"
#include "tests/driver/driver.h"
#include "ui/controls/looks/colour_button.h"
#include "ui/controls/looks/font_combo_box.h"
#include "ui/controls/looks/style_button.h"
#include "ui/controls/looks/style_options_page.h"
#include "ui/controls/looks/text_sample_button.h"
#include "ui/framework/dialogs/my_dialog.h"
#include "ui/framework/windows/window_functions.h"

#include <gmock/gmock.h>

namespace {

// These numbers must match the controls in the dialog text below. Each of the two owner-drawn
// choosers stands right after its box, 101 after 100 and 104 after 103, and the exchange calls are
// given just the number of the box.
enum : int { kColourEdit = 100, kColourButton, kFontCombo, kStyleBox, kStyleButton, kSample };

// The option is one bit of the first mask word, so number must stay below 32. A text that is not
// empty marks an option with settings of its own.
CDisplayOption Option(int number, const char *label, int flags = 0, bool hasSettings = false) {
    CDisplayOption option{.label = label, .flags = flags};
    option.mask[0] = 1u << number;
    option.texts[0] = hasSettings ? "x" : "";
    return option;
}

class CLooksDlg : public CMyDialog {
public:
    CLooksDlg() : CMyDialog(9001) {
        AddResourceSource("dialogs", R"(
dialog 9001 220 110 "Looks"
  static - 5 7 40 8 "&Colour:"
  edit 100 50 5 90 12 readonly
  button 101 140 5 14 12 ownerdraw
  droplist 102 50 22 140 120 sorted
  edit 103 50 39 110 12 readonly
  button 104 160 39 50 12 ownerdraw "Change"
  button 105 50 56 140 26 ownerdraw "Rex & Rosie"
  default 1 110 91 50 14 "OK"
  button 2 165 91 50 14 "Cancel"
)");
    }
    ~CLooksDlg() override { RemoveAddedResources(); }

    void DoDataExchange(CDataExchange *exchange) override {
        DDX_ColourButtonCreate(exchange, kColourEdit, m_colourButton, "", "Transparent");
        DDX_Colour(exchange, kColourEdit, m_colour);
        DDX_FontName(exchange, kFontCombo, m_fonts, m_face, m_fixedPitch);
        DDX_StyleButtonCreate(exchange, kStyleBox, m_styleButton, "",
                              {.options = &m_options, .alignmentChoosable = TRUE});
        DDX_Style(exchange, kStyleBox, m_style);
        DDX_Control(exchange, kSample, m_sample);
    }

    COLORREF m_colour = RGB(0, 0, 139);
    CString m_face = "Liberation Sans";
    BOOL m_fixedPitch = FALSE;
    CDisplayStyleOptions m_options;
    CDisplayStyle m_style;
    CColourButton m_colourButton;
    CFontComboBox m_fonts;
    CStyleButton m_styleButton;
    CTextSampleButton m_sample;
};

// The cast to a reference throws if the dialog on top is not a property sheet, so call it while
// the sheet is open.
CPropertySheet &GetSheet() { return dynamic_cast<CPropertySheet &>(*GetModalOwner()); }

// Starting from dark blue, Left reaches the cell for the automatic colour, while Down and then Up
// ends on white instead of back at the start. Escape drops the walk and keeps the old colour.
TEST(ColourButton, KeysWalkTheRingOfCells) {
    const struct {
        std::vector<int> keys;
        COLORREF chosen;
        const char *shown;
    } cases[] = {
        {{VK_RETURN}, RGB(0, 0, 139), "Dark blue"},
        {{VK_LEFT, VK_RETURN}, kAutomaticColour, "Transparent"},
        {{VK_DOWN, VK_UP, VK_RETURN}, RGB(255, 255, 255), "White"},
        {{VK_RIGHT, VK_RIGHT, VK_DOWN, VK_RIGHT, VK_DOWN, VK_RETURN}, RGB(0, 0, 0), "Black"},
        {{VK_LEFT, VK_ESCAPE}, RGB(0, 0, 139), "Dark blue"},
    };
    for (const auto &[keys, chosen, shown] : cases) {
        CLooksDlg dialog;
        CSteps steps{[&] {
            Click(dialog, kColourButton);
            EXPECT_FALSE(dialog.GetDlgItem(kColourEdit)->IsWindowEnabled());
            for (int key : keys)
                Press(key);
            EXPECT_TRUE(dialog.GetDlgItem(kColourEdit)->IsWindowEnabled());
            EXPECT_STREQ(dialog.GetDlgItemText(kColourEdit), shown);
            Click(dialog, IDOK);
        }};
        EXPECT_EQ(dialog.DoModal(), IDOK);
        EXPECT_EQ(dialog.m_colour, chosen) << shown;
    }
}

TEST(ColourButton, AClickChooses) {
    CLooksDlg dialog;
    CSteps steps{[&] {
        SavePicture(dialog, "looks");
        Click(dialog, kColourButton);
        // The open popup holds the focus, which is how the test gets hold of it. Cell 34 is the
        // dark magenta one.
        const auto &popup = dynamic_cast<CColourPopup &>(*CWnd::GetFocus());
        SavePicture(popup, "colour_popup");
        Click(popup, popup.GetCellRect(34).CenterPoint());
        EXPECT_STREQ(dialog.GetDlgItemText(kColourEdit), "Dark magenta");
        Click(dialog, IDOK);
    }};
    dialog.DoModal();
    EXPECT_EQ(dialog.m_colour, RGB(128, 0, 128));
}

// A face that the list may not contain must come back unchanged, not be replaced by a near match
// or an empty name.
TEST(FontCombo, AMereOkKeepsTheFace) {
    for (const char *face : {"Liberation Sans", "Garamond Of Old"}) {
        CLooksDlg dialog;
        dialog.m_face = face;
        CSteps steps{[&] { Click(dialog, IDOK); }};
        dialog.DoModal();
        EXPECT_STREQ(dialog.m_face, face);
    }
}

TEST(FontCombo, FixedPitchLeavesTheOthersOut) {
    CLooksDlg dialog;
    dialog.m_fixedPitch = TRUE;
    // An unfinished name: among the fixed pitch faces it is completed to Liberation Mono.
    dialog.m_face = "Liberation M";
    CSteps steps{[&] {
        EXPECT_LT(dialog.m_fonts.FindStringExact(-1, "Liberation Sans"), 0);
        Click(dialog, IDOK);
    }};
    dialog.DoModal();
    EXPECT_STREQ(dialog.m_face, "Liberation Mono");
}

TEST(StyleButton, OfAnExclusiveGroupTheFirstStays) {
    CLooksDlg dialog;
    dialog.m_options.AddOption(Option(0, "Short", kFirstOfExclusive));
    dialog.m_options.AddOption(Option(1, "Medium"));
    dialog.m_options.AddOption(Option(2, "Long", kLastOfExclusive));
    // 5 is 101 in binary: options 0 and 2 are both on, though they belong to one exclusive group.
    // OK in the sheet leaves the first, Short.
    dialog.m_style.m_words[0] = 5;
    CSteps steps{
        [&] { Click(dialog, kStyleButton); },
        [&] { Click(GetSheet(), IDOK); },
        [&] { Click(dialog, kStyleButton); },
        [&] {
            // Chooses Medium, but Cancel must throw that away.
            Click(*GetSheet().GetActivePage(), CStyleOptionsPage::kFirstBoxId + 1);
            Click(GetSheet(), IDCANCEL);
        },
        [&] {
            EXPECT_STREQ(dialog.GetDlgItemText(kStyleBox), "Short");
            Click(dialog, IDOK);
        },
    };
    dialog.DoModal();
    EXPECT_STREQ(dialog.m_style.ToText(), "a7,5:1,3,2,a1000a0,sw");
}

TEST(StyleButton, TickedOptionsGetSettingsInTheOrderOfTheUser) {
    CLooksDlg dialog;
    for (int i = 0; i < 30; ++i)
        dialog.m_options.AddOption(Option(i, i == 0 ? "Hips & elbows" : "Born", i % 12 == 0 ? kStartsGroup : 0, true));
    dialog.m_style.m_words[0] = 3;
    CSteps steps{
        [&] { Click(dialog, kStyleButton); },
        [&] {
            const CWnd &options = *GetSheet().GetActivePage();
            // The style began as 3, so options 0 and 1 are on. The first click takes option 1 off
            // and the second puts 29 on, which leaves bits 0 and 29.
            Click(options, CStyleOptionsPage::kFirstBoxId + 1);
            Click(options, CStyleOptionsPage::kFirstBoxId + 29);
            SavePicture(GetSheet(), "style_options");
            GetSheet().SetActivePage(1);
            const CWnd &advanced = *GetSheet().GetActivePage();
            Click(advanced, 40096);
            Click(advanced, 40100);
            Click(advanced, 40101);
            Type(" HD ");
            SavePicture(GetSheet(), "style_advanced");
            Click(GetSheet(), IDOK);
        },
        [&] { Click(dialog, IDOK); },
    };
    dialog.DoModal();
    EXPECT_EQ(dialog.m_style.m_words[0], 1u | 1u << 29);
    // Option 29 comes before option 0, so the order is the user's and not that of the bits; the
    // blanks typed around HD are gone.
    EXPECT_EQ(dialog.m_style.m_choices,
              (CStringArray{CStyleChoice{29, ""}.ToText(), CStyleChoice{0, "HD", kAlignBottomLeft, 1}.ToText()}));
}

TEST(TextSampleButton, ASampleGoesToThePainterAndAClickToItsWindow) {
    CString painted;
    const CValueScope painter(g_textSampleHost.draw,
                              [&](CDC *, const CRect &, const CString &style, const CString &caption, COLORREF) {
                                  painted = style + ": " + caption;
                              });
    CLooksDlg dialog;
    dialog.m_sample.SetSampleStyle("bold");
    CSteps steps{[&] {
        // The window handle does not exist until the dialog is open, so this cannot be set before
        // DoModal. The click then sends IDOK as a command, which closes the dialog.
        dialog.m_sample.m_clickWindow = dialog.m_hWnd;
        dialog.m_sample.m_clickMessage = WM_COMMAND;
        dialog.m_sample.m_clickWParam = IDOK;
        Click(dialog, kSample);
    }};
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_STREQ(painted, "bold: Rex & Rosie");
}

TEST(TextSampleButton, HasOneColourEnabledAndAnotherDisabled) {
    COLORREF painted = 0;
    const CValueScope painter(g_textSampleHost.draw, [&](CDC *, const CRect &, const CString &, const CString &,
                                                         COLORREF colour) { painted = colour; });
    CLooksDlg dialog;
    dialog.m_sample.SetSampleStyle("bold");
    // Change and check stand in separate steps, so that the sample can be painted in between.
    CSteps steps{[&] { dialog.m_sample.SetColours(RGB(255, 0, 0), RGB(0, 0, 255)); },
                 [&] {
                     EXPECT_EQ(painted, RGB(255, 0, 0));
                     dialog.m_sample.EnableWindow(FALSE);
                 },
                 [&] {
                     EXPECT_EQ(painted, RGB(0, 0, 255));
                     dialog.EndDialog(IDOK);
                 }};
    EXPECT_EQ(dialog.DoModal(), IDOK);
}

} // namespace
