/*
 * Carries the watermark settings between the controls and the decoration, and keeps a live preview
 * beside them. Exchange runs its groups in order, asks about memory when saving and, on its first
 * call, sets up the preview and hooks the host. After that, edits to fade, colour and transparency
 * go to UpdatePreview, while a change of source, file or screen settings goes to UpdateEnabling.
 * Both read the controls and not the decoration, which is up to date only after a saving exchange.
 */
#include "formview/form_properties/watermark_panel.h"

#include "core/program/colour_depth.h"
#include "core/program/messages.h"
#include "core/program/preferences.h"
#include "fields/entry/int_entry.h"
#include "forms/properties/page_controls.h"
#include "pictures/cached_picture.h"
#include "ui/controls/choices/choice_exchange.h"
#include "ui/framework/dialogs/decimal_exchange.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/drawing/shared_drawing.h"
#include "ui/framework/windows/window_functions.h"

namespace {

enum : int {
    kScreenSmoothing = 39183,
    kPrintSmoothing,
    kDpi,
    kScreenUsesPrint = 39211,
    kFade,
    kColour,
    kAlign,
    kBleed,
    kPreview,
    kMagnification,
    kScreenColours,
    kPages = 39220,
    kPrintColours,
    kStretch = 39225,
    kShiftX,
    kShiftY,
    kTiling,
    kTransparent,
    kFieldCode = 39231,
    kFromFieldCode,
    kFromFile,
    kFile,
};
constexpr int kMostDpi = 1200, kPrinterBits = 24;

void DDX_PercentageRange(CDataExchange *exchange, int id, CDecimal &value, double least, double most) {
    DDX_Percentage(exchange, id, value, kMustBeReadable);
    DDV_PercentageRange(exchange, value, Percent(least), Percent(most));
}

void DDX_ColourDepth(CDataExchange *exchange, int id, int &depth) {
    CStringArray names;
    // The names must follow the enum from the first to the last value without a gap, because the
    // same two bounds are given to the exchange below to match combo lines with depths.
    for (int choice = kBlackAndWhite; choice <= kAutomaticColours; ++choice)
        names.Add(ColourDepthDisplayName(choice));
    DDX_ComboIndexRange(kBlackAndWhite, kAutomaticColours, exchange, id, depth, names);
}

} // namespace

// --- Exchange

void CWatermarkPanel::Exchange(CDataExchange *exchange) {
    ExchangeSource(exchange);
    ExchangePlace(exchange);
    ExchangeLook(exchange);
    ExchangePdfSettings(exchange);
    // Asked after the four groups, since the estimate needs the resolution and depths just read
    // from the controls. A refusal fails the exchange, but by then the decoration already holds
    // the new values.
    if (exchange->m_bSaveAndValidate && !ConfirmMemory())
        exchange->Fail();
    // OnInitDialog sets m_host, so this happens once. It has to follow the groups above, which
    // attach the file edit and the buttons and fill the controls that the first update reads.
    if (!m_host)
        OnInitDialog(*exchange->m_pDlgWnd);
}

void CWatermarkPanel::ExchangeSource(CDataExchange *exchange) {
    // The radio exchange works with a position in the group: 0 is the field code, 1 the file. The
    // flag is therefore taken out into an int and put back afterwards.
    int isFromFile = m_decoration.m_watermarkFromFile ? 1 : 0;
    DDX_Radio(exchange, kFromFieldCode, isFromFile);
    m_decoration.m_watermarkFromFile = isFromFile;
    DDX_TextLength(exchange, kFieldCode, m_decoration.m_watermarkFieldCode, 0, kLongestBoxText);
    DDX_Control(exchange, kFile, m_fileEdit);
    // The file must exist only if it is the chosen source; with a field code, an old path may stay
    // in the box. This relies on the radio buttons having been exchanged first.
    DDX_PicturePath(exchange, kFile, m_decoration.m_watermarkFile, isFromFile ? kMustExist | kIsFile : 0);
    DDX_FileEditCreate(exchange, kFile, m_fileBrowse,
                       "This is the name of a picture file that is to be used as a 'watermark' - i.e. a picture that "
                       "will appear as the background of the form.",
                       kPictureFiles, {.title = "Watermark", .initialFolder = g_strDefaultPictureFolder});
}

