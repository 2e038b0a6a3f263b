/*
 * Converts each text to Unicode, adds it to a QListWidget and sorts once at the end.
 */
#include "bench/platform/toolkit/list_widget.h"

#include "platform/data/base/code_page.h"

#include <QListWidget>

void FillToolkitList(const std::vector<CString> &texts) {
    QListWidget list;
    for (const CString &text : texts)
        list.addItem(TextToUnicode(text));
    list.sortItems();
}
