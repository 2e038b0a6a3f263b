#pragma once

#include "db/schema/built_in_layouts.h"
#include "persist/config_item_list.h"

// The import or the export layouts of a register. Their editors and organisers get the register as their context.
class CLayoutList : public CConfigItemKind {
public:
    void AddDefaultItems(CObject *context) override; // those of the kind that are missing
    CStringArray GetFixedNames() const override { return GetBuiltInNames(CBuiltInLayout::Fixed); }
    CStringArray GetProtectedNames() const override { return GetBuiltInNames(CBuiltInLayout::Protected); }

protected:
    CLayoutList(const CRuntimeClass &itemClass, int itemId, const std::vector<CBuiltInLayout> &builtIn);

    CDocument *GetDocumentOf(CObject *context) const override;

private:
    CStringArray GetBuiltInNames(CBuiltInLayout::Protection least) const;

    const int m_itemId;
    const std::vector<CBuiltInLayout> &m_builtIn;
};

class CImportLayoutList : public CLayoutList {
public:
    explicit CImportLayoutList(const CLayoutCatalogue &kind);
};

class CExportLayoutKind : public CLayoutList {
public:
    explicit CExportLayoutKind(const CLayoutCatalogue &kind);
};
