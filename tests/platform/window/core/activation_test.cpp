/*
 * Checks two things about the focused edit field: a key still reaches it when no window counts as
 * active, and it alone lights up when something is refused.
 */
#include "platform/window/controls/edit.h"
#include "platform/window/core/blink.h"
#include "platform/window/core/host_widget.h"
#include "tests/platform/window/controls/control_fixture.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <QWindow>

using Activation = ControlTest;

TEST_F(Activation, AKeyIsNotLostWhenNoWindowIsThoughtActive) {
    CEdit edit;
    edit.Create(kShown | WS_CHILD, CRect(10, 10, 200, 30), &m_main, 100);
    edit.SetFocus();
    Settle();
    ActivateWindow({});
    ASSERT_EQ(CWnd::GetFocus(), nullptr);

    // The key goes straight to the host's native window, so the focus has to come back to the edit
    // before the character can land there.
    QKeyEvent key(QEvent::KeyPress, Qt::Key_R, Qt::NoModifier, "r");
    QCoreApplication::sendEvent(FindNode(m_main.m_hWnd)->host->windowHandle(), &key);
    Settle();
    EXPECT_EQ(edit.GetWindowText(), "r");
}

TEST_F(Activation, WhoeverRefusesLightsUp) {
    CEdit edit;
    edit.Create(kShown | WS_CHILD, CRect(10, 10, 200, 30), &m_main, 100);
    edit.SetFocus();
    Settle();
    CHostWidget &host = *FindNode(m_main.m_hWnd)->host;
    // The edit is 20 pixels high, so y = 10 samples its field and y = 40 the parent below it.
    const auto getColours = [&] {
        const QImage shown = host.grab().toImage();
        const QPoint client = ToQt(FindNode(edit.m_hWnd)->GetOriginOnSurface());
        return std::pair(shown.pixel(client + QPoint(100, 10)), shown.pixel(client + QPoint(100, 40)));
    };
    const auto [field, around] = getColours();
    BeepAndBlink();
    const auto [litField, litAround] = getColours();
    EXPECT_NE(litField, field);
    EXPECT_EQ(litAround, around);
}
