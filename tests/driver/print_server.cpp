/*
 * Runs a private cupsd in a folder of its own and reads back what it has stored. The constructor
 * writes the settings, starts the server and returns once a queue is listed through the socket;
 * from then on the job files in the spool folder tell what was printed. The functions at the end
 * stand apart from the server and turn printed files into text or a bitmap.
 */
#include "tests/driver/print_server.h"

#include <QImage>

#include <csignal>
#include <cstdio>
#include <fstream>
#include <sstream>
#include <stdexcept>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// What a printer gets goes to /dev/null, so tests look at the copy that stays in the spool folder.
constexpr char kPrinters[] = R"(<DefaultPrinter Laser>
DeviceURI file:///dev/null
State Idle
Accepting Yes
</DefaultPrinter>
<Printer Closed>
DeviceURI file:///dev/null
State Idle
Accepting No
</Printer>
)";

// Sizes are in points. The printable area of A4 runs from 12 to 583 of 595 across and from 12 to
// 830 of 842 upwards, which leaves 12 at each edge.
constexpr char kLaser[] = R"(*PPD-Adobe: "4.3"
*cupsFilter2: "application/pdf application/pdf 0 -"
*OpenUI *PageSize: PickOne
*DefaultPageSize: A4
*PageSize A4: ""
*PageSize Letter: ""
*CloseUI: *PageSize
*ColorDevice: True
*OpenUI *ColorModel: PickOne
*DefaultColorModel: Gray
*ColorModel Gray: ""
*ColorModel CMYK: ""
*CloseUI: *ColorModel
*ImageableArea A4: "12 12 583 830"
*PaperDimension A4: "595 842"
*ImageableArea Letter: "12 12 600 780"
*PaperDimension Letter: "612 792"
)";

// Two papers of one size: the server then tells no name of the default.
constexpr char kClosed[] = R"(*PPD-Adobe: "4.3"
*cupsFilter2: "application/pdf application/pdf 0 -"
*OpenUI *PageSize: PickOne
*DefaultPageSize: Letter
*PageSize A4: ""
*PageSize AnsiA: ""
*PageSize Letter: ""
*CloseUI: *PageSize
*ImageableArea A4: "12 12 583 830"
*PaperDimension A4: "595 842"
*ImageableArea AnsiA: "12 12 600 780"
*PaperDimension AnsiA: "612 792"
*ImageableArea Letter: "12 12 600 780"
*PaperDimension Letter: "612 792"
)";

// Short, because the path of a socket must be.
fs::path MakeFolder() {
    // An array, not a pointer to the literal, because mkdtemp writes the real name over the X's.
    char name[] = "/tmp/cupsd-XXXXXX";
    if (!mkdtemp(name))
        throw std::runtime_error("no folder for the print server");
    // mkdtemp leaves the folder to its owner alone.
    fs::permissions(name, fs::perms::others_read | fs::perms::others_exec, fs::perm_options::add);
    return name;
}

// The spool's own naming: kind 'd' and job 7 give "d00007", and GetDocument makes "d00007-001" of
// it.
std::string GetJobFile(char kind, int job) {
    char name[16];
    std::snprintf(name, sizeof name, "%c%05d", kind, job);
    return name;
}

} // namespace

CRealPrintServer::CRealPrintServer() : m_folder(MakeFolder()), m_client((m_folder / "socket").c_str()) {
    WriteSettings();
    const std::string settings = m_folder / "cupsd.conf", files = m_folder / "cups-files.conf";
    m_process = fork();
    if (m_process == 0) {
        // Should the test crash, its destructor never runs; the kernel then ends the server.
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        // With -f the server stays in the foreground, so m_process remains the process to stop and
        // wait for.
        execl("/usr/sbin/cupsd", "cupsd", "-f", "-c", settings.c_str(), "-s", files.c_str(), nullptr);
        // Reached only if execl fails. _exit leaves out the exit handlers inherited from the test.
        _exit(1);
    }
    // The socket alone isn't enough: the server must also answer with a queue.
    while (!fs::exists(m_folder / "socket") || m_client.ListQueues().value_or(CPrintServer::CQueues()).names.empty()) {
        // 0 means that the child still runs; anything else ends the wait, which has no time limit
        // of its own.
        if (waitpid(m_process, nullptr, WNOHANG) != 0)
            throw std::runtime_error("the print server of package cups-daemon did not start");
        usleep(5000);
    }
}

