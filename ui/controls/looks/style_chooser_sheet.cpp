/*
 * Builds a property sheet with one page for each group of options and a last page for their
 * advanced settings, all working on the sheet's own m_style. DoModal measures the option pages
 * before the sheet opens, and OnInitDialog then places it by the button like a popup.
 */
#include "ui/controls/looks/style_chooser_sheet.h"

#include "core/terms/terms.h"
#include "platform/window/desktop/system_metrics.h"
#include "ui/controls/looks/style_advanced_page.h"
#include "ui/controls/looks/style_options_page.h"
#include "ui/framework/windows/popup_wnd.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>

// A page's position picks its dialog, so the third group uses 616. Groups beyond the twelfth get
// no page.
constexpr UINT kOptionPages[] = {612, 613, 616, 617, 618, 619, 620, 621, 622, 623, 614, 615};

CStyleChooserSheet::CStyleChooserSheet(CWnd *parent, CPoint origin, CPoint above, const CStyleOffer &offer,
                                       const CDisplayStyle &style)
    : CMyPropertySheet("Details", parent), m_offer(offer), m_style(style), m_origin(origin), m_above(above) {
    m_centreOnParent = FALSE;
    CUIntArray sizes;
    CStringArray titles;
    offer.options->GetPages(sizes, titles);
    // The first option of a page is the sum of the sizes before it: sizes 4, 3 and 5 start at 0, 4
    // and 7.
    for (int i = 0, first = 0; i < std::min(sizes.GetSize(), int(std::size(kOptionPages))); first += int(sizes[i++])) {
        auto page = std::make_unique<CStyleOptionsPage>(kOptionPages[i], *this);
        page->SetOptionRange(first, int(sizes[i]));
        if (!titles[i].IsEmpty())
            page->SetTitle(titles[i]);
        // Noted before the move empties the pointer. The list does not own the pages, so it must
        // not outlive them.
        m_optionPages.push_back(page.get());
        AddOwnPage(std::move(page));
    }
    AddOwnPage(std::make_unique<CStyleAdvancedPage>(*this));
}

CString CStyleChooserSheet::GetOptionLabel(int index) const {
    const CString label = ExpandTerms((*m_offer.options)[index].label);
    return m_offer.expandLabel ? m_offer.expandLabel(label) : label;
}

void CStyleChooserSheet::UpdateChoices() {
    for (CStyleOptionsPage *page : m_optionPages)
        page->UpdateChoices();
}

int CStyleChooserSheet::DoModal() {
    for (CStyleOptionsPage *page : m_optionPages) {
        const CSize size = page->Measure();
        // Takes the largest width and the largest height separately, as they may come from
        // different pages.
        m_minimumPageSize = {std::max(m_minimumPageSize.cx, size.cx), std::max(m_minimumPageSize.cy, size.cy)};
    }
    return CMyPropertySheet::DoModal();
}

BOOL CStyleChooserSheet::OnInitDialog() {
    const BOOL result = CMyPropertySheet::OnInitDialog();
    const int title = GetSystemMetrics(SM_CYCAPTION); // not over the button
    const CSize size = GetWindowSize(this);
    // Fitting reserves an extra caption height, which is then cut off the top. With a height of
    // 300 and a caption of 23, a rectangle from 100 to 423 becomes 123 to 423, so the size is
    // right again.
    CRect rect = FitPopupRect(m_origin, m_above, CSize(size.cx, size.cy + title));
    rect.top += title;
    MoveWindow(rect);
    return result;
}
