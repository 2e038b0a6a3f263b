/*
 * Gives the form tests a started program with a fake print server and direct access to the list,
 * the form pane and the form view. A test passes its steps to Use, which fills the window pointers
 * and then runs them, so the other helpers work only inside such steps. Calling Save in one Use
 * makes the next one start from the saved file.
 */
#pragma once

#include "core/program/commands.h"
#include "formview/pane/doc_form_view.h"
#include "formview/pane/document_form_pane.h"
#include "formview/window/design_mode.h"
#include "tests/app/started_program.h"
#include "tests/driver/print_server.h"

// The program with a printer, and a form beneath its list.
class CFormViewTest : public CStartedProgramTest {
protected:
    static constexpr int kZoomCombo = 39250;

    // With the sample herd, or the database that Save has left.
    void Use(const std::function<void()> &steps) {
        const auto use = [&](CMainFrame &frame, CRecordListView &list) {
            m_frame = &frame, m_list = &list;
            m_pane = static_cast<CDocumentFormPane *>(list.GetFormPaneWindow());
            // A failed assertion leaves only this lambda, so the steps do not run without a pane.
            ASSERT_NE(m_pane, nullptr);
            m_view = static_cast<CDocFormView *>(m_pane->GetFormView());
            steps();
        };
        // Without a saved file the program starts empty-handed and Return accepts the sample herd.
        if (std::filesystem::exists(m_path.GetString()))
            Run(use, m_path);
        else
            Run(use, {}, {[] { Press(VK_RETURN); }});
    }
    void Save() { ASSERT_TRUE(Document().DoSave(m_path)); }
    void Send(UINT id) { m_frame->SendMessage(WM_COMMAND, id), Settle(); }

    CMainDoc &Document() const { return static_cast<CMainDoc &>(m_list->GetRegister().GetDocument()); }
    CDocFormWnd &Window() const { return m_view->GetFormWindow(); }
    CString GetShownDog() const { return m_view->GetRecordTitle(); }
    CString GetListedDog() const { return m_list->GetRegister().GetRecordTitle(m_list->GetCurrentRecordNo()); }

    CPoint FindRoute(const char *route) const {
        // Probes the form every 10 pixels across and 3 down until a box reports the route. The
        // point returned lies a little inside the cell: a hit at (40, 9) gives (45, 11). Without a
        // hit the test fails and gets (0, 0).
        for (int y = 0; y < Window().GetTotalSize().cy; y += 3)
            for (int x = 0; x < Window().GetTotalSize().cx; x += 10)
                if (CBox::CHit hit; Window().HitTestBox({x, y}, 0, hit) && hit.route == route)
                    return {x + 5, y + 2};
        ADD_FAILURE() << "no cell for " << route;
        return {};
    }
    void ChooseZoom(int zoom) {
        const CWnd &combo = *m_view->GetDlgItem(kZoomCombo);
        combo.SendMessage(CB_SETCURSEL, zoom);
        // CB_SETCURSEL does not notify the parent window, so the selection change is sent by hand.
        m_view->SendMessage(WM_COMMAND, MAKELONG(kZoomCombo, CBN_SELCHANGE), LPARAM(combo.m_hWnd));
        Settle();
    }
    BOOL WidenLogo(double percent) {
        // The undo text has to be taken before the design copy is changed.
        m_view->SaveUndoText();
        m_view->GetDesignCopy().FindBox("Logo")->GetSettings().m_width = CBoxMeasure::OfPage(percent);
        return m_view->ConfirmDesignChange(TRUE);
    }
    int GetLogoWidth() const { return Settle(), Window().GetForm().FindBox("Logo")->GetPlacedRect().Width(); }

    CFakePrintServer m_server;
    const CString m_path = m_folder + "/Herd.sdg";
    CMainFrame *m_frame = nullptr;
    CRecordListView *m_list = nullptr;
    CDocumentFormPane *m_pane = nullptr;
    CDocFormView *m_view = nullptr;
};
