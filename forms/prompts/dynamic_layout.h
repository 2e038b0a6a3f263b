#pragma once

#include "forms/prompts/prompt_item.h"
#include "ui/controls/creation/created_controls.h"
#include "ui/controls/creation/dialog_template.h"

#include <memory>
#include <span>

class CFlowLayout;

// The questions that boxes ask in one dialog or page. It makes their controls when the window opens, arranges them in
// lines, columns and groups, and from then on hands them their commands.
class CDynamicLayout : private CWindowHook {
public:
    static constexpr UINT kPrototypes = 479; // a dialog with one control of each kind
    enum EPrototype : UINT {
        kButton = 39353,
        kOwnerDrawnButton,
        kCheckBox,
        kThreeStateBox,
        kComboBox,
        kSortedComboBox,
        kDropList,
        kSortedDropList,
        kFieldButton,
        kEdit = 39363,
        kMultiLineEdit,
        kGroupBox,
        kRadioButton,
        kSpinButton,
        kStatic,
    };

    // --- For boxes and their items
    template <class Item> Item &AddItem(std::unique_ptr<Item> item) {
        Item &added = *item;
        m_items.push_back(std::move(item));
        return added;
    }
    // A copy of the prototype under a new id, behind all made so far; the item gets it too. Null when it can't be made.
    CWnd *CreateControl(CPromptItem &item, EPrototype prototype, const CString &text = {});

    // --- For the window
    BOOL CreateControls(CWnd *host); // FALSE without items, or when one fails
    CSize Layout();                  // the room they take, with margins
    void FocusFirstItem();
    void DestroyControls();
    void DoDataExchange(CDataExchange *exchange);
    void UpdateControlStates();
    CSize GetGap() const;

private:
    using CItems = std::span<const std::unique_ptr<CPromptItem>>;

    LRESULT OnHookedMessage(UINT message, WPARAM wParam, LPARAM lParam) override;
    void OnCommand(int code, HWND control);
    void PaintSeparators(CDC *dc) const;

    CWnd *CopyPrototype(EPrototype prototype, const CString &text, HWND after);
    void PlaceGroup(CItems group, CFlowLayout &outer);
    void AddSeparators(const CFlowLayout &flow, CPoint origin, const CRect &margins);
    void StretchItems();

    std::vector<std::unique_ptr<CPromptItem>> m_items;
    CWnd *m_host = nullptr;
    CDialogTemplate m_prototypes;
    UINT m_nextId = 0;
    HWND m_lastControl;
    CCreatedControls m_groupBoxes;
    std::vector<CRect> m_separators; // their dark halves
};
