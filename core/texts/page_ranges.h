#pragma once

#include <string_view>

// The page at an index of a list such as "2-3,7-"; index and result count from 0, the list from 1. An empty list holds
// all pages. -1 beyond its end, and from where it can't be read.
int PageFromPageRanges(int index, std::string_view ranges);
