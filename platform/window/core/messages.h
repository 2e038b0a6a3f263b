#pragma once

#include "platform/data/base/geometry.h"
#include "platform/data/base/string.h"
#include "platform/data/resources/styles.h"

// Values are the layer's own, but for those that the program computes with: mouse messages, WM_USER, key codes.

enum : UINT {
    WM_NULL = 0,           // wakes a loop
    WM_NCMOUSEMOVE = 0xA0, // wParam: HT..., lParam: screen position

    WM_NCLBUTTONDOWN,
    WM_NCLBUTTONUP,
    WM_NCLBUTTONDBLCLK,
    WM_NCRBUTTONDOWN,
    WM_NCRBUTTONUP,
    WM_NCRBUTTONDBLCLK,
    WM_NCMBUTTONDOWN,
    WM_NCMBUTTONUP,
    WM_NCMBUTTONDBLCLK,

    WM_MOUSEMOVE = 0x200, // wParam: MK_... , lParam: client position
    WM_LBUTTONDOWN,
    WM_LBUTTONUP,
    WM_LBUTTONDBLCLK,
    WM_RBUTTONDOWN,
    WM_RBUTTONUP,
    WM_RBUTTONDBLCLK,
    WM_MBUTTONDOWN,
    WM_MBUTTONUP,
    WM_MBUTTONDBLCLK,
    WM_MOUSEWHEEL, // wParam: MK_... and the turn (120 a notch), lParam: screen position; TRUE = handled

    // life
    WM_CREATE = 0x300, // lParam: CREATESTRUCT; -1 refuses
    WM_DESTROY,
    WM_NCDESTROY, // the last one
    WM_CLOSE,
    WM_QUIT,
    WM_QUERYENDSESSION, // FALSE refuses
    WM_ENDSESSION,
    // place and state
    WM_MOVE,
    WM_SIZE, // wParam: SIZE_... , lParam: client size
    WM_GETMINMAXINFO,
    WM_SHOWWINDOW,
    WM_ENABLE,
    WM_STYLECHANGED,
    WM_SETREDRAW,
    WM_SETTEXT, // lParam: const char *
    WM_GETTEXT, // wParam: buffer size, lParam: char *; the length
    WM_GETTEXTLENGTH,
    WM_SETFONT, // wParam: CFont *, lParam: redraw
    WM_GETFONT,
    WM_SETICON,
    WM_GETICON,
    WM_SYSCOLORCHANGE,
    // painting
    WM_PAINT,
    WM_ERASEBKGND, // wParam: CDC *; TRUE = erased
    WM_NCPAINT,    // border and scroll bars
    WM_NCHITTEST,  // lParam: screen position; HT...
    WM_SETCURSOR,  // wParam: HWND, lParam: HT... and the mouse message; TRUE = set
    // activation and focus
    WM_ACTIVATE,  // wParam: WA_... , lParam: the other window
    WM_SETFOCUS,  // wParam: who lost it
    WM_KILLFOCUS, // wParam: who gets it; null for another program
    WM_CAPTURECHANGED,
    WM_CANCELMODE,
    WM_MOUSELEAVE,
    // keys
    WM_KEYDOWN, // wParam: VK_... , lParam: repeat count, bit 30 = repeated
    WM_KEYUP,
    WM_CHAR, // wParam: the character
    WM_SYSKEYDOWN,
    WM_SYSKEYUP,
    WM_SYSCHAR,
    // dialogs and commands
    WM_INITDIALOG,
    WM_GETDLGCODE, // lParam: MSG * or null; DLGC_...
    WM_NEXTDLGCTL, // wParam: a window (lParam TRUE), or 0 next and 1 previous
    WM_COMMAND,    // wParam: id and notification code, lParam: sender, null from menus
    WM_SYSCOMMAND, // wParam: SC_...
    WM_NOTIFY,     // wParam: id, lParam: NMHDR *
    WM_HSCROLL,    // wParam: MakeScroll, lParam: the scroll bar control or null
    WM_VSCROLL,
    WM_TIMER, // wParam: timer id
    // menus and help
    WM_INITMENU,
    WM_INITMENUPOPUP, // wParam: HMENU, lParam: position in its parent menu
    WM_MENUSELECT,    // wParam: id and MF_..., lParam: HMENU
    WM_MENUCHAR,      // wParam: the character, lParam: HMENU; position + MNC_EXECUTE
    WM_ENTERMENULOOP,
    WM_EXITMENULOOP,
    WM_CONTEXTMENU, // wParam: the window, lParam: screen position, -1 from the keyboard
    WM_HELP,        // lParam: HELPINFO *
    WM_COMMANDHELP, // TRUE = helped
    // owner-drawn items; TRUE from the reflected message keeps it from the parent
    WM_DRAWITEM,
    WM_MEASUREITEM,
    WM_COMPAREITEM,
    WM_DELETEITEM,
    WM_CHARTOITEM,
    WM_VKEYTOITEM,
    // colours: wParam: CDC *, lParam: the control; a CBrush * or null
    WM_CTLCOLORDLG,
    WM_CTLCOLORSTATIC,
    WM_CTLCOLOREDIT,
    WM_CTLCOLORLISTBOX,
    WM_CTLCOLORBTN,
    WM_CTLCOLORSCROLLBAR,
    // idle work and frames
    WM_KICKIDLE,        // to a modal dialog, once each time the queue has emptied
    WM_IDLEUPDATECMDUI, // to the main window and its descendants; wParam: disable without a handler
    WM_SIZEPARENT,      // lParam: SIZEPARENTPARAMS *
    WM_LAYOUTBARS,      // a bar has come, gone or changed its size
    WM_INITIALUPDATE,
    WM_SETMESSAGESTRING, // wParam: string id, lParam: text or null
    WM_POPMESSAGESTRING,
    WM_CUT,
    WM_COPY,
    WM_PASTE,
    WM_CLEAR,
    WM_UNDO,

