#pragma once

#include "fields/base/field_value_ptr.h"

// One field of a record, without unpacking the others.

inline int ReadLink(CFieldRegister &reg, int recordNo, int fieldId) { // kNoRecord for none
    CFieldValuePtr value;
    value.Load(reg, recordNo, fieldId);
    return value.GetInt(kNoRecord);
}

inline CString ReadText(CFieldRegister &reg, int recordNo, int fieldId, ValueVersion version = CurrentValue) {
    CFieldValuePtr value;
    CString text;
    value.Load(reg, recordNo, fieldId, version);
    value.GetText(text);
    return text;
}
