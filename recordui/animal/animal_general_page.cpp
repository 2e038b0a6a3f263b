/*
 * Binds the controls of a dog's main page to the fields of its record and lets the name and the
 * two contact links fill each other in. Typing a name runs OnNameChange and
 * AutoSetBreederAndOwner, which look for kennel names at both ends and set breeder and owner where
 * FollowsTyping permits. The other way round, choosing a breeder reaches OnLinkChanged, which
 * begins an empty name with the kennel's. m_isExchanging keeps the first path quiet while
 * DoDataExchange moves values between record and controls.
 */
#include "recordui/animal/animal_general_page.h"

#include "core/program/messages.h"
#include "core/program/preferences.h"
#include "core/texts/texts.h"
#include "db/register.h"
#include "fields/base/field_value_ptr.h"
#include "platform/data/base/checked_cast.h"
#include "platform/data/base/scopes.h"
#include "platform/window/dialogs/data_exchange.h"
#include "records/animal_transient_state.h"
#include "records/contact_transient_state.h"
#include "records/index_names.h"
#include "records/read_field.h"
#include "records/record_window_flags.h"
#include "recordui/animal/kennel_names.h"
#include "recordui/window/record_sheet.h"
#include "recordui/window/text_bindings.h"
#include "recordui/window/value_bindings.h"
#include "ui/framework/dialogs/dialog_exchange.h"

namespace {

// Controls addressed by name. kSetFromKennelNames is a button without a field, so it has no
// binding in the constructor.
enum : int {
    kName = 39016,
    kFirstSex = 39014,
    kBorn = 39012,
    kBreeder = 41192,
    kOwner = 39018,
    kSetFromKennelNames = 41197,
};

// Describes to the user what AutoSetBreederAndOwner and FollowsTyping do, so a change of their
// rules must be carried over here and into kOwnerHint.
constexpr const char *kBreederHint =
    "NOTE: in some cases you may find that ~AppName~ will automatically set the ~breeder~ as you type in the "
    "~animal~'s name. This happens when the name starts with a ~recognised~ ~cattery~ name (i.e. used as a prefix). "
    "The contact associated with that ~cattery~ name is automatically set to be the ~breeder~, unless you have already "
    "set the ~breeder~ manually.\r\n\r\nA similar technique can be used to set the ~owner~ by detecting a ~recognised~ "
    "~cattery~ name as an affix.";
// The last paragraph is about g_bAssumeBreederIsOwner, which lets the owner follow the breeder
// when no affix is found.
constexpr const char *kOwnerHint =
    "NOTE: in some cases you may find that ~AppName~ will automatically set the ~owner~ as you type in the ~animal~'s "
    "name. This happens when the name ends with a ~recognised~ ~cattery~ name (i.e. used as an affix). The contact "
    "associated with that ~cattery~ name is automatically set to be the ~owner~, unless you have already set the "
    "~owner~ manually.\r\n\r\nA similar technique can be used to set the ~breeder~ by detecting a ~recognised~ "
    "~cattery~ name as a prefix.\r\n\r\nIf you enter ~aanimal~'s name that has a ~recognised~ ~cattery~ as prefix but "
    "no ~recognised~ affix, then both the ~breeder~ AND ~owner~ will normally be set to the same contact. The logic is "
    "that in many cases the ~breeder~ and the ~owner~ will be the same. You can disable this if you don't like it - "
    "select Preferences from the Configure menu and click onto the Misc tab.";

class CSexBinding : public CFlagRadiosBinding {
public:
    using CFlagRadiosBinding::CFlagRadiosBinding;

    // The base goes first, so that the question is put about the value just chosen and not about
    // the one before. It is asked only on saving; any answer but yes fails the exchange, and the
    // sex can still be entered.
    void Exchange(CDataExchange *exchange) override {
        CFlagRadiosBinding::Exchange(exchange);
        if (exchange->m_bSaveAndValidate && GetRecord().IsFieldEmpty(m_fieldId) &&
            !AskYesNoDefaultNo(
                nullptr, 0,
                "You have not specified the sex of this ~animal~.\n\nDid you mean to leave the sex as unknown?"))
            exchange->Fail();
    }
};

} // namespace

