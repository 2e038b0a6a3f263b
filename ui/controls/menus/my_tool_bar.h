#pragma once

#include "platform/window/accessibility/spoken_items.h"
#include "platform/window/frames/tool_bar.h"

// The toolbar of the main window, which the user arranges. Its layout is one text of the settings: the commands in
// order, 0 for a separator, "33212,33218,0,33211".
class CMyToolBar : public CToolBar, public CSpokenItems {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    // Every button there is, in the order in which they are offered. The data of one with an arrow is the command that
    // the arrow stands for. Those on the bar get their pictures, and their arrows.
    void SetButtons(std::vector<CToolBarButton> buttons);
    void SetHiddenButtons(std::vector<UINT> ids) { m_hidden = std::move(ids); } // not on the bar by default
    void RemoveHiddenButtons();
    void RemoveExtraSeparators(); // at the beginning, and before another one

    void SetStateKey(const char *key, const char *valueName) { m_stateKey = key, m_stateValue = valueName; }
    void SaveLayout() const;
    void RestoreLayout(); // keeps the bar as it is when nothing useful is stored

    // --- The user changes it
    void Customise(); // a dialog
    const std::vector<CToolBarButton> &GetAllButtons() const { return m_all; }
    CToolBarButton FindButton(UINT id) const; // a separator for 0 and for what there is not
    static CString GetButtonText(UINT id);    // that of its menu item, plain; else its tooltip
    int GetSpokenCount() const override { return GetButtonCount(); }
    int GetSpokenCurrent() const override { return -1; }
    CSpokenItem GetSpokenItem(int index) const override;
    bool MayChange() const { return !IsFloating(); }
    void Reset();

private:
    void SetLayout(const std::vector<CToolBarButton> &buttons);
    void OnDestroy();

    std::vector<CToolBarButton> m_all;
    std::vector<UINT> m_hidden;
    CString m_stateKey, m_stateValue;
};
