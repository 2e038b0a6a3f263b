#pragma once

#include "fields/plain/date.h"
#include "platform/data/base/collections.h"

// The formats of dates that a user can choose from, each with the text that describes it.
struct CDateFormatList {
    CStringArray formats, descriptions;
};
const CDateFormatList &GetInputDateFormats(); // for typing, export and import
const CDateFormatList &GetOutputDateFormats();

// "dd/mon/yyyy, e.g. 05/Jun/2003"; a format that is not in the list stands for itself.
CString DescribeDateFormat(const CString &format, const CDateFormatList &list, const CDate &example);
