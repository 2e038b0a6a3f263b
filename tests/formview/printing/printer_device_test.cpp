#include "formview/printing/printer_device.h"

#include "db/printing/printer_paper_config_list.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "tests/driver/print_server.h"
#include "tests/records/kennel.h"

#include <gmock/gmock.h>

namespace {

class CPrinterDeviceTest : public CKennelTest {
protected:
    CPrinterDeviceTest() { PurgePrinterDevices(); }
    // Runs before m_server is destroyed, so the cached devices go while their server still exists.
    ~CPrinterDeviceTest() override { PurgePrinterDevices(); }

    // Margins are in inches: at the 600 dots per inch of these devices, 0.5 becomes 300 units.
    static CPrinterPaperConfig MakeConfig(const CPrinterName &printer, double margins = 0.5) {
        CPrinterPaperConfig config;
        config.m_printer = printer;
        config.m_deviceSettings = {kPaperA4, false};
        config.m_margins = CPaperEdges::All(margins);
        return config;
    }

    CFakePrintServer m_server;
};

TEST_F(CPrinterDeviceTest, MarginsCountFromTheEdgeOfTheSheet) {
    CPrinterPaperConfig config = MakeConfig(CPrinterName::OfPdfFile());
    // Wins over the portrait orientation in the device settings, so the sheet is 7016 wide and
    // 4961 high.
    config.m_landscape = TRUE;
    CPrinterDevice device;
    ASSERT_EQ(device.Setup(config), "");
    EXPECT_EQ(device.m_sheetRect, CRect(0, 0, 7016, 4961));
    // The margin of 300 comes off all four sides: 7016 - 300 = 6716 and 4961 - 300 = 4661.
    EXPECT_EQ(device.m_usableRect, CRect(300, 300, 6716, 4661));
    ASSERT_EQ(device.Setup(config, CPrinterDevice::kNoMargins), "");
    EXPECT_EQ(device.m_usableRect, device.m_sheetRect);

    // An empty configuration means the default printer. Its origin lies 100 units inside the
    // sheet, so the sheet begins at -100 and a margin of 300 from its edge ends at 200.
    config = {};
    ASSERT_EQ(device.Setup(config), "");
    EXPECT_EQ(device.GetDescription() + "; " + device.m_paperDescription, "Laser on CUPS; A4, portrait");
    EXPECT_EQ(device.m_sheetRect.TopLeft(), CPoint(-100, -100));
    EXPECT_EQ(device.m_usableRect.TopLeft(), CPoint(200, 200));

    // With calibration, the gaps of 0.25 inch, or 150 units, place the sheet instead of the 100
    // the printer reports. The physical page keeps the reported value: 4961 - 100 = 4861 and 7016
    // - 100 = 6916.
    config.m_calibrated = TRUE;
    config.m_gaps = CPaperEdges::All(0.25);
    ASSERT_EQ(device.Setup(config), "");
    EXPECT_EQ(device.m_sheetRect.TopLeft(), CPoint(-150, -150));
    EXPECT_EQ(device.m_physicalPageRect, CRect(-100, -100, 4861, 6916));
}

TEST_F(CPrinterDeviceTest, EqualConfigurationsShareADevice) {
    const auto acquire = [](double margins) {
        CPrinterPaperConfig config = MakeConfig(CPrinterName::OfQueue("Laser"), margins);
        config.m_landscape = TRUE; // against its settings
        return AcquirePrinterDevice(config);
    };
    // The fourth call repeats the configuration of the first, so it must raise the use count of
    // that device and not add another.
    CSharedPrinter a = acquire(1), b = acquire(2), c = acquire(3), again = acquire(1);
    std::vector<std::pair<CPrinterDevice *, int>> cached;
    for (const CCachedPrinter &entry : GetCachedPrinters())
        cached.emplace_back(entry.device.get(), entry.uses);
    EXPECT_THAT(cached, testing::ElementsAre(std::pair(a.get(), 2), std::pair(b.get(), 1), std::pair(c.get(), 1)));

    // Only c is still held. The refresh must drop the unused devices but keep c at the same
    // address, since its holder goes on using it.
    a.reset(), b.reset(), again.reset();
    m_server.m_queues->names.push_back("Photo");
    EXPECT_TRUE(RefreshPrinterDevices());
    ASSERT_EQ(GetCachedPrinters().size(), 1u);
    EXPECT_EQ(GetCachedPrinters()[0].device.get(), c.get());
}

TEST_F(CPrinterDeviceTest, APrinterThatCannotBeUsedSaysWhy) {
    CString error;
    CPrinterPaperConfig config = MakeConfig(CPrinterName::OfQueue("Sold"));
    EXPECT_FALSE(AcquirePrinterDevice(config, 0, &error));
    EXPECT_EQ(error, "there is no printer 'Sold'");
    // The printer is still the missing one, but unreadable settings are what gets reported.
    config.m_deviceSettings = CDeviceSettings::FromText("3:010203");
    EXPECT_FALSE(AcquirePrinterDevice(config, 0, &error));
    EXPECT_EQ(error, "can't access printer data settings");

    // Held in a scope, so that the missing default printer doesn't reach later tests.
    const CValueScope system(System());
    System().defaultPrinter = [] { return CString(); };
    EXPECT_FALSE(AcquirePrinterDevice({}, 0, &error));
    EXPECT_EQ(error, "system default printer not set");
    CString text = config.GetText();
    EXPECT_TRUE(CheckPrinterConfig(text)); // there is nothing to put in its place
    // A failed attempt must leave no entry in the cache.
    EXPECT_TRUE(GetCachedPrinters().empty());
}

TEST_F(CPrinterDeviceTest, AConfigurationFromAnotherSystemGetsTheDefaultPrinter) {
    // The list reaches the printer check through this hook, so it has to be set before the list is
    // verified.
    g_engineHost.checkPrinterConfig = CheckPrinterConfig;
    CPrinterPaperConfigList list;
    list.AddDefaultItems(nullptr);
    list.SetItem("Old",
                 "a18,1,3,9,5,8,4:4,1,0,1,4:4,2:1,bOLDOld LaserLPT1:3:0102031 in1 in1 in1 intf0 in0 in0 in0 inft", 53);
    m_messages.Expect("invalid:\n- Old.\n");
    list.VerifyPrinterPaperConfigs();
    // The item stays under its name and gets a new text; it isn't removed. The default items
    // aren't named in the message, so they passed.
    EXPECT_EQ(*list.m_texts.Find("Old"), "r18,8,1,4:0,4:6,1,0,1,4:4,2:1,b0.5 intf0 int");
}

TEST_F(CPrinterDeviceTest, TheDefaultPrinterStandsInForOneThatIsOutOfReach) {
    CPrinterPaperConfig config = MakeConfig(CPrinterName::OfQueue("Photo"));
    config.m_deviceSettings = {kPaperLetter, false};
    CString text = config.GetText();
    const CString chosen = text;
    // An empty list that admits to being incomplete doesn't prove that the printer is gone. The
    // check accepts the configuration and leaves its text alone, so the user's choice survives.
    m_server.m_queues = CPrintServer::CQueues{.areAll = false};
    RefreshPrinterDevices();
    EXPECT_TRUE(CheckPrinterConfig(text));
    EXPECT_EQ(text, chosen);
    ReplaceMissingPrinter(config);
    ASSERT_TRUE(AcquirePrinterDevice(config));
    EXPECT_EQ(AcquirePrinterDevice(config)->m_paperDescription, "Letter, portrait");

    m_server.m_queues = CPrintServer::CQueues{{"Laser"}, "Laser"}; // it is really gone
    RefreshPrinterDevices();
    EXPECT_FALSE(CheckPrinterConfig(text));
    // Built afresh, because the replacement above has already changed the printer in it.
    config = MakeConfig(CPrinterName::OfQueue("Photo"));
    ReplaceMissingPrinter(config);
    EXPECT_EQ(AcquirePrinterDevice(config)->GetDescription(), "Laser on CUPS");
}

} // namespace
