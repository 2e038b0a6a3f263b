/*
 * Sets up pedigree forms at start-up: charts become a kind of box, and the animals' form list gets
 * its built-in tables and default form.
 */
#include "pedigree/pedigree_forms.h"

#include "db/lists/form_list.h"
#include "forms/box/box_factory.h"
#include "forms/form/form.h"
#include "pedigree/built_in/built_in_forms.h"
#include "pedigree/chart/ancestors_box.h"
#include "records/record_kinds.h"

void RegisterPedigreeForms() {
    AddBoxKind({CAncestorsBox::kTypeLetter, CreateBoxOf<CAncestorsBox>});
    CFormList::SetItemClass(CForm::kClass);
    AnimalForms().SetBuiltInFormTables(BuiltInFormCatalogue());
    AnimalForms().SetDefaultForm(kDefaultPedigreeForm);
}
