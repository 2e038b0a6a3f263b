// Sheets, wizards and what they edit.

#include "persist/settings.h"
#include "platform/data/resources/resources.h"
#include "tests/driver/driver.h"
#include "ui/framework/dialogs/settings_dialog.h"
#include "ui/framework/windows/window_functions.h"

#include <gtest/gtest.h>

namespace {

// Dialogs 60010 to 60012 are the pages of the sheets, and 60010 is also the settings page. The
// letter after each ampersand is the one that the tests press to reach a tab.
constexpr char kSource[] = R"(
dialog 60010 180 90 child "&General"
  static - 5 7 40 8 "&Name:"
  edit 10 50 5 125 12
  static - 5 24 40 8 "N&otes:"
  edit 11 50 22 125 50 multiline vscroll

dialog 60011 180 90 child "&Pedigree"
  check 12 5 5 170 10 "Print the &owner"

dialog 60012 100 60 child "&Shows"
  group 13 5 5 90 50 "Results"
  radio 14 12 18 70 10 group "&All"
  radio 15 12 32 70 10 "&Best"

dialog 60013 60 30 "Volume"
  default 1 5 5 50 14 "OK"
)";

class SheetTest : public testing::Test {
protected:
    SheetTest() { AddResourceSource("dialogs_test.txt", kSource); }
    ~SheetTest() override { RemoveAddedResources(); }
};

// A page that can be told to refuse being left.
class CPage : public CMyPropertyPage {
public:
    explicit CPage(UINT id) : CMyPropertyPage(id) {}
    BOOL OnInitDialog() override {
        // The controls must exist before they are anchored, so the base class goes first. Only
        // 60010 has controls 10 and 11, so the anchors matter on that page alone.
        const BOOL result = CMyPropertyPage::OnInitDialog();
        m_anchors.AddAnchor(10, kRightMoves);
        m_anchors.AddAnchor(11, kRightMoves | kBottomMoves);
        return result;
    }
    // A refusing page stops here without asking the base class.
    BOOL OnKillActive() override { return !m_refuses && CMyPropertyPage::OnKillActive(); }
    bool m_refuses = false;
};

class CDogSheet : public CMyPropertySheet {
public:
    // The title has characters that a format or a placeholder would use, and it must appear
    // unchanged. Pages are added in the order of their indices: general 0, pedigree 1, shows 2.
    CDogSheet() : CMyPropertySheet("Rex ~Animal~ 100%") {
        for (CPage *page : {&m_general, &m_pedigree, &m_shows})
            AddPage(page);
    }
    using CPropertySheet::CreateForModal;
    CPage m_general{60010}, m_pedigree{60011}, m_shows{60012};
};

TEST_F(SheetTest, KeysGoThroughTheTabs) {
    CDogSheet sheet;
    std::vector<int> visited;
    const auto note = [&] { visited.push_back(sheet.GetActiveIndex()); };
    // The steps run while DoModal is waiting, so they are set up before it. Each one notes the
    // page that the keys of the step before have led to.
    CSteps steps{
        [&] {
            EXPECT_EQ(sheet.GetWindowText(), "Rex ~Animal~ 100%");
            SavePicture(sheet, "sheet");
            // Going back from page 0 wraps round to page 2, and going forward from there returns
            // to page 0.
            Press({VK_CONTROL, VK_SHIFT, VK_TAB});
        },
        [&] {
            note(), Press({VK_CONTROL, VK_TAB});
        },
        [&] {
            note(), Press({VK_SHIFT, VK_MENU, 'P'});
        },
        [&] {
            note();
            // While the page refuses, the next key leaves the sheet on page 1, which is why 1 is
            // noted twice.
            sheet.m_pedigree.m_refuses = true;
            Press({VK_CONTROL, VK_TAB});
        },
        [&] {
            note();
            // The refusal has to end before the sheet can go to page 0.
            sheet.m_pedigree.m_refuses = false;
            sheet.SetActivePage(0);
            // Escape must cancel the sheet even when the focus is in an edit control of several
            // lines.
            sheet.m_general.GetDlgItem(11)->SetFocus();
            Press(VK_ESCAPE); // from a text of several lines
        },
    };
    EXPECT_EQ(sheet.DoModal(), IDCANCEL);
    EXPECT_EQ(visited, (std::vector{2, 0, 1, 1}));
}

