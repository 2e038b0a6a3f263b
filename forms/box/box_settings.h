#pragma once

#include "forms/box/box_measure.h"
#include "forms/frames/frame_style.h"

// What every box has, whatever it shows. At first it has no size and stands at the top left.
//
//   list text: "b" | name | - | number | horizontal | vertical | width | height | - | - | spanning | stretch | -
//                | background | frame
//   "a" has no frame, but its line size, pad and colour in the last three gaps
class CBoxSettings {
public:
    void Reset() { *this = CBoxSettings(); }
    BOOL IsEqual(const CBoxSettings &other) const { return *this == other; }
    friend bool operator==(const CBoxSettings &, const CBoxSettings &) = default;

    CString ToText() const;
    BOOL FromText(const CString &text); // FALSE leaves what could be read

    void SetName(const CString &name) { m_name = name; }
    void SetVerticalPosition(const CBoxPosition &position) { m_verticalPosition = position; }
    void SetHeight(const CBoxMeasure &height) { m_height = height; }
    void SetFullPage();

    CString m_name;   // no other box of the form has it
    int m_number = 0; // given by the form
    CBoxPosition m_horizontalPosition, m_verticalPosition;
    CBoxMeasure m_width, m_height;
    CSwitch m_allowPageSpanning;
    CSwitch m_stretchHeight;                        // until the contents fit
    COLORREF m_backgroundColour = kAutomaticColour; // automatic: none
    CFrameStyle m_frameStyle;
};
