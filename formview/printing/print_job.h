#pragma once

#include "formview/printing/printer_device.h"
#include "platform/window/drawing/tools.h"

class CPrintStatusDlg;
class CWnd;

// One run on a printer: the document, its copies and pages, headers and footers, and the window that lets the user
// cancel. A class supplies what one copy holds:
//
//     BOOL PrintCopy() override {
//         for (const CString &line : m_lines) {
//             EnsureSpace(height);
//             GetDC().TextOut(m_contentArea.left, NextItem(), line);
//             m_outputPosition += height;
//         }
//         return TRUE;
//     }
//
// Output goes into cells. A sheet of plain paper is one cell; a sheet of labels has several.
class CPrintJob {
public:
    virtual ~CPrintJob() = default;

    enum EFlags : UINT { kPageNumbers = 1, kLabelsAllowed = 2, kDateAndTime = 4 };
    struct COptions {
        CWnd *parent = nullptr;
        int copies = 1;
        CString documentName = {};
        CString fileName = {}; // proposed for a PDF file; empty: the document's
        CString headerLeft = {}, headerCentre = {}, headerRight = {}, footer = {};
        UINT flags = 0;
        int itemsPerCopy = 0; // each is a step of the progress bar; none: no bar
    };
    // TRUE when all is printed. The user has been told of a failure that was not his own doing.
    BOOL Start(const CNamedStringMap &textStyles, CPrinterDevice &device, const COptions &options);

protected:
    virtual BOOL PrintCopy() = 0; // FALSE drops the document
    virtual CString GetHeaderLeftText() const { return m_options.headerLeft; }
    virtual CString GetHeaderCentreText() const { return m_options.headerCentre; }
    virtual CString GetHeaderRightText() const { return m_options.headerRight; }
    virtual CString GetFooterText() const { return m_options.footer; }

    // --- For PrintCopy
    CPrinterDevice &GetDevice() const { return *m_device; }
    CPrinterDC &GetDC() const { return m_device->GetDC(); }
    CPrintStatusDlg &GetStatusWindow() const { return *m_statusWindow; }
    int NextItem(BOOL *isNewCell = nullptr); // the output position, in a new cell when this one is full
    int GetSpaceLeft();
    void EnsureSpace(int height);
    void NextCell();
    void FillCell() { m_outputPosition = m_contentArea.bottom; } // whatever comes next begins a new one
    void SetStatusText(const CString &text);                     // once for each item
    bool HasFailed() const { return m_hasFailed; }               // nothing more reaches the paper

    CRect m_sheetRect, m_cellRect;
    CRect m_contentArea;      // the cell without header and footer
    int m_outputPosition = 0; // whoever draws moves it down

private:
    enum EBand { kHeader, kFooter };

    bool AskForFirstLabel();
    void LoadBandFonts(const CNamedStringMap &textStyles);
    BOOL RunWithStatusWindow();
    void PrintCopies();
    void SelectCell(int index);
    int GetBandHeight(EBand band) const;
    void DrawBandTexts();
    void DrawBandText(const CString &text, EBand band, int place);
    void Check(BOOL hasWorked);

    CPrinterDevice *m_device = nullptr;
    CPrintStatusDlg *m_statusWindow = nullptr;
    COptions m_options;
    CFont m_bandFonts[2];
    CString m_dateText;

    struct CCounts {
        int copy = 0;       // from 0
        int cellInCopy = 0; // the page number that is printed
        int pages = 0, cells = 0, items = 0;
        int nextCell = 0; // on the open sheet, or on the first one
    } m_counts;
    bool m_isPageOpen = false, m_hasFailed = false;
    CString m_error;
};

// Handles what waits; FALSE once the user has cancelled, and without a job.
BOOL PrintAbortProc();
