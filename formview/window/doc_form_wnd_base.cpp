#include "formview/window/doc_form_wnd_base.h"

#include "db/registers_document.h"
#include "platform/window/core/message_map.h"
#include "platform/window/core/wnd_ref.h"
#include "platform/window/drawing/tools.h"

const CMessageMap CDocFormWndBase::messageMap{&CZoomScrollWnd::messageMap, {on::Size<&CDocFormWndBase::OnSize>()}};

const char *GetDocFormWndClass() {
    static constexpr char kName[] = "DocForm";
    [[maybe_unused]] static const BOOL isRegistered = RegisterWindowClass(
        kName, {.cursor = LoadStandardCursor(EStandardCursor::arrow), .redrawOnResize = true, .doubleClicks = true});
    return kName;
}

void CDocFormWndBase::SetRecord(CRegister *reg, int recordNo) {
    const bool isOutdated = reg != m_register || recordNo != m_recordNo || m_wasDocumentBusy ||
                            (reg && reg->GetDocument().m_changeCounter != m_changeStamp);
    m_register = reg;
    m_recordNo = recordNo;
    if (!isOutdated)
        return;
    if (recordNo == kNoRecord)
        SetScrollSizes(1, 1);
    Refresh();
}

void CDocFormWndBase::SetFormName(const CString &name, BOOL redraw) {
    m_isNameNew |= !name.IsEmpty() && name != m_formName;
    m_formName = name;
    m_isByName = true;
    if (redraw)
        Refresh();
}

void CDocFormWndBase::SetFormText(const CString &text, BOOL redraw) {
    m_formText = text;
    m_isByName = false;
    if (redraw)
        Refresh();
}

CString CDocFormWndBase::GetFormText() const {
    if (!m_isByName)
        return m_formText;
    if (!m_register || m_formName.IsEmpty())
        return {};
    return (m_source == kForms ? m_register->m_forms : m_register->m_templates).GetFullText(m_formName);
}

void CDocFormWndBase::Refresh() {
    if (!m_hWnd)
        return;
    Relayout();
    Invalidate();
}

void CDocFormWndBase::OnSize(UINT how, int cx, int cy) {
    const bool isNewSize = !m_isPlacingBars;
    const CWindowValueScope placing(*this, m_isPlacingBars, true);
    CZoomScrollWnd::OnSize(how, cx, cy);
    if (isNewSize)
        Refresh();
}
