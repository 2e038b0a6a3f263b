// make_help SOURCES OUTPUT: writes the manual, its index, the tutorial and the read-me page, in British and American
// English.
//
// A source is a piece of HTML that begins with its <h1>. In a topic, a comment in front of any heading or <dt> lists
// the help ids that lead there: those of dialog sources, singly or as a range, and others in hexadecimal. Behind a bar
// stand further words under which the index lists the place.
//
//     <!-- 411 469-479 0x2B01E | Excel, ~children~ -->
//
// Every heading and term has an anchor, named after its words. A link to a topic is its file name behind "~Topics~";
// "~Manual~" and "~Tutorial~" lead to those pages. A line that names an address is left out where the build has none.

#include "core/terms/addresses.h"
#include "core/terms/terms.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <regex>
#include <set>
#include <sstream>

namespace {

namespace fs = std::filesystem;

constexpr unsigned kDialogHelpBase = 0x20000;

std::string Read(const fs::path &path) {
    std::ifstream file(path);
    if (!file)
        throw std::runtime_error("can't read " + path.string());
    std::string text;
    for (std::string line; std::getline(file, line);)
        if (!NamesMissingAddress(line))
            text += line + '\n';
    return text;
}

void Write(const fs::path &path, std::string_view text) {
    fs::create_directories(path.parent_path());
    std::ofstream file(path);
    if (!(file << text << std::flush))
        throw std::runtime_error("can't write " + path.string());
}

std::vector<unsigned> ParseIds(const std::string &comment) {
    std::vector<unsigned> ids;
    std::istringstream words(comment.substr(0, comment.find('|')));
    for (std::string word; words >> word;) {
        const unsigned long first = std::stoul(word, nullptr, 0);
        const std::size_t dash = word.find('-');
        for (auto id = first; id <= (dash == word.npos ? first : std::stoul(word.substr(dash + 1))); ++id)
            ids.push_back(unsigned(id < 0x10000 ? kDialogHelpBase + id : id));
    }
    return ids;
}

// "~Breeder~s and ~owner~s" is "breeders and owners": the order of the index, and the name of an anchor.
std::string GetKey(const std::string &title) {
    std::string key;
    for (const unsigned char letter : title)
        if (std::isalnum(letter))
            key += char(std::tolower(letter));
        else if (letter != '~' && !key.empty() && key.back() != ' ')
            key += ' ';
    return key.substr(0, key.find_last_not_of(' ') + 1);
}

std::string ParseIndexWords(const std::string &comment) {
    const std::size_t bar = comment.find("| ");
    return bar == comment.npos ? "" : comment.substr(bar + 2, comment.find_last_not_of(' ') - bar - 1);
}

// A heading or term, and what leads to it.
struct CPlace {
    std::string tag, title, anchor, indexWords;
    std::vector<unsigned> ids;
};

std::string AddAnchors(const std::string &source, std::vector<CPlace> &places) {
    static const std::regex pattern("(?:<!--([^>]*)-->\\s*)?<(h[1-3]|dt)>(.*?)(?=</h|<dd)");
    std::string text;
    std::map<std::string, int> uses;
    auto rest = source.begin();
    for (std::sregex_iterator match(source.begin(), source.end(), pattern), end; match != end; ++match) {
        CPlace place{(*match)[2], (*match)[3], GetKey((*match)[3]), ParseIndexWords((*match)[1]),
                     ParseIds((*match)[1])};
        std::ranges::replace(place.anchor, ' ', '-');
        if (const int use = ++uses[place.anchor]; use > 1)
            place.anchor += '-' + std::to_string(use);
        text.append(rest, (*match)[0].first);
        text += '<' + place.tag + " id=\"" + place.anchor + "\">" + place.title;
        rest = (*match)[0].second;
        places.push_back(std::move(place));
    }
    return text.append(rest, source.end());
}

// The headings and terms of all topics, from A to Z.
class CIndex {
public:
    void Add(const std::string &page, const std::vector<CPlace> &places) {
        static const std::regex article("^(an?|the) ");
        std::string heading;
        for (const CPlace &place : places) {
            const std::string link = page + '#' + place.anchor, title = Expand(place.title);
            if (place.tag != "dt")
                heading = title;
            std::vector<std::string> names = place.tag == "dt" ? SplitTerms(title) : std::vector{title};
            for (std::string &word : SplitTerms(Expand(place.indexWords)))
                names.push_back(std::move(word));
            for (const std::string &name : names)
                m_entries.insert(
                    {std::regex_replace(GetKey(name), article, ""), name, Expand(places[0].title), heading, link});
        }
    }

