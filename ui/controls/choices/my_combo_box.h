#pragma once

#include "ui/controls/choices/item_control.h"

class CDataExchange;

// The program's combo box. Dialogs attach it with DDX_Control.
class CMyComboBox : public TItemControl<CComboBox> {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CString m_defaultText;    // proposed when the list is opened while the edit box is empty
    int m_dropDownItems = 15; // that the open list shows at once, when they have pictures

    void PreSubclassWindow() override;

private:
    BOOL OnDropDown();
    LRESULT OnProposeDefault(WPARAM wParam, LPARAM lParam);
};

BOOL IsDropDownCombo(const CWnd &combo);     // with an edit box
BOOL IsDropDownListCombo(const CWnd &combo); // without

// What the edit box holds or, without one, the selected text; without white space at both ends. One that no item has
// goes into the edit box, or selects the item of that index; -1 leaves the selection.
void DDX_ComboText(CDataExchange *exchange, int id, CString &value, int initial);
