/*
 * Finds the handler for a command and works out the state of the items that trigger it. DoUpdate
 * sends its CCmdUI through OnCmdMsg to an update handler, and when that sets no enabled state,
 * asks OnCmdMsg again whether a command handler exists.
 */
#include "platform/data/objects/command.h"

// Commands from here on belong to the platform layer and stay enabled without a handler.
static constexpr UINT kFirstLayerCommand = 0xF000;

const CRuntimeClass CCmdTarget::kClass{"CCmdTarget", &CObject::kClass};
const CMessageMap CCmdTarget::messageMap{nullptr, {}};

BOOL CCmdTarget::OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) {
    // The map of the object's own class comes first, then those of its bases, and the first match
    // ends the search. That is how a derived class overrides a handler.
    for (const CMessageMap *map = &GetMessageMap(); map; map = map->base)
        for (const CMessageEntry &entry : map->entries) {
            if (id < entry.id || id > entry.lastId || code != entry.code || entry.message != kCommandEntry)
                continue;
            if (info) {
                *info = {this, &entry};
                return TRUE;
            }
            entry.handler(this, id, LPARAM(extra));
            return TRUE;
        }
    return FALSE;
}

// Disabling counts as a change too: DoUpdate only needs to know that a handler has decided.
void CCmdUI::Enable(BOOL) { m_bEnableChanged = true; }
void CCmdUI::SetCheck(int) {}
void CCmdUI::SetRadio(BOOL on) { SetCheck(on ? 1 : 0); }
void CCmdUI::SetText(const CString &) {}

BOOL CCmdUI::DoUpdate(CCmdTarget *target, BOOL disableIfNoHandler) {
    if (m_nID == 0 || m_nID == 0xFFFF)
        return TRUE; // a separator, a popup or a control without id
    m_bEnableChanged = false;
    const BOOL isHandled = target->OnCmdMsg(m_nID, CN_UPDATE_COMMAND_UI, this, nullptr);
    if (disableIfNoHandler && !m_bEnableChanged && m_nID < kFirstLayerCommand) {
        CCmdHandlerInfo info;
        Enable(isHandled || target->OnCmdMsg(m_nID, CN_COMMAND, nullptr, &info));
    }
    return isHandled;
}
