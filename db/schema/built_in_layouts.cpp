/*
 * Fills a catalogue's import and export lists; names are compared after their terms are expanded,
 * so two names that expand alike are one layout.
 */
#include "db/schema/built_in_layouts.h"

#include "core/terms/terms.h"

static void Add(std::vector<CBuiltInLayout> &layouts, CBuiltInLayout layout) {
    // Erasing first means that a replacement goes to the end of the list.
    std::erase_if(layouts, [&](const CBuiltInLayout &old) { return old.name == layout.name; });
    layouts.push_back(std::move(layout));
}

void CLayoutCatalogue::AddBuiltInExportLayout(const char *name, const CString &text, Protection protection) {
    Add(m_exportLayouts, {ExpandTerms(name), text, protection});
}

void CLayoutCatalogue::AddBuiltInImportLayout(const char *name, const CString &text, Protection protection) {
    Add(m_importLayouts, {ExpandTerms(name), text, protection});
}
