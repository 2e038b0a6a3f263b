#pragma once

#include "platform/data/resources/resource_line.h"

#include <map>

// What has been read from sources; docs/resources.md describes their notation.
struct CResourceSet {
    std::map<UINT, CDialogSource> dialogs;
    std::map<CString, std::vector<CControlSource>> blocks; // what dialogs include
    std::map<UINT, std::vector<CMenuItemSource>> menus;
    std::map<UINT, std::vector<CAccelerator>> accelerators;
    std::map<UINT, std::vector<WORD>> toolBars;
    std::map<UINT, CString> strings;
    std::map<UINT, CString> prompts; // of menu items: the strings of their commands, unless these have their own
    std::vector<CString> errors;     // one for each faulty line, which is then left out

    // The kind of source follows its name; others are no resources and are passed over.
    void Read(std::string_view fileName, std::string_view utf8);
};

// One for each kind of source.
void ReadDialogs(CResourceSet &set, const CResourceLines &lines);
void ReadMenus(CResourceSet &set, const CResourceLines &lines);
void ReadAccelerators(CResourceSet &set, const CResourceLines &lines);
void ReadToolBars(CResourceSet &set, const CResourceLines &lines);
void ReadStrings(CResourceSet &set, const CResourceLines &lines);

template <class Key, class Value> Value &AddResource(std::map<Key, Value> &values, const Key &key) {
    const auto [place, isNew] = values.try_emplace(key);
    if (!isNew)
        ThrowResourceError("this id stands twice");
    return place->second;
}
