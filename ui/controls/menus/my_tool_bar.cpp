/*
 * Keeps the full list of buttons on offer apart from those on the bar, and stores the user's
 * choice as a list of ids. SetButtons must come before RestoreLayout and Reset, because both build
 * the bar from that full list. They do so through SetLayout, which empties the bar and refills it.
 * The layout is written when the window is destroyed.
 */
#include "ui/controls/menus/my_tool_bar.h"

#include "core/program/registry_key.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/marked_text.h"
#include "platform/window/drawing/picture_source.h"
#include "ui/controls/menus/command_pictures.h"
#include "ui/controls/menus/customise_tool_bar_dlg.h"
#include "ui/framework/drawing/shared_drawing.h"

#include <algorithm>

const CRuntimeClass CMyToolBar::kClass{"CMyToolBar", &CToolBar::kClass};
const CMessageMap CMyToolBar::messageMap{&CToolBar::messageMap, {on::Destroy<&CMyToolBar::OnDestroy>()}};

void CMyToolBar::SetButtons(std::vector<CToolBarButton> buttons) {
    m_all = std::move(buttons);
    for (CToolBarButton &button : m_all)
        button.image = FindCommandPicture(button.id);
    SetImageList(std::shared_ptr<const CImageList>(std::shared_ptr<void>(), &SharedImageList())); // never freed
    std::vector<CToolBarButton> shown;
    // Buttons already on the bar are rebuilt from the new list, which brings them their pictures.
    // The ids are gathered first, since SetLayout deletes the buttons.
    for (int i = 0; i < GetButtonCount(); ++i)
        shown.push_back(FindButton(GetButton(i)->id));
    SetLayout(shown);
}

CToolBarButton CMyToolBar::FindButton(UINT id) const {
    const auto found = std::ranges::find(m_all, id, &CToolBarButton::id);
    return id != 0 && found != m_all.end() ? *found : CToolBarButton{0, TBSTYLE_SEP};
}

void CMyToolBar::SetLayout(const std::vector<CToolBarButton> &buttons) {
    while (GetButtonCount() > 0)
        DeleteButton(0);
    for (const CToolBarButton &button : buttons)
        InsertButton(-1, button);
}

void CMyToolBar::RemoveHiddenButtons() {
    for (UINT id : m_hidden)
        DeleteButton(CommandToIndex(id));
    RemoveExtraSeparators();
}

void CMyToolBar::RemoveExtraSeparators() {
    // After a deletion the next button is at i, so i stays. The ids 0,0,5,0,0,7 become 5,0,7. The
    // last button is not tested, so a separator at the end remains.
    for (int i = 0; i < GetButtonCount() - 1;) {
        if (GetButton(i)->id == 0 && (i == 0 || GetButton(i + 1)->id == 0))
            DeleteButton(i);
        else
            ++i;
    }
}

void CMyToolBar::SaveLayout() const {
    CRegistryKey key;
    if (m_stateKey.IsEmpty() || !OpenRegistryKey(key, m_stateKey))
        return;
    CString layout;
    for (int i = 0; i < GetButtonCount(); ++i)
        layout += (i ? "," : "") + FormatUIntText(GetButton(i)->id);
    key.SetString(m_stateValue, layout);
}

void CMyToolBar::RestoreLayout() {
    CRegistryKey key;
    CString layout;
    if (m_stateKey.IsEmpty() || !OpenRegistryKey(key, m_stateKey, TRUE) || !key.QueryString(m_stateValue, layout))
        return;
    std::vector<CToolBarButton> buttons;
    bool hasCommand = false;
    CStringArray ids;
    SplitText(layout, ids, ",");
    for (int i = 0; i < ids.GetSize(); ++i) {
        UINT id = 0;
        // Unreadable ids and commands that are not on offer are left out; 0 is a separator and
        // stays.
        if (!ParseUIntText(ids[i], id) || (id != 0 && FindButton(id).id == 0))
            continue;
        buttons.push_back(FindButton(id));
        hasCommand |= id != 0;
    }
    // Separators alone do not count as a layout.
    if (hasCommand)
        SetLayout(buttons);
}

CString CMyToolBar::GetButtonText(UINT id) {
    // What follows the tab is the name of the key, which a button does not show.
    return id ? RemoveMarks(GetCommandText(id).SpanExcluding("\t")) : CString("Separator");
}

CSpokenItem CMyToolBar::GetSpokenItem(int index) const {
    const CToolBarButton &button = *GetButton(index);
    return {.text = button.id ? GetButtonText(button.id) : CString(),
            .rect = GetItemRect(index),
            .disabled = !button.enabled,
            .checked = button.check != 0};
}

void CMyToolBar::Customise() {
    CCustomiseToolBarDlg(*this).DoModal();
    RemoveExtraSeparators();
}

void CMyToolBar::Reset() {
    SetLayout(m_all);
    RemoveHiddenButtons();
}

void CMyToolBar::OnDestroy() {
    // Comes before Default, while the buttons can still be read.
    SaveLayout();
    Default();
}
