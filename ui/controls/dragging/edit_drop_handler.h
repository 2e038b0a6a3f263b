#pragma once

#include "ui/controls/dragging/drop_handler.h"

class CMyEdit;

// Gives the selection of an edit box or, without one, all its text; takes text at its caret while it can be written to.
class CEditDropHandler : public CDropHandler {
public:
    explicit CEditDropHandler(CMyEdit &edit) : m_edit(edit) {}

    BOOL IsDropEnabled() const override;
    UINT GetDragEffects() const override;

protected:
    void OnRegister(CWnd *) override {} // the edit box is asked each time
    BOOL HasSelection() const override;
    BOOL FillDataSource(COleDataSource &source) const override;
    BOOL CanInsertData(const COleDataObject *data) const override;
    BOOL InsertData(const COleDataObject *data) override;

private:
    CMyEdit &m_edit;
};
