#pragma once

#include "platform/data/base/string.h"

class CIconPopupMenu;

// What forms on the screen ask of the program around them; set once at its start. Unset, they go on without.
struct CFormViewHost {
    // Shown when the main window is free, unless the user has switched that key off.
    void (*queueMessage)(const CString &promptKey, const CString &text) = nullptr;
    // Below the toolbar button that was pressed; the position of the chosen item, or -1.
    int (*trackDropDownMenu)(CIconPopupMenu &menu) = nullptr;

    struct CExportedForm {
        int registerNo;
        CString name, text;
        int picture;
    };
    void (*saveAsDatabase)(const CExportedForm &form, const CString &path) = nullptr;
};
inline CFormViewHost g_formViewHost;
