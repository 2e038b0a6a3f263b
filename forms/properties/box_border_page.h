/*
 * Lets the user edit the frame style of a box: the editor carries it between the controls and
 * m_frameStyle, a copy.
 */
#pragma once

#include "forms/frames/frame_style_editor.h"
#include "forms/properties/box_property_sheet.h"

class CBoxBorderPage : public CBoxPropertyPage {
public:
    explicit CBoxBorderPage(CBoxPropertySheet &sheet) : CBoxPropertyPage(415, sheet) {}
    void DoDataExchange(CDataExchange *exchange) override { m_editor.DoDataExchange(exchange, m_frameStyle); }

    CFrameStyle m_frameStyle;

private:
    CFrameStyleEditor m_editor;
};
