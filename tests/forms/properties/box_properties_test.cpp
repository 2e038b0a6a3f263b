/*
 * Opens the property sheet of one box of a sample certificate, works its controls as a user would,
 * and then checks what the form has stored. Edit hands a list of steps to CSteps and calls the
 * modal EditProperties, so the steps run while that call waits, and the checks after it see the
 * finished form. A step that opens a further window ends there, and the next one acts on the
 * window that is then on top. Messages are announced to a message script before the action that
 * raises them. gtest makes a new fixture, and so a new form, for each test.
 */
#include "tests/forms/sample_forms.h"

#include "core/program/preferences.h"
#include "forms/frames/frame_style_editor.h"
#include "forms/kinds/logo_box.h"
#include "forms/kinds/text_areas_box.h"
#include "forms/properties/box_property_sheet.h"
#include "pictures/preview/picture_wnd.h"
#include "platform/data/base/scopes.h"
#include "tests/core/program/message_script.h"
#include "tests/driver/driver.h"
#include "tests/records/kennel.h"
#include "ui/controls/config_items/config_item_windows.h"
#include "ui/framework/dialogs/my_dialog.h"
#include "ui/framework/drawing/item_face.h"

namespace {

// Page indexes of the sheet. It opens at kOwn, so steps that work on that page need no Show first.
enum { kGeneral, kBorder, kOwn };

class BoxProperties : public CKennelTest {
protected:
    // Members are initialised before this body runs, so m_dog is already a record when its picture
    // is set here.
    BoxProperties() {
        MakeCertificate(m_form);
        EditRecord(m_dogs, m_dog, [](CRecord &record) {
            record.SetText(field::Picture, SOURCE_DIR "/resources/samples/Windermoor Bramble.jpg");
        });
    }

    // Held as a member so that the replaced host stays in force for as long as the fixture lives,
    // not just for one call of Edit.
    const CValueScope<CConfigItemHost> m_windows{g_configItemHost, MakeConfigItemHost({})};

    CBox &Get(const char *name) { return *m_form.FindBox(name); }
    template <class Kind> Kind &Get(const char *name) { return checked_cast<Kind &>(*m_form.FindBox(name)); }
    // The result tells whether the box was changed: accepting an untouched sheet gives FALSE, and
    // so does cancelling. The steps have to be in place before the call, as EditProperties returns
    // only when the sheet has closed.
    BOOL Edit(const char *name, std::initializer_list<CSteps::Step> steps) {
        const CSteps running(steps);
        return Get(name).EditProperties(m_form, m_dogs, m_dog, nullptr, "Certificate");
    }

    // Asked anew at each call, because the top window changes when a step opens or closes a nested
    // one. Sheet and Page therefore work only while the sheet itself is on top.
    static CWnd &Top() { return *GetModalOwner(); }
    static CPropertySheet &Sheet() { return checked_cast<CPropertySheet &>(Top()); }
    static CWnd &Page() { return *Sheet().GetActivePage(); }
    static CWnd &Show(int page) {
        Sheet().SetActivePage(page);
        Settle();
        return Page();
    }
    // Setting a selection by code sends no notification, so CBN_SELCHANGE is sent by hand to make
    // the page react. A text that is not in the list fails the assertion, which leaves only this
    // helper; the calling step goes on.
    static void Choose(const CWnd &page, int id, const char *text) {
        const CListComboAdapter items(*page.GetDlgItem(id));
        ASSERT_GE(items.SetCurSel(items.FindText(text)), 0) << text;
        page.SendMessage(WM_COMMAND, MAKELONG(id, CBN_SELCHANGE), LPARAM(page.GetDlgItem(id)->m_hWnd));
        Settle();
    }
    static CString GetChoice(const CWnd &page, int id) {
        const CListComboAdapter items(*page.GetDlgItem(id));
        return items.GetText(items.GetCurSel());
    }
    static void Accept() { Click(Top(), IDOK); }

