#pragma once

#include "forms/areas/text_areas.h"
#include "forms/box/box.h"

class CMarkupText;
class CNamedStringMap;
struct CMarkupRoom;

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

    // Row by row from the top. When they are too large for the room, all are set smaller, by as little as makes them
    // fit, and broken into lines anew. With a fixed height every row is offered all of it. The result is as wide as the
    // widest single area.
    enum EFlags : UINT { kReduceBlankLines = 1, kVertical = 2, kBreakWords = 8, kKeepNotes = 16 }; // CMarkupText's
    CSize LayOut(const CNamedStringMap &styles, CDC *dc, const CTextAreas &areas, const CContentRoom &room,
                 UINT flags = 0, BOOL fixedHeight = FALSE);
    int GetTypeSize() const { return m_typeSize; } // per cent of what the styles say

    // Sizes are scaled by drawn / laid out. An area too large for its place is scaled down; one without a layout has an
    // empty rectangle.
    using CAreaRects = std::array<CRect, kAreaCount>;
    CAreaRects PlaceAreas(const CRect &content, CSize drawn, CSize laidOut) const;
    void Draw(CDC *dc, const CRect &content, const CRect &clip, CSize drawn, CSize laidOut, UINT deviceFlags) const;
    const CMarkupText *GetLayout(int place) const { return m_layouts[place].get(); }

private:
    // --- box_area_layout.cpp
    struct CRequest;
    CSize LayOutAt(int typeSize, const CRequest &request);
    CSize LayOutRows(const CRequest &request, CMarkupRoom rest);
    bool DoAreasFit(const CRequest &request) const;

    CSize GetAreaSize(int place) const;

    std::array<CString, kAreaCount> m_texts;
    std::array<std::shared_ptr<const CMarkupText>, kAreaCount> m_layouts; // never changed, so copies share them
    int m_typeSize = 100;
    bool m_rowsMayMeet = false;
};
