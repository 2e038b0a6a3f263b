#pragma once

#include "platform/window/frames/splitter_wnd.h"

// A splitter window for dialogs, which keeps the width of its first column for the next time.
class CMySplitterWnd : public CSplitterWnd {
public:
    // Where it is kept, without which it is not; returns the width. Below 1, the default is 20.
    int SetPositionKey(const CString &section, const CString &entry, int defaultWidth);

    // The frame behind the dialog has an active view of its own: here, the focus counts.
    CWnd *GetActivePane(int *row = nullptr, int *column = nullptr) const override;
    void SetActivePane(int row, int column, CWnd *window = nullptr) override;
    void OnDrawSplitter(CDC *dc, const RECT &bar) override;

private:
    CString m_section, m_entry;
    int m_width = 50;
};
