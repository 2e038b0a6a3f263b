/*
 * Lays a form out for its printer and shows the pages at the chosen zoom in a scrolling window.
 * Relayout throws the layout away, and PrepareForm makes it again when the window paints or a
 * design is checked: it loads the form's text, fills it for the record or the preview, lays it out
 * in printer dots and then computes the geometry on the screen. A new zoom repeats only that last
 * step. Without a layout there is no geometry, and the canvas shrinks to a single pixel.
 */
#include "formview/window/doc_form_wnd.h"

#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "db/printing/printer_paper_config_list.h"
#include "db/registers_document.h"
#include "db/text/global_codes.h"
#include "db/view_redraw_lock.h"
#include "formview/printing/printer_device.h"
#include "formview/window/form_view_host.h"
#include "platform/data/base/scopes.h"
#include "platform/window/core/message_map.h"
#include "platform/window/core/wnd_ref.h"
#include "platform/window/desktop/desktop.h"
#include "platform/window/printing/printer_dc.h"
#include "ui/framework/drawing/shared_drawing.h"

const CMessageMap CZoomCombo::messageMap{&CMyComboBox::messageMap,
                                         {on::ReflectCommand<&CZoomCombo::OnSelectionChange>(CBN_SELCHANGE)}};

BOOL CZoomCombo::OnSelectionChange() {
    m_window.OnZoomChanged();
    return FALSE; // the host may want to remember it
}

const CMessageMap CDocFormWnd::messageMap{&CDocFormWndBase::messageMap,
                                          {
                                              on::Paint<&CDocFormWnd::OnPaint>(),
                                              on::LButtonDown<&CDocFormWnd::OnLButtonDown>(),
                                              on::LButtonUp<&CDocFormWnd::OnLButtonUp>(),
                                              on::LButtonDblClk<&CDocFormWnd::OnLButtonDblClk>(),
                                              on::RButtonDown<&CDocFormWnd::OnRButtonDown>(),
                                              on::RButtonUp<&CDocFormWnd::OnRButtonUp>(),
                                              on::ContextMenu<&CDocFormWnd::OnContextMenu>(),
                                              on::KeyDown<&CDocFormWnd::OnKeyDown>(),
                                              on::KeyUp<&CDocFormWnd::OnOtherKey>(),
                                              on::SysKeyDown<&CDocFormWnd::OnOtherKey>(),
                                              on::SysKeyUp<&CDocFormWnd::OnOtherKey>(),
                                              on::GetDlgCode<&CDocFormWnd::OnGetDlgCode>(),
                                          }};

BOOL CDocFormWnd::CreateIn(CWnd *parent, UINT id, const RECT &rect) {
    if (!Create(GetDocFormWndClass(), "Form", WS_CHILD | WS_VISIBLE | WS_BORDER, rect, parent, id))
        return FALSE;
    // Gives the window a valid canvas until there is a layout.
    SetScrollSizes(1, 1);
    Refresh(); // the object may have had a window before
    return TRUE;
}

void CDocFormWnd::SetMode(EMode mode, BOOL redraw) {
    // The mode is stored in either case. A caller that passes FALSE for redraw has to see to the
    // refresh.
    if (std::exchange(m_mode, mode) != mode && redraw)
        Refresh();
}

// --- Zoom

static int ValidZoom(int zoom) { return zoom >= 0 && zoom < kZooms ? zoom : kZoomPageWidth; }

// Once the combo box is attached, a further call only fills it again and sets the zoom; host and
// comboId then have no effect.
BOOL CDocFormWnd::FillZoomList(CWnd *host, UINT comboId, int zoom) {
    if (!m_zoomCombo.m_hWnd && !m_zoomCombo.SubclassDlgItem(comboId, host))
        return FALSE;
    CStringArray names;
    SplitText(kZoomNames, names, ",");
    m_zoomCombo.Items().Fill(names);
    SetZoomIndex(ValidZoom(zoom));
    return TRUE;
}

// While there is a combo box, its selection counts and not m_zoomIndex. A value out of range reads
// as kZoomPageWidth.
int CDocFormWnd::GetZoomIndex() const {
    return m_zoomCombo.m_hWnd ? ValidZoom(int(m_zoomCombo.Items().GetSelectedData(-1))) : m_zoomIndex;
}

