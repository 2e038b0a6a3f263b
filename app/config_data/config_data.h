#pragma once

#include "platform/data/base/string.h"

#include <vector>

class CConfigItemListBase;
class CKennelDocument;

// What a database holds beside its records, as the user addresses it: a kind is one list, or a group of kinds.
enum EConfigData {
    kAllConfigData,
    kAllTemplates,
    kAllDocumentTemplates,
    kAllForms,
    kAllDocumentForms,
    kAllExportLayouts,
    kAllImportLayouts,
    kPrinterPaperConfigs,
    kTextStyles,
    kContactTitles,
    kAnimalExportLayouts,
    kAnimalImportLayouts,
    kAnimalTemplates,
    kAnimalDocumentTemplates,
    kAnimalForms,
    kAnimalDocumentForms,
    kContactExportLayouts,
    kContactImportLayouts,
    kContactTemplates,
    kContactDocumentTemplates,
    kContactForms,
    kContactDocumentForms,
    kConfigDataKinds
};

CString GetConfigDataName(EConfigData kind);
std::vector<EConfigData> ExpandConfigDataKind(EConfigData kind);                     // those that are lists
CConfigItemListBase *GetConfigDataList(CKennelDocument &document, EConfigData kind); // null for a group

// Both ask first, and leave every list with its standard items.
void ResetConfigData(CKennelDocument &document, EConfigData kind);
void ImportConfigData(CKennelDocument &document, EConfigData kind);
void ImportConfigDataFrom(CKennelDocument &document, EConfigData kind, const CString &path);
void ShowChangedConfigData(CKennelDocument &document); // how both end

// Of a database's flags: it only carries items, which an import adds without a question.
inline constexpr DWORD kMergeSource = 4;

// What a command acts on; kConfigDataKinds for any other.
EConfigData FindConfigDataToReset(UINT command);
EConfigData FindConfigDataToImport(UINT command);
