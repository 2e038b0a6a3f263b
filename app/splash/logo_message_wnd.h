#pragma once

#include "ui/framework/messages/progress_wnd.h"

// A text beside the program's picture.
class CLogoMessageWnd : public CProgressWnd {
public:
    CLogoMessageWnd();
    static int ComputeWidth();
};

CString GetAboutText();
void ShowAboutWindow(); // until the user has closed it

// --- The splash stands while the program starts: for five seconds, or until a key, a click or another window comes.
void EnableSplash(BOOL enable);
void ShowSplash(); // once, when enabled
void HideSplash();
BOOL SplashPreTranslateMessage(const MSG &message); // TRUE when the message has closed it
BOOL IsSplashVisible();
