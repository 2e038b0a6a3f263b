/*
 * Shows the program's picture and version, either in an about window that waits for the user or as
 * a splash that goes by itself. The splash has to be enabled first; ShowSplash uses that up,
 * creates the window on the heap and lets it delete itself. The static pointer current leads the
 * free functions to it and is set for as long as the object lives.
 */
#include "app/splash/logo_message_wnd.h"

#include "core/terms/terms.h"
#include "pictures/picture.h"
#include "platform/window/core/message_loop.h"
#include "platform/window/core/message_map.h"
#include "platform/window/desktop/on_screen.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>

namespace {

constexpr UINT kProgramIcon = 103;
constexpr UINT kSplashTimer = 1, kSplashMilliseconds = 5000;

class CSplashWnd : public CLogoMessageWnd {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    CSplashWnd() {
        m_destroyLink.Register();
        current = this;
    }
    ~CSplashWnd() override { current = nullptr; }

    static inline CSplashWnd *current = nullptr;
    static inline bool isEnabled = false;

private:
    void OnTimer(UINT) { HideSplash(); }
};

const CMessageMap CSplashWnd::messageMap{&CProgressWnd::messageMap, {on::Timer<&CSplashWnd::OnTimer>()}};

} // namespace

CLogoMessageWnd::CLogoMessageWnd() {
    AddDefaultPicture(m_background);
    m_messageWidth = ComputeWidth();
}

// Half the work area, within limits: a width of 1024 gives 512, while 800 gives 500 and 1920 gives
// 600.
int CLogoMessageWnd::ComputeWidth() { return std::clamp(GetWorkArea().Width() / 2, 500, 600); }

CString GetAboutText() {
    return ExpandTerms("~FullAppName~\nVersion ~@~\n\nKeep dogs and their people,\nand print pedigrees\n ",
                       {.arguments = {PROGRAM_VERSION}});
}

void ShowAboutWindow() {
    CLogoMessageWnd window;
    if (!window.Show(nullptr, kProgramIcon, {}, GetAboutText(), CProgressWnd::kButton | CProgressWnd::kOk))
        return;
    window.WaitUntilClosed();
}

void EnableSplash(BOOL enable) { CSplashWnd::isEnabled = enable; }

void ShowSplash() {
    if (CSplashWnd::current || !std::exchange(CSplashWnd::isEnabled, false))
        return;
    // Until the release below, a failed Create destroys the object, and its destructor clears
    // current.
    auto splash = std::make_unique<CSplashWnd>();
    if (!splash->Create(nullptr, kProgramIcon, {}, GetAboutText(), CProgressWnd::kTopmost))
        return;
    PutOnScreen(*splash);
    splash->SetTimer(kSplashTimer, kSplashMilliseconds);
    splash.release()->m_autoDelete = TRUE;
}

void HideSplash() {
    if (!CSplashWnd::current)
        return;
    CSplashWnd::current->DestroyWindow();
    if (CWnd *mainWindow = AfxGetMainWnd())
        mainWindow->UpdateWindow();
}

BOOL SplashPreTranslateMessage(const MSG &message) {
    static constexpr UINT kPresses[] = {WM_KEYDOWN,     WM_SYSKEYDOWN,    WM_LBUTTONDOWN,   WM_RBUTTONDOWN,
                                        WM_MBUTTONDOWN, WM_NCLBUTTONDOWN, WM_NCRBUTTONDOWN, WM_NCMBUTTONDOWN};
    if (!CSplashWnd::current || !std::ranges::count(kPresses, message.message))
        return FALSE;
    // The press is used up by closing the splash: TRUE keeps it from going on to a window.
    HideSplash();
    return TRUE;
}

// current is set by the constructor, before there is a window, so the handle is asked too.
BOOL IsSplashVisible() { return CSplashWnd::current && CSplashWnd::current->m_hWnd; }
