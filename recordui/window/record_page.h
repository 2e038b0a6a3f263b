#pragma once

#include "recordui/links/link_owner.h"
#include "recordui/window/field_binding.h"
#include "ui/framework/dialogs/my_property_sheet.h"

class CRecordSheet;

// A page of a record's window. Its constructor binds controls to fields, in the order in which they are checked:
//
//     Bind<CTextBinding>(39016, field::Name);
//     Bind<CIntBinding>(39414, field::UserCount1, -99, 99);
//
// Whenever the page is left, what it shows goes into the record.
class CRecordPage : public TRecordLinkOwner<CMyPropertyPage> {
public:
    CRecordPage(CRecordSheet &window, UINT templateId) : TRecordLinkOwner(templateId), m_window(window) {}

    CRecord &GetRecord() const;
    CFieldBinding *FindBinding(int fieldId) const; // or null

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;
    BOOL OnQueryCancel() override;
    BOOL OnWizardFinish() override;

protected:
    template <class Binding, class... Arguments> Binding &Bind(int controlId, int fieldId, Arguments &&...arguments) {
        auto binding = std::make_unique<Binding>(CFieldBinding::CRow{*this, controlId, fieldId},
                                                 std::forward<Arguments>(arguments)...);
        return static_cast<Binding &>(*m_bindings.emplace_back(std::move(binding)));
    }

    CRecordSheet &m_window;

private:
    std::vector<std::unique_ptr<CFieldBinding>> m_bindings;
};
