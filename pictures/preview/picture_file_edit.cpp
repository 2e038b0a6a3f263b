#include "pictures/preview/picture_file_edit.h"

#include "pictures/preview/picture_wnd.h"
#include "platform/window/core/message_map.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/drawing/shared_drawing.h"

#include <cmath>

const CMessageMap CPictureFileEdit::messageMap{&CMyEdit::messageMap,
                                               {on::ReflectCommand<&CPictureFileEdit::OnChange>(EN_CHANGE)}};

bool CPictureFileEdit::IsShown(const CString &name) const {
    return m_shown && m_shown->name == name && m_shown->colour == m_monochromeColour &&
           std::abs(m_shown->lightenFactor - m_lightenFactor) <= kLightenTolerance && m_shown->mask == bool(m_maskFlag);
}

void CPictureFileEdit::Refresh(BOOL force) {
    if (!m_pictureWnd || !IsWindow(m_pictureWnd->GetSafeHwnd()))
        return;
    const CString name = GetWindowText();
    if (!force && IsShown(name))
        return;
    m_shown = {name, m_lightenFactor, m_monochromeColour, bool(m_maskFlag)};
    m_pictureWnd->LoadPicture(name,
                              {.resolution = ScreenPixelsPerInch(),
                               .colourFlag = TRUE,
                               .colour = m_monochromeColour,
                               .lightenFactor = m_lightenFactor,
                               .maskFlag = m_maskFlag},
                              TRUE);
}

BOOL CPictureFileEdit::OnChange() {
    Refresh(FALSE);
    return FALSE;
}

void DDX_PicturePath(CDataExchange *exchange, int id, CString &path, UINT checks, const CString &description) {
    const bool isTouched = exchange->m_pDlgWnd->GetDlgItemText(id) != path;
    CString exchanged = path;
    DDX_Path(exchange, id, exchanged, kAnyFile, GetPictureSearchPath(), checks, description);
    if (isTouched && exchange->m_bSaveAndValidate)
        path = exchanged;
}