void CWatermarkPanel::ExchangePlace(CDataExchange *exchange) {
    DDX_Place(exchange, kAlign, m_alignCombo, m_decoration.m_watermarkAlign);
    DDX_Tiling(exchange, kTiling, m_tilingCombo, m_decoration.m_watermarkTiling);
    DDX_Check(exchange, kStretch, m_decoration.m_watermarkStretch);
    DDX_Check(exchange, kBleed, m_decoration.m_watermarkBleed);
    DDX_IntRange(exchange, kDpi, m_decoration.m_watermarkDpi, 1, kMostDpi, kIntRequired);
    DDX_PercentageRange(exchange, kMagnification, m_decoration.m_watermarkMagnification, 1, 500);
    DDX_Measurement(exchange, kShiftX, m_decoration.m_watermarkShiftX, kMustBeReadable);
    DDX_Measurement(exchange, kShiftY, m_decoration.m_watermarkShiftY, kMustBeReadable);
}

void CWatermarkPanel::ExchangeLook(CDataExchange *exchange) {
    DDX_PercentageRange(exchange, kFade, m_decoration.m_watermarkFade, 0, 500);
    DDX_ColourButtonCreate(exchange, kColour, m_colourButton, "Watermark ~colour~ .");
    DDX_Colour(exchange, kColour, m_decoration.m_watermarkColour);
    DDX_Check(exchange, kTransparent, m_decoration.m_watermarkTransparent);
}

void CWatermarkPanel::ExchangePdfSettings(CDataExchange *exchange) {
    DDX_ColourDepth(exchange, kPrintColours, m_decoration.m_printColourDepth);
    DDX_Check(exchange, kPrintSmoothing, m_decoration.m_printSmoothing);
    DDX_ColourDepth(exchange, kScreenColours, m_decoration.m_screenColourDepth);
    DDX_Check(exchange, kScreenSmoothing, m_decoration.m_screenSmoothing);
    DDX_Check(exchange, kScreenUsesPrint, m_decoration.m_screenUsesPrintSettings);
    DDX_TextLength(exchange, kPages, m_decoration.m_watermarkPages, 0, kLongestBoxText);
}

// A field code may name a PDF file for any record, so this is asked whatever the watermark is now.
bool CWatermarkPanel::ConfirmMemory() const {
    // With the device's own colours the depth depends on the printer, so the question names the
    // assumption of full colour, in line with the kPrinterBits passed below.
    const CString subject = m_decoration.m_printColourDepth == kDeviceColours
                                ? "On a printer with " + ColourDepthDisplayName(kFullColour) + " this"
                                : CString("This");
    // A refusal of the print settings ends the matter without a second question. The screen is
    // checked just when it has settings of its own, and then with the depth of the actual display.
    return ConfirmPdfMemory(m_decoration.m_printColourDepth, kPrinterBits, subject, "Printer PDF Memory Overhead") &&
           (m_decoration.m_screenUsesPrintSettings ||
            ConfirmPdfMemory(m_decoration.m_screenColourDepth, ScreenColourDepth(), "This",
                             "Display PDF Memory Overhead"));
}

// Estimates one full page as an uncompressed bitmap. Letter at 300 dpi is 2550 by 3300 pixels;
// with 24 bits a row takes 7652 bytes and the page 25,251,600 bytes, shown as 24.1Mb. The result
// is true if that is below the picture cache limit or the user agrees.
bool CWatermarkPanel::ConfirmPdfMemory(int depth, int deviceBits, const CString &subject, const char *caption) const {
    constexpr struct {
        const char *name;
        double width, height; // inches
    } kPapers[] = {{"A4", 8.27, 11.69}, {"Letter", 8.5, 11}};
    constexpr double kMegabyte = 1 << 20;

    const auto &paper = kPapers[g_bAmericanEnglish ? 1 : 0];
    const int dpi = m_decoration.m_watermarkDpi, bits = ChooseColourDepth(dpi, depth, FALSE, deviceBits).bitsPerPixel;
    // Rows are padded to whole groups of 32 bits: 2550 pixels of 24 bits are 61200 bits, which
    // round up to 1913 groups of 4 bytes.
    const std::int64_t rowBytes = (ToDeviceLength(paper.width, dpi) * bits + 31) / 32 * 4;
    const std::int64_t bytes = rowBytes * ToDeviceLength(paper.height, dpi);
    return bytes < GetPictureCacheLimit() ||
           AskYesNoDefaultNoText(nullptr, caption,
                                 "%s would require %.1fMb memory for a single %s page. Unless you have a large amount "
                                 "of memory on your computer, you should probably not do this.\n\nAre you sure you "
                                 "wish to use these settings?",
                                 subject.GetString(), bytes / kMegabyte, paper.name);
}

