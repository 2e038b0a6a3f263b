#include "tests/driver/driver.h"

#include "app/keldo_app.h"
#include "platform/data/settings_store.h"

#include <gtest/gtest.h>

// The whole way: start, a window with the program's title, and its menu that ends it.
TEST(StartTest, TheProgramStartsAndIsEndedFromItsMenu) {
    CSettingsStore::Get().SetFolder((testing::TempDir() + "start_test").c_str());
    CKeldoApp application;
    ASSERT_TRUE(application.InitInstance());
    EXPECT_EQ(application.m_pMainWnd->GetWindowText(), "Stirpex for Dogs - untitled");
    EXPECT_TRUE(application.m_pMainWnd->IsWindowVisible());
    CSteps steps{
        [] {
            Press({VK_MENU, 'B'});
        },
        [&] {
            SavePicture(*application.m_pMainWnd, "main_window");
            Press('X');
        },
    };
    EXPECT_EQ(application.Run(), 0);
    EXPECT_EQ(application.m_pMainWnd, nullptr);
}
