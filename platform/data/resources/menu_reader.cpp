/*
 * Builds nested menu item lists from the lines of a menu source, with indentation as the nesting.
 * Read takes a menu line and ReadItems the deeper lines below it; a popup calls ReadItems again
 * with its own indent. All levels advance the same m_next, so each line is taken once, by the
 * innermost list it is deep enough for.
 */
#include "platform/data/resources/resource_reader.h"

namespace {

class CMenuReader {
public:
    CMenuReader(CResourceSet &set, const CResourceLines &lines) : m_set(set), m_lines(lines), m_next(lines.begin()) {}

    void Read() {
        while (m_next != m_lines.end()) {
            // A copy, because taking words moves the position inside a line and m_lines is const.
            CResourceLine line = *m_next++;
            m_lines.Guard(line, [&] {
                if (!line.Skip("menu"))
                    ThrowResourceError("this stands outside a menu");
                auto &menu = AddResource(m_set.menus, line.TakeId());
                line.ExpectEnd();
                menu = ReadItems(line.GetIndent());
            });
        }
    }

private:
    // The lines that stand deeper than the one that holds them.
    std::vector<CMenuItemSource> ReadItems(int outerIndent) {
        std::vector<CMenuItemSource> items;
        // Only deeper than the holder counts, not equal depth among siblings. With a menu at 0, a
        // popup at 4 and its items at 8, the inner call stops at the next line at 4, which the
        // outer loop then takes.
        while (m_next != m_lines.end() && m_next->GetIndent() > outerIndent) {
            CResourceLine line = *m_next++;
            m_lines.Guard(line, [&] {
                items.push_back(line.Skip("separator") ? CMenuItemSource() : ReadItem(line));
                line.ExpectEnd();
            });
        }
        return items;
    }

    CMenuItemSource ReadItem(CResourceLine &line) {
        CMenuItemSource item;
        item.popup = line.Skip("popup");
        if (item.popup) {
            item.text = line.TakeText();
            line.ExpectEnd();
            item.items = ReadItems(line.GetIndent());
        } else {
            if (!line.Skip("item"))
                ThrowResourceError("\"%1\" is neither popup, item nor separator", {line.TakeWord().View()});
            item.id = line.TakeId();
            item.text = line.TakeText();
            item.prompt = line.TakeText();
            if (line.HasText())
                item.prompt += "\n" + line.TakeText();
            line.ExpectEnd();
            // A command may stand in several menus; try_emplace keeps the first prompt that is not
            // empty.
            if (!item.prompt.IsEmpty())
                m_set.prompts.try_emplace(item.id, item.prompt);
        }
        return item;
    }

    CResourceSet &m_set;
    const CResourceLines &m_lines;
    std::vector<CResourceLine>::const_iterator m_next;
};

} // namespace

void ReadMenus(CResourceSet &set, const CResourceLines &lines) { CMenuReader(set, lines).Read(); }
