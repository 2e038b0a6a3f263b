// Writes the sample herd to a file, so that a first start has something to show.

#include "app/main_doc.h"
#include "core/program/registry_key.h"
#include "platform/data/base/code_page.h"
#include "platform/data/resources/ids.h"

int main(int argc, char **argv) {
    if (argc != 2)
        return 2;
    SetProductTerms();
    SetRegistryRoot(ExpandTerms("~AppDir~"));
    SetSpellingTerms();
    RegisterStandardTerms({});
    CMainDoc::DefineRecordSchemas();
    g_mainDocHost.wantsSampleData = [] { return IDYES; };
    CMainDoc document;
    return document.OnNewDocument() && document.OnSaveDocument(PathFromDisk(argv[1])) ? 0 : 1;
}
