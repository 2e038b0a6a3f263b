// The Find box of the herd list, and its commands that find, search and replace.

#include "core/program/commands.h"
#include "core/program/messages.h"
#include "formview/window/design_mode.h"
#include "platform/window/core/message_map.h"
#include "recordui/commands/list_commands.h"
#include "recordui/replace/find_and_replace.h"
#include "ui/controls/menus/icon_menu.h"
#include "ui/framework/drawing/dark_desktop.h"
#include "ui/framework/windows/window_functions.h"

namespace {

constexpr UINT WM_QUICKSEARCH = WM_USER + 26;

// Runs one of the list's searches when its base allows it and, if it has a test of its own, that one.
template <class Base, void (CListSearches::*Run)(), bool (CListSearches::*Can)() const = nullptr>
class TSearchCommand : public Base {
public:
    using Base::Base;

    BOOL IsEnabled() override {
        auto can = Can; // as a constant, GCC refuses to compare it when sanitizers are on
        return Base::IsEnabled() && (!can || (this->GetTarget().m_searches.*can)());
    }

protected:
    int DoExecute() override {
        (this->GetTarget().m_searches.*Run)();
        return TRUE;
    }
};

using CFindCommand = TSearchCommand<CListRecordCommand, &CListSearches::Find>;
using CPowerFindCommand = TSearchCommand<CListRecordCommand, &CListSearches::PowerFind>;
using CFindNextCommand = TSearchCommand<CListRecordCommand, &CListSearches::FindNext, &CListSearches::CanFindNext>;
using CSearchCommand = TSearchCommand<CRecordListCommand, &CListSearches::Search, &CListSearches::CanSearch>;
using COrganiseFavouritesCommand = TSearchCommand<CRecordListCommand, &CListSearches::OrganiseFavourites>;

// Its item stands in the menu of the favourites, which is about to open when it is asked.
class CAddFavouriteCommand
    : public TSearchCommand<CRecordListCommand, &CListSearches::AddFavourite, &CListSearches::CanAddFavourite> {
public:
    using TSearchCommand::TSearchCommand;

    void UpdateCmdUI(CCmdUI *ui) override {
        TSearchCommand::UpdateCmdUI(ui);
        if (auto *menu = DynamicDownCast<CIconMenu>(ui->m_pMenu); menu && !ui->m_pSubMenu)
            GetTarget().m_searches.ListFavourites(*menu);
    }
};

class CFavouriteCommand : public CRecordListCommand {
public:
    using CRecordListCommand::CRecordListCommand;
    BOOL IsEnabled() override { return CRecordListCommand::IsEnabled() && !DesignModeOn; }

protected:
    int DoExecute() override {
        GetTarget().m_searches.RunFavourite(int(m_id - command::FirstFavourite));
        return TRUE;
    }
};

class CFindAndReplaceCommand : public CListRecordCommand {
public:
    using CListRecordCommand::CListRecordCommand;

protected:
    int DoExecute() override {
        FindAndReplace(*GetTarget().GetCurrentIndex(), GetTarget().GetCurrentRecordNo());
        return TRUE;
    }
};

} // namespace

const CMessageMap CRecordListView::searchMessageMap =
    CCommandMap{&CBarDialogView::messageMap,
                {
                    on::Control<&CRecordListView::OnFindBoxChange>(EN_CHANGE, kFindBoxId),
                    on::Message<&CRecordListView::OnQuickSearch>(WM_QUICKSEARCH),
                    on::Run<CFindCommand>(command::Find),
                    on::Run<CPowerFindCommand>(command::PowerFind),
                    on::Run<CFindNextCommand>(command::FindNext),
                    on::Run<CFindAndReplaceCommand>(command::FindAndReplace),
                    on::Run<CSearchCommand>(command::Search),
                    on::Run<COrganiseFavouritesCommand>(command::OrganiseFavourites),
                    on::Run<CAddFavouriteCommand>(command::AddFavourite),
                    on::Run<CFavouriteCommand>(command::FirstFavourite, command::LastFavourite),
                }};

// --- The Find box. An empty one searches for nothing.

void CRecordListView::ClearFindBox() { m_findBox.SetWindowText(""); }

void CRecordListView::FocusFindBox() {
    ClearFindBox();
    m_findBox.SetFocus();
}

// Posted, so that the letter shows first.
void CRecordListView::OnFindBoxChange() {
    if (m_findBox.GetWholeText())
        PostMessage(WM_QUICKSEARCH);
    else
        ShowWhetherFound(true);
}

LRESULT CRecordListView::OnQuickSearch(WPARAM, LPARAM) {
    if (m_list.IsInteractive())
        ShowWhetherFound(m_searches.QuickSearch(m_findBox.GetWindowText()));
    return TRUE;
}

void CRecordListView::ShowWhetherFound(bool found) {
    m_findsNobody = !found;
    if (found)
        m_findBox.SetBackgroundColour(kAutomaticColour); // the text goes with it
    else
        m_findBox.SetTextColour(IsDarkDesktop() ? RGB(255, 130, 130) : RGB(200, 0, 0));
}

// The record that is still selected is not the one that was typed.
BOOL CRecordListView::PreTranslateMessage(MSG *message) {
    if (!m_findsNobody || message->message != WM_KEYDOWN || message->wParam != VK_RETURN ||
        message->hwnd != m_findBox.m_hWnd)
        return CBarDialogView::PreTranslateMessage(message);
    Beep();
    return TRUE;
}
