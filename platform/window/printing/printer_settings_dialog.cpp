/*
 * Shows the papers of a printer in a list and returns the chosen one. The constructor gathers the
 * sizes, OnInitDialog fills the list, and the data exchange on OK reads the selection back into
 * m_paper, from which EditPrinterSettings builds the new settings.
 */
#include "platform/window/printing/printer_settings_dialog.h"

#include "platform/data/resources/ids.h"
#include "platform/data/system/printers.h"
#include "platform/window/controls/list_box.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "platform/window/dialogs/dialog.h"
#include "platform/window/printing/cups_server.h"

namespace {

constexpr UINT kSource = 0xF200;
constexpr int kPaperList = 100;

class CPrinterSettingsDialog : public CDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CPrinterSettingsDialog(CWnd *parent, const CString &printerName, CSize paper)
        : CDialog(kSource, parent), m_paper(paper), m_printerName(printerName) {
        for (const CPaper &offered : EnumPapers(printerName))
            m_papers.push_back(offered.size);
        // Without a paper in the settings the first one offered is taken, so the printer must
        // offer at least one.
        if (m_paper == CSize())
            m_paper = m_papers.front();
        // A current paper that the printer does not offer is added, so it can still be shown and
        // kept.
        if (std::ranges::count(m_papers, m_paper) == 0)
            m_papers.push_back(m_paper);
    }

    BOOL OnInitDialog() override {
        const BOOL result = CDialog::OnInitDialog();
        SetWindowText(m_printerName);
        // Each line carries its index in m_papers, so the lookup does not depend on the order of
        // the lines.
        for (std::size_t index = 0; index < m_papers.size(); ++index)
            m_list.SetItemData(m_list.AddString(GetPaperSizeName(m_papers[index])), index);
        for (int line = 0; line < m_list.GetCount(); ++line)
            if (GetPaper(line) == m_paper)
                m_list.SetCurSel(line);
        return result;
    }

    void DoDataExchange(CDataExchange *exchange) override {
        DDX_Control(exchange, kPaperList, m_list);
        if (exchange->m_bSaveAndValidate)
            m_paper = GetPaper(m_list.GetCurSel());
    }

    CSize m_paper;

private:
    // Without a selection the line is negative, and the paper stays as it was.
    CSize GetPaper(int line) const { return line < 0 ? m_paper : m_papers[m_list.GetItemData(line)]; }

    const CString m_printerName;
    std::vector<CSize> m_papers;
    CListBox m_list;
};

// A double click on a paper acts as OK.
const CMessageMap CPrinterSettingsDialog::messageMap{&CDialog::messageMap,
                                                     {on::Control<&CDialog::OnOK>(LBN_DBLCLK, kPaperList)}};

} // namespace

BOOL EditPrinterSettings(CWnd *parent, const CString &printerName, CDeviceSettings &settings) {
    CPrinterSettingsDialog dialog(parent, printerName, settings.GetPaperSize());
    if (dialog.DoModal() != IDOK)
        return FALSE;
    // The new settings take over the orientation from the old ones.
    settings = CDeviceSettings(dialog.m_paper, settings.IsLandscape());
    return TRUE;
}
