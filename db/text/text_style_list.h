#pragma once

#include "db/text/text_style.h"
#include "persist/config_item_list.h"

// The text styles of a database. The built-in ones may be changed, but neither renamed nor deleted.
class CTextStyleList : public CConfigItemKind {
public:
    CTextStyleList();
    void AddDefaultItems(CObject *context) override; // the built-in styles that are missing
    CStringArray GetProtectedNames() const override;
};
