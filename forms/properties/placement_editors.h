#pragma once

#include "forms/box/box_measure.h"

class CDataExchange;
class CWnd;

// The controls of the General page for one rule each. They offer the boxes of a form, by their names of the moment.

// A mode, and the fields of that mode alone.
struct CBoxMeasureEditor {
    bool isWidth;
    int modeId, boxId, percentageId, amountId;

    void DoDataExchange(CDataExchange *exchange, CBoxMeasure &measure, const CForm &form) const;
    void UpdateControls(const CWnd *page) const;
    void RefillBoxes(const CWnd *page, const CForm &form) const;
};

// An anchor, the box that it may need, and the distance.
struct CBoxPositionEditor {
    int anchorId, boxId;
    CBoxMeasureEditor offsetEditor; // its axis is that of the position

    void DoDataExchange(CDataExchange *exchange, CBoxPosition &position, const CForm &form) const;
    void UpdateControls(const CWnd *page) const;
    void RefillBoxes(const CWnd *page, const CForm &form) const;
};
