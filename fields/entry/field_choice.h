#pragma once

#include "platform/data/base/string.h"

class CDataExchange;
class CFieldIdArray;
class CFieldRegister;
class CWnd;

// A combo box with the labels of some fields; the data of an item is its field. The ignore text stands for the field
// that means "none of them".
void FillFieldChoice(const CWnd *dialog, int id, const CFieldIdArray &offered, const CFieldRegister &reg,
                     const CString &ignoreText = {});
// Fills it while it is empty. A field that is not offered is shown as the first.
void DDX_FieldChoice(CDataExchange *exchange, int id, int &fieldId, const CFieldIdArray &offered,
                     const CFieldRegister &reg, const CString &ignoreText = {});
