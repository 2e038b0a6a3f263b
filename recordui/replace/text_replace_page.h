#pragma once

#include "fields/text/text_replace.h"
#include "recordui/replace/field_replace_page.h"

// A text is overwritten, or only the part of it that matches.
class CTextFieldReplacePage : public TFieldReplacePage<CTextFieldReplace, 633> {
public:
    using TFieldReplacePage::TFieldReplacePage;

    void DoDataExchange(CDataExchange *exchange, CSides validate) override;
    void EnableControls(CMyDialog &dialog, CSides enable) override;
    BOOL OnDialogMessage(CMyDialog &dialog, UINT message, WPARAM wParam, LPARAM lParam, LRESULT *result) override;
};
