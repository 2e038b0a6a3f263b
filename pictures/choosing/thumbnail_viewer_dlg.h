/*
 * Declares a dialog that is given the class of its right pane from outside, and the folder tree
 * for its left one. The tree holds a plain pointer back to the dialog and reports each new
 * selection through it.
 */
#pragma once

#include "ui/controls/files/file_tree_ctrl.h"
#include "ui/framework/dialogs/status_bar_dlg.h"
#include "ui/framework/views/my_splitter_wnd.h"

// Folders at the left, and at the right a pane that shows what the selected one holds.
class CThumbnailViewerDlg : public CStatusBarDlg {
public:
    CThumbnailViewerDlg(UINT templateId, CWnd *parent, const CRuntimeClass &paneClass);

    // An override that does not call this one loses the path in the status bar.
    virtual void OnFolderSelected(const CString &folder) { SetStatusText(folder); }

    void DoDataExchange(CDataExchange *exchange) override;
    void OnBarsPlaced() override;

protected:
    CWnd *GetContentPane() const { return m_splitter.GetPane(0, 1); }

    // Read when the panes are created; a later change has no effect on the tree.
    CString m_initialFolder;

private:
    void CreatePanes();

    // Held by reference, so the class passed in must outlive the dialog.
    const CRuntimeClass &m_paneClass;
    CMySplitterWnd m_splitter;
};

class CPictureFolderTree : public CFileTreeCtrl {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CPictureFolderTree() { SetShowFiles(FALSE); }

    CThumbnailViewerDlg *m_viewer = nullptr;

private:
    BOOL OnSelChanged(NMHDR *notice, LRESULT *result);
};
