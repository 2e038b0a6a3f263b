/*
 * Stores, loads and describes the sort order and the condition for money fields. Sorting fills a
 * cache with one four-byte key for a record, while a condition keeps an operand whose stored form
 * depends on the block's version.
 */
#include "fields/money/currency_search.h"

#include "core/program/preferences.h"
#include "core/texts/texts.h"

static constexpr CStoredBlock kOrderBlock{0x93, 0, 8033, 8075};
static constexpr CStoredBlock kConditionBlock{0x94, 1, 8034, 8076};

void CCurrencyFieldCompareData::Serialize(CArchive &archive) {
    CFieldCompareData::Serialize(archive);
    // The base part comes first in the archive; changing the order would make stored orders
    // unreadable.
    ExchangeBlockHead(archive, kOrderBlock);
}

std::unique_ptr<CKeyCache> CCurrencyFieldCompareData::AllocKeyCache(int recordCount) const {
    return std::make_unique<CKeyCache>(recordCount, CKeyCache::FourBytes);
}

void CCurrencyFieldCompareData::FillKeyCache(CKeyCache &cache, int recordNo, const CFieldValue &value) const {
    cache.Set(recordNo, checked_cast<const CCurrencyFieldValue &>(value).m_value.m_amount.GetSortKey());
}

const CStoredBlock &CCurrencyFieldMatchData::GetBlock() const { return kConditionBlock; }

CCurrency CCurrencyFieldMatchData::LoadOperand(CArchive &archive, BYTE version) const {
    CCurrency currency;
    // Version 0 has a single DWORD for the amount; later ones have what CCurrency::Write stores.
    if (version > 0) {
        CCurrency::Read(archive, currency);
        return currency;
    }
    DWORD word;
    archive >> word;
    return CCurrency(CMoney::FromWord(word));
}

void CCurrencyFieldMatchData::DescribeValue(CString &out, CFieldRegister &) const {
    out = JoinWithSpaces(GetOperatorText(m_operator),
                         m_operand.Format(g_dataEntryCurrency.positive, g_dataEntryCurrency.negative));
}
