/*
 * Moves nine text areas between a dialog's controls and a CTextAreas, and enables or disables the
 * whole block. The controls of an area are found by adding its offset to the first id of each
 * kind.
 */
#include "forms/areas/text_area_controls.h"

#include "forms/properties/page_controls.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/windows/window_functions.h"

namespace {

// Each kind of control has nine ids in a row, in the alphabetical order of the places: c, e, n, ne, nw, s, se, sw, w.
enum : int { kFirstJustification = 40118, kFirstText = 40131, kFirstStyleButton = 40140, kFirstStyle = 40149 };
// Indexed by place, gives the offset in the alphabetical order. East is place 3 and has offset 1,
// so its text control is 40131 + 1 = 40132.
constexpr int kIdOfPlace[kAreaCount] = {0, 2, 5, 1, 8, 3, 4, 6, 7};
constexpr int kLabels[] = {40127, 40128, 40129, 40130, 39933, 39934};

} // namespace

void CTextAreaControls::DoDataExchange(CDataExchange *exchange, CTextAreas &areas, CRegistersDocument &document) {
    for (int place = 0; place < kAreaCount; ++place) {
        CAreaControls &controls = m_areas[place];
        CTextArea &area = areas[place];
        const int id = kIdOfPlace[place];
        controls.text.m_textDialogId = kEditTextDialog;
        DDX_Control(exchange, kFirstText + id, controls.text);
        DDX_TextLengthTrimRight(exchange, kFirstText + id, area.text, 0, kLongestBoxText);
        DDX_Justification(exchange, kFirstJustification + id, controls.justification, area.justification);
        DDX_TextStyle(exchange, kFirstStyle + id, kFirstStyleButton + id, controls.style, area.styleName, document);
    }
}

void CTextAreaControls::Enable(BOOL enable) {
    for (CAreaControls &controls : m_areas) {
        controls.text.EnableWindow(enable);
        controls.justification.EnableWindow(enable);
        controls.style.Enable(enable);
    }
    // The labels are reached through the parent of the first text control, so DoDataExchange must
    // have attached the controls before.
    for (const int label : kLabels)
        EnableDlgItemOf(m_areas[0].text.GetParent(), label, enable);
}
