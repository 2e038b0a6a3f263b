/*
 * Edits an import layout, which finds its fields either by their order between delimiters or by
 * their column positions. The two radio buttons switch the field chooser between these modes and
 * decide whether the delimiter and quote controls are enabled. On saving, the mode is read first,
 * then the characters and fields, and for fixed width the positions are checked last.
 */
#include "exchange/text/import/import_layout_dlg.h"

#include "core/program/messages.h"
#include "exchange/text/layout_characters.h"
#include "platform/window/dialogs/data_exchange.h"

#include <algorithm>

namespace {

enum : int { kDelimited = 39767, kFixedWidth = 39773, kIgnoreHeader = 39780 };
constexpr CLayoutCharacterControls kCharacters{39772, 39771, 39776, 39778};

CFieldIdArray ListOfferedFields(const CRegister &reg) {
    CFieldIdArray fields = BuildImportTargetFields(reg);
    // Offered in addition to the real targets, so that a column of the text can be passed over.
    fields.Add(field::Ignored);
    return fields;
}

CImportField::Flags GetFlags(bool isDelimited) { return isDelimited ? CImportField::ByOrder : CImportField::ByColumns; }

} // namespace

const CMessageMap CImportLayoutDlg::messageMap{&CMyDialog::messageMap,
                                               {
                                                   on::Command<&CImportLayoutDlg::OnModeChanged>(kDelimited),
                                                   on::Command<&CImportLayoutDlg::OnModeChanged>(kFixedWidth),
                                               }};

CImportLayoutDlg::CImportLayoutDlg(CImportLayout &layout, CRegister &reg, const CString &title, CWnd *parent)
    : CConfigItemDlg(layout, 540, title, parent),
      m_fields(reg, ListOfferedFields(reg), GetFlags(layout.m_isDelimited)) {
    // The radio buttons take this as a number, so anything but 0 becomes 1.
    layout.m_isDelimited = layout.m_isDelimited != FALSE;
}

BOOL CImportLayoutDlg::OnInitDialog() {
    CMyDialog::OnInitDialog();
    UpdateControlStates();
    m_fields.FocusAvailable();
    // FALSE keeps the focus that was just set; with TRUE the system would move it to the default
    // control.
    return FALSE;
}

void CImportLayoutDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    // Counting starts at the fixed-width button: 0 is fixed width, 1 is delimited. The next line
    // already needs the new value.
    DDX_Radio(exchange, kFixedWidth, m_item.m_isDelimited);
    kCharacters.DoDataExchange(exchange, m_item, m_item.m_isDelimited);
    DDX_Check(exchange, kIgnoreHeader, m_item.m_ignoreHeader);
    m_fields.DoDataExchange(exchange, m_item.m_fields, false);
    if (exchange->m_bSaveAndValidate && !m_item.m_isDelimited)
        CheckPositions(exchange);
}

void CImportLayoutDlg::CheckPositions(CDataExchange *exchange) {
    std::vector<CImportField> fields = m_fields.GetChosenFields();
    std::erase_if(fields, [](const CImportField &field) { return field.IsIgnored(); });
    // Each field is compared only with those before it, so a pair is found once, at the later
    // field. A field at column 1 with width 10 covers 1 to 10: another at 10 overlaps, as 10 < 11,
    // but one at 11 doesn't.
    for (auto field = fields.begin(); field != fields.end(); ++field) {
        const auto overlaps = [&](const CImportField &other) {
            return other.m_column < field->m_column + field->m_width &&
                   field->m_column < other.m_column + other.m_width;
        };
        if (!field->HasValidColumns())
            WarningBox(nullptr, 0, "The '%s' field position is not valid", field->GetName(":").GetString());
        else if (std::any_of(fields.begin(), field, overlaps))
            WarningBox(nullptr, 0, "The '%s' field overlaps with another field", field->GetName(":").GetString());
        else
            continue;
        exchange->Fail();
    }
}

// The button tells the mode at once, while the layout learns it only with the next exchange.
bool CImportLayoutDlg::IsDelimitedChosen() const { return IsDlgButtonChecked(kDelimited); }

void CImportLayoutDlg::OnModeChanged() { m_fields.SetFlags(GetFlags(IsDelimitedChosen())); }

void CImportLayoutDlg::UpdateControlStates() { kCharacters.Enable(*this, IsDelimitedChosen()); }
