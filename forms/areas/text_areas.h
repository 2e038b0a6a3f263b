#pragma once

#include "platform/data/base/string.h"

#include <array>

// Areas are numbered by their places (EPlace): 0 centre, 1 north, 2 south, 3 east, 4 west, 5 north-east, 6 north-west,
// 7 south-east, 8 south-west.
inline constexpr int kAreaCount = 9, kAreaRowCount = 3;

struct CAreaRow {
    int middle, left, right;
    std::array<int, 3> FromLeft() const { return {left, middle, right}; }
};
CAreaRow GetAreaRow(int row); // 0 top, 1 middle, 2 bottom

enum EJustification : int { kLeftJustified, kCentreJustified, kRightJustified };

struct CTextArea {
    CString text = {}; // a template with markup; empty: the area takes no room
    CString styleName = "Default";
    int justification = kLeftJustified;

    friend bool operator==(const CTextArea &, const CTextArea &) = default;
};

// The texts of a box or of a cell of a chart: one in the centre, one at each side and one in each corner.
//
//   list text: "a" | paragraph spacing | nine texts | nine justifications | nine style names
class CTextAreas {
public:
    CTextAreas(); // the centre, north and south are centred
    void SetDefaults() { *this = CTextAreas(); }
    BOOL IsEqual(const CTextAreas &other) const { return *this == other; }
    friend bool operator==(const CTextAreas &, const CTextAreas &) = default;

    CString ToText() const;
    BOOL FromText(const CString &text); // FALSE leaves what could be read

    CTextArea &operator[](int place) { return m_areas[place]; }
    const CTextArea &operator[](int place) const { return m_areas[place]; }
    void SetArea(int place, const CString &styleName, const CString &text); // its terms are expanded
    BOOL AllEmpty() const;
    void InsertFieldPrefix(const CString &prefix); // <Name> becomes <FatherName>

    int m_paragraphSpacing = 0; // points, after each line break
    std::array<CTextArea, kAreaCount> m_areas;
};
