// Values between the members of a dialog and its controls.

#include "core/files/files.h"
#include "core/files/paths.h"
#include "platform/data/resources/resources.h"
#include "platform/data/system/system.h"
#include "tests/core/program/message_script.h"
#include "tests/driver/driver.h"
#include "ui/controls/choices/choice_exchange.h"
#include "ui/framework/dialogs/control_metrics.h"
#include "ui/framework/dialogs/decimal_exchange.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/dialogs/my_dialog.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace {

// The five buttons from 12 to 16 are one group although static 13 stands among them, and the
// "group" on button 1 ends it. The places that the tests count skip the static: 12 is place 0, 14
// is 1, 15 is 2 and 16 is 3.
constexpr char kSource[] = R"(
dialog 60030 180 100 "Values"
  edit 10 5 5 100 12
  check 11 5 20 100 10 "Box"
  radio 12 5 32 100 10 group "First"
  static 13 5 42 100 8 "Between"
  radio 14 5 52 100 10 "Second"
  radio 15 5 62 100 10 "Third"
  radio 16 5 72 100 10 "Fourth"
  default 1 125 81 50 14 group "OK"
  droplist 17 110 5 65 60
)";

// Lets each test bring its own exchange as a function, so that one dialog class serves them all.
class CValuesDlg : public CMyDialog {
public:
    CValuesDlg() : CMyDialog(60030) {}
    void DoDataExchange(CDataExchange *exchange) override {
        // Nothing is set until the first Load or Save, and calling an empty std::function throws,
        // so an exchange before that does nothing.
        if (m_exchange)
            m_exchange(exchange);
    }
    std::function<void(CDataExchange *)> m_exchange;
};

class ExchangeTest : public testing::Test {
protected:
    ExchangeTest() {
        // The source has to be registered before Create looks for dialog 60030 in it.
        AddResourceSource("dialogs_test.txt", kSource);
        m_dialog.Create(60030);
        m_dialog.ShowWindow(SW_SHOW);
    }
    ~ExchangeTest() override { RemoveAddedResources(); }

    // Copies values to the controls. The function stays in m_exchange afterwards and usually holds
    // references to locals of the test, so no exchange may start once those are gone.
    template <class Exchange> BOOL Load(Exchange exchange) {
        m_dialog.m_exchange = exchange;
        return m_dialog.UpdateData(FALSE);
    }
    // Copies the controls to the values and gives FALSE when an exchange refuses what it finds.
    template <class Exchange> BOOL Save(Exchange exchange) {
        m_dialog.m_exchange = exchange;
        return m_dialog.UpdateData(TRUE);
    }

    CValuesDlg m_dialog;
    CMessageScript m_messages;
};

TEST_F(ExchangeTest, Texts) {
    CString text;
    const auto both = [&](CDataExchange *exchange) { DDX_TextLength(exchange, 10, text, 1, 20); };
    m_dialog.SetDlgItemText(10, "  Rex ");
    EXPECT_TRUE(Save(both));
    EXPECT_EQ(text, "Rex");
    // The same text with only its right end trimmed keeps the two spaces in front.
    EXPECT_TRUE(Save([&](CDataExchange *exchange) { DDX_TextLengthTrimRight(exchange, 10, text, 1, 20); }));
    EXPECT_EQ(text, "  Rex");

    // The focus is moved away first, so that finding it on 10 at the end proves that the refusal
    // put it there.
    m_dialog.GetDlgItem(11)->SetFocus();
    // Three spaces trim to nothing, and a length of 0 is below the minimum of 1.
    m_dialog.SetDlgItemText(10, "   ");
    m_messages.Expect("Please enter between 1 and 20 characters.");
    EXPECT_FALSE(Save(both));
    EXPECT_EQ(CWnd::GetFocus()->GetDlgCtrlID(), 10);
}

