#pragma once

#include "platform/window/desktop/text_drag.h"

// Dragging, dropping and the clipboard for one window. Its kind overrides what concerns the data.
class CDropHandler : public COleDropTarget {
public:
    BOOL Register(CWnd *window);
    virtual BOOL IsDropEnabled() const { return m_dropsEnabled; }

    // --- The clipboard
    virtual BOOL CanCopy() const { return HasSelection(); }
    virtual BOOL Copy();
    virtual BOOL Cut() { return Copy() && Delete(); }
    virtual BOOL CanDelete() const { return IsDropEnabled() && HasSelection(); }
    virtual BOOL Delete() { return PasteData(nullptr); }
    virtual BOOL Paste();

    // --- Dragging out: the window reports a press that may begin it, each move, and the release
    void SetDragCandidate(CPoint at) { m_dragStart = at; }
    void ClearDragCandidate() { m_dragStart.reset(); }
    BOOL CheckDragStart(CWnd *window, CPoint at); // TRUE when a drag has run
    virtual BOOL StartDrag(CWnd *window);
    virtual UINT GetDragEffects() const;
    virtual void OnDragDone(DROPEFFECT effect);

    // --- Dropping
    DROPEFFECT OnDragEnter(CWnd *window, const COleDataObject *data, UINT keys, CPoint at) override;
    DROPEFFECT OnDragOver(CWnd *window, const COleDataObject *data, UINT keys, CPoint at) override;
    void OnDragLeave(CWnd *window) override { EndFeedback(window, FALSE); }
    DROPEFFECT OnDropEx(CWnd *window, const COleDataObject *data, DROPEFFECT proposed, UINT allowed,
                        CPoint at) override;

    // --- Not used by this program
    virtual BOOL CanCut() const { return CanDelete(); }
    virtual BOOL CanPaste() const;

protected:
    virtual void OnRegister(CWnd *window);

    // --- The data. Inserting none removes the selection.
    virtual BOOL HasSelection() const { return FALSE; }
    virtual BOOL FillDataSource(COleDataSource & /*source*/) const { return FALSE; }
    virtual BOOL CanInsertData(const COleDataObject * /*data*/) const { return FALSE; }
    virtual BOOL InsertData(const COleDataObject * /*data*/) { return FALSE; }
    virtual BOOL CanPasteData(const COleDataObject *data) const { return CanInsertData(data); }
    virtual BOOL PasteData(const COleDataObject *data) { return InsertData(data); }
    virtual BOOL CanDropData(const COleDataObject *data, UINT /*keys*/, CPoint /*at*/) const {
        return CanInsertData(data);
    }
    virtual DROPEFFECT DropData(const COleDataObject *data, DROPEFFECT proposed, UINT allowed, CPoint at);

    // --- While something is held over the window
    virtual DROPEFFECT GetDropEffect(CWnd *window, const COleDataObject *data, UINT keys, CPoint at) const;
    virtual void ShowDropFeedback(CWnd *, const COleDataObject *, UINT /*keys*/, CPoint /*at*/, DROPEFFECT) {}
    virtual void HideDropFeedback(CWnd *, BOOL /*dropped*/) {}

    BOOL m_dropsEnabled = TRUE;

private:
    void EndFeedback(CWnd *window, BOOL dropped);

    std::optional<CPoint> m_dragStart;
    std::optional<CPoint> m_feedbackPoint; // while feedback is shown
    BOOL m_dataAcceptable = FALSE;
};

BOOL GetDataObjectText(const COleDataObject &data, CString &text);     // FALSE and empty without any
BOOL AddTextToDataSource(COleDataSource &source, const CString &text); // FALSE for an empty one
