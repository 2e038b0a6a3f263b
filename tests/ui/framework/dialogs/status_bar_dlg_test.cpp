/*
 * Runs a resizable dialog with a status bar and a splitter, and checks what it remembers between
 * runs. The dialog creates its splitter first and fits it into the content area whenever the bars
 * have been placed. Each test points the settings store to a folder of its own before anything is
 * read, so that remembered positions come only from that test. One test drags the splitter in two
 * runs, the other stores a window rectangle beforehand.
 */
#include "ui/framework/dialogs/status_bar_dlg.h"

#include "core/files/files.h"
#include "core/program/registry_key.h"
#include "persist/profile.h"
#include "platform/data/resources/resources.h"
#include "platform/data/system/settings_store.h"
#include "platform/window/core/message_map.h"
#include "tests/driver/driver.h"
#include "ui/framework/views/blank_view.h"
#include "ui/framework/views/my_splitter_wnd.h"
#include "ui/framework/windows/window_functions.h"

#include <gtest/gtest.h>

namespace {

constexpr UINT kFileCount = 60910;

class CPicturesDlg : public CStatusBarDlg {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    CPicturesDlg() : CStatusBarDlg(60040, nullptr, kPanes) {}

    BOOL OnInitDialog() override {
        m_splitter.CreateStatic(this, 1, 2);
        m_splitter.CreateView(0, 0, CBlankView::kClass, {80, 10}, nullptr);
        m_splitter.CreateView(0, 1, CBlankView::kClass, {80, 10}, nullptr);
        // Gives the width in force: the stored one, or 90 when nothing is stored. The 80 from the
        // creation of the panes does not survive this.
        m_widthBefore = m_splitter.SetPositionKey("Preferences", "PicturesSplitter", 90);
        // The base class comes last because placing the bars calls OnBarsPlaced, which needs a
        // finished splitter.
        return CStatusBarDlg::OnInitDialog();
    }
    void OnBarsPlaced() override { m_splitter.MoveWindow(GetContentArea()); }
    void OnUpdateCount(CCmdUI *ui) { ui->SetText("12 files"); }

    CMySplitterWnd m_splitter;
    int m_widthBefore = 0;

private:
    static constexpr UINT kPanes[] = {0, kFileCount};
};
const CMessageMap CPicturesDlg::messageMap{&CStatusBarDlg::messageMap,
                                           {on::Update<&CPicturesDlg::OnUpdateCount>(kFileCount)}};

TEST(StatusBarDlg, TheSplitterKeepsItsPlace) {
    CTempFile settings;
    CSettingsStore::Get().SetFolder(settings.GetName() + ".d");
    AddResourceSource("dialogs_test.txt", "dialog 60040 200 100 resizable \"Pictures\"\n");
    AddResourceSource("strings_test.txt", "60910=12345 files\n");
    // The first run starts with the default of 90 and drags to 150; the second must then begin at
    // 150.
    for (const int before : {90, 150}) {
        CPicturesDlg dialog;
        CSteps steps{[&] {
            EXPECT_EQ(dialog.m_widthBefore, before);
            dialog.SetStatusText("Rex.jpg");
            EXPECT_GE(GetWindowSize(&dialog).cx, GetWorkArea().Width() * 2 / 3);
            EXPECT_EQ(GetWindowRectInParent(&dialog.m_splitter), dialog.GetContentArea());
            // The bar is gripped 2 pixels past the pane's width, so letting go at 152 gives 150.
            // In the second run the drag starts and ends at 152 and changes nothing.
            Drag(dialog.m_splitter, {before + 2, 50}, {152, 50});
            SavePicture(dialog, "status_bar_dlg");
            dialog.m_splitter.SetActivePane(0, 1);
            EXPECT_EQ(dialog.m_splitter.GetActivePane(), dialog.m_splitter.GetPane(0, 1));
            Press(VK_ESCAPE);
        }};
        dialog.DoModal();
    }
    EXPECT_EQ(GetProfileInt("Preferences", "PicturesSplitter", 0), 150);
    RemoveAddedResources();
}

TEST(StatusBarDlg, CanBeMadeSmallerThanLastTime) {
    CTempFile settings;
    CSettingsStore::Get().SetFolder(settings.GetName() + ".d");
    AddResourceSource("dialogs_test.txt", "dialog 60040 200 100 resizable \"Pictures\"\n");
    const CRect area = GetWorkArea();
    CString stored;
    // The remembered rectangle is the entire work area, more than the two thirds that the dialog
    // keeps as its minimum.
    stored.Format("%d %d %d %d", area.left, area.top, area.right, area.bottom);
    CRegistryKey key;
    ASSERT_TRUE(OpenRegistryKey(key, "Pictures"));
    key.SetString("Rect", stored);

    CPicturesDlg dialog;
    dialog.m_placementKey = "Pictures";
    dialog.m_placementMode = CWindowPlacement::kFull;
    CSteps steps{[&] {
        EXPECT_EQ(GetWindowSize(&dialog).cx, area.Width());
        EXPECT_GT(GetWindowSize(&dialog).cy, area.Height() - 40) << "all but the room for its title";
        EXPECT_EQ(dialog.GetContentArea().Width(), dialog.GetClientRect().Width()) << "laid out at the remembered size";
        EXPECT_LT(dialog.GetContentArea().bottom, dialog.GetClientRect().bottom);
        // The minimum comes from the work area and not from the remembered size, so the window can
        // still be made smaller.
        EXPECT_EQ(dialog.m_limits.ptMinTrackSize, CPoint(area.Width() * 2 / 3, area.Height() * 2 / 3));
        Press(VK_ESCAPE);
    }};
    dialog.DoModal();
    RemoveAddedResources();
}

} // namespace