TEST_F(ExchangeTest, EachEndOfATextIsTrimmedOnItsOwn) {
    CString text;
    m_dialog.SetDlgItemText(10, " Rex ");
    // The two last arguments are the start and the end of the text: with TRUE and FALSE only the
    // space in front goes.
    Save([&](CDataExchange *exchange) { DDX_TextTrimmed(exchange, 10, text, 1, 20, TRUE, FALSE); });
    EXPECT_EQ(text, "Rex ");
}

TEST_F(ExchangeTest, APercentageIsRefusedOnlyWhenItCannotBeRead) {
    CDecimal share{2};
    const auto percentage = [&](CDataExchange *exchange) {
        DDX_Percentage(exchange, 10, share, kMustBeReadable | kMustBePositive);
    };
    // Zero is taken even with kMustBePositive; only the unreadable text below brings a message.
    m_dialog.SetDlgItemText(10, "0");
    EXPECT_TRUE(Save(percentage));
    m_dialog.SetDlgItemText(10, "--5");
    m_messages.Expect("Invalid percentage");
    EXPECT_FALSE(Save(percentage));
}

TEST_F(ExchangeTest, TheFirstOfTwoRadioButtonsIsTrue) {
    int value = FALSE;
    const auto radio = [&](CDataExchange *exchange) { DDX_RadioBool(exchange, 12, value); };
    // FALSE selects the second button, place 1, because the first one stands for TRUE.
    Load(radio);
    EXPECT_EQ(GetCheckedRadioIndex(m_dialog.GetDlgItem(12)), 1);
    Click(m_dialog, 12);
    Save(radio);
    EXPECT_EQ(value, TRUE);
}

TEST_F(ExchangeTest, Flags) {
    // One bit of the mask is enough for a tick: 0x25 & 0x6 is 0x4. Saving a ticked box sets the
    // whole mask, giving 0x27, and saving an empty one clears the whole mask, giving 0x21. The
    // bits outside 0x6 keep their values.
    DWORD flags = 0x25;
    const auto check = [&](CDataExchange *exchange) { DDX_CheckFlag(exchange, 11, flags, 0x6); };
    Load(check);
    EXPECT_EQ(m_dialog.IsDlgButtonChecked(11), 1u);
    Save(check);
    EXPECT_EQ(flags, 0x27u);
    m_dialog.CheckDlgButton(11, 0);
    Save(check);
    EXPECT_EQ(flags, 0x21u);

    int value = 0;
    const auto inverted = [&](CDataExchange *exchange) { DDX_CheckInverted(exchange, 11, value); };
    Load(inverted);
    EXPECT_EQ(m_dialog.IsDlgButtonChecked(11), 1u);
    m_dialog.CheckDlgButton(11, 0);
    Save(inverted);
    EXPECT_EQ(value, 1);
}

