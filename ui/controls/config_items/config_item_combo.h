#pragma once

#include "persist/config_item_list.h"
#include "ui/controls/choices/my_combo_box.h"
#include "ui/controls/choices/my_list_box.h"

// The chooser of one item of a kind, as a member of a dialog whose DoDataExchange calls the SetUpChooser of the list:
// a combo box or a list box, and perhaps a field button behind it that edits the chosen item. A name typed into the
// combo box can be added to the list.
class CConfigItemCombo {
public:
    virtual ~CConfigItemCombo() = default;

    // After the button has changed the list; wParam: its id. The chooser shows the change already.
    static constexpr UINT WM_ITEMSCHANGED = WM_USER + 32;

    enum EFlags {
        kMayBeEmpty = 1,
        kNoPictures = 2,
        kAnyName = 4, // in the list or not
    };
    void Exchange(CConfigItemListBase &list, CDataExchange *exchange, int controlId, int buttonId, CString &name,
                  CObject *context, LPARAM option, int flags);

    CString GetSelectedName() const;       // or typed
    void SelectName(const char *name);     // the first that begins so
    void Refill(const CString &name = {}); // and selects it; empty: what was selected before
    BOOL EditSelected();                   // or offers to add it; TRUE when the list has changed
    void Enable(BOOL enable);              // with its button

protected:
    virtual void OnListChanged() {} // through this chooser; the list itself knows

private:
    bool IsAttached() const { return m_control && m_control->m_hWnd; } // again in each run of its dialog
    void Attach(CDataExchange *exchange, int controlId, bool hasPictures);
    void AttachButton(CDataExchange *exchange, int buttonId);
    void OnButton();

    CConfigItemListBase *m_list = nullptr;
    CObject *m_context = nullptr;
    LPARAM m_option = 0;

    CMyComboBox m_combo;
    CMyListBox m_listBox;
    CWnd *m_control = nullptr; // the one that is used
    CFieldButton m_button;
};

// All items of a list in a combo box or list box, with that one selected or, if it can be, typed.
void FillWithItems(const CWnd &control, const CConfigItemListBase &list, CString selected);
