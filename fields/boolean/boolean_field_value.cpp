/*
 * Implements a field value that is TRUE, FALSE or not set: comparing it, turning it into words and
 * reading it back from imported text. IsTrue folds "not set" into FALSE, so content comparison,
 * matching, template options, canonical text and XML treat those two alike, while FormatText and
 * ParseText keep them apart. Words come from the schema by state: 0 is FALSE, 1 is TRUE and 2 is
 * not set. Import formats hold their groups of words in that same order.
 */
#include "fields/boolean/boolean_field_value.h"

#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "fields/boolean/boolean_search.h"

CString CBooleanFieldValue::GetChoiceText(const CFieldRegister &reg, int fieldId, bool flag) {
    // The flag is the index, so the schema needs at least two texts for the field, the one for
    // FALSE first.
    CString text = reg.Schema().ChoiceTexts(fieldId)[flag];
    text.Remove('&');
    return text;
}

BOOL CBooleanFieldValue::HasSameContent(const CFieldValue &other) const {
    return checked_cast<const CBooleanFieldValue &>(other).IsTrue() == IsTrue();
}

// TRUE against FALSE gives 1 - 0 = 1, the reverse gives -1, and equal states give 0.
int CBooleanFieldValue::CompareContent(const CFieldValue &other, const CFieldCompareData &) const {
    return int(IsTrue()) - int(checked_cast<const CBooleanFieldValue &>(other).IsTrue());
}

BOOL CBooleanFieldValue::MatchesContent(const CFieldMatchData &condition) const {
    return (checked_cast<const CBooleanFieldMatchData &>(condition).m_value != FALSE) == IsTrue();
}

std::unique_ptr<CFieldCompareData> CBooleanFieldValue::CreateCompareData(int fieldId, CFieldRegister &, BOOL) const {
    return std::make_unique<CBooleanFieldCompareData>(fieldId);
}

std::unique_ptr<CFieldMatchData> CBooleanFieldValue::CreateMatchData(int fieldId, CFieldRegister &, BOOL) const {
    return std::make_unique<CBooleanFieldMatchData>(fieldId, CFieldMatchData::SpecificValue);
}

std::unique_ptr<CFieldReplace> CBooleanFieldValue::CreateReplace(int fieldId) const {
    auto rule = std::make_unique<CBooleanFieldReplace>(fieldId);
    rule->SetFromValue(*this);
    return rule;
}

void CBooleanFieldValue::FormatText(CString &out, CFieldRegister &reg) const {
    out.Empty();
    if (HasValue())
        GetDefaultText(out, reg);
}

void CBooleanFieldValue::GetDefaultText(CString &out, CFieldRegister &reg) const {
    out = GetChoiceText(reg, m_fieldId, IsTrue());
}

void CBooleanFieldValue::FormatWithOptions(CString &out, CFieldRegister &reg, const CStringArray &options, int) const {
    // A short list is allowed: with one option, FALSE prints options[0] and TRUE falls back to the
    // schema's word.
    if (options.GetSize() > int(IsTrue()))
        out = options[int(IsTrue())];
    else
        GetDefaultText(out, reg);
}

void CBooleanFieldValue::GetCanonicalText(CString &out) const { out = TriStateName(IsTrue()); }

// --- Import

static constexpr int kStates = 3; // FALSE, TRUE, not set

static CStringArray SplitImportFormat(const char *format) {
    CStringArray states;
    SplitText(format ? format : "", states, ":", kKeepEmptyItems, kStates);
    // "No:Yes" has two groups; padding it with an empty third lets callers index all three states
    // without a check.
    states.SetSize(kStates);
    return states;
}

static CString GetImportPatterns(const CFieldRegister &reg, int fieldId, int state) {
    const CStringArray &patterns = reg.Schema().ImportPatterns(fieldId);
    return state < patterns.GetSize() ? patterns[state] : CString();
}

void CBooleanFieldValue::GetDefaultImportFormat(CString &out, CFieldRegister &reg) const {
    out = GetImportPatterns(reg, m_fieldId, 0) + ":" + GetImportPatterns(reg, m_fieldId, 1);
    AppendWithSeparator(out, GetImportPatterns(reg, m_fieldId, 2), ":");
}

void CBooleanFieldValue::DescribeImportFormat(CString &out, const char *format, CFieldRegister &reg) const {
    CStringArray states = SplitImportFormat(format);
    // The words for FALSE and TRUE are replaced as a pair: the format "No" lacks the second, so
    // both come from the schema. The group for "not set" is filled in by itself.
    const bool incomplete = states[0].IsEmpty() || states[1].IsEmpty();
    for (int state = 0; state < kStates; ++state)
        if (state < 2 ? incomplete : states[state].IsEmpty())
            states[state] = GetImportPatterns(reg, m_fieldId, state);
    out.Empty();
    const CStringArray &choices = reg.Schema().ChoiceTexts(m_fieldId);
    for (int state = 0; state < choices.GetSize() && state < kStates; ++state)
        AppendWithComma(out, choices[state] + "='" + states[state] + "'");
    out.Remove('&');
}

// -1: unknown.
static int FindState(const CStringArray &states, const char *text) {
    // Case is ignored and the first hit wins, so a word listed under two states means the lower
    // one. With "No,N:Yes,Y" the text "y" gives 1.
    for (int state = 0; state < kStates; ++state) {
        CStringArray words;
        SplitText(states[state], words, ", ");
        for (const CString &word : words)
            if (word.CompareNoCase(text) == 0)
                return state;
    }
    return -1;
}

// Empty or null text counts as state 2 and yields one value that is not set, as does a word from
// the third group. An unknown word returns 0 and leaves the array empty.
int CBooleanFieldValue::ParseText(CFieldRegister &, const char *text, const char *format, CFieldValueArray &out) const {
    out.DeleteAll();
    const bool hasText = text && *text;
    const int state = hasText ? FindState(SplitImportFormat(format), text) : 2;
    if (state < 0)
        return 0;
    auto value = std::make_unique<CBooleanFieldValue>(m_fieldId);
    // States 0 and 1 double as the flag; for state 2 SetFlag is skipped, because calling it would
    // mark the value as set.
    if (state < 2)
        value->SetFlag(state);
    out.Add(std::move(value));
    return out.GetSize();
}

void CBooleanFieldValue::GetXmlType(CString &out, CString &) const { out = "bool"; }
void CBooleanFieldValue::GetXmlValue(CString &out, CString &) const { out = IsTrue() ? "1" : "0"; }
