/*
 * Carries texts and file names between controls and the record. A binding remembers what its
 * control showed after the last exchange, and on saving it leaves the record alone if the control
 * still shows the same. Otherwise the text passes through a virtual step, ExchangeControl or
 * ExchangePath, in which derived classes attach their own controls. Label may use those controls
 * because it runs after the first exchange.
 */
#include "recordui/window/text_bindings.h"

#include "core/files/file_kinds.h"
#include "core/program/preferences.h"
#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "db/register.h"
#include "platform/window/dialogs/data_exchange.h"
#include "recordui/window/record_page.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/dialogs/text_limits.h"

static CString CoalesceSpaces(const CString &text) {
    std::string result(text.View());
    // Of each run of spaces the first is kept, so "a   b" becomes "a b". Tabs and line breaks stay
    // as they are.
    result.erase(std::unique(result.begin(), result.end(), [](char a, char b) { return a == ' ' && b == ' '; }),
                 result.end());
    return CString(result);
}

// What was imported may not be as typing leaves it; only looking at it must not change the record.
void CTextBinding::Exchange(CDataExchange *exchange) {
    if (exchange->m_bSaveAndValidate && GetControl().GetWindowText() == m_shownText)
        return;
    CString text = GetRecord().GetText(m_fieldId, m_defaultText);
    ExchangeControl(exchange, text);
    // Read back from the control and not copied from text, since the next comparison is with what
    // the control reports.
    m_shownText = GetControl().GetWindowText();
    if (!exchange->m_bSaveAndValidate)
        return;
    // With the usual empty default, emptying the box removes the value instead of storing an empty
    // text.
    if (text == m_defaultText)
        GetRecord().ClearField(m_fieldId);
    else
        GetRecord().SetText(m_fieldId, g_bCoalesceMultipleSpaces ? CoalesceSpaces(text) : text);
}

void CTextBinding::ExchangeControl(CDataExchange *exchange, CString &text) {
    DDX_TextLength(exchange, m_controlId, text, 0, kMostTextLength);
}

// --- Several lines

void CMultiLineTextBinding::Exchange(CDataExchange *exchange) {
    // Attached in every mode, as Label works on m_edit. In the mode kOnlyShown the box is filled
    // but never written back.
    DDX_Control(exchange, m_controlId, m_edit);
    if (m_use != kOnlyShown || !exchange->m_bSaveAndValidate)
        CTextBinding::Exchange(exchange);
}

void CMultiLineTextBinding::Label() {
    CTextBinding::Label();
    m_edit.SetSel(0, -1);
    m_edit.m_deselectOnFocus = m_use == kNeverSelected;
}

// --- Combo boxes

CComboBinding::CItems CComboBinding::ListItems(const CNamedStringMap &names, const CStringIntMap *pictures) {
    CItems items;
    for (const auto &[name, text] : names) {
        items.texts.Add(name);
        // A name without a picture gets -1, which keeps both lists the same length. Without a map
        // the list of pictures stays empty, and Refill takes that as a box without pictures.
        if (int picture; pictures)
            items.pictures.push_back(pictures->Lookup(name, picture) ? picture : -1);
    }
    return items;
}

void CComboBinding::Refill() {
    // Fetched before the items are replaced. Afterwards the matching item is selected, and a box
    // that can be typed in gets its exact text back even if no item matches.
    const CString text = m_combo.GetWindowText();
    const CItems items = m_getItems();
    m_combo.m_pictureItems = !items.pictures.empty();
    m_combo.Items().Fill(items.texts, items.pictures);
    m_combo.Items().SetCurSel(m_combo.Items().FindText(text));
    if (IsDropDownCombo(m_combo))
        m_combo.SetWindowText(text);
}

void CComboBinding::ExchangeControl(CDataExchange *exchange, CString &text) {
    DDX_Control(exchange, m_controlId, m_combo);
    // The items must be there before the text is exchanged. Later exchanges keep a list that is
    // not empty, so when the choices change, Refill has to be called.
    if (!exchange->m_bSaveAndValidate && m_combo.Items().GetCount() == 0)
        Refill();
    DDX_ComboText(exchange, m_controlId, text, -1);
    // An item that differs only in case must not take the place of what is stored.
    if (!exchange->m_bSaveAndValidate && IsDropDownCombo(m_combo))
        m_combo.SetWindowText(text);
}

// --- Files

void CFileBinding::Exchange(CDataExchange *exchange) {
    // An untouched path skips the checks as well, so a stored file that has since disappeared does
    // not keep the user on the page.
    if (exchange->m_bSaveAndValidate && GetControl().GetWindowText() == m_shownPath)
        return;
    CString path = GetRecord().GetText(m_fieldId);
    ExchangePath(exchange, path);
    DDX_FileEditCreate(exchange, m_controlId, m_button, {}, m_kind, m_request);
    m_shownPath = GetControl().GetWindowText();
    if (exchange->m_bSaveAndValidate)
        GetRecord().SetText(m_fieldId, path);
}

void CFileBinding::ExchangePath(CDataExchange *exchange, CString &path) {
    DDX_Path(exchange, m_controlId, path, m_kind, m_request.initialFolder, m_checks);
}

CPictureFileBinding::CPictureFileBinding(const CRow &row, int previewId, const char *previewTitle)
    : CFileBinding(row, kPictureFiles,
                   {.title = ExpandTerms(row.page.GetRecord().GetSchema().GetField(row.fieldId).pictureCaption),
                    .initialFolder = g_strDefaultPictureFolder},
                   kIsFile | kAskWhenMissing),
      m_previewId(previewId), m_previewTitle(previewTitle) {}

void CPictureFileBinding::ExchangePath(CDataExchange *exchange, CString &path) {
    // Label needs m_edit attached to give it the preview.
    DDX_Control(exchange, m_controlId, m_edit);
    DDX_PicturePath(exchange, m_controlId, path, m_checks, m_request.title);
}

void CPictureFileBinding::Label() {
    CFileBinding::Label();
    m_preview.CreateOverControl(&m_page, m_previewId, m_previewTitle);
    // The preview window is created first, then made known to the edit box, and only then can the
    // refresh show the picture in it.
    m_edit.m_pictureWnd = &m_preview;
    m_edit.Refresh(TRUE);
}
