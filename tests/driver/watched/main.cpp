// The program as it is, with a peephole: each byte in the pipe "look" of its folder has it describe what is in front of
// the user in the file "seen". While nobody looks, nothing here runs or wakes it.

#include "app/keldo_app.h"
#include "platform/window/core/window_tree.h"
#include "platform/window/frames/menu_view.h"

#include <QSocketNotifier>

#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <sys/stat.h>
#include <unistd.h>

namespace {

// The blanks go before the colon, or one behind it would protect it: "&Name: " becomes "Name:" and
// then "Name".
std::string WithoutMarks(CString text) {
    text.Remove('&');
    text.Trim();
    text.TrimRight(":");
    return text.GetString();
}

// As a person calls it: by the text on it, or right before it.
std::string GetName(CNode &node) {
    CNode *before = node.GetPrevious();
    if (node.className == "Button" && !node.text.IsEmpty())
        return WithoutMarks(node.text);
    // The parts of a combo box have no label before them, so they take the name of the whole.
    if (node.parent && node.parent->className == "ComboBox")
        return GetName(*node.parent);
    if (before && before->className == "Static")
        return WithoutMarks(before->text);
    // A button without text is called after its neighbour: behind a field labelled "Father" it is
    // "Father button".
    if (before && node.className == "Button")
        return GetName(*before) + " button";
    return node.className.GetString();
}

std::string GetValue(const CNode &node) {
    // A push button has no check state and so reads "off"; a half-checked box reads "on".
    if (node.className == "Button")
        return SendMessage(node.handle, BM_GETCHECK) ? "on" : "off";
    return CWnd::FromHandle(node.handle)->GetWindowText().GetString();
}

std::string GetSelectedText() {
    const auto focus = FindNode(GetFocusWindow());
    int start = 0, end = 0;
    if (!focus || focus->className != "Edit")
        return {};
    // Without a selection both ends are equal, which gives an empty text.
    SendMessage(focus->handle, EM_GETSEL, WPARAM(&start), LPARAM(&end));
    return GetValue(*focus).substr(start, end - start);
}

std::string GetMenuLine() {
    const CMenuView *menu = GetInnermostOpenMenu();
    const CMenuItem *item = menu ? menu->GetItem(menu->GetSelected()) : nullptr;
    // Three cases: the item's text, "none" for an open menu with nothing selected, and an empty
    // text when no menu is open.
    return item ? WithoutMarks(item->text) : menu ? "none" : "";
}

void Tell(std::ostream &seen, const std::string &name, const std::string &value, const CRect &place = {}) {
    // A record looks like "Sex", tab, "10 20 80 21", tab, "Male". It ends in a zero byte, as a
    // value may have several lines.
    seen << name << '\t' << place.left << ' ' << place.top << ' ' << place.Width() << ' ' << place.Height() << '\t'
         << value << '\0';
}

void TellControls(std::ostream &seen, const CNode &parent) {
    // A hidden control hides all that is in it.
    for (const auto &child : parent.children)
        if (child->visible) {
            Tell(seen, GetName(*child), GetValue(*child), CRect(child->GetOriginOnScreen(), child->rect.Size()));
            TellControls(seen, *child);
        }
}

void Describe(const char *file) {
    std::ofstream seen(file);
    const auto top = FindNode(GetActiveTop()), focus = FindNode(GetFocusWindow());
    Tell(seen, "window", top ? GetValue(*top) : "");
    Tell(seen, "focus", focus ? GetName(*focus) : "");
    Tell(seen, "selected", GetSelectedText());
    Tell(seen, "menu", GetMenuLine());
    if (top)
        TellControls(seen, *top);
}

} // namespace

int main(int argc, char **argv) {
    StartWindowLayer(argc, argv);
    mkfifo("look", 0600);
    // Opened for writing too, the pipe never reports its end when a writer leaves, which would
    // wake the notifier again and again. Not blocking lets the read loop stop once the pipe is
    // empty.
    QSocketNotifier glance(open("look", O_RDWR | O_NONBLOCK | O_CLOEXEC), QSocketNotifier::Read);
    QObject::connect(&glance, &QSocketNotifier::activated, [&] {
        for (char byte; read(int(glance.socket()), &byte, 1) == 1;) {
            Describe("seen.new");
            // Renaming swaps the file in one go, so a reader never finds it half written.
            std::filesystem::rename("seen.new", "seen");
        }
    });
    return CKeldoApp().Start(argc, argv);
}
