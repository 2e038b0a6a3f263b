#pragma once

#include "forms/areas/box_area_texts.h"
#include "pedigree/chart/ancestors_layout.h"
#include "pedigree/chart/generation_settings.h"

#include <optional>

// Texts that the user has written for a generation, in place of those that its details style gives.
using CCustomTexts = std::array<std::optional<CTextAreas>, kMostGenerations>;

// What the cells of a generation say without such a text.
CTextAreas MakeGenerationText(const CDisplayStyle &style, int generation, int count, int gridStyle);

// The pedigree chart: a column for each generation, a cell for each ancestor.
//
//   list text: "c" | box settings | chart settings | father's side: path, caret text | mother's side: the same
//                | a bit for each generation with a custom text | these texts
//   "a" has no sides; "a" and "b" keep the chart's lines in the frame of the box
class CAncestorsBox : public CBox {
public:
    static constexpr char kTypeLetter = 'r';
    static constexpr char kDefaultName[] = "Ancestors";
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CAncestorsBox() { m_settings.SetName(kDefaultName); }
    CAncestorsBox *Clone() const override { return new CAncestorsBox(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    char GetTypeLetter() const override { return kTypeLetter; }
    BOOL CanBeMainBox() const override { return TRUE; }
    BOOL AcceptsOption(BOOL isOn) const override { return isOn != FALSE; }
    void SetDefaults() override;
    CString ToText() const override;
    BOOL FromText(const CString &text) override;

    void AddPropertyPages(CBoxPropertySheet &sheet) override;
    BOOL ApplyPropertyPages(CBoxPropertySheet &sheet) override;

    CTextAreas GetGenerationText(int generation) const;

    // --- For one record (ancestors_drawing.cpp)
    void PrepareContent(CRegister *reg, int recordNo) override;
    CSize MeasureContent(CRegister *reg, const CForm &form, CDC *dc, const CContentRoom &room) override;
    void ClearLayout() override;
    void DrawContent(const CBoxDrawing &drawing, const CRect &content, const CRect &clip) override;
    void HitTestContent(CPoint inContent, UINT keys, CHit &hit) const override;

    // Each title and cell of the last drawing, with the room of its texts inside the content rectangle.
    struct CDrawnBlock {
        CRect rect, textRect;
        COLORREF colour; // automatic: none
        const CBoxAreaTexts *texts;
    };
    std::vector<CDrawnBlock> GetDrawnBlocks(CPoint contentOrigin) const;
    const CBoxAreaTexts &GetCellTexts(int cell) const { return m_cellTexts[cell]; }

    CAncestorsBoxSettings m_chart;
    CCustomTexts m_customTexts;

    // A chart may show other animals than the ancestors of the record: those of a planned mating, say.
    struct CSide {
        CString path;      // in front of the route of each cell
        CString caretText; // where the text for a missing ancestor is found
        friend bool operator==(const CSide &, const CSide &) = default;
    };
    CSide m_fatherSide, m_motherSide;

private:
    void ResetContent();
    int CountShownGenerations() const { return m_chart.m_count <= kMostGenerations ? m_chart.m_count : 0; }
    UINT GetCustomTextMask() const;
    void TakeLinesFromFrame();
    const CSide &GetSide(int cell) const { return IsOnFathersSide(cell) ? m_fatherSide : m_motherSide; }
    bool IsSideways(int cell) const {
        return cell < FirstCellOf(std::clamp(m_chart.m_sidewaysColumns, 0, kMostGenerations));
    }
    CString GetCellPath(int cell) const { return GetSide(cell).path + GetCellRoute(cell); }

    CString GetTitleStyleName() const;
    CTextAreas GetTitleText(int generation) const;
    void LayOutTexts(const CNamedStringMap &styles, CDC *dc, const CAncestorsBoxLayout &layout);

    std::vector<CBoxAreaTexts> m_cellTexts, m_titleTexts;
    CAncestorsBoxLayout::CMeasures m_measures;
    CSize GetMargin(int cell) const { return IsSideways(cell) ? m_sidewaysMargin : m_margin; }
    CSize m_margin, m_sidewaysMargin; // around each text, in units of the layout
    CAncestorsBoxLayout m_drawLayout;
};
