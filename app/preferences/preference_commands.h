/*
 * Two commands that run on the main document, each replacing only the execution step of its shared
 * command base.
 */
#pragma once

#include "app/main_doc.h"
#include "ui/framework/commands/command_object.h"

class CPreferencesCommand : public TCommandObject<CMainDoc> {
public:
    using TCommandObject::TCommandObject;

protected:
    int DoExecute() override;
};

class CTerminologyCommand : public TCommandObject<CMainDoc> {
public:
    using TCommandObject::TCommandObject;

protected:
    int DoExecute() override;
};