const CMessageMap CAnimalGeneralPage::messageMap{
    &GetLinkMessageMap(),
    {
        on::Control<&CAnimalGeneralPage::OnNameChange>(EN_CHANGE, kName),
        on::Control<&CAnimalGeneralPage::OnSetFromKennelNames>(BN_CLICKED, kSetFromKennelNames),
        on::Message<&CAnimalGeneralPage::OnLinkChanged>(WM_RECORDLINKCHANGED),
    }};

CAnimalGeneralPage::CAnimalGeneralPage(CRecordSheet &window) : CRecordPage(window, 402) {
    auto &dogs = checked_cast<CAnimalTransientState &>(GetRecord().GetRegister().GetTransientState());
    // Wraps a list getter in a function that the combo binding calls when it wants the items, so
    // the list is not read here. It keeps a reference to the register's transient state, which
    // must outlive the binding.
    const auto inUse = [&dogs](auto list) { return [&dogs, list] { return CComboBinding::CItems{(dogs.*list)()}; }; };
    const CRecordLink::COptions anyContact{.mainIndex = kUniqueIndex};

    Bind<CTextBinding>(kName, field::Name);
    Bind<CFlagRadiosBinding>(39017, field::Status);
    Bind<CSexBinding>(kFirstSex, field::Sex);
    Bind<CTextBinding>(41067, field::StudBookNo);
    Bind<CDateBinding>(kBorn, field::DateOfBirth);
    Bind<CLinkBinding>(kBreeder, field::Breeder, m_breeder, anyContact);
    Bind<CLinkBinding>(kOwner, field::Owner, m_owner, anyContact);
    Bind<CComboBinding>(41740, field::Title, inUse(&CAnimalTransientState::GetTitles));
    Bind<CComboBinding>(41741, field::Breed, inUse(&CAnimalTransientState::GetBreeds));
    Bind<CComboBinding>(41742, field::Variety, inUse(&CAnimalTransientState::GetVarieties));
    Bind<CTextBinding>(41743, field::Tattoo);
    Bind<CTextBinding>(41748, field::RegistrationNo);
    Bind<CTextBinding>(41749, field::HipScore);
    Bind<CTextBinding>(41750, field::OfaNumber);
    Bind<CTextBinding>(41751, field::CerfNumber);
    Bind<CTextBinding>(41754, field::ElbowScore);
    Bind<CTextBinding>(41755, field::DnaProfile);
    Bind<CPictureFileBinding>(41756, field::Picture, 41757, "Photo");

    m_breeder.m_hintSuffix = kBreederHint;
    // FollowsTyping reads m_isEnabled too, so a breeder given by the caller is not replaced while
    // a name is typed.
    m_breeder.m_isEnabled = !window.HasFlag(kBreederFixed);
    m_owner.m_hintSuffix = kOwnerHint;
    m_owner.m_isEnabled = !window.HasFlag(kOwnerFixed);
}

BOOL CAnimalGeneralPage::OnInitDialog() {
    // The base comes first: the steps below look up controls and measure the name boxes of both
    // links, which must exist by then.
    const BOOL result = CRecordPage::OnInitDialog();
    // The window that follows the date box belongs to it and is switched along with it, so the
    // order of controls in the dialog matters here.
    for (CWnd *control : {GetDlgItem(kBorn), GetDlgItem(kBorn)->GetNextWindow()})
        control->EnableWindow(!m_window.HasFlag(kBirthDateFixed));
    EnableRadioGroup(this, kFirstSex, !m_window.HasFlag(kSexFixed));
    SetUpKennelButton();
    UpdateControlStates();
    return result;
}

// As high as the frames of both links.
void CAnimalGeneralPage::SetUpKennelButton() {
    CWnd &button = *GetDlgItem(kSetFromKennelNames);
    m_hints.SetHint(&button, "Click this button to force ~AppName~ to re-'compute' the ~breeder~ and/or ~owner~ by "
                             "examining the ~animal~'s name for ~recognised~ ~cattery~ names used as prefix/affix.");
    CRect rect = button.GetWindowRect();
    rect.top = m_breeder.m_nameBox.GetWindowRect().top - 2;
    rect.bottom = m_owner.m_nameBox.GetWindowRect().bottom + 2;
    // The rectangles above are in screen coordinates, while MoveWindow takes those of the parent's
    // client area.
    ScreenToClient(&rect);
    button.MoveWindow(rect);
}