TEST_F(ExchangeTest, PlacesOfRadioButtons) {
    // The masked bits, shifted down to the lowest bit of the mask, are the place of the button. In
    // the first row 0x2F & 0x0C is 0x0C, which gives 3; place 2 is then saved as 0x08 beside the
    // untouched 0x23, which makes 0x2B. The last row uses the top bit, where a signed shift would
    // give a negative place.
    const struct {
        DWORD mask, flags;
        int selected; // then the next before it is chosen
        DWORD saved;
    } rows[] = {{0x0C, 0x2F, 3, 0x2B}, {0x30, 0x25, 2, 0x15}, {0x01, 0x03, 1, 0x02}, {0x80000000, 0x80000000, 1, 0}};
    for (const auto &row : rows) {
        DWORD flags = row.flags;
        const auto bits = [&](CDataExchange *exchange) { DDX_RadioBits(exchange, 12, flags, row.mask); };
        Load(bits);
        EXPECT_EQ(GetCheckedRadioIndex(m_dialog.GetDlgItem(12)), row.selected);
        int before = row.selected - 1;
        // Moves the choice through another exchange, so that flags still holds its old value when
        // the bits are saved.
        Load([&](CDataExchange *exchange) { DDX_Radio(exchange, 12, before); });
        Save(bits);
        EXPECT_EQ(flags, row.saved);
    }
    DWORD flags = 0x2F;
    Load([](CDataExchange *exchange) {
        int none = -1;
        DDX_Radio(exchange, 12, none);
    });
    EXPECT_EQ(GetCheckedRadioIndex(m_dialog.GetDlgItem(12)), -1);
    // With no button chosen there is no place to store, and the flags stay as they were.
    Save([&](CDataExchange *exchange) { DDX_RadioBits(exchange, 12, flags, 0x0C); });
    EXPECT_EQ(flags, 0x2Fu);

    // 9 lies above the range of 1 to 3 and is brought down to 3, which is place 3 - 1 = 2. Saving
    // adds the 1 again.
    int value = 9;
    const auto offset = [&](CDataExchange *exchange) { DDX_RadioOffset(1, 3, exchange, 12, value); };
    Load(offset);
    EXPECT_EQ(GetCheckedRadioIndex(m_dialog.GetDlgItem(12)), 2);
    Save(offset);
    EXPECT_EQ(value, 3);

    // Disabling goes past the static to the last button of the group, but leaves the static itself
    // and the OK button of the next group alone.
    EnableRadioGroup(&m_dialog, 12, FALSE);
    EXPECT_FALSE(m_dialog.GetDlgItem(16)->IsWindowEnabled());
    EXPECT_TRUE(m_dialog.GetDlgItem(13)->IsWindowEnabled());
    EXPECT_TRUE(m_dialog.GetDlgItem(IDOK)->IsWindowEnabled());
}

TEST_F(ExchangeTest, NumbersBehindTheItemsOfACombo) {
    int value = 9;
    const auto range = [&](CDataExchange *exchange) {
        // The comma within the parentheses does not divide items, so the list has three texts for
        // the values 1 to 3. The 9 is again brought down to 3, the last of them.
        DDX_ComboFromList(1, 3, exchange, 17, value, "Sire, Dam, Both (sire, dam)", "14,15");
    };
    Load(range);
    EXPECT_EQ(m_dialog.GetDlgItemText(17), "Both (sire, dam)");
    Save(range);
    EXPECT_EQ(value, 3);
    // Takes the selection away; saving then gives 1, the lowest value of the range.
    m_dialog.GetDlgItem(17)->SendMessage(CB_SETCURSEL, WPARAM(-1));
    Save(range);
    EXPECT_EQ(value, 1);

    // The second half uses the same control, so the items of the first are cleared out.
    m_dialog.GetDlgItem(17)->SendMessage(CB_RESETCONTENT);
    CStringArray texts;
    texts.Add("Ten");
    texts.Add("Five");
    const auto data = [&](CDataExchange *exchange) {
        // Numbers and texts belong together by position, 10 with "Ten" and 5 with "Five". What is
        // saved is the number of the chosen item, not its place in the list.
        DDX_ComboItemData(exchange, 17, value, std::vector{10, 5}, texts);
    };
    value = 5;
    Load(data);
    EXPECT_EQ(m_dialog.GetDlgItemText(17), "Five");
    // Cleared so that the 5 can only have come from the control.
    value = 0;
    Save(data);
    EXPECT_EQ(value, 5);
}

