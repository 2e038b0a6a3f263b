#pragma once

#include "platform/data/base/geometry.h"
#include "platform/window/drawing/tools.h"

// Sizes are constants of the program, so that layouts are the same everywhere; only the screen has its own.
enum : int {
    SM_CXSCREEN,
    SM_CYSCREEN,
    SM_CXVSCROLL,
    SM_CYHSCROLL,
    SM_CXBORDER,
    SM_CYBORDER,
    SM_CXEDGE,
    SM_CYEDGE,
    SM_CXICON,
    SM_CYICON,
    SM_CXSMICON,
    SM_CYSMICON,
    SM_CYMENU,
    SM_CYCAPTION,
    SM_CXDOUBLECLK,
    SM_CYDOUBLECLK,
    SM_CXDRAG,
    SM_CYDRAG,
};
int GetSystemMetrics(int index);
bool IsOnScreen(const RECT &rect); // some part of it, on any screen

CFont &GetMessageFont(); // of message boxes
CFont &GetMenuFont();
int GetWheelLines(); // that one notch of the wheel scrolls
