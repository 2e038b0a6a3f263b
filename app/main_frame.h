#pragma once

#include "platform/window/frame_wnd.h"

class CMainFrame : public CFrameWnd {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
};
