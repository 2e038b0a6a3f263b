/*
 * Gives a contact its behaviour: default values, derived flags, computed texts, searches for its
 * dogs, and commands. Since a contact holds no links itself, whatever concerns its dogs goes
 * through the breeder and owner fields of the animal register. The searches describe the contact
 * there by surname, forenames and title, and the commands that add a dog name the link to be
 * filled. Mail and web addresses pass through the functions of contact_addresses.h before the host
 * is asked to open them.
 */
#include "records/contact_record.h"

#include "core/program/commands.h"
#include "core/program/messages.h"
#include "core/program/preferences.h"
#include "core/texts/compare.h"
#include "core/texts/texts.h"
#include "db/engine_host.h"
#include "db/record/menu_pictures.h"
#include "db/registers_document.h"
#include "fields/base/field_value_ptr.h"
#include "platform/data/base/code_page.h"
#include "records/animals_list.h"
#include "records/contact_addresses.h"
#include "records/contact_transient_state.h"
#include "records/default_indexes.h"
#include "records/record_window_flags.h"
#include "records/text_conditions.h"

#include <algorithm>

const CRuntimeClass CContactRecord::kClass{"CContactRecord", &CRecord::kClass};

std::unique_ptr<CRegTransientState> CContactRecord::CreateTransientState() {
    return std::make_unique<CContactTransientState>(GetRegister());
}
void CContactRecord::CreateDefaultIndexes() { CreateContactIndexes(GetRegister()); }

// New and changed records.

void CContactRecord::SetValuesFrom(const CFieldValueArray &values, int flags) {
    CRecord::SetValuesFrom(values, flags);
    // Tested after the base class has taken over the values, so a country among them wins over the
    // default.
    if (IsFieldEmpty(field::Country))
        SetText(field::Country, g_strDefaultCountry);
}

CFieldIdArray CContactRecord::ListDefaultedFields(int flags) const {
    CFieldIdArray fields = CRecord::ListDefaultedFields(flags);
    // Must agree with SetValuesFrom: the country counts as defaulted just when there is a default
    // to fill in.
    if (!g_strDefaultCountry.IsEmpty())
        fields.Add(field::Country);
    return fields;
}

// Recomputes both flags from the texts, so clearing an address clears its flag too. The indexes of
// contacts with email or website depend on this being done before the record is stored.
void CContactRecord::BeforeStore(int) {
    SetFlag(field::HasEmail, !IsFieldEmpty(field::Email));
    SetFlag(field::HasWebsite, !IsFieldEmpty(field::Website));
}
// An edit needs the same flags as a new record, or a changed address would leave the old flag
// behind.
void CContactRecord::BeforeCommitEdit(int mode) { BeforeStore(mode); }

// Computed texts.

LinkRoles CContactRecord::GetLinkRolesForField(int fieldId) const {
    return fieldId == field::OwnedCount  ? RoleSet({kOwnerRole})
           : fieldId == field::BredCount ? RoleSet({kBreederRole})
                                         : 0;
}

// Joins title, forenames and surname, as in "Dr Ann Smith". The surname decides: without one the
// result is empty, even if there are forenames.
void CContactRecord::ContactFullName(CString &out, int recordNo) {
    CFieldValuePtr value;
    const auto read = [&](int fieldId) {
        CString text;
        LoadValue(value, recordNo, fieldId);
        value.GetText(text);
        return text;
    };
    const CString surname = read(field::Surname);
    out = surname.IsEmpty() ? CString() : JoinWithSpaces(read(field::ContactTitle), read(field::Forenames), surname);
}

// Tries the names of this kind first, then the lists of dogs, and leaves what remains to the base
// class. A count needs a stored record, so kNoRecord gives an empty text.
void CContactRecord::UserAttributeText(CString &out, int recordNo, const CString &name, const CStringArray &options,
                                       int flags) {
    if (EqualNoCase(name, "FullName"))
        ContactFullName(out, recordNo);
    else if (EqualNoCase(name, "Attributes"))
        out.Empty();
    else if (EqualNoCase(name, "OwnedCount"))
        out = recordNo != kNoRecord ? GetRegister().FormatBackRefCount(recordNo, field::OwnedCount) : CString();
    else if (CAnimalsListRequest request; ParseAnimalsListRequest(request, name, options))
        out = ToCrLf(BuildAnimalsFoundText(request, GetRegister(), recordNo));
    else
        CRecord::UserAttributeText(out, recordNo, name, options, flags);
}

