#pragma once

#include "app/main_doc.h"
#include "ui/framework/commands/command_object.h"

// Imports and exports, their layouts, and the names of user fields.
class CExchangeCommand : public TCommandObject<CMainDoc> {
public:
    using TCommandObject::TCommandObject;

    BOOL IsEnabled() override;

protected:
    int DoExecute() override;
};