    std::string GetPage() const {
        std::string letters, list;
        char letter = 0;
        for (auto entry = m_entries.begin(); entry != m_entries.end(); ++entry) {
            if (const char first = char(std::toupper(entry->key[0])); first != letter) {
                letter = first;
                letters += std::string("<a href=\"#") + letter + "\">" + letter + "</a>\n";
                list += std::string(list.empty() ? "" : "</ul>\n") + "<h2 id=\"" + letter + "\">" + letter +
                        "</h2>\n<ul>\n";
            }
            list += "<li><a href=\"" + entry->link + "\">" + entry->name + "</a>" + GetPlaceNote(entry) + '\n';
        }
        return "<h1>Index</h1>\n<p class=\"letters\">" + letters + "<div class=\"index\">\n" + list + "</ul>\n</div>\n";
    }

private:
    struct CEntry {
        std::string key, name, page, heading, link;
        auto operator<=>(const CEntry &) const = default;
    };

    // Only what stands there twice is told apart: by its page, or on one page by the heading above it.
    std::string GetPlaceNote(std::set<CEntry>::const_iterator entry) const {
        bool isTwice = false, isTwiceOnPage = false;
        for (const CEntry &other : m_entries)
            if (&other != &*entry && other.key == entry->key) {
                isTwice = true;
                isTwiceOnPage |= other.page == entry->page;
            }
        const std::string &where = isTwiceOnPage ? entry->heading : entry->page;
        return isTwice && where != entry->name ? " <small>" + where + "</small>" : "";
    }

    static std::string Expand(const std::string &text) { return std::string(ExpandTerms(text).View()); }

    // "Email, Web site" are two; "Pad X, Y" is one.
    static std::vector<std::string> SplitTerms(const std::string &title) {
        std::vector<std::string> names;
        std::size_t start = 0;
        for (std::size_t comma; start < title.size(); start = comma + 2) {
            comma = std::min(title.find(", ", start), title.size());
            if (comma - start < 2)
                return {title};
            names.push_back(title.substr(start, comma - start));
            names.back()[0] = char(std::toupper(names.back()[0]));
        }
        return names;
    }

    std::set<CEntry> m_entries;
};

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
        fs::create_directories(m_output / m_manual);
        fs::copy(m_sources / "pictures", m_output / m_manual / "pictures");
        WritePage(Read(m_sources / "contents.html"), m_manual + ".html");
        WritePage(Read(m_sources / "tutorial.html"), GetTutorial());
        CIndex index;
        std::set<unsigned> answered;
        for (const fs::directory_entry &entry : fs::directory_iterator(m_sources / "topics")) {
            const std::string page = entry.path().filename();
            std::vector<CPlace> places;
            WritePage(AddAnchors(Read(entry), places), m_manual / fs::path(page));
            index.Add(page, places);
            for (const CPlace &place : places)
                for (const unsigned id : place.ids) {
                    if (!answered.insert(id).second)
                        throw std::runtime_error("a second place for a help id in " + page + ": " + place.title);
                    WriteSignpost(id, place.tag == "h1" ? page : page + '#' + place.anchor);
                }
        }
        WritePage(index.GetPage(), m_manual + "/index.html");
    }

    void WritePage(const std::string &body, const fs::path &page) const {
        std::string root;
        for (fs::path folder = page.parent_path(); !folder.empty(); folder = folder.parent_path())
            root += "../";
        const std::size_t title = body.find('>', body.find("<h1")) + 1;
        CTermMap terms;
        terms["Root"] = CString(root);
        terms["Topics"] = CString(root + m_manual + "/");
        terms["Manual"] = CString(root + m_manual + ".html");
        terms["Tutorial"] = CString(root + GetTutorial());
        terms["Title"] = ExpandTerms(body.substr(title, body.find("</h1>") - title));
        terms["Body"] = ExpandTerms(body, {.first = &terms});
        Write(m_output / page, ExpandTerms(Read(m_sources / "page.html"), {.first = &terms}).View());
    }

private:
    // Anchors get lost on the way to the browser, so each help id has a page that leads to its place.
    void WriteSignpost(unsigned id, const std::string &place) const {
        std::ostringstream name;
        name << std::hex << id << ".html";
        Write(m_output / m_manual / name.str(),
              "<!DOCTYPE html><title>Help</title><meta http-equiv=\"refresh\" content=\"0; url=" + place + "\">\n");
    }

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
    british.WritePage(Read(sources / "readme.html"), "Readme.html");
    return 0;
} catch (const std::exception &error) {
    std::cerr << "make_help: " << error.what() << '\n';
    return 1;
}
