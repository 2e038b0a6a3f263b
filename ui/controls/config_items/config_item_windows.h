#pragma once

#include "ui/controls/config_items/organise_dlg.h"

#include <span>

// How the items of a class are organised. The dialog has its source and what is special about the kind; it takes the
// items from the list by itself.
struct CConfigItemOrganiser {
    const CRuntimeClass *itemClass;
    std::unique_ptr<COrganiseDlg> (*create)(const CConfigItemListBase &list, CObject *context);
};

// Lists of configuration items open their windows from now on (g_configItemWindows). Kinds without an organiser can't
// be organised.
void SetConfigItemWindows(std::span<const CConfigItemOrganiser> organisers);
