#pragma once

#include "ui/controls/choices/my_tree.h"

// The folders of the machine below "/", and perhaps their files. A folder is read when it is first opened; with
// TVS_EDITLABELS the user can rename what he sees.
class CFileTreeCtrl : public CMyTreeCtrl {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    void SetShowFiles(BOOL showFiles);
    void SetInitialPath(const CString &path, BOOL expand);       // selected once the tree is filled
    HTREEITEM SetSelectedPath(const CString &path, BOOL expand); // null when it is not in the tree
    CString GetSelectedPath() const { return ItemToPath(GetSelectedItem()); }
    CString ItemToPath(HTREEITEM item) const;
    void Refresh();

    BOOL Create(const char *className, const char *text, DWORD style, const RECT &rect, CWnd *parent, UINT id,
                void *createParams = nullptr) override;
    void PreSubclassWindow() override;
    BOOL PreTranslateMessage(MSG *message) override;

private:
    void InsertEntry(HTREEITEM parent, const CString &name, bool isFolder);
    HTREEITEM FindChild(HTREEITEM parent, const CString &name) const;
    void Rename(HTREEITEM item, const CString &name);

    LRESULT OnFirstFill(WPARAM wParam, LPARAM lParam);
    BOOL OnItemExpanding(NMHDR *notice, LRESULT *result);
    BOOL OnBeginLabelEdit(NMHDR *notice, LRESULT *result);
    BOOL OnEndLabelEdit(NMHDR *notice, LRESULT *result);
    BOOL OnBeginDrag(NMHDR *notice, LRESULT *result);
    BOOL OnRightClick(NMHDR *notice, LRESULT *result);

    BOOL m_showFiles = TRUE;
    CString m_pendingPath;
    BOOL m_pendingExpand = FALSE;
    bool m_populated = false;
};
