/*
 * Fills a dialog with the place of a database, the size of its file and the number of records in
 * each register. The text is made once, when the dialog opens, and is not updated afterwards. Size
 * and average come from the values stored with the document, while the counts are those of the
 * registers at that moment.
 */
#include "recordui/database/database_properties_dlg.h"

#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "db/registers_document.h"

enum : int { kDetails = 39169, kName };

BOOL CDatabasePropertiesDlg::OnInitDialog() {
    const BOOL result = CMyDialog::OnInitDialog();
    // A document without a path shows its title instead.
    SetDlgItemText(kName, m_document.GetPathName().IsEmpty() ? m_document.GetTitle() : m_document.GetPathName());
    SetDlgItemText(kDetails, DescribeFile() + DescribeRecords());
    return result;
}

// In a small database, what every file has would outweigh the records.
CString CDatabasePropertiesDlg::DescribeFile() const {
    constexpr int kLeastForAverage = 1000;
    const std::int64_t size = m_document.m_storedSize, count = m_document.m_storedRecordCount;
    // With no stored size the paragraph is left out, and the text starts with the records.
    if (size <= 0)
        return {};
    CString average, text;
    if (count >= kLeastForAverage)
        average.Format(" (%d bytes per record)", int((size + count - 1) / count));
    text.Format(" File size was %s when last written%s\r\n\r\n", FormatByteSize(size).GetString(), average.GetString());
    return text;
}

CString CDatabasePropertiesDlg::DescribeRecords() const {
    CString text;
    for (int i = 0; i < m_document.GetRegisterCount(); ++i) {
        const CRegister &reg = m_document.GetRegister(i);
        const int count = reg.GetRecordCount();
        text +=
            " " + FormatIntText(count) + " " + (count == 1 ? reg.Schema().m_singular : reg.Schema().m_plural) + "\r\n";
    }
    return text;
}
