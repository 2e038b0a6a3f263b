#pragma once

#include "formview/pane/doc_form_view_base.h"
#include "formview/window/doc_form_wnd.h"

struct CFormToPrint;

// The lower half of the main window: the displayed form at the user's zoom, and the commands that print and design it.
class CDocFormView : public CDocFormViewBase {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    CDocFormView();
    ~CDocFormView() override;

    CDocFormWnd &GetFormWindow() { return m_formWnd; }

    // --- Printing (doc_form_view_printing.cpp)
    void OnPrint();
    void OnPrintHistory();
    void OnSaveFormAs();

    // --- Paper, watermark and border (doc_form_view_settings.cpp)
    void EditDisplayedForm(LPARAM part); // EFormPart, or 0 for all; in Design Mode, of the design copy
    void OnPrinterPaperProperties();
    bool CanEditPrinterPaper() const;

    // --- Design Mode (doc_form_view_design.cpp). A change of the design copy stands between the last two calls.
    void OnDesignMode();
    void OnBoxProperties();
    CForm &GetDesignCopy() { return m_designCopy; }
    CBox *FindDesignedBox() const; // the selected one, in the design copy; null outside Design Mode
    const CString &SaveUndoText();
    BOOL ConfirmDesignChange(BOOL hasChanged); // shows and checks it; FALSE has undone it, and made all boxes anew

    void DoDataExchange(CDataExchange *exchange) override;
    BOOL LayoutContent(const CRect &area) override;
    void OnUpdate(CDocumentView *sender, LPARAM hint, CObject *object) override;
    BOOL OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) override;

private:
    void SetForm(const CString &name) override;
    void OnRecordChanged() override;
    void OnSetFocus(CWnd *from);
    void OnZoomPicked();

    LRESULT OnDocFormNotify(WPARAM wParam, LPARAM lParam);
    LRESULT Answer(const CDocFormNotify &notice);
    void OnDoubleClick(const CDocFormNotify &notice);
    void TrackContextMenu(const CDocFormNotify &notice);
    void AddContextMenuItems(CIconMenu &menu) override;

    std::optional<CFormToPrint> GetFormToPrint(const CString &name);

    void EnterDesignMode();
    void LeaveDesignMode();
    bool HasDesignChanged() const;

    CDocFormWnd m_formWnd{CDocFormWnd::kForms};
    CMyStatic m_zoomLabel;
    CForm m_designCopy;
    CString m_designStartText, m_undoText;
};
