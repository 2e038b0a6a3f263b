/*
 * Checks the string class on short texts whose results can be counted by hand. Most tests reuse
 * one string from line to line, so each expectation depends on the calls before it. Positions out
 * of range are clamped or answered with -1, and a string may be an argument of its own methods.
 */
#include "platform/data/base/code_page.h"
#include "platform/data/base/string.h"

#include <gtest/gtest.h>

TEST(String, CutsSearchesAndTrims) {
    const CString text("  Rex of Hill\t");
    EXPECT_EQ(text.Mid(2, 3), "Rex");
    EXPECT_EQ(text.Mid(99, 3), "");
    EXPECT_EQ(text.Right(99), text);
    // The start only limits the search; the index returned still counts from the beginning of the
    // text.
    EXPECT_EQ(text.Find("Hill", 3), 9);
    EXPECT_EQ(text.Find("Hill", 10), -1);
    EXPECT_EQ(text.Find('x', 99), -1);
    EXPECT_EQ(text.SpanIncluding(" "), "  ");
    EXPECT_EQ(text.SpanExcluding("x"), "  Re");

    CString trimmed = text;
    trimmed.Trim();
    EXPECT_EQ(trimmed, "Rex of Hill");
    CString blanks(" \t\r\n\xA0 ");
    blanks.Trim();
    EXPECT_EQ(blanks, "\xA0") << "a hard blank is a letter";
    blanks = "   ";
    blanks.TrimRight();
    EXPECT_TRUE(blanks.IsEmpty());
}

TEST(String, ReplacesInsertsAndDeletes) {
    CString text("aaa,a");
    // The search goes on behind the match: "aa" at 0 becomes "a", and the single "a" before the
    // comma no longer matches.
    EXPECT_EQ(text.Replace("aa", "a"), 1);
    EXPECT_EQ(text, "aa,a");
    EXPECT_EQ(text.Replace("a", "aa"), 3) << "what came in is not replaced again";
    EXPECT_EQ(text.Replace("", "x"), 0);
    EXPECT_EQ(text.Remove('a'), 6);
    EXPECT_EQ(text.Insert(99, "end"), 4);
    // A negative position means the front, and the text is inserted into itself, so ",end" becomes
    // ",end,end". The result is the new length.
    EXPECT_EQ(text.Insert(-1, text), 8);
    EXPECT_EQ(text, ",end,end");
    EXPECT_EQ(text.Delete(4, 99), 4);
    EXPECT_EQ(text, ",end");
}

TEST(String, FormatsEvenFromItself) {
    CString text("R\xE9x");
    // The argument points into the buffer that Format replaces, so the result must be complete
    // before the old text is given up.
    text.Format("%s-%5.2f-%s", text.GetString(), 1.5, "b");
    EXPECT_EQ(text, "R\xE9x- 1.50-b");
    // Inserted text is not expanded again, so the first argument stays "%2". A percent sign
    // without a number, and a number without an argument, are copied as they are.
    text.FormatMessage("%2 and %1, 100%, %3 %", {"%2", "Rex"});
    EXPECT_EQ(text, "Rex and %2, 100%, %3 %");
}

TEST(String, LendsItsBuffer) {
    CString text("Rex");
    char *buffer = text.GetBuffer(20);
    EXPECT_STREQ(buffer, "Rex");
    strcpy(buffer, "Rover");
    // The length is measured anew up to the terminator, since strcpy changed the buffer behind the
    // string's back.
    text.ReleaseBuffer();
    EXPECT_EQ(text.GetLength(), 5);
}

TEST(String, ComparesAndChangesCaseByTheCodePage) {
    // 0xDF and 0xF7 have no capital in the code page and stay, while 0xFF becomes 0x9F, outside
    // the usual distance of 0x20.
    CString text("\x9A\xE9\xDF\xF7\xFF z");
    text.MakeUpper();
    EXPECT_EQ(text, "\x8A\xC9\xDF\xF7\x9F Z");
    text.MakeLower();
    EXPECT_EQ(text, "\x9A\xE9\xDF\xF7\xFF z");
    EXPECT_EQ(CString("\xC9pi").CompareNoCase("\xE9PI"), 0);
    EXPECT_LT(CString("Rex").CompareNoCase("rexa"), 0);
    EXPECT_GT(CString("\xE9").Compare("z"), 0) << "bytes have no sign";
    EXPECT_LT(CString("z"), CString("\xE9"));
}
