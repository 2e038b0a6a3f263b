#pragma once

#include "db/lists/saved_search.h"
#include "ui/controls/config_items/organise_dlg.h"

constexpr int kMostFavourites = 30;
constexpr int kFavouriteCell = 88; // of the shared strip

// A favourite as an item of the organiser. It has no text form: it comes from a slot of the organiser, and goes there.
class CSavedSearchItem : public CConfigItem {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CSavedSearchItem *Clone() const override { return new CSavedSearchItem(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;

    void Reset() override { m_search.Clear(); }
    CString GetText() const override;
    BOOL SetText(const CString &text) override;
    CString GetDescription() const override { return {}; }
    BOOL Edit(CWnd *parent, const CString &caption, BOOL isNew, CObject *reg, LPARAM option) override;

    CSavedSearch *m_transferSlot = nullptr;

private:
    CSavedSearch m_search;
};

class COrganiseSavedSearchesDlg : public COrganiseDlg {
public:
    COrganiseSavedSearchesDlg(CRegister &reg, CWnd *parent);

    CPersistentObjectArray<CSavedSearch> m_searches; // copies of the register's, for it to take after OK

private:
    int Find(const CString &name) const;
    std::unique_ptr<CSavedSearch> TakeFromSlot(const CString &name) const;

    void OnPrototypeCreated() override;
    void PrepareItem(const CString &name) override { m_transferSlot = *m_searches[Find(name)]; }
    void OnItemAdded(const CString &name) override { m_searches.Add(TakeFromSlot(name)); }
    void OnItemDuplicated(const CString &, const CString &name) override { OnItemAdded(name); }
    void OnItemUpdated(const CString &name) override { m_searches.SetAt(Find(name), TakeFromSlot(name)); }
    void OnItemRenamed(const CString &before, const CString &name) override { m_searches[Find(before)]->m_name = name; }
    void OnItemDeleted(const CString &name) override { m_searches.RemoveAt(Find(name)); }

    CSavedSearch m_transferSlot;
};
