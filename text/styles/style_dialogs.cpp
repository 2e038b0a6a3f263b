/*
 * Runs the dialogs that edit a text style and a champion style, and creates the organiser for text
 * styles. The Edit functions cast the general item to its own type and hand it to EditCopy with
 * the dialog class. Inside a dialog, DoDataExchange does the base exchange first, then lets the
 * shared emphasis controls handle flags and colour.
 */
#include "text/styles/style_dialogs.h"

#include "platform/data/base/checked_cast.h"
#include "ui/framework/dialogs/decimal_exchange.h"

namespace {

constexpr UINT kTextStyleDialog = 644, kChampionDialog = 898, kOrganiser = 428;
constexpr int kFontName = 40203, kPointSize = 40205;
constexpr int kLeastSize = 4, kGreatestSize = 72;

// There is no id for bigger, so it stays 0 and the exchange passes over that flag.
constexpr CTextEmphasisControls::CIds kTextStyleIds{
    .bold = 40200, .underline = 40207, .italic = 40204, .smallCaps = 40206, .allCaps = 40201, .colour = 40202};
constexpr CTextEmphasisControls::CIds kChampionIds{.bold = 41704,
                                                   .underline = 41709,
                                                   .italic = 41707,
                                                   .smallCaps = 41708,
                                                   .allCaps = 41705,
                                                   .bigger = 41703,
                                                   .colour = 41706};

} // namespace

CTextStyleDlg::CTextStyleDlg(CTextStyle &style, const CString &title, CWnd *parent)
    : CConfigItemDlg(style, kTextStyleDialog, title, parent), m_emphasis(kTextStyleIds) {}

void CTextStyleDlg::DoDataExchange(CDataExchange *exchange) {
    CConfigItemDlg::DoDataExchange(exchange);
    m_emphasis.Exchange(exchange, m_item.m_emphasis);
    const bool isFixedWidth = m_item.m_emphasis.flags & CTextEmphasis::FixedWidth;
    DDX_FontName(exchange, kFontName, m_fonts, m_item.m_fontName, isFixedWidth);
    DDX_Text(exchange, kPointSize, m_item.m_pointSize);
    DDX_SpinRange(exchange, kPointSize, kLeastSize, kGreatestSize);
    // Has to follow the DDX_Text of the same field, since it judges the number just read. On
    // saving, 4 and 72 pass, while 3 and 73 keep the dialog open.
    DDV_MinMaxInt(exchange, m_item.m_pointSize, kLeastSize, kGreatestSize);
}

CChampionStyleDlg::CChampionStyleDlg(CChampionStyle &style, const CString &title, CWnd *parent)
    : CConfigItemDlg(style, kChampionDialog, title, parent), m_emphasis(kChampionIds) {}

void CChampionStyleDlg::DoDataExchange(CDataExchange *exchange) {
    CConfigItemDlg::DoDataExchange(exchange);
    m_emphasis.Exchange(exchange, m_item.m_emphasis);
}

// The last three arguments make no difference here; they belong to the signature that the table of
// editors expects.
BOOL EditTextStyle(CConfigItem &item, CWnd *parent, const CString &caption, BOOL, CObject *, LPARAM) {
    return EditCopy<CTextStyleDlg>(checked_cast<CTextStyle &>(item), caption, parent);
}

BOOL EditChampionStyle(CConfigItem &item, CWnd *parent, const CString &caption, BOOL, CObject *, LPARAM) {
    return EditCopy<CChampionStyleDlg>(checked_cast<CChampionStyle &>(item), caption, parent);
}

std::unique_ptr<COrganiseDlg> CreateTextStyleOrganiser(const CConfigItemListBase &, CObject *context) {
    auto dialog = std::make_unique<COrganiseDlg>(kOrganiser, context);
    dialog->m_buttonNoun = "Style";
    return dialog;
}