TEST_F(SheetTest, PagesGrowWithTheSheet) {
    CSize small, ok;
    // The order matters: the first round, with no minimum, measures the natural size and the place
    // of the OK button, and the second compares the large sheet with them.
    for (const CSize page : {CSize(), CSize(500, 300)}) {
        CDogSheet sheet;
        sheet.m_minimumPageSize = page;
        CSteps steps{[&] {
            const CRect window = sheet.GetWindowRect(), button = GetWindowRectInParent(sheet.GetDlgItem(IDOK));
            // The distance of the button from the lower right corner, which must be the same
            // however large the sheet is.
            const CSize fromCorner(window.Width() - button.right, window.Height() - button.bottom);
            if (page == CSize()) {
                small = window.Size(), ok = fromCorner;
            } else {
                SavePicture(sheet, "sheet_large");
                EXPECT_EQ(GetWindowSize(&sheet.m_general), page);
                EXPECT_GT(window.Width(), small.cx);
                EXPECT_EQ(fromCorner, ok);
                const CRect notes = GetWindowRectInParent(sheet.m_general.GetDlgItem(11));
                // The source leaves 180 - 50 - 125 = 5 units to the right of the notes, which are
                // 7 pixels here. The anchor keeps that margin when the page grows to 500.
                EXPECT_EQ(notes.right, page.cx - 7) << "as in the source";
            }
            // A page that is shown only now must have the size of the first one.
            sheet.SetActivePage(1);
            EXPECT_EQ(GetWindowSize(&sheet.m_pedigree), GetWindowSize(&sheet.m_general));
            Press(VK_ESCAPE);
        }};
        sheet.DoModal();
    }
}

TEST_F(SheetTest, AWizardFinishesWithItsLastPage) {
    CDogSheet wizard;
    wizard.SetWizardMode();
    // The pages tell the wizard which buttons they offer, so this is set before it runs.
    wizard.m_general.m_hasPreviousPage = FALSE;
    wizard.m_shows.m_hasNextPage = FALSE;
    const auto isEnabled = [&](int id) { return wizard.GetDlgItem(id)->IsWindowEnabled(); };
    CSteps steps{
        [&] {
            SavePicture(wizard, "wizard_first");
            EXPECT_FALSE(isEnabled(ID_WIZBACK));
            // Return goes on to the next page here, but finishes the wizard on the last page,
            // where DoModal then gives IDOK.
            Press(VK_RETURN);
        },
        [&] {
            EXPECT_TRUE(isEnabled(ID_WIZBACK));
            Press({VK_MENU, 'N'});
        },
        [&] {
            EXPECT_EQ(wizard.GetActiveIndex(), 2);
            EXPECT_FALSE(wizard.GetDlgItem(ID_WIZNEXT)->IsWindowVisible());
            // The title is formatted from its arguments, and the ampersand in the name stays
            // visible.
            wizard.m_shows.SetPageTitle("Shows of %s", "Rex & Co");
            EXPECT_EQ(wizard.GetWindowText(), "Shows of Rex & Co");
            SavePicture(wizard, "wizard_last");
            Press(VK_RETURN);
        },
    };
    EXPECT_EQ(wizard.DoModal(), IDOK);
}

TEST_F(SheetTest, AWizardGoesBackByItsButtonAndNowhereByTheKeysOfTabs) {
    CDogSheet wizard;
    wizard.SetWizardMode();
    std::vector<int> visited;
    const auto note = [&] { visited.push_back(wizard.GetActiveIndex()); };
    CSteps steps{[&] {
        // None of the three tab keys leaves page 0 of a wizard, so the first three notes are 0.
        // Next and Back then give 1 and 0.
        Press({VK_CONTROL, VK_SHIFT, VK_TAB});
        note();
        Press({VK_CONTROL, VK_TAB});
        note();
        Press({VK_SHIFT, VK_MENU, 'S'});
        note();
        // Entered before the page is left, to show that going forward and back keeps what was
        // typed.
        wizard.m_general.SetDlgItemText(10, "Rex");
        Click(wizard, ID_WIZNEXT);
        note();
        Click(wizard, ID_WIZBACK);
        note();
        EXPECT_EQ(wizard.m_general.GetDlgItemText(10), "Rex");
        Press(VK_ESCAPE);
    }};
    wizard.DoModal();
    EXPECT_EQ(visited, (std::vector{0, 0, 0, 1, 0}));
}

