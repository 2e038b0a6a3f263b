/*
 * Answers whether a command is enabled, checked or set by asking a small table of handler maps,
 * and runs it or updates its item accordingly. The maps enter the table when constructed and leave
 * it when destroyed, so each answers only during its own lifetime.
 */
#include "ui/framework/commands/command_object.h"

#include <algorithm>
#include <array>

CCommandMap::CCommandMap(const CMessageMap *baseMap, std::initializer_list<CLine> lines) : CMessageMap(baseMap, {}) {
    for (const CLine &line : lines)
        entries.insert(entries.end(), line.entries.begin(), line.entries.end());
}

// Filled with nulls at compile time, so handler maps that are static objects elsewhere can
// register before the dynamic initialisation of this file.
static constinit std::array<CCommandHandlerMap *, 4> handlerMaps{};

CCommandHandlerMap::CCommandHandlerMap() {
    const auto place = std::ranges::find(handlerMaps, nullptr);
    if (place != handlerMaps.end())
        *place = this;
}

CCommandHandlerMap::~CCommandHandlerMap() { std::ranges::replace(handlerMaps, this, nullptr); }

void CCommandHandlerMap::AddCommandsNotInDesignMode(const CMessageMap &map) {
    for (const CMessageMap *part = &map; part; part = part->base)
        for (const CMessageEntry &entry : part->entries)
            if (entry.message == kNotInDesignModeEntry)
                for (UINT id = entry.id; id <= entry.lastId; ++id)
                    m_ids.insert(id);
}

CCommandHandlerMap *FindCommandHandler(UINT id) {
    for (CCommandHandlerMap *map : handlerMaps)
        if (map && map->Knows(id))
            return map;
    return nullptr;
}

BOOL CCommandObject::IsEnabled() {
    CCommandHandlerMap *map = FindCommandHandler(m_id);
    return map ? map->IsEnabled(m_id) : TRUE;
}

BOOL CCommandObject::IsChecked() {
    CCommandHandlerMap *map = FindCommandHandler(m_id);
    return map ? map->IsChecked(m_id) : TRUE;
}

BOOL CCommandObject::IsRadioSet() {
    CCommandHandlerMap *map = FindCommandHandler(m_id);
    return map ? map->IsRadioSet(m_id) : TRUE;
}

int CCommandObject::Execute() { return IsEnabled() ? DoExecute() : 0; }

void CCommandObject::UpdateCmdUI(CCmdUI *ui) {
    // Emptied before the tests, which may set it, and read only after them.
    m_text.Empty();
    ui->Enable(IsEnabled());
    if (m_kind == radio)
        ui->SetRadio(IsRadioSet());
    else if (m_kind == check)
        ui->SetCheck(IsChecked());
    if (!m_text.IsEmpty())
        ui->SetText(m_text);
}

void CEditCmdUI::Enable(BOOL on) {
    if (!m_readOnly || GetClassName(m_pOther->m_hWnd) == "ComboBox" ||
        !(m_pOther->SendMessage(WM_GETDLGCODE) & DLGC_HASSETSEL))
        return CControlCmdUI::Enable(on);
    // Equal means that the box must change: one that is read-only and should be writable gives
    // true twice, and 0 is sent. Otherwise no message is needed.
    const bool isReadOnly = m_pOther->GetStyle() & ES_READONLY, writable = on;
    if (isReadOnly == writable)
        m_pOther->SendMessage(EM_SETREADONLY, !writable);
    m_bEnableChanged = true;
}
