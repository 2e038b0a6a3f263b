// The button behind an edit box, and the popup that it opens.

#include "platform/data/base/scopes.h"
#include "platform/data/resources/resources.h"
#include "platform/data/system/system.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "tests/driver/driver.h"
#include "ui/framework/dialogs/my_dialog.h"
#include "ui/framework/windows/popup_wnd.h"

#include <gtest/gtest.h>

namespace {

// The button without an id stands behind edit box 10 and is found by its place. Those from 21 to
// 28 are the eight of m_buttons, in order; 28 is disabled. Edit box 11 has no button and is there
// to be clicked.
constexpr char kSource[] = R"(
dialog 60020 180 100 "Buttons"
  static - 5 7 40 8 "&Born:"
  edit 10 50 5 80 12
  button - 130 5 12 12 ownerdraw
  button 21 5 30 12 12 ownerdraw
  button 22 20 30 12 12 ownerdraw
  button 23 35 30 12 12 ownerdraw
  button 24 50 30 12 12 ownerdraw
  button 25 65 30 12 12 ownerdraw
  button 26 80 30 50 14 ownerdraw "&Dog"
  button 27 5 50 12 12 ownerdraw
  button 28 20 50 12 12 ownerdraw disabled
  edit 11 50 65 80 12
  default 1 125 81 50 14 "OK"
)";

// Reports to the button that opened it when it closes: a year and a day if something was chosen, a
// plain close if not.
class CDayPopup : public CPopupWnd {
public:
    explicit CDayPopup(CFieldButton *owner) : m_owner(owner) {
        // Two origins are passed, so that the popup can open above the button where there is no
        // room below.
        CreatePopup(owner, FitPopupRect(owner->GetPopupOrigin(), owner->GetPopupOriginAbove(), {120, 60}));
        m_next.Create("&Next", WS_CHILD | WS_VISIBLE | BS_OWNERDRAW, CRect(10, 30, 70, 52), this, 100);
        // Tells the popup that this button is part of it; a click on it must not close the popup
        // as a click elsewhere does.
        AddOwnedWindow(m_next.m_hWnd);
    }
    // The report goes out while the popup still stands, and the base closes it afterwards.
    void CloseChosen() override {
        NotifySelect(m_owner, 2004, 105);
        CPopupWnd::CloseChosen();
    }
    void CloseCancelled() override {
        NotifyClose(m_owner);
        CPopupWnd::CloseCancelled();
    }

private:
    CFieldButton *m_owner;
    CPopupButton m_next;
};

class CDateButton : public CFieldButton {
public:
    CDateButton() { m_glyph = kDownArrow; }
    void OnPopupSelect(WPARAM year, LPARAM day) override {
        // Puts year and day into one number: 2004 and 105 make 2004105. Closing without a choice
        // adds a 0, so the list shows each report in order.
        m_reports.push_back(int(year) * 1000 + int(day));
        // Undoes the Enable(FALSE) of OnClicked. Both ways of closing need it, or the field would
        // stay disabled.
        Enable(TRUE);
    }
    void OnPopupClose() override {
        m_reports.push_back(0);
        Enable(TRUE);
    }
    CDayPopup *m_popup = nullptr;
    std::vector<int> m_reports;

protected:
    BOOL OnClicked() override {
        // The edit box is disabled along with its button while the popup is open.
        Enable(FALSE);
        m_popup = new CDayPopup(this);
        return TRUE;
    }
};

class CButtonsDlg : public CMyDialog {
public:
    CButtonsDlg() : CMyDialog(60020) {}
    void DoDataExchange(CDataExchange *exchange) override {
        CMyDialog::DoDataExchange(exchange);
        // The exchange can run more than once, so the button is subclassed only when a handle
        // comes back.
        if (const HWND free = FindFreeFieldButton(exchange, 10, m_date))
            m_date.SubclassWindow(free);
        // Button i has the id 21 + i, so m_buttons[5] is 26 and m_buttons[6] is 27. The first five
        // show the glyphs 1 to 5.
        for (int i = 0; i < int(std::size(m_buttons)); ++i) {
            if (i < 5)
                m_buttons[i].m_glyph = i + 1;
            DDX_Control(exchange, 21 + i, m_buttons[i]);
        }
        m_buttons[5].m_face.SetImage(9);
        m_buttons[5].m_cornerMark = RGB(196, 60, 53);
        m_buttons[6].m_glyph = m_buttons[7].m_glyph = CFieldButton::kEllipsis;
        m_buttons[6].m_hotTracking = TRUE;
    }
    CDateButton m_date;
    CFieldButton m_buttons[8];
};

class FieldButtonTest : public testing::Test {
protected:
    FieldButtonTest() { AddResourceSource("dialogs_test.txt", kSource); }
    ~FieldButtonTest() override { RemoveAddedResources(); }
};

