#pragma once

#include "platform/data/document.h"

// The database that is open.
class CMainDoc : public CDocument {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
};
