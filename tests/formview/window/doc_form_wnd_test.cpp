/*
 * Shows forms in a real window inside a host window and checks what the user would notice: pixels,
 * the info line, scroll bars, the pointer and the notices sent to the host. Show sets text and
 * zoom and lets the window settle; tests that change more call Settle or ShowsSheet before they
 * judge pixels. The host keeps the notices as text, and its answer to a route decides whether that
 * route leads to a dog.
 */
#include "formview/window/doc_form_wnd.h"

#include "db/text/global_codes.h"
#include "formview/window/design_mode.h"
#include "platform/data/base/checked_cast.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "platform/window/core/message_map.h"
#include "tests/driver/driver.h"
#include "tests/formview/shown_forms.h"
#include "ui/framework/drawing/item_face.h"
#include "ui/framework/drawing/shared_drawing.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

constexpr UINT kInfoLine = 1;
constexpr COLORREF kWhite = RGB(255, 255, 255);

class CHostWnd : public CWnd {
public:
    std::vector<std::string> m_notices; // "5 Logo"

private:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override {
        if (message != CDocFormNotify::kMessage)
            return CWnd::WindowProc(message, wParam, lParam);
        const auto &notice = *reinterpret_cast<const CDocFormNotify *>(lParam);
        // Questions about routes aren't recorded, as they would get between the notices that the
        // tests compare.
        if (notice.code != CDocFormNotify::kTestRoute)
            m_notices.push_back(std::to_string(notice.code) + " " + notice.boxName.GetString());
        // Only this route leads to a dog, whichever record is shown.
        return notice.route == "Father";
    }
};

class CDocFormWndTest : public CShownFormsTest {
protected:
    CDocFormWndTest() {
        // The host is 524 high: 504 for the form window and 20 below it for the info line. It has
        // to exist before its children.
        m_host.CreateEx(0, GetDocFormWndClass(), "host", WS_POPUP | WS_VISIBLE, CRect(0, 0, 1284, 524), nullptr, 0);
        m_info.Create("Static", "", WS_CHILD | WS_VISIBLE, CRect(0, 504, 600, 524), &m_host, kInfoLine);
        // Gives up the handle but leaves the control in the host, where GetInfo finds it by its
        // number.
        m_info.Detach();
        m_window.CreateIn(&m_host, 2, CRect(0, 0, 1284, 504));
        m_window.AttachInfoLine(&m_host, kInfoLine, FALSE, TRUE);
        m_window.SetRecord(&m_dogs, m_rex);
        m_window.SetFocus();
    }

    void Show(const CString &text, int zoom = kZoomWholePage) {
        m_window.SetFormText(text);
        m_window.SetZoomIndex(zoom);
        Settle();
    }
    // Settles first, so that pending painting is done. A white pixel near the corner means that
    // the sheet is drawn; otherwise the background shows there.
    bool ShowsSheet() { return Settle(), GetPixel(m_window, {30, 30}) == kWhite; }
    CString GetInfo() const { return m_host.GetDlgItemText(kInfoLine); }
    CPoint GetCentre(const char *box) const { return m_window.GetBoxScreenCentre(*m_window.GetForm().FindBox(box)); }

    CHostWnd m_host;
    CWnd m_info;
    CDocFormWnd m_window{CDocFormWnd::kForms};
};

TEST_F(CDocFormWndTest, EveryZoomShowsTheSamePreparedForm) {
    m_window.SetFormName(kPlainForm);
    Settle();
    EXPECT_EQ(GetInfo(), "Printer: Laser on CUPS, A4, landscape");
    // Neither a zoom nor another dog may ask the print server again, so this count has to stay the
    // same.
    const int questions = m_server.m_questions;
    // An unchanged address shows that zooming didn't build the form again.
    const CBox *const box = &m_window.GetForm().GetBox(0);
    for (int zoom = 0; zoom < kZooms; ++zoom) {
        m_window.SetZoomIndex(zoom);
        EXPECT_TRUE(m_window.IsLaidOut()) << zoom;
        EXPECT_TRUE(ShowsSheet()) << zoom;
    }
    EXPECT_EQ(&m_window.GetForm().GetBox(0), box);
    m_window.SetRecord(&m_dogs, m_dam);
    EXPECT_TRUE(ShowsSheet());
    EXPECT_EQ(m_server.m_questions, questions);

    // The whole page needs no bar; the other two zooms need only the vertical one.
    for (const auto &[zoom, bars] :
         {std::pair<int, DWORD>(kZoomActualSize, WS_VSCROLL), {kZoomPageWidth, WS_VSCROLL}, {kZoomWholePage, 0}}) {
        m_window.SetZoomIndex(zoom);
        EXPECT_EQ(m_window.GetStyle() & (WS_HSCROLL | WS_VSCROLL), bars) << zoom;
    }
}

