#pragma once

#include "ui/framework/dialogs/my_dialog.h"

// As ParseIntText; a number with too many digits becomes the nearest there is, for a range to refuse.
BOOL ParseTypedInt(CString text, int &value);

enum EIntChecks : UINT {
    kIntUnchecked = 1, // no message: what cannot be read leaves the number as it was
    kIntRequired = 2,
};
// An empty edit box stands for CFieldValue::kNoNumber. A number beyond the range is shown as the nearer end.
void DDX_IntRange(CDataExchange *exchange, int editId, int &value, int least, int most, UINT checks = 0);

class CEditIntFieldDlg : public CMyDialog {
public:
    CEditIntFieldDlg(CWnd *parent, int least, int most);

    int m_number = 0;

    void DoDataExchange(CDataExchange *exchange) override;

private:
    const int m_least, m_most;
};
