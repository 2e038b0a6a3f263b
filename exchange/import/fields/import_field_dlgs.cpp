/*
 * Lets the user edit where an import field lies in its source and how its text is read.
 * CImportField::Edit picks a dialog by the class of the value type, lends it a copy of the column
 * data and takes that back after OK. The base dialog exchanges the place, either column and width
 * or a tag. The derived dialogs call it first and then translate m_format to and from their own
 * controls. Characters that separate the parts of a stored text are refused on saving.
 */
#include "exchange/import/fields/import_field_dlgs.h"

#include "core/program/messages.h"
#include "core/texts/texts.h"
#include "db/register.h"
#include "fields/date/date_field_value.h"
#include "fields/entry/format_combos.h"
#include "fields/plain/date_formats.h"
#include "fields/text/text_field_value.h"
#include "ui/framework/dialogs/decimal_exchange.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/dialogs/text_limits.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>

namespace {

enum : int { kColumnEdit = 39741, kColumnLabel, kColumnSpin, kWidthEdit = 39752, kWidthLabel, kWidthSpin };
// Each is the first of three consecutive ids, one for each state: the edits are 39737 to 39739,
// the labels 39748 to 39750.
enum : int { kFirstPatternEdit = 39737, kFirstPatternLabel = 39748 };
enum : int { kDateFormatList = 39740 };
enum : int { kFirstCase = 39744, kLookupEdit, kLookupButton, kLookupLabel, kSplitLabel, kSplitEdit = 39751 };

void Refuse(CDataExchange *exchange, const char *text) {
    WarningBox(nullptr, 0, "%s", text);
    exchange->Fail();
}

void DDX_SpinNumber(CDataExchange *exchange, int id, int &number, int most) {
    DDX_Text(exchange, id, number);
    DDX_SpinRange(exchange, id, 1, most);
    // The range is checked on saving only. A column that is not set yet is 0, which has to load
    // although the least number accepted is 1.
    if (exchange->m_bSaveAndValidate)
        DDV_MinMaxInt(exchange, number, 1, most);
}

// Classes of values whose format has its own dialog. A class without a row here gets the plain
// template, which edits the place alone.
constexpr struct {
    FieldClass type;
    CImportFieldBaseDlg *(*create)(CWnd *parent, const CFieldRegister &reg, int fieldId);
} kDialogs[] = {
    {FieldClass::Boolean,
     [](CWnd *parent, const CFieldRegister &reg, int fieldId) -> CImportFieldBaseDlg * {
         return new CImportFieldDlg(parent, reg.Schema().ChoiceTexts(fieldId), reg.Schema().ImportPatterns(fieldId));
     }},
    {FieldClass::Date,
     [](CWnd *parent, const CFieldRegister &, int) -> CImportFieldBaseDlg * {
         return new CImportDateFieldDlg(parent);
     }},
    {FieldClass::Text,
     [](CWnd *parent, const CFieldRegister &reg, int fieldId) -> CImportFieldBaseDlg * {
         return new CImportTextFieldDlg(parent, CTextFieldValue::IsMultilineField(reg, fieldId));
     }},
};

// The caller owns the dialog returned. The register must be the one that holds the value, since
// choice texts and patterns are looked up there by the id of the type.
CImportFieldBaseDlg *CreateDialog(const CFieldValue &type, CWnd *parent, const CFieldRegister &reg) {
    for (const auto &row : kDialogs)
        if (row.type == type.GetClass())
            return row.create(parent, reg, type.m_fieldId);
    return new CImportFieldBaseDlg(CImportFieldBaseDlg::kPlainTemplate, parent);
}

} // namespace

