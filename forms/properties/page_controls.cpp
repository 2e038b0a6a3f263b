/*
 * Gives the pages shared ways to show or disable a field with its label, and to exchange choices
 * from lists with pictures. The picture lists go through AttachPictureCombo before their items are
 * filled in. A text style goes through a copy of its name, so that showing a page leaves the
 * stored name alone.
 */
#include "forms/properties/page_controls.h"

#include "core/texts/texts.h"
#include "db/registers_document.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/controls/choices/choice_exchange.h"
#include "ui/framework/windows/window_functions.h"

namespace {

template <class Action> void ForField(const CWnd *dialog, int id, Action action) {
    // The label is the window just before the control in the dialog's order, and counts only if it
    // is a static text. A template that puts something between the two leaves the label
    // unaffected.
    CWnd *control = dialog->GetDlgItem(id), *label = control->GetPreviousWindow();
    action(*control);
    if (label && GetWindowClassName(label) == "Static")
        action(*label);
}

void AttachPictureCombo(CDataExchange *exchange, int id, CMyComboBox &combo) {
    // Set before the items are added, so that the combo box already knows they have pictures.
    combo.m_pictureItems = TRUE;
    DDX_Control(exchange, id, combo);
}

CString GetCentreWord() { return g_bAmericanEnglish ? "Center" : "Centre"; }

} // namespace

void EnableField(const CWnd *dialog, int id, bool enable) {
    ForField(dialog, id, [=](CWnd &window) { window.EnableWindow(enable); });
}

void ShowField(const CWnd *dialog, int id, bool show) {
    EnableField(dialog, id, show);
    ForField(dialog, id, [=](CWnd &window) { window.ShowWindow(show ? SW_SHOWNA : SW_HIDE); });
}

void SelectOrAdd(const CWnd &combo, const CString &text) {
    const CListComboAdapter items(combo);
    // Searches from the end, so the last of several equal texts is selected. An empty list starts
    // at -1 and goes straight to adding.
    int index = items.GetCount() - 1;
    while (index >= 0 && items.GetText(index) != text)
        --index;
    items.SetCurSel(index >= 0 ? index : items.AddItemWithData(text, -1, 0));
}

void DDX_Justification(CDataExchange *exchange, int id, CMyComboBox &combo, int &justification) {
    AttachPictureCombo(exchange, id, combo);
    DDX_ComboFromList(0, 2, exchange, id, justification,
                      "Left Justified," + GetCentreWord() + " Justified,Right Justified", "65,66,67");
}

void DDX_Place(CDataExchange *exchange, int id, CMyComboBox &combo, int &place, std::span<const int> places) {
    // A place is an index into the names below and an offset from the first picture: 5 gives
    // "North-East" and picture 68 + 5 = 73. The order of names and pictures must therefore stay
    // the same.
    constexpr int kAll[] = {0, 1, 2, 3, 4, 5, 6, 7, 8}, kFirstPicture = 68;
    if (places.empty())
        places = kAll;
    const CString names = GetCentreWord() + ",North,South,East,West,North-East,North-West,South-East,South-West";
    CStringArray texts;
    std::vector<int> pictures;
    for (const int each : places) {
        texts.Add(GetCommaListItem(names, each));
        pictures.push_back(kFirstPicture + each);
    }
    AttachPictureCombo(exchange, id, combo);
    // Passes the places along with the texts, since with a shorter list the position says nothing
    // about the place: in {0, 5} the second item stands for 5.
    DDX_ComboItemData(exchange, id, place, places, texts, pictures);
}

void DDX_Tiling(CDataExchange *exchange, int id, CMyComboBox &combo, int &tiling) {
    AttachPictureCombo(exchange, id, combo);
    DDX_ComboFromList(0, 2, exchange, id, tiling, "Not Tiled,Tiled (Whole),Tiled", "90,91,92");
}

void DDX_TextStyle(CDataExchange *exchange, int id, int buttonId, CConfigItemCombo &chooser, CString &name,
                   CRegistersDocument &document) {
    // The chooser gets a copy, which is taken back only on saving. On showing, SelectOrAdd then
    // selects the original name, adding it if the document has no such style.
    CString exchanged = name;
    document.GetTextStyles().SetUpChooser(exchange, id, buttonId, chooser, exchanged, &document, 0,
                                          CConfigItemCombo::kAnyName | CConfigItemCombo::kMayBeEmpty);
    if (exchange->m_bSaveAndValidate)
        name = exchanged;
    else
        SelectOrAdd(*exchange->m_pDlgWnd->GetDlgItem(id), name);
}
