#pragma once

#include "app/config_data/config_data.h"
#include "app/main_doc.h"
#include "ui/framework/commands/command_object.h"

// Each stands in the message map for a whole range of numbers, of which the catalogue knows some.
template <EConfigData (*FindKind)(UINT), void (*Run)(CKennelDocument &, EConfigData)>
class TConfigDataCommand : public TCommandObject<CMainDoc> {
public:
    using TCommandObject::TCommandObject;

    BOOL IsEnabled() override { return CCommandObject::IsEnabled() && FindKind(m_id) != kConfigDataKinds; }

protected:
    int DoExecute() override {
        Run(GetTarget(), FindKind(m_id));
        return TRUE;
    }
};
using CResetConfigDataCommand = TConfigDataCommand<&FindConfigDataToReset, &ResetConfigData>;
using CImportConfigDataCommand = TConfigDataCommand<&FindConfigDataToImport, &ImportConfigData>;
