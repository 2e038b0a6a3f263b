/*
 * Wraps one text emphasis as a configuration item, so that code knowing just the base class can
 * copy, compare, reset and convert it to text.
 */
#pragma once

#include "db/text/text_emphasis.h"
#include "persist/config_item.h"

// How champion titles are set apart in printed names. Not stored with the database.
class CChampionStyle : public CConfigItem {
public:
    static constexpr int kItemId = 55;
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CChampionStyle() { m_itemId = kItemId; }
    CChampionStyle *Clone() const override { return new CChampionStyle(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    // Assigning a fresh object restores the item number along with the default emphasis.
    void Reset() override { *this = CChampionStyle(); }
    CString GetText() const override { return m_emphasis.GetText(); }
    // The comma operator makes the result TRUE for any text.
    BOOL SetText(const CString &text) override { return m_emphasis.SetText(text), TRUE; }
    CString GetDescription() const override { return m_emphasis.GetDisplayText(); }

    CTextEmphasis m_emphasis;
};
