#include "recordui/list/record_list_view.h"

#include "core/program/messages.h"
#include "db/engine_host.h"
#include "formview/pane/document_form_pane.h"
#include "formview/window/design_mode.h"
#include "platform/data/base/scopes.h"
#include "records/index_names.h"
#include "recordui/list/update_hint.h"

namespace {

constexpr UINT kTemplate = 660;
constexpr const char *kSettingsKey = "regview";

} // namespace

const CRuntimeClass CRecordListView::kClass{"CRecordListView", &CBarDialogView::kClass, CRuntimeClass::kNeverStored,
                                            &CreateObjectOf<CRecordListView>};

CRecordListView::CRecordListView() : CBarDialogView(kTemplate) {
    m_hasStatusBar = TRUE;
    m_viewCombo.m_pictureItems = TRUE;
    m_list.m_useSavedPositions = TRUE;
    m_list.m_isLocked = []() -> BOOL { return DesignModeOn; };
}

CRecordListView *CRecordListView::Find(const CRegistersDocument &document) {
    for (CDocumentView *view : document.GetViews())
        if (auto *list = dynamic_cast<CRecordListView *>(view); list && list->m_register && list->m_hWnd)
            return list;
    return nullptr;
}

// --- Controls

void CRecordListView::DoDataExchange(CDataExchange *exchange) {
    CBarDialogView::DoDataExchange(exchange);
    DDX_Control(exchange, kViewLabel, m_viewLabel);
    DDX_Control(exchange, kViewCombo, m_viewCombo);
    DDX_Control(exchange, kFindBoxId, m_findBox);
    if (m_list.m_hWnd)
        return;
    m_list.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, {}, this, kList);
    m_list.SetWindowText(ExpandTerms("~Animals~")); // for a screen reader
    m_hints.SetHint(&m_viewCombo,
                    "Click here to order the records differently. To ~customise~ the record ordering, use the "
                    "options on the Index menu.");
    m_hints.SetHint(&m_findBox,
                    "Use this box to quickly search for records by name. Just start typing the name into this "
                    "box and ~AppName~ immediately moves to the first record starting with that name.");
}

void CRecordListView::EnsureControlsCreated() {
    if (!m_needsDataLoad)
        return;
    m_needsDataLoad = FALSE;
    UpdateData(FALSE);
    m_register->m_indexes.m_hasChanged = TRUE;
}

// The Find box takes the width that is left.
BOOL CRecordListView::LayoutContent(const CRect &area) {
    if (!m_list.m_hWnd)
        return FALSE;
    CRect combo = m_viewCombo.GetWindowRect(), find = m_findBox.GetWindowRect();
    ScreenToClient(&combo);
    ScreenToClient(&find);
    m_findBox.MoveWindow(find.left, find.top, area.right - find.left, find.Height());
    CRect label = m_viewLabel.GetWindowRect();
    ScreenToClient(&label);
    m_viewLabel.MoveWindow({label.left, combo.top, combo.left - 1, combo.bottom});
    m_list.MoveWindow({area.left, std::max(combo.bottom, find.bottom) + 2, area.right, area.bottom});
    return TRUE;
}

bool CRecordListView::FillViewCombo() {
    const CValueScope filling(m_isFillingCombo, true);
    m_list.SetIndex(nullptr);
    ClearFindBox();
    const CListComboAdapter items = m_viewCombo.Items();
    items.ResetContent();
    for (int i = 0; i < m_register->m_indexes.GetSize(); ++i) {
        CRegisterIndex &index = m_register->m_indexes[i];
        if (!index.m_immediate && !index.m_displayName.IsEmpty())
            items.AddItemWithData(ExpandTerms(index.m_displayName), index.m_kindNumber, std::intptr_t(&index));
    }
    CRegisterIndex *shown = m_register->FindIndex(m_register->GetIndexesSetting());
    if (shown && shown->m_name == kSearchResultsIndex && shown->m_filter.m_conditions.IsEmpty())
        shown = nullptr; // the search was not saved with the database
    if (!shown && (shown = m_register->FindIndex({})))
        m_register->SetIndexesSetting({});
    if (shown)
        SelectInViewCombo(shown);
    return shown;
}

void CRecordListView::SelectInViewCombo(const CRegisterIndex *index) {
    const CValueScope filling(m_isFillingCombo, true);
    m_viewCombo.Items().SelectItemData(-1, std::intptr_t(index));
}

