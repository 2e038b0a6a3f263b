#pragma once

#include "platform/data/base/collections.h"

class CDataExchange;
struct CDateFormatList;

// Lists that drop down to offer formats, each with an example. A format that is not offered becomes the first.
void DDX_DateFormatCombo(CDataExchange *exchange, int id, CString &format, const CDateFormatList &formats);
void DDX_CurrencyFormatCombo(CDataExchange *exchange, int id, CString &pattern, const CStringArray &patterns);
