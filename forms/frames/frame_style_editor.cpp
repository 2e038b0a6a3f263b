/*
 * Lets the user edit a frame style inside a host dialog, with a live preview around the controls.
 * The editor hooks the host's window: a command from a control goes to OnControl, which stores the
 * controls in m_style, and Refresh then enables controls and repaints from it. One line and one
 * corner are shown at a time, chosen by m_line and m_cornerPlace, which must be set before the
 * exchange templates run. m_isUpdating is on while code fills the controls, so that their
 * notifications aren't taken for input. The host gets the style through DoDataExchange.
 */
#include "forms/frames/frame_style_editor.h"

#include "core/texts/numbers.h"
#include "forms/frames/frame_pictures.h"
#include "forms/frames/picture_styles.h"
#include "forms/frames/standard_frame_styles.h"
#include "forms/properties/page_controls.h"
#include "pictures/picture.h"
#include "platform/data/base/scopes.h"
#include "ui/framework/dialogs/decimal_exchange.h"
#include "ui/framework/drawing/dark_desktop.h"
#include "ui/framework/drawing/scaling.h"
#include "ui/framework/drawing/shared_drawing.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>

namespace {

// OnControl takes ids above kGroupBox up to kUseStandard as its own, so a new control must lie in
// that range. The two radio buttons at the end must stay neighbours, because CheckRadioButton
// works on a range.
enum : int {
    kGroupBox = 39476,
    kCornerColour,
    kCornerFade,
    kCornerGapX,
    kCornerGapY,
    kCornerMagnification,
    kCornerPlace,
    kSetSeparately = 39487,
    kCornerSize,
    kCornerPadX,
    kCornerPadY,
    kCornerStyle,
    kCornerTransparent,
    kLineDpi,
    kLineColour,
    kRightEdge,
    kLineFade,
    kLineNumber,
    kLineMagnification,
    kTopEdge,
    kBottomEdge,
    kLineSize = 39505,
    kPadX,
    kPadY,
    kLineStretch,
    kLineStyle,
    kLineTiling,
    kLineTransparent,
    kLeftEdge,
    kStandardList,
    kUseCustomised = 39516,
    kUseStandard,
};

// OnControl sends changes of these to StoreCorner. A corner control missing here would be treated
// as one of the line, and its change would not reach the corner.
constexpr int kCornerControls[] = {kCornerColour, kCornerFade, kCornerGapX, kCornerGapY,  kCornerMagnification,
                                   kCornerSize,   kCornerPadX, kCornerPadY, kCornerStyle, kCornerTransparent};
constexpr int kCornerPlaces[] = {kTopLeft, kTopRight, kBottomLeft, kBottomRight};
constexpr int kLengths[] = {kPadX, kPadY, kLineSize, kCornerPadX, kCornerPadY, kCornerSize, kCornerGapX, kCornerGapY};
constexpr int kPercentages[] = {kLineMagnification, kLineFade, kCornerMagnification, kCornerFade};
constexpr COLORREF kWhite = RGB(255, 255, 255);

// The two ways between values and controls.
struct CShow {
    CWnd *host;

    void Length(int id, const CDecimal &value) const { host->SetDlgItemText(id, value.FormatMeasurement()); }
    void Percentage(int id, const CDecimal &value) const { host->SetDlgItemText(id, value.FormatPercent()); }
    void Dpi(int id, int value) const { host->SetDlgItemInt(id, value); }
    void Switch(int id, int value) const { host->CheckDlgButton(id, value != 0); }
    void Name(int id, const CString &name) const { SelectOrAdd(*host->GetDlgItem(id), name); }
    void Choice(const CMyComboBox &list, int value) const { list.Items().SelectItemData(-1, value); }
    void Colour(CColourButton &button, COLORREF colour) const { button.SetColour(colour); }
};

// Has the same method names as CShow, so that one template serves both directions. It reads
// leniently, since it runs at each keystroke: an unreadable length becomes 0 inches and an
// unreadable DPI 72. DoDataExchange makes the strict check later.
struct CStore {
    const CWnd *host;