TEST_F(CDocFormWndTest, TheDateOfAPrintRunIsForPaperOnly) {
    // A date is set, yet the window must show the placeholder instead of it.
    const CValueScope printing(CurrentPrintingDate, CDate(2003, 12, 24));
    Show(MakeForm({{"Date", 0, 0, 50, 20, "<$PrintDate>"}}));
    const auto &box = checked_cast<const CContentBox &>(*m_window.GetForm().FindBox("Date"));
    EXPECT_STREQ(box.GetAreaTexts().GetText(kTopLeft), "***");
}

TEST_F(CDocFormWndTest, TheSheetStaysWhereItWasDraggedForTheNextDog) {
    Show(m_dogs.m_forms.GetFullText(kPlainForm), kZoomPageWidth);
    // Dragging up by 100 pixels, from 300 to 200, scrolls down by 100. Page width is used because
    // the sheet is then taller than the window.
    Drag(m_window, {300, 300}, {300, 200});
    EXPECT_EQ(m_window.GetScrollPosition(), CPoint(0, 100));
    const std::vector<DWORD> scrolled = GetPixels(m_window);
    m_window.SetRecord(&m_dogs, m_dam);
    Settle();
    // A different picture proves that the window was painted for the other dog. The comparison
    // after the return to Rex then covers both content and scroll position.
    EXPECT_NE(GetPixels(m_window), scrolled);
    m_window.SetRecord(&m_dogs, m_rex);
    Settle();
    EXPECT_TRUE(GetPixels(m_window) == scrolled);
}

TEST_F(CDocFormWndTest, WhatCannotBeShownLeavesTheBackground) {
    const CString form = MakeForm({{"Name", 0, 0, 50, 20}});
    m_window.SetFormName("No such form");
    EXPECT_FALSE(ShowsSheet());
    Show(form);
    EXPECT_TRUE(ShowsSheet());
    // There are only three dogs, so this number belongs to none, and the info line is emptied too.
    m_window.SetRecord(&m_dogs, 77);
    EXPECT_FALSE(ShowsSheet());
    EXPECT_EQ(GetInfo(), "");

    m_window.SetMode(CDocFormWnd::kPreview); // needs no record
    EXPECT_TRUE(ShowsSheet());
    {
        // The block ends the scope, so the default printer is back for the last part of the test.
        const CValueScope system(System());
        System().defaultPrinter = [] { return CString(); };
        // Without this, a device in the cache could hide that there is no default printer.
        PurgePrinterDevices();
        m_window.Refresh();
        EXPECT_FALSE(ShowsSheet());
        EXPECT_EQ(GetInfo(), "* system default printer not set");
    }
    // The printer works again, but the configuration that the form names is gone, which is enough
    // to show no sheet.
    m_document.GetPrinterPaperConfigs().RemoveAll();
    m_window.Refresh();
    EXPECT_FALSE(ShowsSheet());
}

TEST_F(CDocFormWndTest, AFormThatIsCutAnywhereDoesNoHarm) {
    const CString text = m_dogs.m_forms.GetFullText(kPlainForm);
    // Tries each shorter beginning of the text, from nothing up to all but the last character.
    for (int length = 0; length < text.GetLength(); ++length) {
        m_window.SetFormText(text.Left(length));
        // Paints at once, so each cut form is drawn before the next replaces it.
        m_window.UpdateWindow();
    }
    EXPECT_FALSE(m_window.IsLaidOut());
}

