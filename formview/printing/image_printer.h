#pragma once

#include "formview/printing/printer_device.h"
#include "platform/window/drawing/tools.h"

// What pages become as pictures.
struct CImageOptions {
    static constexpr char kSizeNames[] =
        "Fit within 640x480,Fit within 800x600,Fit within 1024x768,"
        "Fit within 1280x1024,Fit within 1600x1200,75 dpi,150 dpi,300 dpi,600 dpi,1200 dpi";

    CString fileName = {}; // its last extension tells the kind
    int sizeChoice = 1;    // among those names
    int margin = 4;        // pixels
    BOOL paperEdge = TRUE; // a frame with a shadow
    COLORREF background = RGB(255, 255, 255);
};

// Prints into a bitmap and leaves a file for each page: "ped.png"; "ped_1.png" and "ped_2.png" for two pages or two
// records; "ped_2_3.png" for the third page of the second record. A file that is in the way is replaced only after a
// question, except the one that the user has named.
class CImagePrinter : public CPrinterDevice {
public:
    ~CImagePrinter() override;
    // The paper is that of the other device. Answers what is wrong; empty when nothing is.
    CString CreateImagePrinterDC(const CPrinterDevice &reference, const CImageOptions &options);

    bool IsImagePrinter() const override { return true; }
    void SetImageNameSuffix(const CString &suffix) override; // a record begins
    CString GetImagePageFileName(int page) const;            // 0: without a number

    void SetAbortProc(std::function<BOOL()>) override {}
    BOOL StartDoc(const CString &, const CString &) override { return TRUE; }
    BOOL StartPage() override;
    BOOL EndPage() override;
    BOOL EndDoc() override { return TRUE; }
    void AbortDoc() override {} // what has been written stays
    CString GetError() const override { return m_error; }

private:
    CString ChooseSize(const CPrinterDevice &reference, CSize &image);
    int GetFrameWidth() const { return m_options.paperEdge ? 1 : 0; }
    void DrawPaper();
    bool WritePage(const CString &path);
    bool MayWrite(const CString &path);
    bool NumberFirstPage();

    CImageOptions m_options;
    int m_kind = 0;
    CBitmap m_page;
    CString m_suffix;
    int m_pageNumber = 1; // of the record
    CString m_pagePath;
    bool m_mayReplace = false;
    CString m_error;
};
