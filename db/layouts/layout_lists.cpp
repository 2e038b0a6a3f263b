/*
 * Lists the import or export layouts of a register and supplies those that come built in. Both
 * concrete classes only choose the item class, the item id, the catalogue's vector and the
 * wording; the work is done in CLayoutList. The built-in layouts serve twice: as default items,
 * and as the source of the fixed and protected names.
 */
#include "db/layouts/layout_lists.h"

#include "core/terms/terms.h"
#include "db/layouts/export_layout.h"
#include "db/layouts/import_layout.h"
#include "db/registers_document.h"

static constexpr int kBuckets = 103;

// The vector is kept by reference, so the catalogue has to outlive the list.
CLayoutList::CLayoutList(const CRuntimeClass &itemClass, int itemId, const std::vector<CBuiltInLayout> &builtIn)
    : CConfigItemKind(kBuckets, itemClass), m_itemId(itemId), m_builtIn(builtIn) {}

// A name that is already present keeps its text, so a layout the user has changed under a built-in
// name is not overwritten, and calling this again adds nothing twice.
void CLayoutList::AddDefaultItems(CObject *) {
    for (const CBuiltInLayout &layout : m_builtIn)
        if (!m_texts.Find(layout.name))
            SetItem(layout.name, layout.text, m_itemId);
}

// Takes the names of at least the given protection, which makes the order of the values in the
// Protection enum significant.
CStringArray CLayoutList::GetBuiltInNames(CBuiltInLayout::Protection least) const {
    CStringArray names;
    for (const CBuiltInLayout &layout : m_builtIn)
        if (layout.protection >= least)
            names.Add(layout.name);
    return names;
}

// The context is ignored, since the document comes from the owner. That must be set and be a
// CRegister: the cast to a reference throws std::bad_cast for another type.
CDocument *CLayoutList::GetDocumentOf(CObject *) const { return &dynamic_cast<CRegister &>(*m_owner).GetDocument(); }

CImportLayoutList::CImportLayoutList(const CLayoutCatalogue &kind)
    : CLayoutList(CImportLayout::kClass, CImportLayout::kItemId, kind.m_importLayouts) {
    m_kindName = "Import Layout";
    m_pluralKindName = "Import Layouts";
    // The terms are expanded once, at construction, and the hint keeps the result.
    m_hint = ExpandTerms(
        "A text file 'import layout' describes a format for the lines of a text file for importation into ~AppName~. "
        "You can control the format of the file and say what data is included.\r\n\r\nEach record type can have many "
        "text file import layouts associated with it.\r\n\r\nTo ~customise~ the import layouts, select the Configure "
        "menu, then Advanced, and then Text File Import Layouts.");
}

CExportLayoutKind::CExportLayoutKind(const CLayoutCatalogue &kind)
    : CLayoutList(CExportLayout::kClass, CExportLayout::kItemId, kind.m_exportLayouts) {
    m_kindName = "Export Layout";
    m_pluralKindName = "Export Layouts";
    m_hint = ExpandTerms(
        "An 'export layout' describes a file format for use when exporting to text files. You can control the format "
        "of the file and say what data is included.\r\n\r\nEach record type can have many text file export layouts "
        "associated with it.\r\n\r\nTo ~customise~ the text file export layouts, select the Configure menu, then "
        "Advanced, and then Text File Export Layouts....");
}
