#pragma once

// Private to the layer: how messages come into being.

#include "platform/window/core/message_loop.h"

#include <functional>
#include <string>

struct CQueuedMessage {
    MSG message;
    std::string text; // of a key: the characters it means
};

void PostMessageInFront(CQueuedMessage message);
void HandleMessage(MSG &message);         // one that was taken: asked of the program first, then dispatched
BOOL PreTranslateByWindows(MSG &message); // its window, then every parent up to the top-level window
int TakeQuitMessage();                    // ends the program; its exit code
bool IsInForeignLoop();
// Lets Qt talk to the desktop; no message is handled.
void RunPendingQtEvents();
void WakeForeignLoop(); // one of Qt's own dialogs may be running; messages are then handled from its loop

// raw_input.cpp. Mouse and keys wait as Qt delivered them: which window they go to is decided when they are taken.
void StartRawInput();
bool TakeRawInput(CQueuedMessage &next);
bool IsKeyDown(int key);
// Until the button is released, the mouse goes there instead of to windows; held still, it repeats.
void TrackMouse(std::function<void(CPoint screen, bool released)> track, void (*repeat)());
enum class EHostEvent { placed, closed, screenChanged, otherWindowActive, coloursChanged };
void QueueHostEvent(HWND window, EHostEvent event);
void QueueComposedText(const class QString &text); // by accent keys or an input method: typed as one key

// timers.cpp
bool SetWindowTimer(HWND window, UINT id, UINT milliseconds);
bool KillWindowTimer(HWND window, UINT id);
void KillTimers(HWND window);
void SetCallTimer(void (*call)(), UINT first, UINT interval); // the only one; null stops it
bool TakeDueTimer(MSG &message);

// Called when the program is about to wait for input; TRUE when that brought something. Tests act through it.
std::function<bool()> &WaitHook();

void FreeTemporaryWindows();
void ReportLostException(const class CException &exception);
// Runs something on behalf of Qt, through which no exception may pass.
void GuardCallFromQt(const std::function<void()> &call);
