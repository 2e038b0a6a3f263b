#pragma once

// Private to the layer: windows and their items as the toolkit hands them to a screen reader. An interface holds a
// handle, so one whose window has gone only says that it is no longer valid.

#include "platform/window/core/window_tree.h"

#include <QAccessibleInterface>

constexpr int kWholeWindow = -1;

// The one interface of a window, or of one of its items; null when the window is gone.
QAccessibleInterface *GetSpoken(HWND window, int item = kWholeWindow);
void ForgetSpoken(HWND window); // it is being destroyed
void StartSpeaking();
