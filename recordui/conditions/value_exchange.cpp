#include "recordui/conditions/value_exchange.h"

#include "core/texts/compare.h"
#include "platform/window/dialogs/data_exchange.h"

void DDX_MatchMode(CDataExchange *exchange, int positionId, int ignoreCaseId, int &mode) {
    DWORD bits = DWORD(mode);
    DDX_RadioBits(exchange, positionId, bits, kMatchAnywhere);
    DDX_CheckFlag(exchange, ignoreCaseId, bits, kMatchIgnoreCase);
    mode = int(bits);
}

void NameStates(const CWnd &dialog, int firstId, const CStringArray &words) {
    CWnd *first = dialog.GetDlgItem(firstId);
    first->SetWindowText(words[FALSE]);
    first->GetNextWindow()->SetWindowText(words[TRUE]);
}
