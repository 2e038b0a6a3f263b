/*
 * Moves a layout's delimiter and quotation choices between the layout and two groups of radio
 * buttons, and enables those groups. Both public methods run one helper twice, once for each
 * group, and pass the kind whose button brings the edit box into play.
 */
#include "exchange/text/layout_characters.h"

#include "db/layouts/text_layout.h"
#include "platform/window/core/wnd.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/dialogs/text_limits.h"
#include "ui/framework/windows/window_functions.h"

static void ExchangeGroup(CDataExchange *exchange, int firstId, int editId, int &kind, int other, CString &text,
                          bool isUsed) {
    DDX_RadioOffset(0, other, exchange, firstId, kind);
    // On saving with that button chosen, the box must hold exactly one character. Otherwise an
    // empty or longer text passes too, so a leftover in a disabled box can't block the dialog.
    const bool isNeeded = exchange->m_bSaveAndValidate && isUsed && kind == other;
    DDX_TextLength(exchange, editId, text, isNeeded ? 1 : 0, isNeeded ? 1 : kMostTextLength);
}

static void EnableGroup(const CWnd &dialog, int firstId, int editId, int other, bool isUsed) {
    CWnd *first = dialog.GetDlgItem(firstId);
    // The label is found as the window just before the first button, so the order of the controls
    // matters.
    first->GetPreviousWindow()->EnableWindow(isUsed);
    EnableRadioGroup(&dialog, firstId, isUsed);
    EnableDlgItemOf(&dialog, editId, isUsed && GetCheckedRadioIndex(first) == other);
}

void CLayoutCharacterControls::DoDataExchange(CDataExchange *exchange, CTextLayout &layout, bool areUsed) const {
    ExchangeGroup(exchange, firstDelimiter, otherDelimiter, layout.m_delimiterKind, CTextLayout::OtherDelimiter,
                  layout.m_otherDelimiter, areUsed);
    ExchangeGroup(exchange, firstQuotation, otherQuotation, layout.m_quotationKind, CTextLayout::OtherQuotes,
                  layout.m_otherQuotation, areUsed);
}

void CLayoutCharacterControls::Enable(const CWnd &dialog, bool areUsed) const {
    EnableGroup(dialog, firstDelimiter, otherDelimiter, CTextLayout::OtherDelimiter, areUsed);
    EnableGroup(dialog, firstQuotation, otherQuotation, CTextLayout::OtherQuotes, areUsed);
}
