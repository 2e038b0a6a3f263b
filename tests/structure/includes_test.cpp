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
    // Compared with the beginning of a path. The closing slash keeps "ui/" from matching a folder
    // whose name merely starts with ui.
    const char *folder;
    std::vector<std::string> mayInclude; // besides itself
};

// Of platform/, the engine gets only the data half, which keeps records/ away from windows, while
// kUi takes in both halves.
const std::vector<std::string> kEngine = {"platform/data/", "core/", "persist/", "fields/", "db/"};
const std::vector<std::string> kUi = {"platform/", "core/", "persist/", "ui/framework/"};

// All that lies below text/, and the folders that are named.
std::vector<std::string> RecordsAnd(std::vector<std::string> folders) {
    folders.insert(folders.end(), {"platform/", "core/", "persist/", "ui/", "pictures/", "fields/", "db/", "records/"});
    return folders;
}

// The first folder that matches a file decides, so fields/entry/ must stand above fields/.
// Otherwise the entry code would be held to the narrower list, which has neither ui/ nor
// pictures/.
const Layer kLayers[] = {
    {"platform/data/", {}},
    {"platform/window/", {"platform/data/"}},
    {"core/", {"platform/data/"}},
    {"persist/", {"core/", "platform/data/"}},
    {"ui/framework/", {"platform/", "core/", "persist/"}},
    {"ui/controls/", kUi},
    {"pictures/", {"platform/", "core/", "persist/", "ui/"}},
    {"fields/entry/", {"platform/", "core/", "persist/", "ui/", "pictures/", "fields/"}},
    {"fields/", {"platform/data/", "core/", "persist/"}},
    {"db/", {"platform/data/", "core/", "persist/", "fields/"}},
    {"records/", kEngine},
    {"text/", RecordsAnd({})},
    {"forms/", RecordsAnd({"text/"})},
    {"pedigree/", RecordsAnd({"text/", "forms/"})},
    {"formview/", RecordsAnd({"text/", "forms/", "pedigree/"})},
    {"recordui/", RecordsAnd({"text/", "forms/", "pedigree/", "formview/"})},
    {"exchange/", RecordsAnd({"text/", "forms/", "pedigree/", "formview/", "recordui/"})},
    {"app/", RecordsAnd({"text/", "forms/", "pedigree/", "formview/", "recordui/", "exchange/"})},
};

bool StartsWith(const std::string &text, const std::string &start) { return text.compare(0, start.size(), start) == 0; }

bool MayIncludeQt(const std::string &file) {
    for (const char *folder : {"platform/", "tests/platform/", "tests/driver/", "bench/platform/"})
        if (StartsWith(file, folder))
            return true;
    return false;
}

bool IsPrivate(const std::string &header) {
    // Only headers of platform/ are opened. The mark must begin one of the first four lines, and a
    // header that cannot be read counts as not private.
    if (!StartsWith(header, "platform/"))
        return false;
    std::ifstream stream(fs::path(SOURCE_DIR) / header);
    std::string line;
    for (int number = 1; number <= 4 && std::getline(stream, line); ++number)
        if (StartsWith(line, "// Private to the layer"))
            return true;
    return false;
}

// Gives the reason why a line is forbidden, or an empty text when it is allowed or no include at
// all. Qt headers in angle brackets are judged by the folder of the file and by their name, quoted
// paths first by the private mark and then by the layers.
std::string Complaint(const std::string &file, const std::string &line) {
    static const std::regex include(R"(^\s*#\s*include\s*([<"])([^>"]+)[>"])");
    // Takes names such as QString, QtCore/QFile or qglobal.h. A standard header such as string
    // fits none of the three forms and is let through.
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
        // In platform/data/, QtGui/QImage is refused while QtCore/QFile passes. A bare class name
        // such as QFile is not stopped here, as it does not begin with Qt.
        if (StartsWith(file, "platform/data/") && StartsWith(path, "Qt") && !StartsWith(path, "QtCore/"))
            return "a window header in the half without windows";
        return {};
    }
    if (IsPrivate(path) && !MayIncludeQt(file))
        return "private to platform/";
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
    // Files below tests/ and bench/ belong to no layer, so the Qt and private rules are the only
    // ones that hold for them.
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
            // The path is made relative to the root so that it begins with a folder name, as the
            // layers expect.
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
    // With a wrong SOURCE_DIR the loop would skip its folders and find nothing to complain about;
    // this makes such a run fail.
    EXPECT_GT(files, 0);
}

// The scan above would also pass if Complaint never objected, so the rules are tried here on
// made-up lines.
TEST(Structure, TheRulesCatchWhatTheyForbid) {
    EXPECT_NE("", Complaint("core/texts/texts.h", "#include <QString>"));
    EXPECT_NE("", Complaint("platform/window/drawing/dc.h", "#include <QtWidgets>"));
    EXPECT_NE("", Complaint("db/register.cpp", "#include \"records/animal.h\""));
    EXPECT_NE("", Complaint("db/register.cpp", "#include \"platform/window/core/wnd.h\""));
    EXPECT_NE("", Complaint("formview/x.cpp", "#include \"recordui/list/record_list.h\""));
    // No layer holds for tests/ui/, so only the private mark can give a complaint here. IsPrivate
    // reads the real window_tree.h, and the test fails if that header moves or loses its mark.
    EXPECT_NE("", Complaint("tests/ui/x.cpp", "#include \"platform/window/core/window_tree.h\""));
    EXPECT_EQ("", Complaint("records/animal.cpp", "#include \"db/register.h\""));
    EXPECT_EQ("", Complaint("platform/data/files/file.cpp", "  #  include <QFile>"));
    EXPECT_EQ("", Complaint("core/texts/texts.h", "#include <string>"));
}

} // namespace