CRealPrintServer::~CRealPrintServer() {
    // SIGKILL also ends a server that FallSilent has stopped.
    kill(m_process, SIGKILL);
    waitpid(m_process, nullptr, 0);
    std::error_code ignored;
    fs::remove_all(m_folder, ignored);
}

void CRealPrintServer::WriteSettings() const {
    const std::string folder = m_folder;
    // PreserveJobFiles keeps documents after printing, which CountJobs needs, and an interval of 0
    // has job attributes written without the usual delay, for ReadAttributes.
    std::ofstream(m_folder / "cupsd.conf")
        << "Listen " << folder << "/socket\nBrowsing No\nPreserveJobFiles Yes\nDirtyCleanInterval 0\n";
    std::ofstream files(m_folder / "cups-files.conf");
    files << "ServerRoot " << folder << '\n';
    for (const char *name : {"RequestRoot", "StateDir", "CacheDir", "TempDir"}) {
        fs::create_directory(m_folder / name);
        files << name << ' ' << folder << '/' << name << '\n';
    }
    for (const char *name : {"ErrorLog", "AccessLog", "PageLog", "Printcap"})
        files << name << ' ' << folder << '/' << name << '\n';
    std::ofstream(m_folder / "printers.conf") << kPrinters;
    fs::create_directory(m_folder / "ppd");
    std::ofstream(m_folder / "ppd/Laser.ppd") << kLaser;
    std::ofstream(m_folder / "ppd/Closed.ppd") << kClosed;
}

// The process stays alive and its socket stays in place, but requests get no answer.
void CRealPrintServer::FallSilent() { kill(m_process, SIGSTOP); }

// Job numbers start at 1 and the first gap ends the count.
int CRealPrintServer::CountJobs() const {
    int count = 0;
    while (fs::exists(GetDocument(count + 1)))
        ++count;
    return count;
}

fs::path CRealPrintServer::GetDocument(int job) const {
    return m_folder / "RequestRoot" / (GetJobFile('d', job) + "-001");
}

std::string CRealPrintServer::ReadAttributes(int job) const {
    const fs::path file = m_folder / "RequestRoot" / GetJobFile('c', job);
    // Waits at most 1000 times 5 ms, about five seconds; if the file is still missing, the result
    // is empty.
    for (int tries = 0; !fs::exists(file) && tries < 1000; ++tries) // it is written when the server has a moment
        usleep(5000);
    std::ostringstream bytes;
    bytes << std::ifstream(file).rdbuf();
    return bytes.str();
}

std::string ReadCommandOutput(const std::string &command) {
    std::string output;
    FILE *pipe = popen(command.c_str(), "r");
    // An int, so that the byte 0xFF isn't taken for EOF.
    for (int letter; pipe && (letter = std::fgetc(pipe)) != EOF;)
        output += char(letter);
    if (pipe)
        pclose(pipe);
    return output;
}

// The quotes let the path hold blanks, but it must not hold a single quote.
std::string ReadPdfText(const fs::path &file) { return ReadCommandOutput("pdftotext '" + file.string() + "' -"); }

CBitmap ReadPicture(const fs::path &file) {
    CBitmap picture;
    // Only makes an image to assign to; its size is replaced by that of the file.
    picture.CreateBitmap(1, 1);
    *picture.GetImage() = QImage(file.c_str()).convertToFormat(QImage::Format_RGB32);
    return picture;
}
