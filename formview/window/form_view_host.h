#pragma once

#include "platform/data/base/string.h"

#include <functional>

class CIconPopupMenu;

// What forms on the screen ask of the program around them.
struct CFormViewHost {
    // Shown when the main window is free, unless the user has switched that key off.
    std::function<void(const CString &promptKey, const CString &text)> queueMessage = [](auto &&...) {};
    // Below the toolbar button that was pressed; the position of the chosen item, or -1.
    std::function<int(CIconPopupMenu &menu)> trackDropDownMenu = [](auto &&...) { return -1; };

    struct CExportedForm {
        int registerNo;
        CString name, text;
        int picture;
    };
    std::function<void(const CExportedForm &form, const CString &path)> saveAsDatabase = [](auto &&...) {};
};
inline CFormViewHost g_formViewHost;
