/*
 * Keeps the catalogue of configuration data and the ways to reset it. A command number finds its
 * row in kKinds, and the row's position is the EConfigData that the other functions take.
 * ExpandConfigDataKind breaks a group down into single lists, and GetConfigDataList finds each of
 * these in a document. A reset asks all its questions first, then works through the lists and ends
 * with ShowChangedConfigData, as an import does.
 */
#include "app/config_data/config_data.h"

#include "core/program/commands.h"
#include "core/program/messages.h"
#include "db/engine_host.h"
#include "platform/data/base/checked_cast.h"
#include "records/kennel_document.h"

#include <algorithm>

namespace {

using namespace command;

struct CKind {
    const char *name;
    UINT resetCommand, importCommand;
    // Empty for a kind that is a single list; otherwise the kinds it consists of, which may be
    // groups again.
    std::vector<EConfigData> parts = {};
};

// Indexed by EConfigData, so the rows must stand in the order of the enum, or a command would act
// on another list than its name says. No group may contain itself, directly or through others, or
// ExpandConfigDataKind would never end.
const CKind kKinds[kConfigDataKinds] = {
    {"All Configuration Data",
     ResetAllConfiguration,
     ImportAllConfiguration,
     {kAllTemplates, kAllForms, kAllExportLayouts, kAllImportLayouts, kPrinterPaperConfigs, kTextStyles,
      kContactTitles}},
    {"All Form Templates", ResetAllTemplates, ImportAllTemplates, {kAllDocumentTemplates}},
    {"All Document Form Templates",
     ResetTemplates,
     ImportTemplates,
     {kAnimalDocumentTemplates, kContactDocumentTemplates}},
    {"All Forms", ResetAllForms, ImportAllForms, {kAllDocumentForms}},
    {"All Document Forms", ResetForms, ImportForms, {kAnimalDocumentForms, kContactDocumentForms}},
    {"All Text File Export Layouts",
     ResetExportLayouts,
     ImportExportLayouts,
     {kAnimalExportLayouts, kContactExportLayouts}},
    {"All Text File Import Layouts",
     ResetImportLayouts,
     ImportImportLayouts,
     {kAnimalImportLayouts, kContactImportLayouts}},
    {"Printer/Paper Configurations", ResetPrinterPaperConfigs, ImportPrinterPaperConfigs},
    {"Text Styles", ResetTextStyles, ImportTextStyles},
    {"Contact ~ContactTitles~", ResetContactTitles, ImportContactTitles},
    {"~Animal~ Record Text File Export Layouts", ResetAnimalExportLayouts, ImportAnimalExportLayouts},
    {"~Animal~ Record Text File Import Layouts", ResetAnimalImportLayouts, ImportAnimalImportLayouts},
    {"~Animal~ Form Templates (All types)",
     ResetAllAnimalTemplates,
     ImportAllAnimalTemplates,
     {kAnimalDocumentTemplates}},
    {"~Animal~ Document Form Templates", ResetAnimalTemplates, ImportAnimalTemplates},
    {"~Animal~ Forms (All types)", ResetAllAnimalForms, ImportAllAnimalForms, {kAnimalDocumentForms}},
    {"~Animal~ Document Forms", ResetAnimalForms, ImportAnimalForms},
    {"Contact Record Text File Export Layouts", ResetContactExportLayouts, ImportContactExportLayouts},
    {"Contact Record Text File Import Layouts", ResetContactImportLayouts, ImportContactImportLayouts},
    {"Contact Form Templates (All types)",
     ResetAllContactTemplates,
     ImportAllContactTemplates,
     {kContactDocumentTemplates}},
    {"Contact Document Form Templates", ResetContactTemplates, ImportContactTemplates},
    {"Contact Forms (All types)", ResetAllContactForms, ImportAllContactForms, {kContactDocumentForms}},
    {"Contact Document Forms", ResetContactForms, ImportContactForms},
};

// The position in the table is the kind: ResetTextStyles stands in row 8, which is kTextStyles. A
// command that no row has gives the end of the table, 22, which is kConfigDataKinds.
EConfigData FindKind(UINT command, UINT CKind::*column) {
    return EConfigData(std::ranges::find(kKinds, command, column) - kKinds);
}

bool IsTemplateList(EConfigData kind) { return kind == kAnimalDocumentTemplates || kind == kContactDocumentTemplates; }

} // namespace

