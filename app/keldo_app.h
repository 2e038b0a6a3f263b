#pragma once

#include "platform/window/win_app.h"

class CKeldoApp : public CWinApp {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    BOOL InitInstance() override;
};