    CForm m_form;
    const int m_dog = AddDog({.name = "Rex"});
};

TEST_F(BoxProperties, LookingAtEveryPageChangesNothing) {
    // Each of these values is one that a page could spoil by writing back what it shows: a picture
    // path, style names and a very thin line.
    Get<CLogoBox>("Logo").m_logo.m_picturePath = "Crests\\Old.jpg";
    Get<CStaticTextBox>("Signature").GetContents().m_styleName = "Arial,12";
    Get<CTextAreasBox>("Remarks").m_data.m_areas[kLeft].styleName = "Deleted";
    Get("Picture").GetSettings().m_frameStyle.m_lines[0] = {.size = Inches(0.0035), .pictureStyle = "Vine"};
    for (const int unit : {1, 0}) {
        // The round is made under two unit settings, since a length that is turned into text and
        // back might be rounded in one of them only.
        const CValueScope inUnit(g_nMeasurementUnits, unit);
        for (const auto &box : m_form.GetBoxes()) {
            const auto look = [&] {
                EXPECT_EQ(Top().GetWindowText(), box->GetName() + " Box Properties");
                EXPECT_EQ(Sheet().GetActiveIndex(), kOwn);
                SavePicture(Top(), "box_" + box->GetName());
                // Goes from the first page to the last and back, so that each page is left at
                // least once before the sheet is accepted.
                for (const int page : {kGeneral, kBorder, kOwn, kBorder, kGeneral})
                    Show(page);
                SavePicture(Top(), "box_general");
                Accept();
            };
            EXPECT_FALSE(Edit(box->GetName(), {look})) << box->GetName().GetString();
        }
    }
}

// --- General

enum { kWidthAmount = 39078, kWidthMode = 39080, kWidthPercentage, kVerticalBox = 39092, kVerticalAnchor, kRename };

TEST_F(BoxProperties, OnlyTheFieldsOfTheChosenModeAreChecked) {
    // The refused Accept leaves the sheet open with the focus on the bad field, so the same step
    // can go on. 101 is still in the percentage field at the second Accept, but the mode is a
    // fixed amount by then and the field no longer counts.
    EXPECT_TRUE(Edit("Logo", {[this] {
                         CWnd &page = Show(kGeneral);
                         page.SetDlgItemText(kWidthPercentage, "101");
                         m_messages.Expect("percentage between 0% and 100%");
                         Accept();
                         EXPECT_EQ(CWnd::GetFocus(), page.GetDlgItem(kWidthPercentage));
                         Choose(page, kWidthMode, "Fixed amount");
                         page.SetDlgItemText(kWidthAmount, "2");
                         Accept();
                     }}));
    const CBoxSettings &settings = Get("Logo").GetSettings();
    // The width began as "ap33%"; the position, which no step touched, must keep its text.
    EXPECT_STREQ(settings.m_width.ToText(), "aa2 in");
    EXPECT_STREQ(settings.m_horizontalPosition.ToText(), "p0:aa0 in");
}

TEST_F(BoxProperties, ACircleKeepsThePage) {
    EXPECT_FALSE(Edit("Logo", {[this] {
                          // Logo is to hang below Signature, whose vertical rule "U3" refers to
                          // Picture, whose own rule "U1" refers back to Logo. That closes the
                          // circle, so the sheet must stay open and can only be cancelled here.
                          Choose(Show(kGeneral), kVerticalAnchor, "Below another box");
                          Choose(Page(), kVerticalBox, "Signature");
                          m_messages.Expect("circular dependencies on the position or size of 'Logo'");
                          Accept();
                          EXPECT_EQ(CWnd::GetFocus(), Page().GetDlgItem(kVerticalAnchor));
                          Click(Top(), IDCANCEL);
                      }}));
}

TEST_F(BoxProperties, ANewNameShowsAtOnce) {
    // The form has a box "Details", so this refusal also shows that names are compared without
    // regard to case.
    m_messages.Expect("'details' is already used - please use a different name");
    EXPECT_TRUE(Edit("Logo", {
                                 [] { Click(Show(kGeneral), kRename); },
                                 [] { Type("details\n"), Type("Crest\n"); },
                                 [] {
                                     // Title and list must know the new name before the sheet is
                                     // accepted. Leaving the page and coming back then shows that
                                     // it can be filled again under that name.
                                     EXPECT_STREQ(Top().GetWindowText(), "Crest Box Properties");
                                     EXPECT_GE(CListComboAdapter(*Page().GetDlgItem(kVerticalBox)).FindText("Crest"),
                                               0);
                                     Show(kBorder), Show(kGeneral);
                                     Accept();
                                 },
                             }));
    // The box must still be number 1, because the rules of other boxes refer to it by number and
    // not by name.
    EXPECT_EQ(m_form.FindBox("Crest"), m_form.FindBoxByNumber(1));
}

// --- Border

enum {
    // Control ids of the border page. An entry without a value is one more than the entry before
    // it, so kCornerPlace is 39482 and kLineMagnification 39498; a new entry in between would
    // shift those that follow.
    kCornerMagnification = 39481,
    kCornerPlace,
    kSetSeparately = 39487,
    kCornerSize,
    kCornerStyle = 39491,
    kLineDpi = 39493,
    kLineNumber = 39497,
    kLineMagnification,
    kLineSize = 39505,
    kLineStyle = 39509,
    kStandardFrames = 39513,
    kCustomised = 39516,
};

TEST_F(BoxProperties, ACustomisedFrameBeginsAsTheStandardOne) {
    EXPECT_TRUE(Edit("Details", {[] {
                         CWnd &page = Show(kBorder);
                         // MakeCertificate gave this box the standard single line frame, which the
                         // page has to recognise by its value and show by name.
                         EXPECT_STREQ(GetChoice(page, kStandardFrames), "Frame - Single Line");
                         Click(page, kCustomised);
                         page.SetDlgItemText(kLineNumber, "10");
                         page.SetDlgItemText(kLineSize, "0.01");
                         Accept();
                     }}));
    // Compared as a whole with a frame built by code, so a line number of 10 may leave no trace
    // beyond the size that was typed.
    CFrameStyle expected;
    expected.SetPlainFrame(Inches(0.01), Inches(0.02), RGB(0, 0, 0));
    EXPECT_TRUE(Get("Details").GetSettings().m_frameStyle == expected);
}

TEST_F(BoxProperties, ALengthThatCannotBeReadKeepsItsLineInSight) {
    // Two messages for the same text: one when the line number is changed while the size is
    // unreadable, one when the sheet is accepted.
    CMessageScript messages;
    messages.Expect("Invalid measurement");
    messages.Expect("Invalid measurement");
    Edit("Details", {[] {
             CWnd &page = Show(kBorder);
             Click(page, kCustomised);
             page.SetDlgItemText(kLineSize, "0,1x");
             page.SetDlgItemText(kLineNumber, "2");
             // The two texts are joined: number "1" followed by size "0,1x". The 2 that was just
             // typed has been turned back to 1, so the faulty size still stands beside the line it
             // belongs to.
             EXPECT_EQ(page.GetDlgItemText(kLineNumber) + page.GetDlgItemText(kLineSize), "10,1x");
             Accept();
             page.SetDlgItemText(kLineSize, "0,1 in");
             page.SetDlgItemText(kLineNumber, "2");
             Accept();
         }});
    EXPECT_EQ(Get("Details").GetSettings().m_frameStyle.m_lines[0].size, Inches(0.1));
}

TEST_F(BoxProperties, TheBorderPageLooksAsItWasLeft) {
    Edit("Details", {[] {
             CWnd &page = Show(kBorder);
             for (const int standard : {0, 9, 11, 14, 39}) {
                 Choose(page, kStandardFrames, GetStandardFrameStyleName(standard));
                 SavePicture(Top(), CString("box_border_" + std::to_string(standard)));
             }
             Click(page, kCustomised);
             // Customising starts from the standard frame chosen last, number 39. The place of the
             // corner is only a choice on the page, not part of the style, so it has to survive a
             // visit to another page.
             Choose(page, kCornerPlace, "South-East");
             Show(kGeneral), Show(kBorder);
             EXPECT_STREQ(GetChoice(page, kCornerPlace), "South-East");
             page.SetDlgItemText(kCornerSize, "0.2");
             Accept();
         }});
    const auto &corners = Get("Details").GetSettings().m_frameStyle.m_corners;
    // South-East is the corner at index 3. Only that one takes the new size; the corner at index 0
    // stays at 0.4.
    EXPECT_EQ(corners[3].size, Inches(0.2));
    EXPECT_EQ(corners[0].size, Inches(0.4));
}

TEST_F(BoxProperties, NoNumberUpsetsTheFrameOrTheForm) {
    // Nine rounds on the same form, so each one starts from the frame that the round before has
    // left.
    for (const char *style : {"Rectangle", "Ellipse", "Std-Ribbon"})
        for (const char *size : {"-1", "0.0001", "99999"}) {
            Edit("Details", {[=] {
                     CWnd &page = Show(kBorder);
                     Click(page, kCustomised);
                     // A sound size and both styles come first, so that the zeros and odd sizes
                     // below meet a frame that really has lines and corners to draw.
                     page.SetDlgItemText(kLineSize, "0.1");
                     Choose(page, kLineStyle, style);
                     Choose(page, kCornerStyle, "Std-Corner-Curly");
                     // Settle after each text lets the page and its preview deal with that value
                     // before the next one arrives.
                     for (const int id : {kLineDpi, kLineMagnification, kCornerMagnification})
                         page.SetDlgItemText(id, "0"), Settle();
                     for (const int id : {kLineSize, kCornerSize})
                         page.SetDlgItemText(id, size), Settle();
                     Accept();
                 }});
            // The sheet may cope with a value that drawing cannot, so the form is also laid out
            // and drawn with the resulting frame. The record is prepared before the layout, and
            // the layout made before the page is drawn.
            CPaperBitmap paper({600, 450});
            m_form.PrepareForRecord(&m_dogs, m_dog);
            ASSERT_TRUE(m_form.Layout(&m_dogs, &paper, paper.m_rect.Size()));
            m_form.DrawPage(&paper, {.pageRect = paper.m_rect});
        }
}

TEST_F(BoxProperties, AWideFrameIsPreviewedSmaller) {
    // A bare dialog around the editor, without a sheet, gives the test direct access to the
    // measures of the preview.
    struct CHost : CMyDialog {
        void DoDataExchange(CDataExchange *exchange) override { editor.DoDataExchange(exchange, style); }
        CFrameStyleEditor editor;
        CFrameStyle style;
    };
    for (const auto &[standard, inset] : {std::pair(14, 38), {11, 40}}) {
        CDialogSource source = *FindDialogSource(415);
        // The source is copied, so the child style is taken off for this test only. Without it the
        // dialog can stand as a window of its own.
        source.style &= ~WS_CHILD;
        CHost host;
        // Must be set before the window is created, since the first data exchange of a dialog
        // happens during its creation and carries the style into the editor.
        host.style = GetStandardFrameStyle(standard);
        ASSERT_TRUE(host.CreateIndirect(source));
        EXPECT_EQ(host.editor.GetPreview().band, 41);
        EXPECT_EQ(host.editor.GetPreview().insets, CRect(inset, inset, inset, inset));
        host.DestroyWindow();
    }
}

// --- Contents

TEST_F(BoxProperties, AStaticTextKeepsWhatHasNoControl) {
    enum { kPlacement = 40067, kJustification, kSideways, kText };
    CStaticTextContents &contents = Get<CStaticTextBox>("Signature").GetContents();
    // Begins with values for which the page has no control; they have to come through the editing
    // unchanged.
    ASSERT_TRUE(contents.FromText("a7,1,0,7,4:1,cDefault06tf"));
    Edit("Signature", {[] {
             Click(Page(), kText);
             Type("Hi  ");
             Choose(Page(), kJustification, "Right Justified");
             Choose(Page(), kPlacement, "South-East");
             Click(Page(), kSideways);
             Accept();
         }});
    // "7,4:1" and "Default" are as before. The two blanks typed after "Hi" are gone, and the
    // chosen justification, place and direction have replaced the old values.
    EXPECT_STREQ(contents.ToText(), "a7,1,2,7,4:1,cHiDefault27tt");
}

TEST_F(BoxProperties, EnterBeginsALineAndADoubleClickOpensALargerWindow) {
    enum { kEast = 40132, kWest = 40139 };
    // Enter has to reach the text field and not the OK button, or the sheet would close after "a".
    // The double click opens a nested window, which the second step fills and accepts; the last
    // step is Accept itself, now meant for the sheet.
    Edit("Remarks", {
                        [] { Click(Page(), kEast), Type("a\nb"), DoubleClick(Page(), kWest); },
                        [] {
                            EXPECT_STREQ(Top().GetWindowText(), "Edit Text");
                            Type("c"), Accept();
                        },
                        Accept,
                    });
    const CTextAreas &areas = Get<CTextAreasBox>("Remarks").m_data.m_areas;
    // The typed newline is stored as a carriage return and a line feed.
    EXPECT_STREQ(areas[kRight].text, "a\r\nb");
    EXPECT_STREQ(areas[kLeft].text, "c");
}

TEST_F(BoxProperties, ThePictureOfTheDogKeepsItsProportions) {
    Edit("Picture", {[] {
             // The preview is found by its class among the children of the page, so the test does
             // not depend on a control id.
             CWnd *child = Page().GetTopWindow();
             while (child && !dynamic_cast<CPictureWnd *>(child))
                 child = child->GetNextWindow();
             const CPicture &picture = checked_cast<CPictureWnd &>(*child).GetPicture();
             // The two scales are compared with each other and not with fixed sizes, so the
             // preview may be of any size as long as the ratio stays near 4:3.
             EXPECT_NEAR(picture.GetScaleX() / picture.GetScaleY(), 4.0 / 3, 0.01);
             Accept();
         }});
}

TEST_F(BoxProperties, ALogoPictureMustExist) {
    enum { kOtherPicture = 39852, kPath };
    Edit("Logo", {[this] {
             // The first Accept is refused because the file does not exist, and the focus goes to
             // the path. The sheet stays open for a second try with a picture that can be found.
             Click(Page(), kOtherPicture);
             Page().SetDlgItemText(kPath, "Nowhere.jpg");
             m_messages.Expect("Nowhere.jpg");
             Accept();
             EXPECT_EQ(CWnd::GetFocus(), Page().GetDlgItem(kPath));
             Page().SetDlgItemText(kPath, "DemoLogo.mgf");
             Accept();
         }});
    EXPECT_STREQ(Get<CLogoBox>("Logo").BuildAreas()[kCentre].text, "{pDemoLogo.mgf}");
}

// --- Details

enum { kChange = 39171, kUseCustomStyle, kReset, kDescription, kNorthText = 40133, kSouthWestText = 40138 };

TEST_F(BoxProperties, DetailsAreChosenOrReset) {
    // A reference into the box, so it shows the outcome of each of the two edits below without
    // being fetched again.
    const CDisplayStyle &style = Get<CDetailsBox>("Details").m_options.m_displayStyle;
    EXPECT_TRUE(Edit("Details", {
                                    [] { Click(Page(), kChange); },
                                    [] { SavePicture(Top(), "box_details_chooser"), Press(VK_SPACE), Accept(); },
                                    [] {
                                        // The space bar in the chooser has switched the labels
                                        // off, and the description on the page must follow at
                                        // once, before the sheet is accepted.
                                        EXPECT_LT(Page().GetDlgItemText(kDescription).Find("Labels"), 0);
                                        Accept();
                                    },
                                }));
    EXPECT_FALSE(style.IsOn(option::Labels));
    // Reset has to undo both the choice of the first edit and the custom style that was switched
    // on just before it.
    Edit("Details", {[] { Click(Page(), kUseCustomStyle), Click(Page(), kReset), Accept(); }});
    EXPECT_STREQ(style.ToText(), "a7,1,11,2:1,10,3,2,a20480000038004000000000a0,sw");
    EXPECT_FALSE(Get<CDetailsBox>("Details").m_options.m_useCustomText);
}

TEST_F(BoxProperties, CustomDetailsBeginAsTheBoxShowsThemAndMayNotBeEmpty) {
    // Taken before the sheet opens, to be compared with the custom texts afterwards.
    const CTextAreas shown = Get<CDetailsBox>("Details").BuildAreas();
    m_messages.Expect("You have not entered any custom data");
    Edit("Details", {
                        [] {
                            Click(Page(), kUseCustomStyle);
                            Show(kBorder);
                            // The visit to the border page makes the own page show its state
                            // again; it must still say that the details are custom.
                            EXPECT_STREQ(Show(kOwn).GetDlgItemText(kDescription), "Custom");
                            Click(Page(), kChange);
                        },
                        [] {
                            SavePicture(Top(), "box_custom_text");
                            // With these two texts empty nothing is left, so the window is refused
                            // with the message expected above.
                            Top().SetDlgItemText(kNorthText, ""), Top().SetDlgItemText(kSouthWestText, "");
                            Accept();
                        },
                        [] { Top().SetDlgItemText(kNorthText, "<Name>"), Accept(); },
                        Accept,
                    });
    const CTextAreas custom = Get<CDetailsBox>("Details").BuildAreas();
    EXPECT_STREQ(custom[kTop].text, "<Name>");
    // The south-west text was emptied in the refused try and is never typed again, yet it must
    // equal what the box showed at first. A refused try may therefore leave nothing behind.
    EXPECT_TRUE(custom[kBottomLeft] == shown[kBottomLeft]);
}

} // namespace
