// A breeder's day in the built program, on a real X server, with keyboard and mouse only. It is judged by what comes
// out. A failure names its step and leaves pictures/breeders_day.png beside this program.

#include "tests/day/desktop.h"

#include <gmock/gmock.h>

#include <fstream>

namespace fs = std::filesystem;
using testing::HasSubstr;

namespace {

constexpr char kMessage[] = "Stirpex for Dogs";
constexpr char kUntitled[] = "Stirpex for Dogs - untitled";
constexpr char kLarkfield[] = "Stirpex for Dogs - Larkfield.sdg";
constexpr char kDropList[] = "stirpex";

// Name, father, mother, sex, birth, number. Three of the parents have no line of their own.
constexpr char kSpreadsheet[] = "Bramble of Oakhill,Rowan of Oakhill,Hazel of Oakhill,M,03/14/2020,KC1001\n"
                                "Clover of Millbrook,Jasper of Millbrook,Poppy of Millbrook,F,06/30/2021,KC1002\n"
                                "Rowan of Oakhill,,,M,,KC0901\n";

fs::path GetBuildFolder() { return fs::read_symlink("/proc/self/exe").parent_path(); }

class CBreeder : public CDesktop {
public:
    using CDesktop::CDesktop;

    void StartWithAnEmptyDatabase() {
        Start(GetBuildFolder() / "stirpex");
        WaitForWindow("New Database");
        Leave("Down Return");
        DeclineTutorialAndTip(kUntitled);
    }

    void ImportDogs() {
        std::ofstream(Home() / "dogs.csv") << kSpreadsheet;
        ChooseFromMenu("alt+b", {5, 2, 1}); // Import, Text File, Dogs
        Answer("Return");                   // may she use the data?
        WaitForWindow("Import Records From Text File");
        Type(Home() / "dogs.csv");
        Leave("alt+l k Return"); // the layout "K9PED Data Converter"
        Answer("alt+y");         // it is for more columns
        Answer("Return");        // 3 records processed
        Answer("Return");        // the first form that is shown introduces itself
        WaitForWindow(kUntitled);
    }

    void AddADogWithANewBreeder() {
        Press("alt+d a");
        WaitForWindow("New Dog");
        Type("Willow of Larkfield");
        Press("alt+f Tab Tab space"); // female; the breeder's button New
        WaitForWindow("New Contact");
        Type("\tMargaret\tAshworth");
        Leave("Return");
        WaitForWindow("New Dog");
        Leave("Return");
        WaitForWindow(kUntitled);
    }

    void AddALitter() {
        Click(12, 141); // the basket in the toolbar
        WaitForWindow("Add Litter");
        PickLinked("Bram", "Add Litter");
        Press("Tab");
        PickLinked("Clo", "Add Litter");
        Type("\t05/05/2024");
        Leave("Return");

        WaitForWindow("Litter Mates");
        Press("alt+a");
        WaitForWindow("New Dog");
        Type("Pippin of Larkfield");
        Press("alt+m Tab Tab"); // male; on to the breeder
        PickLinked("Ash", "New Dog");
        Leave("Return");
        WaitForWindow("Litter Mates");
        Leave("Escape");
        WaitForWindow(kUntitled);
    }

    void FindThePuppy() {
        Press("Home F10"); // from the first dog, into the Find box
        Type("Pip");
    }

    void ChooseAnotherForm() {
        ChooseFromMenu("alt+o", {3, 3}); // Pedigree, "4 G Grid, Logo, Inbreeding"
    }

    void PutHerKennelIntoTheLogo() {
        Press("alt+o d");          // Design Mode, which selects the first box
        Press("alt+o End Return"); // Box Properties
        WaitForWindow("Logo Box Properties");
        Press("alt+c");  // a custom logo
        Click(283, 250); // the text in its middle
        Press("ctrl+a");
        Type("Larkfield Kennels");
        Leave("Tab Return");
        WaitForWindow(kUntitled);
        Press("alt+o d");
        Answer("alt+y"); // keep the changes?
        WaitForWindow(kUntitled);
    }

    void PrintThePedigree() {
        m_pedigree = Print("pippin.pdf", kUntitled);
        for (const char *text : {"PIPPIN OF LARKFIELD", "Bramble of Oakhill", "Clover of Millbrook", "Rowan of Oakhill",
                                 "Hazel of Oakhill", "Jasper of Millbrook", "Poppy of Millbrook", "Margaret Ashworth",
                                 "Inbreeding", "Larkfield Kennels"})
            EXPECT_THAT(m_pedigree, HasSubstr(text));
    }

    void ExportXml() {
        ChooseFromMenu("alt+b", {6, 2}); // Export, XML
        WaitForWindow("Export XML");
        Press("Tab");
        Type(Home() / "herd.xml");
        Leave("Return");
        Answer("Return"); // where it went
        WaitForWindow(kUntitled);
        const std::string xml = ReadFile(Home() / "herd.xml");
        for (const char *text : {"'500'>Willow of Larkfield<", "'500'>Pippin of Larkfield<", "'509'>20240505<",
                                 "'506'>Bramble of Oakhill<", "'507'>Clover of Millbrook<", "'509'>20200314<",
                                 "'530'>KC0901<", "'630'>Margaret Ashworth<", "'204'>Ashworth<", "</opsg>"})
            EXPECT_THAT(xml, HasSubstr(text));
    }

