/*
 * Fills a CResourceSet from one source at a time. Read picks the reader by the beginning of the
 * file name, and the readers work line by line inside Guard, so one faulty line does not stop the
 * rest. In toolbars and accelerators a heading line sets a pointer to a new list, and the lines
 * after it add to that list. The pointer stays valid because a std::map does not move its elements
 * when others are added.
 */
#include "platform/data/resources/resource_reader.h"

#include "platform/data/base/code_page.h"

void CResourceSet::Read(std::string_view fileName, std::string_view utf8) {
    static constexpr struct {
        std::string_view name;
        void (*read)(CResourceSet &, const CResourceLines &);
    } kSources[] = {
        {"dialogs", ReadDialogs},   {"menus", ReadMenus},     {"accelerators", ReadAccelerators},
        {"toolbars", ReadToolBars}, {"strings", ReadStrings},
    };
    // No name in the table begins another, so at most one reader runs; "menus_extra.txt" goes to
    // ReadMenus.
    for (const auto &source : kSources)
        if (fileName.starts_with(source.name))
            source.read(*this, CResourceLines(fileName, utf8, errors));
}

void ReadStrings(CResourceSet &set, const CResourceLines &lines) {
    for (const CResourceLine &line : lines)
        lines.Guard(line, [&] {
            const std::string_view rest = line.GetRest();
            // The first "=" divides, so the text may contain more of them. Blanks behind it belong
            // to the text, but one between id and "=" makes ParseId fail.
            const std::size_t equals = rest.find('=');
            if (equals == rest.npos)
                ThrowResourceError("\"=\" is missing");
            // Unescaped before AddResource is called, so a bad escape leaves no empty string under
            // the id.
            const CString text = CResourceLine::Unescape(rest.substr(equals + 1));
            AddResource(set.strings, CResourceLine::ParseId(CString(rest.substr(0, equals)))) = text;
        });
}

void ReadToolBars(CResourceSet &set, const CResourceLines &lines) {
    std::vector<WORD> *buttons = nullptr;
    for (CResourceLine line : lines)
        lines.Guard(line, [&] {
            if (line.Skip("toolbar"))
                buttons = &AddResource(set.toolBars, line.TakeId());
            if (!buttons)
                ThrowResourceError("this stands before the first toolbar");
            // Runs for the heading line too: "toolbar 128 10 separator 11" gives 10, 0, 11, and a
            // next line "12" appends to them. Ids fit into a WORD because ParseId stays below
            // 0xFFFF.
            while (line.HasWord())
                buttons->push_back(line.Skip("separator") ? 0 : line.TakeId());
            line.ExpectEnd();
        });
}

// With the codes of key messages.
static constexpr struct {
    std::string_view name;
    int key;
} kKeys[] = {
    {"Backspace", 8}, {"Tab", 9},  {"Enter", 13}, {"Esc", 27},      {"Space", 32},    {"PgUp", 33},
    {"PgDn", 34},     {"End", 35}, {"Home", 36},  {"Left", 37},     {"Up", 38},       {"Right", 39},
    {"Down", 40},     {"Ins", 45}, {"Del", 46},   {"Keypad*", 106}, {"Keypad+", 107}, {"Keypad-", 109},
    {"Keypad/", 111}, {"F1", 112}, {"F2", 113},   {"F3", 114},      {"F4", 115},      {"F5", 116},
    {"F6", 117},      {"F7", 118}, {"F8", 119},   {"F9", 120},      {"F10", 121},     {"F11", 122},
    {"F12", 123},
};

static CAccelerator ParseKeys(const CString &keys) {
    std::string_view name = keys.View();
    // Removes the prefix if it is there. The calls below fix the order Ctrl, Alt, Shift:
    // "Ctrl+Shift+F5" leaves "F5" and gives 116, while "Shift+Ctrl+A" leaves "Ctrl+A", an unknown
    // key.
    const auto skip = [&](std::string_view prefix) {
        const bool found = name.starts_with(prefix);
        name.remove_prefix(found ? prefix.size() : 0);
        return found;
    };
    CAccelerator accelerator;
    accelerator.control = skip("Ctrl+");
    accelerator.alt = skip("Alt+");
    accelerator.shift = skip("Shift+");
    // Capital letters and digits are their own key codes, "A" being 65. A small letter is refused.
    if (name.size() == 1 && ((name[0] >= 'A' && name[0] <= 'Z') || IsDigitChar(name[0])))
        accelerator.key = name[0];
    for (const auto &key : kKeys)
        if (key.name == name)
            accelerator.key = key.key;
    if (accelerator.key == 0)
        ThrowResourceError("unknown key \"%1\"", {keys.View()});
    return accelerator;
}

void ReadAccelerators(CResourceSet &set, const CResourceLines &lines) {
    std::vector<CAccelerator> *table = nullptr;
    for (CResourceLine line : lines)
        lines.Guard(line, [&] {
            if (line.Skip("accelerators")) {
                table = &AddResource(set.accelerators, line.TakeId());
                // Unlike a toolbar heading, this one has nothing behind its id; the return leaves
                // only the lambda, and the loop goes on.
                return line.ExpectEnd();
            }
            if (!table)
                ThrowResourceError("this stands before the first table");
            CAccelerator accelerator = ParseKeys(line.TakeWord());
            accelerator.id = line.TakeId();
            line.ExpectEnd();
            // Added last, so a line with a bad key, a bad id or something left over adds nothing.
            table->push_back(accelerator);
        });
}
