/*
 * Checks the text form of device settings and paper configurations: what is read, what is refused,
 * and when two configurations are equal. Several cases take the text of a default configuration,
 * change single items through ChangeItems and hand it back, so that a refusal comes from that
 * change alone.
 */
#include "core/program/preferences.h"
#include "db/printing/printer_paper_config_list.h"
#include "persist/list_text.h"
#include "platform/data/base/scopes.h"

#include <gtest/gtest.h>

#include <functional>

namespace {

CString ChangeItems(const std::function<void(CStringArray &)> &change) {
    CStringArray items;
    DecodeStringList(CPrinterPaperConfig().GetText(), items);
    change(items);
    return EncodeStringList(items);
}

TEST(DeviceSettingsTest, OnlyAWholeTextGivesBytes) {
    // The number before the colon counts the bytes, two hex digits for each; capitals are read,
    // but small letters are written.
    EXPECT_EQ(CDeviceSettings::FromText("2:0A0b").ToText(), "2:0a0b");
    // Among them are a count of 3 over two bytes, half a byte, a sign in place of a digit, and
    // 2147483648, one more than a 32-bit int holds.
    for (const char *faulty : {"", "0:", "3:0a0b", "0a0b", "x:", "2147483648:", "1:zz", "1:-1", "1:0a0"})
        EXPECT_TRUE(CDeviceSettings::FromText(faulty).IsEmpty()) << faulty;
    EXPECT_EQ(CDeviceSettings(kPaperA4, true).ToText(), "10:53445053010234089a0b");
    EXPECT_FALSE(CDeviceSettings::FromText("3:010203").IsUnderstood());
}

TEST(PrinterPaperConfigTest, BuiltInOnesComeBackButKeepTheirChanges) {
    const CValueScope millimetres(g_nMeasurementUnits, 1);
    CPrinterPaperConfigList list;
    const CString changed = ChangeItems([](CStringArray &items) { items[5] = "1 in"; });
    list.SetItem("Default-Portrait", changed, 53);
    list.SetItem("Default-Landscape", "damaged", 53);
    list.AddDefaultItems(nullptr);
    EXPECT_EQ(*list.m_texts.Find("Default-Portrait"), changed);
    // Eighteen lengths, then the texts: 4:7 stands for four items of length 7, the margins "12.7
    // mm", which are 0.5 inch times 25.4.
    EXPECT_EQ(*list.m_texts.Find("Default-Landscape"),
              "a18,1,4:0,4:7,1,0,1,4:4,2:1,b12.7 mm12.7 mm12.7 mm12.7 mmtf0 mm0 mm0 mm0 mmtf");

    CPrinterPaperConfig config;
    ASSERT_TRUE(config.LoadByName(list.m_texts, "Default-Landscape"));
    EXPECT_EQ(config.m_margins, CPaperEdges::All(0.5));
    EXPECT_EQ(config.GetDescription(), "PDF file on disk (default), landscape, plain paper");
}

TEST(PrinterPaperConfigTest, TextsThatContradictThemselvesAreRefused) {
    const auto reads = [](const std::function<void(CStringArray &)> &change) {
        return CPrinterPaperConfig().SetText(ChangeItems(change));
    };
    // Form "a" has 17 items and the default form 18, so the letter and the number must change
    // together.
    EXPECT_TRUE(reads([](CStringArray &items) { items[0] = "a", items.SetSize(17); }));
    EXPECT_FALSE(reads([](CStringArray &items) { items[0] = "a"; }));
    EXPECT_FALSE(reads([](CStringArray &items) { items.SetSize(17); }));
    EXPECT_FALSE(reads([](CStringArray &items) { items[0] = "c"; }));
    EXPECT_FALSE(reads([](CStringArray &items) { items[2] = "Laser"; }));
    // With settings in item 4, item 3 must be filled too: the next line differs in that alone and
    // is read.
    EXPECT_FALSE(reads([](CStringArray &items) { items[1] = items[2] = "Laser", items[4] = "1:00"; }));
    EXPECT_TRUE(reads([](CStringArray &items) { items[1] = items[2] = items[3] = "Laser", items[4] = "1:00"; }));
    EXPECT_FALSE(reads([](CStringArray &items) { items[9] = "maybe"; }));
}

// Printing would replace it without a question.
TEST(PrinterPaperConfigTest, AForeignDatabaseNamesNoPdfFile) {
    CPrinterPaperConfig config;
    ASSERT_TRUE(config.SetText(ChangeItems([](CStringArray &items) {
        items[1] = "PDF", items[2] = "PDF file", items[3] = "/home/ann/Will.pdf";
        items[4] = CDeviceSettings(kPaperA4, false).ToText();
    })));
    // The text as a whole is accepted; only the path in item 3 gives way to the general PDF file.
    EXPECT_EQ(config.m_printer, CPrinterName::OfPdfFile());
}

TEST(PrinterPaperConfigTest, GapsCountOnlyOnceCalibrated) {
    CPrinterPaperConfig a, b;
    b.m_gaps = CPaperEdges::All(0.25);
    EXPECT_TRUE(a.IsEqual(b));
    a.m_calibrated = b.m_calibrated = TRUE;
    EXPECT_FALSE(a.IsEqual(b));
}

} // namespace
