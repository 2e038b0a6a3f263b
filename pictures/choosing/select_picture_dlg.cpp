/*
 * Lets the user pick a picture from a grid of thumbnails and leaves its name in m_chosenFile. The
 * start folder comes from the initial file, else from the last folder picked from, else from the
 * preferences. OnFolderSelected fills the grid and selects the initial file when its folder comes
 * up; OnOK then turns the selection into a name.
 */
#include "pictures/choosing/select_picture_dlg.h"

#include "core/files/paths.h"
#include "core/program/preferences.h"
#include "pictures/choosing/thumbnail_grid.h"
#include "pictures/picture.h"
#include "platform/data/base/checked_cast.h"
#include "platform/data/resources/ids.h"

const CMessageMap CSelectPictureDlg::messageMap{&CThumbnailViewerDlg::messageMap,
                                                {on::Update<&CSelectPictureDlg::OnUpdateSelect>(IDOK)}};

// Shared by all these dialogs until the program ends; OnOK sets it.
static CString lastFolder;

CSelectPictureDlg::CSelectPictureDlg(CWnd *parent) : CThumbnailViewerDlg(645, parent, CThumbnailGrid::kClass) {
    m_placementKey = "Preferences\\ThumbnailViewerWindowPosition";
    m_placementMode = CWindowPlacement::kAlsoFull;
    m_savePlacement = TRUE;
    if (const CString &folder = lastFolder.IsEmpty() ? g_strDefaultPictureFolder : lastFolder; !folder.IsEmpty())
        m_initialFolder = ResolveInProgramFolder(folder);
}

void CSelectPictureDlg::SetInitialFile(const CString &name) {
    if (name.IsEmpty())
        return;
    // A name that is still relative after the search changes nothing.
    const CString path = IsRelativePath(name) ? FindFileInFolders(name, GetPictureSearchPath()) : name;
    // The only one beside the program is the sample logo, which gives way to a picture of the user's own.
    if (CString folder, file; !IsRelativePath(path) && SplitFolderAndName(path, &folder, &file) &&
                              NormalisePath(folder) != NormalisePath(GetProgramFolder())) {
        m_initialFolder = folder;
        m_nameToSelect = file;
    }
}

CThumbnailGrid &CSelectPictureDlg::GetGrid() const { return checked_cast<CThumbnailGrid &>(*GetContentPane()); }

BOOL CSelectPictureDlg::OnInitDialog() {
    CThumbnailViewerDlg::OnInitDialog();
    GetGrid().m_autoDelete = TRUE;
    GetGrid().m_ownerDialog = m_hWnd;
    GetGrid().GetPreviousWindow()->SetFocus();
    // TRUE would let the system move the focus to its own choice.
    return FALSE;
}

void CSelectPictureDlg::OnFolderSelected(const CString &folder) {
    CThumbnailGrid &grid = GetGrid();
    grid.SetFolder(folder);
    CString status;
    if (!folder.IsEmpty())
        status.Format("%s, %d picture(s)", folder.GetString(), grid.GetCount());
    SetStatusText(status);
    // The name is used up by the first fitting folder, so coming back to it later selects nothing.
    if (!m_nameToSelect.IsEmpty() && NormalisePath(folder) == NormalisePath(m_initialFolder))
        grid.SelectByName(std::exchange(m_nameToSelect, {}));
}

void CSelectPictureDlg::OnUpdateSelect(CCmdUI *ui) { ui->Enable(GetGrid().GetSelection() >= 0); }

void CSelectPictureDlg::OnOK() {
    const CString path = GetGrid().GetSelectedPath();
    // Without a selection the dialog stays open.
    if (path.IsEmpty())
        return;
    m_chosenFile = MakePathRelativeToFolders(path, GetPictureSearchPath());
    lastFolder = GetFolderOfPath(path);
    EndDialog(IDOK);
}
