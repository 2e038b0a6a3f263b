#pragma once

#include "ui/controls/config_items/config_item_combo.h"

class CRegistersDocument;

// What the pages of boxes and the frame editor have in common.

inline constexpr int kLongestBoxText = 32767;
inline constexpr UINT kEditTextDialog = 568; // CMyEdit::m_textDialogId

// A control, with the label that stands before it. A hidden one is disabled too.
void EnableField(const CWnd *dialog, int id, bool enable);
void ShowField(const CWnd *dialog, int id, bool show);

// Selects the item with just this text. One that the list lacks is added, so that looking at a page changes nothing.
void SelectOrAdd(const CWnd &combo, const CString &text);

// Lists with pictures. Without places, all nine are offered.
void DDX_Justification(CDataExchange *exchange, int id, CMyComboBox &combo, int &justification);
void DDX_Place(CDataExchange *exchange, int id, CMyComboBox &combo, int &place, std::span<const int> places = {});
void DDX_Tiling(CDataExchange *exchange, int id, CMyComboBox &combo, int &tiling);

// One of the database's text styles, or whatever name the text had.
void DDX_TextStyle(CDataExchange *exchange, int id, int buttonId, CConfigItemCombo &chooser, CString &name,
                   CRegistersDocument &document);
