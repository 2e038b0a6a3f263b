#include "ui/framework/dialogs/control_anchors.h"

#include "platform/window/core/wnd_ref.h"
#include "ui/framework/windows/window_functions.h"

// In the order of the flags' bits.
static constexpr int RECT::*kEdges[] = {&RECT::left, &RECT::right, &RECT::top, &RECT::bottom};
static constexpr int CAnchorReferences::*kReferences[] = {&CAnchorReferences::left, &CAnchorReferences::right,
                                                          &CAnchorReferences::top, &CAnchorReferences::bottom};

void CControlAnchors::RecordInitialSize() { m_initialSize = GetWindowSize(m_owner); }

BOOL CControlAnchors::AddAnchor(int id, UINT flags, const CAnchorReferences &references) {
    const CWnd *control = m_owner->GetDlgItem(id);
    if (!control)
        return FALSE;
    CControlAnchor anchor{id, flags, GetWindowRectInParent(control), references, {}};
    for (int edge = 0; edge < 4; ++edge) {
        int &reference = anchor.references.*kReferences[edge];
        if (const CWnd *other = reference ? m_owner->GetDlgItem(reference) : nullptr)
            anchor.offsets.*kEdges[edge] = anchor.rect.*kEdges[edge] - GetWindowRectInParent(other).*kEdges[edge];
        else
            reference = 0;
    }
    m_anchors.push_back(anchor);
    return TRUE;
}

CRect CControlAnchors::Place(const CControlAnchor &anchor, CSize size) const {
    CRect rect = anchor.rect;
    for (int edge = 0; edge < 4; ++edge) {
        const int now = edge < 2 ? size.cx : size.cy, before = edge < 2 ? m_initialSize.cx : m_initialSize.cy;
        const int reference = anchor.references.*kReferences[edge];
        int &place = rect.*kEdges[edge];
        if (anchor.flags & (kLeftMoves << edge))
            place += now - before;
        else if (anchor.flags & (kLeftScales << edge))
            place = place * now / before;
        else if (const CWnd *other = anchor.flags & (kLeftFollows << edge) ? m_owner->GetDlgItem(reference) : nullptr)
            place = GetWindowRectInParent(other).*kEdges[edge] + anchor.offsets.*kEdges[edge];
    }
    return rect;
}

void CControlAnchors::Layout() {
    if (m_anchors.empty() || m_inLayout || !m_initialSize.cx || !m_initialSize.cy)
        return;
    const CWindowValueScope inLayout(*m_owner, m_inLayout, true);
    m_owner->Invalidate();
    const CSize size = GetWindowSize(m_owner);
    for (const CControlAnchor &anchor : m_anchors)
        if (CWnd *control = m_owner->GetDlgItem(anchor.id))
            control->MoveWindow(Place(anchor, size));
}
