/*
 * Moves a number between a variable and the selection of a combo box, in either direction of the
 * dialog exchange. The functions for a range turn the number into a place counted from the least
 * one, while DDX_ComboItemData hands over its values as item data. Both ways end in ExchangeData,
 * which reads the selection back or fills an empty list and then selects.
 */
#include "ui/controls/choices/choice_exchange.h"

#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/controls/lists/list_items.h"

void DDX_ComboFromList(int least, int most, CDataExchange *exchange, int id, int &value, const char *texts,
                       const char *pictures) {
    CStringArray textItems, pictureItems;
    SplitText(texts, textItems, ",", kTrimItems, -1, '(', ')');
    SplitText(pictures ? pictures : "", pictureItems, ",");
    std::vector<int> cells;
    // Each cell starts as -1, and ParseIntText receives a reference to it.
    for (const CString &item : pictureItems)
        ParseIntText(item, cells.emplace_back(-1));
    DDX_ComboIndexRange(least, most, exchange, id, value, textItems, cells);
}

static void ExchangeData(CDataExchange *exchange, int id, int &value, int ifNone, std::span<const std::intptr_t> data,
                         const CStringArray &texts, std::span<const int> pictures) {
    const CWnd *combo = exchange->PrepareCtrl(id);
    if (!combo)
        return;
    const CListComboAdapter items(*combo);
    if (exchange->m_bSaveAndValidate) {
        value = int(items.GetSelectedData(ifNone));
        return;
    }
    if (items.GetCount() == 0)
        items.Fill(texts, pictures, data);
    items.SelectItemData(-1, value);
}

void DDX_ComboIndexRange(int least, int most, CDataExchange *exchange, int id, int &value, const CStringArray &texts,
                         std::span<const int> pictures) {
    // With least 5 and most 9, a value of 12 becomes 9 and so place 4; saving place 4 gives 9
    // again.
    int place = std::max(least, std::min(value, most)) - least;
    ExchangeData(exchange, id, place, 0, {}, texts, pictures);
    // An empty range saves -1, whatever place was read.
    if (exchange->m_bSaveAndValidate)
        value = most < least ? -1 : least + place;
}

void DDX_ComboItemData(CDataExchange *exchange, int id, int &value, std::span<const int> values,
                       const CStringArray &texts, std::span<const int> pictures) {
    // The copy widens the numbers to the pointer-sized type of item data.
    const std::vector<std::intptr_t> data(values.begin(), values.end());
    ExchangeData(exchange, id, value, values.empty() ? value : values.front(), data, texts, pictures);
}
