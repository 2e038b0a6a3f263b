#include "app/main_frame.h"

const CRuntimeClass CMainFrame::kClass{"CMainFrame", &CFrameWnd::kClass, CRuntimeClass::kNeverStored,
                                       &CreateObjectOf<CMainFrame>};
