/*
 * Checks that one test of a command governs both its greying and its execution, and that command
 * handler maps can forbid it from outside. Updates and commands go through the message map of a
 * small target to a command object, which reads a flag and counts its runs there.
 */
#include "ui/framework/commands/command_object.h"

#include <gtest/gtest.h>

namespace {

constexpr UINT kAdd = 33211, kPrint = 33163;

class CWorkbench : public CCmdTarget {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    bool m_allowed = true;
    int m_runs = 0;
};

class CAddCommand : public TCommandObject<CWorkbench> {
public:
    using TCommandObject::TCommandObject;
    // The base brings in the answers of the handler maps; the target adds its own.
    BOOL IsEnabled() override { return CCommandObject::IsEnabled() && GetTarget().m_allowed; }
    int DoExecute() override { return ++GetTarget().m_runs; }
};

const CMessageMap CWorkbench::messageMap = CCommandMap{&CCmdTarget::messageMap,
                                                       {
                                                           on::Run<CAddCommand>(kAdd),
                                                           on::Run<CAddCommand>(kPrint, kAlsoInDesignMode),
                                                       }};

class CNotedUI : public CCmdUI {
public:
    explicit CNotedUI(UINT id) { m_nID = id; }
    void Enable(BOOL on) override { m_enabled = on, m_bEnableChanged = true; }
    // Still -1 if nobody called Enable, which equals neither TRUE nor FALSE.
    BOOL m_enabled = -1;
};

TEST(Commands, TheTestThatGreysAlsoRefuses) {
    CWorkbench bench;
    for (const bool allowed : {true, false}) {
        bench.m_allowed = allowed;
        bench.m_runs = 0;
        CNotedUI ui(kAdd);
        ui.DoUpdate(&bench, FALSE);
        bench.OnCmdMsg(kAdd, CN_COMMAND, nullptr, nullptr);
        EXPECT_EQ(ui.m_enabled, allowed);
        EXPECT_EQ(bench.m_runs, allowed);
    }
}

TEST(Commands, OnlyWhatItsRowAllowsStaysInDesignMode) {
    CCommandHandlerMap guard;
    guard.AddCommandsNotInDesignMode(CWorkbench::messageMap);
    EXPECT_TRUE(guard.Knows(kAdd));
    EXPECT_FALSE(guard.Knows(kPrint));
}

class CAnswer : public CCommandHandlerMap {
public:
    CAnswer(std::initializer_list<UINT> ids, BOOL enabled) : m_enabled(enabled) { AddCommands(ids); }
    BOOL IsEnabled(UINT) override { return m_enabled; }

private:
    BOOL m_enabled;
};

TEST(Commands, FourMapsAnswerAndALaterOneTakesAFreePlace) {
    CWorkbench bench;
    const auto runs = [&] { return CAddCommand(&bench, kAdd).Execute() > 0; };
    const CAnswer a({}, TRUE);
    auto b = std::make_unique<CAnswer>(std::initializer_list<UINT>{}, TRUE);
    // The first four maps fill the places, so the refusal of the fifth is not heard. Once b ends,
    // the next map made takes its place, and its refusal counts.
    const CAnswer c({}, TRUE), d({kAdd}, TRUE), unasked({kAdd}, FALSE);
    EXPECT_TRUE(runs());
    b.reset();
    const CAnswer inItsPlace({kAdd}, FALSE);
    EXPECT_FALSE(runs());
}

} // namespace
