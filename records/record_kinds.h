#pragma once

class CFormCatalogue;
class CRecordSchema;

// The two kinds of record, as registers get them. Start-up defines them once the preferences and the user's words are
// known: contacts first, for animals take over their codes.
void ContactDefinition();
void AnimalDefinition();
const CRecordSchema &ContactSchema();
const CRecordSchema &AnimalSchema();

// Their ready-made forms, which those who know forms enter right afterwards.
CFormCatalogue &ContactForms();
CFormCatalogue &AnimalForms();
