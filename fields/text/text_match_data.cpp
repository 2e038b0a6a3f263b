/*
 * Holds a search condition on a text: its pattern and mode, their archive form, a description, and
 * the index range that can answer the search. SetFromValue turns a field's value into a condition
 * for the whole text without regard to case.
 */
#include "fields/text/text_match_data.h"

#include "core/texts/compare.h"
#include "fields/base/stored_block.h"
#include "fields/text/text_compare_data.h"
#include "fields/text/text_field_value.h"

static constexpr CStoredBlock kBlock{0x89, 1, 8064, 8108};

BOOL CTextFieldMatchData::IsEqual(const CPersistentObject &other) const {
    if (!CFieldMatchData::IsEqual(other))
        return FALSE;
    const auto &condition = checked_cast<const CTextFieldMatchData &>(other);
    return condition.m_pattern == m_pattern && condition.m_mode == m_mode;
}

void CTextFieldMatchData::Serialize(CArchive &archive) {
    if (archive.IsLoading()) {
        m_mode = 0;
        m_pattern.Empty();
    }
    CFieldMatchData::Serialize(archive);
    const BYTE version = ExchangeBlockHead(archive, kBlock);
    if (archive.IsStoring()) {
        archive << DWORD(m_mode) << m_pattern;
        return;
    }
    DWORD mode;
    CString pattern;
    archive >> mode >> pattern;
    m_mode = int(mode) | (version == 0 ? kMatchIgnoreCase : 0);
    m_pattern = pattern;
}

void CTextFieldMatchData::SetFromValue(const CFieldValue &value) {
    m_kind = value.HasValue() ? SpecificValue : NoValue;
    // Without a value the kind alone decides, and the old mode and pattern stay.
    if (!value.HasValue())
        return;
    m_mode = kMatchWhole | kMatchIgnoreCase;
    m_pattern = value.GetText();
}

BOOL CTextFieldMatchData::GetIndexRange(CIndexRange &range) const {
    static constexpr int kOptions[] = {0, kSecondLengthOnly, kSecondLengthOnly | kFromEnd};
    const int position = m_mode & kMatchAnywhere;
    // The index order ignores case, so it can't serve a search that respects it, and matches in
    // the middle of texts don't lie together in it. This test also keeps position within the three
    // entries of kOptions.
    if (m_kind != SpecificValue || !(m_mode & kMatchIgnoreCase) || position == kMatchAnywhere)
        return FALSE;
    range.order = std::make_unique<CTextFieldCompareData>(m_fieldId, kOptions[position]);
    // Both ends hold the same pattern. With kSecondLengthOnly only its length is compared, so for
    // a left match on "ab" both "abc" and "abd" count as equal to it.
    range.low = std::make_unique<CTextFieldValue>(m_fieldId, m_pattern);
    range.high = std::make_unique<CTextFieldValue>(m_fieldId, m_pattern);
    range.isExact = !m_pattern.IsEmpty();
    return TRUE;
}

void CTextFieldMatchData::DescribeValue(CString &out, CFieldRegister &) const {
    static constexpr const char *kPositions[] = {"exact match", "left match", "right match", "match anywhere"};
    out = "'" + m_pattern + "', " + kPositions[m_mode & kMatchAnywhere];
    if (m_mode & kMatchIgnoreCase)
        out += ", ignore case";
}
