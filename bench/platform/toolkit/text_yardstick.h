#pragma once

#include "platform/window/drawing/tools.h"

// A yardstick for texts: the toolkit's own layout and drawing, with fonts and strings that are ready.
class CToolkitTexts {
public:
    CToolkitTexts();
    ~CToolkitTexts();

    void Add(const CString &text, const LOGFONT &font, int width, CPoint at = {});
    void LayOut() const;
    void Draw(CDC &dc) const;

private:
    struct CText;
    std::vector<CText> m_texts;
};
