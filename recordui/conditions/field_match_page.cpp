#include "recordui/conditions/field_match_page.h"

#include "db/register.h"
#include "fields/boolean/boolean_search.h"
#include "fields/date/date_search.h"
#include "fields/entry/edit_field_dlg.h"
#include "fields/money/currency_search.h"
#include "fields/number/int_search.h"
#include "fields/text/text_match_data.h"
#include "fields/time/time_search.h"
#include "recordui/conditions/reference_match_page.h"
#include "recordui/conditions/value_exchange.h"

namespace {

class CTextFieldMatchPage : public TFieldMatchPage<CTextFieldMatchData, 632> {
public:
    using TFieldMatchPage::TFieldMatchPage;

    void DoDataExchange(CDataExchange *exchange, CSides validate) override {
        enum : int { kPosition = 40161, kPattern = 40162, kIgnoresCase = 40433 };
        constexpr int kLongestPattern = 200;
        DDX_TextLength(exchange, kPattern, m_condition.m_pattern, validate.find ? 1 : 0,
                       validate.find ? kLongestPattern : INT_MAX);
        DDX_MatchMode(exchange, kPosition, kIgnoresCase, m_condition.m_mode);
    }
};

class CBooleanFieldMatchPage : public TFieldMatchPage<CBooleanFieldMatchData, 413> {
public:
    using TFieldMatchPage::TFieldMatchPage;

    void DoDataExchange(CDataExchange *exchange, CSides) override { DDX_Radio(exchange, kState, m_condition.m_value); }
    void InitDialog(CMyDialog &dialog) override {
        NameStates(dialog, kState, m_register.Schema().ChoiceTexts(m_condition.m_fieldId));
    }

private:
    static constexpr int kState = 39068;
};

// A value, and how the field's stands to it.
template <class Condition, UINT templateId, class Entry, int editId, int operatorId>
class TComparisonMatchPage : public TFieldMatchPage<Condition, templateId> {
public:
    using TFieldMatchPage<Condition, templateId>::TFieldMatchPage;

    void DoDataExchange(CDataExchange *exchange, CFieldPage::CSides validate) override {
        m_entry.Exchange(exchange, editId, this->m_condition.m_operand, validate.find);
        DDX_RadioOffset(EqualTo, GreaterOrEqual, exchange, operatorId, this->m_condition.m_operator);
    }

private:
    Entry m_entry;
};

using CCurrencyFieldMatchPage = TComparisonMatchPage<CCurrencyFieldMatchData, 449, CAmountEntry, 39152, 39153>;
using CDateFieldMatchPage = TComparisonMatchPage<CDateFieldMatchData, 453, TDateEntry<kDateMayBePartial>, 39162, 39163>;
using CIntFieldMatchPage = TComparisonMatchPage<CIntFieldMatchData, 551, CIntEntry, 39799, 39798>;
using CTimeOfDayFieldMatchPage = TComparisonMatchPage<CTimeOfDayFieldMatchData, 648, CTimeEntry, 40219, 40218>;

template <class Page> CFieldMatchPage *Make(CRegister &reg) { return new Page(reg); }

constexpr std::pair<FieldClass, CFieldMatchPage *(*)(CRegister &)> kPages[] = {
    {FieldClass::Text, &Make<CTextFieldMatchPage>},
    {FieldClass::Boolean, &Make<CBooleanFieldMatchPage>},
    {FieldClass::Reference, &Make<CReferenceFieldMatchPage>},
    {FieldClass::Currency, &Make<CCurrencyFieldMatchPage>},
    {FieldClass::Date, &Make<CDateFieldMatchPage>},
    {FieldClass::TimeOfDay, &Make<CTimeOfDayFieldMatchPage>},
    {FieldClass::Int, &Make<CIntFieldMatchPage>},
};

} // namespace

std::unique_ptr<CFieldMatchData> MakeCondition(CRegister &reg, int fieldId) {
    return reg.Schema().CreateFieldValue(fieldId)->CreateMatchData(fieldId, reg, FALSE);
}

std::unique_ptr<CFieldMatchPage> MakePage(CRegister &reg, const CFieldMatchData &condition) {
    for (const auto &[type, make] : kPages)
        if (type == condition.GetClass()) {
            std::unique_ptr<CFieldMatchPage> page(make(reg));
            page->SetData(condition);
            return page;
        }
    return nullptr;
}
