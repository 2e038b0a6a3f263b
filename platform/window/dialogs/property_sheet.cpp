/*
 * Runs several dialog pages in one window, behind tabs or as the steps of a wizard. CreateForModal
 * lays out the tab control and the buttons, and OnInitDialog shows the first page; a page's window
 * is made by ShowPage when it is first needed. A tab click, Back and Next go through
 * SetActivePage, which asks the page in sight to save and validate before ShowPage changes
 * m_activeIndex. OK applies the pages that have a window, while Finish ends the sheet without that
 * round. Pages and sheet point at each other, and whichever goes first clears the link.
 */
#include "platform/window/dialogs/property_sheet.h"

#include "platform/data/resources/ids.h"
#include "platform/window/controls/button.h"
#include "platform/window/core/message_map.h"
#include "platform/window/desktop/screens.h"
#include "platform/window/dialogs/dialog_keys.h"
#include "platform/window/frames/win_app.h"

#include <algorithm>

static constexpr UINT PSM_SHOWACTIVEPAGE = PSM_SETWIZBUTTONS + 1;

const CRuntimeClass CPropertySheet::kClass{"CPropertySheet", &CDialog::kClass};
const CMessageMap CPropertySheet::messageMap{&CDialog::messageMap,
                                             {
                                                 on::Command<&CPropertySheet::OnWizardBack>(ID_WIZBACK),
                                                 on::Command<&CPropertySheet::OnWizardNext>(ID_WIZNEXT),
                                                 on::Command<&CPropertySheet::OnWizardFinish>(ID_WIZFINISH),
                                                 on::Message<&CPropertySheet::OnSetWizardButtons>(PSM_SETWIZBUTTONS),
                                                 on::Message<&CPropertySheet::OnShowActivePage>(PSM_SHOWACTIVEPAGE),
                                                 on::Message<&CPropertySheet::OnCommandHelp>(WM_COMMANDHELP),
                                             }};

static constexpr int kMargin = 11, kGap = 6; // pixels
static constexpr CSize kButtonSize(75, 23);

CPropertySheet::CPropertySheet(const CString &title, CWnd *parent, int firstPage)
    : m_title(title), m_activeIndex(firstPage) {
    m_pParentWnd = parent;
}

CPropertySheet::~CPropertySheet() {
    // Pages may live on, and their destructors call RemovePage while m_sheet is set, which would
    // reach into a sheet that is gone.
    for (CPropertyPage *page : m_pages)
        page->m_sheet = nullptr;
}

void CPropertySheet::AddPage(CPropertyPage *page) {
    page->m_sheet = this;
    m_pages.push_back(page);
    if (m_tab.m_hWnd)
        m_tab.InsertItem(GetPageCount() - 1, page->GetTitle());
}

// Its successor is shown later: the page may be going because the sheet is.
void CPropertySheet::RemovePage(CPropertyPage &page) {
    const int index = GetPageIndex(&page);
    m_pages.erase(m_pages.begin() + index);
    // With three pages and the last in sight, index 2, removing page 0 or page 2 gives 1. Removing
    // the page in sight from the middle leaves the index, which then means its successor; with no
    // page left it is 0.
    if (index < m_activeIndex || m_activeIndex == GetPageCount())
        m_activeIndex = std::max(m_activeIndex - 1, 0);
    if (!m_tab.m_hWnd)
        return;
    m_tab.DeleteItem(index);
    // Posted, not sent, so that no page is made or shown from within the destructor of another.
    PostMessage(PSM_SHOWACTIVEPAGE);
}

LRESULT CPropertySheet::OnShowActivePage(WPARAM, LPARAM) {
    m_tab.SetCurSel(m_activeIndex);
    const CPropertyPage *active = GetActivePage();
    return active && !(active->m_hWnd && active->IsWindowVisible()) && ShowPage(m_activeIndex);
}

CPropertyPage *CPropertySheet::GetPage(int index) const {
    return index >= 0 && index < GetPageCount() ? m_pages[index] : nullptr;
}

int CPropertySheet::GetPageIndex(const CPropertyPage *page) const {
    const auto place = std::ranges::find(m_pages, page);
    return place == m_pages.end() ? -1 : int(place - m_pages.begin());
}

