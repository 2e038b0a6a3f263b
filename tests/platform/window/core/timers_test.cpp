#include "platform/window/core/message_loop.h"
#include "tests/platform/window/controls/control_fixture.h"

#include <QTimer>

// The real clock: the toolkit may wake the program a little early, and then nothing else does while nobody touches it.
TEST_F(ControlTest, TimersTickWhileNobodyTouchesTheProgram) {
    constexpr int kTicks = 6;
    const CValueScope sleeping(WhileWaiting(), {});
    m_main.SetTimer(1, 1000);
    QTimer patience; // ends with this test, or it would end another one
    patience.callOnTimeout([] { PostQuitMessage(0); });
    patience.start((kTicks + 2) * 1000);
    int ticks = 0;
    for (MSG message; ticks < kTicks && GetMessage(message); DispatchMessage(message))
        ticks += message.message == WM_TIMER;
    TakeExitCode();
    EXPECT_EQ(ticks, kTicks);
}
