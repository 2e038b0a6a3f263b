#pragma once

#include "persist/decimal.h"
#include "platform/window/dialogs/data_exchange.h"

// Percentages and lengths in edit boxes. What is read is shown again as the program writes it: "2" becomes "2 cm".

enum EDecimalChecks : UINT {
    kMustBeReadable = 1, // otherwise what cannot be read leaves the value as it was
    kMustBePositive = 4,
    kMustNotBeNegative = 8,
};
void DDX_Percentage(CDataExchange *exchange, int id, CDecimal &value, UINT checks);
void DDX_Measurement(CDataExchange *exchange, int id, CDecimal &inches, UINT checks);
// After the exchange of the value.
void DDV_PercentageRange(CDataExchange *exchange, const CDecimal &value, const CDecimal &least, const CDecimal &most);
void DDV_MeasurementRange(CDataExchange *exchange, const CDecimal &inches, const CDecimal &least, const CDecimal &most);

// Of the two arrows that stand behind an edit box; FALSE without them.
BOOL SetSpinRange(const CWnd *dialog, int editId, int lower, int upper);
inline void DDX_SpinRange(const CDataExchange *exchange, int editId, int lower, int upper) {
    SetSpinRange(exchange->m_pDlgWnd, editId, lower, upper);
}
