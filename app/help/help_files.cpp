#include "app/help/help_files.h"

#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/program/commands.h"
#include "core/program/messages.h"
#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "ui/controls/menus/icon_menu.h"
#include "ui/framework/dialogs/dialog_support.h"
#include "ui/framework/windows/shell_links.h"

#include <algorithm>

namespace {

constexpr int kMostTutorials = 99;

const struct {
    UINT topic;
    std::vector<UINT> dialogs;
} kSharedTopics[] = {
    {0x2B039, {531, 532}},
    {0x2021B, {541}},
    {0x20264, {613, 614, 615, 616, 617, 618, 619, 620, 621, 622, 623}},
    {0x2B006, {415, 416, 457, 562, 577, 609, 627, 861}},
    {0x2B00D, {626}},
    {0x2AFE9,
     {412, 414, 451, 456, 482, 483, 484, 491, 494, 550, 590, 592, 601, 602, 603, 605, 606, 607, 634, 635, 647}},
    {0x2B016, {595}},
    {0x2AFDF, {424, 425, 458, 469, 470, 471, 472, 473, 474, 475, 476, 477, 478, 479, 485, 486,
               487, 488, 558, 559, 560, 561, 563, 564, 575, 588, 596, 645, 653, 660, 672}},
    {0x2B044, {422, 586, 587, 641, 642, 643, 654, 655, 659, 662}},
    {0x2B01E, {410, 411, 455, 599, 604}},
    {0x2B03F, {644}},
};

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
    title = ReplaceChar(title.Mid(std::max(title.Find('-'), 0)), '-', " ");
    title.Trim();
    return ReplaceChar(title, '&', "&&");
}

} // namespace

UINT GetHelpTopic(UINT helpId) {
    if (helpId < 0x10000)
        helpId += kDialogHelpBase;
    for (const auto &shared : kSharedTopics)
        if (std::ranges::count(shared.dialogs, helpId - kDialogHelpBase))
            return shared.topic;
    return helpId;
}

void CHelpFiles::Locate(const CString &programFolder) {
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
    for (const bool isOwn : {true, false}) {
        folder = CombinePath(CombinePath(programFolder, "Tutorial"), GetLanguageWord(isOwn));
        if (entries.AddMatches(CombinePath(folder, "*.*")))
            break;
    }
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
    path.Format("%s/%x.html", m_helpFile.Left(m_helpFile.ReverseFind('.')).GetString(), GetHelpTopic(helpId));
    return path;
}

void CHelpFiles::Show(const CString &path) const {
    if (IsPlainFile(m_helpFile))
        OpenDocumentInShell(path, "the Reference Manual");
    else
        WarningBox(nullptr, 0,
                   "~AppName~ cannot locate the help file:\n- %s.\n\nThis can happen if you downloaded ~AppName~ from "
                   "our web site but you didn't download/install the help file. You can get it from ~AppWebSite~; "
                   "please install it and restart ~AppName~.",
                   GetFileName(m_helpFile).GetString());
}

void CHelpFiles::ShowContents() const { Show(m_helpFile); }

void CHelpFiles::ShowTopic(UINT helpId) const {
    const CString page = GetTopicPath(helpId);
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
    if (m_tutorials.GetSize() == 1) {
        if (const CString title = GetTutorialTitle(m_tutorials[0]); !title.IsEmpty())
            helpMenu.InsertItem(command::Faq, MF_BYCOMMAND, command::FirstTutorial, "Tutorial - " + title, kPicture);
    } else if (HasTutorials()) {
        std::unique_ptr<CIconMenu> items = helpMenu.CreateSubMenu();
        for (int i = 0; i < m_tutorials.GetSize(); ++i)
            if (const CString title = GetTutorialTitle(m_tutorials[i]); !title.IsEmpty())
                items->AppendItem(0, command::FirstTutorial + i, title, kPicture);
        helpMenu.InsertSubMenu(command::Faq, MF_BYCOMMAND, std::move(items), "Tutorial", kPicture);
    }
}
