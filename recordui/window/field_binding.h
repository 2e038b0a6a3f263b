#pragma once

#include "platform/data/base/string.h"

class CDataExchange;
class CHintToolTipCtrl;
class CRecord;
class CRecordPage;
class CWnd;

// One row of a record page: a control, the field that it edits and, by its class, how.
class CFieldBinding {
public:
    struct CRow {
        CRecordPage &page;
        int controlId, fieldId;
    };
    explicit CFieldBinding(const CRow &row) : m_page(row.page), m_controlId(row.controlId), m_fieldId(row.fieldId) {}
    virtual ~CFieldBinding() = default;

    int GetFieldId() const { return m_fieldId; }

    // In this order when the page is first shown.
    virtual void Declare(CHintToolTipCtrl &hints); // its hint is the help text of the field
    virtual void Exchange(CDataExchange *exchange) = 0;
    virtual void Label(); // that before the control
    CWnd &GetControl() const;

protected:
    CRecord &GetRecord() const;
    CString GetFieldLabel() const;
    bool HasFieldFlag(unsigned flag) const;
    void LabelWindow(CWnd &window) const; // only user fields are renamed; others keep the text of the source

    CRecordPage &m_page;
    const int m_controlId, m_fieldId;
};
