// The commands of the form view that print.

#include "core/program/messages.h"
#include "core/texts/texts.h"
#include "db/registers_document.h"
#include "formview/pane/doc_form_view.h"
#include "formview/printing/export_bitmap_dlg.h"
#include "formview/window/design_mode.h"
#include "formview/window/form_view_host.h"
#include "platform/window/drawing/picture_source.h"
#include "ui/controls/menus/menu_commands.h"

// History entries are numbered from here in the order of the names: 56000 for the first, 56001 for
// the second.
static constexpr UINT kFirstHistoryCommand = 56000;

// Gives the text as the user sees it: in Design Mode the displayed form comes from the design copy
// with its unsaved changes, any other from the list. An empty text is reported here, so callers
// just do nothing on nullopt.
std::optional<CFormToPrint> CDocFormView::GetFormToPrint(const CString &name) {
    if (RefreshPrinterDevices())
        m_formWnd.Refresh();
    const bool isDesigned = DesignModeOn && name == m_formWnd.GetFormName();
    const CString text = isDesigned ? m_designCopy.GetText() : m_register->m_forms.GetFullText(name);
    if (!text.IsEmpty())
        return CFormToPrint{*m_register, name, text, m_index, m_recordNo};
    WarningBox(nullptr, 0, "Invalid form name '%s'", name.GetString());
    return std::nullopt;
}

void CDocFormView::OnPrint() {
    if (const auto form = GetFormToPrint(m_formWnd.GetFormName()))
        CPrintFormDlg(CPrintFormDlg::kChoosesRecords, nullptr, *form).DoModal();
}

void CDocFormView::OnSaveFormAs() {
    if (const auto form = GetFormToPrint(m_formWnd.GetFormName()))
        CExportBitmapDlg(nullptr, *form).DoModal();
}

// Names in the history whose forms have left the list are skipped. If none remain, this acts as
// the plain print command.
void CDocFormView::OnPrintHistory() {
    CStringArray names;
    CIconPopupMenu menu;
    for (const CString &name :
         m_register->GetDocument().GetSettings().GetDocFormPrintMRU(m_register->GetId()).m_entries)
        if (const int *picture = m_register->m_forms.m_ids.Find(name)) {
            // A doubled ampersand shows as one in a menu instead of underlining the next letter:
            // "Cats & Dogs" is passed as "Cats && Dogs". The array keeps the real name for the
            // lookup.
            const UINT pictureCommand = FindPictureCommand(*picture);
            menu.AppendItem(0, kFirstHistoryCommand + names.GetSize(), ReplaceChar(name, '&', "&&"),
                            pictureCommand ? int(pictureCommand) : kNoCommand);
            names.Add(name);
        }
    if (names.IsEmpty())
        return OnPrint();

    // The result serves as an index into names, so menu and array must grow together. A negative
    // one means that nothing was chosen.
    const int chosen = g_formViewHost.trackDropDownMenu(menu);
    if (const auto form = chosen >= 0 ? GetFormToPrint(names[chosen]) : std::nullopt)
        CPrintFormDlg(CPrintFormDlg::kChoosesRecords, nullptr, *form).PrintWithoutAsking();
}
