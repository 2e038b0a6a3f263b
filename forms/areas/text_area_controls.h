#pragma once

#include "forms/areas/text_areas.h"
#include "ui/controls/config_items/config_item_combo.h"
#include "ui/controls/edits/my_edit.h"

class CRegistersDocument;

// The editor of nine text areas, for a dialog that includes the block "text-areas". The paragraph spacing has no
// control and stays as it is.
class CTextAreaControls {
public:
    void DoDataExchange(CDataExchange *exchange, CTextAreas &areas, CRegistersDocument &document);
    void Enable(BOOL enable);

private:
    struct CAreaControls {
        CMyEdit text;
        CMyComboBox justification;
        CConfigItemCombo style;
    };
    std::array<CAreaControls, kAreaCount> m_areas;
};
