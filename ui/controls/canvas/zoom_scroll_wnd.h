#pragma once

#include "platform/window/core/wnd.h"

// A canvas that may be larger than its window: scrolled by bars, keys and wheel, and pulled about with the hand. All is
// in pixels; whoever zooms gives it the zoomed size, and draws with the scroll position taken off.
class CZoomScrollWnd : public CWnd {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    // --- Size and place. A step of 0 becomes a tenth: of the whole for a page, of the page for a line.
    void SetScrollSizes(int cx, int cy, SIZE page = {}, SIZE line = {});
    CSize GetTotalSize() const { return m_totalSize; }
    CSize GetScrollBarSizes() const;
    BOOL GetTrueClientSize(SIZE *client, SIZE *bars) const; // as if without bars; FALSE when there is no room for them

    CPoint GetScrollPosition() const;
    void ScrollToPosition(int x, int y);
    static constexpr UINT kNoScroll = 0xFF;
    BOOL OnScroll(UINT codes, int position, BOOL doScroll = TRUE); // SB_... across in the low byte, down in the next
    BOOL OnScrollBy(int dx, int dy, BOOL doScroll = TRUE);         // TRUE when it moves

    BOOL PreCreateWindow(CREATESTRUCT &create) override;

protected:
    virtual void OnPrepareDC(CDC *dc);
    virtual void OnDraw(CDC *dc) = 0;

    // --- From a press of the left button to its release. Points are those of the client area.
    static constexpr int kPanning = -1;
    static constexpr UINT kClosedHandCursor = 1200, kOpenHandCursor = 1201;
    // The id is the subclass's own, but not 0. The points that are reported stay inside a rectangle that is not empty.
    void BeginTracking(UINT keys, int x, int y, int trackId, const CRect &clip);
    void UpdateTrackCursor();
    virtual UINT GetTrackCursor(int x, int y, UINT keys); // 0 = the arrow
    virtual BOOL CanTrack(int x, int y, UINT keys);
    virtual void OnTrackStart(UINT /*keys*/, int /*x*/, int /*y*/) {}
    virtual void OnTrackMove(UINT keys, int x, int y, int xLast, int yLast);
    virtual void OnTrackEnd(UINT /*keys*/, int /*x*/, int /*y*/) {}
    virtual void OnTrackCancel() {}

    void OnSize(UINT how, int cx, int cy);
    void OnKeyDown(UINT key, UINT repeat, UINT flags);
    BOOL OnMouseWheel(UINT keys, short turn, CPoint screen);
    void OnLButtonDown(UINT keys, CPoint at);
    void OnLButtonUp(UINT keys, CPoint at);
    void OnMouseMove(UINT keys, CPoint at);
    void OnCancelMode();

    CSize m_totalSize, m_pageSize, m_lineSize;
    bool m_tracking = false;
    int m_trackId = 0;
    CPoint m_pressPoint, m_lastPoint;

private:
    struct CBarState {
        bool horizontal, vertical;
        CSize view; // what they leave
    };
    CBarState GetScrollBarState(CSize client) const;
    void UpdateBars();
    void SetBar(int bar, bool show, int total, int page);
    bool HasBar(int bar) const;
    CPoint Limit(CPoint position) const;
    int GetScrollTarget(int bar, UINT code, int position) const;
    void ScrollToDevicePosition(int x, int y);
    void ScrollContent(int dx, int dy);

    CPoint Confine(CPoint at) const;
    void EndTracking();

    void OnPaint();
    void OnHScroll(UINT code, int position, CWnd *bar);
    void OnVScroll(UINT code, int position, CWnd *bar);
    BOOL OnSetCursor(CWnd *window, UINT hitTest, UINT message);
    LRESULT OnCaptureChanged(WPARAM wParam, LPARAM lParam);
    UINT OnGetDlgCode() { return DLGC_WANTARROWS; }

    CRect m_trackClip;
    bool m_inUpdate = false;
};
