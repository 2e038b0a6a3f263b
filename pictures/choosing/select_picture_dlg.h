#pragma once

#include "pictures/choosing/thumbnail_viewer_dlg.h"

class CThumbnailGrid;

// Picks a picture by its thumbnail. Without an initial file it opens where the last one was picked.
class CSelectPictureDlg : public CThumbnailViewerDlg {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CSelectPictureDlg(CWnd *parent);

    void SetInitialFile(const CString &name);
    CString m_chosenFile; // relative where it lies below a folder of pictures

    CThumbnailGrid &GetGrid() const;

    BOOL OnInitDialog() override;
    void OnFolderSelected(const CString &folder) override;
    void OnOK() override;

private:
    void OnUpdateSelect(CCmdUI *ui);

    CString m_nameToSelect;
};
