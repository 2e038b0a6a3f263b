#pragma once

#include "platform/window/core/wnd.h"

#include <unordered_set>

// What a command does and when it may: made on the stack whenever the command is given or its menu item shown, so that
// the test that greys the item is the one that refuses to run it. A command class names the class that it acts on, and
// one line in the message map of that class brings it there:
//
//     class CAddLitterCommand : public TCommandObject<CRecordListView> { ... };
//
//     const CMessageMap CRecordListView::messageMap = CCommandMap{&CBarDialogView::messageMap, {
//         on::Run<CAddLitterCommand>(command::AddLitter),
//     }};
class CCommandObject {
public:
    enum EKind { plain, radio, check };

    CCommandObject(CCmdTarget *target, UINT id, EKind kind = plain) : m_target(target), m_id(id), m_kind(kind) {}
    virtual ~CCommandObject() = default;

    // Without an override the handler maps decide; where none knows the command, all three are TRUE.
    virtual BOOL IsEnabled();
    virtual BOOL IsChecked();
    virtual BOOL IsRadioSet();
    virtual void UpdateCmdUI(CCmdUI *ui);
    int Execute(); // what DoExecute returns, 0 when the command is disabled

protected:
    virtual int DoExecute() = 0;

    CCmdTarget *m_target;
    UINT m_id;
    EKind m_kind;
    CString m_text; // a test may set it: the new text of the item
};

template <class Target> class TCommandObject : public CCommandObject {
public:
    using Owner = Target;
    TCommandObject(Target *target, UINT id, EKind kind = plain) : CCommandObject(target, id, kind) {}

protected:
    Target &GetTarget() const { return *static_cast<Target *>(m_target); }
};

// Most commands would change or leave the database, the record or the list of forms, so they wait until the form that
// is being designed is finished. In the maps of dialogs it has no meaning.
enum EDesignMode { kNotInDesignMode, kAlsoInDesignMode };
enum : UINT { kNotInDesignModeEntry = 0xFFFF0002 }; // beside the two that a command has in a message map

// A message map whose lines are handlers, as in any other, and commands.
struct CCommandMap : CMessageMap {
    struct CLine {
        CLine(const CMessageEntry &entry) : entries{entry} {}
        CLine(std::initializer_list<CMessageEntry> list) : entries(list) {}
        std::vector<CMessageEntry> entries;
    };
    CCommandMap(const CMessageMap *baseMap, std::initializer_list<CLine> lines);
};

namespace on {

template <class Command> CCommandMap::CLine Run(UINT first, UINT last, EDesignMode mode = kNotInDesignMode) {
    using Owner = typename Command::Owner;
    CCommandMap::CLine line{
        {kCommandEntry, CN_COMMAND, first, last,
         [](CCmdTarget *target, WPARAM id, LPARAM) -> LRESULT {
             Command(static_cast<Owner *>(target), UINT(id)).Execute();
             return TRUE;
         }},
        {kCommandEntry, CN_UPDATE_COMMAND_UI, first, last, [](CCmdTarget *target, WPARAM id, LPARAM ui) -> LRESULT {
             Command(static_cast<Owner *>(target), UINT(id)).UpdateCmdUI(reinterpret_cast<CCmdUI *>(ui));
             return TRUE;
         }}};
    if (mode == kNotInDesignMode)
        line.entries.push_back({kNotInDesignModeEntry, 0, first, last, nullptr});
    return line;
}
template <class Command> CCommandMap::CLine Run(UINT id, EDesignMode mode = kNotInDesignMode) {
    return Run<Command>(id, id, mode);
}

} // namespace on

// Answers for a whole set of commands at once, such as those that are off while a form is designed. At most four exist
// at a time; a fifth is never asked. Of two that know a command the one in the lower place answers.
class CCommandHandlerMap {
public:
    CCommandHandlerMap();
    virtual ~CCommandHandlerMap();
    CCommandHandlerMap(const CCommandHandlerMap &) = delete;
    CCommandHandlerMap &operator=(const CCommandHandlerMap &) = delete;

    void AddCommands(std::initializer_list<UINT> ids) { m_ids.insert(ids); }
    void AddCommandsNotInDesignMode(const CMessageMap &map); // and of its bases
    bool Knows(UINT id) const { return m_ids.contains(id); }

    virtual BOOL IsEnabled(UINT /*id*/) { return TRUE; }
    virtual BOOL IsChecked(UINT /*id*/) { return FALSE; }
    virtual BOOL IsRadioSet(UINT /*id*/) { return FALSE; }

private:
    std::unordered_set<UINT> m_ids;
};
CCommandHandlerMap *FindCommandHandler(UINT id); // null when none knows it

// For UpdateDialogControls: an edit box whose command is off can become read-only, so that its text can still be
// copied.
class CEditCmdUI : public CControlCmdUI {
public:
    explicit CEditCmdUI(bool readOnly) : m_readOnly(readOnly) {}
    void Enable(BOOL on = TRUE) override;

private:
    bool m_readOnly;
};
