#pragma once

#include "exchange/import/fields/import_field.h"
#include "pictures/choosing/file_edit.h"
#include "ui/framework/dialogs/my_dialog.h"

#include <array>

// Edits where an import field lies in its source. A type of field with a format of its own adds that.
class CImportFieldBaseDlg : public CMyDialog {
public:
    static constexpr UINT kPlainTemplate = 533;

    CImportFieldBaseDlg(UINT templateId, CWnd *parent) : CMyDialog(templateId, parent) {}

    CImportField::Flags m_flags = CImportField::ByOrder;
    CImportColumn m_column;

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    void MakeRoomForTag();
};

// The words that mean each state of a field such as the sex.
class CImportFieldDlg : public CImportFieldBaseDlg {
public:
    CImportFieldDlg(CWnd *parent, const CStringArray &choiceTexts, const CStringArray &defaultPatterns);

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    CStringArray m_choiceTexts, m_patterns; // FALSE, TRUE, not set
};

class CImportDateFieldDlg : public CImportFieldBaseDlg {
public:
    explicit CImportDateFieldDlg(CWnd *parent);

    void DoDataExchange(CDataExchange *exchange) override;
};

class CImportTextFieldDlg : public CImportFieldBaseDlg {
public:
    CImportTextFieldDlg(CWnd *parent, bool isMultiline);

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    const bool m_isMultiline;
    CFileEdit m_lookupButton;
};
