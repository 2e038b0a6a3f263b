/*
 * Keeps the record number behind a link and runs the name box and buttons that show and change it.
 * Init comes first and sets the register, the indexes and the texts; the first Exchange attaches
 * the controls, and Layout can then measure the frame around them. Choices made by the user pass
 * through Choose, which may refuse them, to SetRecord, which shows the name and notifies the
 * parent window. Links are also kept in one common list, so a changed record can be refreshed
 * wherever it is shown.
 */
#include "recordui/links/record_link.h"

#include "core/program/messages.h"
#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "db/engine_host.h"
#include "db/register.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "platform/window/dialogs/data_exchange.h"
#include "recordui/pick/record_pick_list.h"
#include "ui/framework/drawing/shared_drawing.h"
#include "ui/framework/windows/hint_tool_tip.h"

// Holds every living link: the constructor adds it, the destructor takes it out. No lock guards
// the list.
static std::vector<CRecordLink *> allLinks;

CRecordLink::CRecordLink()
    : m_clear(m_nameBox, CFieldButton::kCross, [this] { Clear(); }),
      m_details(m_nameBox, CFieldButton::kDownArrow, [this] { ShowDetails(); }),
      m_new(m_nameBox, CFieldButton::kAsterisk, [this] { AddNew(); }) {
    allLinks.push_back(this);
}

CRecordLink::~CRecordLink() { std::erase(allLinks, this); }

// Setting the same number again fetches the title anew. The parent window hears of it only if the
// record is no longer in use and the link falls back to none.
void RefreshRecordLinks(const CRegister &reg, int recordNo) {
    for (CRecordLink *link : allLinks)
        if (link->m_nameBox.m_hWnd && &link->GetRegister() == &reg && link->GetRecord() == recordNo)
            link->SetRecord(recordNo);
}

// --- Setting up

void CRecordLink::Init(CRegister &reg, COptions options) {
    if (options.noneText.IsEmpty())
        options.noneText = "Click here to select";
    m_register = &reg;
    m_options = options;
    m_noneText = options.noneText;
    // With no main index the link can show a record but offers no list.
    m_source.main = options.mainIndex ? reg.FindIndex(options.mainIndex) : nullptr;
    m_source.alternate =
        options.alternateIndex && *options.alternateIndex ? reg.FindIndex(options.alternateIndex) : nullptr;

    const CRegisterIndex *offered = m_source.alternate ? m_source.alternate : m_source.main;
    // The image of the index that is offered first goes before that of the register. If neither
    // has one, the details button keeps its arrow.
    const auto [normal, disabled] = offered && offered->m_normalImage >= 0
                                        ? std::pair(offered->m_normalImage, offered->m_disabledImage)
                                        : std::pair(reg.Schema().m_normalImage, reg.Schema().m_disabledImage);
    if (normal >= 0) {
        m_details.m_glyph = CFieldButton::kNoGlyph;
        // An image value of 768, for example, means cell 3.
        m_details.m_face.SetImage(normal >> 8, disabled >> 8); // the cells of the strip are in the second byte
    }
}

void CRecordLink::AttachControls(CDataExchange *exchange, int nameBoxId) {
    DDX_Control(exchange, nameBoxId, m_nameBox);
    const auto attach = [this](CRecordLinkEdit &button) {
        // The buttons are found by their order and not by an ID: each is the window that follows
        // the last one attached. In the template they must come right after the name box as clear,
        // details, new, without those that the flags leave out.
        button.SubclassWindow(GetLastControl().GetNextWindow()->m_hWnd);
    };
    attach(m_clear);
    if (!(GetFlags() & kWithoutDetails))
        attach(m_details);
    if (!(GetFlags() & kWithoutNew))
        attach(m_new);
}

const CWnd &CRecordLink::GetLastControl() const {
    // Tried from the last to the first, so this also holds while only some of the buttons are
    // attached.
    for (const CWnd *button : {&m_new, &m_details, &m_clear})
        if (button->m_hWnd)
            return *button;
    return m_nameBox;
}

static CString DescribeAlternateList(const CRecordLinkSource &source) {
    CString text;
    if (!source.main || !source.alternate)
        return text;
    const char *const all = source.main->m_displayName, *const known = source.alternate->m_displayName;
    // Needs both display names, as the text would make no sense with one of them blank.
    if (*all && *known)
        text.Format(" If you simply get a beep at this point and no list is displayed, it means that there are no "
                    "known %s in the database.\r\n\r\nAlternatively, if you press Shift+Click then you can select from "
                    "the list of all %s (i.e. not just those that are known to be %s).",
                    known, all, known);
    return text;
}

