#pragma once

#include "fields/base/field_replace.h"
#include "platform/data/base/checked_cast.h"
#include "recordui/conditions/field_page.h"

#include <memory>

// The controls that every source of a rule has. Each group of radio buttons stands in the order of the rule's member.
enum : UINT {
    kReplaceCaption = 39460,
    kFindSpecificValue = 39466,
    kFindAnyValue = 39464,
    kFindNoValue = 39465,
    kReplaceWithValue = 39467,
    kReplaceWithNoValue = 39468,
};

// From a page to its dialog: what is enabled depends on one of the page's own controls, which has changed.
constexpr UINT WM_ENABLEPAGE = WM_USER + 31;

// Edits a copy of a rule.
class CFieldReplacePage : public CFieldPage {
public:
    CFieldReplacePage(CRegister &reg, bool allowsNoValue) : CFieldPage(reg), m_allowsNoValue(allowsNoValue) {}

    virtual CFieldReplace &GetRule() = 0;
    // Both with a rule of the page's own type.
    virtual void SetData(const CFieldReplace &rule) = 0;
    virtual void GetData(CFieldReplace &out) const = 0;

    // --- For the dialog: the page together with its standard controls
    void ExchangeRule(CDataExchange *exchange, bool validate);
    void ShowFieldName(CMyDialog &dialog);
    void EnableByKinds(CMyDialog &dialog);

private:
    const bool m_allowsNoValue;
};

template <class Rule, UINT templateId> class TFieldReplacePage : public CFieldReplacePage {
public:
    TFieldReplacePage(CRegister &reg, bool allowsNoValue, const Rule &rule)
        : CFieldReplacePage(reg, allowsNoValue), m_rule(rule) {}

    UINT GetTemplateId() const override { return templateId; }
    Rule &GetRule() override { return m_rule; }
    void SetData(const CFieldReplace &rule) override { m_rule = checked_cast<const Rule &>(rule); }
    void GetData(CFieldReplace &out) const override { checked_cast<Rule &>(out) = m_rule; }

protected:
    Rule m_rule;
};

// With the rule that replacing in that field begins with.
std::unique_ptr<CFieldReplacePage> MakeReplacePage(CRegister &reg, int fieldId);
