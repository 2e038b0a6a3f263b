#include "app/keldo_app.h"

#include "app/main_doc.h"
#include "app/main_frame.h"
#include "core/terms.h"
#include "platform/data/system.h"

const CRuntimeClass CKeldoApp::kClass{"CKeldoApp", &CWinApp::kClass};

constexpr UINT kApplicationTitle = 57344;
constexpr UINT kMainResources = 103; // menu, keys, toolbar and names of the document

BOOL CKeldoApp::InitInstance() {
    SetProductTerms();
    CString title;
    title.LoadString(kApplicationTitle);
    SetAppName(title);
    const CString program = System().programFile();
    RegisterStandardTerms(program.Left(program.ReverseFind('/')));

    SetDocTemplate(std::make_unique<CSingleDocTemplate>(kMainResources, CMainDoc::kClass, CMainFrame::kClass));
    return ProcessShellCommand({});
}
