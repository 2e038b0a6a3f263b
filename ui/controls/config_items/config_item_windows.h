#pragma once

#include "ui/controls/config_items/organise_dlg.h"

#include <span>

// The windows of one kind of configuration items; null for what can't be done with it.
struct CConfigItemWindows {
    const CRuntimeClass *itemClass = nullptr;
    CConfigItemHost::Editor *edit = nullptr;
    // The dialog has its source and what is special about the kind; it takes the items from the list by itself.
    std::unique_ptr<COrganiseDlg> (*createOrganiser)(const CConfigItemListBase &list, CObject *context) = nullptr;
};

// What lets the items of a program open these windows.
CConfigItemHost MakeConfigItemHost(std::span<const CConfigItemWindows> kinds);
