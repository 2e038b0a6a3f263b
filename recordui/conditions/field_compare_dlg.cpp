#include "recordui/conditions/field_compare_dlg.h"

#include "db/register.h"
#include "fields/entry/field_choice.h"
#include "platform/data/base/checked_cast.h"
#include "platform/data/resources/ids.h"
#include "platform/window/core/message_map.h"
#include "ui/controls/lists/list_items.h"

enum : UINT { kAscending = 39450, kDescending, kCompareCaption, kLinkedFieldCombo = 40031 };
constexpr UINT kStandardCompareControls[] = {kAscending, kDescending, kCompareCaption};

std::unique_ptr<CFieldCompareData> MakeSortComponent(CRegister &reg, int fieldId) {
    return reg.Schema().CreateFieldValue(fieldId)->CreateCompareData(fieldId, reg, FALSE);
}

BOOL EditSortComponent(CFieldCompareData &component, CRegister &reg, CWnd *parent) {
    if (component.GetClass() == FieldClass::Reference)
        return CReferenceFieldCompareDlg(reg, checked_cast<CReferenceFieldCompareData &>(component), parent).RunModal();
    return CFieldCompareDlg(reg, component, parent).RunModal();
}

BOOL CFieldCompareDlg::OnInitDialog() {
    const BOOL result = CMyDialog::OnInitDialog();
    FillInNames(GetDlgItem(kCompareCaption), {m_register.GetFieldLabel(m_component.m_fieldId)});
    return result;
}

void CFieldCompareDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    int ascending = m_component.m_ascending != 0;
    DDX_Radio(exchange, kDescending, ascending);
    if (exchange->m_bSaveAndValidate)
        m_component.SetAscending(ascending);
}

// --- Links

// A copy of the nested component. Without options the page is empty.
class CReferenceFieldCompareDlg::COptionsPage : public CFieldPage {
public:
    COptionsPage(CRegister &reg, const CFieldCompareData &nested) : CFieldPage(reg), m_nested(nested.Clone()) {}

    UINT GetTemplateId() const override { return m_options ? m_options->GetOptionsTemplateId() : 0; }
    void InitDialog(CMyDialog &dialog) override {
        if (m_options)
            m_options->InitOptionControls(dialog, m_register);
    }
    void DoDataExchange(CDataExchange *exchange, CSides validate) override {
        if (m_options)
            m_options->ExchangeOptionControls(exchange, validate.find);
    }

    const std::unique_ptr<CFieldCompareData> m_nested;

private:
    CSortOptions *const m_options = dynamic_cast<CSortOptions *>(m_nested.get());
};

const CMessageMap CReferenceFieldCompareDlg::messageMap{
    &CMyDialog::messageMap, {on::Control<&CReferenceFieldCompareDlg::OnFieldChosen>(CBN_SELCHANGE, kLinkedFieldCombo)}};

CReferenceFieldCompareDlg::CReferenceFieldCompareDlg(CRegister &reg, CReferenceFieldCompareData &link, CWnd *parent)
    : TFieldPageDlg(reg, link, parent, 592), m_link(link), m_linked(*reg.LinkedRegister(link.m_fieldId)),
      m_options(kPageOnly, kStandardCompareControls) {}

CReferenceFieldCompareDlg::~CReferenceFieldCompareDlg() = default;

BOOL CReferenceFieldCompareDlg::OnInitDialog() {
    const BOOL result = CFieldCompareDlg::OnInitDialog();
    FillInNames(GetDlgItem(kLinkedFieldCombo)->GetPreviousWindow(), {m_register.GetFieldLabel(m_link.m_fieldId)});
    ShowOptions(*m_link.GetNested());
    return result;
}

// The link itself changes last, when nothing can be refused any more.
void CReferenceFieldCompareDlg::DoDataExchange(CDataExchange *exchange) {
    auto *page = checked_cast<COptionsPage *>(m_options.Get());
    if (page)
        page->DoDataExchange(exchange, {.find = IsValidating(exchange)});
    if (!IsWholeExchange())
        return;
    int fieldId = m_link.GetNested()->m_fieldId;
    DDX_FieldChoice(exchange, kLinkedFieldCombo, fieldId, m_linked.Schema().m_linkedSortFields, m_linked);
    if (exchange->m_bSaveAndValidate)
        m_link.SetNested(std::unique_ptr<CFieldCompareData>(page->m_nested->Clone()));
    CFieldCompareDlg::DoDataExchange(exchange);
}

void CReferenceFieldCompareDlg::OnFieldChosen() {
    if (const int fieldId = int(CListComboAdapter(*GetDlgItem(kLinkedFieldCombo)).GetSelectedData(0)))
        ShowOptions(*MakeSortComponent(m_linked, fieldId));
}

void CReferenceFieldCompareDlg::ShowOptions(const CFieldCompareData &nested) {
    std::unique_ptr<COptionsPage> &page = m_pages[nested.GetClass()];
    if (!page)
        page = std::make_unique<COptionsPage>(m_linked, nested);
    page->m_nested->m_fieldId = nested.m_fieldId;
    m_options.Show(*this, *page, GetPlaceBelowCombo(*GetDlgItem(kLinkedFieldCombo)), kLinkedFieldCombo);
}
