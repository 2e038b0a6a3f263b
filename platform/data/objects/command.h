#pragma once

#include "platform/data/base/checked_cast.h"
#include "platform/data/base/string.h"
#include "platform/data/objects/object.h"

#include <initializer_list>
#include <vector>

class CCmdTarget;
class CCmdUI;
class CMenu;
class CWnd;

// A class names its handlers in a map, and the compiler checks their signatures:
//
//     const CMessageMap CKennelDlg::messageMap{&CDialog::messageMap, {
//         on::Command<&CKennelDlg::OnAdd>(ID_ADD),
//         on::Update<&CKennelDlg::OnUpdateAdd>(ID_ADD),
//     }};
//
// with "static const CMessageMap messageMap;" and the override of GetMessageMap in the class. Window messages have
// their own entries in platform/window/core/message_map.h.
struct CMessageEntry {
    using Handler = LRESULT (*)(CCmdTarget *, WPARAM, LPARAM);

    UINT message;
    int code; // notification, or one of the two below
    UINT id, lastId;
    Handler handler;
};

enum : int { CN_COMMAND = 0, CN_UPDATE_COMMAND_UI = -1 };
enum : UINT { kCommandEntry = 0xFFFF0001 };

struct CMessageMap {
    CMessageMap(const CMessageMap *baseMap, std::initializer_list<CMessageEntry> list) : base(baseMap), entries(list) {}
    const CMessageMap *base;
    std::vector<CMessageEntry> entries;
};

// Which handler would run: asked for without running it.
struct CCmdHandlerInfo {
    CCmdTarget *target = nullptr;
    const CMessageEntry *entry = nullptr;
};

// Whatever takes commands: windows, documents, records. Needs no window.
class CCmdTarget : public CObject {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    virtual const CMessageMap &GetMessageMap() const { return messageMap; }

    // TRUE = handled. With an info, only says who would. For CN_UPDATE_COMMAND_UI, extra is the CCmdUI.
    virtual BOOL OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info);
};

// One menu item, toolbar button or control while its state is asked for. This base only notes that it was told; those
// of the window layer pass it on.
class CCmdUI {
public:
    virtual ~CCmdUI() = default;
    virtual void Enable(BOOL on = TRUE);
    virtual void SetCheck(int check = 1); // 0, 1, 2 = undecided
    virtual void SetRadio(BOOL on = TRUE);
    virtual void SetText(const CString &text);

    // Asks the target. Without a handler FALSE changes nothing; TRUE disables what has no command handler either, but
    // never an id above 0xEFFF.
    BOOL DoUpdate(CCmdTarget *target, BOOL disableIfNoHandler);

    UINT m_nID = 0;
    UINT m_nIndex = 0;
    UINT m_nIndexMax = 0;
    CMenu *m_pMenu = nullptr;
    CMenu *m_pSubMenu = nullptr;
    CWnd *m_pOther = nullptr;
    bool m_bEnableChanged = false;
};

namespace on {

template <class T> struct HandlerOf;
template <class Class, class Result, class... Arguments> struct HandlerOf<Result (Class::*)(Arguments...)> {
    using Owner = Class;
};

template <auto Function> using OwnerOf = typename HandlerOf<decltype(Function)>::Owner;

// Whose map names the handler. An entry copied from another class would run on an object that isn't of that class.
template <auto Function> OwnerOf<Function> *Owner(CCmdTarget *target) {
    return checked_cast<OwnerOf<Function> *>(target);
}

template <auto Function> constexpr CMessageEntry CommandRange(UINT first, UINT last) {
    return {kCommandEntry, CN_COMMAND, first, last, [](CCmdTarget *target, WPARAM id, LPARAM) -> LRESULT {
                auto *owner = Owner<Function>(target);
                if constexpr (requires { (owner->*Function)(UINT(id)); })
                    (owner->*Function)(UINT(id));
                else
                    (owner->*Function)();
                return TRUE;
            }};
}
template <auto Function> constexpr CMessageEntry Command(UINT id) { return CommandRange<Function>(id, id); }

template <auto Function> constexpr CMessageEntry UpdateRange(UINT first, UINT last) {
    return {kCommandEntry, CN_UPDATE_COMMAND_UI, first, last, [](CCmdTarget *target, WPARAM, LPARAM ui) -> LRESULT {
                (Owner<Function>(target)->*Function)(reinterpret_cast<CCmdUI *>(ui));
                return TRUE;
            }};
}
template <auto Function> constexpr CMessageEntry Update(UINT id) { return UpdateRange<Function>(id, id); }

// A control's notification that travels as a command, such as EN_CHANGE.
template <auto Function> constexpr CMessageEntry Control(int code, UINT first, UINT last) {
    CMessageEntry entry = CommandRange<Function>(first, last);
    entry.code = code;
    return entry;
}
template <auto Function> constexpr CMessageEntry Control(int code, UINT id) { return Control<Function>(code, id, id); }

} // namespace on
