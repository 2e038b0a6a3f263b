#pragma once

#include "platform/data/base/types.h"

// What a window looks like and how it behaves. The low 16 bits of a style belong to its class, the high ones to every
// window. Only the values that the program computes with are fixed: 1 to 3 of the combo boxes, the owner-draw bits
// that lists and combo boxes share, WS_EX_CLIENTEDGE.

// Every window.
constexpr DWORD WS_CHILD = 0x00010000;
constexpr DWORD WS_POPUP = 0x00020000;
constexpr DWORD WS_VISIBLE = 0x00040000;
constexpr DWORD WS_DISABLED = 0x00080000;
constexpr DWORD WS_BORDER = 0x00100000;   // one pixel
constexpr DWORD WS_DLGFRAME = 0x00200000; // with a border: a title; without one: a frame
constexpr DWORD WS_CAPTION = WS_BORDER | WS_DLGFRAME;
constexpr DWORD WS_SYSMENU = 0x00400000; // can be closed
constexpr DWORD WS_THICKFRAME = 0x00800000;
constexpr DWORD WS_MINIMIZEBOX = 0x01000000;
constexpr DWORD WS_MAXIMIZEBOX = 0x02000000;
constexpr DWORD WS_HSCROLL = 0x04000000;
constexpr DWORD WS_VSCROLL = 0x08000000;
constexpr DWORD WS_GROUP = 0x10000000; // first of a group that the arrow keys walk
constexpr DWORD WS_TABSTOP = 0x20000000;
constexpr DWORD WS_CLIPCHILDREN = 0x40000000;
constexpr DWORD WS_CLIPSIBLINGS = 0x80000000;
constexpr DWORD WS_OVERLAPPEDWINDOW = WS_CAPTION | WS_SYSMENU | WS_THICKFRAME | WS_MINIMIZEBOX | WS_MAXIMIZEBOX;

constexpr DWORD WS_EX_DLGMODALFRAME = 0x001;
constexpr DWORD WS_EX_TOPMOST = 0x008;
constexpr DWORD WS_EX_TOOLWINDOW = 0x080;
constexpr DWORD WS_EX_CLIENTEDGE = 0x200; // sunken, two pixels
constexpr DWORD WS_EX_CONTEXTHELP = 0x400;

// Dialogs.
constexpr DWORD DS_SETFONT = 0x40;
constexpr DWORD DS_MODALFRAME = 0x80;
constexpr DWORD DS_NOIDLEMSG = 0x100; // its modal loop sends no WM_ENTERIDLE
constexpr DWORD DS_CONTROL = 0x400;   // a page inside another dialog, whose controls join the tab order around it
constexpr DWORD DS_CENTER = 0x800;

// Buttons: one type, and bits.
constexpr DWORD BS_PUSHBUTTON = 0;
constexpr DWORD BS_DEFPUSHBUTTON = 1;
constexpr DWORD BS_AUTOCHECKBOX = 2;
constexpr DWORD BS_AUTO3STATE = 3;
constexpr DWORD BS_AUTORADIOBUTTON = 4;
constexpr DWORD BS_GROUPBOX = 5;
constexpr DWORD BS_OWNERDRAW = 6;
constexpr DWORD BS_TYPEMASK = 0xF;
constexpr DWORD BS_LEFT = 0x100;
constexpr DWORD BS_RIGHT = 0x200;
constexpr DWORD BS_CENTER = BS_LEFT | BS_RIGHT;
constexpr DWORD BS_TOP = 0x400;
constexpr DWORD BS_BOTTOM = 0x800;
constexpr DWORD BS_VCENTER = BS_TOP | BS_BOTTOM;
constexpr DWORD BS_MULTILINE = 0x1000;

// Statics: one type, and bits.
constexpr DWORD SS_LEFT = 0;
constexpr DWORD SS_CENTER = 1;
constexpr DWORD SS_RIGHT = 2;
constexpr DWORD SS_LEFTNOWORDWRAP = 3;
constexpr DWORD SS_ICON = 4;
constexpr DWORD SS_ETCHEDHORZ = 5;
constexpr DWORD SS_ETCHEDVERT = 6;
constexpr DWORD SS_ETCHEDFRAME = 7;
constexpr DWORD SS_OWNERDRAW = 8;
constexpr DWORD SS_TYPEMASK = 0xF;
constexpr DWORD SS_NOPREFIX = 0x80;
constexpr DWORD SS_NOTIFY = 0x100; // reports clicks
constexpr DWORD SS_CENTERIMAGE = 0x200;

