/*
 * Shows the folders below "/" as a tree and reads each one from disk when it is expanded. Creation
 * only posts a message; its handler calls Refresh, which empties the tree, inserts the root and
 * walks down to a path, expanding on the way so that the expansion notice fills one level after
 * another. Items store no path: it is put together from the item texts up to the root, so these
 * must agree with the names on disk. Until the first Refresh the path to select waits in the
 * pending members; afterwards the tree's own selection is carried over.
 */
#include "ui/controls/files/file_tree_ctrl.h"

#include "core/files/paths.h"
#include "core/program/messages.h"
#include "core/texts/compare.h"
#include "core/texts/texts.h"
#include "platform/data/base/code_page.h"
#include "platform/data/base/exceptions.h"
#include "platform/data/files/file.h"
#include "platform/window/core/message_loop.h"
#include "platform/window/core/message_map.h"
#include "platform/window/core/wnd_ref.h"
#include "platform/window/desktop/desktop.h"
#include "ui/framework/drawing/shared_drawing.h"

#include <algorithm>
#include <filesystem>
#include <tuple>

constexpr UINT WM_FIRSTFILL = WM_USER + 30;

const CRuntimeClass CFileTreeCtrl::kClass{"CFileTreeCtrl", &CMyTreeCtrl::kClass, CRuntimeClass::kNeverStored,
                                          &CreateObjectOf<CFileTreeCtrl>};
const CMessageMap CFileTreeCtrl::messageMap{&CMyTreeCtrl::messageMap,
                                            {
                                                on::Message<&CFileTreeCtrl::OnFirstFill>(WM_FIRSTFILL),
                                                on::ReflectNotify<&CFileTreeCtrl::OnItemExpanding>(TVN_ITEMEXPANDING),
                                                on::ReflectNotify<&CFileTreeCtrl::OnBeginLabelEdit>(TVN_BEGINLABELEDIT),
                                                on::ReflectNotify<&CFileTreeCtrl::OnEndLabelEdit>(TVN_ENDLABELEDIT),
                                                on::ReflectNotify<&CFileTreeCtrl::OnBeginDrag>(TVN_BEGINDRAG),
                                                on::ReflectNotify<&CFileTreeCtrl::OnRightClick>(NM_RCLICK),
                                            }};

namespace {

constexpr char kRoot[] = "/";

struct CEntry {
    CString name;
    bool isFolder;
};

// Hidden folders count, hidden files don't. What cannot be read is empty.
std::vector<CEntry> ReadFolder(const CString &folder, bool withFiles, std::size_t most = SIZE_MAX) {
    // The limit applies in the directory's own order, before sorting, so a limit of 1 tells only
    // whether there is anything to show.
    std::vector<CEntry> entries;
    // A failed listing ends the loop, whereas an entry whose kind cannot be found out merely
    // counts as a file; hence two error codes.
    std::error_code error, unknownKind;
    for (std::filesystem::directory_iterator each(PathToDisk(folder), error), end;
         !error && each != end && entries.size() < most; each.increment(error)) {
        const std::string name = each->path().filename();
        if (const bool isFolder = each->is_directory(unknownKind); isFolder || (withFiles && name[0] != '.'))
            entries.push_back({PathFromDisk(name), isFolder});
    }
    // Folders come first, then names regardless of case. The last comparison settles "Photos"
    // against "photos", so that the order does not depend on the disk's.
    std::ranges::sort(entries, [](const CEntry &a, const CEntry &b) {
        const int order = a.name.CompareNoCase(b.name);
        return a.isFolder != b.isFolder ? a.isFolder : order != 0 ? order < 0 : a.name < b.name;
    });
    return entries;
}

} // namespace

// --- Life

// A splitter makes its panes without knowing their class.
BOOL CFileTreeCtrl::Create(const char *, const char *text, DWORD style, const RECT &rect, CWnd *parent, UINT id,
                           void *createParams) {
    // The caller's class name is ignored in favour of the tree control's.
    return CWnd::Create("TreeView", text, style | WS_TABSTOP, rect, parent, id, createParams);
}

void CFileTreeCtrl::PreSubclassWindow() {
    CMyTreeCtrl::PreSubclassWindow();
    PostMessage(WM_FIRSTFILL); // its owner may still name a path
}

