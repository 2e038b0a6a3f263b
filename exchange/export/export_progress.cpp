/*
 * Shows the progress of an export in a window with a Cancel button, and tells the result
 * afterwards.
 */
#include "exchange/export/export_progress.h"

#include "core/program/messages.h"
#include "pictures/picture.h"

CExportProgress::CExportProgress(CWnd *owner, bool hasStatusLine) {
    const UINT flags = CProgressWnd::kButton | CProgressWnd::kBar | CProgressWnd::kSmooth;
    AddDefaultPicture(m_window.m_background);
    m_window.m_destroyLink.Register(); // a failure takes its place
    m_window.Show(owner, CEngineHost::kWaitingIcon, {}, "Exporting...",
                  hasStatusLine ? flags | CProgressWnd::kStatusLine : flags);
}

void CExportProgress::SetPosition(int position) {
    // Positions that come before the timer is due are dropped, so callers may report each record
    // without slowing the export by drawing.
    if (m_timer.IsDue())
        m_window.SetPos(position);
}

void TellWhereExported(int records, const CString &path) {
    InfoBox("ExportResult", 0, "%d record(s) were exported to %s", records, path.GetString());
}
