#pragma once

#include "forms/frames/frame_style.h"
#include "ui/controls/choices/my_combo_box.h"
#include "ui/controls/looks/colour_button.h"

// Picks a standard frame or builds one, with a preview in the band around its controls. A dialog or page includes the
// block "frame-editor" and calls this DoDataExchange from its own; from then on the editor hears its controls and
// paints by itself. Nothing that is typed is refused.
class CFrameStyleEditor : private CWindowHook {
public:
    void DoDataExchange(CDataExchange *exchange, CFrameStyle &style);

    struct CPreview {
        CRect rect;   // in the host
        int band;     // around the controls; -1 when there is none
        CRect insets; // of the frame, made smaller when the band is too narrow
        CResolution resolution;
    };
    CPreview GetPreview() const;

private:
    LRESULT OnHookedMessage(UINT message, WPARAM wParam, LPARAM lParam) override;
    void AttachControls(CDataExchange *exchange);
    void OnInitDialog();

    // --- What the user does
    void OnControl(int id);
    void OnStyleKindChanged();
    void OnLineNumberChanged();
    void OnOptionButtonChanged(); // another corner
    void OnSetSeparately();

    // --- Between the style and the controls
    void ApplyStandardStyle(const CString &name);
    void ShowFirstLineAndCorner();
    template <class Fields> void ExchangePadsAndEdges(Fields fields);
    template <class Fields> void ExchangeLine(Fields fields);
    template <class Fields> void ExchangeCorner(Fields fields);
    void ShowCorner(int place);
    void StoreCorner();
    void CopyFirstCornerToAll();

    void Refresh();
    void EnableLineControls() const;
    void EnableCornerControls() const;

    void InvalidatePreview() const;
    void PaintPreview(CDC *dc) const;

    CWnd *m_host = nullptr;
    CMyComboBox m_standardList, m_tilingList, m_cornerList;
    CColourButton m_lineColour, m_cornerColour;

    CFrameStyle m_style;
    bool m_isStandard = false;
    int m_line = 0;
    int m_cornerPlace = 0;
    bool m_isUpdating = false; // the controls are being filled, and their notifications mean nothing
};
