/*
 * Plays a person at the real program and reports what she sees. TestDeeds starts one CHands, sends
 * the steps of each deed through Do, compares the values from See and goes back to the list, so
 * that the next deed begins where this one did. Seeing goes through files in the home folder: Look
 * asks the running program for its controls and stores them in m_sights, from which Find picks by
 * name.
 */
#include "tests/hands/hands.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <iterator>
#include <sstream>
#include <stdexcept>
#include <thread>

namespace fs = std::filesystem;
using Words = CChildProcess::Words;

namespace {

constexpr char kList[] = "Stirpex for Dogs - herd.sdg";

// Neither the tutorial nor a tip is offered.
constexpr char kSettings[] = R"([Stirpex for Dogs\MessageBoxes]
Settings="22,b,1,RunTutorialPrompt=-8"
[Stirpex for Dogs\TipOfTheDay]
ShowAtStartup=0
)";

// These words follow mousemove and its position in a single xdotool command, so "point", which has
// none, only moves.
const std::pair<std::string, Words> kMouse[] = {
    {"point", {}},
    {"click", {"click", "1"}},
    {"middle", {"click", "2"}},
    {"right", {"click", "3"}},
    {"back", {"click", "8"}},
    {"double", {"click", "--repeat", "2", "--delay", "50", "1"}},
};

fs::path GetBuildFolder() { return fs::read_symlink("/proc/self/exe").parent_path(); }

// Needs a running test, as current_test_info is null outside one.
std::string GetTestName() { return testing::UnitTest::GetInstance()->current_test_info()->name(); }

} // namespace

CHands::CHands() : CDesktop(fs::path(testing::TempDir()) / "hands" / GetTestName()) {
    const fs::path settings = Home() / ".config/stirpex-for-dogs";
    fs::create_directories(settings);
    // The temporary stream closes at the end of this statement, so the settings are on disk before
    // the program starts.
    std::ofstream(settings / "settings.txt") << kSettings;
    RunTool({"setxkbmap", "us", "-variant", "intl"}); // has accent keys
    RunTool({GetBuildFolder() / "make_sample", Home() / "herd.sdg"});
    Start(GetBuildFolder() / "watched_stirpex", {Home() / "herd.sdg"});
    WaitForWindow("Stirpex for Dogs"); // the form on the screen introduces itself
    Leave("Return");
    WaitForWindow(kList);
}

// --- Seeing

void CHands::Look() {
    const fs::path seen = Home() / "seen";
    // The old answer goes before the question is put, or WaitForFile would be content with it.
    fs::remove(seen);
    std::ofstream(Home() / "look") << '?';
    WaitForFile(seen);
    m_sights.clear();
    std::ifstream lines(seen);
    // Entries end with a zero byte, so a value may hold line breaks.
    for (std::string line; std::getline(lines, line, '\0');) {
        std::istringstream parts(line);
        CSight sight;
        std::getline(parts, sight.name, '\t');
        parts >> sight.left >> sight.top >> sight.width >> sight.height;
        // Drops just the one separator after the height, so that blanks at the start of the value
        // are kept.
        parts.ignore();
        std::getline(parts, sight.value, '\0');
        m_sights.push_back(sight);
    }
}

// Refers into m_sights, so the next Look makes it invalid. The first of several equal names wins.
const CHands::CSight &CHands::Find(const std::string &name) const {
    const auto found = std::ranges::find(m_sights, name, &CSight::name);
    if (found != m_sights.end())
        return *found;
    std::string all;
    for (const CSight &sight : m_sights)
        all += "\n  " + sight.name + ": " + sight.value;
    throw std::runtime_error("There is no \"" + name + "\", but" + all);
}

std::string CHands::See(const std::string &name) {
    Look();
    return Find(name).value;
}

// --- Doing

void CHands::UseMouse(const Words &buttons, std::string target) {
    Look();
    int x = -1, y = -1, length = 0;
    // For "+9+4 Notes" x is 9, y is 4 and %n, which sscanf does not count, sets length to 5;
    // erasing that much leaves "Notes". With no offset both stay -1, which stands for the middle.
    if (std::sscanf(target.c_str(), "+%d+%d %n", &x, &y, &length) == 2)
        target.erase(0, length);
    const CSight &sight = Find(target);
    x = sight.left + (x < 0 ? sight.width / 2 : x);
    y = sight.top + (y < 0 ? sight.height / 2 : y);
    Words command{"mousemove", std::to_string(x), std::to_string(y)};
    command.insert(command.end(), buttons.begin(), buttons.end());
    Act(command);
}

void CHands::Do(const std::string &step) {
    const std::size_t space = step.find(' ');
    const std::string verb = step.substr(0, space), rest = space == step.npos ? "" : step.substr(space + 1);
    const auto mouse = std::ranges::find(kMouse, verb, &std::pair<std::string, Words>::first);
    if (mouse != std::end(kMouse))
        return UseMouse(mouse->second, rest);
    if (verb == "type")
        return Type(rest);
    if (verb == "busy")
        return PressWhileBusy(rest);
    if (verb == "do") {
        std::istringstream words(rest);
        return Act(Words(std::istream_iterator<std::string>(words), {}));
    }
    if (verb == "wait")
        return std::this_thread::sleep_for(std::chrono::seconds(std::stoi(rest)));
    // No verb matched, so the whole step, its first word included, is keys.
    Press(step);
}

void CHands::GoBackToTheList() {
    constexpr int kMostWindows = 10;
    // An open menu counts as not being back yet. After ten Escapes without success it gives up.
    for (int tries = 0; See("window") != kList || See("menu") != ""; ++tries) {
        if (tries == kMostWindows)
            throw std::runtime_error("can't get out of \"" + See("window") + "\"");
        Press("Escape");
    }
}

void TestDeeds(const std::vector<CDeed> &deeds) {
    CHands hands;
    for (const CDeed &deed : deeds) {
        SCOPED_TRACE(deed.rule);
        // A step that throws ends the whole test, since FAIL returns; after a wrong value the next
        // deed still gets its turn.
        try {
            for (const std::string &step : deed.steps)
                hands.Do(step);
            for (const auto &[name, value] : deed.seen)
                EXPECT_EQ(hands.See(name), value) << name;
            hands.GoBackToTheList();
        } catch (const std::runtime_error &error) {
            FAIL() << error.what() << '\n' << hands.GetProgramOutput();
        }
    }
}
