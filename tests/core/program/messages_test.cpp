/*
 * Checks how the message helpers build a sentence from a format, which value they make of the
 * button pressed, and when they show no box at all. The tests of messages hold a CMessageScript,
 * which takes over g_messageHost.show and gives the queued answers. An Expect therefore has to
 * come before the call that shows its message, and one left over fails the test when the script is
 * destroyed.
 */
#include "core/program/messages.h"

#include "core/program/errors.h"
#include "core/terms/terms.h"
#include "platform/data/base/scopes.h"
#include "platform/data/resources/resources.h"
#include "platform/data/system/system.h"
#include "tests/core/program/message_script.h"

#include <gtest/gtest.h>

namespace {

// Placeholders are replaced in the format but not in its arguments: ~animal~ becomes dog 100%,
// while the argument "~Animal~ %s" arrives unchanged. The percent sign of the term must not be
// taken for a format specifier.
TEST(Messages, TextBecomesASentence) {
    SetTerm("Animal", "Dog 100%", true);
    CMessageScript messages;
    messages.Expect("Delete dog 100% ~Animal~ %s. ", IDYES);
    EXPECT_TRUE(AskYesNo("DeletePrompt", 0, "delete ~animal~ %s", "~Animal~ %s"));
    EXPECT_EQ(messages.GetLast().promptKey, "DeletePrompt");
    // 36 is MB_YESNO (4) plus MB_ICONQUESTION (32).
    EXPECT_EQ(messages.GetLast().type, 36U);

    messages.Expect("Done!", IDOK);
    EXPECT_EQ(InfoBoxPrintableText(nullptr, "Import", "done!"), IDOK);
    EXPECT_EQ(messages.GetLast().caption, "Import");
    EXPECT_EQ(messages.GetLast().extendedFlags, 0x1000U);
    // Terms are shared by the whole process, so the plain word is put back.
    SetTerm("Animal", "Dog", true);
}

TEST(Messages, AnswersAreAButtonOrTrue) {
    CMessageScript messages;
    messages.Expect("Save?", IDNO);
    EXPECT_FALSE(AskYesNoDefaultNoText(nullptr, nullptr, "Save?"));
    messages.Expect("Go on?", IDOK);
    EXPECT_TRUE(AskOkCancel(nullptr, 0, "Go on?"));
    messages.Expect("All?", IDYESTOALL);
    // With more than two buttons a truth value is not enough, so the button's own id comes back.
    EXPECT_EQ(AskYesNoToAllCancelText(nullptr, nullptr, "All?"), int(IDYESTOALL));
    EXPECT_EQ(messages.GetLast().extendedFlags, 0x403U);
}

TEST(Messages, NothingToSayShowsNothing) {
    CMessageScript messages;
    // The script also answers IDCANCEL to an unexpected message, so the result alone proves
    // little; the failure it would record is what shows that no box came up.
    EXPECT_EQ(InfoBox(nullptr, 0, " %s\n", ""), int(IDCANCEL));
    EXPECT_FALSE(AskYesNo(nullptr, 0, "%s", ""));
    EXPECT_EQ(ShowAppMessageBox({}), -1);
}

TEST(Messages, OnlyAFatalBoxEndsTheProcess) {
    // Taken before exitProcess is replaced, because the lambda refers to a local variable of this
    // test.
    const CValueScope system(System());
    int exitCode = -1;
    System().exitProcess = [&exitCode](int code) { exitCode = code; };

    CMessageScript messages;
    messages.Expect("Retry?", IDNO);
    ShowAppMessageBox({.text = "Retry?", .type = MB_ICONHAND | MB_YESNO});
    // An error icon on a question does not end the process, nor does a fatal box without text, so
    // exitCode is still -1 here.
    FatalBox(nullptr, 0, "%s", "");
    EXPECT_EQ(exitCode, -1);
    messages.Expect("Out of memory");
    FatalBox(nullptr, 0, "out of memory");
    EXPECT_EQ(exitCode, 1);
}

TEST(Errors, AFormattedTextIsThrownAsAText) {
    try {
        ThrowFormattedText("%s failed: %d", "load", 7);
        // Reached only if the call returns instead of throwing.
        FAIL();
    } catch (const CString &text) {
        EXPECT_EQ(text, "load failed: 7");
    }
}

} // namespace
