/*
 * One command class for three ids; m_id decides what is run.
 */
#pragma once

#include "app/main_doc.h"
#include "ui/framework/commands/command_object.h"

// Backup, Restore and Test Backup.
class CBackupCommand : public TCommandObject<CMainDoc> {
public:
    using TCommandObject::TCommandObject;
    BOOL IsEnabled() override;

protected:
    int DoExecute() override;
};