BOOL CImportField::Edit(Flags flags, CWnd *parent) {
    const std::unique_ptr<CImportFieldBaseDlg> dialog(CreateDialog(*m_type, parent, GetValueRegister()));
    // In a source read by order the place is the position in the list, and the plain template has
    // no format, so there is nothing to ask. TRUE lets the caller carry on as after OK.
    if (flags == ByOrder && dialog->GetTemplateId() == CImportFieldBaseDlg::kPlainTemplate)
        return TRUE;
    dialog->m_flags = flags;
    // Copies the CImportColumn part only. The dialog works on that copy, so leaving it without OK
    // changes nothing here.
    dialog->m_column = *this;
    if (dialog->DoModal() != IDOK)
        return FALSE;
    // The qualified operator assigns the base part and leaves the register and the type alone.
    CImportColumn::operator=(dialog->m_column);
    return TRUE;
}

// --- The place

BOOL CImportFieldBaseDlg::OnInitDialog() {
    // The controls are arranged before the base call, which loads the values into them.
    if (m_flags == CImportField::ByTag)
        MakeRoomForTag();
    else
        for (int id : {kColumnLabel, kColumnEdit, kColumnSpin, kWidthLabel, kWidthEdit, kWidthSpin})
            EnableDlgItemOf(this, id, m_flags == CImportField::ByColumns);
    return CMyDialog::OnInitDialog();
}

void CImportFieldBaseDlg::MakeRoomForTag() {
    CWnd &edit = *GetDlgItem(kColumnEdit);
    CRect rect = GetWindowRectInParent(&edit);
    // The tag edit takes over the room up to the right end of the width spin, so that edge must be
    // read before the loop destroys the spin.
    rect.right = GetWindowRectInParent(GetDlgItem(kWidthSpin)).right;
    for (int id : {kColumnSpin, kWidthLabel, kWidthEdit, kWidthSpin})
        GetDlgItem(id)->DestroyWindow();
    SetDlgItemText(kColumnLabel, "GEDCOM Tag:");
    // With ES_NUMBER the edit would take digits only, and a tag such as BIRT could not be typed.
    edit.ModifyStyle(ES_NUMBER, 0);
    edit.MoveWindow(rect);
}

void CImportFieldBaseDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    if (m_flags == CImportField::ByTag) {
        DDX_TextLength(exchange, kColumnEdit, m_column.m_tag, 1, kMostTextLength);
        if (exchange->m_bSaveAndValidate && m_column.m_tag.Find(';') >= 0) // it would end the tag where it is stored
            Refuse(exchange, "You may not use the ; character here");
    }
    // Past this point the spins are used. They are gone when editing by tag, and disabled when the
    // order gives the place.
    if (m_flags != CImportField::ByColumns)
        return;
    DDX_SpinNumber(exchange, kColumnEdit, m_column.m_column, CImportColumn::kMostLineLength - 1);
    DDX_SpinNumber(exchange, kWidthEdit, m_column.m_width, CImportColumn::kMostWidth);
    // Column and width can each be in range and still reach past the end of the line together, so
    // the pair is checked as well.
    if (exchange->m_bSaveAndValidate && !m_column.HasValidColumns()) {
        WarningBox(nullptr, 0, "This field extends beyond the maximum line length of %d",
                   CImportColumn::kMostLineLength);
        exchange->Fail();
    }
}

// --- Two states

static constexpr int kStates = 3;

CImportFieldDlg::CImportFieldDlg(CWnd *parent, const CStringArray &choiceTexts, const CStringArray &defaultPatterns)
    : CImportFieldBaseDlg(534, parent), m_choiceTexts(choiceTexts), m_patterns(defaultPatterns) {
    // Makes the index of each state valid even if the schema gives fewer than three texts; the
    // added ones are empty.
    m_choiceTexts.SetSize(kStates);
    m_patterns.SetSize(kStates);
}

BOOL CImportFieldDlg::OnInitDialog() {
    CStringArray given;
    // The format holds the patterns of the states with colons between them. Empty items are kept
    // so that the others stay in place: "F::X" replaces the first and third default and leaves the
    // second. This must precede the base call, which shows m_patterns.
    SplitText(m_column.m_format, given, ":", kKeepEmptyItems, kStates);
    for (int state = 0; state < given.GetSize(); ++state)
        if (!given[state].IsEmpty())
            m_patterns[state] = given[state];
    const BOOL result = CImportFieldBaseDlg::OnInitDialog();
    for (int state = 0; state < kStates; ++state) {
        const int label = kFirstPatternLabel + state;
        // The label in the template contains %s, where the text of the state goes. An & is taken
        // out because a label would show it as the mark of an access key.
        SetDlgItemText(label, ReplaceAll(GetDlgItemText(label), "%s", ReplaceChar(m_choiceTexts[state], '&', "")));
    }
    return result;
}

