/*
 * Creates controls of many classes and styles, each in three states, and checks that they draw
 * something. A table gives the class name, styles, height and an optional function that fills the
 * control; the single test walks through it, placing one row of three controls below the other in
 * the main window. The controls are plain CWnd objects made by class name, so the functions that
 * prepare them work through messages alone. The window grows with the rows and is saved as a
 * picture after each.
 */
#include "tests/platform/window/controls/control_fixture.h"

#include "platform/window/controls/combo_box.h"
#include "platform/window/controls/list_box.h"
#include "platform/window/controls/progress.h"
#include "platform/window/controls/scroll_bar.h"
#include "platform/window/controls/static.h"
#include "platform/window/controls/tab.h"
#include "platform/window/controls/tree.h"

#include <set>

namespace {

void FillList(CWnd &list) {
    for (const char *text : {"Rex", "Bella", "Max"})
        list.SendMessage(LB_ADDSTRING, 0, LPARAM(text));
    list.SendMessage(LB_SETCURSEL, 1);
}
void FillCombo(CWnd &combo) {
    for (const char *text : {"Rex", "Bella", "Max"})
        combo.SendMessage(CB_ADDSTRING, 0, LPARAM(text));
    combo.SendMessage(CB_SETCURSEL, 1);
}
// The handle returned for "Dogs" becomes the parent in the same structure, so the second insertion
// puts "Rex" below it; the child is then selected.
void FillTree(CWnd &tree) {
    TVINSERTSTRUCT insert;
    insert.item.mask = TVIF_TEXT;
    insert.item.text = "Dogs";
    insert.hParent = HTREEITEM(tree.SendMessage(TVM_INSERTITEM, 0, LPARAM(&insert)));
    insert.item.text = "Rex";
    const LRESULT child = tree.SendMessage(TVM_INSERTITEM, 0, LPARAM(&insert));
    tree.SendMessage(TVM_SELECTITEM, TVGN_CARET, child);
}
void FillTabs(CWnd &tab) {
    for (int i = 0; i < 4; ++i) {
        const TCITEM item{TCIF_TEXT, i % 2 ? "Parents" : "Names"};
        tab.SendMessage(TCM_INSERTITEM, i, LPARAM(&item));
    }
}
void Check(CWnd &button) { button.SendMessage(BM_SETCHECK, 1); }
void Advance(CWnd &bar) { bar.SendMessage(PBM_SETPOS, 60); }
void SetIcon(CWnd &text) { text.SendMessage(STM_SETICON, WPARAM(LoadStandardIcon(EStandardIcon::information))); }
// The mask says that only the range is meant, so the other fields of the structure are not
// applied.
void SetRange(CWnd &bar) {
    SCROLLINFO info;
    info.fMask = SIF_RANGE;
    info.nMax = 10;
    bar.SetScrollInfo(SB_CTL, info);
}

// The height is what the control is created with. For a combo box it includes the open list, so
// the closed control is lower than the 100 given here. A null prepare leaves the control as
// created.
constexpr struct {
    const char *className;
    DWORD style, exStyle;
    int height;
    void (*prepare)(CWnd &);
} kControls[] = {
    {"Button", BS_PUSHBUTTON, 0, 23, nullptr},
    {"Button", BS_DEFPUSHBUTTON, 0, 23, nullptr},
    {"Button", BS_AUTOCHECKBOX, 0, 16, &Check},
    {"Button", BS_AUTO3STATE, 0, 16, nullptr},
    {"Button", BS_AUTORADIOBUTTON, 0, 16, &Check},
    {"Button", BS_GROUPBOX, 0, 40, nullptr},
    {"Static", 0, 0, 16, nullptr},
    {"Static", SS_ICON, 0, 32, &SetIcon},
    {"Static", SS_ETCHEDHORZ, 0, 4, nullptr},
    {"Edit", 0, WS_EX_CLIENTEDGE, 21, nullptr},
    {"Edit", ES_READONLY | WS_BORDER, 0, 21, nullptr},
    {"Edit", ES_PASSWORD, WS_EX_CLIENTEDGE, 21, nullptr},
    {"Edit", ES_MULTILINE | WS_VSCROLL, WS_EX_CLIENTEDGE, 50, nullptr},
    {"ListBox", 0, WS_EX_CLIENTEDGE, 50, &FillList},
    {"ComboBox", CBS_DROPDOWN, 0, 100, &FillCombo},
    {"ComboBox", CBS_DROPDOWNLIST, 0, 100, &FillCombo},
    {"SpinButton", 0, 0, 21, nullptr},
    {"ScrollBar", SBS_HORZ, 0, 17, &SetRange},
    {"Progress", 0, 0, 16, &Advance},
    {"Progress", PBS_SMOOTH, 0, 16, &Advance},
    {"TreeView", TVS_HASBUTTONS | TVS_LINESATROOT | TVS_SHOWSELALWAYS, WS_EX_CLIENTEDGE, 50, &FillTree},
    {"TabControl", 0, 0, 50, &FillTabs},
    {"TabControl", TCS_MULTILINE, 0, 70, &FillTabs},
};

// One row for each control: as it is, with the focus, disabled.
TEST_F(ControlTest, EveryControlShowsItselfInEveryState) {
    constexpr int kWidth = 130, kGap = 8;
    int y = kGap;
    // Keeps the controls of earlier rows alive to the end, so that they are still in the window
    // when the later pictures are saved.
    std::vector<std::unique_ptr<CWnd>> controls;
    for (const auto &row : kControls) {
        // Makes room for this row before its controls are created: the width is 3 * 138 + 8 = 422,
        // and the first row, 23 high at y = 8, needs a height of 39.
        m_main.SetWindowPos(nullptr, 0, 0, 3 * (kWidth + kGap) + kGap, y + row.height + kGap,
                            SWP_NOMOVE | SWP_NOZORDER);
        int height = 0;
        // State 0 is the plain control, 1 has the focus and 2 is disabled from its creation.
        for (int state = 0; state < 3; ++state) {
            SCOPED_TRACE(testing::Message() << row.className << " " << row.style << " " << state);
            CWnd &control = *controls.emplace_back(std::make_unique<CWnd>());
            const CRect place({kGap + state * (kWidth + kGap), y}, CSize(kWidth, row.height));
            const DWORD style = row.style | kShown | WS_CHILD | (state == 2 ? WS_DISABLED : 0);
            control.CreateEx(row.exStyle, row.className, "&Name of it", style, place, &m_main, 1);
            if (row.prepare)
                row.prepare(control);
            if (state == 1)
                control.SetFocus();
            const std::vector<DWORD> pixels = GetPixels(control);
            // Counts distinct colours: at least four are needed, but two will do for the etched
            // line, which is only 4 high.
            EXPECT_GT(std::set<DWORD>(pixels.begin(), pixels.end()).size(), row.height > 4 ? 3u : 1u);
            // The real height, not the one asked for, moves the next row down; otherwise a closed
            // combo box would leave a large gap.
            height = control.GetWindowRect().Height();
        }
        SavePicture(m_main, "controls");
        y += height + kGap;
    }
}

} // namespace