// Two sheets in one window, each with a page that names the other as its partner. Selecting one
// brings up the other, and a refusal by either holds both.
TEST_F(SheetTest, LinkedPagesComeTogether) {
    CWnd window;
    window.CreateEx(0, "Static", "", WS_POPUP | WS_VISIBLE, CRect(0, 0, 900, 300), nullptr, 0);
    CDogSheet left, right;
    left.m_pedigree.m_linkedPage = &right.m_shows;
    right.m_shows.m_linkedPage = &left.m_pedigree;
    for (CDogSheet *sheet : {&left, &right}) {
        ASSERT_TRUE(sheet->CreateForModal(&window));
        InitDialogWindow(*sheet);
    }

    left.SetActivePage(1);
    EXPECT_EQ(right.GetActiveIndex(), 2);
    // The refusing page is in the right sheet, yet it is the left one that cannot change.
    right.m_shows.m_refuses = true;
    EXPECT_FALSE(left.SetActivePage(0));
    EXPECT_EQ(left.GetActiveIndex(), 1);
}

// --- Settings

int g_volume = 3;

// A settings page that edits a copy of g_volume in m_volume, so that typing alone does not touch
// the setting.
class CVolumePage : public CSettingsPage {
public:
    CVolumePage() : CSettingsPage(60010) {
        m_exchanger = [](CObject *holder, BOOL load) {
            CProfileExchange exchange{load, "Test"};
            // The cast gives null when the holder is not this kind of page, and then no page value
            // is passed along.
            auto *page = DynamicDownCast<CVolumePage>(holder);
            ExchangeProfileInt(exchange, "Volume", g_volume, 3, page ? &page->m_volume : nullptr);
            return exchange.hasChanged;
        };
    }
    // DynamicDownCast recognises the page by this class and its link to CSettingsPage.
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    void DoDataExchange(CDataExchange *exchange) override {
        CSettingsPage::DoDataExchange(exchange);
        DDX_Text(exchange, 10, m_volume);
    }
    int m_volume = 0;
};
const CRuntimeClass CVolumePage::kClass{"CVolumePage", &CSettingsPage::kClass};

TEST_F(SheetTest, SettingsChangeOnlyOnOK) {
    const struct {
        const char *typed;
        int key, volume;
        BOOL changed;
    } rows[] = {{"7", VK_ESCAPE, 3, FALSE}, {"3", VK_RETURN, 3, FALSE}, {"7", VK_RETURN, 7, TRUE}};
    for (const auto &row : rows) {
        g_bSettingsChanged = FALSE;
        CSettingsSheet sheet("Preferences");
        sheet.AddOwnPage(std::make_unique<CVolumePage>());
        // Typing needs no click, since the edit control is the first on the page that can take the
        // focus.
        CSteps steps{[&] { Type(row.typed); }, [&] { Press(row.key); }};
        sheet.DoModal();
        EXPECT_EQ(g_volume, row.volume);
        EXPECT_EQ(g_bSettingsChanged, row.changed);
    }
    // The flag is global and would otherwise stay set for later tests.
    g_bSettingsChanged = FALSE;
}

TEST_F(SheetTest, ASettingsDialogLoadsBeforeAndStoresOnlyAfterOK) {
    // Writes down the order of loading, showing and storing in place of real settings.
    struct CNotingDlg : CSettingsDlg {
        CNotingDlg() : CSettingsDlg(60013) {}
        BOOL ExchangeSettings(CObject *, BOOL load) override {
            m_done += load ? "load " : "store ";
            return FALSE;
        }
        CString m_done;
    } dialog;
    // One dialog runs twice and its notes add up: Escape leaves "load shown", and Return adds
    // "load shown store".
    for (const int key : {VK_ESCAPE, VK_RETURN}) {
        CSteps steps{[&] {
            dialog.m_done += "shown ";
            Press(key);
        }};
        dialog.DoModal();
    }
    EXPECT_EQ(dialog.m_done, "load shown load shown store ");
}

TEST_F(SheetTest, TabsCanBeKeptToOneLine) {
    CDogSheet sheet;
    CSteps steps{[&] {
        EXPECT_TRUE(sheet.GetTabControl()->GetStyle() & TCS_MULTILINE);
        sheet.SetSingleLineTabs();
        EXPECT_FALSE(sheet.GetTabControl()->GetStyle() & TCS_MULTILINE);
        Press({VK_ESCAPE});
    }};
    EXPECT_EQ(sheet.DoModal(), IDCANCEL);
}

} // namespace
