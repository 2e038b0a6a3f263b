#pragma once

#include "recordui/list/record_list_view.h"
#include "ui/framework/commands/command_object.h"

// The bases of the commands of the herd list, by what they need. Their entries stand in list_commands.cpp.

class CRecordListCommand : public TCommandObject<CRecordListView> {
public:
    using TCommandObject::TCommandObject;
};

class CListIndexCommand : public CRecordListCommand {
public:
    using CRecordListCommand::CRecordListCommand;

    BOOL IsEnabled() override { return CRecordListCommand::IsEnabled() && GetTarget().GetCurrentIndex(); }
};

class CListRecordCommand : public CListIndexCommand {
public:
    using CListIndexCommand::CListIndexCommand;

    BOOL IsEnabled() override {
        return CListIndexCommand::IsEnabled() && GetTarget().GetCurrentRecordNo() != kNoRecord;
    }
};