    void Length(int id, CDecimal &value) const {
        value = value.ParseTypedMeasurement(host->GetDlgItemText(id)) ? LimitLength(value) : Inches(0);
    }
    void Percentage(int id, CDecimal &value) const {
        if (!value.SetTypedText(host->GetDlgItemText(id)))
            value = Percent(100);
    }
    void Dpi(int id, int &value) const {
        if (!ParseIntText(host->GetDlgItemText(id).View(), value))
            value = CFrameLine().dpi;
    }
    void Switch(int id, int &value) const { value = host->IsDlgButtonChecked(id); }
    void Name(int id, CString &name) const {
        // During CBN_SELCHANGE the edit field of a combo box still holds the old text, so the name
        // is taken from the selected item.
        const CListComboAdapter items(*host->GetDlgItem(id));
        name = items.GetText(items.GetCurSel());
    }
    void Choice(const CMyComboBox &list, int &value) const { value = int(list.Items().GetSelectedData(0)); }
    void Colour(const CColourButton &button, COLORREF &colour) const { colour = button.GetColour(); }
};

// What can be done with the shape or picture of a line or a corner.
struct CAbilities {
    CAbilities(const CString &pictureStyle, const CCachedPicture &cached) {
        const CPicture *picture = cached.GetPicture();
        isShape = FindBuiltInPictureStyle(pictureStyle);
        isBitmap = picture && picture->IsBitmap();
        takesColour = isShape || (picture && picture->IsMonochrome());
        fades = isShape || (picture && picture->CanRecolour());
        hasMask = isBitmap && takesColour;
    }
    bool isShape, isBitmap, takesColour, fades, hasMask;
};

void EnableColour(const CWnd *host, int editId, bool enable) {
    EnableField(host, editId, enable);
    // The window that follows the field in Z order is switched with it. Another window put between
    // the field and its button would be switched instead.
    host->GetDlgItem(editId)->GetNextWindow()->EnableWindow(enable);
}

} // namespace

// --- The host

// Each change goes into the style at once. So a page that is shown again, with that style, looks as it was left.
void CFrameStyleEditor::DoDataExchange(CDataExchange *exchange, CFrameStyle &style) {
    if (exchange->m_bSaveAndValidate) {
        const CValueScope updating(m_isUpdating, true);
        CDecimal read; // what can be read is in the style already
        // The values are thrown away; this pass is there to catch text that CStore has replaced by
        // a default. It covers the line and the corner on show, which is why both are checked
        // before another one is shown.
        for (const int id : kLengths)
            DDX_Measurement(exchange, id, read, kMustBeReadable);
        for (const int id : kPercentages)
            DDX_Percentage(exchange, id, read, kMustBeReadable);
        style = m_style;
        return;
    }
    // The same window with an unchanged style needs nothing, and returning early keeps the chosen
    // line and corner on show. A new window has to be attached even if the style is the same.
    const bool isNewWindow = GetHookedWindow() != exchange->m_pDlgWnd->m_hWnd;
    if (!isNewWindow && style.IsEqual(m_style))
        return;
    // Must come before AttachControls, which reads the tiling of the first line from m_style.
    m_style = style;
    if (isNewWindow)
        AttachControls(exchange);
    OnInitDialog();
}

