/*
 * Shows a record's form in a child window and turns commands, zooming and mouse actions into work
 * on it. The child reports through OnDocFormNotify, which lends the notice to the box under design
 * while Answer deals with it; choices from the context menu return through the frame as ordinary
 * commands. DesignModeOn changes the source of the displayed text, the effect of a double-click
 * and the menu. The record and its register come from the base class, and m_register is tested for
 * null before use.
 */
#include "formview/pane/doc_form_view.h"

#include "core/program/commands.h"
#include "core/texts/texts.h"
#include "db/engine_host.h"
#include "db/registers_document.h"
#include "formview/form_properties/form_editors.h"
#include "formview/pane/document_form_pane.h"
#include "formview/record_menu/record_icon_menu.h"
#include "formview/window/design_mode.h"
#include "platform/data/base/scopes.h"
#include "platform/window/core/message_map.h"
#include "platform/window/core/wnd_ref.h"
#include "platform/window/frames/frame_wnd.h"
#include "ui/framework/commands/member_command.h"
#include "ui/framework/windows/window_functions.h"

namespace {

constexpr UINT kTemplate = 466;
constexpr UINT kFormWindow = 39248, kInfoLine = 39249, kZoomCombo = 39250, kZoomLabel = 39251;

// A command that needs the form as it is shown.
template <void (CDocFormView::*Run)()> class TShownFormCommand : public TFormCommand<CDocFormView> {
public:
    // One template serves several commands, of which Design Mode alone is shown with a check mark;
    // IsChecked matters for that one.
    TShownFormCommand(CDocFormView *view, UINT id)
        : TFormCommand(view, id, id == command::DesignMode ? check : plain) {}

    BOOL IsChecked() override { return DesignModeOn; }
    BOOL IsEnabled() override {
        if (m_id == command::DesignMode && DesignModeOn) // also out of a design that can't be laid out
            return TRUE;
        if (!TFormCommand::IsEnabled())
            return FALSE;
        GetTarget().GetFormWindow().PrepareForm(); // a key may come before the paint does
        return GetTarget().GetFormWindow().IsLaidOut();
    }

protected:
    // The members run here return nothing, so the command reports TRUE whatever came of it.
    int DoExecute() override { return (GetTarget().*Run)(), TRUE; }
};
using CPrintCommand = TShownFormCommand<&CDocFormView::OnPrint>;
using CPrintHistoryCommand = TShownFormCommand<&CDocFormView::OnPrintHistory>;
using CSaveFormAsCommand = TShownFormCommand<&CDocFormView::OnSaveFormAs>;
using CDesignModeCommand = TShownFormCommand<&CDocFormView::OnDesignMode>;
using CBoxPropertiesCommand = TMemberCommand<&CDocFormView::OnBoxProperties, &CDocFormView::FindDesignedBox,
                                             TShownFormCommand<&CDocFormView::OnBoxProperties>>;

// These also mend a form that can't be shown.
template <LPARAM Part> class TEditFormCommand : public TFormCommand<CDocFormView> {
public:
    using TFormCommand::TFormCommand;

protected:
    // A part of 0 opens the sheet with paper, watermark and border together. Unlike the commands
    // above, this one doesn't ask whether the form could be laid out.
    int DoExecute() override { return GetTarget().EditDisplayedForm(Part), TRUE; }
};
using CPrinterPaperCommand = TMemberCommand<&CDocFormView::OnPrinterPaperProperties, &CDocFormView::CanEditPrinterPaper,
                                            TFormCommand<CDocFormView>>;

} // namespace

const CRuntimeClass CDocFormView::kClass{"CDocFormView", &CDocFormViewBase::kClass, CRuntimeClass::kNeverStored,
                                         &CreateObjectOf<CDocFormView>};
