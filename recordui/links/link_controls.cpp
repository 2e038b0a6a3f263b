/*
 * Carries the user's actions on a record link's controls to its list of records. A click on the
 * name box, or a letter typed on it or on a button beside it, leads to OpenPickList. That picks
 * the index to offer, explains why if nothing in it can be chosen, and otherwise opens the popup.
 * The popup answers through OnPopupSelect, which passes the record to the link's Choose. While it
 * is open, m_isPopupOpen stops a second one.
 */
#include "recordui/links/link_controls.h"

#include "core/program/messages.h"
#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "db/register.h"
#include "db/text/template_functions.h"
#include "platform/data/base/code_page.h"
#include "platform/data/system/system.h"
#include "platform/window/core/message_map.h"
#include "platform/window/desktop/system_metrics.h"
#include "recordui/links/record_link.h"
#include "recordui/pick/record_pick_popup.h"
#include "text/styles/style_sample.h"

#include <cmath>

namespace {

constexpr double kPickListWidth = 0.4; // of the screen, at least

// Markup that shows the name as it was typed: "Rex [Imp_UK] {2}".
CString ToMarkup(CString name) {
    ProtectValue(name);
    return ReplaceChar(name, kTypedBrace, "\\{");
}

void ExplainNoChoice(const CRecordLink &link, const CRegisterIndex &index) {
    constexpr const char *kExplanations[2][2] = {
        {"There are no %s that may be validly used in this situation.", "There are no %s currently set up."},
        {"There are no %s that may be validly used in this situation.\n\nIf instead you want to select an entry from "
         "the list of all %s, click here again but this time with the SHIFT key held down.",
         "There are no %s currently set up.\n\nTo select an entry from the list of all %s, click here again but this "
         "time with the SHIFT key held down."}};
    // The source must have a main index here; OpenPickList has returned already if it has none.
    const CRegisterIndex &main = *link.GetSource().main;
    CString text, advice;
    // The first subscript tells whether the alternate index was offered, the second whether the
    // index is quite empty. An alternate index whose entries are all excluded takes [1][0], which
    // names both lists. Texts with a single %s leave the second argument unused.
    text.Format(kExplanations[&index != &main][index.m_entries.IsEmpty()], ExpandTerms(index.m_displayName).GetString(),
                ExpandTerms(main.m_displayName).GetString());
    if (link.GetFlags() & CRecordLink::kSuggestNew)
        advice.Format("\n\nTo add a new %s you could click the * button (on the right).",
                      index.GetRegister().Schema().m_singular.GetString());
    InfoBox(nullptr, 0, "%s", (text + advice).GetString());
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

void CRecordLinkNameBox::ShowName(const CString &name) {
    // Without a window the name is dropped, not kept for later, so the controls must be attached
    // before a record is shown. An unchanged name is not drawn again.
    if (m_hWnd && name != GetWindowText()) {
        SetWindowText(name);
        Redraw();
    }
}

void CRecordLinkNameBox::DrawCaption(CDC &dc, const CRect &rect) const {
    CRect room = rect;
    room.DeflateRect(2, 0); // clear of the focus line
    // Only a style of its own needs the markup; the plain caption is drawn from the window text as
    // it is.
    if (m_nameStyle.IsEmpty())
        CTextSampleButton::DrawCaption(dc, room);
    else
        DrawFittedCaption(&dc, room, m_nameStyle, ToMarkup(GetWindowText()), GetCaptionColour());
}

BOOL CRecordLinkNameBox::OnClicked() {
    // The 0 stands for "no letter typed", which is what lets Shift count in OpenPickList.
    OpenPickList(0, true);
    return TRUE;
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
    // Without an alternate index, Shift makes no difference.
    CRegisterIndex &index = source.alternate && !wantsAll ? *source.alternate : *source.main;
    if (!HasSelectableRecords(index, m_link.m_excluded))
        return ExplainNoChoice(m_link, index);

    const CRect box = GetWindowRect();
    CPoint origin = GetPopupOrigin(), above = GetPopupOriginAbove();
    // Space also counts as a click while the mouse may be anywhere, so its position is used only
    // if it lies in the box. Otherwise the popup opens at the centre.
    if (m_link.m_popupOverBox)
        origin = above = isClicked && box.PtInRect(GetMessagePos()) ? GetMessagePos() : box.CenterPoint();
    // Reaches at least from the box's left edge to the right edge of the link's last control. On a
    // screen 1920 wide the other minimum is 768, and the height is limited to half the screen.
    const CSize largest(std::max<int>(m_link.GetLastControl().GetWindowRect().right - box.left,
                                      int(std::lround(GetSystemMetrics(SM_CXSCREEN) * kPickListWidth))),
                        GetSystemMetrics(SM_CYSCREEN) / 2);

    auto *popup = new CRecordPickPopup;
    popup->m_firstColumnOnly = (m_link.GetFlags() & CRecordLink::kFirstColumnOnly) != 0;
    popup->SetSource(index, m_link.GetRecord(), &m_link.m_excluded);
    // Set before Open, so that a call arriving meanwhile finds the popup already marked as open.
    // OnPopupSelect and OnPopupClose reset it.
    m_isPopupOpen = true;
    popup->Open(this, origin, above, largest, typedKey);
}

void CRecordLinkNameBox::OnPopupSelect(WPARAM, LPARAM recordNo) {
    // Reset before Choose, which may put up a message box: as long as the flag is set, the link
    // keeps its name box disabled.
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
    // A disabled window cannot take the focus, which then stays on the button. The list is asked
    // for all the same, because OpenPickList then tells the user why there is nothing to choose.
    if (m_nameBox.IsWindowEnabled())
        m_nameBox.SetFocus();
    m_nameBox.OpenPickList(char(character), false);
}
