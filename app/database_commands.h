#pragma once

#include "app/main_doc.h"
#include "ui/framework/commands/command_object.h"

// What concerns the open database as a whole: checks, history fields, properties.
class CDatabaseCommand : public TCommandObject<CMainDoc> {
public:
    using TCommandObject::TCommandObject;

protected:
    int DoExecute() override;
};

// Windows that lead to those of records: Breeders/Owners, Add Litter; and the titles that a contact's offers.
class CRecordWindowsCommand : public TCommandObject<CMainDoc> {
public:
    using TCommandObject::TCommandObject;

protected:
    int DoExecute() override;
};

class CGoToFindBoxCommand : public TCommandObject<CMainDoc> {
public:
    using TCommandObject::TCommandObject;

protected:
    int DoExecute() override;
};

// Go To Animals, Go To Contacts.
class CSelectRegisterCommand : public TCommandObject<CMainDoc> {
public:
    CSelectRegisterCommand(CMainDoc *document, UINT id) : TCommandObject(document, id, check) {}
    BOOL IsChecked() override { return GetTarget().GetActiveRegisterIndex() == GetRegisterNo(); }

protected:
    int DoExecute() override { return GetTarget().ActivateRegisterView(GetRegisterNo()); }

private:
    int GetRegisterNo() const;
};
