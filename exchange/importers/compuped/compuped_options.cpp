#include "exchange/importers/compuped/compuped_options.h"

#include "persist/text_form.h"

CTextForm CImportCompupedOptions::GetTextForm() {
    CTextForm form{{{"a", 4}, {"b", 5}, {"c", 22}},
                   {GetCommonItem(), CTextItem::Flag(m_importContacts), CTextItem::Flag(m_includeCountry),
                    CTextItem::Text(m_defaultCountry), CTextItem::Flag(m_importNotes)}};
    AddTargetItems(form, m_contactTexts);
    for (int *fieldId : {&m_tag, &m_userLetter, &m_userDate})
        AddTargetItems(form, {fieldId, 1});
    AddTargetItems(form, m_userTexts);
    AddTargetItems(form, m_genes);
    return form;
}
