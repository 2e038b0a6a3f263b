#pragma once

#include "ui/framework/dialogs/my_dialog.h"

class CRegistersDocument;

// Where a database lies, how large it is and what it holds.
class CDatabasePropertiesDlg : public CMyDialog {
public:
    explicit CDatabasePropertiesDlg(const CRegistersDocument &document) : CMyDialog(455), m_document(document) {}

    BOOL OnInitDialog() override;

private:
    CString DescribeFile() const;
    CString DescribeRecords() const;

    const CRegistersDocument &m_document;
};
