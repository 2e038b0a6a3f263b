#pragma once

#include "platform/data/base/collections.h"

#include <span>

class CDataExchange;

// Numbers behind the items of a combo box. The first exchange fills it, unless it has items already; pictures are cells
// of the shared strip.

// From least up, one for each text. A number beyond is shown as the nearest; without a choice, it becomes the least.
// The lists are divided by commas, except inside round brackets.
void DDX_ComboFromList(int least, int most, CDataExchange *exchange, int id, int &value, const char *texts,
                       const char *pictures = nullptr);
void DDX_ComboIndexRange(int least, int most, CDataExchange *exchange, int id, int &value, const CStringArray &texts,
                         std::span<const int> pictures = {});
// Any numbers, one for each text. Without a choice, it becomes the first.
void DDX_ComboItemData(CDataExchange *exchange, int id, int &value, std::span<const int> values,
                       const CStringArray &texts, std::span<const int> pictures = {});
