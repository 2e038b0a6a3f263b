/*
 * Enters a litter through two dialogs that AddLitter runs in turn. The first collects father,
 * mother and date of birth in a CLitter, inside a transaction that is committed only after OK. The
 * second takes a copy of that CLitter, lists the matching animals through a temporary index and
 * presets the shared fields of those added there. The index stays in the register from that
 * dialog's constructor to its destructor.
 */
#include "recordui/litter/litter_dialogs.h"

#include "core/program/messages.h"
#include "core/program/preferences.h"
#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "db/registers_document.h"
#include "db/transaction.h"
#include "fields/base/field_value_ptr.h"
#include "fields/date/date_field_value.h"
#include "fields/links/reference_field_value.h"
#include "platform/window/dialogs/data_exchange.h"
#include "records/animal_record.h"
#include "records/read_field.h"
#include "records/record_window_flags.h"
#include "recordui/window/record_sheet.h"

namespace {

enum : int { kHeading = 41733, kBorn, kFather, kMother };

void ExchangeParent(CDataExchange *exchange, CParentLink &link, int controlId, int &recordNo, const char *word) {
    const CString label = ExpandTerms(word);
    link.Exchange(exchange, controlId, recordNo, label);
    // A missing parent is refused only when the dialog is being saved; filling the controls with
    // kNoRecord is normal, as the dialog usually opens without parents.
    if (exchange->m_bSaveAndValidate && recordNo == kNoRecord) {
        WarningBox(nullptr, 0, "You must specify the %s.", label.GetString());
        exchange->Fail();
    }
}

} // namespace

// --- Parents and date

CAddLitterDlg::CAddLitterDlg(CWnd *parent, CRegister &animals)
    : CRecordLinkDlg(897, parent), m_document(animals.GetDocument()) {
    const auto setUp = [&](CParentLink &link, const char *noneText, const char *hint) {
        // The address tells which of the two links is being set up: true for the father, false for
        // the mother.
        CRecordLink::COptions options = CParentLink::MakeOptions(&link == &m_father);
        options.noneText = ExpandTerms(noneText);
        link.Init(animals, options);
        link.m_hintPrefix = hint;
        AddLink(link);
    };
    setUp(m_father, "~Father~ unknown.", "Click here to select the ~father~ of the ~children~ in this ~litter~.");
    setUp(m_mother, "~Mother~ unknown.", "Click here to select the ~mother~ of the ~children~ in this ~litter~.");
}

BOOL CAddLitterDlg::OnInitDialog() {
    const BOOL result = CRecordLinkDlg::OnInitDialog();
    m_father.Layout();
    m_mother.Layout();
    UpdateControlStates();
    return result;
}

void CAddLitterDlg::OnCancel() {
    // Parents added or changed from this dialog are pending in the transaction, so leaving asks
    // first. Without pending changes there is no question, and a refusal keeps the dialog open.
    if (m_document.GetPendingChangeCount() == 0 || ConfirmLoss())
        CRecordLinkDlg::OnCancel();
}

void CAddLitterDlg::DoDataExchange(CDataExchange *exchange) {
    CRecordLinkDlg::DoDataExchange(exchange);
    DDX_DateButton(exchange, kBorn, m_dateButton,
                   "This is where you enter the ~dateofbirth~ of the ~children~ in this ~litter~.");
    DDX_Date(exchange, kBorn, m_litter.born, kDateRequired);
    ExchangeParent(exchange, m_father, kFather, m_litter.father, "~father~");
    ExchangeParent(exchange, m_mother, kMother, m_litter.mother, "~mother~");
}

// --- Its dogs

CLitterMatesDlg::CLitterMatesDlg(CWnd *parent, CRegister &animals, const CLitter &litter)
    : CLinkedRecordsDlg(896, parent, animals), m_litter(litter) {
    m_settingsKey = "littermatesdlg";
    CRegisterIndex *source = nullptr;
    if (auto index = CreateLittermatesIndex(animals, litter.father, litter.mother, litter.born, source)) {
        animals.m_indexes.Remove(index->m_name, FALSE); // it is in the file when a session has ended under this dialog
        // The register's list takes over the index and m_index only points into it. It is added
        // unbuilt and then filled from the source that CreateLittermatesIndex has chosen. Without
        // an index, m_index stays null and OnInitDialog ends the dialog.
        m_index = &animals.m_indexes.Add(std::move(index), CIndexList::DontBuild | CIndexList::DontMarkModified);
        m_index->Rebuild(source);
        SetupPresets();
    }
}

// The name is copied before the call because it belongs to the very index that is being removed.
CLitterMatesDlg::~CLitterMatesDlg() {
    if (m_index)
        m_register.m_indexes.Remove(CString(m_index->m_name), FALSE);
}

// Who owns the mother has bred the litter, and owns it at first.
void CLitterMatesDlg::SetupPresets() {
    const auto presetLink = [this](int fieldId, int recordNo) {
        m_presets.Add(std::make_unique<CReferenceFieldValue>(fieldId, recordNo));
    };
    m_windowFlags = kWithoutAncestors | kBirthDateFixed;
    m_presets.Add(std::make_unique<CDateFieldValue>(field::DateOfBirth, m_litter.born));
    presetLink(field::Father, m_litter.father);
    presetLink(field::Mother, m_litter.mother);

    // If the mother belongs to record 12, five values are preset: date, father, mother, and 12 as
    // both breeder and owner. Without an owner it is the first three, and the breeder is not
    // fixed.
    if (const int owner = ReadLink(m_register, m_litter.mother, field::Owner); owner != kNoRecord) {
        m_windowFlags |= kBreederFixed | kNoAutomaticBreeder;
        presetLink(field::Breeder, owner);
        presetLink(field::Owner, owner);
    }
}

BOOL CLitterMatesDlg::OnInitDialog() {
    // This must come before the base class, which needs m_index to be set.
    if (!m_index) {
        EndDialog(IDABORT);
        return FALSE;
    }
    const BOOL result = CLinkedRecordsDlg::OnInitDialog();
    const CString title = m_register.GetRecordTitle(m_litter.father) + " x " +
                          m_register.GetRecordTitle(m_litter.mother) + ", " +
                          m_litter.born.Format(g_strOutputDateFormat);
    SetDlgItemText(kHeading, ReplaceAll(GetDlgItemText(kHeading), "%s", title));
    return result;
}

BOOL AddLitter(CRegister &animals, int proposedParent) {
    CAddLitterDlg dialog(nullptr, animals);
    // A flag other than 0 proposes the animal as father, 0 as mother; with unknown sex it is not
    // proposed at all.
    if (proposedParent != kNoRecord)
        if (const int isMale = animals.GetRecord(proposedParent).GetFlag(field::Sex); isMale != CRecord::kUnknown)
            (isMale ? dialog.m_litter.father : dialog.m_litter.mother) = proposedParent;

    // Opened before the dialog, so that parents created in it belong to the transaction; the
    // return on cancelling skips the commit.
    CTransaction transaction(animals.GetDocument());
    if (dialog.DoModal() != IDOK)
        return FALSE;
    transaction.Commit();
    // The litter counts as added whatever this dialog returns, even IDABORT.
    CLitterMatesDlg(nullptr, animals, dialog.m_litter).DoModal();
    return TRUE;
}
