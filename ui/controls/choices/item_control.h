#pragma once

#include "platform/window/controls/combo_box.h"
#include "platform/window/controls/list_box.h"
#include "ui/controls/lists/list_actions.h"

// What the program's list boxes and combo boxes share: items with pictures, and buttons that act on them.
template <class Base> class TItemControl : public Base {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    // Set before the window exists or is attached.
    BOOL m_pictureItems = FALSE; // beside its text, each may show one of the program's small pictures
    BOOL m_autoDelete = FALSE;   // with its window

    CListActionButtons m_actions{this};

    CListComboAdapter Items() const { return CListComboAdapter(*this); }
    int AddString(const char *text, int picture = -1) { return Items().AddItemWithData(text, picture, 0); }
    int InsertString(int index, const char *text, int picture = -1) {
        return Items().InsertItemWithData(index, text, picture, 0);
    }
    CString GetCurSelText() const { return Items().GetText(this->GetCurSel()); }

    void PreSubclassWindow() override;
    void PostNcDestroy() override;
    BOOL DrawItem(DRAWITEMSTRUCT *item) override;
    BOOL MeasureItem(MEASUREITEMSTRUCT *item) override;

private:
    BOOL OnSelChange();
    BOOL OnDoubleClick();
};
