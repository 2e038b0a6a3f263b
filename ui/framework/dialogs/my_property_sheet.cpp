/*
 * Runs property sheets and wizards: it prepares title, icon, help and size once the window is up,
 * and turns a finished wizard into IDOK. Keys pass through the accelerators, then the tab
 * shortcuts, then the base class. Wizard pages call back into the sheet for their buttons and
 * their order. Pages handed over with AddOwnPage live as long as the sheet, which other pages must
 * be made to do by their owner.
 */
#include "ui/framework/dialogs/my_property_sheet.h"

#include "core/texts/texts.h"
#include "platform/data/resources/ids.h"
#include "platform/data/system/system.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/picture_source.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>
#include <cstdarg>

const CRuntimeClass CMyPropertySheet::kClass{"CMyPropertySheet", &CPropertySheet::kClass};
const CMessageMap CMyPropertySheet::messageMap{
    &CPropertySheet::messageMap,
    {
        on::Message<&CMyPropertySheet::OnKickIdle>(WM_KICKIDLE),
        {DM_SETDEFID, 0, 0, 0, &OnSetDefaultButton},
        on::Command<&CMyPropertySheet::ShowPendingMessage>(CDialogAccelHelp::kPendingMessageCommand),
    }};

void CMyPropertySheet::AddOwnPage(std::unique_ptr<CPropertyPage> page) {
    AddPage(page.get());
    m_ownPages.push_back(std::move(page));
}

void CMyPropertySheet::SetSingleLineTabs() { GetTabControl()->ModifyStyle(TCS_MULTILINE, 0); }

// --- Title and icon

void CMyPropertySheet::SetTitle(const char *format, ...) {
    va_list arguments;
    va_start(arguments, format);
    CPropertySheet::SetTitle(FormatTextV(format, arguments));
    va_end(arguments);
}

const CString &CMyPropertySheet::GetTitle() {
    if (m_hWnd)
        m_title = GetWindowText();
    return m_title;
}

void CMyPropertySheet::SetSmallIcon(UINT iconId) {
    if (const HICON icon = LoadIcon(iconId)) {
        SetIcon(icon, FALSE);
        m_smallIconId = iconId;
    }
}

// --- Life

int CMyPropertySheet::DoModal() {
    DestroyWndsToDestroy();
    const int result = CPropertySheet::DoModal();
    // RunModal compares with IDOK, so with m_finishIsOk off it returns FALSE even for a finished
    // wizard.
    return m_finishIsOk && result == ID_WIZFINISH ? int(IDOK) : result;
}

BOOL CMyPropertySheet::RunModal() { return DoModal() == IDOK; }

bool CMyPropertySheet::HasHints() const {
    for (int i = 0; i < GetPageCount(); ++i)
        if (const auto *page = DynamicDownCast<CMyPropertyPage>(GetPage(i)); page && page->m_hints.HasHints())
            return true;
    return false;
}

BOOL CMyPropertySheet::OnInitDialog() {
    // Copied before the base class runs, because the caption is set again from it below.
    const CString title = m_title;
    const BOOL result = CPropertySheet::OnInitDialog();
    if (!IsWizard()) // as it was given, with nothing in it expanded
        SetWindowText(title);
    m_accelHelp.OnOwnerInit(this);
    if (m_noTitleBar)
        ModifyStyle(WS_DLGFRAME, 0);
    if (!(GetStyle() & WS_CHILD) && HasHints())
        ModifyStyleEx(0, WS_EX_CONTEXTHELP);
    SetSmallIcon(m_smallIconId ? m_smallIconId : kDefaultIcon);
    // The pages grow before the sheet is centred, as this changes the size of the window.
    GrowPages();
    if (m_centreOnParent && !(GetStyle() & WS_CHILD))
        CentreOnParent();
    return result;
}

// --- Size