void CFrameStyleEditor::AttachControls(CDataExchange *exchange) {
    m_host = exchange->m_pDlgWnd;
    DDX_Control(exchange, kStandardList, m_standardList);
    for (int i = 0; i < GetStandardFrameStyleCount(); ++i)
        m_standardList.AddString(GetStandardFrameStyleName(i));
    DDX_SpinRange(exchange, kLineNumber, 1, CFrameStyle::kLineCount);
    CListComboAdapter(*m_host->GetDlgItem(kLineStyle)).Fill(GetBorderStyleNames());
    CListComboAdapter(*m_host->GetDlgItem(kCornerStyle)).Fill(GetCornerStyleNames());
    DDX_Tiling(exchange, kLineTiling, m_tilingList, m_style.m_lines[0].tiling);
    DDX_Place(exchange, kCornerPlace, m_cornerList, m_cornerPlace, kCornerPlaces);

    const CString automatic = ColourToText(kAutomaticColour);
    DDX_ColourButtonCreate(exchange, kLineColour, m_lineColour,
                           "~Colour~ to be used with this line of the frame's edge. Note, this may have no effect when "
                           "used with lines made up of externally defined pictures.",
                           automatic);
    DDX_ColourButtonCreate(exchange, kCornerColour, m_cornerColour, "~Colour~ of this corner.", automatic);
    m_lineColour.m_onChosen = [this] { OnControl(kLineColour); };
    m_cornerColour.m_onChosen = [this] { OnControl(kCornerColour); };
    // Hooking comes last, so that the notifications caused by filling the lists don't reach
    // OnControl. It also makes the next exchange recognise this window.
    Hook(m_host->m_hWnd);
}

void CFrameStyleEditor::OnInitDialog() {
    const CValueScope updating(m_isUpdating, true);
    int standard = 0;
    // The count is tested first, so that no style past the end is asked for. Reaching the count
    // means that no standard style matches and the style is customised.
    while (standard < GetStandardFrameStyleCount() && !m_style.IsEqual(GetStandardFrameStyle(standard)))
        ++standard;
    m_isStandard = standard < GetStandardFrameStyleCount();
    m_host->CheckRadioButton(kUseCustomised, kUseStandard, m_isStandard ? kUseStandard : kUseCustomised);
    // Finding the entry by its name allows the list to be in another order than the styles.
    m_standardList.SetCurSel(m_isStandard ? m_standardList.Items().FindText(GetStandardFrameStyleName(standard)) : -1);
    ShowFirstLineAndCorner();
    Refresh();
}

LRESULT CFrameStyleEditor::OnHookedMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    // The message ends here, because CPaintDC validates the update region and a later handler
    // would find nothing left to paint.
    if (message == WM_PAINT) {
        CPaintDC dc(m_host);
        PaintPreview(&dc);
        return 0;
    }
    // BN_CLICKED is 0, which menu commands send as well; the range of ids in OnControl keeps those
    // out. The change is stored before the message is passed on, so a host that reacts to it finds
    // the new style.
    if (const int code = HIWORD(wParam);
        message == WM_COMMAND && (code == BN_CLICKED || code == EN_CHANGE || code == CBN_SELCHANGE))
        OnControl(LOWORD(wParam));
    return CallNext(message, wParam, lParam);
}

// --- What the user does

void CFrameStyleEditor::OnControl(int id) {
    // Without the guard, showing another line would damage it: setting its size sends EN_CHANGE,
    // and the answer would store the other fields, still those of the previous line, into the new
    // one.
    if (m_isUpdating || id <= kGroupBox || id > kUseStandard)
        return;
    const CValueScope updating(m_isUpdating, true);
    if (id == kUseStandard || id == kUseCustomised || id == kStandardList) {
        OnStyleKindChanged();
    } else if (id == kLineNumber) {
        OnLineNumberChanged();
    } else if (id == kCornerPlace) {
        OnOptionButtonChanged();
    } else if (id == kSetSeparately) {
        OnSetSeparately();
    } else if (std::ranges::find(kCornerControls, id) != std::end(kCornerControls)) {
        StoreCorner();
    } else {
        // Any other control stores the whole line on show, the pads and the edges, so no case for
        // each single field is needed.
        ExchangeLine(CStore{m_host});
        ExchangePadsAndEdges(CStore{m_host});
    }
    Refresh();
}

