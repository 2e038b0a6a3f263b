/*
 * Lets the user edit a replacement rule on a page hosted by a dialog, either one given page or one
 * page per field, picked in a combo box. The shared template passes data exchange on to the
 * current page and enables its controls whenever a radio button changes.
 */
#include "recordui/replace/field_replace_dlg.h"

#include "db/register.h"
#include "fields/entry/field_choice.h"
#include "platform/window/core/message_map.h"
#include "ui/controls/lists/list_items.h"

template <class Base>
const CMessageMap TReplacePageDlg<Base>::messageMap{
    &Base::messageMap,
    {
        on::CommandRange<&TReplacePageDlg::EnablePage>(kFindAnyValue, kReplaceWithNoValue),
        on::Message<&TReplacePageDlg::OnEnablePage>(WM_ENABLEPAGE),
    }};

template <class Base> void TReplacePageDlg<Base>::DoDataExchange(CDataExchange *exchange) {
    // When only the page is to be exchanged, the controls of the base dialog are left out.
    if (this->IsWholeExchange())
        Base::DoDataExchange(exchange);
    // There may be no page yet, as ShowPage first sets one after the base class has initialised
    // the dialog.
    if (CFieldReplacePage *page = GetPage())
        page->ExchangeRule(exchange, this->IsValidating(exchange));
}

// The template's members are defined in this file, so every base in use needs a line here, or
// linking fails.
template class TReplacePageDlg<CMyDialog>;
template class TReplacePageDlg<COutputDlg>;

// --- One page

int CFieldReplaceDlg::DoModal() {
    m_page.PreInitDialog(*this);
    return CMyDialog::DoModal();
}

BOOL CFieldReplaceDlg::OnInitDialog() {
    const BOOL result = CMyDialog::OnInitDialog();
    m_page.InitDialog(*this);
    m_page.ShowFieldName(*this);
    EnablePage();
    return result;
}

// --- Find + Replace

enum : int { kPageBox = 39461, kFieldCombo };

const CMessageMap CFieldFindReplaceDlg::messageMap{
    &TReplacePageDlg::messageMap, {on::Control<&CFieldFindReplaceDlg::ShowPage>(CBN_SELCHANGE, kFieldCombo)}};

// Starts with the first replaceable field, so the schema must have at least one.
CFieldFindReplaceDlg::CFieldFindReplaceDlg(CRegisterIndex &listed, int currentRecord, CWnd *parent)
    : TReplacePageDlg(591, parent, &listed, currentRecord, CRecordScope::kListed),
      m_fieldId(listed.GetRegister().Schema().m_replaceableFields[0]) {}

BOOL CFieldFindReplaceDlg::OnInitDialog() {
    const BOOL result = COutputDlg::OnInitDialog();
    // Comes after the base class, since the combo box must be filled before its selection is read.
    ShowPage();
    return result;
}

void CFieldFindReplaceDlg::DoDataExchange(CDataExchange *exchange) {
    if (IsWholeExchange())
        DDX_FieldChoice(exchange, kFieldCombo, m_fieldId, GetRegister()->Schema().m_replaceableFields, *GetRegister());
    TReplacePageDlg::DoDataExchange(exchange);
}

void CFieldFindReplaceDlg::ShowPage() {
    m_fieldId = int(CListComboAdapter(*GetDlgItem(kFieldCombo)).GetSelectedData(m_fieldId));
    // The first visit to a field creates an empty entry, which is then given its page. Later
    // visits find the same page, with the rule entered there.
    std::unique_ptr<CFieldReplacePage> &page = m_pages[m_fieldId];
    if (!page)
        page = MakeReplacePage(*GetRegister(), m_fieldId);
    if (m_page.Show(*this, *page, GetPlaceInGroupBox(*GetDlgItem(kPageBox)), kFieldCombo))
        page->ShowFieldName(*this);
    EnablePage();
}
