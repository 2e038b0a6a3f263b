/*
 * Finds texts by a pattern and works out what they become: a new text for the whole field, or the
 * old one with the matching part exchanged. ReplaceMatch doesn't check the match for itself except
 * in the anywhere mode, so WriteNewValue expects a value that FindsContent has accepted.
 */
#include "fields/text/text_replace.h"

#include "core/texts/compare.h"
#include "core/texts/texts.h"
#include "fields/text/text_field_value.h"

BOOL CTextFieldReplace::IsEqual(const CPersistentObject &other) const {
    const auto &rule = checked_cast<const CTextFieldReplace &>(other);
    // The negations compare the flags as true or false, so that 1 and 2 count as equal.
    return CFieldReplace::IsEqual(other) && rule.m_mode == m_mode && rule.m_pattern == m_pattern &&
           !rule.m_replaceMatch == !m_replaceMatch && rule.m_replacement == m_replacement &&
           !rule.m_allOccurrences == !m_allOccurrences && rule.m_newText == m_newText;
}

void CTextFieldReplace::SetFromValue(const CFieldValue &value) {
    m_findKind = value.HasValue() ? FindSpecificValue : FindNoValue;
    if (!value.HasValue())
        return;
    m_mode = kMatchWhole | kMatchIgnoreCase;
    m_pattern = value.GetText();
}

BOOL CTextFieldReplace::FindsContent(const CFieldValue &value) const {
    return MatchText(value.GetText().View(), m_pattern.View(), m_mode);
}

// What matches is as long as the pattern.
CString CTextFieldReplace::ReplaceMatch(const CString &text) const {
    const int length = m_pattern.GetLength();
    switch (m_mode & kMatchAnywhere) {
    case kMatchWhole:
        return m_replacement;
    case kMatchStart:
        return m_replacement + text.Mid(length);
    case kMatchEnd:
        return text.Left(text.GetLength() - length) + m_replacement;
    }
    CString result;
    std::string_view rest = text.View();
    for (int found; (found = FoldFind(rest, m_pattern.View(), m_mode & kMatchIgnoreCase)) >= 0;) {
        result += rest.substr(0, found);
        result += m_replacement;
        // The search goes on behind the match, so inserted text is not searched again: "a" to "aa"
        // turns "banana" into "baanaanaa".
        rest.remove_prefix(found + length);
        // An empty pattern takes nothing off rest, and the loop would not end.
        if (!m_allOccurrences || length == 0)
            break;
    }
    return result += rest;
}

BOOL CTextFieldReplace::WriteNewValue(CFieldValue &value) const {
    auto &field = checked_cast<CTextFieldValue &>(value);
    CString text = m_replaceMatch ? ReplaceMatch(field.HasValue() ? field.m_text : CString()) : m_newText;
    TrimString(text);
    const bool hasValue = !text.IsEmpty();
    // Two missing values are equal whatever m_text holds. FALSE tells the caller that nothing was
    // changed.
    if (field.HasValue() == hasValue && (!hasValue || field.m_text == text))
        return FALSE;
    field.m_text = text;
    field.m_noValue = !hasValue;
    return TRUE;
}
