#pragma once

#include "forms/areas/text_areas.h"
#include "forms/box/box.h"

class CMarkupText;
class CNamedStringMap;

// The text styles of the register's database; none without a register.
const CNamedStringMap &GetTextStyleMap(const CRegister *reg);

// Nine text areas for one record: prepared, laid out once, and then drawn at any scale. A copy can be drawn at once.
class CBoxAreaTexts {
public:
    void Clear() { *this = CBoxAreaTexts(); }
    void DeleteLayouts() { m_layouts = {}; }

    // Without a register, or for a number that no record has, the templates stay as they are.
    void Prepare(const CTextAreas &areas, CRegister *reg, int recordNo, const CString &namePrefix = {},
                 const CString &caretText = {});
    const CString &GetText(int place) const { return m_texts[place]; }

    // Row by row from the top; those that find no room left are not drawn, unless all are asked for. With a fixed
    // height every row is offered all of it. The result is as wide as the widest single area.
    enum EFlags : UINT { kReduceBlankLines = 1, kVertical = 2, kAllRows = 4 };
    CSize LayOut(const CNamedStringMap &styles, CDC *dc, const CTextAreas &areas, CContentRoom room, UINT flags = 0,
                 BOOL fixedHeight = FALSE);

    // Sizes are scaled by drawn / laid out. An area too large for its place is squashed; one without a layout has an
    // empty rectangle.
    using CAreaRects = std::array<CRect, kAreaCount>;
    CAreaRects PlaceAreas(const CRect &content, CSize drawn, CSize laidOut) const;
    void Draw(CDC *dc, const CRect &content, const CRect &clip, CSize drawn, CSize laidOut, UINT deviceFlags) const;
    const CMarkupText *GetLayout(int place) const { return m_layouts[place].get(); }

private:
    CSize GetAreaSize(int place) const;

    std::array<CString, kAreaCount> m_texts;
    std::array<std::shared_ptr<const CMarkupText>, kAreaCount> m_layouts; // never changed, so copies share them
    bool m_rowsMayMeet = false;
};