void CRecordListView::OnViewChosen() {
    if (m_isFillingCombo)
        return;
    if (DesignModeOn) {
        FormDesignNotFinishedMessage();
        return SelectInViewCombo(GetCurrentIndex());
    }
    const auto *index = reinterpret_cast<CRegisterIndex *>(m_viewCombo.Items().GetSelectedData(0));
    if (!index)
        return;
    ClearFindBox();
    m_register->SetIndexesSetting(index->m_name);
    OnUpdate(nullptr, kEverythingChanged, nullptr);
}

// --- What is shown

void CRecordListView::OnUpdate(CDocumentView *sender, LPARAM hint, CObject *object) {
    if (!m_register)
        return;
    EnsureControlsCreated();
    if (std::exchange(m_register->m_indexes.m_hasChanged, FALSE) && !FillViewCombo()) {
        m_register->m_indexes.m_hasChanged = TRUE; // none yet: the next update tries again
        m_list.ShowCurrent(FALSE);
        UpdateStatusText();
        TellFormPane();
        return;
    }
    m_indexName = m_register->GetIndexesSetting();
    m_list.SetIndex(GetCurrentIndex(), kSettingsKey);
    SyncSelection();
    CBarDialogView::OnUpdate(sender, hint, object);
}

void CRecordListView::SelectRecord(int recordNo, BOOL centre) {
    GetCurrentIndex()->SavePosition(recordNo);
    SyncSelection(centre);
}

void CRecordListView::SyncSelection(BOOL centre) {
    m_list.ResolveCurrent();
    m_list.ShowCurrent(centre);
    UpdateStatusText();
    NotePlace();
}

void CRecordListView::NotePlace() {
    TellFormPane();
    GetRegisters().m_history.RecordHistoryPosition(GetShownPlace());
}

void CRecordListView::SetFormPane(CFormViewPane *pane) { m_formPane = pane; }
CFormViewPane *CRecordListView::GetFormPaneWindow() const { return m_formPane.Get(); }

void CRecordListView::TellFormPane() {
    if (m_formPane)
        m_formPane->SetRecord(m_register, m_list.GetIndex(), GetCurrentRecordNo());
}

// " 3/10 dogs: born 2003"
void CRecordListView::UpdateStatusText() {
    CString text;
    if (const CRegisterIndex *index = GetCurrentIndex()) {
        const int count = m_register->GetRecordCount(), shown = index->m_entries.GetSize();
        const CRecordSchema &schema = m_register->Schema();
        text.Format(shown == count ? " %d" : " %d/%d", shown, count);
        text += " " + (count == 1 ? schema.m_singular : schema.m_plural);
        if (!index->m_searchName.IsEmpty())
            text += ": " + index->m_searchName;
    }
    SetStatusText(text);
}

void CRecordListView::OnCaretChange(NMHDR *, LRESULT *) { NotePlace(); }

CRecordHistoryElement CRecordListView::GetShownPlace() const {
    return {m_register->GetId(), m_indexName, GetCurrentRecordNo()};
}

static bool ConfirmOtherIndex(int recordNo, const CRegisterIndex &shown, const CRegisterIndex &other) {
    CRegister &reg = shown.GetRegister();
    const char *const kind = reg.Schema().m_singular;
    return AskYesNo("PromptGotoNonActiveIndex", 0,
                    "The %s '%s' is not included in the active %s index, '%s'.\n\nIf you proceed to this record, "
                    "~AppName~ will automatically display the '%s' index.\n\nDo you want to continue?",
                    kind, reg.GetRecordTitle(recordNo).GetString(), kind, ExpandTerms(shown.m_displayName).GetString(),
                    ExpandTerms(other.m_displayName).GetString());
}

BOOL CRecordListView::GoToRecord(const CString *indexName, int recordNo) {
    CRegisterIndex *const shown = GetCurrentIndex();
    if (!shown)
        return FALSE;
    CRegisterIndex *target = indexName ? m_register->FindIndex(*indexName) : shown;
    if (recordNo != kNoRecord && (!target || target->FindRecordPosition(recordNo) < 0))
        target = m_register->FindIndex({});
    if (!target)
        return FALSE;
    if (target != shown) {
        if (!indexName && shown->m_name != kSearchResultsIndex && !ConfirmOtherIndex(recordNo, *shown, *target))
            return FALSE;
        m_register->SetIndexesSetting(target->m_name);
        SelectInViewCombo(target);
    }
    target->SavePosition(recordNo);
    OnUpdate(nullptr, kEverythingChanged, nullptr);
    FocusList();
    return TRUE;
}
