#pragma once

#include "platform/data/base/types.h"

class CWnd;

// A window that can be run and waited for by code that does not know its class, nor any window.
class CModalRunner {
public:
    virtual ~CModalRunner() = default;
    virtual BOOL RunModal() = 0; // TRUE after OK
    virtual CWnd *GetWindow() = 0;
};