// A customised style begins as whatever was shown.
void CFrameStyleEditor::OnStyleKindChanged() {
    m_isStandard = m_host->IsDlgButtonChecked(kUseStandard);
    if (!m_isStandard)
        return;
    // Nothing is selected in the list while a style is customised, so switching to a standard one
    // starts with no frame.
    if (m_standardList.GetCurSel() < 0)
        SelectOrAdd(m_standardList, GetStandardFrameStyleName(kNoFrame));
    ApplyStandardStyle(m_standardList.GetCurSelText());
}

void CFrameStyleEditor::OnLineNumberChanged() {
    // A field that is empty or half typed gives 0 and is ignored, so the line on show stays
    // current until the number is from 1 to 9.
    const int number = m_host->GetDlgItemInt(kLineNumber);
    if (number < 1 || number > CFrameStyle::kLineCount)
        return;
    // The old number is put back on failure: with m_line at 2 the field returns to 3. The line on
    // show stays, so the text in question can still be corrected.
    if (!m_host->UpdateData()) // something of the line that is shown can't be read
        return m_host->SetDlgItemInt(kLineNumber, m_line + 1);
    m_line = number - 1;
    ExchangeLine(CShow{m_host});
}

// Answers the list of corner places. It changes m_cornerPlace only while corners are set
// separately; otherwise the top left one stays on show, as StoreCorner needs.
void CFrameStyleEditor::OnOptionButtonChanged() {
    if (!m_host->IsDlgButtonChecked(kSetSeparately))
        return;
    if (m_host->UpdateData())
        ShowCorner(int(m_cornerList.Items().GetSelectedData(kTopLeft)));
    else
        m_cornerList.Items().SelectItemData(-1, m_cornerPlace);
}

// Runs when the box is switched either way. Switching it off gives up what the other three corners
// had, and they take over the top left one.
void CFrameStyleEditor::OnSetSeparately() {
    CopyFirstCornerToAll();
    ShowCorner(kTopLeft);
}

// --- Between the style and the controls

void CFrameStyleEditor::ApplyStandardStyle(const CString &name) {
    // An unknown name leaves the style as it is, and the controls are then filled from that.
    if (const CFrameStyle *standard = FindStandardFrameStyle(name))
        m_style = *standard;
    ShowFirstLineAndCorner();
}

void CFrameStyleEditor::ShowFirstLineAndCorner() {
    m_line = 0;
    m_host->SetDlgItemInt(kLineNumber, 1);
    ExchangeLine(CShow{m_host});
    ExchangePadsAndEdges(CShow{m_host});
    ShowCorner(kTopLeft);
    const auto &corners = m_style.m_corners;
    // The first corner always counts itself, so the result is 1 to 4. Three equal corners and a
    // different one give 3, which is below 4 and ticks the box.
    m_host->CheckDlgButton(kSetSeparately, std::ranges::count(corners, corners[0]) < std::ssize(corners));
}

template <class Fields> void CFrameStyleEditor::ExchangePadsAndEdges(Fields fields) {
    fields.Switch(kTopEdge, m_style.m_top);
    fields.Switch(kRightEdge, m_style.m_right);
    fields.Switch(kBottomEdge, m_style.m_bottom);
    fields.Switch(kLeftEdge, m_style.m_left);
    fields.Length(kPadX, m_style.m_padX);
    fields.Length(kPadY, m_style.m_padY);
}

template <class Fields> void CFrameStyleEditor::ExchangeLine(Fields fields) {
    CFrameLine &line = m_style.m_lines[m_line];
    fields.Length(kLineSize, line.size);
    fields.Choice(m_tilingList, line.tiling);
    fields.Name(kLineStyle, line.pictureStyle);
    fields.Percentage(kLineMagnification, line.magnification);
    fields.Percentage(kLineFade, line.fade);
    fields.Colour(m_lineColour, line.colour);
    fields.Dpi(kLineDpi, line.dpi);
    fields.Switch(kLineStretch, line.stretch);
    fields.Switch(kLineTransparent, line.transparent);
}

