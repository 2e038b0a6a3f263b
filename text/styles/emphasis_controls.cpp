/*
 * Moves an emphasis between its value and the check boxes and colour button of a dialog, in
 * whichever direction the exchange runs. A control whose id is 0 is left out, so dialogs with
 * fewer boxes can share the code.
 */
#include "text/styles/emphasis_controls.h"

#include "ui/framework/dialogs/dialog_exchange.h"

void CTextEmphasisControls::Exchange(CDataExchange *exchange, CTextEmphasis &value) {
    const std::pair<int, WORD> boxes[] = {
        {m_ids.bold, CTextEmphasis::Bold},       {m_ids.underline, CTextEmphasis::Underline},
        {m_ids.italic, CTextEmphasis::Italic},   {m_ids.smallCaps, CTextEmphasis::SmallCaps},
        {m_ids.allCaps, CTextEmphasis::AllCaps}, {m_ids.bigger, CTextEmphasis::Bigger},
    };
    for (const auto &[id, flag] : boxes)
        if (id)
            DDX_CheckFlagWord(exchange, id, value.flags, flag);
    if (m_ids.colour) {
        DDX_ColourButtonCreate(exchange, m_ids.colour, m_colourButton, "This is the text ~colour~.", "Default");
        DDX_Colour(exchange, m_ids.colour, value.colour);
    }
}