void CDocFormWnd::SetZoomIndex(int zoom) {
    // kZooms itself means "leave it as it is"; other values out of range become kZoomPageWidth.
    if (zoom == kZooms)
        return;
    // Read before the combo box changes, or there would be no difference to see below.
    const int before = GetZoomIndex();
    m_zoomIndex = ValidZoom(zoom);
    if (m_zoomCombo.m_hWnd)
        m_zoomCombo.Items().SelectItemData(-1, m_zoomIndex);
    if (m_zoomIndex != before)
        OnZoomChanged();
}

void CDocFormWnd::OnZoomChanged() {
    // Without a layout there is nothing to do, as PrepareForm will use the zoom that is set by
    // then.
    if (m_hWnd && IsLaidOut())
        ComputePageGeometry();
}

void CDocFormWnd::ComputePageGeometry() {
    // Set for the whole of the method, because SetScrollSizes may show or hide scroll bars and so
    // change the size of the client area.
    const CWindowValueScope placing(*this, m_isPlacingBars, true);
    m_geometry.reset();
    CPageGeometry::CScreen screen{{}, {}, ScreenPixelsPerInch()};
    // Measured as if there were no scroll bars. Their sizes go along, so that Compute can allow
    // for them.
    if (IsLaidOut() && GetTrueClientSize(&screen.client, &screen.scrollBars))
        m_geometry = CPageGeometry::Compute(m_printed, screen, GetZoomIndex());
    const CSize canvas = m_geometry ? m_geometry->GetCanvasSize() : CSize(1, 1);
    // An empty canvas is not set a second time.
    if (m_geometry || GetTotalSize() != canvas)
        SetScrollSizes(canvas.cx, canvas.cy);
}

// --- The information line

BOOL CDocFormWnd::AttachInfoLine(CWnd *host, UINT staticId, BOOL showConfigName, BOOL printerPrefix) {
    m_showsConfigName = showConfigName;
    m_hasPrinterPrefix = printerPrefix;
    // Let go first, so that the line can move to another control. An id of 0 just detaches it and
    // counts as success.
    if (m_infoLine.m_hWnd)
        m_infoLine.Detach();
    return staticId == 0 || m_infoLine.SubclassDlgItem(staticId, host);
}

void CDocFormWnd::SetInfoText(const CString &text) {
    // The same text is not set again, which would only repaint the line.
    if (m_infoLine.m_hWnd && m_infoLine.GetWindowText() != text)
        m_infoLine.SetWindowText(text);
}

void CDocFormWnd::ShowInfoLine(const CPrinterDevice &device) {
    CString text = m_hasPrinterPrefix ? "Printer: " : "";
    if (m_showsConfigName)
        text += m_form.m_pageDecoration.m_printerPaperName + ": ";
    text += device.GetDescription() + ", " + device.m_paperDescription;
    if (device.m_deviceFlags & kColourOff)
        text += ExpandTerms(", ~colour~ output disabled");
    SetInfoText(text);
}

// --- Preparing

void CDocFormWnd::Relayout() {
    // Nothing is rebuilt here: the form counts as not laid out until PrepareForm next runs.
    m_form.ClearLayout();
    m_geometry.reset();
    SetInfoText({});
    m_changeStamp = kUnknownStamp;
}

bool CDocFormWnd::CanPrepare() {
    if (!m_register)
        return false;
    const CRegistersDocument &document = m_register->GetDocument();
    // Noted before the tests below, so the stamp is up to date even when the answer is no.
    m_changeStamp = document.m_changeCounter;
    // A preview shows the form without a record, so only the other modes need one in use.
    if (m_mode != kPreview && !m_register->IsUsed(m_recordNo))
        return false;
    m_wasDocumentBusy = CViewRedrawLock::IsLocked(document);
    return !m_wasDocumentBusy;
}

void CDocFormWnd::PrepareForm() {
    // Makes it cheap to call before each paint.
    if (IsLaidOut())
        return;
    // CanPrepare has to come first, for it makes sure that there is a register.
    if (CanPrepare() && m_form.SetText(GetFormText())) {
        const CWaitCursor waiting;
        const CValueScope noPrintingDate(CurrentPrintingDate, CDate()); // it is for paper, and would stay
        if (m_mode == kPreview)
            m_form.PrepareWatermark(m_register, kNoRecord);
        else
            m_form.PrepareForRecord(m_register, m_recordNo);
        LayOutForPrinter();
    }
    if (!m_wasDocumentBusy) // or the place on the sheet would be lost
        ComputePageGeometry();

    const CPageDecoration &page = m_form.m_pageDecoration;
    // The order of the tests matters: m_isNameNew is cleared only once a layout has succeeded, so
    // a failed attempt does not use up the message. After that it is not queued again for the same
    // name.
    if (IsLaidOut() && std::exchange(m_isNameNew, false) && m_mode == kNormal && !page.m_description.IsEmpty())
        g_formViewHost.queueMessage(page.m_messageKey, ExpandTerms(page.m_description));
}

