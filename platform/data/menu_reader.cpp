/*
 * Turns the indented lines of a menu resource into trees of items and collects the prompts by
 * command id. Read takes each menu line, and ReadItems and ReadItem call each other for popups,
 * one level of indentation at a time. All levels advance the same m_next, so when a popup has been
 * read, its holder goes on with the line behind the popup's last child.
 */
#include "platform/data/resource_reader.h"

// A line marked "later" is left out, with a popup that stays empty and a separator that loses its group. What was
// written empty stays: the program fills it.
namespace {

struct Items {
    std::vector<CMenuItemSource> list;
    bool hasLost = false;
};

class CMenuReader {
public:
    CMenuReader(CResourceSet &set, const CResourceLines &lines) : m_set(set), m_lines(lines), m_next(lines.begin()) {}

    void Read() {
        while (m_next != m_lines.end()) {
            CResourceLine line = *m_next++;
            m_lines.Guard(line, [&] {
                if (!line.Skip("menu"))
                    ThrowResourceError("this stands outside a menu");
                auto &menu = AddResource(m_set.menus, line.TakeId());
                line.ExpectEnd();
                menu = ReadItems(line.GetIndent()).list;
            });
        }
    }

private:
    // The lines that stand deeper than the one that holds them.
    Items ReadItems(int outerIndent) {
        Items items;
        // While the group is empty, the list is empty too or ends with a separator. Both flags
        // start anew at each separator line.
        bool isGroupEmpty = true, hasGroupLost = false;
        while (m_next != m_lines.end() && m_next->GetIndent() > outerIndent) {
            CResourceLine line = *m_next++;
            m_lines.Guard(line, [&] {
                if (line.Skip("separator")) {
                    line.ExpectEnd();
                    // Takes the second separator out of "A, separator, later B, separator, C",
                    // which leaves A, separator, C. A group that is empty without having lost
                    // anything keeps its separator.
                    if (!isGroupEmpty || !hasGroupLost)
                        items.list.emplace_back();
                    isGroupEmpty = true;
                    hasGroupLost = false;
                } else if (ReadItem(line, items.list)) {
                    isGroupEmpty = false;
                } else {
                    items.hasLost = hasGroupLost = true;
                }
            });
        }
        if (isGroupEmpty && hasGroupLost && !items.list.empty())
            items.list.pop_back(); // the separator before that group
        return items;
    }

    // FALSE when it is for later.
    BOOL ReadItem(CResourceLine &line, std::vector<CMenuItemSource> &list) {
        bool isLater = line.Skip("later");
        CMenuItemSource item;
        item.popup = line.Skip("popup");
        if (item.popup) {
            item.text = line.TakeText();
            line.ExpectEnd();
            // Needed even for a popup that is itself for later: it moves m_next past the children,
            // which would otherwise be read as items of the outer level.
            Items items = ReadItems(line.GetIndent());
            // A popup that lost all its items counts as lost to its own holder, so the loss can
            // climb through several levels.
            isLater |= items.hasLost && items.list.empty();
            item.items = std::move(items.list);
        } else {
            if (!line.Skip("item"))
                ThrowResourceError("\"%1\" is neither popup, item nor separator", {line.TakeWord().View()});
            item.id = line.TakeId();
            item.text = line.TakeText();
            item.prompt = line.TakeText();
            if (line.HasText())
                item.prompt += "\n" + line.TakeText();
            line.ExpectEnd();
            // The first prompt for an id stays when several items share it. Items left out for
            // later give theirs too, since this runs before they are dropped.
            if (!item.prompt.IsEmpty())
                m_set.prompts.try_emplace(item.id, item.prompt);
        }
        if (isLater)
            return FALSE;
        list.push_back(std::move(item));
        return TRUE;
    }

    CResourceSet &m_set;
    const CResourceLines &m_lines;
    std::vector<CResourceLine>::const_iterator m_next;
};

} // namespace

void ReadMenus(CResourceSet &set, const CResourceLines &lines) { CMenuReader(set, lines).Read(); }
