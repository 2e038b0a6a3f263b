#pragma once

#include "ui/framework/commands/command_object.h"

template <class Class> Class GetClassOf(void (Class::*)());

// A command that is two members of its target: what it does, and whether it may.
//
//     using CDelete = TMemberCommand<&COrganiseDlg::Delete, &COrganiseDlg::CanRemove>;
template <auto Run, auto Can, class Base = TCommandObject<decltype(GetClassOf(Run))>>
class TMemberCommand : public Base {
public:
    using Base::Base;
    BOOL IsEnabled() override { return Base::IsEnabled() && (this->GetTarget().*Can)(); }

protected:
    int DoExecute() override { return (this->GetTarget().*Run)(), TRUE; }
};
