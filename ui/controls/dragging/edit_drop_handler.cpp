#include "ui/controls/dragging/edit_drop_handler.h"

#include "ui/controls/edits/my_edit.h"

BOOL CEditDropHandler::IsDropEnabled() const {
    return CDropHandler::IsDropEnabled() && m_edit.IsWindowEnabled() && !(m_edit.GetStyle() & ES_READONLY);
}

UINT CEditDropHandler::GetDragEffects() const {
    return m_edit.GetStyle() & ES_PASSWORD ? UINT(DROPEFFECT_NONE) : CDropHandler::GetDragEffects();
}

BOOL CEditDropHandler::HasSelection() const { return m_edit.GetWholeText(); }

BOOL CEditDropHandler::FillDataSource(COleDataSource &source) const {
    return AddTextToDataSource(source, m_edit.GetSelText()) || AddTextToDataSource(source, m_edit.GetWindowText());
}

BOOL CEditDropHandler::CanInsertData(const COleDataObject *data) const { return !data || data->IsDataAvailable(); }

BOOL CEditDropHandler::InsertData(const COleDataObject *data) {
    CString text;
    if (data && !GetDataObjectText(*data, text))
        return FALSE;
    if (!(m_edit.GetStyle() & ES_MULTILINE))
        text.Replace("\r\n", " ");
    const bool hadSelection = !m_edit.GetSelText().IsEmpty();
    m_edit.OnBeforeInsertText(hadSelection);
    if (!data && !hadSelection)
        m_edit.SetSel(0, -1);
    m_edit.ReplaceSel(text);
    return TRUE;
}
