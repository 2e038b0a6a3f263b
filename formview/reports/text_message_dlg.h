#pragma once

#include "formview/reports/text_report_dlg.h"
#include "ui/controls/edits/my_edit.h"

#include <optional>

// A long text to be read, copied or printed, perhaps with a question. It ends with IDYES or IDNO.
class CTextMessageDlg : public CTextReportDlg {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    enum EFlags : UINT {
        kYesByDefault = 0x01, // also what OK answers
        kOkButton = 0x02,     // in place of Yes and No
        kCloseButton = 0x08,  // the same, with that word
        kNoCopyButton = 0x10,
        kFixedWidth = 0x20,
        kWide = 0x40,
    };
    CTextMessageDlg(CRegistersDocument *document, UINT flags, CWnd *parent = nullptr, UINT templateId = 0);

    void SetText(const CString &text);
    void SetHeading(const CString &heading);
    std::optional<CString> m_printTitle; // in place of the caption

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;
    void OnOK() override { EndDialog(m_flags & kYesByDefault ? IDYES : IDNO); }
    void OnCancel() override { EndDialog(IDNO); }

protected:
    CString GetPrintText() override { return m_text; }
    CString GetHeaderText1() override { return m_printTitle.value_or(GetWindowText()); }

private:
    bool HasText() const { return !m_text.IsEmpty(); }
    bool CanPrintText() const { return CanPrint() && HasText(); }
    bool CanCopy() const { return HasText() && !(m_flags & kNoCopyButton); }
    void OnPrint() { Print(); }
    void OnCopy();
    void OnYes() { EndDialog(IDYES); }

    const UINT m_flags;
    CString m_text, m_heading;
    CMyEdit m_textBox;
};

// What "Print Info" of a message box does: a small window that is up while the message prints.
void PrintInfo(CRegistersDocument *document, const CString &title, const CString &text, CWnd *parent);
