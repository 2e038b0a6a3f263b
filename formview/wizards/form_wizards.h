#pragma once

class CFormCatalogue;

// At start-up, after RegisterPedigreeForms: both kinds of record get their wizards, and with them their templates.
void RegisterFormWizards();

void RegisterPedigreeWizard(CFormCatalogue &dogs);
void RegisterCoverSheetWizard(CFormCatalogue &dogs);
