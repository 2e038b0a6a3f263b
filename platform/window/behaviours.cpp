/*
 * Looks up window classes by name in two places: a fixed table of built-in controls, matched in
 * any case, and a map that RegisterWindowClass fills at run time.
 */
#include "platform/window/behaviours.h"

#include <map>

static constexpr CBehaviourType kTypes[] = {
    {"Button", &MakeButton, {.doubleClicks = true}},
    {"Static", &MakeStatic, {.doubleClicks = true}},
};

const CBehaviourType *FindBehaviourType(const CString &className) {
    for (const CBehaviourType &type : kTypes)
        if (className.CompareNoCase(type.className) == 0)
            return &type;
    return nullptr;
}

static std::map<CString, CWindowClass> &OwnClasses() {
    static std::map<CString, CWindowClass> classes;
    return classes;
}

BOOL RegisterWindowClass(const char *name, const CWindowClass &type) {
    // Registering a name again overwrites the earlier class in place, so pointers from
    // FindWindowClass then show the new one.
    OwnClasses()[name] = type;
    return TRUE;
}

const CWindowClass *FindWindowClass(const CString &name) {
    const auto found = OwnClasses().find(name);
    return found == OwnClasses().end() ? nullptr : &found->second;
}
