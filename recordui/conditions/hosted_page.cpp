#include "recordui/conditions/hosted_page.h"

#include "platform/data/resources/ids.h"
#include "ui/controls/creation/dialog_template.h"
#include "ui/framework/windows/window_functions.h"

#include <utility>

BOOL CHostedPage::Show(CMyDialog &dialog, CFieldPage &page, CPoint at, int afterId) {
    constexpr UINT kHelpButton = 57670;
    if (&page == m_page)
        return FALSE;
    if (m_page)
        dialog.UpdateDataWithContext(TRUE, m_context);
    Leave(dialog);

    CDialogTemplate source;
    source.Load(&dialog, page.GetTemplateId());
    source.RemoveItems({IDOK, IDCANCEL, kHelpButton});
    for (UINT id : m_standardIds)
        source.RemoveItem(id);
    source.MoveItemsTo(at.x, at.y);

    page.PreInitDialog(dialog);
    source.CreateControls(&dialog, &m_controls, dialog.GetDlgItem(afterId));
    m_page = &page;
    dialog.UpdateDataWithContext(FALSE, m_context);
    page.InitDialog(dialog);
    return TRUE;
}

void CHostedPage::Leave(CMyDialog &dialog) {
    if (CFieldPage *page = std::exchange(m_page, nullptr))
        page->OnDestroy(dialog);
    m_controls.DestroyAll();
}

void CHostedPage::EnableAll(CMyDialog &dialog, bool enable) {
    m_controls.EnableAll(enable);
    if (m_page)
        m_page->EnableControls(dialog, {.find = enable});
}

CPoint GetPlaceInGroupBox(const CWnd &box) {
    return GetWindowRectInParent(&box).TopLeft() + DialogUnitsToPixels(5, 9, &box);
}

CPoint GetPlaceBelowCombo(const CWnd &combo) {
    return CPoint(GetWindowRectInParent(combo.GetPreviousWindow()).left, GetWindowRectInParent(&combo).bottom) +
           DialogUnitsToPixels(0, 4, &combo);
}
