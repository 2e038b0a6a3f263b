#include "ui/controls/dragging/drop_handler.h"

#include "platform/window/core/wnd_ref.h"

#include <cstdlib>

BOOL GetDataObjectText(const COleDataObject &data, CString &text) {
    text = data.m_text.value_or(CString());
    return data.IsDataAvailable();
}

BOOL AddTextToDataSource(COleDataSource &source, const CString &text) {
    source.m_text = text;
    return !text.IsEmpty();
}

BOOL CDropHandler::Register(CWnd *window) {
    if (!COleDropTarget::Register(window))
        return FALSE;
    OnRegister(window);
    return TRUE;
}

void CDropHandler::OnRegister(CWnd *window) { m_dropsEnabled = window->IsWindowEnabled(); }

// --- The clipboard

BOOL CDropHandler::Copy() {
    COleDataSource source;
    return FillDataSource(source) && source.SetClipboard();
}

BOOL CDropHandler::CanPaste() const {
    COleDataObject data;
    return IsDropEnabled() && data.AttachClipboard() && CanPasteData(&data);
}

BOOL CDropHandler::Paste() {
    COleDataObject data;
    return data.AttachClipboard() && PasteData(&data);
}

// --- Dragging out

BOOL CDropHandler::CheckDragStart(CWnd *window, CPoint at) {
    constexpr int kThreshold = 10;
    return m_dragStart && std::abs(at.x - m_dragStart->x) + std::abs(at.y - m_dragStart->y) > kThreshold &&
           StartDrag(window);
}

UINT CDropHandler::GetDragEffects() const { return DROPEFFECT_COPY | (IsDropEnabled() ? UINT(DROPEFFECT_MOVE) : 0); }

BOOL CDropHandler::StartDrag(CWnd *window) {
    ClearDragCandidate();
    const UINT effects = GetDragEffects();
    if (effects == DROPEFFECT_NONE)
        return FALSE;
    COleDataSource source;
    if (!FillDataSource(source))
        return TRUE;
    ReleaseCapture();
    const CWndRef self(window);
    const CWindowValueScope refusesItsOwn(*window, m_dropsEnabled, FALSE);
    const DROPEFFECT effect = source.DoDragDrop(*window, effects);
    if (self)
        OnDragDone(effect);
    return TRUE;
}

void CDropHandler::OnDragDone(DROPEFFECT effect) {
    if (effect & DROPEFFECT_MOVE)
        PasteData(nullptr);
}

// --- Dropping

DROPEFFECT CDropHandler::GetDropEffect(CWnd *, const COleDataObject *, UINT keys, CPoint) const {
    return keys & MK_CONTROL ? DROPEFFECT_COPY : DROPEFFECT_MOVE;
}

DROPEFFECT CDropHandler::OnDragEnter(CWnd *window, const COleDataObject *data, UINT keys, CPoint at) {
    m_feedbackPoint.reset();
    m_dataAcceptable = CanDropData(data, keys, at);
    return OnDragOver(window, data, keys, at);
}

DROPEFFECT CDropHandler::OnDragOver(CWnd *window, const COleDataObject *data, UINT keys, CPoint at) {
    if (!IsDropEnabled() || !m_dataAcceptable)
        return DROPEFFECT_NONE;
    const bool holdsBoth = keys & MK_SHIFT && keys & MK_CONTROL;
    const DROPEFFECT effect = holdsBoth ? DROPEFFECT_NONE : GetDropEffect(window, data, keys, at);
    if (m_feedbackPoint == at)
        return effect;
    EndFeedback(window, FALSE);
    if (effect != DROPEFFECT_NONE) {
        m_feedbackPoint = at;
        ShowDropFeedback(window, data, keys, at, effect);
    }
    return effect;
}

DROPEFFECT CDropHandler::OnDropEx(CWnd *window, const COleDataObject *data, DROPEFFECT proposed, UINT allowed,
                                  CPoint at) {
    EndFeedback(window, TRUE);
    return DropData(data, proposed, allowed, at);
}

DROPEFFECT CDropHandler::DropData(const COleDataObject *data, DROPEFFECT proposed, UINT, CPoint) {
    return InsertData(data) ? proposed : DROPEFFECT_NONE;
}

void CDropHandler::EndFeedback(CWnd *window, BOOL dropped) {
    if (std::exchange(m_feedbackPoint, {}))
        HideDropFeedback(window, dropped);
}
