/*
 * Feeds keys to a bare CCalculator and compares its display and the keys it refuses, then works
 * the calculator window that opens beside the amount box. The window tests hand their steps to a
 * CSteps object before DoModal starts, since DoModal does not return until the dialog is closed,
 * which the last step does with IDOK. What the calculator hands back is read from the edit box as
 * a formatted amount.
 */
#include "core/program/preferences.h"
#include "fields/entry/amount_entry.h"
#include "fields/entry/calculator_wnd.h"
#include "platform/data/base/scopes.h"
#include "platform/data/resources/ids.h"
#include "tests/core/program/message_script.h"
#include "tests/driver/driver.h"

#include <gtest/gtest.h>

namespace {

TEST(Calculator, ShowsWhatItsDisplayHolds) {
    const struct {
        const char *keys, *display;
        int refused = 0;
    } cases[] = {
        {"7-10=", "-3."},
        {"12.50=", "12.5"},
        {"000", "0."},
        {".5.", "0.5"},
        {"1/3=", "0.333333333333333"},
        {"200/3=", "66.6666666666667"},
        {"200*10%", "20."},
        {"200/10%", "20."},
        {"5\b", "0."},
        {"5=\b", "5."},
        {"12345678901234", "1234567890123.", 1},
        {"9999999999999+1=", "Error "},
        {"5/0=1.+\b", "Error ", 4},
        {"5/0=e3", "3."},
    };
    // Press returns false for a refused key. The thirteen digits of a number fit, so the
    // fourteenth beeps once; after 5/0 the keys 1, point, + and backspace beep four times, until e
    // clears the error.
    for (const auto &[keys, display, refused] : cases) {
        CCalculator calculator(18);
        int beeps = 0;
        for (char key : std::string_view(keys))
            beeps += !calculator.Press(key);
        EXPECT_EQ(calculator.GetDisplay(), display) << keys;
        EXPECT_EQ(beeps, refused) << keys;
    }
}

constexpr int kEdit = 39157;

TEST(Calculator, SpeaksTheDecimalSymbolAndRefusesWhatNoAmountHolds) {
    const CValueScope<CString> decimal(g_strCurrencyFractionalSymbol, ","), group(g_strCurrencyGroupSymbol, ".");
    CMessageScript messages;
    CAmountDlg dialog(nullptr);
    dialog.m_amount = CCurrency(CMoney(19.99));
    const CSteps steps{[&] {
        const CWnd &button = *dialog.GetDlgItem(kEdit)->GetNextWindow();
        // Gives back the display as it stood before the keys were typed, which is what the window
        // took over from the edit box.
        const auto calculate = [&](const char *keys) {
            Click(button, button.GetClientRect().CenterPoint());
            const auto &calculator = dynamic_cast<CCalculatorWnd &>(*CWnd::GetFocus());
            const CString shown = calculator.GetDisplay();
            Type(keys);
            return shown;
        };
        // 19,99 is taken over and 2,5 added, which makes 22,49.
        EXPECT_EQ(calculate("+2,5\n"), "19,99");
        EXPECT_EQ(dialog.GetDlgItemText(kEdit), "\xA3"
                                                "22,49");
        // The message has to be announced before the keys that call it up. 8000000*2.5 is
        // 20,000,000, more than an amount can be, so the box keeps 22,49.
        messages.Expect("largest amount is \xA3"
                        "9.999.999,99");
        EXPECT_EQ(calculate("8000000*2.5\n"), "22,49");
        EXPECT_EQ(dialog.GetDlgItemText(kEdit), "\xA3"
                                                "22,49");
        Click(dialog, IDOK);
    }};
    EXPECT_EQ(dialog.DoModal(), IDOK);
}

TEST(Calculator, IsWorkedWithTheMouseAndLeftWithSpace) {
    CAmountDlg dialog(nullptr);
    const auto open = [&]() -> CCalculatorWnd & {
        const CWnd &button = *dialog.GetDlgItem(kEdit)->GetNextWindow();
        Click(button, button.GetClientRect().CenterPoint());
        return dynamic_cast<CCalculatorWnd &>(*CWnd::GetFocus());
    };
    const CSteps steps{[&] {
        CCalculatorWnd &calculator = open();
        // Pressed on 9 and let go on 8: neither key counts.
        Drag(calculator, calculator.GetKeyRect("9").CenterPoint(), calculator.GetKeyRect("8").CenterPoint());
        EXPECT_EQ(calculator.GetDisplay(), "0.");
        // 12.345 has one decimal too many for an amount and comes back as 12.35.
        for (const char *key : {"1", "2", ".", "3", "4", "5", "OK"})
            Click(calculator, calculator.GetKeyRect(key).CenterPoint());
        EXPECT_EQ(dialog.GetDlgItemText(kEdit), "\xA3"
                                                "12.35");

        open();
        Type("7 "); // a number that is being typed is not taken in
        EXPECT_EQ(dialog.GetDlgItemText(kEdit), "\xA3"
                                                "12.35");
        Click(dialog, IDOK);
    }};
    EXPECT_EQ(dialog.DoModal(), IDOK);
}

} // namespace
