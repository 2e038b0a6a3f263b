// The order of layers, kept by reading every include in the tree.

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <string>
#include <vector>

namespace fs = std::filesystem;

namespace {

struct Layer {
    const char *folder;
    std::vector<std::string> mayInclude; // besides itself
};

const std::vector<std::string> kEngine = {"platform/data/", "core/", "persist/", "fields/", "db/"};
const std::vector<std::string> kUi = {"platform/", "core/", "persist/", "ui/framework/"};
const std::vector<std::string> kAll = {""};

const Layer kLayers[] = {
    {"platform/data/", {}},
    {"platform/window/", {"platform/data/"}},
    {"core/", {"platform/data/"}},
    {"persist/", {"core/", "platform/data/"}},
    {"ui/framework/", {"platform/", "core/", "persist/"}},
    {"ui/controls/", kUi},
    {"pictures/", {"platform/", "core/", "persist/", "ui/"}},
    {"fields/", {"platform/", "core/", "persist/", "ui/", "pictures/"}},
    {"db/", {"platform/data/", "core/", "persist/", "fields/"}},
    {"records/", kEngine},
    {"text/", {"platform/", "core/", "persist/", "ui/", "pictures/", "fields/", "db/", "records/"}},
    {"forms/", {"platform/", "core/", "persist/", "ui/", "pictures/", "fields/", "db/", "records/", "text/"}},
    {"pedigree/",
     {"platform/", "core/", "persist/", "ui/", "pictures/", "fields/", "db/", "records/", "text/", "forms/"}},
    {"formview/", kAll},
    {"recordui/", kAll},
    {"exchange/", kAll},
    {"app/", kAll},
};

bool StartsWith(const std::string &text, const std::string &start) { return text.compare(0, start.size(), start) == 0; }

bool MayIncludeQt(const std::string &file) {
    for (const char *folder : {"platform/", "tests/platform/", "tests/driver/", "bench/platform/"})
        if (StartsWith(file, folder))
            return true;
    return false;
}

std::string Complaint(const std::string &file, const std::string &line) {
    static const std::regex include(R"(^\s*#\s*include\s*([<"])([^>"]+)[>"])");
    static const std::regex qtHeader(R"(^Q[A-Z]\w*$|^Qt\w+(/.*)?$|^q[a-z]+\.h$)");
    std::smatch match;
    if (!std::regex_search(line, match, include))
        return {};
    const std::string path = match[2];
    if (match[1] == "<") {
        if (!std::regex_match(path, qtHeader))
            return {};
        if (!MayIncludeQt(file))
            return "a Qt header outside platform/";
        if (path == "QtWidgets" || path == "QtGui" || path == "QtCore")
            return "a whole Qt module";
        if (StartsWith(file, "platform/data/") && StartsWith(path, "Qt") && !StartsWith(path, "QtCore/"))
            return "a window header in the half without windows";
        return {};
    }
    for (const Layer &layer : kLayers) {
        if (!StartsWith(file, layer.folder))
            continue;
        if (StartsWith(path, layer.folder))
            return {};
        for (const std::string &folder : layer.mayInclude)
            if (StartsWith(path, folder))
                return {};
        return "not below " + std::string(layer.folder);
    }
    return {};
}

TEST(Structure, EveryIncludeRespectsTheLayers) {
    const fs::path root = SOURCE_DIR;
    int files = 0;
    for (const char *folder : {"platform", "core", "persist", "ui", "pictures", "fields", "db", "records", "text",
                               "forms", "pedigree", "formview", "recordui", "exchange", "app", "tests", "bench"}) {
        if (!fs::exists(root / folder))
            continue;
        for (const fs::directory_entry &entry : fs::recursive_directory_iterator(root / folder)) {
            const std::string extension = entry.path().extension();
            if (extension != ".h" && extension != ".cpp")
                continue;
            const std::string file = fs::relative(entry.path(), root);
            std::ifstream stream(entry.path());
            std::string line;
            for (int number = 1; std::getline(stream, line); ++number) {
                const std::string complaint = Complaint(file, line);
                EXPECT_TRUE(complaint.empty()) << file << ":" << number << ": " << line << " (" << complaint << ")";
            }
            ++files;
        }
    }
    EXPECT_GT(files, 0);
}

TEST(Structure, TheRulesCatchWhatTheyForbid) {
    EXPECT_NE("", Complaint("core/texts.h", "#include <QString>"));
    EXPECT_NE("", Complaint("platform/window/dc.h", "#include <QtWidgets>"));
    EXPECT_NE("", Complaint("db/register.cpp", "#include \"records/animal.h\""));
    EXPECT_NE("", Complaint("db/register.cpp", "#include \"platform/window/wnd.h\""));
    EXPECT_EQ("", Complaint("records/animal.cpp", "#include \"db/register.h\""));
    EXPECT_EQ("", Complaint("platform/data/file.cpp", "  #  include <QFile>"));
    EXPECT_EQ("", Complaint("core/texts.h", "#include <string>"));
}

} // namespace