CString CContactRecord::GetDefaultText3(int style) const { return BuildAnimalsListText("<FullName>", style); }

// Searches.

void CContactRecord::BuildNameMatch(CEntryMatchData &filter, const CString &title, const CString &forenames,
                                    const CString &surname) {
    filter.Clear();
    AddTextCondition(filter, field::ContactTitle, title);
    AddTextCondition(filter, field::Forenames, forenames);
    AddTextCondition(filter, field::Surname, surname);
}

// A contact is recognised by its name here, not by its record number. Without a surname nothing is
// added to the filter, and the caller learns from FALSE that there is nothing to search for.
BOOL CContactRecord::AddLinkMatch(CEntryMatchData &filter, int linkField) const {
    if (IsFieldEmpty(field::Surname))
        return FALSE;
    for (int fieldId : {field::Surname, field::Forenames, field::ContactTitle})
        AddLinkedTextCondition(filter, linkField, fieldId, GetText(fieldId));
    filter.m_matchAny = FALSE;
    return TRUE;
}

BOOL CContactRecord::GetAssociatedSearch(int kind, CEntryMatchData &filter, CRegisterIndex *&index, CString *title) {
    const CRegister &animals = GetRegister().GetDocument().GetRegister(kAnimalRegister);
    filter.Clear();
    // Stays null unless the kind is known, the contact has a surname and the index exists. The
    // title and the result both go by this pointer.
    index = nullptr;
    if (kind == OwnedAnimals && AddLinkMatch(filter, field::Owner))
        index = animals.FindIndex("s-a-all-byowner");
    if (kind == BredAnimals && AddLinkMatch(filter, field::Breeder))
        index = animals.FindIndex("s-a-all-bybreeder");
    if (title)
        *title = !index ? CString()
                        : ExpandTerms(kind == OwnedAnimals ? "~Animals~ owned by " : "~Animals~ bred by ") + GetTitle();
    return index != nullptr;
}

// Commands

BOOL CContactRecord::SendMail() {
    const CString address = PrepareMailAddress(GetText(field::Email));
    if (!address.IsEmpty())
        g_engineHost.openMailLink(*this, address);
    return !address.IsEmpty();
}

// Returns TRUE whenever something other than blanks is stored, even if nothing was opened. For an
// address with a refused scheme PrepareWebAddress has already told the user, so the caller need
// not report a missing one.
BOOL CContactRecord::VisitWebSite() {
    CString stored = GetText(field::Website);
    if (const CString address = PrepareWebAddress(stored); !address.IsEmpty())
        g_engineHost.openWebLink(*this, address);
    stored.Trim();
    return !stored.IsEmpty();
}

void CContactRecord::AddBredAnimal() {
    // The new dog gets this contact as its breeder. The flags differ from those for an owned dog,
    // which fix the owner instead.
    AddLinkedRecord(kAnimalRegister, field::Breeder, kBreederFixed | kNoAutomaticBreeder, 0);
}
void CContactRecord::AddOwnedAnimal() { AddLinkedRecord(kAnimalRegister, field::Owner, kOwnerFixed, 0); }

// Menus.

void CContactRecord::AddKindMenuItems(CRecordMenu &menu) {
    menu.SeparateItems();
    menu.AddRecordCommand(command::VisitWebSite, *this, {});
    menu.AddRecordCommand(command::SendMail, *this, {});
}

void CContactRecord::AddKindCommands(CRecordMenu &menu) {
    AddCommands(menu, {command::SendMail, command::VisitWebSite, 0});
}

void CContactRecord::AddRelatedRecordMenus(CRecordMenu &menu) {
    menu.SeparateItems();
    AddAnimalMenus(menu);
}

void CContactRecord::AddRelatedRecordMenusFirst(CRecordMenu &menu) {
    AddAnimalMenus(menu);
    menu.AddSeparator();
}

// Serves both places where these submenus appear. The callers put the separator before or after
// them, so none is added here.
void CContactRecord::AddAnimalMenus(CRecordMenu &menu) {
    CRecordMenu &add = menu.AddSubMenu("Add Associated Record", kAddPicture);
    for (UINT command : {command::AddBredAnimal, command::AddOwnedAnimal})
        add.AddRecordCommand(command, *this, {});
    CRecordMenu &search = menu.AddSubMenu("Search For Associated Records", kSearchPicture);
    for (UINT command : {command::SearchOwnedAnimals, command::SearchBredAnimals})
        search.AddRecordCommand(command, *this, {});
}
