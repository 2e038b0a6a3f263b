/*
 * Binds the options to a text form; the order of the items must match the list text.
 */
#include "exchange/importers/kcbs/kcbs_options.h"

#include "persist/text_form.h"

CTextForm CImportKcbsOptions::GetTextForm() {
    CTextForm form{
        {{"a", 18}},
        {GetCommonItem(), CTextItem::Text(m_folder), CTextItem::Flag(m_importPeople), CTextItem::Flag(m_importExtras)}};
    AddTargetItems(form, m_flags);
    AddTargetItems(form, m_extras);
    return form;
}
