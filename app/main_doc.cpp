#include "app/main_doc.h"

const CRuntimeClass CMainDoc::kClass{"CMainDoc", &CDocument::kClass, CRuntimeClass::kNeverStored,
                                     &CreateObjectOf<CMainDoc>};
