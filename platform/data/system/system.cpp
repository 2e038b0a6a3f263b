/*
 * Fills a table of functions that answer for the machine, in a form that works without a window,
 * and converts between moments and local time. System() builds the table at its first call and
 * then hands out that same object by reference, so a member replaced there also answers later
 * callers, GetLocalTime() among them. Paths that Qt supplies go through its file name encoding
 * before they leave as CString.
 */
#include "platform/data/system/system.h"

#include "platform/data/base/code_page.h"
#include "platform/data/resources/ids.h"
#include "platform/data/system/printers.h"
#include "platform/data/system/regional_settings.h"

#include <QDir>
#include <QFile>
#include <QLocale>
#include <QProcess>
#include <QStandardPaths>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <unistd.h>

// Without windows nobody can be asked, so each box gets the answer that changes nothing.
static int AnswerWithoutWindow(const CString &text, const CString &caption, UINT type) {
    // Indexed by the set of buttons in the low four bits of the type: MB_YESNO is 4 and gives
    // IDNO. A set beyond the table, from 6 on, gives IDCANCEL.
    static constexpr int kAnswers[] = {IDOK, IDCANCEL, IDABORT, IDCANCEL, IDNO, IDCANCEL};
    std::fprintf(stderr, "%s: %s\n", TextToUtf8(caption.View()).c_str(), TextToUtf8(text.View()).c_str());
    const UINT buttons = type & 0xF;
    return buttons < std::size(kAnswers) ? kAnswers[buttons] : int(IDCANCEL);
}

static CString PathFromQt(const QString &path) { return PathFromDisk(QFile::encodeName(path).toStdString()); }

static CString FindUserDataFolder() {
    const QString folder =
        QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) + QStringLiteral("/stirpex-for-dogs");
    QDir().mkpath(folder);
    return PathFromQt(folder);
}

static void PlaySound(const CString &path) {
    const QString file = QFileInfo(QFile::decodeName(PathToDisk(path).c_str())).absoluteFilePath(); // never an option
    // The first player found gets the file, and the search ends there even if it fails to start.
    for (const char *name : {"pw-play", "paplay", "aplay"})
        if (const QString player = QStandardPaths::findExecutable(QLatin1String(name)); !player.isEmpty())
            return void(QProcess::startDetached(player, {file}));
}

static CSystem MakeSystem() {
    CSystem system;
    system.now = [] {
        using namespace std::chrono;
        return std::int64_t(duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count());
    };
    system.exitProcess = [](int exitCode) { std::exit(exitCode); };
    system.messageBox = AnswerWithoutWindow;
    system.physicalMemory = [] {
        // Both factors are widened first, so the product can't overflow where long has 32 bits.
        return std::uint64_t(sysconf(_SC_PHYS_PAGES)) * std::uint64_t(sysconf(_SC_PAGE_SIZE));
    };
    system.regionalSetting = [](const char *key, CString &answer) {
        return AnswerRegionalSetting(QLocale::system(), key, answer);
    };
    system.workArea = [] { return CRect(0, 0, 1024, 768); };
    system.screenSize = [] { return CSize(1024, 768); };
    system.defaultPrinter = [] { return GetDefaultPrinter().name; };
    system.isKeyDown = [](int) { return false; };
    system.beep = [] {};
    system.playSound = PlaySound;
    system.openWithProgram = system.openLink = [](const CString &) { return FALSE; };
    system.temporaryFolder = [] { return PathFromQt(QDir::tempPath()); };
    system.userDataFolder = FindUserDataFolder;
    system.documentsFolder = [] {
        const QString folder = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation);
        // The test for an empty name must stay: QDir takes an empty path for the current folder,
        // which would pass as existing.
        return PathFromQt(!folder.isEmpty() && QDir(folder).exists() ? folder : QDir::homePath());
    };
    system.programFile = [] { return PathFromQt(QFile::symLinkTarget(QStringLiteral("/proc/self/exe"))); };
    return system;
}

CSystem &System() {
    static CSystem system = MakeSystem();
    return system;
}

CLocalTime GetLocalTime() { return GetLocalTime(System().now()); }

CLocalTime GetLocalTime(std::int64_t milliseconds) {
    // Division rounds towards zero, so a moment before 1970 with a remainder needs one second
    // less: -1500 gives -1 and then -2, while -2000 stays -2.
    const std::time_t seconds = std::time_t(milliseconds / 1000 - (milliseconds % 1000 < 0));
    std::tm local{};
    localtime_r(&seconds, &local);
    return {local.tm_year + 1900, local.tm_mon + 1, local.tm_mday, local.tm_hour,
            local.tm_min,         local.tm_sec,     local.tm_wday};
}

std::int64_t FromLocalTime(const CLocalTime &time) {
    std::tm local{};
    local.tm_year = time.year - 1900;
    local.tm_mon = time.month - 1;
    local.tm_mday = time.day;
    local.tm_hour = time.hour;
    local.tm_min = time.minute;
    local.tm_sec = time.second;
    // Lets mktime find out whether daylight saving time applies. It also carries over fields out
    // of range, so January 32 becomes February 1; the weekday is not used.
    local.tm_isdst = -1;
    return std::int64_t(std::mktime(&local)) * 1000;
}
