#pragma once

#include "exchange/import/fields/import_field.h"
#include "ui/controls/choices/two_list_chooser.h"

#include <deque>

// The two lists in which the user puts import fields together, as a member of a dialog that calls its DoDataExchange.
class CImportFieldChooser {
public:
    // Ignored columns are offered where field::Ignored is allowed. Texts that make no field are left out.
    CImportFieldChooser(CRegister &reg, const CFieldIdArray &allowed, CImportField::Flags flags)
        : m_register(reg), m_allowed(allowed), m_flags(flags) {}

    // Saving refuses a field that is filled twice.
    void DoDataExchange(CDataExchange *exchange, CStringArray &texts, bool mayBeEmpty);
    void SetFlags(CImportField::Flags flags);
    std::vector<CImportField> GetChosenFields();
    void FocusAvailable() { m_lists.m_available.SetFocus(); }

private:
    void Attach(CDataExchange *exchange);
    void Fill(const CStringArray &texts);
    void Offer(int fieldId, int linkedFieldId);
    CListItem Keep(const CImportField &field);
    void ShowChosen(int line);

    UINT OnAdd(const CListItem &item);
    UINT OnRemove(const CListItem &item);
    UINT OnEdit(const CListItem &item);

    CRegister &m_register;
    const CFieldIdArray m_allowed;
    CImportField::Flags m_flags;
    std::deque<CImportField> m_fields; // the data of an item is its place here
    CTwoListChooser m_lists;
    CFieldButton m_editButton;
};