void CPropertySheet::SetTitle(const CString &title) {
    m_title = title;
    if (m_hWnd)
        SetWindowText(title);
}

// making it

BOOL CPropertySheet::CreateForModal(CWnd *owner) {
    constexpr DWORD kStyle = WS_POPUP | WS_CAPTION | WS_SYSMENU | DS_MODALFRAME, kExStyle = WS_EX_DLGMODALFRAME;
    if (m_pages.empty())
        return FALSE;
    CDialogSource empty;
    empty.caption = m_title;
    if (!CreateDialogWindow(*this, empty, kStyle, kExStyle, owner))
        return FALSE;
    const CRect tab = CreateTab();
    CreateButtons(tab);
    CRect whole(0, 0, tab.right + kMargin, tab.bottom + kGap + kButtonSize.cy + kMargin);
    AdjustWindowRectEx(&whole, kStyle, FALSE, kExStyle);
    SetWindowPos(nullptr, 0, 0, whole.Width(), whole.Height(), SWP_NOMOVE | SWP_NOZORDER);
    return TRUE;
}

// What a page can spare at its bottom. One whose controls are made later needs all of it.
static int GetEmptyRoom(const CDialogSource &page) {
    constexpr int kFieldHeight = 12; // the source of a combo box has the height of its list
    // A page with controls starts from 0 and grows to the lowest one; a combo box at top 140
    // counts as reaching 152, however long its list.
    int bottom = page.controls.empty() ? page.size.cy : 0;
    for (const CControlSource &control : page.controls)
        bottom =
            std::max(bottom, control.className == "ComboBox" ? control.rect.top + kFieldHeight : control.rect.bottom);
    return std::max(0, MapDialogUnits({0, 0, 0, page.size.cy - bottom}).bottom - kGap);
}

// As large as the largest page needs it. A wizard has it too, unseen: it holds the pages' place.
CRect CPropertySheet::CreateTab() {
    constexpr CPoint at(kMargin, kMargin);
    CSize page;
    int used = 0;
    for (const CPropertyPage *each : m_pages)
        if (const CDialogSource *source = FindDialogSource(each->GetTemplateId())) {
            const CRect size = MapDialogUnits({0, 0, source->size.cx, source->size.cy});
            page = CSize(std::max(page.cx, size.right), std::max(page.cy, size.bottom));
            used = std::max(used, size.bottom - GetEmptyRoom(*source));
        }
    CRect rect(at, page);
    const DWORD shown = IsWizard() ? 0 : WS_VISIBLE | WS_TABSTOP;
    m_tab.Create(shown | WS_GROUP | WS_CLIPSIBLINGS | TCS_MULTILINE, rect, this, ID_SHEETTAB);
    // The tabs go in before AdjustRect, as their rows decide how much larger the control is than
    // its pages.
    for (int i = 0; i < GetPageCount(); ++i)
        m_tab.InsertItem(i, m_pages[i]->GetTitle());
    if (!IsWizard())
        m_tab.AdjustRect(TRUE, &rect);
    rect.OffsetRect(at - rect.TopLeft());
    // On a low screen it does without what is empty.
    const int missing = rect.bottom + kGap + kButtonSize.cy + kMargin - GetRoomFor(*FindNode(m_hWnd));
    // With 60 pixels missing, pages 400 high and 370 of them used, only the 30 empty ones go.
    rect.bottom -= std::clamp(missing, 0, page.cy - used);
    m_tab.MoveWindow(rect);
    return rect;
}

