/*
 * Turns the options of an import into one text and back, with a single form that binds each item
 * to its member and so serves both directions.
 */
#include "exchange/import/import_options.h"

#include "persist/text_form.h"

CString CImportOptions::ToText() const { return const_cast<CImportOptions *>(this)->GetTextForm().ToText(); }

void CImportOptions::FromText(const CString &text) {
    Reset();
    // A damaged text may have filled some members before it failed, so they are reset once more.
    if (!GetTextForm().FromText(text))
        Reset();
}

CTextForm CImportOptions::GetTextForm() {
    // Each letter goes with the number of items in its texts. One that starts with "c" has 6, so
    // the last two options keep their defaults.
    return {{{"a", 1}, {"b", 2}, {"c", 6}, {"d", 7}, {"e", 8}},
            {CTextItem::Text(m_path), CTextItem::Flag(m_fromClipboard), CTextItem::Flag(m_keptFlags[0]),
             CTextItem::Text(m_keptTexts[0]), CTextItem::Text(m_keptTexts[1]), CTextItem::Flag(m_keptFlags[1]),
             CTextItem::Flag(m_promptToResolve), CTextItem::Flag(m_removeDiacritics)}};
}

CTextItem CImportOptions::GetCommonItem() {
    // The qualified calls avoid the overrides: an importer's own form contains this item, and a
    // virtual call would lead back into it.
    return {[this] { return CImportOptions::GetTextForm().ToText(); },
            [this](const CString &text) {
                if (!CImportOptions::GetTextForm().FromText(text))
                    CImportOptions::Reset();
                return TRUE;
            }};
}
