/*
 * Lets tests work the controls of a dialog by their ids, so that it reacts through its own
 * handlers as it would to a user. The two search helpers find an index and hand it to ChooseItem,
 * which selects and notifies. The others type into a control or read back texts, child windows and
 * sample fields.
 */
#pragma once

#include "platform/data/resources/ids.h"
#include "platform/window/dialogs/dialog.h"
#include "tests/driver/driver.h"
#include "tests/records/kennel.h"
#include "ui/controls/lists/list_items.h"

// For the dialogs in which fields are chosen.

inline CWnd &Top() { return *GetModalOwner(); }

// As the user does: the dialog is told.
inline void ChooseItem(const CWnd &dialog, int id, int index) {
    const CWnd &control = *dialog.GetDlgItem(id);
    // A negative index fails the test, but returns from this helper alone; the caller's later
    // lines still run.
    ASSERT_GE(index, 0);
    CListComboAdapter(control).SetCurSel(index);
    // Windows sends no notification when code sets a selection, so it is sent by hand.
    dialog.SendMessage(WM_COMMAND, MAKELONG(id, CBN_SELCHANGE), LPARAM(control.m_hWnd));
    Settle();
}

inline void ChooseField(const CWnd &dialog, int id, int fieldId) {
    ChooseItem(dialog, id, CListComboAdapter(*dialog.GetDlgItem(id)).FindItemData(-1, fieldId));
}

inline void ChooseText(const CWnd &dialog, int id, const char *text) {
    ChooseItem(dialog, id, CListComboAdapter(*dialog.GetDlgItem(id)).FindText(text));
}

inline void TypeInto(CWnd &dialog, int id, const char *text) {
    dialog.GotoDlgCtrl(dialog.GetDlgItem(id));
    // GotoDlgCtrl selects the whole text of an edit box, so one Delete empties it.
    Press(VK_DELETE);
    Type(text);
}

inline std::vector<std::string> ListTexts(const CWnd &dialog, int id) {
    const CListComboAdapter items(*dialog.GetDlgItem(id));
    std::vector<std::string> texts;
    for (int i = 0; i < items.GetCount(); ++i)
        texts.emplace_back(items.GetText(i).GetString());
    return texts;
}

inline int CountChildren(const CWnd &dialog) {
    int count = 0;
    for (const CWnd *child = dialog.GetTopWindow(); child; child = child->GetNextWindow())
        ++count;
    return count;
}

// One field of each type that a dog has.
inline std::vector<int> FindFieldOfEachType(const CRegister &reg, const CFieldIdArray &fields) {
    std::map<FieldClass, int> firsts;
    // A class that is there already keeps its first field, as emplace does not overwrite.
    for (int fieldId : fields)
        firsts.emplace(reg.Schema().CreateFieldValue(fieldId)->GetClass(), fieldId);
    std::vector<int> found;
    for (const auto &[type, fieldId] : firsts)
        found.push_back(fieldId);
    return found;
}
