#pragma once

#include "fields/plain/time_of_day.h"
#include "ui/framework/dialogs/my_dialog.h"

enum ETimeChecks : UINT {
    kTimeRequired = 1,
    kTimeUnchecked = 2, // no message: what cannot be read leaves the time as it was
};
void DDX_TimeOfDay(CDataExchange *exchange, int editId, CTimeOfDay &time, UINT checks = 0);

class CTimeDlg : public CMyDialog {
public:
    explicit CTimeDlg(CWnd *parent);

    CTimeOfDay m_time;
    CString m_prompt; // in place of that of the source

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;
};
