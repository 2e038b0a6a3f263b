#pragma once

#include "forms/areas/box_area_texts.h"

// A box whose contents are nine text areas. A kind only says what they hold, afresh each time it is asked.
class CContentBox : public CBox {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    void SetDefaults() override;
    void ClearLayout() override; // the prepared texts stay
    void PrepareContent(CRegister *reg, int recordNo) override { ExpandAreas(reg, recordNo, BuildAreas()); }
    CSize MeasureContent(CRegister *reg, const CForm &form, CDC *dc, const CContentRoom &room) override;
    void DrawContent(const CBoxDrawing &drawing, const CRect &content, const CRect &clip) override;

    virtual CTextAreas BuildAreas() const = 0;
    const CBoxAreaTexts &GetAreaTexts() const { return m_areaTexts; }

protected:
    void ExpandAreas(CRegister *reg, int recordNo, const CTextAreas &areas) {
        m_areaTexts.Prepare(areas, reg, recordNo);
    }
    CSize MeasureAreas(CRegister *reg, CDC *dc, const CContentRoom &room, UINT flags, BOOL fixedHeight);

    // The text of most kinds is a list: "a" | settings | the kind's own text.
    CString JoinWithSettings(const CString &own) const;
    BOOL SplitFromSettings(const CString &text, CString &own);

private:
    CBoxAreaTexts m_areaTexts;
};