// Form Properties and Printer Paper Properties are the two commands here without
// kAlsoInDesignMode; a new entry needs the same decision.
const CMessageMap CDocFormView::messageMap =
    CCommandMap{&CDocFormViewBase::messageMap,
                {
                    on::SetFocus<&CDocFormView::OnSetFocus>(),
                    on::Control<&CDocFormView::OnZoomPicked>(CBN_SELCHANGE, kZoomCombo),
                    on::Message<&CDocFormView::OnDocFormNotify>(CDocFormNotify::kMessage),
                    on::Run<CPrintCommand>(command::Print, kAlsoInDesignMode),
                    on::Run<CPrintHistoryCommand>(command::PrintHistoryMenu, kAlsoInDesignMode),
                    on::Run<CSaveFormAsCommand>(command::SaveFormAs, kAlsoInDesignMode),
                    on::Run<CDesignModeCommand>(command::DesignMode, kAlsoInDesignMode),
                    on::Run<CBoxPropertiesCommand>(command::BoxProperties, kAlsoInDesignMode),
                    on::Run<TEditFormCommand<0>>(command::FormProperties),
                    on::Run<TEditFormCommand<kPrinterPaperPart>>(command::FormPrinterPaper, kAlsoInDesignMode),
                    on::Run<TEditFormCommand<kWatermarkPart>>(command::FormWatermark, kAlsoInDesignMode),
                    on::Run<TEditFormCommand<kPageBorderPart>>(command::FormPageBorder, kAlsoInDesignMode),
                    on::Run<CPrinterPaperCommand>(command::PrinterPaperProperties),
                }};

CDocFormView::CDocFormView() : CDocFormViewBase(kTemplate) {}
// The flag isn't a member and outlives the view. Left on, it would make a later view show its own
// design copy, which nobody has filled.
CDocFormView::~CDocFormView() { DesignModeOn = false; }

// --- Controls

void CDocFormView::DoDataExchange(CDataExchange *exchange) {
    CDocFormViewBase::DoDataExchange(exchange);
    DDX_Control(exchange, kZoomLabel, m_zoomLabel);
    // The exchange can run again, but the form window is created once. The zoom list, info line
    // and hint need that window, so they are skipped if it can't be created.
    if (m_formWnd.m_hWnd || !m_formWnd.CreateIn(this, kFormWindow))
        return;
    m_formWnd.FillZoomList(this, kZoomCombo, kZoomPageWidth);
    m_formWnd.AttachInfoLine(this, kInfoLine, FALSE, TRUE);
    SetDlgItemText(kInfoLine, "");
    m_hints.SetHint(this, kZoomCombo,
                    "Click here to zoom in and out of the displayed form. TIP: if you can't see all of a form on "
                    "screen, try 'dragging' the form: press and HOLD DOWN the left mouse button anywhere on the "
                    "displayed form, then move the mouse. You'll soon get the idea!");
}

