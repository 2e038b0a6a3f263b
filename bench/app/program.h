#pragma once

#include "app/keldo_app.h"
#include "app/main_doc.h"
#include "app/main_frame.h"
#include "bench/db/herd.h"

// The program with its main window, without a display.
CKeldoApp &Program();
inline CMainDoc &Document() { return *Program().GetMainDocument(); }
inline CRecordListView &View() { return *CRecordListView::Find(Document()); }
inline CRecordListCtrl &List() { return *static_cast<CRecordListCtrl *>(View().GetDlgItem(40043)); }

void HandleMessages(); // and paint
void ShowHerd(const std::vector<CHerdDog> &dogs);
inline void ShowHerd(int count) { ShowHerd(MakeHerd(count)); }
