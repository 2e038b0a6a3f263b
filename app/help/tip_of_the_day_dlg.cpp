/*
 * Shows one tip at a time and steps through them in a circle, keeping the place in g_nLastTip.
 * ShowTip picks and reads the tip, and RefreshControls passes it to the controls and lays out the
 * body. The title, footer and counter are ordinary controls, while the body, paper and picture are
 * painted by the dialog itself in rectangles measured in OnInitDialog. The start-up choice and the
 * place are kept in the user's profile.
 */
#include "app/help/tip_of_the_day_dlg.h"

#include "core/containers/string_maps.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/picture_source.h"
#include "platform/window/frames/win_app.h"
#include "ui/framework/drawing/shared_drawing.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>

namespace {

enum : int { kTipDialog = 646, kBulb = 1352 };
// The ids count on from kCounter, so kFooter is 40209 and kBody 40217. A name put in between would
// shift those after it away from the controls they find.
enum : int { kCounter = 40208, kFooter, kTitle, kPicture, kMore, kNext, kPrevious, kFrame, kShowAtStartup, kBody };
constexpr const char *kSection = "TipOfTheDay";

} // namespace

BOOL ExchangeTipOfTheDaySettings(CObject *holder, BOOL load) {
    CProfileExchange exchange{load, kSection};
    ExchangeProfileInt(exchange, "ShowAtStartup", g_bShowTipsAtStartup, TRUE);
    // The place among the tips is exchanged only without a holder. Otherwise loading for a holder
    // could set it back to the stored value.
    if (!holder)
        ExchangeProfileInt(exchange, "TipNext", g_nLastTip);
    return exchange.hasChanged;
}

const CMessageMap CTipOfTheDayDlg::messageMap{&CSettingsDlg::messageMap,
                                              {
                                                  on::Command<&CTipOfTheDayDlg::OnNext>(kNext),
                                                  on::Command<&CTipOfTheDayDlg::OnPrevious>(kPrevious),
                                                  on::Command<&CTipOfTheDayDlg::OnTellMeMore>(kMore),
                                                  on::Paint<&CTipOfTheDayDlg::OnPaint>(),
                                                  on::CtlColor<&CTipOfTheDayDlg::OnCtlColor, WM_CTLCOLORSTATIC>(),
                                              }};

CTipOfTheDayDlg::CTipOfTheDayDlg(CTips &tips) : CSettingsDlg(kTipDialog), m_tips(tips) {
    m_exchanger = ExchangeTipOfTheDaySettings;
    // Chooses the tip before there is a window, so ShowTip tests m_hWnd and leaves filling the
    // controls to OnInitDialog.
    ShowTip(+1);
}

void CTipOfTheDayDlg::ShowTip(int step) {
    const int count = m_tips.GetCount();
    if (count > 0) {
        // Adding the count keeps the sum from going below zero: with 10 tips, stepping back from 0
        // gives (10 + 0 - 1) % 10 = 9, and on from 9 gives 20 % 10 = 0. The clamp takes care of a
        // stored place beyond the present number of tips.
        g_nLastTip = (count + std::clamp(g_nLastTip, 0, count - 1) + step) % count;
        g_bSettingsChanged = TRUE;
        m_counter.Format("%d/%d", g_nLastTip + 1, count);
    }
    // Replaces the whole tip, as a failed Read may have filled part of it. The help id becomes 0,
    // which disables the button for more.
    if (count <= 0 || !m_tips.Read(g_nLastTip, m_tip))
        m_tip = {.title = {}, .body = "Sorry, tip data is not available", .footer = {}};
    if (m_hWnd)
        RefreshControls();
}

