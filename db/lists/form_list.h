#pragma once

#include "persist/config_item_list.h"

// The document forms of a record kind, or the templates from which forms are made. A template that the program brings
// itself stands here with an empty text, which is made when it is needed and never stored.
class CFormList : public CConfigItemKind {
public:
    explicit CFormList(BOOL isForms);

    void Serialize(CArchive &archive) override;
    CString GetDefaultText(const CString &name) const override; // CRegister::GetTemplateText of the owner
    CString GetFormText(const CString &name) const;             // as stored; empty for an unknown name
    void RemovePlaceholders();

    const BOOL m_isForms;
};
