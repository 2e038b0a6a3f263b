/*
 * Lets a preview follow the text of an edit, and exchanges picture paths with a dialog. Each
 * change of the text reaches Refresh, which loads the picture unless name and options equal those
 * of its last request. The path exchange works apart from that and tests a touched name by loading
 * it.
 */
#include "pictures/preview/picture_file_edit.h"

#include "core/files/file_kinds.h"
#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/program/messages.h"
#include "pictures/preview/picture_wnd.h"
#include "platform/window/core/message_map.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/drawing/shared_drawing.h"

#include <cmath>

const CMessageMap CPictureFileEdit::messageMap{&CMyEdit::messageMap,
                                               {on::ReflectCommand<&CPictureFileEdit::OnChange>(EN_CHANGE)}};

// Before the first request m_shown is empty, which counts as a difference.
bool CPictureFileEdit::IsShown(const CString &name) const {
    return m_shown && m_shown->name == name && m_shown->colour == m_monochromeColour &&
           std::abs(m_shown->lightenFactor - m_lightenFactor) <= kLightenTolerance && m_shown->mask == bool(m_maskFlag);
}

void CPictureFileEdit::Refresh(BOOL force) {
    // Leaves before m_shown is set, so the first call with a window still loads.
    if (!m_pictureWnd || !IsWindow(m_pictureWnd->GetSafeHwnd()))
        return;
    const CString name = GetWindowText();
    if (!force && IsShown(name))
        return;
    // Recorded before the outcome is known: a name that fails isn't tried again until something
    // changes or force is set.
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

// One that is missing, or a PDF file on a machine that can't read these, may still come right.
static bool IsUnknownPicture(const CString &name) {
    const CString path = FindFileInFolders(name, GetPictureSearchPath());
    // The trial load is the costliest test, so it comes last.
    return !name.IsEmpty() && IsPlainFile(path) && FileKindFromName(path) != kPdfFile && !CPicture().LoadFile(path);
}

void DDX_PicturePath(CDataExchange *exchange, int id, CString &path, UINT checks, const CString &description) {
    // Compared before the exchange, while path still holds the stored name.
    const bool isTouched = exchange->m_pDlgWnd->GetDlgItemText(id) != path;
    // The exchange may rewrite its text, so it gets a copy; path changes only in the last line.
    CString exchanged = path;
    DDX_Path(exchange, id, exchanged, kAnyFile, GetPictureSearchPath(), checks, description);
    if (!isTouched || !exchange->m_bSaveAndValidate)
        return;
    if (IsUnknownPicture(exchanged)) {
        WarningBox(nullptr, 0,
                   "'%s' is not a picture that ~AppName~ can show.\n\nPictures can be JPEG photographs (.jpg), Windows "
                   "bitmaps (.bmp), metafiles (.wmf, .emf) and PDF files. Most programs for pictures can save others, "
                   "such as .png, as JPEG.",
                   exchanged.GetString());
        exchange->Fail();
    }
    path = exchanged;
}
