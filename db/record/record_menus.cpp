/*
 * Fills the context menus of a record and turns its user flags into text. BuildMenu puts together
 * the whole menu of one record, while AddRecordMenuItems adds the commands of a record to a menu
 * that may belong to another one, with the parts chosen by flags. AddLinkedRecordsMenu follows
 * link fields and calls AddRecordMenuItems on the record at the other end, so menus nest from
 * record to record. The flags passed on at each step decide how deep that goes.
 */
#include "core/program/commands.h"
#include "core/texts/texts.h"
#include "db/engine_host.h"
#include "db/register.h"
#include "fields/base/field_value_ptr.h"
#include "fields/boolean/boolean_field_value.h"

namespace {

// Menus take a single "&" as the mark of a shortcut key, so "Tom & Co" has to become "Tom && Co"
// to show as written.
CString ToMenuText(const CString &text) { return ReplaceChar(text, '&', "&&"); }

} // namespace

void CRecord::BuildMenu(CRecordMenu &menu) {
    AddKindMenuItems(menu);
    AddRelatedRecordMenus(menu);
    AddCommonMenuItems(menu);
}

void CRecord::AddCommands(CRecordMenu &menu, std::initializer_list<UINT> commands) {
    for (UINT command : commands)
        command == 0 ? menu.AddSeparator() : menu.AddCommand(command);
}

void CRecord::AddCommonMenuItems(CRecordMenu &menu) {
    menu.SeparateItems();
    AddCommands(menu, {command::DuplicateRecord, command::UpdateRecord, command::DeleteRecord});
}

void CRecord::AddRecordMenuItems(CRecordMenu &menu, int flags) {
    const CString title = flags & WithTitle ? ToMenuText(GetTitle()) : CString();
    menu.SeparateItems();
    // WithGoTo may be passed for a record of either register, but only animals get the command.
    if (flags & WithGoTo && m_register->GetId() == kAnimalRegister)
        menu.AddRecordCommand(command::GoToRecord, *this, flags & WithTitle ? "Go To " + title : title);
    menu.AddRecordCommand(command::UpdateIndicatedRecord, *this, flags & WithTitle ? "Update " + title : title);
    if (flags & WithKindItems)
        AddKindMenuItems(menu);
    if (flags & WithRelatedMenus)
        AddRelatedRecordMenus(menu);
    if (flags & WithCommonItems)
        AddCommonMenuItems(menu);
}

void CRecord::AddLinkedRecordsMenu(CRecordMenu &menu, std::span<const CLinkedRecordItem> items) {
    for (const auto &[linkField, secondLinkField] : items) {
        // An item without a link field stands for a separator.
        if (linkField == field::None) {
            menu.AddSeparator();
            continue;
        }
        CRegister *reg = m_register->LinkedRegister(linkField);
        int recordNo = GetReference(linkField);
        CString text = m_register->GetFieldLabel(linkField);
        UINT picture = GetSchema().GetField(linkField).link->command;
        // With a second link the entry leads two steps away: its text joins both labels, and
        // picture and record come from the second link. The first register is needed to look all
        // of this up, so reg moves on last.
        if (secondLinkField != field::None) {
            text += " " + reg->GetFieldLabel(secondLinkField);
            picture = reg->Schema().GetField(secondLinkField).link->command;
            if (recordNo != kNoRecord)
                recordNo = reg->GetRecord(recordNo).GetReference(secondLinkField);
            reg = reg->LinkedRegister(secondLinkField);
        }
        // The entry stays visible when either step leads nowhere, but gets no picture and nothing
        // is put under it.
        if (recordNo == kNoRecord) {
            menu.AddSubMenu(ToMenuText(text), 0);
            continue;
        }
        const CString title = reg->GetRecordTitle(recordNo);
        if (!title.IsEmpty())
            text += " (" + title + ")";
        const int related = reg->GetId() == kContactRegister ? WithRelatedMenus : 0; // those of dogs would never end
        reg->GetRecord(recordNo).AddRecordMenuItems(menu.AddSubMenu(ToMenuText(text), picture),
                                                    WithGoTo | WithKindItems | related);
    }
}

void CRecord::LoadValue(CFieldValuePtr &out, int recordNo, int fieldId) {
    // kNoRecord asks for the value of this record itself, which is lent from memory.
    if (recordNo == kNoRecord)
        out.Borrow(FindFieldValue(fieldId));
    else
        m_register->LoadFieldValue(out, recordNo, fieldId);
}

void CRecord::UserAttributeText(CString &out, int recordNo, const CString &name, const CStringArray & /*options*/,
                                int /*flags*/) {
    out.Empty();
    // Another name comes back marked, "Foo" as "!Foo", and an empty one gives an empty text.
    if (name.CompareNoCase("UserAttributes") != 0) {
        if (!name.IsEmpty())
            out = '!' + name;
        return;
    }
    CFieldValuePtr flag;
    // Relies on the ids of the user flags following each other without a gap up to UserCurrency1.
    for (int fieldId = field::UserFlag1; fieldId < field::UserCurrency1; ++fieldId) {
        LoadValue(flag, recordNo, fieldId);
        if (!flag || !static_cast<const CBooleanFieldValue &>(*flag).IsTrue())
            continue;
        CString label = m_register->GetFieldLabel(fieldId);
        // A label put as a question, "Insured?", is listed as "Insured".
        if (label.Right(1) == "?")
            label = label.Left(label.GetLength() - 1);
        AppendWithComma(out, label);
    }
}