TEST_F(ExchangeTest, Paths) {
    CTempFile place;
    // The %s in the name shows that a path within a message is not read as a format.
    const CString folder = place.GetName() + ".d", file = folder + "/Rex%s.txt", missing = folder + "/Bella.txt";
    std::filesystem::create_directory(folder.GetString());
    std::ofstream(file.GetString()) << "Rex";
    const CString database = folder + "/Backup of Rex.txt";
    // For this file kAskBeforeOverwriting expects a refusal with nothing but OK, where an ordinary
    // text file brings a question.
    std::ofstream(database.GetString()) << "\x13\xFD";
    const struct {
        CString typed;
        UINT checks;
        const char *message; // null: none
        int answer;
        BOOL taken;
    } rows[] = {
        {file, kMustExist | kIsFile, nullptr, 0, TRUE},
        {folder + "/", kIsFolder, nullptr, 0, TRUE},
        {"", kMustExist | kIsFolder, nullptr, 0, TRUE},
        {"", kMustBeGiven, "File must be given", IDOK, FALSE},
        {missing, kMustExist, "Bella.txt' does not exist", IDOK, FALSE},
        {missing, kMustExistToRead, "Bella.txt' does not exist", IDOK, FALSE},
        {missing, kAskWhenMissing, "Do you wish to continue?", IDYES, TRUE},
        {missing, kAskWhenMissing, "Do you wish to continue?", IDNO, FALSE},
        {file, kAskBeforeOverwriting, "Rex%s.txt' already exists.", IDNO, FALSE},
        {database, kAskBeforeOverwriting, "Backup of Rex.txt' is a database", IDOK, FALSE},
        {file, kMustNotExist, "already exists", IDOK, FALSE},
        {file, kIsFolder, "is not a folder", IDOK, FALSE},
        {folder, kIsFile, "is not a file", IDOK, FALSE},
        {folder + "/Rex%s", kAddExtension | kMustExist, nullptr, 0, TRUE},
        {folder + "/Zwinger v.d.Heide", kAddExtension, nullptr, 0, TRUE},
    };
    for (const auto &row : rows) {
        SCOPED_TRACE(row.typed.GetString());
        CString path;
        m_dialog.SetDlgItemText(10, row.typed);
        if (row.message)
            m_messages.Expect(row.message, row.answer);
        EXPECT_EQ(Save([&](CDataExchange *exchange) { DDX_Path(exchange, 10, path, kTextFile, {}, row.checks); }),
                  row.taken);
        // Both rows with kAddExtension expect ".txt" at the end, so the dots in "v.d.Heide" do not
        // count as an extension.
        const CString extension = row.checks & kAddExtension ? ".txt" : "";
        // The path is compared only where the row is taken.
        EXPECT_TRUE(!row.taken || path == NormalisePath(row.typed) + extension) << path.GetString();
    }

    CString path;
    m_dialog.SetDlgItemText(10, "Rex%s.txt");
    // The folders are divided by a semicolon and searched in turn. The file is found in the second
    // one, yet the path stays as typed.
    EXPECT_TRUE(Save([&](CDataExchange *exchange) { DDX_Path(exchange, 10, path, 0, "/none;" + folder, kMustExist); }));
    EXPECT_EQ(path, "Rex%s.txt") << "relative to the folder";
    // Without folders a bare name is completed with the documents folder, and the control shows
    // the completed path too.
    EXPECT_TRUE(Save([&](CDataExchange *exchange) { DDX_Path(exchange, 10, path, 0, {}, 0); }));
    EXPECT_EQ(path, CombinePath(System().documentsFolder(), "Rex%s.txt"));
    EXPECT_EQ(m_dialog.GetDlgItemText(10), path);
    std::filesystem::remove_all(folder.GetString());
}

TEST(ControlMetrics, AreThoseOfTheSource) {
    EXPECT_EQ(GetCheckBoxSize(), CSize(16, 16));
    EXPECT_EQ(GetCheckBoxSpacing(), 0);
    EXPECT_EQ(GetGroupBoxLeftMargin(), 7);
    // The tab borders are compared with each other rather than with fixed numbers; the totals
    // include the far sides and so exceed a single border.
    EXPECT_GT(GetTabBorderTop(), GetTabBorderLeft());
    EXPECT_GT(GetTabBorderTotal().cx, GetTabBorderLeft());
    EXPECT_GT(GetTabBorderTotal().cy, GetTabBorderTop());
    EXPECT_GT(GetOkTextSize().cx, 10);
}

} // namespace
