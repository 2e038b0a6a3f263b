#pragma once

#include "platform/window/frames/view.h"

// Shows the face of a dialog, and nothing on it.
class CBlankView : public CView {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    void OnDraw(CDC *) override {}

private:
    BOOL OnEraseBkgnd(CDC *dc);
};
