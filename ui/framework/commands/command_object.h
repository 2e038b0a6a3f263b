#pragma once

#include "platform/window/core/wnd.h"

#include <unordered_set>

// What a command does and when it may: made on the stack by both entries of its id, so that the test that greys a menu
// item is the one that refuses to run it. A command class names the class that it acts on:
//
//     class CAddLitterCommand : public TCommandObject<CRecordListView> { ... };
//
//     on::Execute<CAddLitterCommand>(command::AddLitter), on::Show<CAddLitterCommand>(command::AddLitter),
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

namespace on {

template <class Command> constexpr CMessageEntry Execute(UINT first, UINT last) {
    return {kCommandEntry, CN_COMMAND, first, last, [](CCmdTarget *target, WPARAM id, LPARAM) -> LRESULT {
                Command(static_cast<typename Command::Owner *>(target), UINT(id)).Execute();
                return TRUE;
            }};
}
template <class Command> constexpr CMessageEntry Execute(UINT id) { return Execute<Command>(id, id); }

template <class Command> constexpr CMessageEntry Show(UINT first, UINT last) {
    return {kCommandEntry, CN_UPDATE_COMMAND_UI, first, last, [](CCmdTarget *target, WPARAM id, LPARAM ui) -> LRESULT {
                Command(static_cast<typename Command::Owner *>(target), UINT(id))
                    .UpdateCmdUI(reinterpret_cast<CCmdUI *>(ui));
                return TRUE;
            }};
}
template <class Command> constexpr CMessageEntry Show(UINT id) { return Show<Command>(id, id); }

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