void CPropertySheet::CreateButtons(const CRect &above) {
    struct CSheetButton {
        UINT id;
        const char *text;
        int place; // from the right
        DWORD style = 0;
    };
    static constexpr CSheetButton kTabbed[] = {{IDOK, "OK", 2, BS_DEFPUSHBUTTON | WS_VISIBLE},
                                               {IDCANCEL, "Cancel", 1, WS_VISIBLE},
                                               {ID_HELP, "Help", 0, WS_VISIBLE}};
    // Next and Finish share a place, and Finish starts hidden; OnSetWizardButtons shows one of
    // them at a time.
    static constexpr CSheetButton kWizard[] = {{ID_WIZBACK, "< &Back", 3, WS_VISIBLE},
                                               {ID_WIZNEXT, "&Next >", 2, WS_VISIBLE},
                                               {ID_WIZFINISH, "Finish", 2},
                                               {IDCANCEL, "Cancel", 1, WS_VISIBLE},
                                               {ID_HELP, "Help", 0, WS_VISIBLE}};
    const auto create = [&](const CSheetButton &button) {
        const int right = above.right - button.place * (kButtonSize.cx + kGap);
        const CRect rect({right - kButtonSize.cx, above.bottom + kGap}, kButtonSize);
        CREATESTRUCT data;
        data.hwndParent = m_hWnd;
        data.x = rect.left;
        data.y = rect.top;
        data.cx = rect.Width();
        data.cy = rect.Height();
        data.style = WS_CHILD | WS_TABSTOP | button.style;
        data.lpszName = button.text;
        data.lpszClass = "Button";
        CreateNode(data, button.id, nullptr);
    };
    if (IsWizard())
        std::ranges::for_each(kWizard, create);
    else
        std::ranges::for_each(kTabbed, create);
    SetDefID(IsWizard() ? UINT(ID_WIZNEXT) : UINT(IDOK));
    // Runs after the buttons are made: the last child is then a button, behind which the tab
    // control goes.
    if (const auto tab = FindNode(m_tab.m_hWnd); tab && tab->parent) // the last stop of the tab key
        ReorderNode(*tab, tab->parent->children.back()->handle);
}

LRESULT CPropertySheet::OnCommandHelp(WPARAM, LPARAM) {
    const CPropertyPage *page = GetActivePage();
    return page && page->m_hWnd && page->SendMessage(WM_COMMANDHELP);
}

BOOL CPropertySheet::OnInitDialog() {
    const BOOL result = CDialog::OnInitDialog();
    // The first page given to the constructor was not checked, and pages may have gone since.
    if (!GetPage(m_activeIndex))
        m_activeIndex = 0;
    ShowPage(m_activeIndex);
    return result;
}

// pages

CRect CPropertySheet::GetPageArea() const {
    CRect area = m_tab.GetWindowRect();
    ScreenToClient(&area);
    // A wizard's page takes the whole rectangle of the unseen tab control, which CreateTab did not
    // enlarge for tabs.
    if (!IsWizard())
        m_tab.AdjustRect(FALSE, &area);
    return area;
}

BOOL CPropertySheet::CreatePage(CPropertyPage &page) {
    const CDialogSource *source = FindDialogSource(page.GetTemplateId());
    constexpr DWORD kOfWindows = WS_POPUP | WS_CAPTION | WS_SYSMENU | DS_MODALFRAME;
    // The styles of a window of its own come off and the page becomes a child; DS_CONTROL lets the
    // tab key pass between its controls and those of the sheet.
    if (!source || !CreateDialogWindow(page, *source, (source->style & ~kOfWindows) | WS_CHILD | DS_CONTROL,
                                       source->exStyle & ~WS_EX_DLGMODALFRAME, this))
        return FALSE;
    page.m_isNew = true;
    // Kept for the check below: the page's own code may destroy its window while it is
    // initialised.
    const HWND window = page.m_hWnd;
    InitDialogWindow(page); // at the size of its source, from which its controls follow that of the sheet
    if (!IsWindow(window))
        return FALSE;
    const CRect area = GetPageArea();
    page.SetWindowPos(nullptr, area.left, area.top, area.Width(), area.Height(), SWP_NOACTIVATE);
    return TRUE;
}

BOOL CPropertySheet::ShowPage(int index) {
    CPropertyPage *page = GetPage(index), *before = GetActivePage();
    if (!page || (!page->m_hWnd && !CreatePage(*page)))
        return FALSE;
    const CWnd *focus = GetFocus();
    // Found out before any page is hidden. When the focus is on the tabs of a sheet it stays
    // there, so that the user can go on through them.
    const bool hadFocus = focus && before && (before == focus || before->IsChild(focus));
    // Set before OnSetActive, so that a page asking the sheet for the active page finds itself.
    const int indexBefore = std::exchange(m_activeIndex, index);
    m_tab.SetCurSel(index);
    if (IsWizard() && !page->GetTitle().IsEmpty())
        SetWindowText(page->GetTitle());
    // The index goes back first, so the inner call finds page and before to be the same: a second
    // refusal is then ignored and the calls end. The first page shown cannot refuse either, for
    // there is none to return to.
    if (!page->OnSetActive() && before != page && before->m_hWnd) {
        m_activeIndex = indexBefore;
        ShowPage(indexBefore);
        return FALSE;
    }
    page->ShowWindow(SW_SHOWNA);
    if (before != page && before->m_hWnd)
        before->ShowWindow(SW_HIDE);
    if (hadFocus || IsWizard())
        GotoDlgCtrl(GetNextDlgTabItem(nullptr));
    return TRUE;
}