void CRecordLink::SetHints(CHintToolTipCtrl &hints, const CString &label) {
    const auto set = [&](CWnd &control, CString text) {
        // The suffix is added before the label is filled in, so it may contain %s as well.
        AppendWithSeparator(text, m_hintSuffix, "\r\n\r\n");
        if (control.m_hWnd)
            hints.SetHint(&control, ReplaceAll(text, "%s", label));
    };
    CString text = m_hintPrefix;
    AppendWithSeparator(text, "Click here to select the %s from a list of existing records.", "\r\n\r\n");
    text += DescribeAlternateList(m_source);
    text += "\r\n\r\nTo clear the selection, click over the 'X' at the right hand side.";
    if (m_details.m_hWnd)
        text += " To view/modify the details of the selected %s, click the little icon to the right (next to the X).";
    if (m_new.m_hWnd)
        text += " Or, to add a completely new %s, click over the asterisk(*).";
    set(m_nameBox, text);
    set(m_clear, "Click here to clear the %s.");
    set(m_details, "Click here to view/modify the details of the selected %s.");
    set(m_new, "Click here to add a completely new %s.");
}

void CRecordLink::Exchange(CDataExchange *exchange, int nameBoxId, int &recordNo, const CString &label) {
    // Keeps SetRecord from posting a change while the dialog only loads its data.
    const CValueScope exchanging(m_isExchanging, true);
    // Happens in the first exchange only; later ones find the window attached.
    if (!m_nameBox.m_hWnd) {
        AttachControls(exchange, nameBoxId);
        if (CHintToolTipCtrl *hints = GetHints(exchange); hints && !label.IsEmpty())
            SetHints(*hints, label);
    }
    exchange->PrepareCtrl(nameBoxId);
    if (exchange->m_bSaveAndValidate)
        recordNo = m_recordNo;
    else
        SetRecord(recordNo);
}

void CRecordLink::Layout() {
    const CRect first = m_nameBox.GetWindowRect(), last = GetLastControl().GetWindowRect();
    // Spans from the top left of the name box to the bottom right of the last control, which also
    // fits buttons placed below the name. The rectangle is in screen coordinates until the next
    // line.
    m_frame = CRect(first.left, first.top, last.right, last.bottom);
    m_nameBox.GetParent()->ScreenToClient(&m_frame);
    m_frame.InflateRect(1, 1); // those of neighbours in a grid must not touch
}

// --- What is shown

void CRecordLink::SetRecord(int recordNo) {
    // Whatever is out of range or not in use becomes kNoRecord, so the lookups below never meet
    // such a number.
    if (recordNo < 0 || recordNo >= kNoRecord || !m_register->IsUsed(recordNo))
        recordNo = kNoRecord;
    const bool isChanged = std::exchange(m_recordNo, recordNo) != recordNo;
    m_nameBox.ShowName(recordNo == kNoRecord ? m_noneText : m_register->GetRecordTitle(recordNo));
    // Posted, so the parent handles it after the current message is done. It gets the name box's
    // ID and the new record number.
    if (isChanged && !m_isExchanging && m_nameBox.m_hWnd)
        m_nameBox.GetParent()->PostMessage(WM_RECORDLINKCHANGED, m_nameBox.GetDlgCtrlID(), recordNo);
}

void CRecordLink::EnableControls(bool enable) {
    // Looks at the main index even if there is an alternate one. With only the alternate empty,
    // the box stays enabled, and a click can still explain or, with Shift, offer all.
    const bool canChoose = enable && m_source.main && HasSelectableRecords(*m_source.main, m_excluded);
    const auto set = [](CWnd &control, bool isOn) {
        // Touches the window only when its state really differs.
        if (control.m_hWnd && bool(control.IsWindowEnabled()) != isOn)
            control.EnableWindow(isOn);
    };
    // The text points to the * button, so it is used only where that button exists.
    const bool explains = enable && !canChoose && m_new.m_hWnd && m_source.main;
    m_noneText =
        explains ? ExpandTerms("No " + m_source.main->m_displayName + " to choose: * adds one") : m_options.noneText;
    m_nameBox.SetDisabledColour(explains ? GetSysColor(COLOR_BTNTEXT) : kAutomaticColour, TRUE);
    if (m_recordNo == kNoRecord && m_nameBox.m_hWnd)
        m_nameBox.ShowName(m_noneText);
    set(m_nameBox, canChoose && !m_nameBox.IsPopupOpen());
    set(m_clear, enable && m_recordNo != kNoRecord);
    set(m_details, enable && m_recordNo != kNoRecord);
    set(m_new, enable);
    // With nothing to choose from, the keyboard could not get at the link otherwise.
    if (m_new.m_hWnd && bool(m_new.GetStyle() & WS_TABSTOP) == canChoose)
        m_new.ModifyStyle(WS_TABSTOP, canChoose ? 0 : UINT(WS_TABSTOP));
}

