#pragma once

#include "db/engine_host.h"
#include "db/record/record.h"
#include "platform/data/resources/ids.h"
#include "ui/framework/dialogs/my_property_sheet.h"

class CRecordPage;

BOOL ConfirmLoss(); // of what was added or changed behind a window that is cancelled

// The window in which a record is added or changed. Its pages write into the record itself; Cancel puts the values
// back. Transaction and storing are the business of whoever opens it.
class CRecordSheet : public CMyPropertySheet, public CRecordWindow {
public:
    using COptions = CEngineHost::CRecordWindowOptions;
    CRecordSheet(CRecord &record, const COptions &options);

    CRecord &GetRecord() const { return m_record; }
    bool HasFlag(int flag) const { return m_flags & flag; } // ERecordWindowFlags
    const CFieldValue &GetStartingValue(int fieldId) const;
    CRecordPage *FindPageByField(int fieldId) const; // the first that has it, or null

    BOOL CheckRequiredFields(); // and those that must be unique; the user is told what is wrong
    BOOL ConfirmCancel() const;

    int DoModal() override;
    BOOL RunModal() override { return DoModal() == IDOK; }
    CWnd *GetWindow() override { return this; }
    BOOL HasChanged() const override { return m_hasChanged; }
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

    int m_autoCreated = TRUE, m_autoUpdated = TRUE; // OK stamps the record with date and time

protected:
    void AddCommonPages(UINT notesSource, UINT userFieldsSource, UINT adminSource);

    UINT m_iconId;

private:
    void PrepareForModal();
    void FinishModal(int result);
    CString TellWhereFieldsAre(const CFieldIdArray &fields) const;

    CRecord &m_record;
    const bool m_isNew;
    const int m_flags;
    const int m_changesBefore;                                  // so far, in the windows that this one was opened from
    std::vector<std::unique_ptr<CFieldValue>> m_startingValues; // as the schema lists the stored fields
    bool m_hasChanged = false;
};
