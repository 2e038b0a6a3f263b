#pragma once

#include "platform/window/frames/view.h"

struct CPrintInfo;

// A view that shows its own name and size: a mark for a place in a window.
class CDummyView : public CView {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    explicit CDummyView(const char *text = "dummy view text not set") : m_text(text) {}

    void OnPrepareDC(CDC *dc) override; // tenths of a millimetre
    void OnDraw(CDC *dc) override;

private:
    const CString m_text;
};

// The view that the program's document template names; the main frame fills its client area itself.
class CDummyView1 : public CDummyView {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    CDummyView1() : CDummyView("CDummyView1") {}

private:
    void OnNothing() {}
};

// Marks for further places.
template <int number> class TDummyView : public CDummyView {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    TDummyView() : CDummyView(kClass.name) {}
};
using CDummyView2 = TDummyView<2>;
using CDummyView3 = TDummyView<3>;
using CDummyView4 = TDummyView<4>;

// A text in the corner.
class CGenericTextView : public CView {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    void OnDraw(CDC *dc) override;
    BOOL OnPreparePrinting(CPrintInfo *info);

    CString m_text = "generic text";
};