    WM_USER = 0x400, // + 12 to + 33 belong to the program
    DM_GETDEFID = WM_USER,
    DM_SETDEFID,

    // Reflected to a control before its parent sees them; same parameters.
    WM_REFLECT_BASE = 0x1000,

    // controls
    BM_GETCHECK = 0x2000,
    BM_SETCHECK,
    BM_SETSTYLE,
    BM_CLICK,
    STM_SETICON,

    EM_GETSEL = 0x2040, // wParam, lParam: DWORD * or null; start and end in the two words
    EM_SETSEL,          // wParam: start, lParam: end; 0, -1 = all; -1 = none
    EM_REPLACESEL,      // wParam: can be undone, lParam: text
    EM_SCROLLCARET,
    EM_SETREADONLY,
    EM_LIMITTEXT,

    // What lists and combo boxes share stands in the same order in both.
    LB_ADDSTRING = 0x2080, // wParam: index where one is needed, lParam: text, data or room
    LB_INSERTSTRING,
    LB_DELETESTRING,
    LB_RESETCONTENT,
    LB_GETCOUNT,
    LB_GETTEXT,
    LB_GETTEXTLEN,
    LB_GETITEMDATA,
    LB_SETITEMDATA,
    LB_GETITEMIMAGE, // for who draws the items; -1 = none
    LB_SETITEMIMAGE,
    LB_GETCURSEL,
    LB_SETCURSEL,
    LB_FINDSTRING,
    LB_FINDSTRINGEXACT,
    LB_SELECTSTRING,
    LB_GETTOPINDEX,
    LB_SETTOPINDEX,
    LB_GETITEMHEIGHT,
    LB_SETHORIZONTALEXTENT,
    LB_GETSEL,
    LB_SETSEL, // wParam: select, lParam: index, -1 = all
    LB_GETSELCOUNT,
    LB_GETSELITEMS, // wParam: room, lParam: int *
    LB_GETITEMRECT,
    LB_SETTABSTOPS, // wParam: how many, lParam: const int *, in dialog units

