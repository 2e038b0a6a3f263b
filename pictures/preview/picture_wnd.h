#pragma once

#include "pictures/picture.h"
#include "ui/framework/windows/my_wnd.h"

// The preview in a dialog: one picture in the middle, read anew by each load. Hidden while it has nothing to show.
class CPictureWnd : public CMyWnd {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    // Inside that control, which stays as its frame. A limit of 0 is none.
    BOOL CreateOverControl(CWnd *dialog, int controlId, const char *text, CSize largest = {});
    // After a failure the old picture stays, unless it was to be erased first.
    BOOL LoadPicture(const CString &name, const CPictureOptions &options, BOOL eraseFirst = FALSE);
    void ClearPicture();
    const CPicture &GetPicture() const { return m_picture; }
    void AllowShow(BOOL allow);
    void UpdateLayout();

    COLORREF m_backgroundColour = kAutomaticColour;
    CBitmap m_shownBitmap;  // at its own size, in place of the picture until the next load
    CSize m_largestPicture; // 0: no limit

private:
    CRect GetPictureRect() const;
    void OnPaint();

    CPicture m_picture;
    CSize m_displaySize;
    bool m_allowed = true, m_laidOut = false;
};
