/*
 * Builds the two panes of the dialog, lays them out with the buttons, and passes on which folder
 * is chosen. The first data exchange towards the controls creates the splitter, the tree and the
 * content pane. From then on a change of selection in the tree runs through OnSelChanged to the
 * dialog's OnFolderSelected, which a derived class can override.
 */
#include "pictures/choosing/thumbnail_viewer_dlg.h"

#include "core/files/paths.h"
#include "platform/data/base/checked_cast.h"
#include "platform/data/resources/ids.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "platform/window/frames/win_app.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>

constexpr UINT kTextPane[] = {0};

CThumbnailViewerDlg::CThumbnailViewerDlg(UINT templateId, CWnd *parent, const CRuntimeClass &paneClass)
    : CStatusBarDlg(templateId, parent, kTextPane), m_initialFolder(GetProgramFolder()), m_paneClass(paneClass) {}

void CThumbnailViewerDlg::DoDataExchange(CDataExchange *exchange) {
    CStatusBarDlg::DoDataExchange(exchange);
    // Data can be exchanged many times; the check for a window lets the panes be made only once.
    if (!exchange->m_bSaveAndValidate && !m_splitter.m_hWnd)
        CreatePanes();
}

void CThumbnailViewerDlg::CreatePanes() {
    // The default width is a third of the work area but at least 200: 1920 gives 640, 480 gives
    // 200.
    const int width = m_splitter.SetPositionKey("Preferences", "ThumbnailViewerSplitterPosition",
                                                std::max(GetWorkArea().Width() / 3, 200));
    m_splitter.CreateStatic(this, 1, 2);
    m_splitter.CreateView(0, 0, CPictureFolderTree::kClass, {width, 0}, nullptr);
    m_splitter.CreateView(0, 1, m_paneClass, {}, nullptr);

    auto &tree = checked_cast<CPictureFolderTree &>(*m_splitter.GetPane(0, 0));
    tree.m_viewer = this;
    tree.m_autoDelete = TRUE;
    tree.ModifyStyle(0, TVS_HASBUTTONS | TVS_HASLINES | TVS_LINESATROOT | TVS_EDITLABELS | TVS_SHOWSELALWAYS);
    // m_viewer has to be set before this, so that a selection made here already reaches the
    // dialog.
    tree.SetInitialPath(m_initialFolder, TRUE);
}

// The buttons stand at the bottom right, the panes above them.
void CThumbnailViewerDlg::OnBarsPlaced() {
    const CSize button = GetWindowSize(GetDlgItem(ID_HELP));
    const int gap = button.cy / 8;
    CRect area = GetContentArea();
    CPoint at(area.right, area.bottom - gap - button.cy);
    // From right to left. With an area from 0, 0 to 600, 400 and buttons of 80 by 24, the gap is
    // 3: they start at x 517, 434 and 351, at y 373, and the panes end at 370.
    for (int id : {int(ID_HELP), int(IDCANCEL), int(IDOK)}) {
        at.x -= gap + button.cx;
        GetDlgItem(id)->MoveWindow(CRect(at, button));
    }
    area.bottom = at.y - gap;
    m_splitter.MoveWindow(area);
}

// --- The tree

const CRuntimeClass CPictureFolderTree::kClass{"CPictureFolderTree", &CFileTreeCtrl::kClass,
                                               CRuntimeClass::kNeverStored, &CreateObjectOf<CPictureFolderTree>};
const CMessageMap CPictureFolderTree::messageMap{
    &CFileTreeCtrl::messageMap, {on::ReflectNotify<&CPictureFolderTree::OnSelChanged>(TVN_SELCHANGED)}};

BOOL CPictureFolderTree::OnSelChanged(NMHDR *, LRESULT *) {
    if (m_viewer)
        m_viewer->OnFolderSelected(GetSelectedPath());
    return TRUE;
}
