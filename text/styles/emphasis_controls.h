#pragma once

#include "db/text/text_emphasis.h"
#include "ui/controls/looks/colour_button.h"

// The check boxes and the colour field with which a dialog edits an emphasis.
class CTextEmphasisControls {
public:
    struct CIds { // 0: the dialog has none
        int bold = 0, underline = 0, italic = 0, smallCaps = 0, allCaps = 0, bigger = 0, colour = 0;
    };
    explicit CTextEmphasisControls(const CIds &ids) : m_ids(ids) {}

    void Exchange(CDataExchange *exchange, CTextEmphasis &value);

private:
    const CIds m_ids;
    CColourButton m_colourButton;
};
