#pragma once

#include "ui/framework/windows/field_button.h"

// The button behind an edit box with the name of a folder.
class CFolderEdit : public CFieldButton {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    BOOL Create(CHintToolTipCtrl *hints, const CString &hint, HWND window);

protected:
    BOOL OnClicked() override;

private:
    using CFieldButton::Create;
};

void DDX_FolderEditCreate(CDataExchange *exchange, int editId, CFolderEdit &button, const CString &hint = {});
