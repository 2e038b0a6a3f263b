/*
 * Joins the static text box with its property page. The page edits a copy of the contents, and the
 * box takes that copy over when the sheet is applied, so until then the box stays as it was.
 */
#include "forms/kinds/static_text_page.h"

#include "forms/properties/page_controls.h"
#include "ui/framework/dialogs/dialog_exchange.h"

enum : int { kPlacement = 40067, kJustification, kSideways, kText, kStyle, kStyleButton };

void CStaticTextPage::DoDataExchange(CDataExchange *exchange) {
    m_text.m_textDialogId = kEditTextDialog;
    m_text.m_deselectOnFocus = TRUE; // Enter opened the sheet, and one more would replace the whole text
    DDX_Control(exchange, kText, m_text);
    DDX_TextLengthTrimRight(exchange, kText, m_contents.m_text, 0, kLongestBoxText);
    DDX_Justification(exchange, kJustification, m_justification, m_contents.m_justification);
    DDX_Place(exchange, kPlacement, m_placement, m_contents.m_placement);
    DDX_TextStyle(exchange, kStyle, kStyleButton, m_style, m_contents.m_styleName, GetDocument());
    DDX_Check(exchange, kSideways, m_contents.m_vertical);
}

void CStaticTextBox::AddPropertyPages(CBoxPropertySheet &sheet) {
    CContentBox::AddPropertyPages(sheet);
    sheet.AddBoxPage<CStaticTextPage>().m_contents = m_contents;
}

BOOL CStaticTextBox::ApplyPropertyPages(CBoxPropertySheet &sheet) {
    const BOOL changed = CContentBox::ApplyPropertyPages(sheet);
    // TakeIfChanged stands first because || would skip it once the base class had reported a
    // change, and the edited text would be lost.
    return TakeIfChanged(m_contents, sheet.GetBoxPage<CStaticTextPage>().m_contents) || changed;
}