template <class Fields> void CFrameStyleEditor::ExchangeCorner(Fields fields) {
    CFrameCorner &corner = m_style.m_corners[CornerFromPlacement(m_cornerPlace)];
    fields.Length(kCornerSize, corner.size);
    fields.Length(kCornerGapX, corner.gapX);
    fields.Length(kCornerGapY, corner.gapY);
    fields.Length(kCornerPadX, corner.padX);
    fields.Length(kCornerPadY, corner.padY);
    fields.Name(kCornerStyle, corner.pictureStyle);
    fields.Percentage(kCornerMagnification, corner.magnification);
    fields.Percentage(kCornerFade, corner.fade);
    fields.Colour(m_cornerColour, corner.colour);
    fields.Switch(kCornerTransparent, corner.transparent);
}

void CFrameStyleEditor::ShowCorner(int place) {
    m_cornerPlace = place;
    m_cornerList.Items().SelectItemData(-1, place);
    ExchangeCorner(CShow{m_host});
}

void CFrameStyleEditor::StoreCorner() {
    ExchangeCorner(CStore{m_host});
    // While the box is off, m_cornerPlace is the top left, so the exchange above has written
    // corner 0, the one copied here.
    if (!m_host->IsDlgButtonChecked(kSetSeparately))
        CopyFirstCornerToAll();
}

// The copy matters because fill takes a reference, which would otherwise point into the array that
// is being overwritten.
void CFrameStyleEditor::CopyFirstCornerToAll() { m_style.m_corners.fill(CFrameCorner(m_style.m_corners[0])); }

void CFrameStyleEditor::Refresh() {
    m_standardList.EnableWindow(m_isStandard);
    EnableLineControls();
    EnableCornerControls();
    InvalidatePreview();
}

void CFrameStyleEditor::EnableLineControls() const {
    const CFrameLine &line = m_style.m_lines[m_line];
    // The picture of the upper side stands for all four when the abilities of the line are judged.
    const CAbilities it(line.pictureStyle, LoadLinePicture(line, kTop, nullptr));
    const bool isCustom = !m_isStandard;
    const bool hasHorizontal = m_style.m_top || m_style.m_bottom, hasVertical = m_style.m_left || m_style.m_right;
    // A line without a size offers its size field but not its style, tiling, stretch or colour, so
    // a new line begins with typing a size.
    const bool hasEdge = hasHorizontal || hasVertical, isDrawn = hasEdge && IsAboveZero(line.size);

    for (const int id : {kTopEdge, kRightEdge, kBottomEdge, kLeftEdge})
        EnableField(m_host, id, isCustom);
    // The pad in X matters to the left and right sides alone and the one in Y to the top and
    // bottom, matching GetSideInset.
    EnableField(m_host, kPadX, isCustom && hasVertical);
    EnableField(m_host, kPadY, isCustom && hasHorizontal);
    EnableField(m_host, kLineSize, isCustom && hasEdge);
    for (const int id : {kLineStyle, kLineTiling, kLineStretch})
        EnableField(m_host, id, isCustom && isDrawn);
    EnableColour(m_host, kLineColour, isCustom && isDrawn && it.takesColour);
    EnableField(m_host, kLineMagnification, isCustom && !it.isShape);
    EnableField(m_host, kLineDpi, isCustom && it.isBitmap);
    EnableField(m_host, kLineFade, isCustom && it.fades);
    // For a shape the switch has an effect only in white, where DrawLine leaves the line out.
    // DrawCorner has no such rule, so corners offer it just for pictures with a mask.
    EnableField(m_host, kLineTransparent, isCustom && (it.isShape ? line.colour == kWhite : it.hasMask));
}

