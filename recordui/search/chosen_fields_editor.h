#pragma once

#include "persist/persistent_object.h"
#include "ui/controls/choices/two_list_chooser.h"

#include <memory>
#include <vector>

class CDataExchange;
class CRegister;

// Builds a list of things that each concern a field: conditions, components of a sort order, columns. A member of a
// dialog or page, whose DoDataExchange calls that of this class. What is edited changes only when it is saved.
class CChosenFieldsEditor {
public:
    virtual ~CChosenFieldsEditor() = default;
    CChosenFieldsEditor(const CChosenFieldsEditor &) = delete;
    CChosenFieldsEditor &operator=(const CChosenFieldsEditor &) = delete;

    void DoDataExchange(CDataExchange *exchange);

protected:
    CChosenFieldsEditor(CRegister &reg, int changeButtonId) : m_register(reg), m_changeButtonId(changeButtonId) {}

    using Item = CPersistentObject;
    virtual void Fill(CDataExchange *exchange) = 0; // with Offer and Choose
    virtual void Store(CDataExchange *exchange) = 0;
    virtual CString GetText(const Item &item) const = 0; // of one that was chosen
    virtual BOOL Edit(Item &item) = 0;
    virtual void OnCountChanged(int /*chosenCount*/) {}
    // The base edits a copy and leaves the original on offer; what is removed is gone.
    virtual UINT Add(Item &offered);
    virtual void Remove(Item & /*chosen*/) {}

    // Both take a copy, and select it.
    void Offer(const Item &item, const CString &text) { Append(m_lists.m_available, item, text); }
    void Choose(const Item &item) { Append(m_lists.m_chosen.list, item, GetText(item)); }
    std::vector<Item *> GetChosen() const;                   // from the top
    [[noreturn]] void Refuse(CDataExchange *exchange) const; // after telling why

    CRegister &m_register;
    CWnd *m_dialog = nullptr;

private:
    void Attach(CDataExchange *exchange);
    void Append(CMyListBox &list, const Item &item, const CString &text);
    UINT Change(const CListItem &line);

    const int m_changeButtonId;
    CTwoListChooser m_lists;
    CFieldButton m_changeButton;
    std::vector<std::unique_ptr<Item>> m_items; // by the data of a line
};