LRESULT CFileTreeCtrl::OnFirstFill(WPARAM, LPARAM) {
    SetImageList(&SharedImageList());
    Refresh();
    return 0;
}

// --- Filling

void CFileTreeCtrl::SetShowFiles(BOOL showFiles) {
    m_showFiles = showFiles;
    // Before the first fill the flag is enough, as Refresh will read it.
    if (m_populated && m_hWnd)
        Refresh();
}

void CFileTreeCtrl::SetInitialPath(const CString &path, BOOL expand) {
    m_pendingPath = path;
    m_pendingExpand = expand;
    // Clearing the flag makes Refresh take the pending path instead of the current selection.
    // Before the first fill nothing more is needed, because the posted message will find the path.
    if (std::exchange(m_populated, false))
        Refresh();
}

void CFileTreeCtrl::Refresh() {
    const bool keepsSelection = std::exchange(m_populated, true);
    // Path and expansion have to be read before DeleteAllItems takes away the items they come
    // from.
    const CString path = keepsSelection ? GetSelectedPath() : m_pendingPath;
    // A folder that was opened before has child items, and is opened again even if it has been
    // collapsed meanwhile.
    const BOOL expand = keepsSelection ? bool(GetChildItem(GetSelectedItem())) : m_pendingExpand;
    DeleteAllItems();
    InsertEntry(HTREEITEM(), kRoot, true);
    SetSelectedPath(path, expand);
}

void CFileTreeCtrl::InsertEntry(HTREEITEM parent, const CString &name, bool isFolder) {
    constexpr int kFolderCell = 12, kOpenFolderCell = 13, kFileCell = 98;
    TVINSERTSTRUCT insert{parent ? parent : TVI_ROOT, TVI_LAST, {}};
    insert.item.mask = TVIF_TEXT | TVIF_IMAGE | TVIF_SELECTEDIMAGE | TVIF_CHILDREN;
    insert.item.text = name;
    insert.item.iImage = isFolder ? kFolderCell : kFileCell;
    insert.item.iSelectedImage = isFolder ? kOpenFolderCell : kFileCell;
    // One entry is enough to give the folder its expand button; the contents are inserted when it
    // is opened.
    insert.item.cChildren = isFolder && !ReadFolder(CombinePath(ItemToPath(parent), name), m_showFiles, 1).empty();
    InsertItem(insert);
}

BOOL CFileTreeCtrl::OnItemExpanding(NMHDR *notice, LRESULT *) {
    const auto &change = *static_cast<const NMTREEVIEW *>(notice);
    const HTREEITEM folder = change.itemNew.hItem;
    // A folder that already has children is not read again, so later changes on disk show only
    // after a Refresh.
    if (change.action == TVE_EXPAND && !GetChildItem(folder)) {
        const CWaitCursor wait;
        for (const CEntry &entry : ReadFolder(ItemToPath(folder), m_showFiles))
            InsertEntry(folder, entry.name, entry.isFolder);
    }
    return TRUE;
}

// --- Paths

CString CFileTreeCtrl::ItemToPath(HTREEITEM item) const {
    // "photos" below "home" below "/" gives "/home/photos". A null item gives an empty string,
    // which ends the recursion above the root.
    return item ? CombinePath(ItemToPath(GetParentItem(item)), GetItemText(item)) : CString();
}

// "Photos" and "photos" may both be there.
HTREEITEM CFileTreeCtrl::FindChild(HTREEITEM parent, const CString &name) const {
    // An exact match wins wherever it stands; without one, the first child that differs only in
    // case is taken.
    HTREEITEM similar;
    for (HTREEITEM child = GetChildItem(parent); child; child = GetNextSiblingItem(child)) {
        const CString text = GetItemText(child);
        if (text == name)
            return child;
        if (!similar && EqualNoCase(text, name))
            similar = child;
    }
    return similar;
}