TEST_F(CDocFormWndTest, ThePointerShowsWhereARouteLeadsToADog) {
    Show(m_dogs.m_forms.GetFullText(kPlainForm));
    std::map<CString, UINT> cursors;
    // Probes the window in steps of 10 by 4 pixels and keeps the last pointer found for each
    // route. The calls of at() below throw if a route was never hit.
    for (int y = 0; y < 500; y += 4)
        for (int x = 0; x < 700; x += 10)
            if (CBox::CHit hit; m_window.HitTestBox({x, y}, 0, hit))
                cursors[hit.route] = m_window.GetTrackCursor(x, y, 0);
    EXPECT_EQ(cursors.at("Father"), 1202u);
    // The host denies this route, so there is no special pointer.
    EXPECT_EQ(cursors.at("MotherFather"), 0u);
    m_window.SetZoomIndex(kZoomActualSize);
    // At actual size the sheet is taller than the window and can be moved, which the pointer tells
    // even where no route is.
    EXPECT_EQ(m_window.GetTrackCursor(5, 5, 0), 1201u);
}

TEST_F(CDocFormWndTest, ClicksAndTabMoveASelectionButNeverBeginOne) {
    const CValueScope designing(DesignModeOn, true);
    // B lies wholly within A, from 10 to 40 percent across and 10 to 30 down. C stands apart below
    // them.
    Show(MakeForm({{"A", 0, 0, 60, 40}, {"B", 10, 10, 30, 20}, {"C", 0, 60, 50, 30}}));
    Click(m_window, GetCentre("B"));
    Press(VK_RETURN);
    EXPECT_THAT(m_host.m_notices, ElementsAre("1 A", "2 A")); // the first in the list, though B lies on top
    EXPECT_EQ(m_window.GetSelectedBoxName(), "");

    // Taken with nothing selected, to compare with the marked window and with the window after
    // ClearSelection.
    const std::vector<DWORD> unmarked = GetPixels(m_window);
    // Starts the selection; from now on clicks and Tab move it.
    m_window.SelectBox("A");
    Click(m_window, GetCentre("C"));
    EXPECT_EQ(m_window.GetSelectedBoxName(), "C");
    SavePicture(m_window, "form_selection");
    // C is the last box, so Tab wraps round to A, and Shift+Tab then goes back from A to C.
    Press(VK_TAB);
    EXPECT_EQ(m_window.GetSelectedBoxName(), "A");
    Press({VK_SHIFT, VK_TAB});
    m_host.m_notices.clear();
    Press(VK_RETURN);
    Press(VK_DELETE);
    Press(VK_APPS);
    // Enter, Delete and the menu key in this order. The notice for the menu key carries no box
    // name.
    EXPECT_THAT(m_host.m_notices, ElementsAre("5 C", "8 C", "6 "));
    EXPECT_FALSE(GetPixels(m_window) == unmarked);
    m_window.ClearSelection();
    Settle();
    EXPECT_TRUE(GetPixels(m_window) == unmarked);
}

TEST(LayoutProblemsTest, EachKindHasItsLine) {
    // The page is 4500 by 6000. A begins at -10, B ends at 4600 and C at 6100, so each crosses one
    // edge. A and B share the square from 50 to 100; C begins at 5900 and meets neither.
    EXPECT_EQ(DescribeLayoutProblems(
                  {{"A", {-10, 0, 100, 100}}, {"B", {50, 50, 4600, 200}}, {"C", {0, 5900, 100, 6100}}}, {4500, 6000}),
              "- 1 box overlaps the left page margin (A)\n- 1 box overlaps the right page margin (B)\n"
              "- 1 box overlaps the bottom page margin (C)\n- 2 boxes overlap with each other (A, B)");
    // Touching isn't overlapping: A ends exactly at 6000, and B begins at 100 where A ends. B
    // reaches down to 9000, but its flag exempts it from the check of the bottom margin.
    EXPECT_EQ(DescribeLayoutProblems({{"A", {0, 0, 100, 6000}}, {"B", {100, 0, 200, 9000}, true}}, {4500, 6000}), "");
}

} // namespace
