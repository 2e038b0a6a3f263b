/*
 * Sets up on disk what the monkey may use, then has the kernel hold it there. The constructor
 * fills a folder under the test's temporary directory with copies of the program's files and with
 * small import files, and points the current directory, the environment and the hooks of System()
 * at it. Confine comes after that, since it leaves few folders that can be listed, and copying has
 * to list those it copies from. WriteFiles still works afterwards, because reading files stays
 * free and the samples may be listed.
 */
#include "tests/driver/monkey/playpen.h"

#include "platform/data/system/settings_store.h"
#include "ui/framework/windows/shell_links.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <fcntl.h>
#include <fstream>
#include <linux/landlock.h>
#include <sys/prctl.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// Texts at their places in a file of zeros, as older programs wrote them.
std::string Records(std::size_t size, std::initializer_list<std::pair<std::size_t, std::string_view>> texts) {
    // The size must cover every text: an offset beyond it throws, and a text that runs over the
    // end would lengthen the file. With {224, "Rex"} the bytes 224 to 226 are replaced and the
    // rest stay zero.
    std::string bytes(size, '\0');
    for (const auto &[offset, text] : texts)
        bytes.replace(offset, text.size(), text);
    return bytes;
}

// Many of these are awkward on purpose of the test: in dogs.csv Loop is its own sire in a row that
// ends early, and another row has Rex as both parents and 31 February as a date. In dogs.xml two
// records name each other.
const std::pair<const char *, std::string> kFiles[] = {
    {"dogs.csv", "Name,Sex,Sire,Dam,Date of Birth,Breed,Reg. No.\r\n"
                 "Rex,Male,Max,Bess,05/11/2001,Pug,K1\r\n"
                 "Max,Male,,,1998,Pug,K2\r\n"
                 "\"Bess, the Second\",Female,Rex,Rex,31/02/2003,,\r\n"
                 "Loop,M,Loop,Bess\r\n"},
    {"people.txt", "Surname\tForenames\tTitle\tAddress\nLee\tJo\tDr\t1 High St\nRay\t\t\t\n"},
    {"tree.ged", "0 HEAD\n0 @I1@ INDI\n1 NAME Rex /Brown/\n1 SEX M\n1 BIRT\n2 DATE 5 NOV 2001\n2 PLAC Leeds\n"
                 "0 @I2@ INDI\n1 NAME Bess\n1 SEX F\n0 @I3@ INDI\n1 NAME Max\n"
                 "0 @F1@ FAM\n1 HUSB @I3@\n1 WIFE @I2@\n1 CHIL @I1@\n0 TRLR\n"},
    {"dogs.xml", "<opsg version='2' source='other' animal='dog'><data><t tid='1'>"
                 "<record><f fid='500'>Ace</f><f fid='506'>Max</f><f fid='509'>19980000</f>"
                 "<g><f fid='630'>Lee</f><f fid='633'>Lee</f></g></record>"
                 "<record><f fid='500'>Max</f><f fid='506'>Ace</f></record></t></data></opsg>"},
    {"merge.txt", "KC100001AAABBB05112001Spring\nKC231BLK D05112001XXXXXXRex$Max$Bess\nKC131Rex$Sam\n"
                  "KC321Ace$Sam\nKC327$Ch$Sam\n"},
    {"kennel.dtl", Records(405, {{135, "\1"}, {183, "D"}, {224, "Rex"}, {270, "\2"}, {274, "\1"}, {359, "Max"}})},
    {"kennel.nam", Records(776, {{388, "\1"}, {402, "Lee"}, {432, "Dr"}, {452, "Joanna1 High St"}})},
    {"kennel.xtr", Records(550, {{504, "\2"}, {510, "old"}})},
    {"kennel.crc", Records(1536, {{760, "Ch"}, {1024, "Rex"}, {1152, "cN"}, {1172, "\2"}, {1280, "Max"}})},
    {"kennel.mas", Records(20490, {{10240, "\6REX\4kc12\4\4\4black\4\4m\4JO LEE\4RAY\4MAX\4BESS\5"}})},
    {"kennel.dba", Records(10300, {{10241, "7\4MR JO LEE\4 1 High St\4\4Bala\5"}})},
    {"page.pdf", "%PDF-1.1\n1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj\n"
                 "2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj\n"
                 "3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 72 72]>>endobj\ntrailer<</Root 1 0 R>>\n"},
    {"empty.jpg", ""},
};

constexpr const char *kProgramFiles[] = {"BorderStyles",
                                         "CornerStyles",
                                         "DecorativeText",
                                         "SamplePictures",
                                         "Tutorial",
                                         "DemoLogo.mgf",
                                         "tolvex",
                                         "stirpex-Help-BritishEnglish.html",
                                         "stirpex-Help-AmericanEnglish.html"};

const fs::path kSamples = SOURCE_DIR "/resources/samples";

