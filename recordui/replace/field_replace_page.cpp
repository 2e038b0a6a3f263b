/*
 * Builds the page of the replace dialog that suits a field's type and drives the controls that
 * such pages have in common. MakeReplacePage has the field's value create a starting rule, finds
 * the page type in kPages and hands over the rule, which the page copies into m_rule. ExchangeRule
 * and EnableByKinds deal with the shared radio buttons first, then pass two flags, for the find
 * side and the replace side, to the page's own DoDataExchange and EnableControls. All edits land
 * in m_rule, so the dialog reads the result from GetRule or GetData.
 */
#include "recordui/replace/field_replace_page.h"

#include "core/texts/texts.h"
#include "db/register.h"
#include "fields/boolean/boolean_search.h"
#include "fields/date/date_search.h"
#include "fields/money/currency_search.h"
#include "fields/number/int_search.h"
#include "fields/time/time_search.h"
#include "recordui/conditions/value_exchange.h"
#include "recordui/replace/reference_replace_page.h"
#include "recordui/replace/text_replace_page.h"
#include "ui/framework/windows/window_functions.h"

// The two kinds have to be exchanged before the page's own controls, because they decide which
// side is validated. If kFindNoValue is chosen, validate.find is false and an operand left blank
// does not stop the dialog.
void CFieldReplacePage::ExchangeRule(CDataExchange *exchange, bool validate) {
    CFieldReplace &rule = GetRule();
    DDX_Radio(exchange, kFindSpecificValue, rule.m_findKind);
    // The member holds the index of the chosen button: 0 for kReplaceWithValue, 1 for
    // kReplaceWithNoValue. That is why it can be tested like a flag below.
    DDX_Radio(exchange, kReplaceWithValue, rule.m_replaceWithNoValue);
    DoDataExchange(exchange, {validate && rule.m_findKind == CFieldReplace::FindSpecificValue,
                              validate && !rule.m_replaceWithNoValue});
}

void CFieldReplacePage::ShowFieldName(CMyDialog &dialog) {
    FillInNames(dialog.GetDlgItem(kReplaceCaption), {m_register.GetFieldLabel(GetRule().m_fieldId)});
}

// Reads the buttons and not the rule, so it is right between two exchanges, while the rule still
// holds the older choice.
void CFieldReplacePage::EnableByKinds(CMyDialog &dialog) {
    EnableDlgItemOf(&dialog, kFindNoValue, m_allowsNoValue);
    EnableDlgItemOf(&dialog, kReplaceWithNoValue, m_allowsNoValue);
    EnableControls(dialog, {dialog.IsDlgButtonChecked(kFindSpecificValue) != 0,
                            dialog.IsDlgButtonChecked(kReplaceWithValue) != 0});
}

// --- The page of each type

namespace {

class CBooleanFieldReplacePage : public TFieldReplacePage<CBooleanFieldReplace, 414> {
public:
    using TFieldReplacePage::TFieldReplacePage;

    // The flags go unused here: a radio button cannot be mistyped, so neither side has input to
    // validate.
    void DoDataExchange(CDataExchange *exchange, CSides) override {
        DDX_Radio(exchange, kStateToFind, m_rule.m_valueToFind);
        DDX_Radio(exchange, kNewState, m_rule.m_newValue);
    }

    void InitDialog(CMyDialog &dialog) override {
        const CStringArray &words = m_register.Schema().ChoiceTexts(m_rule.m_fieldId);
        NameStates(dialog, kStateToFind, words);
        NameStates(dialog, kNewState, words);
        // In a caption an & marks the access key. The words bring their own for the radio buttons,
        // so it is taken out before they are put into the text of another button.
        FillInNames(dialog.GetDlgItem(kFindAnyValue),
                    {ReplaceChar(words[TRUE], '&', ""), ReplaceChar(words[FALSE], '&', "")});
    }

    void EnableControls(CMyDialog &dialog, CSides enable) override {
        EnableRadioGroup(&dialog, kStateToFind, enable.find);
        EnableRadioGroup(&dialog, kNewState, enable.replace);
    }

private:
    enum : int { kStateToFind = 39069, kNewState };
};

// With the button or the arrows that belong to it.
void EnableEntry(const CWnd &dialog, int editId, bool enable) {
    // Starts at the edit control and goes on in window order up to the next control with WS_GROUP.
    // The style is tested only after the step, so the edit control itself may have it. The
    // template must have such a control after the entry, or the walk finds no end.
    CWnd *control = dialog.GetDlgItem(editId);
    do {
        control->EnableWindow(enable);
        control = control->GetNextWindow();
    } while (!(control->GetStyle() & WS_GROUP));
}

// Serves the types that are compared by an operator. One Entry type reads both the operand and the
// new value, so a further type of this sort needs only a rule, an entry and its ids.
template <class Rule, UINT templateId, class Entry, int findId, int operatorId, int newId>
class TComparisonReplacePage : public TFieldReplacePage<Rule, templateId> {
public:
    using TFieldReplacePage<Rule, templateId>::TFieldReplacePage;

