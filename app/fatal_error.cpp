/*
 * Sets up the crash log at start-up, and shows the report in a copy of the program that was
 * started with the switch. An exit function notes a lost display unless isEndExpected was set
 * first, by ExpectEnd or by way of System().exitProcess.
 */
#include "app/fatal_error.h"

#include "core/files/paths.h"
#include "platform/data/resources/ids.h"
#include "platform/data/system/crash_report.h"
#include "platform/data/system/system.h"

#include <cstdlib>

static constexpr const char *kShowSwitch = "-crashreport";
static bool isEndExpected = false;

void ArmFatalErrorReport() {
    const CString program = System().programFile();
    CString name, heading;
    SplitFolderAndName(program, nullptr, &name);
    heading.Format("%s v%s Built On: %s %s:\n", program.GetString(), PROGRAM_VERSION, __DATE__, __TIME__);
    InstallCrashReport({.programPath = program,
                        .showSwitch = kShowSwitch,
                        .logPath = CombinePath(System().userDataFolder(), name + ".err"),
                        .heading = heading});
    // The flag must be set before std::exit, which runs the exit function below.
    System().exitProcess = [](int exitCode) {
        ExpectEnd();
        std::exit(exitCode);
    };
    std::atexit([] { // called by the toolkit when the display doesn't answer any more
        if (!isEndExpected)
            AddToCrashLog("The connection to the display was lost. Databases are as they were last saved.");
    });
}

void ExpectEnd() { isEndExpected = true; }

bool ShowFatalErrorReport(int argc, char **argv) {
    // The count includes the program itself, so the switch must be the sole argument.
    if (argc != 2 || CString(argv[1]) != kShowSwitch)
        return false;
    System().messageBox(ReadCrashReport(), "Fatal Application Error", MB_ICONHAND);
    return true;
}
