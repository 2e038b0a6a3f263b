#pragma once

#include "ui/controls/choices/item_control.h"

class CDataExchange;

// The program's list box.
class CMyListBox : public TItemControl<CListBox> {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    void PreSubclassWindow() override;
    int CharToItem(UINT character, UINT index) override;

private:
    BOOL OnCtlColour(WPARAM wParam, LPARAM lParam, LRESULT *brush);
};

// The selected text, without white space at both ends. One that no item has selects the item of that index; -1 leaves
// the selection.
void DDX_ListText(CDataExchange *exchange, int id, CString &value, int initial);
