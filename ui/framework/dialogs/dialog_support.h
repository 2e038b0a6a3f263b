#pragma once

#include "core/program/modal_runner.h"
#include "platform/data/resources/resources.h"
#include "platform/window/core/wnd.h"
#include "ui/framework/drawing/background_picture.h"

// What dialogs, sheets and pages hold as members.

constexpr UINT kDefaultIcon = 103; // that of the program, for windows that name none

// Keys, help, and a message that appears once the window is up.
class CDialogAccelHelp {
public:
    static constexpr UINT kPendingMessageCommand = 39903; // the owner answers it with ShowPendingMessage

    BOOL LoadAccelerators(UINT id); // FALSE and none when there is no such table
    void DestroyAccelerators() { m_accelerators = nullptr; }
    // A key of the table, sent to the window; F1 alone asks the main window for help.
    BOOL TranslateKeys(HWND window, const MSG *message) const;

    void OnOwnerInit(CWnd *owner);
    void ShowPendingMessage() const;

    CString m_pendingPromptKey; // empty: the message cannot be switched off
    CString m_pendingMessage;   // terms are expanded; nothing else in it means anything
    BOOL m_helpOnOpen = FALSE;

private:
    const std::vector<CAccelerator> *m_accelerators = nullptr;
    CString m_caption;
};

// Shows an icon in a static control: one of the program's, or one of the standard ones.
class CDialogIconHelper {
public:
    explicit CDialogIconHelper(CWnd *owner) : m_owner(owner) {}

    void SetIcon(UINT staticId, UINT iconId) { m_staticId = staticId, m_iconId = iconId; }
    void SetIconFrom(UINT staticId, HICON icon) { m_staticId = staticId, m_icon = icon; }
    void ShowIcon();

private:
    CWnd *m_owner;
    UINT m_staticId = 0, m_iconId = 0;
    HICON m_icon;
};

// The face of a dialog, with up to four pictures on it.
class CWndBackground {
public:
    explicit CWndBackground(CWnd *owner) : m_owner(owner) {}

    struct CEntry {
        const CBackgroundPicture *picture = nullptr; // not owned
        CTiling tiling = {};
        CSize margin = {};
        double fraction = 1; // of the client area, for its box
    };
    void AddPicture(const CEntry &entry);
    BOOL Paint(CDC *dc) const; // for WM_ERASEBKGND; always TRUE

private:
    CWnd *m_owner;
    std::vector<CEntry> m_entries;
};

// A window without a help id of its own asks for this plus the id of its source.
constexpr UINT kDialogHelpBase = 0x20000;
// The answer to WM_COMMANDHELP of a window with a page of help, or with none. FALSE: whoever is around it may know.
BOOL ShowContextHelp(UINT contextId, BOOL disabled);

// DM_SETDEFID of dialogs, sheets and pages: a field button draws itself, so it is told when it is the default.
LRESULT OnSetDefaultButton(CCmdTarget *target, WPARAM id, LPARAM);
