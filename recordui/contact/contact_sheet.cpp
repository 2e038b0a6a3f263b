/*
 * Builds the window in which a contact is edited: a general page that ties each control to a field
 * of the record, followed by the common pages. The title box offers a list that is put together
 * from the document's settled titles and those found in the register. Apart from that, it makes
 * the dialog in which contact titles are organised.
 */
#include "recordui/contact/contact_sheet.h"

#include "core/texts/postal_address.h"
#include "platform/data/base/checked_cast.h"
#include "platform/data/system/system.h"
#include "records/contact_transient_state.h"
#include "records/kennel_document.h"
#include "recordui/window/text_bindings.h"
#include "ui/controls/config_items/organise_dlg.h"

namespace {

// The standard ones and those in use, each once.
CComboBinding::CItems ListTitles(const CRegister &contacts) {
    CStringArray titles = checked_cast<CKennelDocument &>(contacts.GetDocument()).GetContactTitles().GetNames();
    // Duplicates are looked for with ==, while the sort below ignores case, so "Dr" and "DR" would
    // both stay and end up next to each other.
    for (const CString &title : checked_cast<CContactTransientState &>(contacts.GetTransientState()).GetTitlesInUse())
        if (std::ranges::find(titles, title) == titles.end())
            titles.Add(title);
    std::ranges::sort(titles, [](const CString &a, const CString &b) { return a.CompareNoCase(b) < 0; });
    return {titles};
}

CString GetLocaleCountryName() {
    CString name;
    // The result is not looked at: if the call writes nothing, the name stays empty.
    System().regionalSetting("sCountry", name);
    return name;
}

} // namespace

CContactGeneralPage::CContactGeneralPage(CRecordSheet &window) : CRecordPage(window, 445) {
    // Handed over as a function, so the titles are gathered when the binding calls it. It captures
    // the page, which must therefore live as long as the binding.
    Bind<CComboBinding>(39148, field::ContactTitle, [this] { return ListTitles(GetRecord().GetRegister()); });
    Bind<CTextBinding>(39134, field::Forenames);
    Bind<CTextBinding>(39147, field::Surname);
    Bind<CTextBinding>(41342, field::Prefixes);
    Bind<CTextBinding>(41343, field::PrefixNo);
    Bind<CTextBinding>(39143, field::Phone);
    Bind<CTextBinding>(39130, field::Email);
    auto &country = Bind<CComboBinding>(39129, field::Country, [] { return CComboBinding::CItems{GetCountryNames()}; });
    Bind<CMultiLineTextBinding>(39125, field::Address);
    Bind<CTextBinding>(39132, field::Fax);
    Bind<CTextBinding>(39141, field::Mobile);
    Bind<CTextBinding>(39149, field::Website);
    // Goes to the combo and not to the record, whose own country field is left alone here.
    country.m_combo.m_defaultText = GetLocaleCountryName();
}

CContactSheet::CContactSheet(CRecord &contact, const COptions &options) : CRecordSheet(contact, options) {
    AddOwnPage(std::make_unique<CContactGeneralPage>(*this));
    AddCommonPages(446, 447, 444);
}

std::unique_ptr<COrganiseDlg> CreateContactTitleOrganiser(const CConfigItemListBase &, CObject *context) {
    auto dialog = std::make_unique<COrganiseDlg>(434, context);
    // The list is left unnamed above because this dialog takes nothing from it.
    dialog->m_readOnly = dialog->m_extendedNames = dialog->m_plainList = TRUE;
    return dialog;
}