EConfigData FindConfigDataToReset(UINT command) { return FindKind(command, &CKind::resetCommand); }
EConfigData FindConfigDataToImport(UINT command) { return FindKind(command, &CKind::importCommand); }

CString GetConfigDataName(EConfigData kind) { return ExpandTerms(kKinds[kind].name); }

std::vector<EConfigData> ExpandConfigDataKind(EConfigData kind) {
    std::vector<EConfigData> waiting{kind}, lists;
    // The vector grows while it is walked, hence the index: insert may move the elements and would
    // invalidate an iterator. kAllTemplates brings in kAllDocumentTemplates, and that the template
    // lists of animals and contacts, which are the two returned. The reference to parts stays
    // valid, as it points into kKinds.
    for (std::size_t i = 0; i < waiting.size(); ++i)
        if (const std::vector<EConfigData> &parts = kKinds[waiting[i]].parts; parts.empty())
            lists.push_back(waiting[i]);
        else
            waiting.insert(waiting.end(), parts.begin(), parts.end());
    return lists;
}

CConfigItemListBase *GetConfigDataList(CKennelDocument &document, EConfigData kind) {
    // Each kind without parts in kKinds needs a row here, for reset and import dereference the
    // result for every leaf without a test.
    const std::pair<EConfigData, CConfigItemListBase *> lists[] = {
        {kPrinterPaperConfigs, &document.GetPrinterPaperConfigs()},
        {kTextStyles, &document.GetTextStyles()},
        {kContactTitles, &document.GetContactTitles()},
        {kAnimalExportLayouts, &document.m_animals.m_exportLayouts},
        {kAnimalImportLayouts, &document.m_animals.m_importLayouts},
        {kAnimalDocumentTemplates, &document.m_animals.m_templates},
        {kAnimalDocumentForms, &document.m_animals.m_forms},
        {kContactExportLayouts, &document.m_contacts.m_exportLayouts},
        {kContactImportLayouts, &document.m_contacts.m_importLayouts},
        {kContactDocumentTemplates, &document.m_contacts.m_templates},
        {kContactDocumentForms, &document.m_contacts.m_forms},
    };
    for (const auto &[known, list] : lists)
        if (known == kind)
            return list;
    return nullptr;
}

void ResetConfigData(CKennelDocument &document, EConfigData kind) {
    if (!AskYesNoDefaultNo(
            nullptr, 0,
            "You are about to reset the following configuration data:\n\n   %s\n\nto their default "
            "settings - i.e. what they are when you create a new ~animal~ database.\n\nYou will lose all "
            "~customisations~ and additions you have made.\n\nAre you sure you want to do this?",
            GetConfigDataName(kind).GetString()))
        return;
    const std::vector<EConfigData> leaves = ExpandConfigDataKind(kind);
    // IDNO stands when no template list is concerned, so that the test for IDCANCEL lets the reset
    // go on. Both questions come before the first change, so backing out of either leaves the
    // document as it was.
    int ownTemplatesToo = IDNO;
    if (std::ranges::any_of(leaves, IsTemplateList))
        ownTemplatesToo = AskYesNoCancelDefaultNo(
            nullptr, 0, "Do you want to reset form templates that you have ~customised~ or added as well?");
    if (ownTemplatesToo == IDCANCEL)
        return;

    const CHostWaitCursor waiting;
    for (EConfigData leaf : leaves) {
        CConfigItemListBase &list = *GetConfigDataList(document, leaf);
        // The kind is tested first because only template lists are to be cast to CFormList. Unless
        // the answer was Yes they lose just their placeholders, while other lists are emptied
        // whatever the answer.
        if (IsTemplateList(leaf) && ownTemplatesToo != IDYES)
            checked_cast<CFormList &>(list).RemovePlaceholders();
        else
            list.RemoveAll();
    }
    ShowChangedConfigData(document);
}

// Called once after the last list, not for each. The views come at the end, so that they are
// updated after the transient states have been reset.
void ShowChangedConfigData(CKennelDocument &document) {
    document.SetModifiedFlag();
    document.ResetTransientStates();
    document.UpdateAllViewsAndHistory();
}