// --- Following the user

void CWatermarkPanel::OnInitDialog(CWnd &host) {
    // Both updates below reach the controls through m_host, so it is set first. The file edit must
    // also know its preview window before they run, and the hook comes last, when everything the
    // handler touches is ready.
    m_host = &host;
    m_preview.CreateOverControl(&host, kPreview, "Watermark");
    m_preview.m_backgroundColour = RGB(255, 255, 255); // a faded picture shows only on paper
    m_fileEdit.m_pictureWnd = &m_preview;
    UpdatePreview();
    UpdateEnabling();
    Hook(host.m_hWnd);
}

LRESULT CWatermarkPanel::OnHookedMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    // Matches a notification code and a control together, because the same control number arrives
    // with various codes. The panel merely listens: whatever it does, the message still goes on
    // through CallNext.
    const auto isOneOf = [&](int code, std::initializer_list<int> ids) {
        return message == WM_COMMAND && HIWORD(wParam) == code && std::ranges::count(ids, LOWORD(wParam)) > 0;
    };
    if (isOneOf(EN_CHANGE, {kFade, kColour}) || isOneOf(BN_CLICKED, {kTransparent}))
        UpdatePreview();
    else if (isOneOf(EN_CHANGE, {kFile}) || isOneOf(BN_CLICKED, {kFromFieldCode, kFromFile, kScreenUsesPrint}))
        UpdateEnabling();
    return CallNext(message, wParam, lParam);
}

void CWatermarkPanel::UpdatePreview() {
    // While the user is typing, the text may not be a readable number; the previous factor then
    // stays. Otherwise 50 percent becomes 0.5. The value is read into a local, so the decoration
    // is not touched before the exchange.
    if (CDecimal fade = Percent(0); fade.SetTypedText(m_host->GetDlgItemText(kFade)))
        m_fileEdit.m_lightenFactor = fade.GetDouble() / 100;
    m_fileEdit.m_monochromeColour = m_colourButton.GetColour();
    m_fileEdit.m_maskFlag = m_host->IsDlgButtonChecked(kTransparent);
    m_fileEdit.Refresh(FALSE);
}

void CWatermarkPanel::UpdateEnabling() {
    // With a field code the picture isn't known in advance, so the tests below leave the controls
    // for fade, colour, transparency and resolution enabled. With a fixed file they depend on what
    // that picture can do.
    const bool isFixed = m_host->IsDlgButtonChecked(kFromFile);
    EnableDlgItemOf(m_host, kFieldCode, !isFixed);
    m_fileEdit.EnableWindow(isFixed);
    m_fileBrowse.EnableWindow(isFixed);
    m_preview.AllowShow(isFixed);

    // Must come before GetPicture, as the conditions below are to judge the file that is named now
    // and not the one before it.
    m_fileEdit.Refresh(FALSE);
    const CPicture &picture = m_preview.GetPicture();
    m_colourButton.Enable(!isFixed || picture.IsMonochrome());
    EnableField(m_host, kFade, !isFixed || picture.CanRecolour());
    EnableDlgItemOf(m_host, kTransparent, !isFixed || (picture.IsMonochrome() && picture.IsBitmap()));
    EnableField(m_host, kDpi, !isFixed || picture.IsBitmap());

    // The screen's depth and smoothing are greyed while it borrows the print settings, the same
    // case in which ConfirmMemory skips the display.
    const bool hasOwnScreenSettings = !m_host->IsDlgButtonChecked(kScreenUsesPrint);
    EnableField(m_host, kScreenColours, hasOwnScreenSettings);
    EnableDlgItemOf(m_host, kScreenSmoothing, hasOwnScreenSettings);
}