CSize CMyPropertySheet::FindPageGrowth(CSize page) const {
    // The sheet's borders and buttons take the difference between sheet and page. With a page 300
    // wide, a sheet of 320 and a parent of 800, the page may become 780 and grows by 480. The
    // larger of this and the minimum counts, and a page already larger is not shrunk.
    CSize wanted = m_minimumPageSize;
    if (const CWnd *parent = m_growToParent ? GetParent() : nullptr) {
        const CSize room = GetWindowSize(parent), sheet = GetWindowSize(this);
        wanted.cx = std::max(wanted.cx, room.cx - (sheet.cx - page.cx));
        wanted.cy = std::max(wanted.cy, room.cy - (sheet.cy - page.cy));
    }
    return {std::max(0, wanted.cx - page.cx), std::max(0, wanted.cy - page.cy)};
}

void CMyPropertySheet::GrowPages() {
    CTabCtrl &tab = *GetTabControl();
    CRect tabRect = GetWindowRectInParent(&tab), page = GetWindowRectInParent(GetActivePage());
    const CSize growth = FindPageGrowth(page.Size());
    if (growth == CSize())
        return;
    // Buttons below the tabs move right and down, others only to the right. With a growth of 50 by
    // 30 and tabs that end at 300, a button at 310 moves by both, one at 10 only by 50.
    for (CWnd *child = GetTopWindow(); child; child = child->GetNextWindow()) {
        if (GetWindowClassName(child) != "Button")
            continue;
        CRect rect = GetWindowRectInParent(child);
        rect.OffsetRect(growth.cx, rect.top >= tabRect.bottom ? growth.cy : 0);
        child->MoveWindow(rect);
    }
    // Tabs, sheet and active page keep their top left corner and gain the same amount. The
    // rectangles of tabs and page were read before anything moved.
    const auto grow = [=](CWnd *window, CRect rect) {
        rect.InflateRect(0, 0, growth.cx, growth.cy);
        window->MoveWindow(rect);
    };
    grow(&tab, tabRect);
    grow(this, GetWindowRect());
    grow(GetActivePage(), page);
}

// --- Messages

LRESULT CMyPropertySheet::OnKickIdle(WPARAM, LPARAM) {
    SendMessageToDescendants(WM_KICKIDLE, 0, 0, FALSE);
    return 0;
}

BOOL CMyPropertySheet::PreTranslateMessage(MSG *message) {
    return m_accelHelp.TranslateKeys(m_hWnd, message) || SwitchTabByKey(*message) ||
           CPropertySheet::PreTranslateMessage(message);
}

// Ctrl+Tab goes round the tabs; Shift+Alt and a letter goes to the one that has it underlined. A wizard's pages
// come in their order, each checked.
bool CMyPropertySheet::SwitchTabByKey(const MSG &message) {
    if (IsWizard())
        return false;
    const bool shift = System().isKeyDown(VK_SHIFT);
    const int count = GetPageCount();
    if (message.message == WM_KEYDOWN && message.wParam == VK_TAB && System().isKeyDown(VK_CONTROL)) {
        // Adding count - 1 steps back without going below zero: with four tabs, Shift from index 0
        // gives 3 % 4, the last one.
        SetActivePage((GetActiveIndex() + (shift ? count - 1 : 1)) % count);
        return true;
    }
    // Codes up to VK_SPACE, among them Tab, Return and Alt itself, are not letters.
    if (message.message != WM_SYSKEYDOWN || message.wParam <= VK_SPACE || !shift)
        return false;
    // A title marks its underlined letter with "&", so the key P looks for "&P". The first page
    // that has it wins.
    const char letter[] = {'&', char(message.wParam), 0};
    for (int i = 0; i < count; ++i)
        if (GetPage(i)->GetTitle().Find(letter) >= 0)
            return SetActivePage(i), true;
    return false;
}

// --- Wizards

void CMyPropertySheet::PressFinish() {
    if (const CWnd *finish = GetDlgItem(ID_WIZFINISH))
        PostMessage(WM_COMMAND, ID_WIZFINISH, LPARAM(finish->m_hWnd));
}

// Next and Finish exclude each other: a page with neither neighbour shows Finish alone.
void CMyPropertySheet::SetWizardButtonsFor(const CMyPropertyPage &page) {
    SetWizardButtons((page.HasPreviousPage() ? DWORD(PSWIZB_BACK) : 0) |
                     (page.HasNextPage() ? DWORD(PSWIZB_NEXT) : DWORD(PSWIZB_FINISH)));
}
