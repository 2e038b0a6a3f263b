#pragma once

#include "forms/form/form.h"
#include "formview/window/doc_form_wnd_base.h"
#include "formview/window/page_geometry.h"
#include "ui/controls/choices/my_combo_box.h"
#include "ui/controls/creation/own_controls.h"

class CDocFormWnd;
class CPrinterDevice;

// What a form window tells its parent, as the lParam of kMessage. The window itself never changes a form.
struct CDocFormNotify {
    static constexpr UINT kMessage = WM_USER + 17;
    enum ECode {
        kButtonDown = 1, // 0 lets the sheets be dragged
        kButtonUp,
        kRightButtonDown,
        kRightButtonUp,
        kDoubleClick, // also Enter, with a selected box
        kContextMenu, // at (-1, -1) from the keyboard
        kTestRoute,   // TRUE when it leads to a record
        kDelete,
    };

    ECode code;
    CString boxName;
    CBox *box; // of the window's own form, until that is prepared again; null for none
    UINT keys;
    CPoint at; // in the client area
    CString route, tip;
    CPoint scroll;
};

class CZoomCombo : public CMyComboBox {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    explicit CZoomCombo(CDocFormWnd &window) : m_window(window) {}

private:
    BOOL OnSelectionChange();

    CDocFormWnd &m_window;
};

// One form for one record, as sheets of paper. It is laid out for its printer, in that printer's dots, and only drawn
// smaller: every line breaks on the screen where it will on paper.
class CDocFormWnd : public CDocFormWndBase {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CDocFormWnd(ESource source) : CDocFormWndBase(source) {}
    BOOL CreateIn(CWnd *parent, UINT id, const RECT &rect = {});

    enum EMode {
        kNormal,
        kDesign,
        kPreview, // needs no record: each box shows its name
    };
    void SetMode(EMode mode, BOOL redraw = TRUE);

    // --- Controls of the host that it takes over; FALSE when there is no such control
    BOOL FillZoomList(CWnd *host, UINT comboId, int zoom);
    BOOL AttachInfoLine(CWnd *host, UINT staticId, BOOL showConfigName, BOOL printerPrefix); // printer and paper

    int GetZoomIndex() const;
    void SetZoomIndex(int zoom); // kZooms, which stands for none, changes nothing
    void OnZoomChanged();

    // --- What is shown
    void PrepareForm(); // unless it is
    bool IsLaidOut() const { return m_form.m_layout.isValid; }
    const CForm &GetForm() const { return m_form; }
    int GetPageCount() const { return std::max(m_form.m_layout.pageCount, 1); }
    const std::optional<CPageGeometry> &GetGeometry() const { return m_geometry; }
    CString ValidateLayout(); // a line for each kind of problem

    // --- Boxes (doc_form_input.cpp)
    CBox *HitTestBox(CPoint onCanvas, UINT keys, CBox::CHit &hit) const; // of overlapping ones, the first in the list
    BOOL IsBoxVisible(const CBox &box) const { return !GetVisiblePart(box).IsRectEmpty(); }
    CPoint GetBoxScreenCentre(const CBox &box) const { return GetVisiblePart(box).CenterPoint(); }
    void InvalidateBox(const CBox &box);
    BOOL SelectBox(const CString &name); // TRUE when that is a change
    void ClearSelection() { SelectBox({}); }
    const CString &GetSelectedBoxName() const { return m_selectedBox; }
    UINT GetTrackCursor(int x, int y, UINT keys) override;

    BOOL PreTranslateMessage(MSG *message) override;

private:
    void Relayout() override;
    bool CanPrepare();
    void LayOutForPrinter();
    void ShowInfoLine(const CPrinterDevice &device);
    void SetInfoText(const CString &text);
    void ComputePageGeometry();

    // --- doc_form_paint.cpp
    void OnPaint();
    void OnDraw(CDC *dc) override;
    void DrawSheet(CDC &dc, int page, const CRect &update);

    // --- doc_form_input.cpp
    std::vector<CRect> GetClientRects(const CBox &box) const; // one for each page that it reaches
    CRect GetVisiblePart(const CBox &box) const;
    void ScrollIntoView(const CBox &box); // unless some of it is
    CBox *FindSelectedBox(int *index = nullptr) const;
    LRESULT Notify(CDocFormNotify::ECode code, CBox *box, CPoint at, UINT keys, const CBox::CHit &hit = {});
    LRESULT NotifyOfMouse(CDocFormNotify::ECode code, CPoint at, UINT keys);
    BOOL NotifyForSelection(CDocFormNotify::ECode code);
    void OnLButtonDown(UINT keys, CPoint at);
    void OnLButtonUp(UINT keys, CPoint at);
    void OnLButtonDblClk(UINT keys, CPoint at);
    void OnRButtonDown(UINT keys, CPoint at);
    void OnRButtonUp(UINT keys, CPoint at);
    void OnContextMenu(CWnd *window, CPoint screen);
    void OnKeyDown(UINT key, UINT repeat, UINT flags);
    void OnOtherKey(UINT key, UINT repeat, UINT flags);
    void UpdateCursorIfInside();
    UINT OnGetDlgCode();

    CForm m_form;
    EMode m_mode = kNormal;
    CPageGeometry::CPrinted m_printed;
    UINT m_deviceFlags = 0;
    int m_printerColourBits = 0;
    std::optional<CPageGeometry> m_geometry;
    CString m_selectedBox;

    int m_zoomIndex = kZoomPageWidth; // without a combo
    CZoomCombo m_zoomCombo{*this};
    CMyStatic m_infoLine;
    BOOL m_showsConfigName = FALSE, m_hasPrinterPrefix = FALSE;
};

struct CNamedRect {
    CString name;
    CRect rect;
    bool maySpanPages = false;
};
// "- 1 box overlaps the left page margin (Logo)"; empty when all is well.
CString DescribeLayoutProblems(const std::vector<CNamedRect> &boxes, CSize page);