TEST_F(FieldButtonTest, APopupReportsOnceAndGivesTheFocusBack) {
    CButtonsDlg dialog;
    // An open popup holds the focus, so the focus tells whether there is one.
    const auto isOpen = [] { return dynamic_cast<CPopupWnd *>(CWnd::GetFocus()) != nullptr; };
    const auto open = [&] {
        dialog.m_date.SetFocus();
        Press(VK_SPACE);
        EXPECT_TRUE(isOpen());
        EXPECT_FALSE(dialog.GetDlgItem(10)->IsWindowEnabled());
    };
    // One step does everything while the dialog runs, and must end the dialog itself.
    CSteps steps{[&] {
        SavePicture(dialog, "field_buttons");
        // Four ways to close the popup: Return, Escape, a click beside it, and its own button
        // followed by Return. The button alone leaves it open.
        const std::function<void()> ends[] = {
            [] { Press(VK_RETURN); },
            [] { Press(VK_ESCAPE); },
            [&] {
                Click(dialog, POINT{5, 95});
            },
            [&] {
                const CWnd &popup = *CWnd::GetFocus();
                SavePicture(popup, "popup");
                Click(popup, 100);
                EXPECT_TRUE(isOpen()) << "its own button";
                Press(VK_RETURN);
            },
        };
        for (const auto &end : ends) {
            open();
            end();
            EXPECT_FALSE(isOpen());
            EXPECT_EQ(CWnd::GetFocus(), &dialog.m_date);
            EXPECT_TRUE(dialog.GetDlgItem(10)->IsWindowEnabled());
        }
        // One report for each closing, in the order above: chosen, closed, closed, chosen.
        EXPECT_EQ(dialog.m_date.m_reports, (std::vector{2004105, 0, 0, 2004105}));
        // A click on an edit box closes the popup too, but the focus stays where the user clicked.
        // Box 10 is disabled until then, so it must be enabled in time to take the click.
        for (const int edit : {10, 11}) {
            open();
            Click(dialog, edit);
            EXPECT_EQ(CWnd::GetFocus(), dialog.GetDlgItem(edit)) << "the box that was clicked";
        }
        open();
        dialog.EndDialog(IDOK); // with the popup open
    }};
    dialog.DoModal();
    // Handles what the popup left in the queue when its dialog ended under it.
    Settle();
}

TEST_F(FieldButtonTest, PopupsStayOnTheScreen) {
    const CValueScope saved(System());
    System().workArea = [] { return CRect(0, 0, 800, 600); };
    // There is room below, so the corner stays: 100 + 200 and 50 + 150 give 300 and 200.
    EXPECT_EQ(FitPopupRect({100, 50}, {100, 30}, {200, 150}), CRect(100, 50, 300, 200));
    // 700 + 200 is past 800, so the left edge moves to 600. 500 + 150 is past 600, so the bottom
    // is put at the upper origin, 480, and the top at 330.
    EXPECT_EQ(FitPopupRect({700, 500}, {700, 480}, {200, 150}), CRect(600, 330, 800, 480));
    // Larger than the screen both ways: it starts at the top left corner and keeps its size.
    EXPECT_EQ(FitPopupRect({100, 50}, {100, 30}, {900, 700}), CRect(0, 0, 900, 700));
}

TEST_F(FieldButtonTest, HotTracking) {
    CButtonsDlg dialog;
    CSteps steps{[&] {
        CFieldButton &button = dialog.m_buttons[6];
        const auto flat = GetPixels(button);
        MoveMouse(button, {4, 4});
        const auto raised = GetPixels(button);
        EXPECT_NE(raised, flat);
        PressMouse(button, {4, 4});
        EXPECT_NE(GetPixels(button), raised);
        ReleaseMouse(button, {4, 4});
        // The click may have left the focus on the button, which can change its look, so it is
        // moved away before the pixels are compared.
        dialog.GetDlgItem(10)->SetFocus();
        MoveMouse(dialog, {2, 2});
        EXPECT_EQ(GetPixels(button), flat);
        Press(VK_ESCAPE);
    }};
    dialog.DoModal();
}

TEST_F(FieldButtonTest, TheDefaultButtonHasTheOutline) {
    CButtonsDlg dialog;
    CSteps steps{[&] {
        // The outline must come with the default button and go again when OK gets it back.
        dialog.SendMessage(DM_SETDEFID, 26);
        EXPECT_TRUE(dialog.m_buttons[5].m_outline);
        dialog.SendMessage(DM_SETDEFID, IDOK);
        EXPECT_FALSE(dialog.m_buttons[5].m_outline);
        Press(VK_ESCAPE);
    }};
    dialog.DoModal();
}

TEST_F(FieldButtonTest, ItsHintsJoinThoseOfTheDialog) {
    CButtonsDlg dialog;
    CSteps steps{[&] {
        CHintToolTipCtrl &hints = dialog.m_hints;
        hints.SetHint(&dialog, 10, "The day of birth.");
        dialog.m_date.SetHintTexts(&hints, TRUE, "Type a date.", "Opens a calendar.");
        // The field's text is added below the hint that the dialog had already, after an empty
        // line. The button has a hint of its own.
        EXPECT_EQ(hints.GetHint(&dialog, 10), "The day of birth.\r\n\r\nType a date.");
        EXPECT_EQ(hints.GetHint(&dialog.m_date), "Opens a calendar.");
        dialog.m_date.SetHintTexts(&hints, FALSE, {}, {});
        // Two empty texts without joining clear everything, the dialog's own hint included.
        EXPECT_FALSE(hints.HasHints());
        Press(VK_ESCAPE);
    }};
    dialog.DoModal();
}

TEST_F(FieldButtonTest, EachPopupHasItsOwnColour) {
    struct CColouredPopup : CWnd, CPopupPart {
        // CWnd is the first base and so is already constructed when CPopupPart is given this.
        explicit CColouredPopup(int colour) : CPopupPart(this, colour) { CreatePopup(nullptr, CRect(0, 0, 40, 40)); }
    } first(COLOR_INFOBK), second(COLOR_HIGHLIGHT);
    // Painted again after the second popup exists, so a colour shared between the two would show
    // up here.
    first.Invalidate();
    Settle();
    EXPECT_EQ(GetPixel(first, {20, 20}), GetSysColor(COLOR_INFOBK));
    EXPECT_EQ(GetPixel(second, {20, 20}), GetSysColor(COLOR_HIGHLIGHT));
}

} // namespace