void CAnimalGeneralPage::DoDataExchange(CDataExchange *exchange) {
    // Filling the name box raises EN_CHANGE just as typing does. Without this mark, merely loading
    // a record would search its name for kennels and could set its links.
    const CValueScope exchanging(m_isExchanging, true);
    CRecordPage::DoDataExchange(exchange);
}

// --- Kennel names

void CAnimalGeneralPage::OnNameChange() {
    if (!m_isExchanging)
        AutoSetBreederAndOwner(false);
}

// What the user has chosen, now or long ago, stays; in a copied dog too. What a dog without a name begins with was
// only proposed, for its litter.
bool CAnimalGeneralPage::FollowsTyping(const CContactLink &link, int fieldId, int forbiddingFlag) const {
    // Asks for the values the window started with, not the present ones. A dog that came with both
    // name and breeder keeps that breeder while its name is edited; one that came with a breeder
    // but no name gets another as soon as the typed name begins with a known kennel. An empty link
    // follows even after the user has changed it.
    const auto hadValue = [this](int field) { return m_window.GetStartingValue(field).HasValue(); };
    return link.m_isEnabled && !m_window.HasFlag(forbiddingFlag) &&
           (link.GetRecord() == kNoRecord || !(link.m_isChangedByUser || (hadValue(field::Name) && hadValue(fieldId))));
}

// With force, a contact that is found is set without asking FollowsTyping. A name without a known
// kennel leaves both links as they are; neither is ever emptied here.
void CAnimalGeneralPage::AutoSetBreederAndOwner(bool force) {
    auto &contacts = checked_cast<CContactTransientState &>(m_breeder.GetRegister().GetTransientState());
    CString name = GetDlgItemText(kName);
    name.TrimLeft();

    const int breeder = FindContactByPrefix(contacts, name);
    if (breeder != kNoRecord && (force || FollowsTyping(m_breeder, field::Breeder, kNoAutomaticBreeder)))
        m_breeder.SetRecord(breeder);

    // An affix of its own decides the owner. Only without one does the breeder found above stand
    // in, if the preference is on: "Rose Hill's Daisy" then gives both links the same contact,
    // "Rose Hill's Daisy of Oakdale" two different ones.
    int owner = FindContactByAffix(contacts, name);
    if (owner == kNoRecord && g_bAssumeBreederIsOwner)
        owner = breeder;
    if (owner != kNoRecord && (force || FollowsTyping(m_owner, field::Owner, kNoAutomaticOwner)))
        m_owner.SetRecord(owner);
}

// A dog without a name begins it with that of its breeder's kennel.
LRESULT CAnimalGeneralPage::OnLinkChanged(WPARAM id, LPARAM recordNo) {
    // A name of nothing but blanks counts as empty. One with any other character is left alone.
    CWnd &name = *GetDlgItem(kName);
    if (id != kBreeder || recordNo == kNoRecord || FindFirstNotOf(name.GetWindowText(), " ") >= 0)
        return 0;
    const CString text = ReadText(m_breeder.GetRegister(), int(recordNo), field::Prefixes);
    if (const CStringArray kennels = CContactTransientState::SplitPrefixes(text); !kennels.IsEmpty()) {
        const CString beginning = kennels[0] + " ";
        // This raises EN_CHANGE, so OnNameChange runs at once and may set the owner as well.
        // Should that report a changed link again, the name is no longer blank and the test above
        // ends the round.
        name.SetWindowText(beginning);
        name.SetFocus();
        // Puts the caret behind the blank with nothing selected, so that typing continues the name
        // instead of replacing the kennel.
        name.SendMessage(EM_SETSEL, beginning.GetLength(), beginning.GetLength());
    }
    return 0;
}