void CDocFormWnd::LayOutForPrinter() {
    const CPageDecoration &page = m_form.m_pageDecoration;
    CPrinterPaperConfig config;
    const CConfigItemKind &configs = m_register->GetDocument().GetPrinterPaperConfigs();
    const CString configName = CPrinterPaperConfigList::FindForForm(configs, page.m_printerPaperName);
    // This return and the two below leave the form without a layout, and the window then shows no
    // sheet.
    if (!config.LoadByName(configs.m_texts, configName))
        return;
    ReplaceMissingPrinter(config);
    CString error;
    const CSharedPrinter device = AcquirePrinterDevice(config, page.m_pageFlags, &error);
    if (!device)
        return SetInfoText("* " + error);

    const CSize printable = device->m_usableRect.Size();
    m_form.PromptForPrinting(&device->GetDC(), m_register, m_recordNo, nullptr, {});
    // Measured on the printer's DC, so line breaks and page breaks are those of the print and do
    // not change with the zoom.
    if (!m_form.Layout(m_register, &device->GetDC(), printable, m_mode == kPreview ? UINT(CBox::kNoStretching) : 0))
        return;
    const bool hasMargins = !(page.m_pageFlags & CPageDecoration::kNoMargins);
    // Only now, because the number of pages comes from the layout. A form with kNoMargins gets an
    // empty rectangle for them.
    m_printed = {{hasMargins ? config.m_margins.ToDots(device->m_resolution) : CRect(), printable},
                 device->m_resolution,
                 GetPageCount()};
    // Copied for DrawSheet, which paints later without the device.
    m_deviceFlags = device->m_deviceFlags;
    m_printerColourBits = device->m_colourDepth;
    ShowInfoLine(*device);
}

// --- Checking a design

CString CDocFormWnd::ValidateLayout() {
    PrepareForm();
    // An empty answer can thus mean that the form could not be laid out, as well as that no
    // problem was found.
    if (!IsLaidOut())
        return {};
    std::vector<CNamedRect> boxes;
    for (const auto &box : m_form.GetBoxes())
        boxes.push_back({box->GetName(), box->GetPlacedRect(), bool(box->GetSettings().m_allowPageSpanning)});
    return DescribeLayoutProblems(boxes, m_printed.sheet.printable);
}

// Rectangles and page are in the same unit, with 0 at the left edge of the printable area.
// Vertical positions run on from one page to the next.
CString DescribeLayoutProblems(const std::vector<CNamedRect> &boxes, CSize page) {
    CString lines;
    // Adds one line for each kind of problem, such as "- 2 boxes overlap the left page margin (A,
    // B)", and none if no box is concerned.
    const auto report = [&](const char *place, auto isConcerned) {
        CStringArray names;
        for (const CNamedRect &box : boxes)
            if (isConcerned(box))
                names.Add(box.name);
        if (names.IsEmpty())
            return;
        CString line;
        line.Format("- %d%s%s (%s)", names.GetSize(), names.GetSize() == 1 ? " box overlaps " : " boxes overlap ",
                    place, JoinStringArray(names, ", ").GetString());
        AppendWithSeparator(lines, line, "\n");
    };
    report("the left page margin", [](const CNamedRect &box) { return box.rect.left < 0; });
    // The right edge is exclusive, so a box that ends exactly at page.cx still fits.
    report("the right page margin", [&](const CNamedRect &box) { return box.rect.right > page.cx; });
    // Compares the page of the first row with that of the last. On pages 1000 high, a box from 900
    // to 1000 fits, as 900 and 999 both give page 0; one that ends at 1001 reaches page 1 and is
    // reported.
    report("the bottom page margin", [&](const CNamedRect &box) {
        return !box.maySpanPages && box.rect.top / page.cy != (box.rect.bottom - 1) / page.cy;
    });
    // Both boxes of a pair are named. A box is told from itself by its address, so two with the
    // same rectangle do count, while boxes that merely touch have an empty intersection and do
    // not.
    report("with each other", [&](const CNamedRect &box) {
        return std::ranges::any_of(boxes, [&](const CNamedRect &other) {
            return &other != &box && CRect().IntersectRect(box.rect, other.rect);
        });
    });
    return lines;
}