// Grants the access for the path and all beneath it. If the path can't be opened, the descriptor
// is -1, the kernel refuses the rule, and Confine returns false.
bool Allow(int rules, const fs::path &path, std::uint64_t access) {
    const landlock_path_beneath_attr rule{access, open(path.c_str(), O_PATH | O_CLOEXEC)};
    const bool isAdded = syscall(SYS_landlock_add_rule, rules, LANDLOCK_RULE_PATH_BENEATH, &rule, 0) == 0;
    close(rule.parent_fd);
    return isAdded;
}

} // namespace

CPlaypen::CPlaypen()
    : m_folder(fs::canonical(testing::TempDir())), m_documents(m_folder / "Documents"), m_program(m_folder / "Program"),
      m_now(FromLocalTime({.year = 2024, .month = 5, .day = 17, .hour = 9})) {
    for (const char *name : {"Documents", "Program", "Settings", "Temporary"})
        fs::create_directory(m_folder / name);
    CopyProgramFiles();
    WriteFiles();
    fs::current_path(m_documents);
    // Libraries that ask the environment for a place to write must get one that stays writable
    // after Confine.
    for (const char *name : {"HOME", "XDG_CONFIG_HOME", "XDG_DATA_HOME", "XDG_RUNTIME_DIR", "TMPDIR"})
        setenv(name, m_folder.c_str(), 1);

    // Each hook keeps its own copy of the path, because it is called long after the constructor's
    // temporaries are gone.
    const auto answer = [](const fs::path &path) { return [=] { return CString(path.c_str()); }; };
    CSettingsStore::Get().SetFolder((m_folder / "Settings").c_str());
    System().userDataFolder = answer(m_folder / "Settings");
    System().temporaryFolder = answer(m_folder / "Temporary");
    System().documentsFolder = answer(m_documents);
    System().programFile = answer(m_program / "stirpex");
    System().now = [this] { return m_now; };
    System().playSound = [](const CString &) {};
    System().openWithProgram = System().openLink = [](const CString &) { return TRUE; };
    m_printers.m_queues->names.push_back("Inkjet");
    m_printers.m_papers.push_back({kPaperA5});
}

void CPlaypen::CopyProgramFiles() const {
    const fs::path built = fs::canonical("/proc/self/exe").parent_path();
    // These must lie beside the running test program. A missing one throws, and so does one that
    // is already in the target, so the temporary directory has to be without earlier copies.
    for (const char *name : kProgramFiles)
        fs::copy(built / name, m_program / name, fs::copy_options::recursive);
    // Without the recursive option this takes the files of the folder but not its subfolders.
    fs::copy(kSamples, m_program / "Samples");
}

void CPlaypen::WriteFiles() const {
    // Opening empties a file first, so one that was changed gets its old bytes back. Files under
    // other names stay as they are.
    for (const auto &[name, bytes] : kFiles)
        std::ofstream(m_documents / name, std::ios::binary) << bytes;
    // The contents land directly in the documents folder. The pictures come from the program's
    // folder, so CopyProgramFiles must have run.
    for (const fs::path &from : {kSamples, m_program / "SamplePictures"})
        fs::copy(from, m_documents, fs::copy_options::overwrite_existing | fs::copy_options::recursive);
}

std::vector<fs::path> CPlaypen::ListFiles() const {
    std::vector<fs::path> files;
    for (const fs::directory_entry &entry : fs::directory_iterator(m_documents))
        if (entry.is_regular_file())
            files.push_back(entry);
    // A directory is listed in no fixed order; sorted, the same files stand at the same places in
    // each run.
    std::ranges::sort(files);
    return files;
}

bool CPlaypen::Confine() const {
    // All rights up to MAKE_SYM, the highest of Landlock's first version: 1 << 12 gives 8191,
    // thirteen bits. A kernel refuses a ruleset with bits that it doesn't know.
    constexpr std::uint64_t kAll = (LANDLOCK_ACCESS_FS_MAKE_SYM << 1) - 1;
    constexpr std::uint64_t kGuarded = kAll & ~LANDLOCK_ACCESS_FS_READ_FILE & ~LANDLOCK_ACCESS_FS_EXECUTE;
    const landlock_ruleset_attr guarded{kGuarded};
    const int rules = int(syscall(SYS_landlock_create_ruleset, &guarded, sizeof guarded, 0));
    // The first failure ends the chain, so nothing is restricted unless every rule was accepted.
    // Without the no-new-privileges flag the kernel turns down an ordinary user's call to restrict
    // itself.
    const bool isConfined = rules >= 0 && Allow(rules, m_folder, kGuarded) &&
                            Allow(rules, "/usr", LANDLOCK_ACCESS_FS_READ_DIR) && // fonts and plug-ins
                            Allow(rules, "/etc/fonts", LANDLOCK_ACCESS_FS_READ_DIR) &&
                            Allow(rules, "/proc", LANDLOCK_ACCESS_FS_READ_DIR) && // for the sanitizers
                            Allow(rules, kSamples, LANDLOCK_ACCESS_FS_READ_DIR) &&
                            prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0) == 0 &&
                            syscall(SYS_landlock_restrict_self, rules, 0) == 0;
    // The restriction outlives this descriptor and can't be lifted again.
    close(rules);
    return isConfined;
}