BOOL CTipOfTheDayDlg::OnInitDialog() {
    CSettingsDlg::OnInitDialog();
    // The controls serve as placeholders for what OnPaint draws. They must be measured before
    // RefreshControls, whose layout needs the width and height of the body.
    m_paperRect = GetWindowRectInParent(GetDlgItem(kFrame));
    m_pictureRect = GetWindowRectInParent(GetDlgItem(kPicture));
    m_bodyRect = GetWindowRectInParent(GetDlgItem(kBody));
    CFont plain;
    plain.CreatePointFont(140, "Arial");
    LOGFONT bold = plain.GetLogFont();
    bold.lfWeight = FW_BOLD;
    // A member, as the control goes on using the font after this method returns.
    m_titleFont.CreateFontIndirect(bold);
    GetDlgItem(kTitle)->SetFont(&m_titleFont);
    RefreshControls();
    GetDlgItem(IDOK)->SetFocus();
    // FALSE keeps the focus that was set here; TRUE would let the system choose the control.
    return FALSE;
}

void CTipOfTheDayDlg::DoDataExchange(CDataExchange *exchange) {
    CSettingsDlg::DoDataExchange(exchange);
    DDX_Check(exchange, kShowAtStartup, g_bShowTipsAtStartup);
}

void CTipOfTheDayDlg::RefreshControls() {
    SetDlgItemText(kTitle, m_tip.title);
    SetDlgItemText(kFooter, m_tip.footer);
    SetDlgItemText(kCounter, m_counter);
    GetDlgItem(kMore)->EnableWindow(m_tip.helpId != 0);
    LayOutBody();
    // The body is painted by the dialog and not by a control, so it must be asked for anew when
    // the tip changes.
    InvalidateRect(&m_bodyRect);
}

void CTipOfTheDayDlg::LayOutBody() {
    CClientDC dc(this);
    // Tries the largest size first and stops at the first that fits the height. If even 8 points
    // are too tall, that layout stays and IsTipWhole gives false.
    for (const char *points : {"10", "9", "8"}) {
        CNamedStringMap styles;
        styles.SetAt("Default", CString("Arial,") + points);
        m_body.Layout(styles, &dc, m_tip.body, "Default", {.width = m_bodyRect.Width()});
        if (IsTipWhole())
            break;
    }
}

void CTipOfTheDayDlg::OnNext() { ShowTip(+1); }
void CTipOfTheDayDlg::OnPrevious() { ShowTip(-1); }

void CTipOfTheDayDlg::OnTellMeMore() {
    if (m_tip.helpId)
        AfxGetApp()->WinHelp(m_tip.helpId);
}

void CTipOfTheDayDlg::OnPaint() {
    CPaintDC dc(this);
    dc.FillRect(m_paperRect, &m_paperBrush);
    CRect band = m_paperRect;
    // Gives the picture the same margin on both sides: with the paper from 10 and the picture from
    // 20 to 52, the band ends at 52 + 20 - 10 = 62.
    band.right = m_pictureRect.right + m_pictureRect.left - m_paperRect.left;
    dc.FillRect(band, GetSharedBrush(COLOR_BTNSHADOW));
    const CPoint middle = m_pictureRect.CenterPoint();
    dc.DrawIcon(middle.x - GetSystemMetrics(SM_CXICON) / 2, middle.y - GetSystemMetrics(SM_CYICON) / 2,
                LoadIcon(kBulb));
    m_body.Draw(&dc, CRect(m_bodyRect.TopLeft(), m_body.GetSize()), m_bodyRect, CMarkupText::kBlack);
}

// Black on white on a dark desktop too.
const CBrush *CTipOfTheDayDlg::OnCtlColor(CDC *dc, CWnd *control, UINT) {
    const int id = control->GetDlgCtrlID();
    // Only the three controls that lie on the painted areas are coloured here; the rest keep their
    // usual look.
    if (id != kCounter && id != kTitle && id != kFooter)
        return reinterpret_cast<const CBrush *>(Default());
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(id == kCounter ? GetSysColor(COLOR_BTNTEXT) : RGB(0, 0, 0));
    // The brush has to match what OnPaint puts behind the control: the band for the counter, the
    // paper for the title and footer.
    return id == kCounter ? GetSharedBrush(COLOR_BTNSHADOW) : &m_paperBrush;
}
