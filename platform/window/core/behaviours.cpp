/*
 * Looks up window classes by name in two places: a fixed table of those the layer makes itself,
 * and a map of those registered by the program. The table gives a function that makes the
 * behaviour along with the class settings, the map only settings. Both lookups return null for an
 * unknown name.
 */
#include "platform/window/core/behaviours.h"

#include <map>

// The last value, where given, marks a popup that closes on a click outside it. A new kind of
// control needs a row here and its Make function declared in the header.
static constexpr CBehaviourType kTypes[] = {
    {"Menu", &MakeMenuWindow, {}, true},
    {"Dialog", &MakeDialog, {}},
    {"Button", &MakeButton, {.redrawOnResize = true, .doubleClicks = true}},
    {"Static", &MakeStatic, {.redrawOnResize = true, .doubleClicks = true}},
    {"Edit", &MakeEdit, {.cursor = LoadStandardCursor(EStandardCursor::iBeam), .doubleClicks = true}},
    {"ListBox", &MakeListBox, {.redrawOnResize = true, .doubleClicks = true}},
    {"ComboBox", &MakeComboBox, {.redrawOnResize = true, .doubleClicks = true}},
    {"ComboList", &MakeDropList, {.redrawOnResize = true}, true},
    {"SpinButton", &MakeSpinButton, {.redrawOnResize = true}},
    {"ScrollBar", &MakeScrollBar, {.redrawOnResize = true}},
    {"Progress", &MakeProgress, {.redrawOnResize = true}},
    {"TreeView", &MakeTreeView, {.redrawOnResize = true, .doubleClicks = true}},
    {"TabControl", &MakeTabControl, {.redrawOnResize = true, .doubleClicks = true}},
    {"ToolTip", &MakeToolTip, {.redrawOnResize = true}},
};

const CBehaviourType *FindBehaviourType(const CString &className) {
    for (const CBehaviourType &type : kTypes)
        if (className.CompareNoCase(type.className) == 0)
            return &type;
    return nullptr;
}

// Being local to the function, the map is made at first use, so classes can be registered even
// while other static objects are being constructed.
static std::map<CString, CWindowClass> &OwnClasses() {
    static std::map<CString, CWindowClass> classes;
    return classes;
}

BOOL RegisterWindowClass(const char *name, const CWindowClass &type) {
    // A second registration under the same name replaces the settings in place, and pointers from
    // FindWindowClass then see the new ones.
    OwnClasses()[name] = type;
    return TRUE;
}

const CWindowClass *FindWindowClass(const CString &name) {
    const auto found = OwnClasses().find(name);
    return found == OwnClasses().end() ? nullptr : &found->second;
}
