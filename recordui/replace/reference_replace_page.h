#pragma once

#include "fields/links/reference_replace.h"
#include "recordui/pick/record_pick_list.h"
#include "recordui/replace/field_replace_page.h"

// Links to one record are led to another; both are picked from a list.
class CReferenceFieldReplacePage : public TFieldReplacePage<CReferenceFieldReplace, 594> {
public:
    using TFieldReplacePage::TFieldReplacePage;

    void PreInitDialog(CMyDialog &dialog) override;
    void DoDataExchange(CDataExchange *exchange, CSides validate) override;
    void InitDialog(CMyDialog &dialog) override;
    void EnableControls(CMyDialog &dialog, CSides enable) override;

private:
    CRecordPickList m_findPicker, m_newPicker;
};
