/*
 * Runs the commands that act on a single record, whichever window they come from.
 * RouteRecordCommand wraps the record in a short-lived CRecordTarget, whose register decides
 * between the message maps of dogs and contacts; both fall back on the common commands. The
 * command object then works through register and record number, and those that change data tell
 * the views afterwards.
 */
#include "recordui/commands/record_commands.h"

#include "core/program/commands.h"
#include "db/record/record_ref.h"
#include "db/registers_document.h"
#include "db/view_redraw_lock.h"
#include "records/animal_record.h"
#include "records/contact_record.h"
#include "recordui/list/record_list_view.h"
#include "recordui/list/update_hint.h"
#include "ui/framework/commands/command_object.h"

namespace {

// Stands for a record while one of its commands runs, which may put another object in its place.
class CRecordTarget : public CCmdTarget {
public:
    // Keeps the number instead of the record, whose object may be replaced while a command runs.
    explicit CRecordTarget(const CRecord &record)
        : m_register(record.GetRegister()), m_recordNo(record.GetRecordNo()) {}

    const CMessageMap &GetMessageMap() const override;

    CRegister &m_register;
    const int m_recordNo;
};

class CRecordCommand : public TCommandObject<CRecordTarget> {
public:
    using TCommandObject::TCommandObject;

    // The number may no longer belong to a record. Derived classes call this before they touch
    // GetRecord().
    BOOL IsEnabled() override { return CCommandObject::IsEnabled() && GetRegister().IsUsed(GetRecordNo()); }

protected:
    CRegister &GetRegister() const { return GetTarget().m_register; }
    int GetRecordNo() const { return GetTarget().m_recordNo; }
    // Looks the record up afresh on each call. A reference kept across an edit could point to the
    // object that was replaced.
    CRecord &GetRecord() const { return GetRegister().GetRecord(GetRecordNo()); }
    void UpdateViews() const { GetRegister().GetDocument().UpdateAllViewsAndHistory(nullptr, kEverythingChanged); }
};

class CGoToRecordCommand : public CRecordCommand {
public:
    using CRecordCommand::CRecordCommand;

protected:
    int DoExecute() override {
        // Fails if no list is open or if the list shows the other register, since the number would
        // mean a different record there.
        CRecordListView *view = CRecordListView::Find(GetRegister().GetDocument());
        return view && &view->GetRegister() == &GetRegister() && view->GoToRecord(nullptr, GetRecordNo());
    }
};

class CUpdateRecordCommand : public CRecordCommand {
public:
    using CRecordCommand::CRecordCommand;

protected:
    int DoExecute() override {
        CRegister::CLock lock;
        const BOOL hasChanged = GetRegister().ShowRecordDetails(GetRecordNo(), 0, nullptr, lock);
        // The views are redrawn only after a real change; closing the window without one reports
        // FALSE.
        if (hasChanged)
            UpdateViews();
        return hasChanged;
    }
};

// Lists the records that are related in one way as the results of a search.
template <int relation> class CRecordSubsetCommand : public CRecordCommand {
public:
    using CRecordCommand::CRecordCommand;

    // The order matters: the record is asked for its relatives only once the base has found its
    // number in use.
    BOOL IsEnabled() override { return CRecordCommand::IsEnabled() && GetRecord().HasAssociatedRecords(relation); }

protected:
    int DoExecute() override {
        const CRecordRef record(GetRegister(), GetRecordNo());
        record->ShowAssociatedRecords(relation);
        return TRUE;
    }
};

// One class for mail and web site: the first argument names the field that must be filled, the
// second the method that opens it.
template <int addressField, BOOL (CContactRecord::*open)()> class CContactAddressCommand : public CRecordCommand {
public:
    using CRecordCommand::CRecordCommand;

    BOOL IsEnabled() override { return CRecordCommand::IsEnabled() && !GetRecord().IsFieldEmpty(addressField); }

protected:
    // The cast holds because this command stands only in kContactCommands, which GetMessageMap
    // never picks for the dogs' register.
    int DoExecute() override { return (checked_cast<CContactRecord &>(GetRecord()).*open)(); }
};

template <void (CContactRecord::*add)()> class CAddAssociatedCommand : public CRecordCommand {
public:
    using CRecordCommand::CRecordCommand;

protected:
    int DoExecute() override {
        const CRecordRef contact(GetRegister(), GetRecordNo());
        (checked_cast<CContactRecord &>(*contact).*add)();
        // The add method returns nothing, so the views are updated whether or not a dog was added.
        UpdateViews();
        return TRUE;
    }
};

const CMessageMap kRecordCommands = CCommandMap{&CCmdTarget::messageMap,
                                                {
                                                    on::Run<CGoToRecordCommand>(command::GoToRecord),
                                                    on::Run<CUpdateRecordCommand>(command::UpdateIndicatedRecord),
                                                }};

} // namespace

using CAnimal = CAnimalRecord;
// What is not listed here goes on to kRecordCommands, so going to a record and updating it work
// for both kinds.
const CMessageMap kAnimalCommands =
    CCommandMap{&kRecordCommands,
                {
                    on::Run<CRecordSubsetCommand<CAnimal::Descendants>>(command::SearchDescendants),
                    on::Run<CRecordSubsetCommand<CAnimal::FatherSideSiblings>>(command::SearchFatherSideSiblings),
                    on::Run<CRecordSubsetCommand<CAnimal::MotherSideSiblings>>(command::SearchMotherSideSiblings),
                    on::Run<CRecordSubsetCommand<CAnimal::FullSiblings>>(command::SearchFullSiblings),
                    on::Run<CRecordSubsetCommand<CAnimal::LitterSiblings>>(command::SearchLittermates),
                }};

using CContact = CContactRecord;
const CMessageMap kContactCommands =
    CCommandMap{&kRecordCommands,
                {
                    on::Run<CContactAddressCommand<field::Email, &CContact::SendMail>>(command::SendMail),
                    on::Run<CContactAddressCommand<field::Website, &CContact::VisitWebSite>>(command::VisitWebSite),
                    on::Run<CAddAssociatedCommand<&CContact::AddBredAnimal>>(command::AddBredAnimal),
                    on::Run<CAddAssociatedCommand<&CContact::AddOwnedAnimal>>(command::AddOwnedAnimal),
                    on::Run<CRecordSubsetCommand<CContact::OwnedAnimals>>(command::SearchOwnedAnimals),
                    on::Run<CRecordSubsetCommand<CContact::BredAnimals>>(command::SearchBredAnimals),
                }};

// Any register other than that of the dogs is taken for contacts. A third kind would need its own
// map and a case here.
const CMessageMap &CRecordTarget::GetMessageMap() const {
    return m_register.GetId() == kAnimalRegister ? kAnimalCommands : kContactCommands;
}

BOOL RouteRecordCommand(CRecord &record, UINT id, int code, void *extra, CCmdHandlerInfo *info) {
    const BOOL isHandled = CRecordTarget(record).OnCmdMsg(id, code, extra, info);
    // The CRecordTarget above was a temporary and is gone by now. A caller that keeps info must
    // find the record in it, not a pointer to that dead object.
    if (isHandled && info)
        info->target = &record;
    return isHandled;
}
