// What fills the main window: panes, and views full of controls.

#include "platform/data/base/scopes.h"
#include "platform/data/resources/ids.h"
#include "platform/data/resources/resources.h"
#include "platform/window/core/message_map.h"
#include "platform/window/frames/frame_wnd.h"
#include "tests/driver/driver.h"
#include "ui/controls/choices/chosen_panes.h"
#include "ui/framework/views/bar_dialog_view.h"
#include "ui/framework/views/dummy_view.h"
#include "ui/framework/views/pane_wnd.h"
#include "ui/framework/windows/window_functions.h"

#include <gtest/gtest.h>

namespace {

// Two dialog templates in text form. 60020 is the form with its controls; 60021 is empty, so its
// view has no control to pass the focus to. "~Animal~" is there for the string host of the fixture
// to replace.
constexpr char kSource[] = R"(
dialog 60020 200 80 child
  static - 5 7 40 8 "&Name:"
  edit 10 50 5 120 12
  static - 5 24 40 8 "N&otes:"
  edit 11 50 22 120 12
  button 12 50 40 50 14 "~Animal~"
dialog 60021 200 80 child
)";

enum : UINT { kCommand = 200 };
// kBreedId counts on to 60901. Both must match the strings that PaneTest adds.
enum : UINT { kNameId = 60900, kBreedId };
// Counts the commands that reached a form. It outlives each test, so whoever reads it sets it to 0
// first.
int commands = 0;

// A form with a status bar of two parts, which notes the area left for its content so that a test
// can compare it.
class CFormView : public CBarDialogView {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    CFormView() : CBarDialogView(60020) {
        // Set in the constructor, so that both are known before the window and its bar are
        // created.
        m_hasStatusBar = TRUE;
        m_partTextIds = {kNameId, kBreedId};
    }
    BOOL LayoutContent(const CRect &area) override {
        m_content = area;
        return TRUE;
    }
    // The base goes first and the text is put in after it, so the name box reads "Rex".
    void DoDataExchange(CDataExchange *exchange) override {
        CBarDialogView::DoDataExchange(exchange);
        SetDlgItemText(10, "Rex");
    }
    CStatusBarCtrl &GetBar() { return m_statusBar; }
    CRect m_content;

private:
    void OnAny() { ++commands; }
    // Refusing an edit box makes it read-only and not disabled, as the test of the bar checks.
    void OnUpdateNotes(CCmdUI *ui) { ui->Enable(FALSE); }
};
// CreateObjectOf makes it possible to create the view from its class alone, which is how the panes
// get it.
const CRuntimeClass CFormView::kClass{"CFormView", &CBarDialogView::kClass, 0xFFFF, &CreateObjectOf<CFormView>};
// Whatever is not found here goes on to the base's map. Control 12 has no entry, and so its button
// is disabled when the commands are updated.
const CMessageMap CFormView::messageMap{
    &CBarDialogView::messageMap, {on::Command<&CFormView::OnAny>(kCommand), on::Update<&CFormView::OnUpdateNotes>(11)}};

class CEmptyView : public CDialogView {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    CEmptyView() : CDialogView(60021) {}
};
const CRuntimeClass CEmptyView::kClass{"CEmptyView", &CDialogView::kClass, 0xFFFF, &CreateObjectOf<CEmptyView>};

// A row of views, which the test makes the splitter of a pane.
class CRowOfViews : public CSplitterWnd {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    // A pane is created through this general call, so the splitter builds itself in it. The order
    // matters: CreateStatic makes the one row of two columns, CreateView fills both, and
    // RecalcLayout needs them filled.
    BOOL Create(const char *, const char *, DWORD style, const RECT &, CWnd *parent, UINT id, void *context) override {
        CreateStatic(parent, 1, 2, style, id);
        CreateView(0, 0, CDummyView1::kClass, {300, 100}, static_cast<CCreateContext *>(context));
        CreateView(0, 1, CBlankPaneWnd::kClass, {100, 100}, static_cast<CCreateContext *>(context));
        RecalcLayout();
        return TRUE;
    }
};
const CRuntimeClass CRowOfViews::kClass{"CRowOfViews", &CSplitterWnd::kClass, 0xFFFF, &CreateObjectOf<CRowOfViews>};

class CPanes : public CPaneWnd {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    // With -1 as the position the panes are added one after another, so the form is 0, the empty
    // view 1 and the splitter 2.
    void CreatePanes(CCreateContext *context) override {
        for (const CRuntimeClass *type : {&CFormView::kClass, &CEmptyView::kClass, &CRowOfViews::kClass})
            EXPECT_TRUE(AddPane(-1, type->name, *type, context));
    }
    // Lets a test refuse every change of pane.
    BOOL CanActivatePane(int, int) override { return !m_refuses; }
    bool m_refuses = false;
};
const CRuntimeClass CPanes::kClass{"CPanes", &CPaneWnd::kClass, 0xFFFF, &CreateObjectOf<CPanes>};

