#pragma once

#include "recordui/window/record_page.h"
#include "ui/controls/edits/my_edit.h"

class CDateBinding;

// The pages that records of every kind have. Their sources differ in size only.

class CRecordNotesPage : public CRecordPage {
public:
    CRecordNotesPage(CRecordSheet &window, UINT templateId);
};

class CRecordUserFieldsPage : public CRecordPage {
public:
    CRecordUserFieldsPage(CRecordSheet &window, UINT templateId);
};

// When the record was made and changed, where it came from, and how many link to it.
class CRecordAdminPage : public CRecordPage {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    CRecordAdminPage(CRecordSheet &window, UINT templateId);

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    static constexpr int kCountRows = 10;
    struct CStamp {
        int checkId, dateId, timeId;
        int dateField, timeField;
        CDateBinding *date = nullptr;
    };
    void OnAutoCreated() { FollowAutoBox(m_created); }
    void OnAutoUpdated() { FollowAutoBox(m_updated); }
    void FollowAutoBox(const CStamp &stamp);
    void ShowCounts();

    CStamp m_created, m_updated;
    CMyEdit m_source, m_counts[kCountRows];
};
