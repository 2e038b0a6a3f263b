#include "ui/controls/creation/dialog_template.h"

#include "core/terms/terms.h"
#include "platform/window/dialogs/dialog.h"
#include "platform/window/dialogs/dialog_control.h"
#include "ui/controls/creation/created_controls.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>

BOOL CDialogTemplate::Load(const CWnd *host, UINT sourceId) {
    Reset();
    const CDialogSource *source = FindDialogSource(sourceId);
    if (!source)
        return FALSE;
    if (host) {
        m_hostIsDialog = host->IsKindOf(CDialog::kClass);
        m_baseUnits = GetDialogBaseUnits(host);
    }
    m_caption = source->caption;
    for (const CControlSource &control : source->controls)
        m_items.push_back({control, MapItemRect(control.rect)});
    return TRUE;
}

CRect CDialogTemplate::MapItemRect(const RECT &rect) const {
    if (m_hostIsDialog)
        return MapDialogUnits(rect);
    return {rect.left * m_baseUnits.cx / 4, rect.top * m_baseUnits.cy / 8, rect.right * m_baseUnits.cx / 4,
            rect.bottom * m_baseUnits.cy / 8};
}

int CDialogTemplate::FindItem(UINT id) const {
    const auto item = std::ranges::find(m_items, id, [](const CDialogItem &each) { return each.source.id; });
    return item == m_items.end() ? -1 : int(item - m_items.begin());
}

BOOL CDialogTemplate::RemoveItem(UINT id) {
    const int index = FindItem(id);
    if (index >= 0)
        m_items.erase(m_items.begin() + index);
    return index >= 0;
}

void CDialogTemplate::RemoveItems(std::initializer_list<UINT> ids) {
    for (UINT id : ids)
        RemoveItem(id);
}

// --- Place

CRect CDialogTemplate::GetItemsRect() const {
    constexpr int kClosedComboHeight = 12;
    CRect all;
    for (const CDialogItem &item : m_items) {
        CRect rect = item.rect;
        if (item.source.className == "ComboBox")
            rect.bottom = rect.top + MapItemRect({0, 0, 0, kClosedComboHeight}).bottom;
        all.UnionRect(all, rect);
    }
    return all;
}

void CDialogTemplate::MoveItemsTo(int x, int y) {
    const CPoint by = CPoint(x, y) - GetItemsRect().TopLeft();
    for (CDialogItem &item : m_items)
        item.rect.OffsetRect(by);
}

void CDialogTemplate::CentreItems(const RECT &within) {
    CentreItemsHorizontally(within.left, within.right);
    CentreItemsVertically(within.top, within.bottom);
}

void CDialogTemplate::CentreItemsHorizontally(int left, int right) {
    const CRect all = GetItemsRect();
    MoveItemsTo(left + (right - left - all.Width()) / 2, all.top);
}

void CDialogTemplate::CentreItemsVertically(int top, int bottom) {
    const CRect all = GetItemsRect();
    MoveItemsTo(all.left, top + (bottom - top - all.Height()) / 2);
}

// --- Windows

BOOL CDialogTemplate::CreateControls(CWnd *parent, CCreatedControls *created, const CWnd *after) const {
    BOOL hasAll = TRUE;
    if (created)
        created->Forget();
    for (int i = 0; i < std::ssize(m_items); ++i) {
        const HWND window = CreateItemWindow(i, parent, parent->GetFont(), after);
        if (!window) {
            hasAll = FALSE;
            continue;
        }
        if (created)
            created->Add(window);
        after = CWnd::FromHandle(window);
    }
    return hasAll;
}

HWND CDialogTemplate::CreateItemWindow(int index, CWnd *parent, CFont *font, const CWnd *after, UINT id,
                                       DWORD addedStyle, DWORD addedExStyle) const {
    CControlSource source = m_items[index].source;
    source.id = id ? id : source.id;
    source.style |= addedStyle;
    source.exStyle |= addedExStyle;
    source.text = ExpandTerms(source.text);
    CWnd *control = CWnd::FromHandle(CreateDialogControl(source, m_items[index].rect, parent->m_hWnd));
    if (!control)
        return {};
    if (font)
        control->SetFont(font);
    if (after)
        control->SetWindowPos(after, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE);
    return control->m_hWnd;
}