    void DoDataExchange(CDataExchange *exchange, CFieldPage::CSides validate) override {
        // m_rule lies in a base class that depends on the template's arguments, so it is found
        // only through this->.
        m_findEntry.Exchange(exchange, findId, this->m_rule.m_operand, validate.find);
        DDX_RadioOffset(EqualTo, GreaterOrEqual, exchange, operatorId, this->m_rule.m_operator);
        m_newEntry.Exchange(exchange, newId, this->m_rule.m_newValue, validate.replace);
    }

    void EnableControls(CMyDialog &dialog, CFieldPage::CSides enable) override {
        // The operator belongs to the find side and is enabled together with the operand.
        EnableEntry(dialog, findId, enable.find);
        EnableRadioGroup(&dialog, operatorId, enable.find);
        EnableEntry(dialog, newId, enable.replace);
    }

private:
    Entry m_findEntry, m_newEntry;
};

using CCurrencyFieldReplacePage = TComparisonReplacePage<CCurrencyFieldReplace, 450, CAmountEntry, 39154, 39155, 39156>;
using CDateFieldReplacePage = TComparisonReplacePage<CDateFieldReplace, 454, TDateEntry<0>, 39164, 39165, 39166>;
using CIntFieldReplacePage = TComparisonReplacePage<CIntFieldReplace, 552, CIntEntry, 39801, 39800, 39802>;
using CTimeOfDayFieldReplacePage = TComparisonReplacePage<CTimeOfDayFieldReplace, 649, CTimeEntry, 40220, 40221, 40222>;

// Takes the rule type from what the page's GetRule returns, so a row of kPages names the page
// alone. The caller owns the new page.
template <class Page> CFieldReplacePage *Make(CRegister &reg, bool allowsNoValue, const CFieldReplace &rule) {
    using Rule = std::remove_reference_t<decltype(std::declval<Page>().GetRule())>;
    return new Page(reg, allowsNoValue, checked_cast<const Rule &>(rule));
}

// A field class can be replaced only if it has a row here; for others MakeReplacePage returns
// null.
constexpr std::pair<FieldClass, CFieldReplacePage *(*)(CRegister &, bool, const CFieldReplace &)> kPages[] = {
    {FieldClass::Text, &Make<CTextFieldReplacePage>},
    {FieldClass::Boolean, &Make<CBooleanFieldReplacePage>},
    {FieldClass::Reference, &Make<CReferenceFieldReplacePage>},
    {FieldClass::Currency, &Make<CCurrencyFieldReplacePage>},
    {FieldClass::Date, &Make<CDateFieldReplacePage>},
    {FieldClass::TimeOfDay, &Make<CTimeOfDayFieldReplacePage>},
    {FieldClass::Int, &Make<CIntFieldReplacePage>},
};

} // namespace

std::unique_ptr<CFieldReplacePage> MakeReplacePage(CRegister &reg, int fieldId) {
    const CRecordSchema &schema = reg.Schema();
    const std::unique_ptr<CFieldValue> value = schema.CreateFieldValue(fieldId);
    // May go at the end of this function, since the page keeps a copy.
    const std::unique_ptr<CFieldReplace> rule = value->CreateReplace(fieldId);
    // A required field can be neither searched for nor set to no value. A Boolean must also be
    // listed as clearable: one that is neither required nor clearable gives false.
    const bool allowsNoValue = !schema.m_requiredFields.Contains(fieldId) &&
                               (value->GetClass() != FieldClass::Boolean || schema.m_clearableFields.Contains(fieldId));
    // So that the box beside it can be typed into. Who only chooses a new owner changes no dog that has one.
    if (!IsLinkClass(value->GetClass()) || !allowsNoValue)
        rule->m_findKind = CFieldReplace::FindSpecificValue;
    for (const auto &[type, make] : kPages)
        if (type == value->GetClass())
            return std::unique_ptr<CFieldReplacePage>(make(reg, allowsNoValue, *rule));
    // Callers have to expect null for a field class without a page.
    return nullptr;
}
