// make_help SOURCES OUTPUT: writes the manual, the tutorial and the read-me page, in British and American English.
//
// A source is a piece of HTML that begins with its <h1>. A topic has a line in front of that with the help ids that it
// answers: those of dialog sources, singly or as a range, and others in hexadecimal.
//
//     <!-- 411 469-479 0x2B01E -->
//
// A link to a topic is its file name behind "~Topics~"; "~Manual~" and "~Tutorial~" lead to those pages.

#include "core/terms/terms.h"

#include <filesystem>
#include <fstream>
#include <iostream>
#include <set>
#include <sstream>

namespace {

namespace fs = std::filesystem;

constexpr unsigned kDialogHelpBase = 0x20000;

std::string Read(const fs::path &path) {
    std::ifstream file(path);
    if (!file)
        throw std::runtime_error("can't read " + path.string());
    return {std::istreambuf_iterator<char>(file), {}};
}

std::vector<unsigned> ParseIds(const std::string &source) {
    std::vector<unsigned> ids;
    std::istringstream words(source.starts_with("<!--") ? source.substr(4, source.find("-->") - 4) : "");
    for (std::string word; words >> word;) {
        const unsigned long first = std::stoul(word, nullptr, 0);
        const std::size_t dash = word.find('-');
        for (auto id = first; id <= (dash == word.npos ? first : std::stoul(word.substr(dash + 1))); ++id)
            ids.push_back(unsigned(id < 0x10000 ? kDialogHelpBase + id : id));
    }
    return ids;
}

class CEdition {
public:
    CEdition(fs::path sources, fs::path output, bool isAmerican)
        : m_sources(std::move(sources)), m_output(std::move(output)),
          m_language(isAmerican ? "AmericanEnglish" : "BritishEnglish"), m_manual("stirpex-Help-" + m_language) {
        g_bAmericanEnglish = isAmerican;
        SetSpellingTerms();
    }

    void WriteManual() const {
        fs::remove_all(m_output / m_manual);
        WritePage("contents.html", m_manual + ".html");
        WritePage("tutorial.html", GetTutorial());
        std::set<unsigned> answered;
        for (const fs::directory_entry &entry : fs::directory_iterator(m_sources / "topics")) {
            const fs::path &source = entry.path();
            WritePage(source, m_manual / source.filename());
            for (const unsigned id : ParseIds(Read(source))) {
                std::ostringstream name;
                name << std::hex << id << ".html";
                if (!answered.insert(id).second)
                    throw std::runtime_error("a second topic for " + name.str() + " in " + source.string());
                WritePage(source, fs::path(m_manual) / name.str());
            }
        }
    }

    void WritePage(const fs::path &source, const fs::path &page) const {
        std::string root;
        for (fs::path folder = page.parent_path(); !folder.empty(); folder = folder.parent_path())
            root += "../";
        std::string body = Read(m_sources / source);
        body.erase(0, body.find("<h1>"));
        CTermMap terms;
        terms["Root"] = CString(root);
        terms["Topics"] = CString(root + m_manual + "/");
        terms["Manual"] = CString(root + m_manual + ".html");
        terms["Tutorial"] = CString(root + GetTutorial());
        terms["Title"] = ExpandTerms(body.substr(4, body.find("</h1>") - 4));
        terms["Body"] = ExpandTerms(body, {.first = &terms});

        const fs::path path = m_output / page;
        fs::create_directories(path.parent_path());
        std::ofstream file(path);
        if (!(file << ExpandTerms(Read(m_sources / "page.html"), {.first = &terms}).View() << std::flush))
            throw std::runtime_error("can't write " + path.string());
    }

private:
    std::string GetTutorial() const { return "Tutorial/" + m_language + "/1-Getting-Started.html"; }

    const fs::path m_sources, m_output;
    const std::string m_language, m_manual;
};

} // namespace

int main(int argc, char **argv) try {
    if (argc != 3)
        throw std::runtime_error("needs the folder of the sources and that of the program");
    SetProductTerms();
    ApplyDatabaseTerms(CTermMap()); // the standard words, whoever builds
    const fs::path sources = fs::absolute(argv[1]);
    CEdition(sources, argv[2], true).WriteManual();
    const CEdition british(sources, argv[2], false);
    british.WriteManual();
    british.WritePage("readme.html", "Readme.html");
    return 0;
} catch (const std::exception &error) {
    std::cerr << "make_help: " << error.what() << '\n';
    return 1;
}
