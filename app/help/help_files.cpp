/*
 * Finds the manual and the tutorials beside the program and opens them through the shell. Locate
 * comes first: it sets the path of the manual and fills the list of tutorials, on which the other
 * methods rely. Both are looked for in the user's own edition of English and then in the other.
 * The Help menu gets its tutorial items from the same list, so an item's id gives the index that
 * ShowTutorial expects.
 */
#include "app/help/help_files.h"

#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/program/commands.h"
#include "core/program/messages.h"
#include "core/terms/addresses.h"
#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "ui/controls/menus/icon_menu.h"
#include "ui/framework/dialogs/dialog_support.h"
#include "ui/framework/windows/shell_links.h"

#include <algorithm>

namespace {

constexpr int kMostTutorials = 99;

// With American English set, true gives "AmericanEnglish" and false "BritishEnglish"; with British
// English it is the other way round.
CString GetLanguageWord(bool isOwn) { return bool(g_bAmericanEnglish) == isOwn ? "AmericanEnglish" : "BritishEnglish"; }

CString GetFileName(const CString &path) {
    CString name;
    SplitFolderAndName(path, nullptr, &name);
    return name;
}

// "1-Getting-Started.html" is "Getting Started"; empty without an extension.
CString GetTutorialTitle(const CString &path) {
    CString title;
    if (!SplitNameAndExtension(GetFileName(path), &title, nullptr))
        return {};
    // Cutting at the first dash leaves "-Getting-Started"; the dashes become spaces and Trim
    // removes the one in front. Without a dash, Find gives -1 and the maximum of 0 keeps the whole
    // name.
    title = ReplaceChar(title.Mid(std::max(title.Find('-'), 0)), '-', " ");
    title.Trim();
    // A menu takes a single & as the mark of a shortcut key, so it is doubled to be shown.
    return ReplaceChar(title, '&', "&&");
}

} // namespace

void CHelpFiles::Locate(const CString &programFolder) {
    // When neither edition exists, m_helpFile keeps the name tried last, and Show uses it in its
    // warning.
    for (const bool isOwn : {true, false}) {
        m_helpFile = CombinePath(programFolder, "stirpex-Help-" + GetLanguageWord(isOwn) + ".html");
        if (IsPlainFile(m_helpFile))
            break;
    }
    ListTutorials(programFolder);
}

void CHelpFiles::ListTutorials(const CString &programFolder) {
    m_tutorials.RemoveAll();
    CString folder;
    CFindDataList entries;
    // Stops at the first folder with entries, so that folder still belongs to those entries when
    // the paths are put together below.
    for (const bool isOwn : {true, false}) {
        folder = CombinePath(CombinePath(programFolder, "Tutorial"), GetLanguageWord(isOwn));
        if (entries.AddMatches(CombinePath(folder, "*.*")))
            break;
    }
    // Going by number gives the order 1, 2, 10, which sorting by name would not. Gaps are skipped,
    // and the first match for a number wins. The dash in the prefix keeps "1-" from matching
    // "10-Reports.html".
    for (int number = 1; number <= kMostTutorials; ++number) {
        const std::string prefix = std::to_string(number) + '-';
        const auto found = std::ranges::find_if(entries, [&](const CFindData &entry) {
            return entry.name.View().starts_with(prefix) && entry.name.View() != prefix;
        });
        if (found != entries.end())
            m_tutorials.Add(CombinePath(folder, found->name));
    }
}

// A page for each id, as anchors get lost on the way to the browser.
CString CHelpFiles::GetTopicPath(UINT helpId) const {
    CString path;
    // Ids of dialogs are moved up by the base, so that they don't collide with the other topics.
    // The page lies in a folder named like the manual without its extension: 0x20286 gives
    // "stirpex-Help-BritishEnglish/20286.html".
    if (helpId < 0x10000)
        helpId += kDialogHelpBase;
    path.Format("%s/%x.html", m_helpFile.Left(m_helpFile.ReverseFind('.')).GetString(), helpId);
    return path;
}

void CHelpFiles::Show(const CString &path) const {
    constexpr char kNotInstalled[] = "~AppName~ cannot locate the help file:\n- %s.\n\nPlease install ~AppName~ again.";
    constexpr char kNotDownloaded[] =
        "~AppName~ cannot locate the help file:\n- %s.\n\nThis can happen if you downloaded ~AppName~ from "
        "our web site but you didn't download/install the help file. You can get it from ~AppWebSite~; "
        "please install it and restart ~AppName~.";
    // The test is on the manual, not on the path to open: ShowTopic has already made sure of its
    // page or fallen back to the manual.
    if (IsPlainFile(m_helpFile))
        OpenDocumentInShell(path, "the Reference Manual");
    else
        WarningBox(nullptr, 0, NamesMissingAddress(kNotDownloaded) ? kNotInstalled : kNotDownloaded,
                   GetFileName(m_helpFile).GetString());
}

void CHelpFiles::ShowContents() const { Show(m_helpFile); }

void CHelpFiles::ShowTopic(UINT helpId) const {
    const CString page = GetTopicPath(helpId);
    // A topic without a page of its own opens the manual instead.
    Show(IsPlainFile(page) ? page : m_helpFile);
}

void CHelpFiles::ShowTutorial(int index) const {
    if (!HasTutorials())
        WarningBox(nullptr, 0, "Cannot locate tutorial help files");
    else if (index >= 0 && index < m_tutorials.GetSize())
        OpenDocumentInShell(m_tutorials[index], "the tutorial '" + GetTutorialTitle(m_tutorials[index]) + "'");
}

void CHelpFiles::AddTutorialItems(CIconMenu &helpMenu) const {
    constexpr int kPicture = command::FirstTutorial;
    // A single tutorial gets a direct item, and several share a submenu. With none, the menu stays
    // as it is.
    if (m_tutorials.GetSize() == 1) {
        if (const CString title = GetTutorialTitle(m_tutorials[0]); !title.IsEmpty())
            helpMenu.InsertItem(command::Faq, MF_BYCOMMAND, command::FirstTutorial, "Tutorial - " + title, kPicture);
    } else if (HasTutorials()) {
        std::unique_ptr<CIconMenu> items = helpMenu.CreateSubMenu();
        // The id follows the index in m_tutorials, also when a tutorial without a title is left
        // out. Numbering just the visible items would make ShowTutorial open the wrong one.
        for (int i = 0; i < m_tutorials.GetSize(); ++i)
            if (const CString title = GetTutorialTitle(m_tutorials[i]); !title.IsEmpty())
                items->AppendItem(0, command::FirstTutorial + i, title, kPicture);
        helpMenu.InsertSubMenu(command::Faq, MF_BYCOMMAND, std::move(items), "Tutorial", kPicture);
    }
}

void RemoveMissingAddresses(CIconMenu &helpMenu) {
    if (NamesMissingAddress("~AppWebSite~"))
        helpMenu.DeleteItem(command::VisitMakersWebSite, MF_BYCOMMAND);
    if (NamesMissingAddress("~AppEmail~"))
        helpMenu.DeleteItem(command::MailToMaker, MF_BYCOMMAND);
    // Looked up after the deletions, as they move the positions. A separator has the id 0, so a 0
    // two places above About means that the items in between are gone, and the separator right
    // above About goes too.
    if (const int about = helpMenu.FindCommand(command::About); helpMenu.GetMenuItemID(about - 2) == 0)
        helpMenu.DeleteItem(about - 1, MF_BYPOSITION); // of two separators in a row
}
