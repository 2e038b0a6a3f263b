/*
 * A generic text view is made in a bare window and asked twice to prepare for printing, with one
 * key pressed while it waits: Escape must refuse, Return must agree, and the print settings must
 * be understood either way.
 */
#include "ui/framework/views/dummy_view.h"

#include "platform/window/printing/print_info.h"
#include "tests/driver/driver.h"

#include <gtest/gtest.h>

TEST(GenericTextView, PrintingBeginsOnlyWhenTheUserAgrees) {
    CWnd window;
    window.CreateEx(0, "Static", "", WS_POPUP | WS_VISIBLE, CRect(0, 0, 300, 200), nullptr, 0);
    CCreateContext context;
    auto *view = DynamicDownCast<CGenericTextView>(
        CreateViewWindow(CGenericTextView::kClass, &window, 1, window.GetClientRect(), &context));
    ASSERT_TRUE(view);
    for (const int key : {VK_ESCAPE, VK_RETURN}) {
        CPrintInfo info;
        CSteps steps{[&] { Press(key); }};
        EXPECT_EQ(bool(view->OnPreparePrinting(&info)), key == VK_RETURN);
        EXPECT_TRUE(info.settings.IsUnderstood());
    }
}
