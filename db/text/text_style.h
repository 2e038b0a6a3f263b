#pragma once

#include "core/containers/string_maps.h"
#include "db/text/text_emphasis.h"
#include "persist/config_item.h"

// How a text is printed: "Times New Roman,12,Bold".
class CTextStyle : public CConfigItem {
public:
    static constexpr int kItemId = 52;
    static constexpr int kLeastSize = 4, kGreatestSize = 100; // points; what is read is kept to them
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CTextStyle() { m_itemId = kItemId; }
    CTextStyle *Clone() const override { return new CTextStyle(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    void Reset() override { *this = CTextStyle(); }
    CString GetText() const override;
    BOOL SetText(const CString &text) override; // FALSE may leave another font name
    CString GetDescription() const override;
    // By the name of a style, or by a text with a comma, which is one itself. FALSE leaves the standard style.
    BOOL LoadByName(const CNamedStringMap &styles, const CString &name);

    CString m_fontName = "Times New Roman";
    int m_pointSize = 10;
    CTextEmphasis m_emphasis;
};