    CB_ADDSTRING = 0x20C0,
    CB_INSERTSTRING,
    CB_DELETESTRING,
    CB_RESETCONTENT,
    CB_GETCOUNT,
    CB_GETLBTEXT,
    CB_GETLBTEXTLEN,
    CB_GETITEMDATA,
    CB_SETITEMDATA,
    CB_GETITEMIMAGE,
    CB_SETITEMIMAGE,
    CB_GETCURSEL,
    CB_SETCURSEL,
    CB_FINDSTRING,
    CB_FINDSTRINGEXACT,
    CB_SELECTSTRING,
    CB_GETTOPINDEX,
    CB_SETTOPINDEX,
    CB_GETITEMHEIGHT,
    CB_SETHORIZONTALEXTENT,
    CB_SHOWDROPDOWN,
    CB_GETDROPPEDSTATE,

    UDM_SETRANGE32 = 0x2100,
    UDM_GETRANGE32,

    PBM_SETRANGE32 = 0x2120,
    PBM_SETPOS,
    PBM_GETPOS,

    TVM_INSERTITEM = 0x2140,
    TVM_DELETEITEM,
    TVM_EXPAND,
    TVM_ENSUREVISIBLE,
    TVM_SETIMAGELIST,
    TVM_GETNEXTITEM,
    TVM_SELECTITEM,
    TVM_GETITEM,
    TVM_SETITEM,
    TVM_GETCOUNT,
    TVM_GETITEMRECT,

    TCM_INSERTITEM = 0x2160,
    TCM_SETITEM,
    TCM_GETITEM,
    TCM_DELETEITEM,
    TCM_GETITEMCOUNT,
    TCM_GETCURSEL,
    TCM_SETCURSEL,
    TCM_HITTEST,
    TCM_ADJUSTRECT,
    TCM_GETITEMRECT,

    TTM_ACTIVATE = 0x2180,
    TTM_ADDTOOL,
    TTM_DELTOOL,
    TTM_RELAYEVENT,
    TTM_WINDOWFROMPOINT,
    TTM_SETMAXTIPWIDTH,
    TTM_SETDELAYTIME,
    TTM_POP,

    TB_AUTOSIZE = 0x21A0,
    SB_SETPARTS,
    SB_SETTEXT,
    SB_SIMPLE,
    PSM_SETWIZBUTTONS = 0x21C0,
};

constexpr WORD DC_HASDEFID = 0x534B; // high half of DM_GETDEFID's answer
enum : WPARAM { MK_LBUTTON = 1, MK_RBUTTON = 2, MK_SHIFT = 4, MK_CONTROL = 8, MK_MBUTTON = 0x10 };
enum : WPARAM { SIZE_RESTORED, SIZE_MINIMIZED, SIZE_MAXIMIZED };
enum : WPARAM { WA_INACTIVE, WA_ACTIVE, WA_CLICKACTIVE };
enum : WPARAM {
    SC_CLOSE = 0xF060,
    SC_CONTEXTHELP = 0xF180,
    SC_MINIMIZE = 0xF020,
    SC_MAXIMIZE = 0xF030,
    SC_RESTORE = 0xF120
};
enum : int { MNC_IGNORE = 0, MNC_CLOSE = 1 << 16, MNC_EXECUTE = 2 << 16 };
enum : int { WHEEL_DELTA = 120 };

enum : int {
    HTTRANSPARENT = -1,
    HTNOWHERE = 0,
    HTCLIENT = 1,
    HTCAPTION = 2,
    HTMENU = 5,
    HTHSCROLL = 6,
    HTVSCROLL = 7,
    HTBORDER = 18,
};

enum : int {
    SW_HIDE = 0,
    SW_SHOWNORMAL = 1,
    SW_SHOWMINIMIZED = 2,
    SW_SHOWMAXIMIZED = 3,
    SW_SHOWNOACTIVATE = 4,
    SW_SHOW = 5,
    SW_SHOWNA = 8,
    SW_RESTORE = 9,
};

