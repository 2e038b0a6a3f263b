/*
 * Declares the preferences sheet, its six pages and the dialog for rarely changed options. The
 * pages share one pattern: the constructor names the dialog template and the group of preferences,
 * and DoDataExchange ties the controls to the inherited m_copies. Pages that react to clicks add a
 * message map that continues with the one of CPreferencesPage. The sheet owns its pages as
 * members.
 */
#pragma once

#include "app/preferences/preferences_page.h"
#include "pictures/choosing/file_edit.h"
#include "pictures/preview/picture_file_edit.h"
#include "pictures/preview/picture_wnd.h"
#include "ui/controls/files/folder_edit.h"
#include "ui/controls/looks/colour_button.h"

class CDefaultLogoPrefsPage : public CPreferencesPage {
public:
    static const CMessageMap messageMap;
    /* Without this override the page would answer with the inherited map, and clicks on its own
       check boxes would not reach EnableControls. */
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    CDefaultLogoPrefsPage();

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    void EnableControls();

    CMyEdit m_text;
    CPictureFileEdit m_path;
    CFileEdit m_pathButton;
    CPictureWnd m_preview;
};

class CDatePrefsPage : public CPreferencesPage {
public:
    CDatePrefsPage();
    void DoDataExchange(CDataExchange *exchange) override;
};

class CCurrencyPrefsPage : public CPreferencesPage {
public:
    CCurrencyPrefsPage();
    void DoDataExchange(CDataExchange *exchange) override;
};

class CUserInterfacePrefsPage : public CPreferencesPage {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    CUserInterfacePrefsPage();

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    /* Kept apart from the other colours because the colour shown can differ from the one stored. */
    void ExchangeListTextColour(CDataExchange *exchange);
    void EnableAlternateColour();

    CColourButton m_printText, m_listText, m_background, m_alternate, m_selected;
};

class CMiscPrefsPage : public CPreferencesPage {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    CMiscPrefsPage();

    void DoDataExchange(CDataExchange *exchange) override;

private:
    /* Kept apart because a high number has to be confirmed by the user. */
    void ExchangeGenerations(CDataExchange *exchange);
    void OnRarelyChangedOptions();

    CFolderEdit m_folderButton;
};

class CRarelyChangedOptionsDlg : public CMyDialog {
public:
    CRarelyChangedOptionsDlg(CWnd *parent, const CPreferenceCopies &copies);
    void DoDataExchange(CDataExchange *exchange) override;

    /* Public so that the page can fetch the edited values after OK; until then the page's own
       copies are untouched. */
    CPreferenceCopies m_copies;
};

class CPdfPrefsPage : public CPreferencesPage {
public:
    CPdfPrefsPage();
    void DoDataExchange(CDataExchange *exchange) override;

private:
    CFileEdit m_utilityButton;
};

class CPreferencesSheet : public CSettingsSheet {
public:
    explicit CPreferencesSheet(CWnd *parent);

private:
    CDefaultLogoPrefsPage m_logo;
    CDatePrefsPage m_date;
    CCurrencyPrefsPage m_currency;
    CUserInterfacePrefsPage m_userInterface;
    CMiscPrefsPage m_misc;
    CPdfPrefsPage m_pdf;
};
