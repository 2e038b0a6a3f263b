#pragma once

#include "formview/form_properties/form_editors.h"
#include "pictures/choosing/file_edit.h"
#include "pictures/preview/picture_file_edit.h"
#include "pictures/preview/picture_wnd.h"
#include "ui/controls/choices/my_combo_box.h"
#include "ui/controls/looks/colour_button.h"

// The settings of a watermark, with a preview; what the chosen picture can't do is greyed. Its host includes the block
// "watermark" and calls Exchange; from then on the panel hears its controls by itself.
class CWatermarkPanel : private CWindowHook {
public:
    explicit CWatermarkPanel(CFormUnderEdit &edited) : m_decoration(edited.decoration) {}
    void Exchange(CDataExchange *exchange);

private:
    void ExchangeSource(CDataExchange *exchange);
    void ExchangePlace(CDataExchange *exchange);
    void ExchangeLook(CDataExchange *exchange);
    void ExchangePdfSettings(CDataExchange *exchange);
    bool ConfirmMemory() const;
    bool ConfirmPdfMemory(int depth, int deviceBits, const CString &subject, const char *caption) const;

    LRESULT OnHookedMessage(UINT message, WPARAM wParam, LPARAM lParam) override;
    void OnInitDialog(CWnd &host);
    void UpdatePreview();
    void UpdateEnabling();

    CPageDecoration &m_decoration;
    CWnd *m_host = nullptr;
    CPictureFileEdit m_fileEdit;
    CFileEdit m_fileBrowse;
    CPictureWnd m_preview;
    CMyComboBox m_alignCombo, m_tilingCombo;
    CColourButton m_colourButton;
};
