/*
 * Writes a text style as font name, size and emphasis with commas between them, and reads it back
 * from such a text or by its name in a map.
 */
#include "db/text/text_style.h"

#include "core/texts/numbers.h"
#include "core/texts/texts.h"

#include <algorithm>

const CRuntimeClass CTextStyle::kClass{"CTextStyle", &CConfigItem::kClass, CRuntimeClass::kNeverStored,
                                       &CreateObjectOf<CTextStyle>};

BOOL CTextStyle::IsEqual(const CPersistentObject &other) const {
    const auto &style = static_cast<const CTextStyle &>(other);
    return style.m_itemId == m_itemId && style.m_fontName == m_fontName && style.m_pointSize == m_pointSize &&
           style.m_emphasis == m_emphasis;
}

CString CTextStyle::GetText() const {
    return m_fontName + "," + FormatIntText(m_pointSize) + "," + m_emphasis.GetText();
}

BOOL CTextStyle::SetText(const CString &text) {
    const int fontEnd = text.Find(',');
    if (fontEnd < 0)
        return FALSE;
    m_fontName = text.Left(fontEnd);
    // In "Times New Roman,12,Bold" the commas are at 15 and 18, so the size is the 18 - 15 - 1 = 2
    // characters from 16 on. Without a second comma the rest is the size, and the emphasis becomes
    // normal.
    const int sizeEnd = text.Find(',', fontEnd + 1);
    const CString size = sizeEnd < 0 ? text.Mid(fontEnd + 1) : text.Mid(fontEnd + 1, sizeEnd - fontEnd - 1);
    if (m_fontName.IsEmpty() || !ParseIntText(size, m_pointSize))
        return FALSE;
    m_pointSize = std::clamp(m_pointSize, kLeastSize, kGreatestSize);
    m_emphasis.SetText(sizeEnd < 0 ? CString() : text.Mid(sizeEnd + 1));
    return TRUE;
}

CString CTextStyle::GetDescription() const {
    CString text = m_fontName + ", " + FormatIntText(m_pointSize) + " pt";
    AppendWithComma(text, m_emphasis.GetDisplayText());
    return text;
}

BOOL CTextStyle::LoadByName(const CNamedStringMap &styles, const CString &name) {
    const CString *const text = name.Find(',') >= 0 ? &name : styles.Find(name);
    if (text && SetText(*text))
        return TRUE;
    // SetText may have taken over the font name before it failed at the size.
    Reset();
    return FALSE;
}