void CImportFieldDlg::DoDataExchange(CDataExchange *exchange) {
    constexpr int kMostCharacters = 255;
    CImportFieldBaseDlg::DoDataExchange(exchange);
    for (int state = 0; state < kStates; ++state) {
        // The first two states need at least one character, while the third may stay empty.
        DDX_TextLength(exchange, kFirstPatternEdit + state, m_patterns[state], state < 2 ? 1 : 0, kMostCharacters);
        if (exchange->m_bSaveAndValidate && m_patterns[state].Find(':') >= 0)
            Refuse(exchange, "Colon character not allowed here");
    }
    if (!exchange->m_bSaveAndValidate)
        return;
    // Built anew from the edits, so the old text must go first. The patterns F, M and ? give
    // "F:M:?".
    m_column.m_format.Empty();
    for (const CString &patterns : m_patterns)
        AppendWithSeparator(m_column.m_format, patterns, ":");
}

// --- Dates

CImportDateFieldDlg::CImportDateFieldDlg(CWnd *parent) : CImportFieldBaseDlg(535, parent) {}

void CImportDateFieldDlg::DoDataExchange(CDataExchange *exchange) {
    CImportFieldBaseDlg::DoDataExchange(exchange);
    // These lines run in both directions. When loading, the format goes through the combo
    // unchanged and is written back to the dialog's copy; when saving, the combo supplies the new
    // one.
    CString format = ParseDateImportFormat(m_column.m_format);
    DDX_DateFormatCombo(exchange, kDateFormatList, format, GetInputDateFormats());
    m_column.m_format = MakeDateImportFormat(format);
}

// --- Texts

CImportTextFieldDlg::CImportTextFieldDlg(CWnd *parent, bool isMultiline)
    : CImportFieldBaseDlg(536, parent), m_isMultiline(isMultiline) {}

// A field with several lines can be split, and one with a single line can use a lookup table. The
// controls of the other choice are disabled.
BOOL CImportTextFieldDlg::OnInitDialog() {
    for (int id : {kSplitLabel, kSplitEdit})
        EnableDlgItemOf(this, id, m_isMultiline);
    for (int id : {kLookupLabel, kLookupEdit, kLookupButton})
        EnableDlgItemOf(this, id, !m_isMultiline);
    return CImportFieldBaseDlg::OnInitDialog();
}

void CImportTextFieldDlg::DoDataExchange(CDataExchange *exchange) {
    CImportFieldBaseDlg::DoDataExchange(exchange);
    CTextImportOptions options = CTextFieldValue::ParseImportOptions(m_column.m_format);
    DDX_RadioOffset(kCaseUnchanged, kCaseToggle, exchange, kFirstCase, options.caseMode);
    // For a single line the split character is not exchanged and stays as it was parsed. The limit
    // of one character makes the comparison with a lone comma below sufficient.
    if (m_isMultiline)
        DDX_TextLength(exchange, kSplitEdit, options.split, 0, 1);
    if (exchange->m_bSaveAndValidate && options.split == ",") // it divides the options where they are stored
        Refuse(exchange, "You may not use the , character here");
    DDX_FileEditCreate(exchange, kLookupEdit, m_lookupButton,
                       "This is the name of a text file that holds a lookup table, and is useful if you need to "
                       "transform field values prior to adding them to your database. Click the Help button for more "
                       "information.",
                       kTextFile, {.title = "Lookup Table"});
    DDX_Path(exchange, kLookupEdit, options.lookupFile, kTextFile, {}, kIsFile);
    // The options are parsed afresh in each exchange, so what the controls gave must be put back
    // into the format here or it is lost.
    m_column.m_format = CTextFieldValue::BuildImportOptions(options);
}