class PaneTest : public testing::Test {
    // In place before the constructor's body creates any control, and removed after the
    // destructor's body has destroyed them, so each text loaded in between has its word replaced.
    const CValueScope<CStringHost> m_words{g_stringHost, {[](CString &text) { text.Replace("~Animal~", "Dog"); }}};

protected:
    // The resources come first because creating the frame already loads them. The frame makes its
    // view from newViewClass under the id AFX_IDW_PANE_FIRST, where it is then looked up, and the
    // initial update makes the first pane's view active.
    PaneTest() {
        AddResourceSource("dialogs_test.txt", kSource);
        AddResourceSource("strings_test.txt", "60900=Miniature Schnauzer\n60901=12345\n");
        m_context.newViewClass = &CPanes::kClass;
        m_frame->CreateEx(0, nullptr, "Herd", WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN, {50, 50, 550, 350}, nullptr, 0,
                          &m_context);
        m_panes = static_cast<CPanes *>(m_frame->GetDlgItem(AFX_IDW_PANE_FIRST));
        m_frame->InitialUpdateFrame(TRUE);
        Settle();
    }
    ~PaneTest() override {
        // The windows go before the resources they were made from. This also deletes the frame, so
        // m_frame is not deleted here.
        m_frame->DestroyWindow();
        RemoveAddedResources();
    }

    CCreateContext m_context;
    CFrameWnd *const m_frame = new CFrameWnd; // deletes itself
    // Owned by its window and not by the fixture, so the pointer is of no use once that window is
    // destroyed.
    CPanes *m_panes;
};

TEST_F(PaneTest, OnePaneIsShownAndItsViewIsActive) {
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(m_panes->GetPaneWindow(i)->GetDlgCtrlID(), 13576 + i);
        EXPECT_EQ(m_panes->GetPaneWindow(i)->IsWindowVisible(), i == 0);
        EXPECT_EQ(m_panes->GetPaneWindow(i)->IsWindowEnabled(), i == 0);
        // The hidden panes are sized along with the shown one.
        EXPECT_EQ(GetWindowSize(m_panes->GetPaneWindow(i)), GetWindowClientSize(m_panes));
    }
    EXPECT_EQ(m_frame->GetActiveView(), m_panes->GetPaneWindow(0));

    EXPECT_TRUE(m_panes->ActivatePane(2));
    auto *row = static_cast<CRowOfViews *>(m_panes->GetPaneWindow(2));
    EXPECT_EQ(m_frame->GetActiveView(), row->GetPane(0, 0)) << "the splitter had no active pane yet";
    SavePicture(*m_frame, "panes_splitter");
    // The second column is a pane window itself, so making it active must lead on to the view
    // inside it.
    auto *inner = static_cast<CPaneWnd *>(row->GetPane(0, 1));
    row->SetActivePane(0, 1);
    EXPECT_EQ(m_frame->GetActiveView(), inner->GetPaneWindow(0));

    m_panes->m_refuses = true;
    EXPECT_FALSE(m_panes->ActivatePane(1));
    EXPECT_FALSE(m_panes->ActivatePane(3));
    // The pane shown already is accepted even while m_refuses is set.
    EXPECT_TRUE(m_panes->ActivatePane(2)) << "it is there already";
    EXPECT_TRUE(row->IsWindowVisible());
}

// Each pane remembers the control that had the focus and gives it back when it is shown again, or
// when the frame itself is given the focus.
TEST_F(PaneTest, TheFocusComesBackToItsControl) {
    CWnd *form = m_panes->GetPaneWindow(0);
    Type("\t\t");
    EXPECT_EQ(CWnd::GetFocus()->GetDlgCtrlID(), 11);
    m_panes->ActivatePane(1);
    // Without controls, the empty view takes the focus itself.
    EXPECT_EQ(CWnd::GetFocus(), m_panes->GetPaneWindow(1));
    m_panes->ActivatePane(0);
    EXPECT_EQ(CWnd::GetFocus()->GetDlgCtrlID(), 11);
    m_frame->SetFocus();
    EXPECT_EQ(CWnd::GetFocus()->GetDlgCtrlID(), 11);
    // Alt+N belongs to the label "&Name:", which hands the focus to the edit box after it;
    // "N&otes:" answers to O.
    Press({VK_MENU, 'N'});
    EXPECT_EQ(CWnd::GetFocus(), form->GetDlgItem(10));
}

