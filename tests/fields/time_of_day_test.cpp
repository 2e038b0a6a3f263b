#include "fields/plain/time_of_day.h"

#include "core/program/preferences.h"
#include "tests/core/stored_bytes.h"

#include <gtest/gtest.h>

namespace {

class Times : public testing::TestWithParam<bool> {
protected:
    Times() { g_bUse24HourClock = GetParam(); }
    ~Times() override { g_bUse24HourClock = FALSE; }
};
INSTANTIATE_TEST_SUITE_P(Clocks, Times, testing::Bool());

constexpr int At(int hour, int minute = 0) { return hour * 60 + minute; }

TEST_P(Times, AreReadAsTyped) {
    const struct {
        const char *text;
        int on12Hours, on24Hours;
        const char *error = "";
    } cases[] = {
        {"7:30", At(19, 30), At(7, 30)},
        {"8", At(8), At(8)},
        {"12", At(12), At(12)},
        {"12am", 0, 0},
        {"12:15PM", At(12, 15), At(12, 15)},
        {"7 pm", At(19), At(19)},
        {"7:", At(19), At(7)},
        {"13:00", At(13), At(13)},
        {"0:30", -2, At(0, 30), "Invalid hour"},
        {"13:00pm", -2, -2, "Invalid hour"},
        {"-1", -2, -2, "Hour is missing"},
        {":30", -2, -2, "Hour is missing"},
        {"x:30", -2, -2, "Invalid hour"},
        {"7:xx", -2, -2, "Invalid time"},
        {"7:60", -2, -2, "Invalid Minute"},
        {"  ", -1, -1},
    };
    for (const auto &[text, on12Hours, on24Hours, error] : cases) {
        const int expected = GetParam() ? on24Hours : on12Hours;
        CTimeOfDay time(5);
        CString message;
        EXPECT_EQ(time.Parse(text, &message), expected != -2) << text;
        EXPECT_EQ(time.m_minutes, expected == -2 ? 5 : expected) << text;
        const CString hint = GetParam() ? "\n\nExpected format is 'HH:MM', e.g. '7:30'."
                                        : "\n\nExpected format is 'HH:MMam/pm', e.g. '7:30pm'.";
        EXPECT_EQ(message, expected == -2 ? error + hint : CString()) << text;
    }
}

TEST_P(Times, AreReadAsPrinted) {
    for (int minutes = 0; minutes < At(24); ++minutes) {
        CTimeOfDay time;
        ASSERT_TRUE(time.Parse(CTimeOfDay(minutes).Format().View()));
        ASSERT_EQ(time.m_minutes, minutes);
    }
    EXPECT_EQ(CTimeOfDay(0).Format(), GetParam() ? "00:00" : "12:00am");
    EXPECT_EQ(CTimeOfDay(750).Format(), GetParam() ? "12:30" : "12:30pm");
    EXPECT_EQ(CTimeOfDay(1440).Format(), "");
}

TEST(TimeOfDay, StoredForm) {
    for (int minutes : {-1, 0, 1439}) {
        const std::vector<BYTE> bytes = Store([=](CArchive &archive) { StoreTimeOfDay(archive, CTimeOfDay(minutes)); });
        EXPECT_EQ(Hex(bytes), minutes < 0 ? "00 00" : minutes ? "A0 05" : "01 00");
        CTimeOfDay time(5);
        EXPECT_EQ(Load(bytes, [&](CArchive &archive) { LoadTimeOfDay(archive, time); }), "");
        EXPECT_EQ(time.m_minutes, minutes);
    }
    CTimeOfDay time(5);
    EXPECT_EQ(Load({0xA1, 5}, [&](CArchive &archive) { LoadTimeOfDay(archive, time); }), "archive 1");
    EXPECT_EQ(time.m_minutes, 5);
}

} // namespace
