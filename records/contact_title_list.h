#pragma once

#include "persist/config_item_list.h"

// A title that the window of a contact offers. Its name is all that it has.
class CContactTitle : public CConfigItem {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CContactTitle *Clone() const override { return new CContactTitle(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    void Reset() override {}
    CString GetText() const override; // a list text with the version letter only
    BOOL SetText(const CString &text) override;
    CString GetDescription() const override { return {}; }
    BOOL Edit(CWnd *, const CString &, BOOL, CObject *, LPARAM) override { return TRUE; } // there is nothing to edit
};

class CContactTitleList : public CConfigItemKind {
public:
    CContactTitleList();
    void AddDefaultItems(CObject *context) override; // "Mr" and so on, into an empty list
};