// Goes down name by name and opens each folder before searching it, since its children may not
// exist until then. For "/home/photos" the root is opened and searched for "home", then "home" for
// "photos". A path that does not begin with "/" returns null and leaves the selection alone.
HTREEITEM CFileTreeCtrl::SetSelectedPath(const CString &path, BOOL expand) {
    const CString normal = NormalisePath(path);
    if (normal.Left(1) != kRoot)
        return {};
    CStringArray names;
    SplitText(normal, names, kRoot);

    HTREEITEM item = GetRootItem();
    for (int i = 0; i < names.GetSize(); ++i) {
        Expand(item, TVE_EXPAND);
        const HTREEITEM child = FindChild(item, names[i]);
        if (!child) {
            // Showing the last child first and the folder second brings the children into view as
            // far as they fit, and keeps the folder itself visible.
            HTREEITEM last = item;
            for (HTREEITEM each = GetChildItem(item); each; each = GetNextSiblingItem(each))
                last = each;
            EnsureVisible(last); // whoever has renamed the folder finds it here
            EnsureVisible(item);
            // If only the last name is missing, nothing is selected; otherwise the deepest folder
            // found is. For "/home/photos", a missing "photos" clears the selection and a missing
            // "home" selects the root.
            SelectItem(i == names.GetUpperBound() ? HTREEITEM() : item);
            return {};
        }
        item = child;
    }
    SelectItem(item);
    if (expand)
        Expand(item, TVE_EXPAND);
    return item;
}

// --- Renaming

BOOL CFileTreeCtrl::OnBeginLabelEdit(NMHDR *notice, LRESULT *refused) {
    *refused = static_cast<const NMTVDISPINFO *>(notice)->item.hItem == GetRootItem();
    // The refusal travels in the result, not in the return value: a nonzero result to
    // TVN_BEGINLABELEDIT cancels the edit, here for the root.
    return TRUE;
}

BOOL CFileTreeCtrl::OnEndLabelEdit(NMHDR *notice, LRESULT *) {
    // Without the text flag there is no new name. Otherwise Rename sets the item's text itself,
    // once the disk has accepted it.
    if (const TVITEM &item = static_cast<const NMTVDISPINFO *>(notice)->item; item.mask & TVIF_TEXT)
        Rename(item.hItem, item.text);
    return TRUE;
}

void CFileTreeCtrl::Rename(HTREEITEM item, const CString &typed) {
    CString name = typed;
    name.Trim();
    if (name == GetItemText(item))
        return;
    // With a slash in it, the new name would lead into another folder.
    if (name.IsEmpty() || name.FindOneOf("/\\") >= 0) {
        WarningBox(nullptr, 0, "A name cannot be empty or contain '/' or '\\'");
        return;
    }
    // Taken while the item still has its old text, from which the path is made.
    const CString from = ItemToPath(item);
    // The disk comes first, so that after a failure the tree still shows the name that is really
    // there.
    try {
        CFile::Rename(from, CombinePath(GetFolderOfPath(from), name));
    } catch (const CFileException &error) {
        WarningBox(nullptr, 0, "Unable to rename '%s' to '%s'.\n\n%s", GetItemText(item).GetString(), name.GetString(),
                   error.GetErrorMessage().GetString());
        return;
    }
    SetItemText(item, name);
    if (const HTREEITEM selected = GetSelectedItem()) { // whoever follows the selection learns the new path
        // Selecting the item that is already selected would send no notice, hence the detour
        // through none.
        SelectItem({});
        SelectItem(selected);
    }
}

// --- Mouse and keys

BOOL CFileTreeCtrl::OnBeginDrag(NMHDR *notice, LRESULT *) {
    // The dragged item becomes the selected one, so GetSelectedPath names it.
    SelectItem(static_cast<const NMTREEVIEW *>(notice)->itemNew.hItem);
    return TRUE;
}

// There is no menu, and the one of the window around the tree would be out of place.
BOOL CFileTreeCtrl::OnRightClick(NMHDR *, LRESULT *taken) { return *taken = TRUE; }

BOOL CFileTreeCtrl::PreTranslateMessage(MSG *message) {
    if (GetEditControl()) { // Enter and Escape are not for the dialog
        TranslateMessage(*message);
        DispatchMessage(*message);
        return TRUE;
    }
    if (message->message == WM_KEYDOWN && message->wParam == VK_F5) {
        Refresh();
        return TRUE;
    }
    // Only in a key message is wParam a key; 0 keeps the flags of a mouse message, for example,
    // from being taken for one.
    const bool isKey = message->message == WM_KEYDOWN || message->message == WM_SYSKEYDOWN;
    const WPARAM key = isKey ? message->wParam : 0;
    // While no label is being edited these three keys end here: TRUE keeps the message from being
    // dispatched.
    return key == VK_RETURN || key == VK_DELETE || key == VK_F2 || CMyTreeCtrl::PreTranslateMessage(message);
}