void CRecordLink::DrawFrame(CDC &dc) const {
    // Empty until Layout has run.
    if (m_frame.IsRectEmpty())
        return;
    dc.Draw3dRect(m_frame, GetSysColor(COLOR_3DHILIGHT), GetSysColor(COLOR_3DSHADOW));
    const CPen *before = dc.SelectObject(GetSharedPen(COLOR_3DSHADOW));
    for (const auto &[link, kind] : m_connectors) {
        const CRect &other = link->m_frame;
        const CPoint middle = m_frame.CenterPoint(), end(other.left, other.CenterPoint().y);
        // The curve leaves from the right edge, or from the top or bottom edge, whichever faces
        // the other link, and ends at the middle of that link's left edge.
        const CPoint start = kind == kFromRight
                                 ? CPoint(m_frame.right, middle.y)
                                 : CPoint(middle.x, other.bottom < m_frame.top ? m_frame.top : m_frame.bottom);
        // From (100, 50) to (140, 20) the inner points are (100, 35) and (120, 20), so the curve
        // starts off vertically and arrives horizontally.
        const POINT points[] = {start, {start.x, (start.y + end.y) / 2}, {(start.x + end.x) / 2, end.y}, end};
        dc.PolyBezier(points, 4);
    }
    // The shared pen must not stay selected in a context that is about to go.
    dc.SelectObject(before);
}

// --- What the user does

void CRecordLink::Choose(int recordNo) {
    // Asked before anything changes, so a refused choice leaves the old record in place. Clearing
    // comes this way too, with kNoRecord.
    if (const CString objection = FindObjection(recordNo); !objection.IsEmpty()) {
        WarningBox(nullptr, 0, "%s", objection.GetString());
        return;
    }
    SetRecord(recordNo);
    m_isChangedByUser = true;
}

void CRecordLink::TakeFocus() {
    // Brings the controls up to date first, as the choice just made may have enabled or disabled
    // them.
    UpdateEnable();
    if (m_nameBox.IsWindowEnabled())
        m_nameBox.SetFocus();
    else if (m_new.m_hWnd)
        m_new.SetFocus();
}

void CRecordLink::Clear() {
    Choose(kNoRecord);
    TakeFocus();
}

bool CRecordLink::RunWindow(CRecord &record, BOOL isNew, CString caption) const {
    caption = CapitaliseName(caption); // but names stay as they were typed
    AppendWithSeparator(caption, GetCaption(), " - ");
    const auto window = g_engineHost.createRecordWindow(record, {isNew, m_options.windowFlags, caption, nullptr});
    if (!window)
        System().beep();
    // A new record counts as soon as its window is confirmed, an existing one only if something
    // was changed as well.
    return window && window->RunModal() && (isNew || window->HasChanged());
}

void CRecordLink::ShowDetails() {
    const int recordNo = m_recordNo;
    if (recordNo == kNoRecord)
        return System().beep();
    // Keeps a record from being edited in two windows at once.
    if (m_register->m_transaction.IsRecordOpen(recordNo)) {
        InfoBox(nullptr, 0, "The details of %s are already open.", m_register->GetRecordTitle(recordNo).GetString());
        return;
    }
    CRecord &copy = *m_register->BeginEdit(recordNo);
    const bool isChanged = RunWindow(copy, FALSE, m_register->Schema().m_singular + " Details");
    // Called whether or not the user confirmed, so each BeginEdit is matched by one EndEdit.
    m_register->EndEdit(copy, isChanged);
    if (isChanged)
        RefreshRecordLinks(*m_register, recordNo);
}

void CRecordLink::AddNew() {
    CString error;
    CRecord *record = m_register->CreateRecord(nullptr, nullptr, m_options.newRecordFlags, &error);
    if (!record) {
        WarningBox(nullptr, 0, "Unable to add new record: %s", error.GetString());
        return;
    }
    // Read now, so that the record itself is not needed after EndNewRecord.
    const int recordNo = record->GetRecordNo();
    const bool isStored = RunWindow(*record, TRUE, "New " + m_register->Schema().m_singular);
    m_register->EndNewRecord(*record, isStored);
    if (isStored) {
        // Only after the record is stored, because SetRecord turns a number that is not in use
        // into kNoRecord. If Choose objects, the new record remains but is not linked.
        Choose(recordNo);
        TakeFocus();
    }
}
