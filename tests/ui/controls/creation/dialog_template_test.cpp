/*
 * Loads a small dialog from resource text before each test and checks how its items are measured,
 * removed, centred and turned into windows.
 */
#include "tests/driver/driver.h"
#include "tests/platform/window/controls/control_fixture.h"
#include "ui/controls/creation/created_controls.h"
#include "ui/controls/creation/dialog_template.h"

namespace {

class DialogTemplate : public ControlTest {
protected:
    void SetUp() override {
        ControlTest::SetUp();
        AddResourceSource("dialogs", R"(
dialog 9001 100 60
  static 10 5 7 30 12 "Name:"
  edit 11 40 7 31 12
  default 1 5 40 50 14 "OK"
)");
        ASSERT_TRUE(m_source.Load(&m_main, 9001));
    }
    void TearDown() override { RemoveAddedResources(); }

    CDialogTemplate m_source;
};

TEST_F(DialogTemplate, MovesItsItemsTogether) {
    EXPECT_EQ(m_source.m_items[0].rect, CRect(7, 11, 52, 30));
    EXPECT_TRUE(m_source.RemoveItem(1));
    EXPECT_FALSE(m_source.RemoveItem(1));
    m_source.CentreItems({0, 0, 80, 39});
    // Without the button the items span 7 to 106, which is 99 pixels and wider than the 80 given,
    // so the left edge becomes (80 - 99) / 2 = -9.
    EXPECT_EQ(m_source.GetItemsRect(), CRect(-9, 10, 90, 29));
    EXPECT_TRUE(m_source.Load(nullptr, 9001));
    EXPECT_TRUE(m_source.GetItemsRect().IsRectEmpty());
    EXPECT_FALSE(m_source.Load(&m_main, 9002));
}

TEST_F(DialogTemplate, MakesControlsBehindAnother) {
    CWnd first, last;
    first.Create("Static", "", WS_CHILD, {}, &m_main, 100);
    last.Create("Static", "", WS_CHILD, {}, &m_main, 200);
    CCreatedControls created;
    EXPECT_TRUE(m_source.CreateControls(&m_main, &created, &first));
    std::vector<int> ids;
    for (const CWnd *child = m_main.GetTopWindow(); child; child = child->GetNextWindow())
        ids.push_back(child->GetDlgCtrlID());
    // Seen from the top of the z-order: the new controls stand directly behind first, in template
    // order, and last keeps its place after them.
    EXPECT_EQ(ids, (std::vector{100, 10, 11, 1, 200}));
    created.DestroyAll();
    EXPECT_EQ(first.GetNextWindow(), &last);
}

} // namespace
