#pragma once

#include "db/layouts/output_field.h"
#include "ui/controls/choices/two_list_chooser.h"

#include <deque>
#include <set>

// The lists in which the user chooses and orders the columns of an export, as a member of a dialog that calls its
// DoDataExchange. The dialog may lack the buttons for the order, and Edit: then columns can't be customised.
class COutputFieldListEditor {
public:
    explicit COutputFieldListEditor(CRegister &reg, bool hasSecondList = false)
        : m_register(reg), m_hasSecondList(hasSecondList) {}

    // When asked to validate, saving refuses an empty list that may not be.
    void DoDataExchange(CDataExchange *exchange, bool validate);
    void Enable(bool enable); // all of its controls

    struct CChosenList {
        const char *name;
        bool mayBeEmpty;
        CStringArray texts = {}; // of the columns: set before the first exchange, read after the last
    };
    CChosenList m_first{"right hand", false}, m_second{"right hand(2)", true};

private:
    struct CSide {
        CChosenList &data;
        CTwoListChooser::CChosen &controls;
        CFieldButton &editButton;
        int editId;
    };

    std::vector<CSide> GetSides();
    void Attach(CDataExchange *exchange);
    void FillChosen(const CSide &side, std::set<CString> &taken);
    void FillAvailable(const std::set<CString> &taken);
    void Save(CDataExchange *exchange, const CSide &side, bool validate);
    CListItem Keep(const CAdornedOutputField &field);

    UINT OnAdd(const CSide &side, const CListItem &item);
    UINT OnRemove(const CListItem &item);
    UINT OnEdit(const CSide &side, const CListItem &item);

    CRegister &m_register;
    const bool m_hasSecondList;
    std::deque<CAdornedOutputField> m_entries; // the data of an item is its place here
    CTwoListChooser m_lists;
    CFieldButton m_editButtons[2];
};
