/*
 * Lets a button fill in the edit box before it: a click opens the folder chooser with the box's
 * trimmed text and writes the chosen folder back. The box is found through GetPreviousWindow at
 * each click, so the two windows must keep their order.
 */
#include "ui/controls/files/folder_edit.h"

#include "platform/data/resources/ids.h"
#include "ui/controls/files/folder_chooser.h"
#include "ui/framework/windows/hint_tool_tip.h"
#include "ui/framework/windows/window_functions.h"

const CRuntimeClass CFolderEdit::kClass{"CFolderEdit", &CFieldButton::kClass};

constexpr int kOpenFolderCell = 13;

BOOL CFolderEdit::Create(CHintToolTipCtrl *hints, const CString &hint, HWND window) {
    if (!SubclassWindow(window))
        return FALSE;
    m_face.SetImage(kOpenFolderCell);
    // A caller's hint replaces only this general sentence; the explanation of how to change the
    // folder follows either.
    const CString what = hint.IsEmpty() ? CString("This is the name of a folder (directory) on your hard disk.") : hint;
    SetHintTexts(hints, TRUE,
                 what + "\r\n\r\nTo change it, either type in the required folder name or click the button on the "
                        "right to browse for the folder.",
                 "Click this button to browse for a folder.");
    return TRUE;
}

BOOL CFolderEdit::OnClicked() {
    CFolderChooser chooser(GetWindowTextTrimmed(GetPreviousWindow()), this);
    // After a cancel the edit box keeps its text as typed, spaces included.
    if (chooser.Browse() == IDOK)
        GetPreviousWindow()->SetWindowText(chooser.GetFolder());
    return TRUE;
}

void DDX_FolderEditCreate(CDataExchange *exchange, int editId, CFolderEdit &button, const CString &hint) {
    if (const HWND window = FindFreeFieldButton(exchange, editId, button))
        button.Create(GetHints(exchange), hint, window);
}
