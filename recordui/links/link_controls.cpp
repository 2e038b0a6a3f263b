#include "recordui/links/link_controls.h"

#include "core/messages.h"
#include "core/terms.h"
#include "core/texts.h"
#include "db/register.h"
#include "db/text/template_functions.h"
#include "platform/data/code_page.h"
#include "platform/data/system.h"
#include "platform/window/core/message_map.h"
#include "platform/window/desktop/system_metrics.h"
#include "recordui/links/record_link.h"
#include "recordui/pick/record_pick_popup.h"

#include <cmath>

namespace {

constexpr double kPickListWidth = 0.4; // of the screen, at least

// Markup that shows the name as it was typed: "Rex [Imp_UK] {2}".
CString ToMarkup(CString name) {
    name.Replace('_', kProtectedUnderscore);
    name.Replace('[', kProtectedOpen);
    name.Replace(']', kProtectedClose);
    return ReplaceChar(name, '{', "\\{");
}

void ExplainNoChoice(const CRecordLink &link, const CRegisterIndex &index) {
    const CRegisterIndex &main = *link.GetSource().main;
    CString text;
    text.Format(index.m_entries.IsEmpty() ? "There are no %s currently set up."
                                          : "There are no %s that may be validly used in this situation.",
                ExpandTerms(index.m_displayName).GetString());
    if (&index != &main)
        text += CString(index.m_entries.IsEmpty() ? "\n\nTo" : "\n\nIf instead you want to") +
                " select an entry from the list of all " + ExpandTerms(main.m_displayName) +
                ", click here again but this time with the SHIFT key held down.";
    if (link.GetFlags() & CRecordLink::kSuggestNew)
        text += "\n\nTo add a new " + index.GetRegister().Schema().m_singular +
                " you could click the * button (on the right).";
    InfoBox(nullptr, 0, "%s", text.GetString());
}

} // namespace

// --- The name box

const CMessageMap CRecordLinkNameBox::messageMap{&CTextSampleButton::messageMap,
                                                 {
                                                     on::GetDlgCode<&CRecordLinkNameBox::OnGetDlgCode>(),
                                                     on::Char<&CRecordLinkNameBox::OnChar>(),
                                                 }};

CRecordLinkNameBox::CRecordLinkNameBox(CRecordLink &link) : m_link(link) {
    SetFramed(FALSE); // the link has one
    m_enabledFace = COLOR_WINDOW;
}

void CRecordLinkNameBox::SetNameStyle(const CString &styleText) {
    m_isStyled = true;
    SetSampleStyle(styleText);
}

void CRecordLinkNameBox::ShowName(const CString &name) {
    const CString text = m_isStyled ? ToMarkup(name) : name;
    if (m_hWnd && text != GetWindowText()) {
        SetWindowText(text);
        Redraw();
    }
}

// Space presses a button by itself.
void CRecordLinkNameBox::OnChar(UINT character, UINT, UINT) {
    if (IsLetterChar(char(character)))
        OpenPickList(char(character), false);
}

void CRecordLinkNameBox::OpenPickList(char typedKey, bool isClicked) {
    const CRecordLinkSource &source = m_link.GetSource();
    if (!source.main || m_isPopupOpen)
        return;
    // Shift makes capitals too.
    const bool wantsAll = !typedKey && System().isKeyDown(VK_SHIFT);
    CRegisterIndex &index = source.alternate && !wantsAll ? *source.alternate : *source.main;
    if (!HasSelectableRecords(index, m_link.m_excluded))
        return ExplainNoChoice(m_link, index);

    const CRect box = GetWindowRect();
    CPoint origin = GetPopupOrigin(), above = GetPopupOriginAbove();
    if (m_link.m_popupOverBox)
        origin = above = isClicked && box.PtInRect(GetMessagePos()) ? GetMessagePos() : box.CenterPoint();
    const CSize largest(std::max<int>(m_link.GetLastControl().GetWindowRect().right - box.left,
                                      int(std::lround(GetSystemMetrics(SM_CXSCREEN) * kPickListWidth))),
                        GetSystemMetrics(SM_CYSCREEN) / 2);

    auto *popup = new CRecordPickPopup;
    popup->m_firstColumnOnly = (m_link.GetFlags() & CRecordLink::kFirstColumnOnly) != 0;
    popup->SetSource(index, m_link.GetRecord(), &m_link.m_excluded);
    m_isPopupOpen = true;
    popup->Open(this, origin, above, largest, typedKey);
}

void CRecordLinkNameBox::OnPopupSelect(WPARAM, LPARAM recordNo) {
    m_isPopupOpen = false;
    m_link.Choose(int(recordNo));
}

// --- The buttons

const CMessageMap CRecordLinkEdit::messageMap{&CFieldButton::messageMap,
                                              {
                                                  on::GetDlgCode<&CRecordLinkEdit::OnGetDlgCode>(),
                                                  on::Char<&CRecordLinkEdit::OnChar>(),
                                              }};

CRecordLinkEdit::CRecordLinkEdit(CRecordLinkNameBox &nameBox, EGlyph glyph, std::function<void()> action)
    : m_nameBox(nameBox) {
    m_glyph = glyph;
    m_hotTracking = TRUE;
    SetClickAction(std::move(action));
}

void CRecordLinkEdit::OnChar(UINT character, UINT, UINT) {
    if (!IsLetterChar(char(character)))
        return;
    if (m_nameBox.IsWindowEnabled())
        m_nameBox.SetFocus();
    m_nameBox.OpenPickList(char(character), false);
}