BOOL CPropertySheet::SetActivePage(int index) {
    if (!GetPage(index))
        return FALSE;
    if (!m_hWnd) {
        m_activeIndex = index;
        return TRUE;
    }
    CPropertyPage *active = GetActivePage();
    if (index == m_activeIndex && active->m_hWnd)
        return TRUE;
    if (active->m_hWnd && !active->OnKillActive()) {
        // The tab control has already moved to the tab that was clicked, and is set back.
        m_tab.SetCurSel(m_activeIndex);
        return FALSE;
    }
    return ShowPage(index);
}

BOOL CPropertySheet::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT *result) {
    const NMHDR &header = *reinterpret_cast<const NMHDR *>(lParam);
    if (header.code == TCN_SELCHANGE && header.hwndFrom == m_tab.m_hWnd) {
        SetActivePage(m_tab.GetCurSel());
        return TRUE;
    }
    return CDialog::OnNotify(wParam, lParam, result);
}

// its end

void CPropertySheet::OnOK() {
    CPropertyPage *active = GetActivePage();
    // Pages left earlier went through OnKillActive then, so only the one in sight is still to be
    // checked.
    if (active && active->m_hWnd && !active->OnKillActive())
        return;
    for (CPropertyPage *page : m_pages)
        if (page->m_hWnd && !page->OnApply()) {
            // Pages before this one have been applied by now and stay so.
            SetActivePage(page);
            return;
        }
    CDialog::OnOK(); // when the sheet's own exchange refuses, the page in sight stays
}

void CPropertySheet::OnCancel() {
    if (CPropertyPage *active = GetActivePage(); active && active->m_hWnd && !active->OnQueryCancel())
        return;
    for (CPropertyPage *page : m_pages)
        if (page->m_hWnd)
            page->OnCancel();
    EndDialog(IDCANCEL);
}

// wizards

void CPropertySheet::GoFrom(LRESULT answer, int step) {
    if (answer == -1)
        return;
    // An answer of 0, or an id that no page has, takes the step. From the last of three pages that
    // is index 3, which SetActivePage refuses, so the wizard stays.
    int next = m_activeIndex + step;
    for (int i = 0; answer != 0 && i < GetPageCount(); ++i)
        if (m_pages[i]->GetTemplateId() == UINT(answer))
            next = i;
    SetActivePage(next);
}

void CPropertySheet::OnWizardBack() { GoFrom(GetActivePage()->OnWizardBack(), -1); }
void CPropertySheet::OnWizardNext() { GoFrom(GetActivePage()->OnWizardNext(), 1); }

void CPropertySheet::OnWizardFinish() {
    // Neither OnKillActive nor OnApply runs on this way out: a page that has something to save
    // does so in its OnWizardFinish.
    if (GetActivePage()->OnWizardFinish())
        EndDialog(ID_WIZFINISH);
}

LRESULT CPropertySheet::OnSetWizardButtons(WPARAM, LPARAM buttons) {
    // Back and Finish together, 5, enable Back, hide Next and make Finish the default button.
    const bool finishes = buttons & PSWIZB_FINISH;
    CWnd *back = GetDlgItem(ID_WIZBACK), *next = GetDlgItem(ID_WIZNEXT), *finish = GetDlgItem(ID_WIZFINISH);
    if (!back || !next || !finish)
        return 0;
    back->EnableWindow(buttons & PSWIZB_BACK);
    next->EnableWindow(buttons & PSWIZB_NEXT);
    next->ShowWindow(finishes ? SW_HIDE : SW_SHOWNA);
    finish->ShowWindow(finishes ? SW_SHOWNA : SW_HIDE);
    SetDefID(finishes ? ID_WIZFINISH : ID_WIZNEXT);
    return 0;
}
