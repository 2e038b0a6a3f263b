#pragma once

#include "recordui/pick/record_pick_list.h"
#include "ui/framework/windows/popup_wnd.h"

// A pick list that drops down. Made with new and given its source, it deletes itself; its owner is told the record as
// the second value.
class CRecordPickPopup : public CRecordPickList, public CPopupPart {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CRecordPickPopup() : CPopupPart(this) {}

    // As high as its rows, up to that size. The key, unless it is 0, counts as typed.
    void Open(CWnd *owner, CPoint origin, CPoint above, CSize largest, char typedKey);

    void CloseChosen() override;
    void PostNcDestroy() override { delete this; }

protected:
    void OnItemActivate(UINT, int) override { CloseChosen(); }

private:
    void OnKeyDown(UINT key, UINT repeat, UINT flags);
    void OnLButtonDown(UINT keys, CPoint at);
    void OnLButtonUp(UINT keys, CPoint at);
    void OnKillFocus(CWnd *receiver) { HandleFocusLoss(receiver); }

    int m_pressedRow = -1;
};