void CFrameStyleEditor::EnableCornerControls() const {
    const CFrameCorner &corner = m_style.m_corners[CornerFromPlacement(m_cornerPlace)];
    const CAbilities it(corner.pictureStyle, LoadCornerPicture(corner, m_cornerPlace, nullptr));
    const bool isCustom = !m_isStandard;

    for (const int id : {kCornerSize, kCornerStyle, kCornerGapX, kCornerGapY, kCornerPadX, kCornerPadY, kSetSeparately})
        EnableField(m_host, id, isCustom);
    EnableField(m_host, kCornerPlace, m_isStandard || m_host->IsDlgButtonChecked(kSetSeparately));
    EnableColour(m_host, kCornerColour, isCustom && it.takesColour);
    EnableField(m_host, kCornerMagnification, isCustom && !it.isShape);
    EnableField(m_host, kCornerFade, isCustom && it.fades);
    EnableField(m_host, kCornerTransparent, isCustom && it.hasMask);
}

// --- The preview

CFrameStyleEditor::CPreview CFrameStyleEditor::GetPreview() const {
    const CRect client = m_host->GetClientRect(), controls = GetWindowRectInParent(m_host->GetDlgItem(kGroupBox));
    // The narrowest margin around the group box sets the width of the ring: margins of 12, 10, 12
    // and 15 give 10. Without a margin the preview takes the whole client area.
    const int band = std::min({controls.left - client.left, controls.top - client.top, client.right - controls.right,
                               client.bottom - controls.bottom});
    CPreview preview{client, -1, {}, {}};
    if (band > 0) {
        preview.band = band;
        preview.rect = controls;
        preview.rect.InflateRect(band, band);
    }

    const CSize perInch = ScreenPixelsPerInch();
    const CRect insets = m_style.GetInsets(perInch);
    const int widest = std::max({insets.left, insets.top, insets.right, insets.bottom});
    const int room = band > 0 ? band : std::min(client.Width(), client.Height()) / 2;
    // Shrinks a frame that is too wide for the ring. With room for 10 and a widest inset of 24 the
    // scale is 10 / 25 = 0.4, and 24 becomes 9.6, rounded to 10. The added 1 keeps the product
    // below the room, so rounding can't exceed it.
    const double scale = room < widest ? room / (widest + 1.0) : 1;
    const auto scaled = [=](int inset) { return int(inset * scale + 0.5); };
    preview.insets = {scaled(insets.left), scaled(insets.top), scaled(insets.right), scaled(insets.bottom)};
    // The resolution shrinks by the same factor, so that Draw scales lines and corners along with
    // the insets.
    preview.resolution = {perInch.cx * scale, perInch.cy * scale};
    return preview;
}

void CFrameStyleEditor::InvalidatePreview() const {
    const CPreview preview = GetPreview();
    CRgn region(preview.rect);
    if (preview.band > 0)
        region.Subtract(CRgn(GetWindowRectInParent(m_host->GetDlgItem(kGroupBox))));
    // Only the strips of the ring are invalidated, so typing doesn't make the controls inside it
    // repaint.
    for (const CRect &strip : region.GetRects())
        m_host->InvalidateRect(&strip);
}

void CFrameStyleEditor::PaintPreview(CDC *dc) const {
    const CPreview preview = GetPreview();
    // Keeps the fill and the frame off the area of the controls, which the preview rectangle
    // includes.
    if (preview.band > 0)
        dc->ExcludeClipRect(GetWindowRectInParent(m_host->GetDlgItem(kGroupBox)));
    FillRectSolid(dc, preview.rect, IsDarkDesktop() ? kWhite : GetSysColor(COLOR_BTNFACE));
    m_style.Draw(dc, preview.rect, preview.rect, preview.resolution);
    if (!m_style.IsEqual(GetStandardFrameStyle(kNoFrame)))
        return;

    // Without a frame, dots show where the box ends.
    constexpr CPen kDots(PS_DOT, 0, RGB(255, 0, 0));
    const CPen *pen = dc->SelectObject(&kDots);
    const CBrush *brush = dc->SelectObject(&kHollowBrush);
    dc->Rectangle(preview.rect);
    dc->SelectObject(brush);
    dc->SelectObject(pen);
}