enum : UINT {
    SWP_NOSIZE = 1,
    SWP_NOMOVE = 2,
    SWP_NOZORDER = 4,
    SWP_NOREDRAW = 8,
    SWP_NOACTIVATE = 0x10,
    SWP_SHOWWINDOW = 0x40,
    SWP_HIDEWINDOW = 0x80,
};

enum : UINT {
    RDW_INVALIDATE = 1,
    RDW_ERASE = 2,
    RDW_UPDATENOW = 4,
    RDW_ALLCHILDREN = 8,
    RDW_NOCHILDREN = 0x10,
    RDW_FRAME = 0x20,
    RDW_VALIDATE = 0x40,
};

// What a control wants for itself, and what it is.
enum : LRESULT {
    DLGC_WANTARROWS = 1,
    DLGC_WANTTAB = 2,
    DLGC_WANTALLKEYS = 4,
    DLGC_HASSETSEL = 8,
    DLGC_DEFPUSHBUTTON = 0x10,
    DLGC_UNDEFPUSHBUTTON = 0x20,
    DLGC_RADIOBUTTON = 0x40,
    DLGC_WANTCHARS = 0x80,
    DLGC_STATIC = 0x100,
    DLGC_BUTTON = 0x2000,
};

enum : int { SB_HORZ = 0, SB_VERT = 1, SB_CTL = 2, SB_BOTH = 3 };
enum : UINT {
    SB_LINEUP = 0,
    SB_LINELEFT = 0,
    SB_LINEDOWN = 1,
    SB_LINERIGHT = 1,
    SB_PAGEUP = 2,
    SB_PAGELEFT = 2,
    SB_PAGEDOWN = 3,
    SB_PAGERIGHT = 3,
    SB_THUMBPOSITION = 4,
    SB_THUMBTRACK = 5,
    SB_TOP = 6,
    SB_LEFT = 6,
    SB_BOTTOM = 7,
    SB_RIGHT = 7,
    SB_ENDSCROLL = 8,
};

enum : int {
    VK_LBUTTON = 1,
    VK_RBUTTON = 2,
    VK_BACK = 8,
    VK_TAB = 9,
    VK_RETURN = 13,
    VK_SHIFT = 16,
    VK_CONTROL = 17,
    VK_MENU = 18,
    VK_PAUSE = 19,
    VK_CAPITAL = 20,
    VK_ESCAPE = 27,
    VK_SPACE = 32,
    VK_PRIOR = 33,
    VK_NEXT,
    VK_END,
    VK_HOME,
    VK_LEFT,
    VK_UP,
    VK_RIGHT,
    VK_DOWN,
    VK_INSERT = 45,
    VK_DELETE = 46,
    VK_APPS = 93,
    VK_NUMPAD0 = 96,
    VK_MULTIPLY = 106,
    VK_ADD = 107,
    VK_SUBTRACT = 109,
    VK_DECIMAL = 110,
    VK_DIVIDE = 111,
    VK_F1 = 112,
    VK_F2,
    VK_F3,
    VK_F4,
    VK_F5,
    VK_F6,
    VK_F7,
    VK_F8,
    VK_F9,
    VK_F10,
    VK_F11,
    VK_F12,
    VK_NUMLOCK = 144,
};

enum : int {
    BN_CLICKED = 0,
    EN_CHANGE = 0x300,
    LBN_SELCHANGE = 1,
    LBN_DBLCLK = 2,
    CBN_SELCHANGE = 1,
    CBN_DBLCLK = 2,
    CBN_EDITCHANGE = 5,
    CBN_DROPDOWN = 7,
};

