#pragma once

#include "platform/data/base/collections.h"
#include "platform/data/base/geometry.h"

#include <optional>
#include <string_view>

// The program's dialogs, menus, accelerators, toolbars and strings are text files under resources/, embedded in the
// program. Ids have 16 bits; 0xFFFF is none.
constexpr UINT kNoId = 0xFFFF;

struct CControlSource {
    CString className; // "Button", "Edit" ... or a registered one
    UINT id = kNoId;
    CRect rect; // in dialog units
    DWORD style = 0, exStyle = 0;
    CString text;
    int line = 0;
};

struct CDialogSource {
    UINT id = 0;
    CSize size; // in dialog units
    DWORD style = 0, exStyle = 0;
    CString caption;
    std::vector<CControlSource> controls; // in this order: tab order, groups and "the window after" all read it
};

struct CMenuItemSource {
    UINT id = 0; // 0 = separator, unless it is a popup
    bool popup = false;
    CString text;   // a tab divides it from the display of its key
    CString prompt; // status bar text, a line feed, tooltip
    std::vector<CMenuItemSource> items;
};

struct CAccelerator {
    int key = 0;
    bool control = false, shift = false, alt = false;
    UINT id = 0;
};

// What a source line has wrong, with its place: "dialogs.txt:12: unknown control kind "buton"".
class CResourceError {
public:
    CString text;
};

// Null when there is none.
const CDialogSource *FindDialogSource(UINT id);
const std::vector<CMenuItemSource> *FindMenuSource(UINT id);
const std::vector<CAccelerator> *FindAcceleratorSource(UINT id);
const std::vector<WORD> *FindToolBarSource(UINT id);                     // command ids, 0 = separator
const CString *FindStringSource(UINT id);                                // as written, terms not expanded
std::optional<std::string_view> FindEmbeddedFile(std::string_view name); // "pictures.txt"

// Reads sources besides the embedded ones, in front of them; throws CResourceError. The kind follows the name: dialogs,
// menus, accelerators, toolbars or strings at its beginning. Tests bring their own.
void AddResourceSource(const CString &name, std::string_view text);
void RemoveAddedResources();
// Every embedded source read anew; all that is wrong, one line each.
CStringArray CheckResourceSources();
std::vector<UINT> ListDialogSources();
