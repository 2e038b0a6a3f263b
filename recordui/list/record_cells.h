#pragma once

#include "db/lists/custom_column.h"

class CColumnListWnd;
class CDC;
struct CListCell;

// What a record shows in one column of a list. Reads no more than the fields that are in it.
CString GetCellText(const CCustomColumn &column, CRegister &reg, int recordNo);
// As the field likes to be drawn: flags as pictures, money in its colour.
void DrawRecordCell(const CCustomColumn &column, CRegister &reg, int recordNo, CColumnListWnd &list, CDC &dc,
                    const CListCell &cell);
