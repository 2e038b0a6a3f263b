/*
 * Stores and loads the sort order and condition for whole numbers, fills the sort cache and words
 * the condition for the user.
 */
#include "fields/number/int_search.h"

#include "core/texts/texts.h"

static constexpr CStoredBlock kOrderBlock{0xA2, 0, 8049, 8092};
static constexpr CStoredBlock kConditionBlock{0xA3, 0, 8050, 8093};

void CIntFieldCompareData::Serialize(CArchive &archive) {
    CFieldCompareData::Serialize(archive);
    ExchangeBlockHead(archive, kOrderBlock);
}

std::unique_ptr<CKeyCache> CIntFieldCompareData::AllocKeyCache(int recordCount) const {
    return std::make_unique<CKeyCache>(recordCount, CKeyCache::FourBytes);
}

void CIntFieldCompareData::FillKeyCache(CKeyCache &cache, int recordNo, const CFieldValue &value) const {
    // An int fits the four bytes of a key, so the number needs no conversion.
    cache.Set(recordNo, value.GetNumber());
}

const CStoredBlock &CIntFieldMatchData::GetBlock() const { return kConditionBlock; }

int CIntFieldMatchData::LoadOperand(CArchive &archive, BYTE) const {
    DWORD number;
    archive >> number;
    // The cast restores the sign: -5 is stored as 4294967291 and comes back as -5.
    return int(number);
}

void CIntFieldMatchData::DescribeValue(CString &out, CFieldRegister &reg) const {
    CIntFieldValue(m_fieldId, m_operand).FormatText(out, reg);
    // Without a number the operator is left out too, not shown alone.
    if (!out.IsEmpty())
        out = JoinWithSpaces(GetOperatorText(m_operator), out);
}
