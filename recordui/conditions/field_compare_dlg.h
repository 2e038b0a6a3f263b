#pragma once

#include "fields/links/reference_compare_data.h"
#include "recordui/conditions/hosted_page.h"

#include <map>

// What a component of a sort order derives from besides, when its type has options of its own to be asked for.
class CSortOptions {
public:
    virtual ~CSortOptions() = default;
    virtual UINT GetOptionsTemplateId() const = 0;
    virtual void InitOptionControls(CMyDialog & /*dialog*/, CRegister & /*reg*/) {}
    virtual void ExchangeOptionControls(CDataExchange *exchange, BOOL validate) = 0;
};

// The direction of a component, which it has after OK.
class CFieldCompareDlg : public CMyDialog {
public:
    CFieldCompareDlg(CRegister &reg, CFieldCompareData &component, CWnd *parent, UINT templateId = 491)
        : CMyDialog(templateId, parent), m_register(reg), m_component(component) {}

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

protected:
    CRegister &m_register;

private:
    CFieldCompareData &m_component;
};

// For a link, also the field of the linked record, and below it the options of that field's type.
class CReferenceFieldCompareDlg : public TFieldPageDlg<CFieldCompareDlg> {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CReferenceFieldCompareDlg(CRegister &reg, CReferenceFieldCompareData &link, CWnd *parent);
    ~CReferenceFieldCompareDlg() override;

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    class COptionsPage;

    CFieldPage *GetPage() const override { return m_options.Get(); }
    void LeavePage() override { m_options.Leave(*this); }
    void ShowOptions(const CFieldCompareData &nested);
    void OnFieldChosen();

    CReferenceFieldCompareData &m_link;
    CRegister &m_linked;
    std::map<FieldClass, std::unique_ptr<COptionsPage>> m_pages;
    CHostedPage m_options;
};

// What sorting by that field begins with.
std::unique_ptr<CFieldCompareData> MakeSortComponent(CRegister &reg, int fieldId);
BOOL EditSortComponent(CFieldCompareData &component, CRegister &reg, CWnd *parent);
