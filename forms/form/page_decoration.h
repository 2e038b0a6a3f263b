#pragma once

#include "forms/frames/frame_style.h"

// What a form says about all its pages: the paper, the watermark and the border.
//
//   list text: "h" | the members in this order, with an unused item before each colour depth
//   older versions end sooner; page_decoration.cpp says where
class CPageDecoration {
public:
    void SetDefaults() { *this = CPageDecoration(); }
    void CopyFrom(const CPageDecoration &other) { *this = other; }
    BOOL IsEqual(const CPageDecoration &other) const { return *this == other; }
    friend bool operator==(const CPageDecoration &, const CPageDecoration &) = default;

    CString ToText() const;
    BOOL FromText(const CString &text); // FALSE leaves what could be read

    CString m_printerPaperName;

    CSwitch m_watermarkFromFile{TRUE}; // else the field code names the file, record by record
    CString m_watermarkFile, m_watermarkFieldCode;

    enum EPageFlags : UINT { kNoMargins = 1 };
    UINT m_pageFlags = 0;

    int m_watermarkAlign = 0;  // EPlace
    int m_watermarkTiling = 0; // 0 once, 1 whole tiles only, 2 tiled
    CSwitch m_watermarkStretch{TRUE};

    // How a page of a PDF file becomes a watermark. The depths are codes of ChooseColourDepth.
    int m_printColourDepth = 5;
    CSwitch m_printSmoothing;
    int m_screenColourDepth = 5;
    CSwitch m_screenSmoothing{TRUE};
    CSwitch m_screenUsesPrintSettings;

    CDecimal m_watermarkMagnification = Percent(100);
    CString m_watermarkPages = "1-"; // of its file, for the pages of the form in turn
    CDecimal m_watermarkShiftX = Inches(0), m_watermarkShiftY = Inches(0);
    CSwitch m_watermarkBleed; // over the whole sheet, not only inside the border

    CString m_description, m_messageKey; // shown when the form is chosen, until the user switches it off

    CFrameStyle m_pageBorder;

    int m_watermarkDpi = 72;
    CDecimal m_watermarkFade = Percent(0);
    COLORREF m_watermarkColour = kAutomaticColour; // of a picture in black and white
    CSwitch m_watermarkTransparent;
};