// Edit controls.
constexpr DWORD ES_CENTER = 0x1;
constexpr DWORD ES_RIGHT = 0x2;
constexpr DWORD ES_MULTILINE = 0x4;
constexpr DWORD ES_PASSWORD = 0x20;
constexpr DWORD ES_AUTOVSCROLL = 0x40;
constexpr DWORD ES_AUTOHSCROLL = 0x80;
constexpr DWORD ES_READONLY = 0x800;
constexpr DWORD ES_NUMBER = 0x2000; // digits only

// List boxes. What combo boxes have as well has the same value there.
constexpr DWORD LBS_OWNERDRAWFIXED = 0x10;
constexpr DWORD LBS_OWNERDRAWVARIABLE = 0x20;
constexpr DWORD LBS_SORT = 0x40;
constexpr DWORD LBS_HASSTRINGS = 0x80;
constexpr DWORD LBS_NOINTEGRALHEIGHT = 0x100;
constexpr DWORD LBS_MULTIPLESEL = 0x200;
constexpr DWORD LBS_EXTENDEDSEL = 0x400;
constexpr DWORD LBS_USETABSTOPS = 0x800;
constexpr DWORD LBS_NOTIFY = 0x1000;
constexpr DWORD LBS_WANTKEYBOARDINPUT = 0x2000;

// Combo boxes: one type, and bits.
constexpr DWORD CBS_DROPDOWN = 2;
constexpr DWORD CBS_DROPDOWNLIST = 3;
constexpr DWORD CBS_TYPEMASK = 3;
constexpr DWORD CBS_OWNERDRAWFIXED = LBS_OWNERDRAWFIXED;
constexpr DWORD CBS_OWNERDRAWVARIABLE = LBS_OWNERDRAWVARIABLE;
constexpr DWORD CBS_SORT = LBS_SORT;
constexpr DWORD CBS_HASSTRINGS = LBS_HASSTRINGS;
constexpr DWORD CBS_AUTOHSCROLL = 0x200;

// Scroll bars, spin buttons, progress bars.
constexpr DWORD SBS_HORZ = 0;
constexpr DWORD SBS_VERT = 1;
constexpr DWORD UDS_SETBUDDYINT = 0x1; // steps the number in its edit
constexpr DWORD UDS_AUTOBUDDY = 0x2;   // that edit is the control before it
constexpr DWORD UDS_ARROWKEYS = 0x8;
constexpr DWORD PBS_SMOOTH = 0x1;
constexpr DWORD PBS_VERTICAL = 0x2;

// Tree controls.
constexpr DWORD TVS_HASBUTTONS = 0x1;
constexpr DWORD TVS_HASLINES = 0x2;
constexpr DWORD TVS_LINESATROOT = 0x4;
constexpr DWORD TVS_EDITLABELS = 0x8;
constexpr DWORD TVS_SHOWSELALWAYS = 0x20;

// Tab controls and tooltips.
constexpr DWORD TCS_MULTILINE = 0x1;
constexpr DWORD TCS_RAGGEDRIGHT = 0x2;
constexpr DWORD TCS_TOOLTIPS = 0x4;
constexpr DWORD TTS_NOPREFIX = 0x2;

// Toolbars: the bar itself, then its buttons, then extended.
constexpr DWORD TBSTYLE_TOOLTIPS = 0x2000;
constexpr DWORD TBSTYLE_BUTTON = 0;
constexpr DWORD TBSTYLE_SEP = 0x1;
constexpr DWORD TBSTYLE_DROPDOWN = 0x4;
constexpr DWORD TBSTYLE_EX_DRAWDDARROWS = 0x1;

// Control bars: their side of the frame.
constexpr DWORD CBRS_TOP = 0x1;
constexpr DWORD CBRS_BOTTOM = 0x2;
constexpr DWORD CBRS_LEFT = 0x4;
constexpr DWORD CBRS_RIGHT = 0x8;
