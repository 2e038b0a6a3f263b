/*
 * Opens mail and web links of contacts and remembers those used. A row of kKinds holds what
 * differs between mail and web, so that the functions serve both. The command lets the user pick a
 * contact, on whose record the action then runs, or choose a recent address from a menu. The
 * document keeps the recent ones as texts, which CRecentContact writes and reads.
 */
#include "app/contact_links.h"

#include "app/main_frame.h"
#include "core/program/commands.h"
#include "core/texts/texts.h"
#include "persist/list_text.h"
#include "platform/data/base/checked_cast.h"
#include "platform/window/desktop/desktop.h"
#include "platform/window/frames/win_app.h"
#include "records/contact_addresses.h"
#include "records/contact_record.h"
#include "recordui/database/contact_picker_dlg.h"
#include "ui/controls/menus/icon_menu.h"
#include "ui/framework/windows/shell_links.h"

namespace {

struct CLinkKind {
    UINT command, menuCommand;
    int fieldId;
    const char *candidates; // an index of the contacts
    UINT picker;
    const char *settingsKey;
    CRecentList CRecentLists::*recent;
    void (CMainDoc::*remember)(const CString &entry);
    BOOL (CContactRecord::*use)();
    CString (*prepare)(CString address);
    const char *scheme;
};

// OpenContactLink takes its row by EContactLink, mail being 0 and web 1, so the rows must keep the
// order of that enum.
constexpr CLinkKind kKinds[] = {
    {command::RecentEmails, command::RecentEmailsMenu, field::Email, "s-c-withemailaddresses-byname", 608,
     "EmailAddresses", &CRecentLists::m_emailAddresses, &CMainDoc::AddRecentEmail, &CContactRecord::SendMail,
     &PrepareMailAddress, "mailto:"},
    {command::RecentWebSites, command::RecentWebSitesMenu, field::Website, "s-c-withwebsites-byname", 652, "WebSites",
     &CRecentLists::m_webSites, &CMainDoc::AddRecentWebSite, &CContactRecord::VisitWebSite, &PrepareWebAddress, ""},
};

const CLinkKind *FindKind(UINT id) {
    for (const CLinkKind &kind : kKinds)
        if (id == kind.command || id == kind.menuCommand)
            return &kind;
    return nullptr;
}

struct CRecentContact {
    CString title, forenames, surname, address;

    // FromText accepts just this form: five items with "a" in front. Whoever changes the number or
    // the order must still be able to read the entries already stored.
    CString ToText() const { return EncodeStringList({"a", title, forenames, surname, address}); }
    static CRecentContact FromText(const CString &text) { // all empty when it cannot be read
        CStringArray items;
        if (!DecodeStringList(text, items) || items.GetSize() != 5 || items[0] != "a")
            return {};
        return {items[1], items[2], items[3], items[4]};
    }
};

void PickContact(const CLinkKind &kind, CMainDoc &document) {
    CRegisterIndex &candidates = *document.m_contacts.FindIndex(kind.candidates);
    CContactPickerDlg picker(kind.picker, candidates, kind.settingsKey);
    // Entry 0 is taken for the contact used last. An entry holds no record number, so the contact
    // is looked up by name and preselected only if it is found.
    if (const CStringArray &recent = (document.GetRecentLists().*kind.recent).m_entries; !recent.IsEmpty()) {
        const CRecentContact last = CRecentContact::FromText(recent[0]);
        if (const int recordNo = document.FindContactByName(last.title, last.forenames, last.surname);
            recordNo != kNoRecord)
            picker.PreselectPosition(candidates.FindRecordPosition(recordNo));
    }
    if (picker.RunModal() && picker.GetChosenRecord() != kNoRecord)
        (checked_cast<CContactRecord &>(document.m_contacts.GetRecord(picker.GetChosenRecord())).*kind.use)();
}

// FALSE when there is none to choose from.
bool ChooseRecentAddress(const CLinkKind &kind, CMainDoc &document, CMainFrame &frame) {
    constexpr UINT kFirstItem = 56000;
    const CRecentList &recent = document.GetRecentLists().*kind.recent;
    // Entries without a readable address are left out, so an item's number counts within offered,
    // not within the recent list. If the second of three entries can't be read, items 56000 and
    // 56001 are offered[0] and offered[1], the first and the third entry.
    std::vector<CRecentContact> offered;
    CIconPopupMenu menu;
    menu.m_expandsTerms = FALSE;
    for (const CString &entry : recent.m_entries) {
        const CRecentContact contact = CRecentContact::FromText(entry);
        if (contact.address.IsEmpty())
            continue;
        const CString text =
            JoinWithSpaces(contact.title, contact.forenames, contact.surname) + " (" + contact.address + ")";
        // In a menu a single & would vanish and underline the next letter, so "Hill & Dale" goes
        // in as "Hill && Dale".
        menu.AppendItem(0, kFirstItem + UINT(offered.size()), ReplaceChar(text, '&', "&&"), int(kind.command));
        offered.push_back(contact);
    }
    if (const int chosen = frame.TrackDropDownMenu(menu); chosen >= 0) {
        (document.*kind.remember)(offered[chosen].ToText());
        if (const CString address = kind.prepare(offered[chosen].address); !address.IsEmpty())
            OpenLinkInShell(kind.scheme + address);
    }
    // True also when the menu was closed without a choice, so that the picker doesn't open after
    // it.
    return !offered.empty();
}

} // namespace

void OpenContactLink(EContactLink which, const CRecord &contact, const CString &address) {
    const CLinkKind &kind = kKinds[int(which)];
    OpenLinkInShell(kind.scheme + address);
    // Takes the address from the contact's field, not the prepared one, for a recent address goes
    // through prepare when it is chosen.
    const CRecentContact used{contact.GetText(field::ContactTitle), contact.GetText(field::Forenames),
                              contact.GetText(field::Surname), contact.GetText(kind.fieldId)};
    if (auto *document = DynamicDownCast<CMainDoc>(&contact.GetRegister().GetDocument()))
        (document->*kind.remember)(used.ToText());
}

BOOL CContactLinkCommand::IsEnabled() {
    const CLinkKind *kind = FindKind(m_id);
    // A number without a row, a missing index and an empty one all disable the command.
    const CRegisterIndex *candidates = kind ? GetTarget().m_contacts.FindIndex(kind->candidates) : nullptr;
    return CCommandObject::IsEnabled() && candidates && candidates->m_entries.GetSize() > 0;
}

int CContactLinkCommand::DoExecute() {
    const CLinkKind &kind = *FindKind(m_id);
    auto *frame = DynamicDownCast<CMainFrame>(AfxGetMainWnd());
    // The button goes straight to the picker; its arrow gets there only when there was no recent
    // address to offer.
    if (m_id == kind.command || (frame && !ChooseRecentAddress(kind, GetTarget(), *frame)))
        PickContact(kind, GetTarget());
    return TRUE;
}
