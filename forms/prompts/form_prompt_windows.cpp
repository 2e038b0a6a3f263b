#include "forms/prompts/form_prompt_windows.h"

#include "platform/window/core/message_map.h"
#include "ui/framework/commands/command_object.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>

namespace {

// A control that an item numbers from this range is greyed whenever the program switches that command off. What a click
// does is the item's business.
class CPromptCommand : public TCommandObject<CWnd> {
public:
    static constexpr UINT kFirst = 39252, kLast = 39351;
    using TCommandObject::TCommandObject;

protected:
    int DoExecute() override { return TRUE; }
};
const CCommandMap::CLine kPromptCommands = on::Run<CPromptCommand>(CPromptCommand::kFirst, CPromptCommand::kLast);

} // namespace

const CMessageMap CFormPromptDlg::messageMap = CCommandMap{&CMyDialog::messageMap, {kPromptCommands}};
const CMessageMap CFormPromptPage::messageMap = CCommandMap{&CMyPropertyPage::messageMap, {kPromptCommands}};

BOOL CFormPromptDlg::OnInitDialog() {
    if (!m_layout.CreateControls(this)) {
        EndDialog(IDABORT);
        return FALSE;
    }
    CMyDialog::OnInitDialog();
    FitAround(m_layout.Layout());
    m_layout.FocusFirstItem();
    return FALSE;
}

// Never smaller than its source. The buttons go to the bottom right, and to the end of the tab order.
void CFormPromptDlg::FitAround(CSize items) {
    const CSize gap = m_layout.GetGap(), button = GetWindowSize(GetDlgItem(IDOK)), least = GetWindowClientSize(this);
    const CSize client(std::max({least.cx, items.cx, 2 * button.cx + 3 * gap.cx}),
                       std::max(least.cy, items.cy + button.cy + gap.cy + gap.cx));
    CWnd *last = GetTopWindow();
    while (last->GetNextWindow())
        last = last->GetNextWindow();
    CPoint at(client.cx - 2 * (button.cx + gap.cx), client.cy - button.cy - gap.cx);
    for (const int id : {IDOK, IDCANCEL}) {
        GetDlgItem(id)->SetWindowPos(last, at.x, at.y, 0, 0, SWP_NOSIZE | SWP_NOACTIVATE);
        last = GetDlgItem(id);
        at.x += button.cx + gap.cx;
    }
    CRect rect = GetWindowRect();
    rect.InflateRect(0, 0, client.cx - least.cx, client.cy - least.cy);
    MoveWindow(rect);
    CenterWindow();
}

void CFormPromptDlg::UpdateControlStates() {
    CMyDialog::UpdateControlStates();
    m_layout.UpdateControlStates();
}

BOOL CFormPromptPage::OnInitDialog() {
    if (!m_layout.CreateControls(this))
        return TRUE;
    CMyPropertyPage::OnInitDialog();
    m_layout.Layout();
    m_layout.FocusFirstItem();
    return FALSE;
}

void CFormPromptPage::UpdateControlStates() {
    CMyPropertyPage::UpdateControlStates();
    m_layout.UpdateControlStates();
}

CFormPromptPage &CFormPromptSheet::AddPromptPage(const CString &title) {
    constexpr int kFirstSource = 469, kLastSource = 478; // all blank, so further pages share the last
    auto page = std::make_unique<CFormPromptPage>(std::min(kFirstSource + GetPageCount(), kLastSource));
    CFormPromptPage &added = *page;
    added.SetTitle(title);
    AddOwnPage(std::move(page));
    m_layouts.push_back(&added.m_layout);
    return added;
}

// A page has no window before it is shown, so each is tried on a dialog that nobody sees.
int CFormPromptSheet::DoModal() {
    CDialog hidden;
    hidden.Create(CDynamicLayout::kPrototypes);
    for (CDynamicLayout *layout : m_layouts) {
        if (!layout->CreateControls(&hidden))
            continue;
        const CSize size = layout->Layout();
        m_minimumPageSize = {std::max(m_minimumPageSize.cx, size.cx), std::max(m_minimumPageSize.cy, size.cy)};
        layout->DestroyControls();
    }
    hidden.DestroyWindow();
    return CMyPropertySheet::DoModal();
}
