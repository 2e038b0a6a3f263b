/*
 * A settings dialog that shows one tip at a time, with two globals that carry the start-up choice
 * and the place among the tips from one opening to the next.
 */
#pragma once

#include "app/help/tips.h"
#include "text/markup/markup_text.h"
#include "ui/framework/dialogs/settings_dialog.h"

inline int g_bShowTipsAtStartup = TRUE;
// Counts from 0, while the dialog's counter shows it plus 1.
inline int g_nLastTip = 0;
BOOL ExchangeTipOfTheDaySettings(CObject *holder, BOOL load);

// Each opening goes on to the next tip.
class CTipOfTheDayDlg : public CSettingsDlg {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    explicit CTipOfTheDayDlg(CTips &tips = CTips::Get());

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

    const CTip &GetTip() const { return m_tip; }
    // Depends on the last layout, and LayOutBody uses it to decide whether a smaller font is
    // needed.
    bool IsTipWhole() const { return m_body.GetSize().cy <= m_bodyRect.Height(); }

private:
    void ShowTip(int step);
    void RefreshControls();
    void LayOutBody();

    void OnNext();
    void OnPrevious();
    void OnTellMeMore();
    void OnPaint();
    const CBrush *OnCtlColor(CDC *dc, CWnd *control, UINT message);

    CTips &m_tips;
    CTip m_tip;
    CString m_counter;
    CMarkupText m_body;
    CRect m_paperRect, m_pictureRect, m_bodyRect;
    CFont m_titleFont;
    // A member, as OnCtlColor returns its address, which must stay valid after the call.
    CBrush m_paperBrush{RGB(255, 255, 255)};
};
