#pragma once

#include "core/containers/string_maps.h"
#include "core/program/registry_key.h"
#include "persist/recent_list.h"

#include <array>

// What the program remembers about one database, by the name of its file: which list stood where, the last forms,
// imports and exports. Read when the database is opened and written when it is closed.
//
//   key DocSettings\<file name in small letters>
//   Schema 1; Indexes, Form_0, FormSavedAs_0, ExportData, TextFormPrintData, ImportTextData: a list text each
//   DataViews, Zooms: numbers; IndexPositions: a list text of "<register>_<index>" and record in turn
//   MRUDocFormPrint_0 ..., MRUTextFormPrint_0 ...: a recent list each; InconsistencyChecks: flags
class CDocSettings {
public:
    virtual ~CDocSettings() = default;
    void LoadOrSave(const CString &databasePath, BOOL load);
    virtual void Reset();

    CString GetIndexName(int registerNo) const { return GetAt(m_indexNames, registerNo); }
    void SetIndexName(int registerNo, const CString &name) { m_indexNames.SetAtGrow(registerNo, name); }
    int GetIndexPosition(int registerNo, const CString &indexName) const; // a record, kNoRecord for none
    void SetIndexPosition(int registerNo, const CString &indexName, int recordNo);

    enum List { DisplayedForm, FormSavedAs, ExportData, TextFormPrintData, ImportTextData, kLists };
    CString GetListText(int registerNo, List list) const { return GetAt(m_lists[list], registerNo); }
    void SetListText(int registerNo, List list, const CString &text) { m_lists[list].SetAtGrow(registerNo, text); }

    int GetDataView(int number) const; // 0 when absent
    void SetDataView(int number, int value);
    int GetZoom(int slot) const; // 20 when absent
    void SetZoom(int slot, int zoom);
    // Number -1 empties all of them.
    CRecentList &GetDocFormPrintMRU(int number) { return GetRecentList(m_docFormPrints, number); }
    CRecentList &GetTextFormPrintMRU(int number) { return GetRecentList(m_textFormPrints, number); }

    UINT m_inconsistencyChecks = 0; // those run last

protected:
    virtual void Exchange(CRegistryKey &key, BOOL load); // the program adds values of its own

private:
    static CString GetAt(const CStringArray &texts, int index) {
        return index < texts.GetSize() ? texts[index] : CString();
    }
    static CRecentList &GetRecentList(std::vector<CRecentList> &lists, int number);

    CStringArray m_indexNames;
    std::array<CStringArray, kLists> m_lists;
    CUIntArray m_dataViews, m_zooms;
    CStringIntMap m_indexPositions;
    std::vector<CRecentList> m_docFormPrints, m_textFormPrints;
};
