#pragma once

#include "platform/window/printing/printer_dc.h"

// A device to compute with: 100 dots per inch, and every letter of every font 10 wide, 12 above the line and 3 below.
class CFixedDevice : public CPrinterDC {
public:
    explicit CFixedDevice(CSize paper = {700, 1000}) : CPrinterDC(paper, {100, 100}) {}

    using CPrinterDC::GetTextExtent;
    CSize GetTextExtent(const char *, int count) const override { return {10 * count, 15}; }
    void GetTextMetrics(TEXTMETRIC *metric) const override {
        *metric = {.tmHeight = 15, .tmAscent = 12, .tmDescent = 3, .tmAveCharWidth = 10, .tmMaxCharWidth = 10};
    }
    void GetCharABCWidths(BYTE first, BYTE last, ABC *widths) const override {
        std::fill_n(widths, last - first + 1, ABC{0, 10, 0});
    }
};
