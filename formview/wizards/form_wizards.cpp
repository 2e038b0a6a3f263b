// The wizards whose forms are one long text, and the start of all.

#include "formview/wizards/form_wizards.h"

#include "db/register.h"
#include "forms/form/form.h"
#include "formview/wizards/form_wizard.h"
#include "pedigree/built_in/form_builder.h"
#include "records/animals_list.h"
#include "records/details_template.h"
#include "records/record_kinds.h"

namespace {

constexpr UINT kStyleOnlyDialog = 464;

class CRecordDetailsWizard : public CFormWizard {
public:
    // The layout's text starts empty because ApplyStyle supplies it for the chosen style. Kind -1
    // makes AddLayout use the default kind, here 43.
    CRecordDetailsWizard() : CFormWizard("Record Details", 43) {
        m_layoutDialogId = kStyleOnlyDialog;
        AddTextLayout("Fixed", {}, "Default", -1, form_builder::kPortrait);
    }

private:
    void ApplyStyle(CRegister &reg, CForm &form, int style) override {
        // A layout that failed to load leaves a form without this box, and then there is nothing
        // to fill.
        if (!form.FindBox("Text"))
            return;
        form.SetTextBoxText(reg.GetPrototype().GetDefaultDetailsText(FALSE, style));
        form.MarkTextBox();
    }
};

void RegisterRecordDetailsWizard(CFormCatalogue &dogs) {
    CFormDefinition &wizard = dogs.AddFormCategory(std::make_unique<CRecordDetailsWizard>());
    // A page's style number is its position in kAnimalDetailsPages: the first gets 0, the second
    // 1. ApplyStyle passes the same number to GetDefaultDetailsText, so reordering the array
    // changes which text a page gets.
    for (int style = 0; const char *page : kAnimalDetailsPages) {
        dogs.AddWizard(wizard, style++, page, "");
        dogs.SetFormDisplayName(wizard, wizard.m_name + " - " + page, page);
    }
}

// The dogs that a contact owns or has bred, as a table.
class CContactAnimalsFormCategory : public CFormWizard {
public:
    CContactAnimalsFormCategory() : CFormWizard(ExpandTerms("~Animals~"), 9) {
        // The base constructor set this to the wizard's name. Only the category name grows here;
        // m_name stays as it was.
        m_categoryName += " - Document Forms";
        m_layoutDialogId = kStyleOnlyDialog;
        AddTextLayout("Fixed", {}, "Default", -1, form_builder::kLandscape);
    }

private:
    void ApplyStyle(CRegister &reg, CForm &form, int style) override {
        if (form.FindBox("Text"))
            form.SetTextBoxText(reg.GetPrototype().GetDefaultText3(style));
    }
};

void RegisterContactAnimalsForms(CFormCatalogue &contacts) {
    using Request = CAnimalsListRequest;
    CFormDefinition &wizard = contacts.AddFormCategory(std::make_unique<CContactAnimalsFormCategory>());
    const CString preset = ComposeFormEntryText({}, {}, form_builder::kLandscape);
    for (Request::Mode mode : {Request::OwnedBy, Request::BredBy})
        for (int sort = 0; sort < Request::kSorts; ++sort) {
            // Mode and sort are packed into one style number, which later comes back to ApplyStyle
            // as its style. Two modes times kSorts gives the number of entries.
            const Request request{mode, Request::Sort(sort)};
            contacts.AddWizard(wizard, request.GetStyle(), request.GetStyleName(), preset);
        }
    contacts.SetFormDisplayName(wizard, "~Animals~ - Owned By - By Name", "~Animals~ Owned By");
    contacts.SetFormDisplayName(wizard, "~Animals~ - Bred By - By Name", "~Animals~ Bred By");
}

} // namespace

void RegisterFormWizards() {
    // The animals' catalogue stands for both. Contact forms are registered in the same pass, so a
    // second call stops here before it adds anything twice.
    if (!AnimalForms().GetFormDefinitions().empty())
        return;
    RegisterPedigreeWizard(AnimalForms());
    RegisterCoverSheetWizard(AnimalForms());
    RegisterRecordDetailsWizard(AnimalForms());
    RegisterContactAnimalsForms(ContactForms());
}
