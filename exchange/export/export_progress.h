#pragma once

#include "db/engine_host.h"
#include "exchange/refresh_timer.h"
#include "ui/framework/messages/progress_wnd.h"

// "Exporting...", with a bar and Cancel, for as long as it lives. Messages go into its status line.
class CExportProgress : public CProgress {
public:
    explicit CExportProgress(CWnd *owner, bool hasStatusLine = false);

    void SetMessage(const CString &text) override { m_window.SetStatusText("%s", text.GetString()); }
    void SetRange(int position, int total) override { m_window.SetRangeAndPos(position, total); }
    void SetPosition(int position) override;
    bool IsCancelled() const override { return m_window.IsCancelled(); }

private:
    CProgressWnd m_window;
    CRefreshTimer m_timer;
};

void TellWhereExported(int records, const CString &path); // once that has gone
