#pragma once

#include "fields/entry/date_entry.h"
#include "recordui/links/link_owner.h"
#include "recordui/links/parent_link.h"
#include "recordui/litter/linked_records_dlg.h"

struct CLitter {
    int father = kNoRecord, mother = kNoRecord;
    CDate born = {};
};

// Asks for all three. Inside a transaction, since parents can be added and changed from it.
class CAddLitterDlg : public CRecordLinkDlg {
public:
    CAddLitterDlg(CWnd *parent, CRegister &animals);

    CLitter m_litter;

    BOOL OnInitDialog() override;
    void OnCancel() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    const CRegistersDocument &m_document;
    CParentLink m_father, m_mother;
    CDateButton m_dateButton;
};

// The dogs of a litter, to which more are added. It ends at once, with IDABORT, when parents or date are incomplete.
class CLitterMatesDlg : public CLinkedRecordsDlg {
public:
    CLitterMatesDlg(CWnd *parent, CRegister &animals, const CLitter &litter);
    ~CLitterMatesDlg() override;

    BOOL OnInitDialog() override;

private:
    void SetupPresets();

    const CLitter m_litter;
};

// Both dialogs. That dog, unless it is kNoRecord, is proposed as the parent of its sex. FALSE when the first is
// cancelled.
BOOL AddLitter(CRegister &animals, int proposedParent);
