// The wizards whose forms are one long text, and the start of all.

#include "formview/wizards/form_wizards.h"

#include "db/register.h"
#include "forms/form/form.h"
#include "formview/wizards/form_wizard.h"
#include "pedigree/built_in/form_builder.h"
#include "records/details_template.h"
#include "records/record_kinds.h"

namespace {

constexpr UINT kStyleOnlyDialog = 464;

class CRecordDetailsWizard : public CFormWizard {
public:
    CRecordDetailsWizard() : CFormWizard("Record Details", 43) {
        m_layoutDialogId = kStyleOnlyDialog;
        AddTextLayout("Fixed", {}, "Default", -1, form_builder::kPortrait);
    }

private:
    void ApplyStyle(CRegister &reg, CForm &form, int style) override {
        if (!form.FindBox("Text"))
            return;
        form.SetTextBoxText(reg.GetPrototype().GetDefaultDetailsText(FALSE, style));
        form.MarkTextBox();
    }
};

void RegisterRecordDetailsWizard(CFormCatalogue &dogs) {
    CFormDefinition &wizard = dogs.AddFormCategory(std::make_unique<CRecordDetailsWizard>());
    for (int style = 0; const char *page : kAnimalDetailsPages) {
        dogs.AddWizard(wizard, style++, page, "");
        dogs.SetFormDisplayName(wizard, wizard.m_name + " - " + page, page);
    }
}

// The dogs that a contact owns or has bred, as a table.
class CContactAnimalsFormCategory : public CFormWizard {
public:
    CContactAnimalsFormCategory() : CFormWizard(ExpandTerms("~Animals~"), 9) {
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
    static constexpr const char *kModes[] = {"Owned By", "Bred By"};
    static constexpr const char *kSorts[] = {"Name", "~DateOfBirth~", "~Father~", "~Mother~", "~Breed~"};
    CFormDefinition &wizard = contacts.AddFormCategory(std::make_unique<CContactAnimalsFormCategory>());
    const CString preset = ComposeFormEntryText({}, {}, form_builder::kLandscape);
    for (int mode = 0; mode < int(std::size(kModes)); ++mode) {
        const CString title = kModes[mode];
        for (int sort = 0; sort < int(std::size(kSorts)); ++sort)
            contacts.AddWizard(wizard, mode + 2 * sort, title + " - By " + kSorts[sort], preset);
        contacts.SetFormDisplayName(wizard, "~Animals~ - " + title + " - By Name", "~Animals~ " + title);
    }
}

} // namespace

void RegisterFormWizards() {
    if (!AnimalForms().GetFormDefinitions().empty())
        return;
    RegisterPedigreeWizard(AnimalForms());
    RegisterCoverSheetWizard(AnimalForms());
    RegisterRecordDetailsWizard(AnimalForms());
    RegisterContactAnimalsForms(ContactForms());
}
