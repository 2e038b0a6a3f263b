/*
 * Edits the page decoration of a form or template, either one part in a dialog or all parts on a
 * property sheet. A table describes the parts; its functions create a dialog or a page around the
 * same kind of panel. The panels work on the CFormUnderEdit that EditForm sets up, and EditForm
 * hands the decoration to the form after OK.
 */
#include "formview/form_properties/form_editors.h"

#include "db/register.h"
#include "forms/frames/frame_style_editor.h"
#include "formview/form_properties/printer_paper_panel.h"
#include "formview/form_properties/watermark_panel.h"
#include "platform/data/base/checked_cast.h"
#include "ui/framework/dialogs/my_dialog.h"
#include "ui/framework/dialogs/my_property_sheet.h"

namespace {

class CPageBorderPanel {
public:
    // Keeps a reference into the edited data, which must therefore outlive the panel. It does:
    // EditForm holds it until the dialog or sheet has closed.
    explicit CPageBorderPanel(CFormUnderEdit &edited) : m_border(edited.decoration.m_pageBorder) {}
    void Exchange(CDataExchange *exchange) { m_editor.DoDataExchange(exchange, m_border); }

private:
    CFrameStyle &m_border;
    CFrameStyleEditor m_editor;
};

// A dialog or a page that holds nothing but a panel.
template <class Base, class Panel> class TPanelHost : public Base {
public:
    // The extra arguments go to the base class unchanged, so one template serves a dialog, which
    // takes a resource and a parent, and a page, which takes a resource alone.
    template <class... Arguments>
    explicit TPanelHost(CFormUnderEdit &edited, Arguments... arguments) : Base(arguments...), m_panel(edited) {}

    void DoDataExchange(CDataExchange *exchange) override {
        Base::DoDataExchange(exchange);
        m_panel.Exchange(exchange);
    }

private:
    Panel m_panel;
};

struct CPart {
    EFormPart flag;
    UINT dialogSource, pageSource;
    const char *title;
    std::unique_ptr<CMyDialog> (*createDialog)(CFormUnderEdit &edited, UINT source, CWnd *parent);
    std::unique_ptr<CPropertyPage> (*createPage)(CFormUnderEdit &edited, UINT source);
};

// The panel's type survives only inside the two lambdas. They capture nothing and so become plain
// function pointers, which lets parts with different panels share one constant table.
template <class Panel> constexpr CPart MakePart(EFormPart flag, UINT dialogSource, UINT pageSource, const char *title) {
    return {flag,
            dialogSource,
            pageSource,
            title,
            [](CFormUnderEdit &edited, UINT source, CWnd *parent) -> std::unique_ptr<CMyDialog> {
                return std::make_unique<TPanelHost<CMyDialog, Panel>>(edited, source, parent);
            },
            [](CFormUnderEdit &edited, UINT source) -> std::unique_ptr<CPropertyPage> {
                return std::make_unique<TPanelHost<CMyPropertyPage, Panel>>(edited, source);
            }};
}

// The order is that of the pages on the sheet, and it decides which part wins if an option has
// several flags. A new part needs a panel that is constructed from a CFormUnderEdit and has
// Exchange.
constexpr CPart kParts[] = {
    MakePart<CPrinterPaperPanel>(kPrinterPaperPart, 663, 661, "Printer/Paper"),
    MakePart<CWatermarkPanel>(kWatermarkPart, 664, 468, "Watermark"),
    MakePart<CPageBorderPanel>(kPageBorderPart, 665, 467, "Page Border"),
};

int RunEditor(CFormUnderEdit &edited, CWnd *parent, LPARAM option) {
    // The first part whose flag is set gets a dialog of its own, titled "Template - Watermark",
    // for example, or just "Watermark" for a form. Without such a flag the loop falls through to
    // the sheet with all parts.
    for (const CPart &part : kParts)
        if (option & part.flag) {
            const auto dialog = part.createDialog(edited, part.dialogSource, parent);
            dialog->SetTitle("%s%s", edited.isForm ? "" : "Template - ", part.title);
            return dialog->DoModal();
        }
    CMyPropertySheet sheet(edited.isForm ? "Form Properties" : "Template Properties", parent);
    for (const CPart &part : kParts)
        sheet.AddOwnPage(part.createPage(edited, part.pageSource));
    return sheet.DoModal();
}

} // namespace

// The item must be a CForm and the context its CRegister. The option carries kIsForm along with
// the part flags, so their bits must not overlap. A new item returns FALSE without a dialog.
BOOL EditForm(CConfigItem &item, CWnd *parent, const CString &, BOOL isNew, CObject *context, LPARAM option) {
    CForm &form = checked_cast<CForm &>(item);
    CFormUnderEdit edited{form, checked_cast<CRegister &>(*context), (option & CForm::kIsForm) != 0};
    if (isNew || RunEditor(edited, parent, option) != IDOK)
        return FALSE;
    // After OK the result is TRUE even if nothing was altered, since the decorations aren't
    // compared.
    form.m_pageDecoration = edited.decoration;
    return TRUE;
}
