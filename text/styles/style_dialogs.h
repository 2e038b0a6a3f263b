/*
 * Declares the dialogs for two kinds of style and the functions with which the program's tables
 * open them. Both dialogs take a reference to the style they edit and own a set of emphasis
 * controls, which their DoDataExchange runs after that of the base class.
 */
#pragma once

#include "db/text/champion_style.h"
#include "db/text/text_style.h"
#include "text/styles/emphasis_controls.h"
#include "ui/controls/config_items/organise_dlg.h"
#include "ui/controls/looks/font_combo_box.h"
#include "ui/framework/dialogs/config_item_editors.h"

class CTextStyleDlg : public CConfigItemDlg<CTextStyle> {
public:
    CTextStyleDlg(CTextStyle &style, const CString &title, CWnd *parent);
    void DoDataExchange(CDataExchange *exchange) override;

private:
    CTextEmphasisControls m_emphasis;
    CFontComboBox m_fonts;
};

// Edits the emphasis alone; there is no field for a font or a size.
class CChampionStyleDlg : public CConfigItemDlg<CChampionStyle> {
public:
    CChampionStyleDlg(CChampionStyle &style, const CString &title, CWnd *parent);
    void DoDataExchange(CDataExchange *exchange) override;

private:
    CTextEmphasisControls m_emphasis;
};

// For the program's tables of editors and organisers.
BOOL EditTextStyle(CConfigItem &item, CWnd *parent, const CString &caption, BOOL isNew, CObject *context,
                   LPARAM option);
BOOL EditChampionStyle(CConfigItem &item, CWnd *parent, const CString &caption, BOOL isNew, CObject *context,
                       LPARAM option);
std::unique_ptr<COrganiseDlg> CreateTextStyleOrganiser(const CConfigItemListBase &list, CObject *context);
