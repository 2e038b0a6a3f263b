/*
 * Shows the preview and the label of a picture box on its property page. The page works on copies
 * of the box's data and name prefix; applying the sheet brings back the data alone, as the prefix
 * only chooses the picture.
 */
#include "forms/kinds/picture_box_page.h"

#include "db/register.h"
#include "db/text/global_codes.h"
#include "forms/properties/page_controls.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/drawing/shared_drawing.h"

enum : int { kPreview = 39939, kLabel };

BOOL CPictureBoxPage::OnInitDialog() {
    const BOOL result = CBoxPropertyPage::OnInitDialog();
    m_preview.CreateOverControl(this, kPreview, "img");
    // With "Father" as the prefix the field is FatherPictureFileName. Without a record nothing is
    // loaded, though the preview window still appears.
    if (const int recordNo = m_boxSheet.m_recordNo; recordNo != kNoRecord)
        m_preview.LoadPicture(
            GetRegister().ExpandRecordTemplate(recordNo, MakeFieldCode(m_namePrefix + "PictureFileName")),
            {.resolution = ScreenPixelsPerInch(), .colourFlag = TRUE}, TRUE);
    m_preview.AllowShow(TRUE);
    return result;
}

void CPictureBoxPage::DoDataExchange(CDataExchange *exchange) {
    DDX_TextLength(exchange, kLabel, m_data.m_label, 0, kLongestBoxText);
}

void CPictureBox::AddPropertyPages(CBoxPropertySheet &sheet) {
    CContentBox::AddPropertyPages(sheet);
    auto &page = sheet.AddBoxPage<CPictureBoxPage>();
    page.m_data = m_data;
    page.m_namePrefix = m_namePrefix;
}

BOOL CPictureBox::ApplyPropertyPages(CBoxPropertySheet &sheet) {
    const BOOL changed = CContentBox::ApplyPropertyPages(sheet);
    // TakeIfChanged comes before ||, which would otherwise skip it after a change in the base
    // class.
    return TakeIfChanged(m_data, sheet.GetBoxPage<CPictureBoxPage>().m_data) || changed;
}
