#pragma once

#include "core/program/commands.h"

// The commands whose pictures stand beside the sub-menus of a record.
enum MenuPicture : UINT {
    kLinksPicture = command::LinksPicture,
    kAddPicture = command::AddRecord,
    kSearchPicture = command::Search,
};
