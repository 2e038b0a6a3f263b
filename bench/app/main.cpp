// Measures the program; with "--herd file", "--splash file" or "--empty" it is the one whose start is timed.

#include "app/app_command_line.h"
#include "bench/app/program.h"
#include "bench/platform/toolkit/start.h"
#include "bench/ratio.h"
#include "core/program/messages.h"
#include "tests/app/quiet_start.h"

#include <cstdlib>
#include <cstring>
#include <unistd.h>

// Has to run before Program, which starts with the settings folder and the command line prepared
// here.
static void Start(const CString &path) {
    StartWithoutDisplay();
    CSettingsStore::Get().SetFolder(path.IsEmpty() ? "/tmp/stirpex_bench" : "/tmp/stirpex_start"); // one program each
    SetWelcome(false);
    if (path.IsEmpty())
        return;
    g_commandLine.m_nShellCommand = CCommandLineInfo::fileOpen;
    g_commandLine.m_strFileName = path;
}

// Asking PeekMessage first keeps PumpMessage from waiting on an empty queue.
void HandleMessages() {
    while (PeekMessage() && PumpMessage()) {
    }
}

// The program is started at the first call and kept for the rest of the process; it is not
// deleted. A failed start ends the process.
CKeldoApp &Program() {
    static CKeldoApp &program = []() -> CKeldoApp & {
        auto *made = new CKeldoApp;
        // Set before InitInstance, so a question about sample data during the start is already
        // answered with No.
        g_mainDocHost.wantsSampleData = [] { return IDNO; };
        if (!made->InitInstance())
            std::exit(1);
        g_messageHost.show = [](auto &&...) { return IDNO; }; // nobody is there to answer
        HandleMessages();
        return *made;
    }();
    return program;
}

// Painting is finished before this returns, so it does not fall into the time measured next.
void ShowHerd(const std::vector<CHerdDog> &dogs) {
    FillDocument(Document(), dogs);
    Document().SetModifiedFlag(FALSE);
    Document().UpdateAllViewsAndHistory();
    HandleMessages();
}

static void ShowEmptyWindow() {
    static CWinApp program;
    RegisterWindowClass("Empty", {});
    auto *window = new CWnd;
    window->CreateEx(0, "Empty", "", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 800, 600), nullptr, 0);
    HandleMessages();
}

int main(int argc, char **argv) {
    const bool isEmpty = argc == 2 && strcmp(argv[1], "--empty") == 0;
    // "--splash file" counts as "--herd file" with the splash window added. Arguments of another
    // form lead to the benchmarks.
    g_commandLine.m_bShowSplash = argc == 3 && strcmp(argv[1], "--splash") == 0;
    const bool isHerd = g_commandLine.m_bShowSplash || (argc == 3 && strcmp(argv[1], "--herd") == 0);
    Start(isHerd ? argv[2] : "");
    if (isEmpty)
        ShowEmptyWindow();
    else if (isHerd)
        Program();
    if (isEmpty || isHerd)
        _exit(0);
    const int result = RunBenchmarks(argc, argv);
    std::fflush(stdout);
    // _exit runs no destructors of static objects and does not flush the streams, hence the fflush
    // before it.
    _exit(result);
}
