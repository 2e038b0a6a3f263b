/*
 * Feeds bracketed template texts to the evaluator and compares what comes out. A table of inputs
 * and results covers the single functions and their edge cases. A second test looks at characters
 * that stand protected as control codes between the markup stage and the final text. The last one
 * uses input that would nest, double or pad without bound, and asks only that the call returns
 * with a bounded or empty result.
 */
#include "db/text/template_functions.h"

#include "core/program/preferences.h"
#include "core/texts/texts.h"

#include <gtest/gtest.h>

namespace {

TEST(TemplateFunctions, Evaluate) {
    g_outputCurrency = {"X.Y", "-X.Y"};
    // Several rows are neighbours that differ in one detail. [xl9,abc] asks for more letters than
    // there are and gets the whole text, while [xm9,3,abc] starts past the end and gets nothing.
    // [sa,A,yes,no] gives no because the comparison minds the case.
    constexpr struct {
        const char *text, *result;
    } kCases[] = {
        {"abc]def", "abc]def"},
        {"\\[x]", "[x]"},
        {"x[]y[e,(%),abc", "xy"},
        {"[enone,,]", "none"},
        {"[e,,abc]", "abc"},
        {"[e,(%)-(%),abc]", "(abc)-(abc)"},
        {"[e,Name: ,abc]", "Name: abc"},
        {"[,%!e,X,abc]", "X"},
        {"[,%!e,,abc]", ""}, // a title without highlighting is not printed twice
        {"[;#enone;(#);abc]", "(abc)"},
        {"[;#enone;(#);]", "none"},
        {"[e,{h+%},2]", "{h+2}"},
        {"[e,[m%],abc]", "%abc"},
        {"[e,X: ,b,c]", "X: b,c"},
        {"[e,(%),[cuabc]]", "(ABC)"},
        {"[ja\r\n\r\nb,\r\nc]", "a, b, c"},
        {"[\r\nj]", ""},
        {"[;ja;\r\nb]", "a;b"},
        {"[{v0}{b+}ja\nb]", "a{v0}{b+}b"},
        {"[5lab]", "   ab"},
        {"[5rab]", "ab   "},
        {"[2labcdef]", "abcdef"},
        {"[csABC DEF]", "Abc def"},
        {"[ctmary-jane o'neill]", "Mary-Jane O'neill"},
        {"[cxabc]", ""},
        {"[xd+44 (0)1234]", "4401234"},
        {"[xaR2-D2]", "RD"},
        {"[xiJohn Henry Smith]", "JHS"},
        {"[xd[cu12a]3]", "123"},
        {"[xl3,abcdef]", "abc"},
        {"[xr3,abcdef]", "def"},
        {"[xm2,3,abcdef]", "bcd"},
        {"[xm9,3,abc]", ""},
        {"[xl9,abc]", "abc"},
        {"[xlab]", ""},
        {"[xs,Mr Smith,Mr ]", "Smith"},
        {"[xs,Smith,Mr ]", "Smith"},
        {"[sa,a,yes,no]", "yes"},
        {"[sa,A,yes,no]", "no"},
        {"[sa,a,yes]", ""},
        {"[s,a,a,yes]", "yes"},
        {"[asn 1 2 x 3]", "6"},
        {"[asn]", ""},
        {"[aso]", "0"},
        {"[asf 0.1 0.2]", "0.3"},
        {"[,apn,2.5,3]", "8"},
        {"[,apn,x,3]", ""},
        {"[asc 1.50 2]", "3.50"},
        {"[m1,2][ua_b]", "1,2a_b"},
        {"[0l][-3r]", "  "},
        {"[eno\\[,,]\\[[cuy\\]]", "no[[Y]"},
        {"[Exabc]", ""},
    };
    // The input is printed with a failure because many rows share short results, and EXPECT lets
    // the remaining rows run.
    for (const auto &[text, result] : kCases)
        EXPECT_STREQ(EvaluateTemplateFunctions(text), result) << text;
}

TEST(TemplateFunctions, LeaveProtectionToMarkup) {
    // An octal escape ends after three digits, so the expected text is 1, \2, 2, a, \1, b. The
    // comma is still \2 and the underscore \1 at this stage; the table above expects 1,2a_b for
    // the same input.
    EXPECT_STREQ(EvaluateMarkupFunctions("[m1,2][ua_b]"), "1\0022a\001b");
    CString value = "A_[x]\\";
    // Changes value in place. Its brackets and backslash then come out as typed, while the [cuy]
    // added afterwards still runs.
    ProtectValue(value);
    EXPECT_STREQ(EvaluateTemplateFunctions(value + "[cuy]"), "A_[x]\\Y");
    // The right side holds A, \1, 1 and the left a typed A_1; they must count as equal.
    EXPECT_STREQ(EvaluateTemplateFunctions("[sA_1," + CString("A\0011") + ",same,other]"), "same");
    EXPECT_STREQ(EvaluateTemplateFunctions("[xs,A\0011,A_]"), "1");
}

TEST(TemplateFunctions, EndWhateverATextHolds) {
    EvaluateTemplateFunctions(CString('[', 100000) + "cua" + CString(']', 100000));
    CString text = "a";
    // Each round puts the text in twice, so 60 rounds would ask for 2^60 letters.
    for (int i = 0; i < 60; ++i)
        text = "[e,%%," + text + "]";
    EXPECT_LT(EvaluateTemplateFunctions(text).GetLength(), 10000000);
    EXPECT_LT(EvaluateTemplateFunctions("[2000000000la]").GetLength(), 100000);
    const CString many('%', 10000);
    // The inner call would make 40,000 letters and the outer one repeat them 10,000 times, 400
    // million in all. The result is then empty, not cut short.
    EXPECT_STREQ(EvaluateTemplateFunctions("[e," + many + ",[e," + many + ",many]]"), "");
    // Here the separator is what is large: 10,000 spaces between 10,000 lines.
    EXPECT_STREQ(EvaluateTemplateFunctions("[" + CString(' ', 10000) + "j" + ReplaceAll(many, "%", "a\n") + "]"), "");
}

} // namespace
