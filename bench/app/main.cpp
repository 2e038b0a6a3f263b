// Measures the program; with "--herd file" or "--empty" it is what StartProgram starts.

#include "app/app_command_line.h"
#include "bench/app/program.h"
#include "core/messages.h"
#include "tests/app/quiet_start.h"

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <cstring>
#include <unistd.h>

static void Start(const CString &path) {
    setenv("QT_QPA_PLATFORM", "offscreen", 1);
    static char name[] = "bench";
    static char *arguments[] = {name, nullptr};
    static int count = 1;
    StartWindowLayer(count, arguments);
    CSettingsStore::Get().SetFolder(path.IsEmpty() ? "/tmp/stirpex_bench" : "/tmp/stirpex_start"); // one program each
    SetWelcome(false);
    if (path.IsEmpty())
        return;
    g_commandLine.m_nShellCommand = CCommandLineInfo::fileOpen;
    g_commandLine.m_strFileName = path;
}

void HandleMessages() {
    while (PeekMessage() && PumpMessage()) {
    }
}

CKeldoApp &Program() {
    static CKeldoApp &program = []() -> CKeldoApp & {
        auto *made = new CKeldoApp;
        g_mainDocWindows.wantsSampleData = nullptr;
        g_commandLine.m_bShowSplash = FALSE;
        if (!made->InitInstance())
            std::exit(1);
        SetMessagePresenter([](const CAppMessage &message) { // nobody is there to answer
            std::fprintf(stderr, "Message: %.80s\n", message.text.GetString());
            return int(IDNO);
        });
        HandleMessages();
        return *made;
    }();
    return program;
}

void ShowHerd(int count) {
    FillDocument(Document(), MakeHerd(count));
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
    const bool isHerd = argc == 3 && strcmp(argv[1], "--herd") == 0;
    Start(isHerd ? argv[2] : "");
    if (isEmpty)
        ShowEmptyWindow();
    else if (isHerd)
        Program();
    if (isEmpty || isHerd)
        _exit(0);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    std::fflush(stdout);
    _exit(0);
}
