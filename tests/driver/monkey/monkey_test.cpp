// Longer runs, best with the sanitizers:  MONKEY_SEED=7 MONKEY_STEPS=10000 build/default/monkey_tests

#include "tests/driver/monkey/monkey.h"

#include <gtest/gtest.h>

#include <cstdlib>

// Only an unset variable gives the usual value; a text that is no number counts as 0, as atoi has
// it.
static int GetSetting(const char *name, int usual) {
    const char *text = std::getenv(name);
    return text ? std::atoi(text) : usual;
}

TEST(Monkey, BreaksNothing) {
    CPlaypen playpen;
    // The kernel's limits must hold before the first random step.
    if (!playpen.Confine())
        GTEST_SKIP() << "This kernel has no Landlock, which keeps the monkey from other files.";
    CMonkey monkey(GetSetting("MONKEY_SEED", 1), playpen);
    monkey.Run(GetSetting("MONKEY_STEPS", 2000));
    monkey.PrintTally();
}