TEST_F(PaneTest, ABarBelowTheControls) {
    auto *form = static_cast<CFormView *>(m_panes->GetPaneWindow(0));
    form->SetStatusText("3 of 1200 animals");
    form->GetBar().SetText("Rex", 0);
    form->GetBar().SetText("17", 1);
    // Normally sent when the program is idle. Sent by hand here, it brings the controls up to date
    // before the picture and the checks.
    form->SendMessage(WM_IDLEUPDATECMDUI, TRUE);
    SavePicture(*m_frame, "panes_form");
    EXPECT_EQ(form->GetDlgItemText(10), "Rex");
    EXPECT_EQ(form->GetDlgItemText(12), "Dog");
    // The content must end exactly where the bar begins, both in the form's coordinates.
    EXPECT_EQ(form->m_content.bottom, GetWindowRectInParent(&form->GetBar()).top);
    EXPECT_TRUE(form->GetDlgItem(11)->GetStyle() & ES_READONLY) << "its text can still be copied";
    EXPECT_FALSE(form->GetDlgItem(12)->IsWindowEnabled()) << "nobody knows its command";

    const CRect full = form->m_content;
    // With a height of 0 the noted area must stay as it was and not turn empty or negative.
    form->MoveWindow(0, 0, full.right, 0);
    EXPECT_EQ(form->m_content, full) << "no room";
    form->MoveWindow(0, 0, 300, 200);
    EXPECT_EQ(form->m_content.right, 298) << "less the border";
}

// Pane 0 handles the command and counts it. Pane 1 has no handler, and the hidden form must not
// get it in its place, so the count stays at 1.
TEST_F(PaneTest, CommandsReachTheShownPane) {
    commands = 0;
    m_panes->OnCmdMsg(kCommand, CN_COMMAND, nullptr, nullptr);
    m_panes->ActivatePane(1);
    m_panes->OnCmdMsg(kCommand, CN_COMMAND, nullptr, nullptr);
    EXPECT_EQ(commands, 1);
}

// --- Panes with a control to choose from

template <class Base> class TChoice : public Base {
public:
    static const CRuntimeClass kClass;
    TChoice() {
        // Compiled only for a base that has a label text; the other base has no such member.
        if constexpr (requires { this->m_labelText; })
            this->m_labelText = " View:";
    }
    void CreatePanes(CCreateContext *context) override {
        for (const auto &[title, type] : {std::pair{"Details", &CFormView::kClass},
                                          {"Pedigree", &CDummyView1::kClass},
                                          {"Notes", &CEmptyView::kClass}})
            this->AddPane(-1, title, *type, context);
    }
    // Pane 2 is always refused, to see whether the control then returns to the pane that stayed.
    BOOL CanActivatePane(int, int next) override { return next != 2; }
};
template <class Base>
const CRuntimeClass TChoice<Base>::kClass{"CChoice", &Base::kClass, 0xFFFF, &CreateObjectOf<TChoice<Base>>};

TEST_F(PaneTest, TheControlAboveFollowsTheShownPane) {
    const struct {
        const char *name;
        const CRuntimeClass *type;
        int controlId;
        UINT getSelection;
    } kinds[] = {{"tabs", &TChoice<CTabPane>::kClass, 40102, TCM_GETCURSEL},
                 {"list", &TChoice<CViewSelector>::kClass, 101, CB_GETCURSEL}};
    for (const auto &kind : kinds) {
        SCOPED_TRACE(kind.name);
        // Makes room for a new pane under the same id. From here on m_panes points to nothing
        // usable, so the test keeps to its own pointer.
        m_frame->GetDlgItem(AFX_IDW_PANE_FIRST)->DestroyWindow();
        auto *panes = static_cast<CPaneWnd *>(
            CreateViewWindow(*kind.type, m_frame, AFX_IDW_PANE_FIRST, m_frame->GetClientRect(), &m_context));
        ASSERT_TRUE(panes);
        CWnd *choice = panes->GetDlgItem(kind.controlId);
        // Asks the control itself, which could differ from what the pane window believes.
        const auto getSelection = [&] { return int(choice->SendMessage(kind.getSelection)); };
        EXPECT_EQ(getSelection(), 0);
        SavePicture(*m_frame, (std::string("panes_") + kind.name).c_str());
        panes->GetPaneWindow(0)->SetFocus();
        // The pane is changed by key and not through the control, which has to follow from 0 to 1.
        Press({VK_CONTROL, VK_TAB});
        EXPECT_EQ(panes->GetActivePane(), 1);
        EXPECT_EQ(getSelection(), 1);
        choice->SetFocus();
        // The control moves its own selection first. As pane 2 is refused, it must be set back
        // from 2 to 1.
        Press(kind.controlId == 101 ? VK_DOWN : VK_RIGHT);
        EXPECT_EQ(panes->GetActivePane(), 1) << "refused";
        EXPECT_EQ(getSelection(), 1);
        // The key must go to the control again and not to a view.
        choice->SetFocus();
        Press(kind.controlId == 101 ? VK_UP : VK_LEFT);
        EXPECT_EQ(panes->GetActivePane(), 0);
    }
}

} // namespace