// Places the controls from right to left. With a right edge of 600, a combo 100 wide starts at
// 500, a label 40 wide runs from 456 to 496, and the info line ends at 448. The form takes the
// rest below. FALSE means that there is no form window to place yet.
BOOL CDocFormView::LayoutContent(const CRect &area) {
    if (!m_formWnd.m_hWnd)
        return FALSE;
    CRect combo = GetWindowRectInParent(GetDlgItem(kZoomCombo)), label = GetWindowRectInParent(&m_zoomLabel);
    combo.OffsetRect(area.right - combo.right, 0);
    label.OffsetRect(combo.left - 4 - label.right, 0);
    const CDocumentFormPane *pane = GetFormsPane();
    // The combo is moved without resizing, so the two zeros for its size are ignored.
    GetDlgItem(kZoomCombo)->SetWindowPos(nullptr, combo.left, combo.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    m_zoomLabel.MoveWindow(label);
    GetDlgItem(kInfoLine)->MoveWindow({pane ? pane->GetTitleRect().left : 0, label.top, label.left - 8, label.bottom});
    // Starts below the lower of the two controls, so that neither is covered.
    m_formWnd.MoveWindow({area.left, std::max(label.bottom, combo.bottom), area.right, area.bottom});
    return TRUE;
}

void CDocFormView::OnSetFocus(CWnd *from) {
    CView::OnSetFocus(from);
    // Passes the focus on, so that keys reach the form. The view may get the focus before that
    // window exists.
    if (m_formWnd.m_hWnd)
        m_formWnd.SetFocus();
}

// --- What is shown

void CDocFormView::OnUpdate(CDocumentView *sender, LPARAM hint, CObject *object) {
    CDocFormViewBase::OnUpdate(sender, hint, object);
    // The zoom is kept in the document's settings under the register's id, so the view takes it
    // from there on each update. OnZoomPicked writes it back to the same place.
    if (m_register)
        m_formWnd.SetZoomIndex(m_register->GetDocument().GetSettings().GetZoom(m_register->GetId()));
}

void CDocFormView::OnZoomPicked() {
    if (m_register)
        m_register->GetDocument().GetSettings().SetZoom(m_register->GetId(), m_formWnd.GetZoomIndex());
}

void CDocFormView::SetForm(const CString &name) {
    // While designing, the working copy is shown instead of the stored form, so changes that
    // aren't saved yet stay visible. An empty name still clears the window in that mode.
    if (DesignModeOn && !name.IsEmpty())
        m_formWnd.SetFormText(m_designCopy.GetText());
    else
        m_formWnd.SetFormName(name);
    UpdateStatusText();
}

void CDocFormView::OnRecordChanged() {
    CDocFormViewBase::OnRecordChanged();
    // Without a valid record the number in m_recordNo must not be used, so kNoRecord goes to the
    // window instead.
    m_formWnd.SetRecord(m_register, IsRecordValid() ? m_recordNo : kNoRecord);
    EnableDlgItemOf(this, kZoomCombo, IsRecordValid() && GetFormCount() > 0);
}

// --- What the form window tells

LRESULT CDocFormView::OnDocFormNotify(WPARAM, LPARAM lParam) {
    const auto &notice = *reinterpret_cast<const CDocFormNotify *>(lParam);
    // Handling a notice can destroy this view, for example through a command it sends. The
    // reference tells the clean-up below whether the members still exist; declared before it, the
    // reference is destroyed after it.
    const CWndRef self(this);
    // The box gets a pointer to the sender's own notice, which may not be kept beyond this call.
    // That is why it is taken back however Answer ends.
    if (CBox *box = FindDesignedBox()) {
        box->m_designNotification = &notice;
        box->m_designWindow = this;
    }
    const CAtScopeEnd takeBack([&] { // from whichever boxes there are by then
        for (int i = 0; self && i < m_designCopy.GetBoxCount(); ++i) {
            m_designCopy.GetBox(i).m_designNotification = nullptr;
            m_designCopy.GetBox(i).m_designWindow = nullptr;
        }
    });
    return Answer(notice);
}

LRESULT CDocFormView::Answer(const CDocFormNotify &notice) {
    CBox *const designed = FindDesignedBox();
    // ResolveRoute may change both to the record it finds, so it is given copies and the view's
    // own record stays put.
    CRegister *reg = m_register;
    int recordNo = m_recordNo;
    switch (notice.code) {
    case CDocFormNotify::kButtonDown:
        // Without a designed box the answer is 0, as for a notice that isn't known here.
        return designed && designed->OnDesignNotify3();
    case CDocFormNotify::kButtonUp:
        return designed && designed->OnDesignNotify4();
    case CDocFormNotify::kDelete:
        return designed && designed->OnDesignNotify2();
    case CDocFormNotify::kTestRoute:
        // Just the answer whether the route leads to a record is wanted; the record found is
        // dropped.
        return ResolveRoute(notice.route, reg, recordNo);
    case CDocFormNotify::kDoubleClick:
        return OnDoubleClick(notice), 0;
    case CDocFormNotify::kRightButtonDown:
    case CDocFormNotify::kContextMenu:
        return TrackContextMenu(notice), 0;
    default:
        return 0;
    }
}

void CDocFormView::OnDoubleClick(const CDocFormNotify &notice) {
    CRegister *reg = m_register;
    int recordNo = m_recordNo;
    if (DesignModeOn) {
        // The box is asked first. If there is none, or it declines, its properties are opened by
        // command, which goes through the enabling test of the message map.
        if (CBox *designed = FindDesignedBox(); !designed || !designed->OnDesignNotify1())
            SendMessage(WM_COMMAND, command::BoxProperties);
    } else if (ResolveRoute(notice.route, reg, recordNo)) {
        reg->RouteCommandToRecord(recordNo, command::GoToRecord, CN_COMMAND, nullptr, nullptr);
    }
}

void CDocFormView::TrackContextMenu(const CDocFormNotify &notice) {
    auto *frame = DynamicDownCast<CFrameWnd>(GetParentFrame());
    if (!frame || !m_register)
        return;
    frame->SetActiveView(this); // it is then the first to be asked what the numbers of the menu stand for

    CIconPopupMenu menu;
    // Holds what the numbers of the record's menu items stand for. It must stay filled until the
    // chosen command has been sent, so it is reset at the very end.
    m_dynamicCommands.Reset(&m_register->GetDocument());
    CRegister *reg = m_register;
    if (int recordNo = m_recordNo; ResolveRoute(notice.route, reg, recordNo)) {
        CRecordIconMenu items(menu, m_dynamicCommands);
        // An ampersand in a menu text marks a shortcut key, so it is doubled: "A & B" becomes "A
        // && B" and appears with a single one.
        reg->GetRecord(recordNo).AddRecordMenuItems(
            items.AddSubMenu(ReplaceChar(reg->GetRecordTitle(recordNo), '&', "&&"), command::GoToRecord),
            CRecord::WithTitle | CRecord::WithGoTo);
    }
    AddContextMenuItems(menu);

    // A negative position, as from the menu key, means that there is no mouse point. The menu then
    // opens in the middle: in a window of 800 by 600, at 400, 300. Both cases are in the form
    // window's coordinates and are converted to the screen's next.
    CPoint at = notice.at.x < 0 || notice.at.y < 0 ? m_formWnd.GetClientRect().CenterPoint() : notice.at;
    m_formWnd.ClientToScreen(&at);
    menu.m_relativePosition = FALSE;
    menu.SetTrackPosition(frame, at.x, at.y);
    const CWndRef self(this);
    // The menu returns the number instead of sending it, and 0 means that nothing was chosen.
    // Messages are handled while it is open, so the view is tested before the command is sent and
    // again after it.
    if (const int chosen = menu.Track(TPM_RIGHTBUTTON | TPM_RETURNCMD); chosen && self)
        frame->SendMessage(WM_COMMAND, chosen);
    if (self)
        m_dynamicCommands.Reset();
}

void CDocFormView::AddContextMenuItems(CIconMenu &menu) {
    // The menu has items at this point only if a record was found; otherwise it would begin with a
    // separator.
    if (menu.GetMenuItemCount() > 0)
        menu.AppendSeparator();
    for (UINT id : {command::Print, command::SaveFormAs})
        menu.AppendCommand(0, id);
    menu.AppendSeparator();
    for (UINT id : {command::FormPrinterPaper, command::FormWatermark, command::FormPageBorder, command::DesignMode})
        menu.AppendCommand(0, id);
    if (DesignModeOn)
        menu.AppendCommand(0, command::BoxProperties);
    // The designed box adds its own items last, after the fixed commands.
    if (CBox *designed = FindDesignedBox())
        designed->AddDesignMenuItems(menu, this);
}
