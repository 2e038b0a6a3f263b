#include "db/lists/form_list.h"

#include "db/register.h"

static constexpr int kFormBuckets = 103, kTemplateBuckets = 10007;

CFormList::CFormList(BOOL isForms)
    : CConfigItemKind(isForms ? kFormBuckets : kTemplateBuckets, CConfigItem::kClass), m_isForms(isForms) {
    m_kindName = isForms ? "Form" : "Template";
    m_pluralKindName = m_kindName + "s";
    m_hint = isForms ? "A document form is a print layout intended for use for high quality printing such as pedigree "
                       "certificates, cover sheets, etc."
                     : "A document form template is a standard 'pattern' or style from which document forms may be "
                       "created.";
}

void CFormList::Serialize(CArchive &archive) {
    if (m_isForms || archive.IsLoading())
        return CConfigItemKind::Serialize(archive);
    CFormList stored(*this);
    stored.RemovePlaceholders();
    stored.CConfigItemKind::Serialize(archive);
}

CString CFormList::GetDefaultText(const CString &name) const {
    return static_cast<const CRegister *>(m_owner)->GetTemplateText(name);
}

CString CFormList::GetFormText(const CString &name) const {
    const CString *text = m_texts.Find(name);
    return text ? *text : CString();
}

void CFormList::RemovePlaceholders() {
    for (const CString &name : GetNames())
        if (GetFormText(name).IsEmpty())
            RemoveItem(name);
}
