#pragma once

#include "platform/data/base/string.h"

#include <vector>

// An import or export layout that every database has.
struct CBuiltInLayout {
    enum Protection { Ordinary, Protected, Fixed }; // protected: neither renamed nor deleted; fixed: nor edited

    CString name, text;
    Protection protection;
};

// The layouts that a kind of record brings along.
class CLayoutCatalogue {
public:
    using Protection = CBuiltInLayout::Protection;

    // The terms of the name are expanded; a second layout of a name replaces the first.
    void AddBuiltInExportLayout(const char *name, const CString &text, Protection protection = Protection::Ordinary);
    void AddBuiltInImportLayout(const char *name, const CString &text, Protection protection = Protection::Ordinary);

    std::vector<CBuiltInLayout> m_exportLayouts, m_importLayouts;
};