    void Save() {
        Press("alt+b s");
        WaitForWindow("Save As");
        NameFile("Larkfield.sdg", kLarkfield);
    }

    void BackUp() {
        fs::create_directory(Home() / "stick");
        ChooseFromMenu("alt+b", {7}); // Backup
        WaitForWindow("Backup Database");
        Type(Home() / "stick");
        Leave("Return");
        Answer("Return"); // ready to start?
        WaitForFile(Home() / "stick/Larkfield.bak");
        Answer("Return"); // completed
        WaitForWindow(kLarkfield);
        EXPECT_TRUE(ReadFile(Home() / "stick/Larkfield.bak") == ReadFile(Home() / "Larkfield.sdg"));
    }

    // A crash ends with 0 too, but writes the log.
    void Exit() {
        Press("alt+b x");
        EXPECT_EQ(WaitForExit(), 0);
        EXPECT_EQ(ReadErrorLog(), "");
    }

    void StartAgain() {
        Start(GetBuildFolder() / "stirpex");
        DeclineTutorialAndTip(kLarkfield);
    }

    void PrintTheSameDogOnTheSameForm() { EXPECT_EQ(Print("again.pdf", kLarkfield), m_pedigree); }

    std::string ReadErrorLog() const { return ReadFile(Home() / ".local/share/stirpex-for-dogs/stirpex.err"); }

private:
    void Answer(const std::string &key) {
        WaitForWindow(kMessage);
        Leave(key);
    }

    void DeclineTutorialAndTip(const std::string &mainWindow) {
        Answer("alt+n");
        WaitForWindow("Tip Of The Day");
        Leave("Escape");
        WaitForWindow(mainWindow);
    }

    // For lines without a letter of their own: which one it is in each menu on the way, from 1.
    void ChooseFromMenu(const std::string &menuKey, std::initializer_list<int> lines) {
        Press(menuKey);
        for (const int line : lines) {
            Press("Home");
            for (int passed = 1; passed < line; ++passed)
                Press("Down");
            Press("Return");
        }
    }

    void PickLinked(const std::string &firstLetters, const std::string &dialog) {
        Press("space");
        WaitForWindow(kDropList);
        Type(firstLetters);
        Leave("Return");
        WaitForWindow(dialog);
    }

    void NameFile(const std::string &name, const std::string &mainWindow) {
        Type(Home() / name);
        Leave("Return");
        WaitForFile(Home() / name);
        WaitForWindow(mainWindow);
    }

    std::string Print(const std::string &name, const std::string &mainWindow) {
        Press("ctrl+p");
        WaitForWindow("Print Form - Dogs");
        Leave("Return");
        WaitForWindow("Save as PDF");
        NameFile(name, mainWindow);
        return RunTool({"pdftotext", Home() / name, "-"});
    }

    std::string m_pedigree; // the text of the first print
};

constexpr struct {
    const char *name;
    void (CBreeder::*take)();
} kDay[] = {
    {"first start", &CBreeder::StartWithAnEmptyDatabase},
    {"import dogs", &CBreeder::ImportDogs},
    {"add a dog with a new breeder", &CBreeder::AddADogWithANewBreeder},
    {"add a litter", &CBreeder::AddALitter},
    {"find the puppy", &CBreeder::FindThePuppy},
    {"choose another form", &CBreeder::ChooseAnotherForm},
    {"change a box", &CBreeder::PutHerKennelIntoTheLogo},
    {"print", &CBreeder::PrintThePedigree},
    {"export XML", &CBreeder::ExportXml},
    {"save", &CBreeder::Save},
    {"back up", &CBreeder::BackUp},
    {"exit", &CBreeder::Exit},
    {"start again", &CBreeder::StartAgain},
    {"print again", &CBreeder::PrintTheSameDogOnTheSameForm},
    {"exit again", &CBreeder::Exit},
};

TEST(BreedersDay, FromAnEmptyHomeToAPedigreeAndABackup) {
    CBreeder breeder(fs::path(testing::TempDir()) / "day");
    for (const auto &step : kDay) {
        try {
            (breeder.*step.take)();
        } catch (const std::runtime_error &error) {
            ADD_FAILURE() << error.what();
        }
        if (!HasFailure())
            continue;
        const fs::path picture = GetBuildFolder() / "pictures/breeders_day.png";
        fs::create_directory(picture.parent_path());
        FAIL() << "The day ended at the step \"" << step.name
               << "\". The screen: " << (breeder.SaveScreen(picture) ? picture.string() : "gone") << "\n"
               << breeder.GetProgramOutput() << breeder.ReadErrorLog();
    }
}

} // namespace
