/*
 * Supplies the editors for the conditions, the sort order and the columns of a search. The first
 * two inherit the data they edit, so Fill and Store work on their own members, while the column
 * chooser holds an array. An owner sets the value before the lists are filled and takes it out
 * after Store has accepted the choice.
 */
#pragma once

#include "db/lists/custom_column.h"
#include "db/lists/entry_compare_data.h"
#include "db/lists/entry_match_data.h"
#include "recordui/search/chosen_fields_editor.h"

// The three parts of a search. Each editor is what it edits.

class CMatchConditionsEditor : public CChosenFieldsEditor, public CEntryMatchData {
public:
    explicit CMatchConditionsEditor(CRegister &reg);

    // Lets a caller copy the filter in or out by itself, without the editor around it.
    CEntryMatchData &Filter() { return *this; }
    // When TRUE, a filter without conditions can pass, but only for matching by any condition and
    // after a question.
    BOOL m_allowEmpty = FALSE;

private:
    void Fill(CDataExchange *exchange) override;
    void Store(CDataExchange *exchange) override;
    CString GetText(const Item &item) const override;
    BOOL Edit(Item &item) override;
    void OnCountChanged(int chosenCount) override;
    bool AcceptsNoConditions(BOOL matchAny) const;
};

class CSortFieldsEditor : public CChosenFieldsEditor, public CEntryCompareData {
public:
    explicit CSortFieldsEditor(CRegister &reg);

    CEntryCompareData &SortOrder() { return *this; }

private:
    void Fill(CDataExchange *exchange) override;
    void Store(CDataExchange *exchange) override;
    CString GetText(const Item &item) const override;
    BOOL Edit(Item &item) override;
};

// A field is shown once; columns of the user's own, any number of times.
class CColumnChooser : public CChosenFieldsEditor {
public:
    explicit CColumnChooser(CRegister &reg);

    // Fill reads it and Store replaces it entirely.
    CCustomColumnArray m_columns;

private:
    void Fill(CDataExchange *exchange) override;
    void Store(CDataExchange *exchange) override;
    CString GetText(const Item &item) const override;
    BOOL Edit(Item &item) override;
    UINT Add(Item &offered) override;
    void Remove(Item &chosen) override;
    void OfferColumn(const CCustomColumn &column);
};
