#pragma once

#include "formview/pane/record_context.h"
#include "ui/framework/commands/command_object.h"
#include "ui/framework/views/bar_dialog_view.h"

class CDocumentFormPane;

// A view that shows a form for the current record: which form that is, and the record's title below it.
class CDocFormViewBase : public CBarDialogView, public CRecordContext {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CDocFormViewBase(UINT templateId);

    const CString &GetDisplayedFormName() const { return m_formName; }
    int GetFormCount() const;
    void ExportDisplayedForm(); // as a database that holds nothing else

    void OnUpdate(CDocumentView *sender, LPARAM hint, CObject *object) override; // chooses the form anew
    BOOL OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) override;

protected:
    virtual void SetForm(const CString &name) = 0;
    void UpdateStatusText() { SetStatusText(GetRecordTitle()); }
    CDocumentFormPane *GetFormsPane() const; // null when it stands elsewhere

    void OnContextSet() override { OnUpdate(nullptr, 0, nullptr); }
    void OnRecordChanged() override;

private:
    CString m_formName;
};

// A command on the displayed form: it needs a record, and a form to show it in.
template <class View> class TFormCommand : public TCommandObject<View> {
public:
    using TCommandObject<View>::TCommandObject;

    BOOL IsEnabled() override {
        return CCommandObject::IsEnabled() && this->GetTarget().IsRecordValid() && this->GetTarget().GetFormCount() > 0;
    }
};

// The one that the user chose for this kind of record; when that has gone, the kind's default, or any. The answer is
// remembered. Empty for a kind without forms.
CString ChooseDisplayedForm(CRegister &reg);