// WM_NOTIFY
enum : int {
    NM_DBLCLK = -3,
    NM_RCLICK = -5,
    TVN_ITEMEXPANDING = -405,
    TVN_ITEMEXPANDED = -406,
    TVN_SELCHANGED = -402,
    TCN_SELCHANGE = -551,
    TTN_NEEDTEXT = -520,
    TBN_DROPDOWN = -710,
};

enum : UINT { ODT_MENU = 1, ODT_LISTBOX, ODT_COMBOBOX, ODT_BUTTON };
enum : UINT { ODA_DRAWENTIRE = 1, ODA_SELECT = 2, ODA_FOCUS = 4 };
enum : UINT {
    ODS_SELECTED = 1,
    ODS_GRAYED = 2,
    ODS_DISABLED = 4,
    ODS_CHECKED = 8,
    ODS_FOCUS = 0x10,
    ODS_COMBOBOXEDIT = 0x1000,
};

class CDC;

// Positions have 32 bits.
constexpr WPARAM MakeScroll(UINT code, int position = 0) { return WPARAM(DWORD(position)) << 32 | code; }
constexpr UINT GetScrollCode(WPARAM wParam) { return UINT(wParam); }
constexpr int GetScrollPosition(WPARAM wParam) { return int(wParam >> 32); }

struct MSG {
    HWND hwnd{};
    UINT message = 0;
    WPARAM wParam = 0;
    LPARAM lParam = 0;
    std::int64_t time = 0;
    CPoint pt{}; // of the pointer, on the screen
};

struct CREATESTRUCT {
    void *lpCreateParams = nullptr;
    HWND hwndParent;
    HMENU hMenu;
    int x = 0, y = 0, cx = 0, cy = 0;
    DWORD style = 0, dwExStyle = 0;
    const char *lpszName = nullptr, *lpszClass = nullptr;
};

struct NMHDR {
    HWND hwndFrom;
    UINT idFrom = 0;
    int code = 0;
};

struct NMTOOLBAR : NMHDR {
    UINT command = 0; // of the button
};

struct DRAWITEMSTRUCT {
    UINT CtlType = 0, CtlID = 0;
    int itemID = 0; // -1 for the empty item that only has the focus
    UINT itemAction = 0, itemState = 0;
    HWND hwndItem;
    CDC *dc = nullptr;
    CRect rcItem;
    std::uintptr_t itemData = 0;
};

struct MEASUREITEMSTRUCT {
    UINT CtlType = 0, CtlID = 0;
    int itemID = 0;
    int itemWidth = 0, itemHeight = 0;
    std::uintptr_t itemData = 0;
};

struct COMPAREITEMSTRUCT {
    UINT CtlType = 0, CtlID = 0;
    HWND hwndItem;
    int itemID1 = 0;
    std::uintptr_t itemData1 = 0;
    int itemID2 = 0;
    std::uintptr_t itemData2 = 0;
};

struct DELETEITEMSTRUCT {
    UINT CtlType = 0, CtlID = 0;
    int itemID = 0;
    HWND hwndItem;
    std::uintptr_t itemData = 0;
};

struct MINMAXINFO {
    CPoint ptMaxSize, ptMaxPosition, ptMinTrackSize, ptMaxTrackSize;
};

struct HELPINFO {
    UINT iCtrlId = 0;
    HWND hItemHandle;
    CPoint MousePos;
};

enum : UINT { SIF_RANGE = 1, SIF_PAGE = 2, SIF_POS = 4, SIF_TRACKPOS = 0x10, SIF_ALL = 0x17 };
struct SCROLLINFO {
    UINT fMask = SIF_ALL;
    int nMin = 0, nMax = 0;
    int nPage = 0;
    int nPos = 0, nTrackPos = 0;
};

struct WINDOWPLACEMENT {
    int showCmd = SW_SHOWNORMAL;
    CRect rcNormalPosition;           // the restored one, also while maximised
    bool restoresToMaximised = false; // of a minimised window
};

struct SIZEPARENTPARAMS {
    CRect rect;       // what is left; each bar takes its share off
    bool move = true; // otherwise the bars stay where they are
};
